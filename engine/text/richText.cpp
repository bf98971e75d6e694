/*
 * Reads the tags of rich text, breaks up tags in foreign text and keeps the sheet of sprites.
 * TagReader gives every character the index of a look, and neighbours share one until a tag
 * changes something. A sprite becomes a placeholder character whose look carries its index;
 * placeSprite turns that into a place and a texture area once the size is known. The sheet is
 * shared by the whole program, and each replacement raises the generation by which its users can
 * notice the change.
 */
#include "engine/text/richText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>
#include <utility>

#include "engine/core/Singles.h"
#include "engine/core/utf8.h"
#include "engine/text/Fonts.h"
#include "engine/text/shaping.h"

namespace engine {

// --- Tags

namespace {

constexpr char32_t kPicture = 0xFFFC;  // stands for a sprite among the characters
constexpr Color kLinkColor{0.16f, 0.47f, 0.9f, 1};

constexpr std::array<std::pair<std::string_view, Color>, 8> kColors{{
    {"black", {0, 0, 0, 1}},
    {"white", {1, 1, 1, 1}},
    {"red", {1, 0, 0, 1}},
    {"green", {0, 0.5f, 0, 1}},
    {"blue", {0, 0, 1, 1}},
    {"yellow", {1, 1, 0, 1}},
    {"orange", {1, 0.65f, 0, 1}},
    {"purple", {0.5f, 0, 0.5f, 1}},
}};

template <class Number>
std::optional<Number> readNumber(std::string_view text, int base = 10) {
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
  // The whole text has to be the number: "12px" is refused because reading stops early. A minus is
  // refused even for types that could hold it.
  if (error != std::errc() || end != text.data() + text.size() || text.starts_with('-')) return {};
  return number;
}

std::optional<Color> readColor(std::string_view text) {
  for (auto& [name, color] : kColors)
    if (name == text) return color;
  if (text.size() != 7 || text[0] != '#') return {};
  const auto rgb = readNumber<uint32_t>(text.substr(1), 16);
  if (!rgb) return {};
  // "#FF8000" is read as one number, and shifting by 16, 8 and 0 bits gives 255, 128 and 0.
  return Color{float(*rgb >> 16) / 255, float(*rgb >> 8 & 255) / 255, float(*rgb & 255) / 255, 1};
}

class TagReader {
 public:
  TagReader(std::string_view text, float size) : rest_(text), size_(size) {}

  MarkedText read() {
    while (!rest_.empty()) {
      // When a tag is not understood, just its '<' is taken as a character and reading goes on
      // behind it, so the rest shows as well.
      if (rest_[0] != '<' || !takeTag()) add(takeCharacter(rest_));
    }
    // An empty text gets a look too: its single line takes its height from that.
    if (text_.looks.empty()) text_.looks.push_back(now());
    return std::move(text_);
  }

 private:
  void add(char32_t character, int sprite = -1) {
    // changed_ begins as true, so the first character finds a look. A sprite needs one of its own,
    // as the look holds its index.
    if (changed_ || sprite >= 0) {
      text_.looks.push_back(now());
      text_.looks.back().sprite = sprite;
      // Set again after a sprite, so that the next letter does not inherit its index.
      changed_ = sprite >= 0;
    }
    text_.characters += character;
    text_.lookOf.push_back(uint32_t(text_.looks.size() - 1));
  }

  // The innermost open tag of each kind counts, and when it closes, the one around it holds again.
  TagLook now() const {
    TagLook look;
    look.size = sizes_.empty() ? size_ : sizes_.back();
    look.link = link_;
    if (!colors_.empty()) look.color = colors_.back();
    if (!strikes_.empty()) look.strike = strikes_.back();
    return look;
  }

  bool takeTag() {
    const size_t end = rest_.find('>');
    // Nothing has changed when this fails, so the caller can treat the '<' as text.
    if (end == rest_.npos || !apply(rest_.substr(1, end - 1))) return false;
    rest_.remove_prefix(end + 1);
    return true;
  }

  // True if the tag was known and had a good value. The lambda cuts off the name where it matches,
  // which leaves the value in tag.
  bool apply(std::string_view tag) {
    auto opens = [&](std::string_view name) {
      if (!tag.starts_with(name)) return false;
      tag.remove_prefix(name.size());
      return true;
    };
    if (opens("color=")) return push(colors_, readColor(tag));
    if (opens("s color=")) return push(strikes_, readColor(tag));
    if (opens("size=")) return push(sizes_, readSize(tag));
    if (opens("sprite index=")) return addSprite(readNumber<int>(tag));
    if (opens("link=")) return openLink(tag);
    if (tag == "/color") return pop(colors_);
    if (tag == "/s") return pop(strikes_);
    if (tag == "/size") return pop(sizes_);
    return tag == "/link" && closeLink();
  }

