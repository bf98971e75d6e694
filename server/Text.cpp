#include "server/Text.h"

#include "content/Dictionary.h"

namespace server {

Text Text::plain(std::string text) {
  Text made;
  if (!text.empty()) made.own_.push_back(std::move(text));
  return made;
}

// As balances are written: 12.000.
Text Text::ofNumber(int64_t number) {
  std::string digits = std::to_string(number);
  for (int at = int(digits.size()) - 3; at > (number < 0); at -= 3) digits.insert(size_t(at), 1, '.');
  return plain(std::move(digits));
}

std::string Text::in(Language language) const {
  if (!row_) return own_.empty() ? "" : own_[own_.size() == 1 ? 0 : size_t(language)];
  std::vector<std::string> parts;
  for (const Text& each : parts_) parts.push_back(each.in(language));
  return content::filled(row_[size_t(language)], parts);
}

}  // namespace server
