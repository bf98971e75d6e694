#pragma once
#include "engine/render/gl.h"
#include "engine/render/halos.h"
#include "engine/render/simplify.h"
#include "engine/resources/Mesh.h"

namespace engine {

class SkinMesh;

// What the drawing program reads of each corner.
struct Vertex {
  Vec3 position{0};
  int8_t normal[4] = {0, 127, 0, 0};
  Vec2 uv{0};  // (0, 0) is the bottom left of the picture
  uint8_t color[4] = {255, 255, 255, 255};

  void setNormal(Vec3 direction);
  void setColor(Color value);
  static const std::vector<Attribute>& attributes();
};

// The driver's copy of a mesh, renewed when that has changed.
struct MeshBuffer {
  struct Piece {  // of a large mesh, so that only what is seen of it is drawn
    size_t part;
    uint32_t firstIndex, indexCount;
    Bounds bounds;
  };
  struct Level {
    float detail;
    std::vector<Piece> pieces;
  };
  GlName array, vertices, indices;
  std::vector<Level> levels;        // the finest first
  std::vector<uint32_t> triangles;  // the same indices, where the processor draws
  std::vector<Lamp> lamps;
  uint32_t version = 0;

  static const MeshBuffer& of(const Mesh& mesh);
};

// What a mesh keeps for those who draw it.
struct MeshCopy {
  MeshBuffer buffer;
  std::shared_ptr<SkinMesh> skin;
  std::vector<Coarser> coarser;  // made in the background after the first picture
  uint32_t version = 0;
  bool drawn = false;

  static MeshCopy& of(const Mesh& mesh);
  static MeshCopy& toDraw(const Mesh& mesh);
};

// The coarsest level that loses nothing larger than `detail`.
template <class Level>
const Level& levelFor(const std::vector<Level>& levels, float detail) {
  size_t best = 0;
  while (best + 1 < levels.size() && levels[best + 1].detail <= detail) ++best;
  return levels[best];
}

}  // namespace engine