  template <class T>
  bool push(std::vector<T>& open, const std::optional<T>& value) {
    if (!value) return false;
    open.push_back(*value);
    // Sets the flag and returns true in one, so the next character starts a new look.
    return changed_ = true;
  }

  template <class T>
  bool pop(std::vector<T>& open) {
    // A closing tag without an opening one is not taken and shows as typed.
    if (open.empty()) return false;
    open.pop_back();
    return changed_ = true;
  }

  // Whole numbers from 1 to 1000. A percentage refers to the text's own size, not to the tag
  // around it: at size 40, "50%" is 20 inside any other size.
  std::optional<float> readSize(std::string_view value) const {
    const bool part = value.ends_with('%');
    if (part) value.remove_suffix(1);
    const auto number = readNumber<int>(value);
    if (!number || *number == 0 || *number > 1000) return {};
    return part ? size_ * float(*number) / 100 : float(*number);
  }

  bool addSprite(std::optional<int> index) {
    if (!index) return false;
    // The index is not compared with the sheet here; placeSprite returns nothing for one that does
    // not exist.
    add(kPicture, *index);
    return true;
  }

  bool openLink(std::string_view target) {
    // Links do not nest: a second one inside, or one without a target, shows as typed.
    if (target.empty() || link_ >= 0) return false;
    link_ = int(text_.links.size());
    text_.links.emplace_back(target);
    // The blue goes on the same stack as the colour tags, so a colour opened inside the link wins
    // over it.
    return push(colors_, std::optional(kLinkColor));
  }

  bool closeLink() {
    if (link_ < 0) return false;
    link_ = -1;
    return pop(colors_);
  }

  std::string_view rest_;
  const float size_;
  MarkedText text_;
  std::vector<Color> colors_, strikes_;
  std::vector<float> sizes_;
  int link_ = -1;
  bool changed_ = true;
};

}  // namespace

MarkedText readTags(std::string_view text, float size) { return TagReader(text, size).read(); }

// Puts a joiner behind each '<' that begins a known tag, so that the reader no longer recognises
// it: "<size=80>" keeps its look but is plain text. "a<si" gets one as well, "a < b" stays the
// same. Going byte by byte works because '<' is never part of a longer UTF-8 character.
std::string harmless(std::string_view text) {
  static constexpr std::array<std::string_view, 9> kOpeners{
      "<color=", "<s color=", "<size=", "<sprite index=", "<link=", "</color>", "</s>", "</size>", "</link>"};
  static constexpr std::string_view kJoiner = "\u2060";  // takes no room
  std::string safe;
  for (; !text.empty(); text.remove_prefix(1)) {
    safe += text[0];
    // What ends in the middle of a tag could be completed by what the caller appends.
    if (text[0] == '<' && std::ranges::any_of(kOpeners, [&](std::string_view opener) {
          return text.starts_with(opener) || opener.starts_with(text);
        }))
      safe += kJoiner;
  }
  return safe;
}

// --- Sprites

namespace {
struct Sheet {
  TexturePtr texture, before;  // the one before is still to be shown in this frame
  std::vector<TextSprite> sprites;
};
uint32_t currentGeneration = 1;
}  // namespace

uint32_t spriteGeneration() { return currentGeneration; }

void setTextSprites(TexturePtr texture, std::vector<TextSprite> sprites) {
  Sheet& sheet = single<Sheet>();
  // Holds two textures at most: the current one moves to before, and the one that was there is let
  // go.
  sheet.before = std::exchange(sheet.texture, std::move(texture));
  sheet.sprites = std::move(sprites);
  ++currentGeneration;
}

std::optional<PlacedSprite> placeSprite(int index, float size) {
  const Sheet& sheet = single<Sheet>();
  // A negative index becomes a huge number in the conversion and is refused like one that is too
  // large.
  if (!sheet.texture || size_t(index) >= sheet.sprites.size()) return {};
  const TextSprite& sprite = sheet.sprites[size_t(index)];
  // Also keeps the division by the height below from dividing by zero.
  if (sprite.width < 1 || sprite.height < 1) return {};
  // Units for one pixel of the sheet: a capital 35 units high and a sprite of 50 rows give 0.7, by
  // which width, bearings and advance are multiplied.
  const float unit = size * Fonts::kCapital * sprite.scale / float(sprite.height);
  const float width = float(sheet.texture->width()), height = float(sheet.texture->height());
  const float left = sprite.bearingX * unit, top = sprite.bearingY * unit;
  // The area counts rows from the other end: y 0 and height 32 in a sheet of 128 rows give 0.75 to
  // 1. The texture goes out as a plain pointer that does not keep it alive.
  return PlacedSprite{sheet.texture.get(),
                      {left, top - float(sprite.height) * unit, left + float(sprite.width) * unit, top},
                      {float(sprite.x) / width, 1 - float(sprite.y + sprite.height) / height,
                       float(sprite.x + sprite.width) / width, 1 - float(sprite.y) / height},
                      sprite.advance * unit};
}

}  // namespace engine
