#pragma once
#include <memory>
#include <span>
#include <vector>

#include "engine/render/simplify.h"
#include "engine/resources/Mesh.h"

namespace engine {

// A mesh made ready to be bent by bones on the processor, also in coarser versions for the distance.
class SkinMesh {
 public:
  struct Corner {
    Vec3 position, normal;
    float weights[4];
    uint16_t bones[4];  // places in bones()
    uint32_t source;    // its place in the mesh
  };
  struct Bent {
    Vec4 position, normal;  // the fourth of each means nothing
  };
  struct Move {  // what a blend shape does to a corner at weight 100
    uint32_t corner;
    Vec3 position, normal;
  };
  struct Look {  // what does not bend
    Vec2 uv;
    uint8_t color[4];
  };
  struct Level {
    float detail = 0;  // see Coarser
    std::vector<Corner> corners;
    std::vector<Look> looks;           // of each corner
    size_t oneBone = 0, twoBones = 0;  // so many corners come first that have one, then two
    std::vector<uint32_t> indices;
    std::vector<Mesh::Part> parts;
    std::vector<std::vector<Move>> shapes;
  };

  SkinMesh(const Mesh& mesh, const std::vector<Coarser>& coarser);
  const std::vector<Level>& levels() const { return levels_; }  // the finest first
  struct Bone {
    uint16_t place;  // in the mesh's bind poses
    float reach;     // how far from it its corners lie at most, in its own space
  };
  const std::vector<Bone>& bones() const { return bones_; }  // those that move anything

  // The mesh's own, made when first asked for.
  static std::shared_ptr<const SkinMesh> of(const Mesh& mesh);

  // `bones`: for each of bones() the matrix from the mesh at rest to the world.
  static void bend(const Level& level, std::span<const Corner> corners, std::span<const Mat4> bones,
                   std::span<Bent> result);

 private:
  std::vector<Level> levels_;
  void listBones(const Mesh& mesh);

  std::vector<Bone> bones_;
};

}  // namespace engine
