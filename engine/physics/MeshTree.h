#pragma once
#include <memory>
#include <vector>

#include "engine/physics/bullet.h"

namespace engine {

class Mesh;

// The triangles of a mesh, sorted for rays and contacts. All colliders of one mesh share it, whatever their
// scale. Rays have a tree of their own: Bullet's takes three times as long to build, tests everything along
// the ray and not just the nearest, and only meshes that meet a body need it.
class MeshTree {
 public:
  // None when the mesh has no triangle. The first call builds the tree; whoever decodes a mesh in the
  // background may make it there.
  static std::shared_ptr<MeshTree> of(const Mesh& mesh);
  explicit MeshTree(const Mesh& mesh);

  struct Hit {
    float distance;  // in lengths of the ray's direction
    Vec3 normal{0};  // of any length, back towards the origin
  };
  // The first triangle nearer than `distance`, from either side; without one that distance is returned.
  Hit hit(const Ray& ray, float distance) const;
  // The same for one triangle: it becomes the best one if it is nearer.
  static void meet(const Ray& ray, const Vec3* corners, Hit& best);

  // For the collider's copy. Bullet may look at its triangles only after `prepareContacts`.
  btBvhTriangleMeshShape& shape() { return *shape_; }
  void prepareContacts();

 private:
  struct Node {  // with triangles of its own, or two nodes below it
    Vec3 low{0};
    uint32_t first = 0;  // the first triangle, or the place in `pairs_`
    Vec3 high{0};
    uint32_t triangles = 0;
  };
  struct alignas(64) Pair {  // one line of the processor's cache
    Node nodes[2];
  };
  struct Triangle {
    Vec3 corners[3];
    Vec3 middle() const { return (corners[0] + corners[1] + corners[2]) / 3.f; }
  };
  Node build(uint32_t first, uint32_t count);

  uint32_t version_;
  std::vector<Triangle> triangles_;  // copies: the mesh may change
  Node top_;
  std::vector<Pair> pairs_;  // each followed by what lies below it
  std::vector<int> indices_;
  btTriangleIndexVertexArray bulletTriangles_;
  std::unique_ptr<btBvhTriangleMeshShape> shape_;
};

}  // namespace engine
