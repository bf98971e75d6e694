#pragma once
#include <span>
#include <vector>

#include "engine/render/SkinMesh.h"
#include "engine/render/gl.h"

namespace engine {

struct BentMesh {
  std::span<const SkinMesh::Bent> corners;
  const SkinMesh::Look* looks;          // of each corner
  Vec3 at;                              // where they count from
  std::span<const uint32_t> indices;    // three for each triangle
  std::span<const uint32_t> triangles;  // the places of their first indices
};

// Hands the bent meshes of a picture to the driver, all in one piece.
class BentStream {
 public:
  struct Part {
    uint32_t firstIndex, indexCount;
  };
  // On any thread. Answers where each mesh is, one after the other.
  const std::vector<Part>& prepare(std::span<const BentMesh> meshes);
  void fill();
  void draw(size_t firstIndex, size_t indexCount) { stream_.draw(firstIndex, indexCount); }

 private:
  struct Corner {
    SkinMesh::Bent place;
    SkinMesh::Look look;
  };
  struct Used {                              // of a mesh
    std::vector<uint32_t> corners, indices;  // the indices count among these corners
    size_t firstCorner;                      // of the stream
  };
  static void findCorners(const BentMesh& mesh, Used& used);
  void write(const BentMesh& mesh, const Used& used, size_t firstIndex);

  VertexStream stream_{sizeof(Corner),
                       {{0, 3, GL_FLOAT, offsetof(Corner, place.position)},
                        {1, 3, GL_FLOAT, offsetof(Corner, place.normal)},
                        {2, 2, GL_FLOAT, offsetof(Corner, look.uv)},
                        {3, 4, GL_UNSIGNED_BYTE, offsetof(Corner, look.color)}}};
  std::vector<Part> parts_;
  std::vector<Used> used_;
  std::vector<Corner> corners_;
  std::vector<uint32_t> indices_;
};

}  // namespace engine
