// Pictures of what grounds are covered with. They are mixed with the ground's own colour, and go on at their
// other side.
#include <algorithm>
#include <array>
#include <cmath>

#include "content/Workshop.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

// A power of two, because at() wraps places with the mask kSize - 1, which works for no other kind
// of size.
constexpr int kSize = 512;

// The fraction of a greatly enlarged sine looks random but depends on nothing but the two
// arguments, so a picture comes out alike whenever it is drawn. chance(0, 0) is exactly 0, because
// the sine of 0 is.
float chance(int of, int which) {
  const float x = std::sin(float(of) * 12.9898f + float(which) * 78.233f) * 43758.547f;
  return x - std::floor(x);
}

class Cover {
 public:
  explicit Cover(float light) : light_(size_t(kSize * kSize), light) {}

  // An oval that is so much brighter, with soft edges; all lengths are parts of the picture.
  void spot(Vec2 middle, Vec2 radii, float turned, float brighter, float soft = 0.3f) {
    const float reach = std::max(radii.x, radii.y), sine = std::sin(turned), cosine = std::cos(turned);
    // These may lie below 0 or beyond kSize. They aren't cut off here, as at() carries the rest of
    // the oval over to the opposite edge.
    const auto from = glm::ivec2(glm::floor((middle - reach) * float(kSize)));
    const auto to = glm::ivec2(glm::ceil((middle + reach) * float(kSize)));
    for (int y = from.y; y <= to.y; ++y)
      for (int x = from.x; x <= to.x; ++x) {
        const Vec2 way = (Vec2(x, y) + 0.5f) / float(kSize) - middle;
        // Turned back into the oval's own axes and divided by its radii, so that length 1 is its
        // edge. With soft 0.3 the change is full up to 0.7, half at 0.85 and gone at 1.
        const Vec2 inside = Vec2(way.x * cosine + way.y * sine, way.y * cosine - way.x * sine) / radii;
        at(x, y) += brighter * (1 - glm::smoothstep(1 - soft, 1.f, glm::length(inside)));
      }
  }

  void spots(int count, Vec2 least, Vec2 most, float brighter, float soft = 0.3f) {
    for (int i = 0; i < count; ++i)
      spot({chance(i, 1), chance(i, 2)}, glm::mix(least, most, chance(i, 3)), 6.3f * chance(i, 4),
           i % 2 ? brighter : -brighter, soft);
  }

  // Masking also wraps negative places: -1 becomes 511, and 512 becomes 0.
  float& at(int x, int y) { return light_[size_t((y & (kSize - 1)) * kSize + (x & (kSize - 1)))]; }

  Bytes picture() const {
    Image image(kSize, kSize);
    for (size_t i = 0; i < light_.size(); ++i) {
      // Overlapping spots can push the sum past either end, and a float outside the range of
      // uint8_t must not be converted.
      const auto light = uint8_t(std::clamp(light_[i], 0.f, 1.f) * 255);
      std::copy_n(std::array{light, light, light, uint8_t(255)}.data(), 4, &image.rgba[i * 4]);
    }
    return encodePng(image);
  }

 private:
  std::vector<float> light_;
};

// Tufts of three blades between soft hollows.
Bytes lawn() {
  Cover cover(0.97f);
  cover.spots(26, Vec2(0.08f), Vec2(0.2f), 0.016f, 0.9f);
  constexpr int kTufts = 90;
  for (int i = 0; i < kTufts; ++i) {
    const Vec2 root = glm::fract(float(i) * Vec2(0.7549f, 0.5698f));  // evenly, but in no rows
    const float high = 0.011f + 0.007f * chance(i, 5), shade = i % 3 ? -0.11f : 0.03f;
    // A blade's middle lies half its length from the root, in the direction in which it leans, so
    // the three meet at the root and fan out.
    for (const float lean : {-0.55f, 0.05f, 0.6f})
      cover.spot(root + high * Vec2(std::sin(lean), -std::cos(lean)), {0.0034f, high}, lean, shade, 0.6f);
  }
  return cover.picture();
}

// The wind has left its waves, and here and there lies a grain that one can see.
Bytes sand() {
  Cover cover(0.978f);
  // With whole multiples of u and v the sines are back at their start after kSize pixels, so the
  // waves meet at the edges; 9 * v gives nine of them from top to bottom.
  constexpr float kRound = 6.2831853f / kSize;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const float u = float(x) * kRound, v = float(y) * kRound;
      const float bend = 1.3f * std::sin(u + 0.6f * std::sin(v)) + 0.5f * std::sin(3 * u + v);
      const float strength = 0.5f + 0.5f * std::sin(u - v + 1.2f * std::sin(2 * u));
      cover.at(x, y) += 0.02f * strength * std::sin(9 * v + bend);
    }
  cover.spots(150, Vec2(0.002f), Vec2(0.0045f), 0.06f);
  return cover.picture();
}

// Slabs in rows, each laid by hand.
Bytes slabs() {
  Cover cover(0.915f);
  constexpr int kRows = 8, kInRow = 5;
  constexpr float kJoint = 0.005f, kRound = 0.016f;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const int row = y * kRows / kSize;
      const float along = float(x) / kSize * kInRow + (row % 2 ? 0.5f : 0);
      // Odd rows are shifted by half a slab, so one slab is split between both edges. In row 1, x
      // = 0 gives along 0.5 and x = 511 about 5.49; the remainder makes both slab 0, with one
      // shade.
      const int slab = int(along) % kInRow;
      const Vec2 half{0.5f / kInRow, 0.5f / kRows};
      const Vec2 way{(along - std::floor(along) - 0.5f) / kInRow,
                     float(y) / kSize - (float(row) + 0.5f) / kRows};
      const Vec2 over = glm::max(glm::abs(way) - half + kJoint + kRound, Vec2(0));
      const float inside = 1 - glm::smoothstep(kRound - 0.003f, kRound + 0.001f, glm::length(over));
      cover.at(x, y) += inside * (0.06f + 0.035f * chance(row, slab));
    }
  cover.spots(60, Vec2(0.002f), Vec2(0.005f), 0.025f);
  return cover.picture();
}

// Trodden earth with pebbles in it.
Bytes gravel() {
  Cover cover(0.975f);
  cover.spots(20, Vec2(0.07f), Vec2(0.16f), 0.014f, 0.9f);
  cover.spots(130, {0.004f, 0.003f}, {0.011f, 0.007f}, 0.04f);
  return cover.picture();
}

Bytes asphalt() {
  Cover cover(0.95f);
  cover.spots(16, Vec2(0.08f), Vec2(0.2f), 0.02f, 0.9f);
  cover.spots(900, Vec2(0.002f), Vec2(0.004f), 0.05f);
  return cover.picture();
}

const Adds covers([](Workshop& shop) {
  shop.addBuiltIn("Data/ground/lawn.png", lawn);
  shop.addBuiltIn("Data/ground/sand.png", sand);
  shop.addBuiltIn("Data/ground/slabs.png", slabs);
  shop.addBuiltIn("Data/ground/gravel.png", gravel);
  shop.addBuiltIn("Data/ground/asphalt.png", asphalt);
});

}  // namespace
}  // namespace content
