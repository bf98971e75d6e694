/*
 * Resamples RGBA pictures to a given size, halves them, or pads them with a border. Wherever
 * pixels are averaged, each colour is weighted by its opacity, so that what clear pixels hold does
 * not bleed into visible ones. The free scaling runs in two passes, across and then down, with the
 * weights worked out beforehand per column and row. Halving and padding finish by giving clear
 * pixels the colour of their visible neighbours.
 */
#include "engine/resources/scaling.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace engine {

// --- Scaling

namespace {

// How much each pixel of a line adds to one of the new line.
struct Share {
  // Source pixel that weights[0] belongs to; weights[k] goes with pixel first + k.
  int first = 0;
  std::vector<float> weights;
};

float sharpCurve(float x) {  // falls from 1 at 0 to 0 at 2, a little below 0 between
  x = std::abs(x);
  if (x < 1) return 1.5f * x * x * x - 2.5f * x * x + 1;
  if (x < 2) return -0.5f * x * x * x + 2.5f * x * x - 4 * x + 2;
  return 0;
}

// For 4 pixels to 2, the step is 2 and new pixel 0 has its center at 1. It reaches from -3 to 5,
// cut to pixels 0 to 3, whose distances of -0.25, 0.25, 0.75 and 1.25 go through the curve.
std::vector<Share> shares(int from, int to) {
  std::vector<Share> all;
  all.resize(size_t(to));
  // When shrinking, the curve widens with the step so that no source pixel is skipped: 100 to 25
  // reaches 8 pixels to each side. When enlarging it stays at 1, or it could fall between pixels.
  const float step = float(from) / float(to), spread = std::max(step, 1.f);
  for (int i = 0; i < to; ++i) {
    Share& share = all[size_t(i)];
    const float center = (float(i) + 0.5f) * step;
    share.first = std::max(0, int(std::floor(center - 2 * spread)));
    const int last = std::min(from - 1, int(std::ceil(center + 2 * spread)));
    float sum = 0;
    for (int k = share.first; k <= last; ++k) {
      share.weights.push_back(sharpCurve((float(k) + 0.5f - center) / spread));
      sum += share.weights.back();
    }
    // The curve is sampled at few points and cut off at the edges, so the raw sum is rarely 1.
    // Without this the brightness would shift.
    for (float& weight : share.weights) weight /= sum;
  }
  return all;
}

// Colours count as much as they can be seen.
std::vector<Vec4> weighted(const Image& image) {
  std::vector<Vec4> pixels(image.rgba.size() / 4);
  for (size_t i = 0; i < pixels.size(); ++i) {
    const uint8_t* from = &image.rgba[i * 4];
    const float opacity = float(from[3]) / 255;
    pixels[i] = {float(from[0]) * opacity, float(from[1]) * opacity, float(from[2]) * opacity, from[3]};
  }
  return pixels;
}

// Adding a half rounds to the nearest: 99.7 becomes 100. The clamp is needed because the curve's
// negative parts can push a sum below 0 or above 255.
uint8_t toByte(float value) { return uint8_t(std::clamp(value + 0.5f, 0.f, 255.f)); }

}  // namespace

Image scaled(const Image& image, int width, int height) {
  if (image.empty() || width < 1 || height < 1) return {};
  const std::vector<Vec4> pixels = weighted(image);
  const auto across = shares(image.width, width), down = shares(image.height, height);
  // As wide as the result but still as high as the source; the second pass reads it column by
  // column.
  std::vector<Vec4> narrow(size_t(width) * size_t(image.height), Vec4(0));
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < width; ++x) {
      const Share& share = across[size_t(x)];
      Vec4 sum(0);
      const Vec4* from = &pixels[size_t(y) * size_t(image.width) + size_t(share.first)];
      for (float weight : share.weights) sum += *from++ * weight;
      narrow[size_t(y) * size_t(width) + size_t(x)] = sum;
    }
  Image result(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      const Share& share = down[size_t(y)];
      Vec4 sum(0);
      const Vec4* from = &narrow[size_t(share.first) * size_t(width) + size_t(x)];
      for (size_t i = 0; i < share.weights.size(); ++i) sum += from[i * size_t(width)] * share.weights[i];
      uint8_t* to = &result.rgba[(size_t(y) * size_t(width) + size_t(x)) * 4];
      // Undoes the weighting: red 200 at opacity 0.5 was summed as 100, and 100 / 0.5 is 200
      // again. Pixels with no opacity are skipped, as the division would be by zero.
      const float opacity = std::clamp(sum.w / 255, 0.f, 1.f);
      if (opacity <= 0) continue;
      for (int i = 0; i < 3; ++i) to[i] = toByte(sum[i] / opacity);
      to[3] = toByte(sum.w);
    }
  return result;
}

// --- Borders

static void spreadColors(Image& image) {
  // Reads from a copy, so that a pixel coloured in this pass does not pass its colour on. Colour
  // travels one pixel only, and opacity stays 0.
  const Image before = image;
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; ++x) {
      uint8_t* to = &image.rgba[size_t(y * image.width + x) * 4];
      if (to[3]) continue;
      int sum[3] = {}, count = 0;
      for (int v = std::max(0, y - 1); v <= std::min(image.height - 1, y + 1); ++v)
        for (int u = std::max(0, x - 1); u <= std::min(image.width - 1, x + 1); ++u) {
          const uint8_t* from = &before.rgba[size_t(v * image.width + u) * 4];
          if (!from[3]) continue;
          for (int i = 0; i < 3; ++i) sum[i] += from[i];
          ++count;
        }
      for (int i = 0; i < 3 && count; ++i) to[i] = uint8_t(sum[i] / count);
    }
}

Image halved(const Image& image) {
  Image half(std::max(image.width / 2, 1), std::max(image.height / 2, 1));
  for (int y = 0; y < half.height; ++y)
    for (int x = 0; x < half.width; ++x) {
      int sum[4] = {};
      for (int i = 0; i < 4; ++i) {
        // The four values of i walk a 2 by 2 block. The clamp matters for a side of 1, where the
        // same column or row is read twice.
        const int u = std::min(2 * x + i % 2, image.width - 1), v = std::min(2 * y + i / 2, image.height - 1);
        const uint8_t* from = &image.rgba[size_t(v * image.width + u) * 4];
        for (int c = 0; c < 3; ++c) sum[c] += from[c] * from[3];
        sum[3] += from[3];
      }
      uint8_t* to = &half.rgba[size_t(y * half.width + x) * 4];
      // One pixel of red 200 and opacity 255 beside three clear ones gives 51000 / 255 = 200, not
      // a quarter of it. Its opacity becomes (255 + 2) / 4 = 64.
      for (int c = 0; c < 3 && sum[3]; ++c) to[c] = uint8_t(sum[c] / sum[3]);
      to[3] = uint8_t((sum[3] + 2) / 4);
    }
  spreadColors(half);
  return half;
}

Image withBorder(const Image& image, int border) {
  Image larger(image.width + 2 * border, image.height + 2 * border);
  for (int y = 0; y < image.height; ++y)
    std::copy_n(&image.rgba[size_t(y * image.width) * 4], image.width * 4,
                &larger.rgba[size_t((y + border) * larger.width + border) * 4]);
  spreadColors(larger);
  return larger;
}

}  // namespace engine
