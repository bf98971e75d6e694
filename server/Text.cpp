/*
 * Puts a Text into one language: its own words, or a table row filled with its parts.
 */
#include "server/Text.h"

#include "client/base/amounts.h"
#include "content/Dictionary.h"

namespace server {

Text Text::plain(std::string text) {
  Text made;
  if (!text.empty()) made.own_.push_back(std::move(text));
  return made;
}

Text Text::ofNumber(int64_t number) { return plain(amountInFull(number)); }

std::string Text::in(Language language) const {
  // A single string serves all languages; otherwise there must be one for each.
  if (!row_) return own_.empty() ? "" : own_[own_.size() == 1 ? 0 : size_t(language)];
  std::vector<std::string> parts;
  // Parts may be rows themselves and get the same language.
  for (const Text& each : parts_) parts.push_back(each.in(language));
  return content::filled(row_[size_t(language)], parts);
}

}  // namespace server
