/*
 * Computes the pictures for walls and floors point by point instead of loading them. A painter
 * maps a point of the unit square to a colour and keeps no state, so points can be asked for in
 * any order. The function pattern finds the painter by its id in kPatterns, averages nine samples
 * for each pixel and fills an Image, which the registration at the end encodes as PNG on request.
 * A new pattern therefore needs a painter and a row in the table.
 */
#include "content/home/patterns.h"

#include <cmath>

#include "content/Workshop.h"
#include "engine/modelling/kTurn.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

// Patterns are drawn in a square of side 1, from the bottom left.
using Paint = Vec3 (*)(Vec2 at);

constexpr Vec3 kWhite{0.99f, 0.98f, 0.96f};

// Rounding down keeps the result in 0 to 1 for negative input too: -0.25 gives 0.75. The function
// chance needs this, since its sine is often negative.
float fract(float x) { return x - std::floor(x); }
// 1 inside, 0 outside, with an edge of about a pixel.
float within(float distance, float radius) {
  return 1 - glm::smoothstep(radius - 0.002f, radius + 0.002f, distance);
}
// Equal input gives equal output, so passing the whole numbers of a tile or board gives all its
// points one tone.
float chance(float x, float y) { return fract(std::sin(x * 127.1f + y * 311.7f) * 43758.5453f); }

// --- Walls: the lower third is panelled.

Vec3 panelled(Vec2 at, Vec3 above, Vec3 panel) {
  constexpr float kHigh = 0.31f, kRail = 0.035f;
  if (at.y > kHigh) {
    const float shade = glm::smoothstep(kHigh, kHigh + 0.03f, at.y);
    return above * (0.93f + 0.07f * shade);
  }
  if (at.y > kHigh - kRail) return panel * (at.y > kHigh - 0.006f ? 1.02f : 0.985f);
  // Three panels side by side. Both axes are scaled by 3, so that the groove is equally thick on
  // all sides; 0.155 is half the height of the panelling.
  const Vec2 middle = glm::abs(Vec2(fract(at.x * 3) - 0.5f, (at.y - 0.155f) * 3));
  // Negative inside the panel and positive outside: its middle gives max(-0.39, -0.27) = -0.27,
  // and the groove is the range from 0 to 0.025.
  const float edge = std::max(middle.x - 0.39f, middle.y - 0.27f);
  if (edge > 0 && edge < 0.025f) return panel * 0.9f;
  return panel * (edge > 0 ? 0.99f : 0.965f);
}

Vec3 clouds(Vec2 at) {
  const Vec3 sky = glm::mix(Vec3(0.78f, 0.91f, 0.99f), Vec3(0.62f, 0.83f, 0.97f), at.y);
  float cloud = 0;
  // A puff holds x, y and radius. Cutting each 0.035 below its centre gives the cloud a flat base,
  // and taking the maximum merges overlapping puffs without brighter seams.
  for (const Vec4& puff :
       {Vec4(0.22f, 0.78f, 0.075f, 0), Vec4(0.30f, 0.80f, 0.095f, 0), Vec4(0.39f, 0.775f, 0.07f, 0),
        Vec4(0.72f, 0.55f, 0.06f, 0), Vec4(0.79f, 0.57f, 0.08f, 0), Vec4(0.87f, 0.55f, 0.055f, 0)})
    if (at.y > puff.y - 0.035f)
      cloud = std::max(cloud, within(glm::length((at - Vec2(puff)) * Vec2(1, 1.25f)), puff.z));
  return panelled(at, glm::mix(sky, Vec3(1), cloud * 0.85f), kWhite);
}

Vec3 peach(Vec2 at) {
  const Vec2 grid = at * 8.f;
  const float row = std::floor(grid.y), x = fract(grid.x + (int(row) % 2 ? 0.5f : 0)) - 0.5f,
              y = fract(grid.y) - 0.5f;
  // Five lobes: the radius swings between 0.075 and 0.185, well inside the half cell of 0.5, so no
  // flower is cut off at its cell's edge.
  const float petals = 0.13f + 0.055f * std::cos(5 * std::atan2(y, x));
  Vec3 color = glm::mix(Vec3(1, 0.86f, 0.76f), Vec3(1, 0.95f, 0.89f), within(std::hypot(x, y), petals));
  color = glm::mix(color, Vec3(0.98f, 0.68f, 0.56f), within(std::hypot(x, y), 0.045f));
  return panelled(at, color, kWhite);
}

