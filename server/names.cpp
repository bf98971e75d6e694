#include "server/names.h"

#include <algorithm>
#include <array>

#include "engine/core/utf8.h"
#include "engine/text/letters.h"
#include "server/World.h"

namespace server {

namespace {

struct Letters {
  char32_t first, last;
};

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
constexpr Letters kAlike[]{{0x370, 0x3FF}, {0x400, 0x52F}, {0x1F00, 0x1FFF}};  // Greek, Cyrillic
constexpr Letters kBreaks[]{{0, 0x1F}, {0x7F, 0x9F}, {0x2028, 0x2029}};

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
  const auto end = std::find_if(all.rbegin(), std::make_reverse_iterator(begin), shows).base();
  return engine::fromCharacters({begin, end});
}

// What doesn't show only makes a name longer.
bool looksLike(std::string_view name, std::string_view visibleOne) {
  return name.size() > visibleOne.size() ? visible(name) == visibleOne : name == visibleOne;
}

bool mixesAlphabets(std::string_view name) {
  const std::u32string all = engine::toCharacters(name);
  const auto has = [&](std::span<const Letters> letters) {
    return std::ranges::any_of(all, [=](char32_t each) { return isAmong(letters, each); });
  };
  return has(kLatin) && has(kAlike);
}

bool isNameTaken(const World& world, std::string_view name) {
  const std::string wanted = engine::toLower(visible(name));
  const auto isIt = [&](std::string_view other) {
    return other.size() >= wanted.size() && engine::toLower(visible(other)) == wanted;
  };
  return std::ranges::any_of(world.players(), [&](auto& each) { return isIt(each.second.name); }) ||
         std::ranges::any_of(world.residents, [&](const Player& each) {
           return std::ranges::any_of(kLanguages,
                                      [&](Language one) { return isIt(each.shownName().in(one)); });
         });
}

std::string onOneLine(std::string_view text, size_t mostLetters) {
  std::u32string all = engine::toCharacters(text).substr(0, mostLetters);
  std::ranges::replace_if(
      all, [](char32_t letter) { return isAmong(kBreaks, letter); }, U' ');
  return engine::fromCharacters(all);
}

bool isOnOneLine(std::string_view text) { return onOneLine(text) == engine::repaired(text); }

}  // namespace server
