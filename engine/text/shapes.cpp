/*
 * Describes shapes as functions that give the distance of a point from the edge, negative inside.
 * shapeNamed builds them from two basic ones, for rounded boxes and for polygons, by joining,
 * hollowing or growing them. The corners of named polygons run from -1 to 1, with y downwards, and
 * are stretched to the wanted size. The functions returned hold copies of their values and may
 * outlive the call.
 */
#include "engine/text/shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

namespace engine {

using Corners = std::vector<Vec2>;  // from -1 to 1

// half is the size with the rounding included, and the radius is capped at its smaller side. With
// half (10, 5) and radius 0 the point (13, 0) gives 3 and the middle -5: the first term counts
// outside, the second inside.
static float boxDistance(Vec2 point, Vec2 half, float radius) {
  radius = std::min(radius, std::min(half.x, half.y));
  const Vec2 out = glm::abs(point) - half + radius;
  return glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.f) - radius;
}

static float cornersDistance(Vec2 point, const Corners& corners) {
  float nearest = INFINITY;
  bool inside = false;
  // before starts at the last corner, which closes the polygon.
  for (size_t i = 0, before = corners.size() - 1; i < corners.size(); before = i++) {
    const Vec2 from = corners[before], along = corners[i] - from, to = point - from;
    // Clamped, so that beyond the end of an edge the distance to its corner counts. Neighbouring
    // corners must differ, or this divides by zero.
    const float part = std::clamp(glm::dot(to, along) / glm::dot(along, along), 0.f, 1.f);
    nearest = std::min(nearest, glm::length(to - along * part));
    // Counts the edges that a ray to the right crosses; an odd number means inside. The first
    // condition rules out level edges, so along.y is not 0 in the division.
    if ((from.y > point.y) != (corners[i].y > point.y) && to.x < along.x * to.y / along.y) inside = !inside;
  }
  return inside ? -nearest : nearest;
}

// With inner below 1 there is a notch after each point: a star of 5 has 10 corners, 36 degrees
// apart, the odd ones drawn in. Turned by -90 degrees, the first one is at the top.
static Corners around(int count, float inner, float turn = -90) {
  Corners corners;
  const int steps = inner < 1 ? count * 2 : count;
  for (int i = 0; i < steps; ++i) {
    const float angle = (turn + 360.f * float(i) / float(steps)) * std::numbers::pi_v<float> / 180;
    corners.push_back(Vec2(std::cos(angle), std::sin(angle)) * (inner < 1 && i % 2 ? inner : 1.f));
  }
  return corners;
}

static Corners heart() {
  Corners corners;
  for (int i = 0; i < 48; ++i) {
    const float t = float(i) / 48 * 2 * std::numbers::pi_v<float>, side = std::sin(t);
    // Runs from -17 to about 12. Adding 2.5 centres it, 14.6 brings it within -1 to 1, and the
    // minus turns it over because y grows downwards here.
    const float y = 13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t);
    corners.push_back({side * side * side, -(y + 2.5f) / 14.6f});
  }
  return corners;
}