Vec3 mint(Vec2 at) {
  const float x = fract(at.x * 6);
  const float stripe = glm::smoothstep(0.0f, 0.02f, x) * (1 - glm::smoothstep(0.5f, 0.52f, x));
  return panelled(at, glm::mix(Vec3(0.76f, 0.92f, 0.84f), Vec3(0.88f, 0.97f, 0.92f), stripe), kWhite);
}

Vec3 stars(Vec2 at) {
  const Vec2 grid = at * 6.f;
  const float x = fract(grid.x) - 0.5f, y = fract(grid.y) - 0.5f;
  const float size = 0.1f + 0.12f * chance(std::floor(grid.x), std::floor(grid.y));
  // Here `point` is 0 along the five tips and 1 halfway between them, where the radius shrinks to
  // half. With x as the first argument the angle counts from straight up, so one tip points
  // upwards.
  const float a = std::atan2(x, y), point = std::abs(fract(a / kTurn * 5 + 0.5f) - 0.5f) * 2;
  const Vec3 base = glm::mix(Vec3(0.85f, 0.8f, 0.97f), Vec3(0.77f, 0.72f, 0.95f), at.y);
  const float star = within(std::hypot(x, y), size * (1 - 0.5f * point));
  return panelled(at, glm::mix(base, Vec3(1, 0.95f, 0.72f), star), kWhite);
}

Vec3 tiles(Vec2 at) {
  const Vec2 grid = at * 8.f, in{fract(grid.x), fract(grid.y)};
  const float gap = std::min(std::min(in.x, 1 - in.x), std::min(in.y, 1 - in.y));
  const int row = int(grid.y);
  Vec3 color = row == 4  ? Vec3(0.45f, 0.78f, 0.85f)
               : row < 4 ? Vec3(0.85f, 0.95f, 0.97f)
                         : Vec3(0.96f, 0.98f, 0.98f);
  // The lines between the tiles are chosen in the return below, so they cover this band too.
  if (row == 4 && (int(grid.x) % 2)) color = Vec3(0.98f, 0.72f, 0.62f);
  color *= 0.97f + 0.05f * in.y;
  return gap < 0.025f ? Vec3(0.88f, 0.91f, 0.92f) : color;
}

// --- Floors

Vec3 planks(Vec2 at) {
  const float boards = at.x * 8, board = std::floor(boards), along = at.y * 2 + chance(board, 3) * 2;
  const float seam = std::min(fract(boards), 1 - fract(boards)), joint = fract(along);
  // Each board carries two planks, shifted by its own offset. From bottom to top `along` grows by
  // exactly 2, so 0.6 and 2.6 both fall into plank 0 and the tone matches where the floor repeats.
  const float tone = chance(board, std::floor(fract(along / 2) * 2));
  const float grain = std::sin((fract(boards) * 5 + std::sin(at.y * 6.283f + board) * 0.7f) * 6.283f);
  Vec3 color = glm::mix(Vec3(0.87f, 0.68f, 0.47f), Vec3(0.93f, 0.76f, 0.56f), tone) * (1 + 0.012f * grain);
  if (seam < 0.03f || joint < 0.006f) color *= 0.8f;
  return color;
}

Vec3 chess(Vec2 at) {
  const Vec2 grid = at * 4.f, in{fract(grid.x), fract(grid.y)};
  const float gap = std::min(std::min(in.x, 1 - in.x), std::min(in.y, 1 - in.y));
  const bool isLight = (int(grid.x) + int(grid.y)) % 2;
  const Vec3 color = isLight ? Vec3(0.98f, 0.97f, 0.94f) : Vec3(0.66f, 0.83f, 0.8f);
  return color * (gap < 0.02f ? 0.9f : 0.98f + 0.02f * in.y);
}

