#pragma once
#include <span>
#include <vector>

#include "engine/render/SkinMesh.h"

namespace engine {

struct View;

struct BentMesh {
  std::span<const SkinMesh::Bent> corners;
  const SkinMesh::Look* looks;        // of each corner
  Vec3 at;                            // where they count from
  std::span<const uint32_t> indices;  // three for each triangle
  bool isSolid, isTwoSided;
};

// Finds the triangles that face the eye, meet a pixel and aren't hidden by other meshes: the places of their
// first indices. Where the processor draws, the driver takes long over each one, and one after the other;
// here all processors look.
void findSeen(const View& view, std::span<const BentMesh> meshes, std::span<std::vector<uint32_t>> seen);

}  // namespace engine
