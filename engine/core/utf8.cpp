/*
 * Reads and writes UTF-8 one code point at a time. Decoding goes through takeCharacter and
 * encoding through appendCharacter; the conversions loop over these two, so they agree on what
 * counts as one character. Broken input raises no error but turns into kBrokenCharacter, and since
 * each call takes at least one byte, the loops end.
 */
#include "engine/core/utf8.h"

#include <algorithm>
#include <cstdint>

namespace engine {

namespace {

struct Lead {
  size_t length;  // of the whole character; 0: no character begins with this byte
  uint8_t lowest,
      highest;  // of the second byte: it alone tells overlong forms, surrogates and what lies too high
};

Lead leadOf(uint8_t byte) {
  // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could begin only overlong forms, and
  // above 0xF4 all would lie beyond 0x10FFFF.
  if (byte < 0xC2 || byte > 0xF4) return {0, 0, 0};
  if (byte < 0xE0) return {2, 0x80, 0xBF};
  // E0 A0 80 is 0x800, the first that two bytes cannot hold; ED 9F BF is 0xD7FF, the last before
  // the surrogates.
  if (byte < 0xF0) return {3, uint8_t(byte == 0xE0 ? 0xA0 : 0x80), uint8_t(byte == 0xED ? 0x9F : 0xBF)};
  return {4, uint8_t(byte == 0xF0 ? 0x90 : 0x80), uint8_t(byte == 0xF4 ? 0x8F : 0xBF)};
}

bool isContinuation(char byte) { return (uint8_t(byte) & 0xC0) == 0x80; }

}  // namespace

char32_t takeCharacter(std::string_view& rest) {
  const uint8_t first = uint8_t(rest[0]);
  if (first < 0x80) {
    rest.remove_prefix(1);
    return first;
  }
  const Lead lead = leadOf(first);
  char32_t character = first & (0x7F >> lead.length);
  size_t used = 1;
  for (; used < lead.length; ++used) {
    // Past the end a 0 stands in, which never fits, so a character cut off there is broken.
    const uint8_t next = used < rest.size() ? uint8_t(rest[used]) : 0;
    const bool fits = used == 1 ? next >= lead.lowest && next <= lead.highest : (next & 0xC0) == 0x80;
    if (!fits) break;
    character = character << 6 | (next & 0x3F);
  }
  const bool whole = lead.length && used == lead.length;
  // The byte that did not fit stays in `rest`, since it may begin the next character: E2 82 41
  // gives one broken character, then "A".
  rest.remove_prefix(used);
  return whole ? character : kBrokenCharacter;
}

void appendCharacter(std::string& text, char32_t character) {
  if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) character = kBrokenCharacter;
  if (character < 0x80) {
    text += char(character);
  } else if (character < 0x800) {
    text += {char(0xC0 | character >> 6), char(0x80 | (character & 0x3F))};
  } else if (character < 0x10000) {
    text +=
        {char(0xE0 | character >> 12), char(0x80 | (character >> 6 & 0x3F)), char(0x80 | (character & 0x3F))};
  } else {
    text += {char(0xF0 | character >> 18), char(0x80 | (character >> 12 & 0x3F)),
             char(0x80 | (character >> 6 & 0x3F)), char(0x80 | (character & 0x3F))};
  }
}

size_t countCharacters(std::string_view text) {
  size_t count = 0;
  for (; !text.empty(); ++count) takeCharacter(text);
  return count;
}

std::u32string toCharacters(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  while (!text.empty()) characters += takeCharacter(text);
  return characters;
}

std::string fromCharacters(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size());
  for (char32_t character : characters) appendCharacter(text, character);
  return text;
}

std::string repaired(std::string_view bytes) {
  std::string text;
  // Only a first guess: a single broken byte grows into the three of kBrokenCharacter.
  text.reserve(bytes.size());
  while (!bytes.empty()) appendCharacter(text, takeCharacter(bytes));
  return text;
}

// Steps back while the first byte left out continues a character. With "aé", bytes 61 C3 A9, and a
// limit of 2, A9 would be cut from C3, so only "a" is returned.
std::string_view firstBytes(std::string_view text, size_t limit) {
  if (text.size() <= limit) return text;
  while (limit > 0 && isContinuation(text[limit])) --limit;
  return text.substr(0, limit);
}

}  // namespace engine
