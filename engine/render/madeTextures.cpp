/*
 * Computes textures pixel by pixel on the processor. The clouds add up layers of noise on ever
 * finer grids, while the round ones turn a pixel's distance from the middle into opacity through a
 * function handed in. Clouds are made anew at each call; the dot and the glow are made at their
 * first use and then shared, so a change to one shows wherever it is used.
 */
#include "engine/render/madeTextures.h"

#include <cmath>

namespace engine {

// A value between 0 and 1 that belongs to this point of a grid.
static float noise(uint32_t x, uint32_t y) {
  uint32_t mixed = x * 374761393u + y * 668265263u;
  mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
  return float((mixed ^ (mixed >> 16)) & 0xffff) / 65535;
}

// Smooth hills on a grid of `cells`, which repeats.
static float hills(float x, float y, uint32_t cells) {
  x *= float(cells), y *= float(cells);
  auto left = uint32_t(x), top = uint32_t(y);
  auto smooth = [](float t) { return t * t * (3 - 2 * t); };
  float right = smooth(x - float(left)), down = smooth(y - float(top));
  // The remainder leads the last cell back to the first, so the edges meet. The shift comes after
  // it and gives each grid size columns of its own: 4 cells use 124 to 127, 8 use 248 to 255.
  auto at = [&](uint32_t i, uint32_t j) { return noise((left + i) % cells + cells * 31, (top + j) % cells); };
  return std::lerp(std::lerp(at(0, 0), at(1, 0), right), std::lerp(at(0, 1), at(1, 1), right), down);
}

TexturePtr cloudTexture() {
  constexpr int kSize = 256;
  Image image(kSize, kSize);
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      float sum = 0, height = 0.5f;
      // The heights run from 0.5 to 0.03125 and add up to 0.96875, so a pixel is at most 247 and
      // fits its byte.
      for (uint32_t cells = 4; cells <= 64; cells *= 2, height *= 0.5f)
        sum += height * hills(float(x) / kSize, float(y) / kSize, cells);
      uint8_t* pixel = &image.rgba[size_t(y * kSize + x) * 4];
      pixel[0] = pixel[1] = pixel[2] = uint8_t(sum * 255);
      pixel[3] = 255;
    }
  }
  auto texture = std::make_shared<Texture>(std::move(image), "clouds");
  texture->repeat = true;
  return texture;
}

// White, and as opaque as `opacity` says for each distance from the middle, which is 1 at the edge.
static TexturePtr roundTexture(const char* name, float (*opacity)(float away)) {
  constexpr int kSize = 64;
  Image image(kSize, kSize);
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      const float away = std::hypot(float(x) + 0.5f - kSize / 2, float(y) + 0.5f - kSize / 2) / (kSize / 2);
      uint8_t* const pixel = &image.rgba[size_t(y * kSize + x) * 4];
      pixel[0] = pixel[1] = pixel[2] = 255;
      pixel[3] = uint8_t(255 * std::min(1.f, opacity(std::min(away, 1.f))));
    }
  }
  return std::make_shared<Texture>(std::move(image), name);
}

TexturePtr softDot() {
  static const TexturePtr dot = roundTexture("dot", [](float away) {
    // The factor 1.3 goes beyond 1 near the middle, where roundTexture cuts it off: up to about
    // 0.31 away the dot is fully opaque.
    const float left = 1 - away;
    return left * left * (3 - 2 * left) * 1.3f;
  });
  return dot;
}

TexturePtr lampGlow() {
  static const TexturePtr glow = roundTexture("glow", [](float away) {
    // Both terms together give 1 in the middle; the narrow core has fallen to 0.4 / e at 0.22
    // away, and the wide rest reaches 0 at the edge.
    const float left = 1 - away, core = away / 0.22f;
    return 0.4f * std::exp(-core * core) + 0.6f * left * left * left;
  });
  return glow;
}

}  // namespace engine
