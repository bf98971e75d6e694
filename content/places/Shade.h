#pragma once
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Mesh.h"
#include "engine/resources/Texture.h"

namespace content {

// How dark the ground of a map is beside all that stands on it, which hides part of the sky: as a picture
// seen from above, and the flat pieces that show it. The moon throws no shadows: without it things would
// float at night.
class Shade {
 public:
  explicit Shade(engine::Vec2 size);

  void add(const engine::Mesh& thing, engine::Vec3 at = {0, 0, 0}, float yaw = 0, float scale = 1);
  engine::Image picture() const;
  engine::MeshPtr ground(const engine::Image& picture) const;  // only where it is dark

 private:
  float highAt(int column, int row) const;
  float darkness(int column, int row) const;

  int columns_, rows_;
  std::vector<float> high_;  // what stands there, as far as it darkens the ground
};

}  // namespace content
