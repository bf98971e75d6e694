#pragma once
#include <cstdint>

#include "engine/core/math.h"

namespace MyGraphics {

// Anchors of the older drawn interface, combined with |.
inline constexpr int HCENTER = 1, VCENTER = 2, LEFT = 4, RIGHT = 8, TOP = 16, BOTTOM = 32;

// From 0xRRGGBB. Channels are divided by 256: white is a hair below 1.
inline engine::Color getColor(int32_t rgb) {
  return {float(rgb >> 16 & 255) / 256, float(rgb >> 8 & 255) / 256, float(rgb & 255) / 256, 1};
}

}  // namespace MyGraphics
