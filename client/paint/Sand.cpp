#include "client/paint/Sand.h"

#include <algorithm>
#include <cmath>

#include "engine/resources/Library.h"

using namespace engine;

using Point = glm::ivec2;

// With the grains and waves of the beach.
Sand::Sand(const Texture& from, int side, const Groove& groove)
    : side(side),
      texture(std::make_shared<Texture>(Image(side, side))),
      smooth_(Image(side, side)),
      groove_(groove) {
  const TexturePtr grains = resources().load<Texture>("Data/ground/sand");
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      const float u = (float(x) + 0.5f) / float(side), v = (float(y) + 0.5f) / float(side);
      const float light = grains ? std::pow(grains->sample(u, v).x, 1.5f) : 1;
      smooth_.setPixel(x, y, from.sample(u, v) * Color(light, light, light, 1));
    }
  smoothOut();
}

void Sand::smoothOut() {
  texture->setImage(smooth_.image());
  marks_.assign(size_t(side * side), Vec2(0));
}

static constexpr int kRound = 4;

// How much of a pixel the stick covers. One of four pixels and more is round, with soft edges.
static float coverOf(Vec2 at, int size, float slope) {
  if (size < kRound) return at.y < float(size) ? 1 : 0;
  const float middle = float(size - 1) / 2, soft = std::max(1.f, float(size) * slope);
  const float inside = float(size) / 2 - glm::distance(at, Vec2(middle));
  return glm::smoothstep(0.f, 1.f, (inside + 0.6f) / soft);
}

// Below the line there is a light edge, as where a stick was in the sand. Where lines meet they are one.
void Sand::press(Vec2 corner, int size) {
  static constexpr Color kLight{1, 0.95f, 0.78f, 1};
  const int edge = size < kRound ? 0 : side / 128;
  const Point first(corner), last(glm::ceil(corner) + Vec2(float(size), float(size + edge)));
  for (int y = first.y; y < last.y; ++y)
    for (int x = first.x; x < last.x; ++x) {
      const Point at(x, y);
      Vec2& mark = marks_[size_t(at.y * side + at.x)];
      const auto cover = [&](int lower) {
        return coverOf(Vec2(at) - corner - Vec2(0, float(lower)), size, groove_.slope);
      };
      mark = glm::max(mark, Vec2(cover(0), edge ? cover(edge) : 0));
      const Color dry = glm::mix(smooth_.pixel(at.x, at.y), kLight, mark.y * 0.7f);
      texture->setPixel(at.x, at.y, glm::mix(dry, glm::mix(groove_.rim, groove_.floor, mark.y), mark.x));
    }
}

void Sand::erase(Point corner, int size) {
  for (int row = 0; row < size; ++row)
    for (int column = 0; column < size; ++column) {
      const Point at = corner + Point(column, row);
      marks_[size_t(at.y * side + at.x)] = Vec2(0);
      texture->setPixel(at.x, at.y, {1, 1, 1, 0});
    }
}
