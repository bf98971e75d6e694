#pragma once
#include <algorithm>
#include <array>

#include "engine/core/math.h"
#include "engine/resources/Mesh.h"

namespace content {

// Calls for points all over what of a thing is between two heights, as near to each other as pixels of the
// ground below it. `reach` is half the map.
void overGround(const engine::Mesh& thing, engine::Vec3 at, float yaw, float scale, engine::Vec2 heights,
                engine::Vec2 reach, float pixel, const auto& work) {
  using engine::Vec3;
  const engine::Quat turn = engine::fromEuler({0, yaw, 0});
  std::array<Vec3, 3> corners;
  for (size_t i = 0; i + 2 < thing.indices.size(); i += 3) {
    for (size_t k = 0; k < 3; ++k) corners[k] = at + turn * (scale * thing.positions[thing.indices[i + k]]);
    const auto& [first, second, third] = corners;
    const Vec3 least = glm::min(first, glm::min(second, third)),
               most = glm::max(first, glm::max(second, third));
    if (most.y < heights.x || least.y > heights.y || most.x < -reach.x || least.x > reach.x ||
        most.z < -reach.y || least.z > reach.y)
      continue;
    const float longest =
        std::max({glm::distance(first, second), glm::distance(second, third), glm::distance(third, first)});
    const int steps = int(longest / pixel * 1.5f) + 1;
    for (int a = 0; a <= steps; ++a)
      for (int b = 0; a + b <= steps; ++b) {
        const Vec3 point = first + (float(a) * (second - first) + float(b) * (third - first)) / float(steps);
        if (point.y >= heights.x && point.y <= heights.y) work(point);
      }
  }
}

}  // namespace content
