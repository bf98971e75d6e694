/*
 * Arithmetic on rectangles held as two corners, which nothing here sorts, so crossed corners count
 * as empty.
 */
#pragma once
#include <glm/common.hpp>

#include "engine/core/math.h"

namespace engine {

// An upright rectangle; y grows up.
struct Area {
  Vec2 min{0}, max{0};

  Vec2 size() const { return max - min; }
  Vec2 center() const { return (min + max) * 0.5f; }
  float width() const { return max.x - min.x; }
  float height() const { return max.y - min.y; }
  bool empty() const { return max.x <= min.x || max.y <= min.y; }
  bool contains(Vec2 point) const {
    return point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y;
  }
  bool overlaps(const Area& other) const {
    // Strict, so neighbours that only share an edge do not overlap, though contains() counts the
    // edge for both.
    return min.x < other.max.x && other.min.x < max.x && min.y < other.max.y && other.min.y < max.y;
  }
  // Areas that lie apart give crossed corners: 0 to 2 and 5 to 6 make 5 to 2.
  Area shared(const Area& other) const { return {glm::max(min, other.min), glm::min(max, other.max)}; }
  Area grown(float by) const { return {min - by, max + by}; }
  Area moved(Vec2 by) const { return {min + by, max + by}; }
  Vec2 at(Vec2 part) const {
    return min + size() * part;
  }  // (0, 0) is the lower left, (1, 1) the upper right
};

}  // namespace engine
