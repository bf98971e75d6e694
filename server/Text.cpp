#include "server/Text.h"

#include "content/translated.h"

namespace server {

Text Text::plain(std::string text) {
  Text made;
  made.plain_ = std::move(text);
  return made;
}

Text Text::named(std::string english) {
  Text made = plain(std::move(english));
  made.isNamed_ = true;
  return made;
}

// As balances are written: 12.000.
Text Text::ofNumber(int64_t number) {
  std::string digits = std::to_string(number);
  for (int at = int(digits.size()) - 3; at > (number < 0); at -= 3) digits.insert(size_t(at), 1, '.');
  return plain(std::move(digits));
}

std::string Text::in(Language language) const {
  if (isNamed_) return std::string(content::translated(plain_, size_t(language)));
  if (!row_) return plain_;
  std::string text;
  for (const char* c = row_[size_t(language)]; *c; ++c) {
    const size_t part = *c == '{' ? size_t(c[1] - '0') : parts_.size();
    if (part < parts_.size() && c[2] == '}')
      text += parts_[part].in(language), c += 2;
    else
      text += *c;
  }
  return text;
}

}  // namespace server
