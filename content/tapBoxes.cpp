/*
 * Turns a placed mesh into collider markup. Each triangle edge is cut where it crosses a slice
 * border, and the corners and cuts grow one bounding box per slice, kept in a map ordered by
 * height. A last pass walks the map from the top and joins neighbours of nearly the same outline.
 */
#include "content/tapBoxes.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "content/xml.h"

using namespace engine;

namespace content {

// Height is left out, since slices differ in it anyway.
static bool isNearly(const Bounds& one, const Bounds& other) {
  constexpr float kSame = 3;
  const Vec3 from = glm::abs(one.min - other.min), to = glm::abs(one.max - other.max);
  return std::max({from.x, from.z, to.x, to.z}) < kSame;
}

std::string tapBoxes(const Mesh& seen, Vec3 at, float yaw) {
  constexpr float kGround = 1.5f, kSlice = 8;  // mats and the like lie lower; a seat ends below its back
  const Quat turn = fromEuler({0, yaw, 0});
  std::map<int, Bounds> slices;
  const auto add = [&](int slice, Vec3 point) {
    if (slice >= 0) slices.try_emplace(slice, Bounds{point, point}).first->second.add(point);
  };
  // With a ground of 1.5 and slices of 8, y = 10 gives floor(8.5 / 8) = 1, while y = 1 gives -1,
  // which add() drops.
  const auto sliceOf = [](Vec3 point) { return int(std::floor((point.y - kGround) / kSlice)); };
  for (size_t i = 0; i < seen.indices.size(); ++i) {
    const auto corner = [&](size_t index) { return at + turn * seen.positions[seen.indices[index]]; };
    // Corner 5 pairs with 3, which closes the triangle.
    Vec3 low = corner(i), high = corner(i % 3 == 2 ? i - 2 : i + 1);
    add(sliceOf(low), low);
    if (low.y > high.y) std::swap(low, high);
    // Runs only if high lies in a higher slice, so the division below never meets equal heights.
    for (int next = sliceOf(low) + 1; next <= sliceOf(high); ++next) {
      const float edge = kGround + kSlice * float(next);
      const Vec3 between = glm::mix(low, high, (edge - low.y) / (high.y - low.y));
      // A cut belongs to both slices, so that their boxes meet without a gap.
      add(next - 1, between);
      add(next, between);
    }
  }
  std::string boxes;
  for (auto slice = slices.rbegin(); slice != slices.rend();) {
    // The box grows with each slice it takes in, and the next one is compared with the grown box.
    Bounds box = slice->second;
    while (++slice != slices.rend() && isNearly(box, slice->second)) box.add(slice->second);
    const Vec3 middle = box.center(), size = box.size();
    boxes += xml(R"(<BoxCollider center="{} {} {}" size="{} {} {}"/>)", middle.x, middle.y, middle.z, size.x,
                 size.y, size.z);
  }
  return boxes;
}

}  // namespace content
