/*
 * Works out what people see of a name and whether they could take it for another one. Names are
 * first cleaned of what doesn't show, then brought to a common look, letter by letter, and these
 * looks are compared instead of the names. The tables of letter ranges decide what is blank,
 * invisible, foreign or a picture. The other functions use the same tables to measure, flatten or
 * judge longer texts.
 */
#include "server/names.h"

#include <algorithm>
#include <array>
#include <regex>
#include <string_view>

#include "engine/core/utf8.h"
#include "engine/text/letters.h"
#include "server/World.h"

namespace server {

namespace {

struct Letters {
  char32_t first, last;
};

// These take up room, so they are cut off only at the ends of a name, while those in kInvisible go
// wherever they stand.
constexpr Letters kBlanks[]{{' ', ' '},       {0xA0, 0xA0},     {0x1680, 0x1680}, {0x2000, 0x200A},
                            {0x202F, 0x202F}, {0x205F, 0x205F}, {0x2800, 0x2800}, {0x3000, 0x3000}};
constexpr Letters kInvisible[]{{0, 0x1F},          {0x7F, 0x9F},       {0xAD, 0xAD},      {0x34F, 0x34F},
                               {0x61C, 0x61C},     {0x115F, 0x1160},   {0x17B4, 0x17B5},  {0x180B, 0x180F},
                               {0x200B, 0x200F},   {0x2028, 0x202E},   {0x2060, 0x206F},  {0x3164, 0x3164},
                               {0xFE00, 0xFE0F},   {0xFEFF, 0xFEFF},   {0xFFA0, 0xFFA0},  {0xFFF0, 0xFFFB},
                               {0x1BCA0, 0x1BCA3}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
constexpr std::array kLanguages{Language::Vietnamese, Language::English, Language::Indonesian,
                                Language::Portuguese, Language::Spanish};
constexpr Letters kLatin[]{{'A', 'Z'}, {'a', 'z'}, {0xC0, 0x24F}, {0x1E00, 0x1EFF}};
// Greek, Cyrillic, and Latin ones for other uses.
constexpr Letters kAlike[]{{0x250, 0x2AF},   {0x370, 0x3FF},   {0x400, 0x52F},   {0x13A0, 0x13FF},
                           {0x1D00, 0x1D7F}, {0x1F00, 0x1FFF}, {0x2100, 0x214F}, {0x2C80, 0x2CFF},
                           {0xA4D0, 0xA4FF}, {0xAB30, 0xABBF}, {0xFF01, 0xFF5E}, {0x1D400, 0x1D7FF}};
// Whole words can be written with these.
constexpr std::u32string_view kOthers = U"АВЕКМНОРСТУХІЈЅԚԜҺавекмнорстухіјѕԛԝһԁѵёїΑΒΕΖΗΙΚΜΝΟΡΤΥΧαβεικνορτυχ",
                              kTheirLooks =
                                  U"ABEKMHOPCTYXIJSQWHabekmhopctyxijsqwhdvëïABEZHIKMNOPTYXabeikvoptyx";
// The two are matched by position: the second letter, a Cyrillic one, looks like the second one
// here, B. The check finds a missing letter, but not two in the wrong order.
static_assert(kOthers.size() == kTheirLooks.size());
// As they are written, from one to twelve, then fifty, a hundred, five hundred and a thousand.
constexpr char32_t kFirstNumeral = 0x2160, kLastNumeral = 0x217F;
// Unicode has these sixteen twice in a row, as capitals and as small ones, so one table serves
// both.
constexpr std::u32string_view kNumerals[]{U"i",  U"ii", U"iii", U"iv",  U"v", U"vi", U"vii", U"viii",
                                          U"ix", U"x",  U"xi",  U"xii", U"l", U"c",  U"d",   U"m"};
constexpr Letters kPictures[]{{0x2000, 0x2BFF}, {0x1F000, 0x1FFFF}};
constexpr Letters kBreaks[]{{0, 0x1F}, {0x7F, 0x9F}, {0x2028, 0x2029}};

// Both ends of a range belong to it.
bool isAmong(std::span<const Letters> all, char32_t letter) {
  return std::ranges::any_of(
      all, [=](const Letters& each) { return letter >= each.first && letter <= each.last; });
}

}  // namespace

std::string visible(std::string_view name) {
  std::u32string all = engine::composed(engine::toCharacters(name));
  std::erase_if(all, [](char32_t letter) { return isAmong(kInvisible, letter); });
  const auto shows = [](char32_t letter) { return !isAmong(kBlanks, letter); };
  const auto begin = std::ranges::find_if(all, shows);
  // Searches backwards, but no further than begin. If the name has only blanks, begin is the end,
  // nothing is searched and the result is empty.
  const auto end = std::find_if(all.rbegin(), std::make_reverse_iterator(begin), shows).base();
  return engine::fromCharacters({begin, end});
}

bool mixesAlphabets(std::string_view name) {
  const std::u32string all = engine::toCharacters(name);
  const auto has = [&](std::span<const Letters> letters) {
    return std::ranges::any_of(all, [=](char32_t each) { return isAmong(letters, each); });
  };
  // Digits and blanks are in neither table. A name wholly in Greek or Cyrillic doesn't count as
  // mixed.
  return has(kLatin) && has(kAlike);
}

// Gives one letter that stands for those that look like it; it is for comparing, not for showing.
// A wide A, 0xFF21, becomes 0x41, the usual A, and then a.
static char32_t lookOf(char32_t letter) {
  constexpr char32_t kWide = 0xFF01, kLastWide = 0xFF5E, kUsual = '!', kFirstOther = 0x370;
  if (letter >= kWide && letter <= kLastWide) letter = letter - kWide + kUsual;
  const size_t other = letter < kFirstOther ? kOthers.npos : kOthers.find(letter);
  letter = engine::toLower(other == kOthers.npos ? letter : kTheirLooks[other]);
  constexpr char32_t kClick = 0x1C0, kOtherClick = 0x1C3;
  if (letter == kOtherClick) return '!';
  const bool isStroke = letter == 'i' || letter == '1' || letter == '|' || letter == kClick;
  return isStroke ? U'l' : letter == '0' ? U'o' : letter;
}

// Numerals are spelled out first, since one of them can become several letters, while lookOf gives
// one for one. For 0x2167 the place is 7, "viii", which then looks like "vlll"; 0x2177 has place
// 23, and 23 % 16 is 7 again.
static std::u32string looks(std::string_view visibleOne) {
  std::u32string all;
  for (const char32_t each : engine::toCharacters(visibleOne)) {
    if (each >= kFirstNumeral && each <= kLastNumeral)
      all += kNumerals[(each - kFirstNumeral) % std::size(kNumerals)];
    else
      all += each;
  }
  std::ranges::transform(all, all.begin(), lookOf);
  return all;
}

bool looksLike(std::string_view one, std::string_view other) {
  return looks(visible(one)) == looks(visible(other));
}

bool isNameTaken(const World& world, std::string_view name) {
  const std::u32string wanted = looks(visible(name));
  const auto isIt = [&](std::string_view other) {
    return engine::countCharacters(other) == wanted.size() && looks(other) == wanted;
  };
  // A resident is compared by his name in each of the languages, so a match in one of them is
  // enough.
  return std::ranges::any_of(world.players(), [&](auto& each) { return isIt(each.second.name); }) ||
         std::ranges::any_of(world.residents, [&](const Player& each) {
           return std::ranges::any_of(kLanguages,
                                      [&](Language one) { return isIt(each.shownName().in(one)); });
         });
}

// One character outside the three tables is enough, and it needn't be a letter: "?" will do. Empty
// text gives false.
bool hasWords(std::string_view text) {
  return std::ranges::any_of(engine::toCharacters(text), [](char32_t each) {
    return !isAmong(kBlanks, each) && !isAmong(kInvisible, each) && !isAmong(kPictures, each);
  });
}

// The limit counts characters, not bytes, so no letter is cut in two. Each break becomes one
// blank, so the length stays the same.
std::string onOneLine(std::string_view text, size_t mostLetters) {
  std::u32string all = engine::toCharacters(text).substr(0, mostLetters);
  std::ranges::replace_if(
      all, [](char32_t letter) { return isAmong(kBreaks, letter); }, U' ');
  return engine::fromCharacters(all);
}

// "hi [e12]" becomes "hi *" and counts as 4.
size_t countTyped(std::string_view text) {
  static const std::regex kEmoticon("\\[e[0-9]+\\]");
  return engine::countCharacters(std::regex_replace(std::string(text), kEmoticon, "*"));
}

// Compared with the repaired text, so that broken bytes alone aren't taken for a line break.
bool isOnOneLine(std::string_view text) { return onOneLine(text) == engine::repaired(text); }

}  // namespace server
