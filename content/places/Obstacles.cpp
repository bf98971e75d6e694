/*
 * Marks in a grid of flags where added meshes have something at body height, then tells which
 * share of a square is marked.
 */
#include "content/places/Obstacles.h"

#include "content/places/overGround.h"

using namespace engine;

namespace content {

static constexpr float kPixel = 2;  // world units

Obstacles::Obstacles(Vec2 size)
    : half_(size / 2.f), columns_(int(size.x / kPixel)), taken_(size_t(columns_ * int(size.y / kPixel))) {}

void Obstacles::add(const Mesh& thing, Vec3 at, float yaw, float scale) {
  constexpr Vec2 kBody{4.5f, 19};
  overGround(thing, at, yaw, scale, kBody, half_, kPixel, [this](Vec3 point) {
    const int column = int((point.x + half_.x) / kPixel), row = int((point.z + half_.y) / kPixel);
    const auto pixel = size_t(row * columns_ + column);
    // The cast rounds towards zero, so a point just beyond the low edge would land in column 0;
    // hence the coordinates themselves are compared.
    if (point.x >= -half_.x && point.z >= -half_.y && column < columns_ && pixel < taken_.size())
      taken_[pixel] = true;
  });
}

float Obstacles::part(Vec2 corner, float side) const {
  // The square must lie within the map and be at least one pixel wide; a side of 5 counts 2 by 2
  // pixels.
  const int wide = int(side / kPixel), left = int((corner.x + half_.x) / kPixel),
            top = int((corner.y + half_.y) / kPixel);
  int taken = 0;
  for (int row = top; row < top + wide; ++row)
    for (int column = left; column < left + wide; ++column) taken += taken_[size_t(row * columns_ + column)];
  return float(taken) / float(wide * wide);
}

}  // namespace content
