#pragma once
#include <array>

#include "client/base/maps.h"
#include "engine/core/math.h"

// What the server puts into the park where nobody shall walk through it. All places count from the fountain
// in the middle.
namespace content::park {

inline constexpr engine::Vec2 kCarouselAt{98, 190}, kSwingAt{255, -80};
inline constexpr engine::Vec2 kSignOfCarouselAt{50, 224}, kAppleTreesAt[]{{-108, 244}, {-200, 244}};
inline constexpr std::array<engine::Vec2, 3> kChampionsAt{{{0, -88}, {-44, -82}, {44, -82}}};

inline engine::Vec3 inWorld(engine::Vec2 at) {
  const engine::Vec2 there = maps::of(maps::kPark).at + at;
  return {there.x, 0, there.y};
}

}  // namespace content::park
