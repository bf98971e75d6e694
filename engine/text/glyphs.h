#pragma once
#include <cstdint>

#include "engine/resources/Texture.h"

namespace engine {

// One glyph as it is drawn: for its exact size, so that small letters are as crisp as large ones.
struct GlyphKey {
  uint8_t face;
  uint8_t phase;     // how far right of a whole pixel it stands, in quarters
  uint16_t outline;  // its width in 1/64 pixel; 0 for the letter itself
  uint32_t glyph;
  uint32_t size;  // in 1/64 pixel
  bool operator==(const GlyphKey&) const = default;
};

// Letters are white and take their colour when they are put somewhere; emojis have theirs.
struct DrawnGlyph {
  Image image;            // with a clear border of one pixel; empty when there is nothing to see
  int left = 0, top = 0;  // from the pen's whole pixel, y up
  bool colored = false;
};

DrawnGlyph drawGlyph(const GlyphKey& key);

}  // namespace engine
