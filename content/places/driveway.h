#pragma once
#include "engine/core/math.h"

// The road of the street on which people drive, seen from the middle of its map: a round of two lanes with a
// green strip between them.
namespace content {

struct Box {
  engine::Vec2 min, max;
  constexpr Box wider(float by) const { return {min - by, max + by}; }
  bool has(engine::Vec2 at) const { return at.x >= min.x && at.x <= max.x && at.y >= min.y && at.y <= max.y; }
};
inline constexpr Box kRoad{{-286, -2}, {300, 158}}, kStrip{{-222, 62}, {236, 94}};
inline constexpr float kHalfCar = 14;  // as far from the kerbs is its middle

inline bool isDriveway(engine::Vec2 at) {
  return kRoad.wider(-kHalfCar).has(at) && !kStrip.wider(kHalfCar).has(at);
}

}  // namespace content
