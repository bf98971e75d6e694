#pragma once
#include <span>
#include <vector>

#include "engine/render/Sight.h"
#include "engine/render/gl.h"

namespace engine {

// Hands the bent meshes of a picture to the driver, all in one piece.
class BentStream {
 public:
  struct Part {
    uint32_t firstIndex, indexCount;
  };
  void prepare(const View& view, std::span<const BentMesh> meshes);  // without the driver, on any thread
  const std::vector<Part>& fill();  // answers where each mesh is, one after the other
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
  void findTriangles(const View& view, std::span<const BentMesh> meshes);
  static void findCorners(const BentMesh& mesh, std::span<const uint32_t> triangles, Used& used);
  void write(const BentMesh& mesh, const Used& used, size_t firstIndex);

  VertexStream stream_{sizeof(Corner),
                       {{0, 3, GL_FLOAT, offsetof(Corner, place.position)},
                        {1, 3, GL_FLOAT, offsetof(Corner, place.normal)},
                        {2, 2, GL_FLOAT, offsetof(Corner, look.uv)},
                        {3, 4, GL_UNSIGNED_BYTE, offsetof(Corner, look.color)}}};
  Sight sight_;
  std::vector<Part> parts_;
  std::vector<std::vector<uint32_t>> triangles_;  // the places of their first indices
  std::vector<Used> used_;
  std::vector<Corner> corners_;
  std::vector<uint32_t> indices_;
};

}  // namespace engine