Vec3 carpet(Vec2 at) {
  // One tuft covers two by two pixels and changes the colour by at most 0.015. The sum can pass 1,
  // which pattern clamps.
  const float tuft = 0.03f * (chance(std::floor(at.x * 128), std::floor(at.y * 128)) - 0.5f);
  const Vec2 grid{fract(at.x * 4) - 0.5f, fract(at.y * 4) - 0.5f};
  const float diamond = std::abs(std::abs(grid.x) + std::abs(grid.y) - 0.5f);
  return glm::mix(Vec3(0.96f, 0.74f, 0.78f), Vec3(1, 0.87f, 0.87f), within(diamond, 0.035f)) + tuft;
}

Vec3 parquet(Vec2 at) {
  const Vec2 grid = at * 4.f, in{fract(grid.x), fract(grid.y)};
  const bool isAcross = (int(grid.x) + int(grid.y)) % 2;
  const float strips = (isAcross ? in.y : in.x) * 4, seam = std::min(fract(strips), 1 - fract(strips));
  const float end = isAcross ? std::min(in.x, 1 - in.x) : std::min(in.y, 1 - in.y);
  // Strips count from 0 to 3, so a factor of 7 for the column keeps neighbouring blocks from
  // sharing a key.
  const float tone = chance(std::floor(strips) + 7 * std::floor(grid.x), std::floor(grid.y));
  const Vec3 color =
      glm::mix(Vec3(0.8f, 0.58f, 0.4f), Vec3(0.88f, 0.68f, 0.49f), tone) * (isAcross ? 1.03f : 0.98f);
  return seam < 0.05f || end < 0.012f ? color * 0.82f : color;
}

Vec3 bathTiles(Vec2 at) {
  const Vec2 grid = at * 8.f, in{fract(grid.x), fract(grid.y)};
  const float gap = std::min(std::min(in.x, 1 - in.x), std::min(in.y, 1 - in.y));
  const float tone = chance(std::floor(grid.x), std::floor(grid.y));
  const Vec3 color = glm::mix(Vec3(0.72f, 0.9f, 0.94f), Vec3(0.86f, 0.96f, 0.97f), tone);
  return gap < 0.03f ? Vec3(0.97f) : color;
}

struct Pattern {
  int id;
  Paint paint;
};
constexpr Pattern kPatterns[]{{401, clouds}, {402, peach}, {403, mint},   {404, stars},   {405, tiles},
                              {411, planks}, {412, chess}, {413, carpet}, {414, parquet}, {415, bathTiles}};

}  // namespace

Image pattern(int id) {
  constexpr int kSide = 256, kFine = 3;
  Paint paint = nullptr;
  // The id must be in the table, or paint stays null for the calls below. The registration passes
  // only ids from there.
  for (const Pattern& each : kPatterns)
    if (each.id == id) paint = each.paint;
  Image image(kSide, kSide);
  for (int y = 0; y < kSide; ++y)
    for (int x = 0; x < kSide; ++x) {
      Vec3 sum(0);
      for (int i = 0; i < kFine * kFine; ++i) {
        const Vec2 part{(float(i % kFine) + 0.5f) / kFine, (float(i / kFine) + 0.5f) / kFine};
        // Image rows run downwards while painters count from the bottom, hence the 1 minus.
        // Clamping every sample keeps the sum within 9, so that the conversion to a byte cannot
        // overflow even where a painter brightens by 1.02.
        sum += glm::clamp(paint({(float(x) + part.x) / kSide, 1 - (float(y) + part.y) / kSide}), 0.f, 1.f);
      }
      auto* pixel = &image.rgba[(size_t(y) * kSide + size_t(x)) * 4];
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(sum[i] / (kFine * kFine) * 255);
      pixel[3] = 255;
    }
  return image;
}

static const Adds patterns([](Workshop& shop) {
  for (const Pattern& each : kPatterns)
    shop.addFile(AssetKind::Picture, each.id, [id = each.id] { return encodePng(pattern(id)); });
});

}  // namespace content
