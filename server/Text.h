#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <vector>

namespace server {

enum class Language : uint8_t { Vietnamese, English, Indonesian, Portuguese, Spanish };  // as in the tables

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
  Text(const char* const* row, std::vector<Text> parts) : row_(row), parts_(std::move(parts)) {}

  // By the English name that the tables of the content give it.
  static Text named(std::string english);
  // The same in all languages: a name, a number, what a player has written.
  static Text plain(std::string text);
  static Text plain(std::integral auto number) { return ofNumber(number); }
  static Text plain(const Text& text) { return text; }

  bool empty() const { return !row_ && plain_.empty(); }
  std::string in(Language language) const;

 private:
  static Text ofNumber(int64_t number);

  const char* const* row_ = nullptr;
  std::vector<Text> parts_;  // for its {0}, {1}
  std::string plain_;
  bool isNamed_ = false;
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
