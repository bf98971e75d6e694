/*
 * Changes the case of letters by a fixed table, independent of the system's language settings and
 * one character for one. toLower adds the distance of the range that holds a letter; toUpper
 * subtracts it and checks whether a capital of that range comes out. The versions for strings
 * decode UTF-8, change and encode again. What the table does not know comes back as it was.
 */
#include "engine/text/letters.h"

#include <algorithm>
#include <array>

#include "engine/core/utf8.h"

namespace engine {

namespace {

// Capitals, and how far behind each its small letter lies. Where that is 1, the two kinds take turns.
struct Capitals {
  // Both ends belong to the range. With distance 1, first has to be a capital, since counting
  // starts there.
  char32_t first, last;
  int distance;
};

constexpr std::array<Capitals, 28> kCapitals{{
    {'A', 'Z', 32},     {0xC0, 0xD6, 32},    {0xD8, 0xDE, 32},     {0x100, 0x12E, 1},  {0x132, 0x136, 1},
    {0x139, 0x147, 1},  {0x14A, 0x176, 1},   {0x178, 0x178, -121}, {0x179, 0x17D, 1},  {0x1A0, 0x1A4, 1},
    {0x1AF, 0x1AF, 1},  {0x1CD, 0x1DB, 1},   {0x1DE, 0x1EE, 1},    {0x1F8, 0x21E, 1},  {0x222, 0x232, 1},
    {0x386, 0x386, 38}, {0x388, 0x38A, 37},  {0x38C, 0x38C, 64},   {0x38E, 0x38F, 63}, {0x391, 0x3A1, 32},
    {0x3A3, 0x3AB, 32}, {0x400, 0x40F, 80},  {0x410, 0x42F, 32},   {0x460, 0x480, 1},  {0x48A, 0x4BE, 1},
    {0x4D0, 0x52E, 1},  {0x1E00, 0x1E94, 1}, {0x1EA0, 0x1EFE, 1},
}};

bool holds(const Capitals& range, char32_t letter) {
  // In ranges that take turns every second one is a capital: 0x100 is, 0x101 is not.
  return letter >= range.first && letter <= range.last &&
         (range.distance != 1 || (letter - range.first) % 2 == 0);
}

template <char32_t (*change)(char32_t)>
std::string changed(std::string_view text) {
  std::string result;
  result.reserve(text.size());
  while (!text.empty()) appendCharacter(result, change(takeCharacter(text)));
  return result;
}

}  // namespace

char32_t toLower(char32_t letter) {
  // 0x178 has its small letter before it: 376 - 121 = 255.
  for (auto& range : kCapitals)
    if (holds(range, letter)) return char32_t(int(letter) + range.distance);
  return letter;
}

char32_t toUpper(char32_t letter) {
  // 'a' gives 97 - 32 = 65, a capital of the first range. Below 32 the result turns negative and
  // wraps to a huge number, which no range holds.
  for (auto& range : kCapitals)
    if (const char32_t capital = char32_t(int(letter) - range.distance); holds(range, capital))
      return capital;
  return letter;
}

std::string toUpper(std::string_view text) { return changed<toUpper>(text); }
std::string toLower(std::string_view text) { return changed<toLower>(text); }

std::string oneLine(std::string_view text) {
  std::string line(text);
  std::ranges::replace(line, '\n', ' ');
  return line;
}

}  // namespace engine
