#pragma once
#include <functional>
#include <vector>

#include "engine/core/math.h"

namespace engine {

class Camera;
class Mesh;
class Object;
class Renderer;

// What a camera shows around a point of its picture, found without drawing: the triangles there that hide
// what is behind them. Points are pixels from the lower left.
class Glance {
 public:
  // Leaves out the renderers for which `counts` is false. Pictures count as they are asked for: whole, but
  // for those that lie on the ground, as the soft dark spots below things.
  Glance(const Camera& camera, Vec2 point, float radius, const std::function<bool(const Renderer&)>& counts);

  struct Seen {
    const Object* object;
    Vec3 point;
    float distance;  // from the camera's near plane
  };
  // All that lies one behind the other there, from the nearest on. The point is within the radius.
  std::vector<Seen> at(Vec2 point) const;

 private:
  struct Part {  // of the picture: four planes around it, which look inwards
    Vec4 sides[4];
  };
  struct Triangle {
    Vec3 corners[3];
    const Object* object;
    bool isTwoSided;
  };
  void add(const Renderer& what, const Mesh& mesh, const Mat4& toWorld, const Part& part);
  const Camera& camera_;
  std::vector<Triangle> triangles_;
};

}  // namespace engine
