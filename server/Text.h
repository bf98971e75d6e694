#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <vector>

#include "content/Language.h"

namespace server {

using content::Language;

template <size_t Places>
struct Words;

// What people read, in the language of whoever gets it. It is a row of a table in server/texts/, where
// rooms.tsv becomes the header server/texts/rooms.h:
//
//   refuse(player, words::roomIsFull);
//   refuse(player, words::sitsThereAlready(other.name));
class Text {
 public:
  Text() = default;  // nothing is said
  Text(const Words<0>& row);
  Text(std::convertible_to<const char*> auto literal) {
    static_assert(
        !sizeof(literal),
        "What people read is a row of server/texts/FEATURE.tsv, in five languages: add it there, include "
        "server/texts/FEATURE.h and name the row: words::yourRow, .t(words::yourRow). An address or a code "
        "is a std::string_view: .u(\"https://example.org\"sv)");
  }
  Text(const char* const* row, std::vector<Text> parts) : row_(row), parts_(std::move(parts)) {}
  explicit Text(const content::Texts& texts) : own_(texts.begin(), texts.end()) {}

  // The same in all languages: a name, a number, what a player has written.
  static Text plain(std::string text);
  static Text plain(const char* text) { return plain(std::string(text)); }
  static Text plain(std::integral auto number) { return ofNumber(number); }
  static Text plain(const Text& text) { return text; }

  bool empty() const { return !row_ && own_.empty(); }
  std::string in(Language language) const;

 private:
  static Text ofNumber(int64_t number);

  const char* const* row_ = nullptr;
  std::vector<Text> parts_;       // for its {0}, {1}
  std::vector<std::string> own_;  // without a row: one, or one for each language
};

// A row with so many places for names and numbers.
template <size_t Places>
struct Words {
  const char* texts[5];
  Text operator()(const auto&... parts) const {
    static_assert(sizeof...(parts) == Places, "the row has another number of places: {0}, {1}");
    return {texts, {Text::plain(parts)...}};
  }
};
inline Text::Text(const Words<0>& row) : row_(row.texts) {}

}  // namespace server
