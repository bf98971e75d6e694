#pragma once
#include <cstdint>

#include "engine/resources/Texture.h"

namespace engine {

struct Face;

// Smooth both ways: small pictures stay clear, large ones soft.
Image scaled(const Image& image, int width, int height);
// With clear pixels around it. They take the colour of their neighbours, so that no dark rim shows when the
// picture is drawn stretched.
Image withBorder(const Image& image, int border);

// A picture of the emoji font in its own size. The font's glyph slot then tells where it stands.
Image emojiImage(const Face& face, uint32_t glyph);

}  // namespace engine
