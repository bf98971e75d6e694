#pragma once
#include <memory>
#include <vector>

#include "engine/physics/bullet.h"

namespace engine {

class Mesh;

// The triangles of a mesh, sorted for rays and contacts. All colliders of one mesh share it, whatever their
// scale.
class MeshTree {
 public:
  // None when the mesh has no triangle. The first call builds the tree (about 1 ms for 1,000 triangles);
  // whoever decodes a mesh in the background may call it there.
  static std::shared_ptr<MeshTree> of(const Mesh& mesh);

  explicit MeshTree(const Mesh& mesh);
  btBvhTriangleMeshShape& shape() { return *shape_; }

 private:
  uint32_t version_;
  std::vector<Vec3> positions_;  // copies: the mesh may change
  std::vector<int> indices_;
  btTriangleIndexVertexArray triangles_;
  std::unique_ptr<btBvhTriangleMeshShape> shape_;
};

}  // namespace engine
