#include "engine/physics/MeshTree.h"

#include <algorithm>
#include <cmath>

#include "engine/resources/Mesh.h"

namespace engine {

std::shared_ptr<MeshTree> MeshTree::of(const Mesh& mesh) {
  auto tree = std::static_pointer_cast<MeshTree>(mesh.tree);
  if (!tree || tree->version_ != mesh.version) mesh.tree = tree = std::make_shared<MeshTree>(mesh);
  return tree->shape_ ? tree : nullptr;
}

MeshTree::MeshTree(const Mesh& mesh) : version_(mesh.version), positions_(mesh.positions) {
  auto usable = [&](uint32_t index) {
    if (index >= positions_.size()) return false;
    Vec3 p = positions_[index];
    return std::isfinite(p.x) && std::isfinite(p.y) && std::isfinite(p.z);
  };
  indices_.reserve(mesh.indices.size());
  for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
    auto triangle = mesh.indices.begin() + long(i);
    if (std::all_of(triangle, triangle + 3, usable)) indices_.insert(indices_.end(), triangle, triangle + 3);
  }
  if (indices_.empty()) return;

  btIndexedMesh part;
  part.m_numTriangles = int(indices_.size() / 3);
  part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices_.data());
  part.m_triangleIndexStride = 3 * sizeof(int);
  part.m_numVertices = int(positions_.size());
  part.m_vertexBase = reinterpret_cast<const unsigned char*>(positions_.data());
  part.m_vertexStride = sizeof(Vec3);
  triangles_.addIndexedMesh(part);
  shape_ = std::make_unique<btBvhTriangleMeshShape>(&triangles_, /*useQuantizedAabbCompression=*/true);
}

}  // namespace engine
