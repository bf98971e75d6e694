#pragma once
#include <memory>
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

// Finds the triangles that face the eye, meet a pixel and aren't hidden by other meshes. Where the processor
// draws, the driver takes long over each one, and one after the other; here all processors look.
class Sight {
 public:
  Sight();
  ~Sight();
  // `seen`: for each mesh the places of their first indices.
  void find(const View& view, std::span<const BentMesh> meshes, std::span<std::vector<uint32_t>> seen);

  struct Memory;

 private:
  const std::unique_ptr<Memory> memory_;  // it is kept from picture to picture
};

}  // namespace engine
