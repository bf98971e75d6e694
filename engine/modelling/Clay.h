#pragma once
#include <functional>
#include <vector>

#include "engine/resources/Mesh.h"

namespace engine {

// Soft lumps that flow into each other where they touch, as if made by hand:
//
//   Clay dog;
//   dog.paint(brown).ball({0, 8, 0}, {4, 3.5f, 6}).limb({-2, 6, 4}, {-2, 0, 4}, 1.2f);
//   MeshPtr mesh = dog.finish(0.5f);
class Clay {
 public:
  // For all lumps from here on.
  Clay& paint(Color color);
  Clay& soften(float width);  // how far the next ones flow into what is there

  Clay& ball(Vec3 center, Vec3 radii);
  Clay& limb(Vec3 from, Vec3 to, float radius) { return limb(from, to, radius, radius); }
  Clay& limb(Vec3 from, Vec3 to, float radiusFrom, float radiusTo);
  Clay& box(Vec3 center, Vec3 half, float round);
  // Only paints what it covers.
  Clay& stain(Vec3 center, Vec3 radii);
  // Takes away instead of adding.
  Clay& hollow(Vec3 center, Vec3 radii);

  // Where one who goes that way from a point inside comes out.
  Vec3 surface(Vec3 from, Vec3 way) const;

  // The finer the cells, the more triangles.
  MeshPtr finish(float cell) const;

 private:
  enum class Use { Add, Stain, Cut };
  struct Lump {
    std::function<float(Vec3)> distance;  // below 0 inside
    Bounds bounds;
    Color color;
    float soft;
    Use use;
  };
  struct Point {
    float distance;
    Color color;
  };
  Clay& add(std::function<float(Vec3)> distance, const Bounds& bounds, Use use = Use::Add);
  Point at(Vec3 position) const;

  std::vector<Lump> lumps_;
  Color color_{1};
  float soft_ = 1;
};

}  // namespace engine
