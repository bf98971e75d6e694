#pragma once
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Mesh.h"

namespace content {

// What people would walk through, seen from above: all that stands on a map and is between their knees and
// their heads. Over lower things they step, below higher ones they pass.
class Obstacles {
 public:
  explicit Obstacles(engine::Vec2 size);

  void add(const engine::Mesh& thing, engine::Vec3 at = {0, 0, 0}, float yaw = 0, float scale = 1);
  float part(engine::Vec2 corner, float side) const;  // of a square that they take up

 private:
  engine::Vec2 half_;
  int columns_;
  std::vector<bool> taken_;
};

}  // namespace content