// Empty for a name that is no polygon, by which shapeNamed recognises an unknown one.
Corners cornersOf(std::string_view name) {
  if (name == "diamond") return {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
  if (name == "gem") return {{-0.55f, -0.85f}, {0.55f, -0.85f}, {1, -0.25f}, {0, 0.95f}, {-1, -0.25f}};
  // Its facets
  if (name == "gem.table") return {{-0.55f, -0.85f}, {0.55f, -0.85f}, {0.42f, -0.25f}, {-0.42f, -0.25f}};
  // The facets repeat corners of the gem, so a change there has to be made here too.
  if (name == "gem.left") return {{-0.42f, -0.25f}, {0, 0.95f}, {-1, -0.25f}};
  if (name == "gem.right") return {{0.42f, -0.25f}, {0, 0.95f}, {1, -0.25f}};
  if (name == "hexagon") return around(6, 1);
  if (name == "star") return around(5, 0.52f);
  if (name == "sparkle") return around(4, 0.2f);
  if (name == "burst") return around(12, 0.8f);
  if (name == "sun") return around(8, 0.64f);
  if (name == "heart") return heart();
  if (name == "shield")
    return {{-0.9f, -0.85f}, {0, -1}, {0.9f, -0.85f}, {0.86f, 0.2f},
            {0.5f, 0.7f},    {0, 1},  {-0.5f, 0.7f},  {-0.86f, 0.2f}};
  if (name == "ribbon") return {{-1, -1}, {1, -1}, {0.9f, 0}, {1, 1}, {-1, 1}, {-0.9f, 0}};
  if (name == "left") return {{-0.9f, 0}, {0.75f, -1}, {0.75f, 1}};
  if (name == "right") return {{0.9f, 0}, {-0.75f, 1}, {-0.75f, -1}};
  if (name == "up") return {{0, -0.9f}, {1, 0.75f}, {-1, 0.75f}};
  if (name == "down") return {{0, 0.9f}, {-1, -0.75f}, {1, -0.75f}};
  return {};
}

Distance polygon(Corners corners) {
  return [corners = std::move(corners)](Vec2 point) { return cornersDistance(point, corners); };
}

static Distance bubble(Vec2 center, Vec2 half, float radius) {
  const float tail = half.y * 0.28f;
  // Shortens the body at the bottom and leaves its top in place. With half.y 50 the tail takes 14:
  // the body's half is 43 and its middle 7 higher, so it reaches from -50 to 36.
  const Vec2 middle = center - Vec2(0, tail / 2), size = half - Vec2(0, tail / 2);
  const Corners corners{center + Vec2(-half.x * 0.5f, half.y - tail * 1.6f),
                        center + Vec2(0, half.y - tail * 1.6f), center + Vec2(-half.x * 0.55f, half.y - 1)};
  return [=](Vec2 point) {
    // The smaller distance joins body and tail. Taking 1 off grows and rounds the tail, whose tip
    // was set 1 short for that.
    return std::min(boxDistance(point - middle, size, radius), cornersDistance(point, corners) - 1);
  };
}

// Round, with six lumps of different widths.
static Distance puff(Vec2 center, float half) {
  return [=](Vec2 point) {
    const Vec2 out = point - center;
    // Over a full turn the angle inside the sine grows by six times pi, which makes six lumps; the
    // cosine makes their widths differ. With half 50 the radius goes from 43 to 50.
    const float around = std::atan2(out.y, out.x), lump = std::abs(std::sin(3 * around + std::cos(around)));
    return glm::length(out) - half * (0.86f + 0.14f * lump);
  };
}

Distance shapeNamed(std::string_view name, Vec2 center, Vec2 half, float radius) {
  const float least = std::min(half.x, half.y);
  if (name == "pill") radius = least;
  // Sets both: in an oblong field the circle takes the shorter side.
  if (name == "circle" || name == "ring") half = Vec2(radius = least);
  if (name == "ring") {
    const float thickness = least * 0.24f;
    return [=](Vec2 point) {
      // Hollows the disc out: with least 50 the thickness is 12, and the distance is 0 at radius
      // 50 and at 38, and -6 halfway between.
      return std::abs(boxDistance(point - center, half, radius) + thickness / 2) - thickness / 2;
    };
  }
  if (name == "box" || name == "pill" || name == "circle")
    return [=](Vec2 point) { return boxDistance(point - center, half, radius); };
  if (name == "bubble") return bubble(center, half, radius);
  if (name == "puff") return puff(center, least);
  Corners corners = cornersOf(name);
  // An unknown name gives an empty function, which must be checked before it is called.
  if (corners.empty()) return {};
  // Corners are drawn in by the radius, and the distance grows them again, which rounds them: with
  // half 50 and radius 10 a side at 40 ends up at 50. The cap keeps at least half of the polygon's
  // size.
  radius = std::min(radius, least * 0.5f);
  for (Vec2& corner : corners) corner = center + corner * (half - radius);
  return [=](Vec2 point) { return cornersDistance(point, corners) - radius; };
}

}  // namespace engine
