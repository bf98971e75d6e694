#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/TextBlock.h"
#include "engine/text/richText.h"

// From a string to letters with places: what every line of a text is made of.
namespace engine {

// What tags say about a stretch of text.
struct TagLook {
  float size = 0;
  std::optional<Color> color, strike;  // the style's; none
  int link = -1, sprite = -1;
};

// The characters shown, and how each looks.
struct MarkedText {
  std::u32string characters;
  std::vector<uint32_t> lookOf;  // one a character
  std::vector<TagLook> looks;
  std::vector<std::string> links;
};

MarkedText readTags(std::string_view text, float size);

struct ShapedGlyph {
  uint32_t character;  // that it belongs to
  uint32_t glyph;
  float x, y;  // from where that character begins, on the baseline
  uint8_t face;
};

struct ShapedText : MarkedText {
  std::vector<float> advances;      // one a character
  std::vector<bool> joined;         // drawn as one with the character before
  std::vector<ShapedGlyph> glyphs;  // in the order of their characters

  const TagLook& look(size_t character) const { return looks[lookOf[character]]; }
};

ShapedText shape(std::string_view text, const TextStyle& style);

// A sprite in the text's units, or none when the sheet lacks it.
struct PlacedSprite {
  const Texture* sheet;
  Vec4 place;  // left, bottom, right, top from the pen
  Vec4 area;
  float advance;
};
std::optional<PlacedSprite> placeSprite(int index, float size);
uint32_t spriteGeneration();

}  // namespace engine
