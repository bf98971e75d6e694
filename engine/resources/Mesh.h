#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Loader.h"

namespace engine {

// Triangles, front faces clockwise seen from outside. The arrays beside `positions` are as long as it or
// empty.
class Mesh {
 public:
  struct Part {  // drawn with the renderer's material of the same index
    uint32_t firstIndex = 0, indexCount = 0;
  };
  struct Shape {  // a blend shape: what it adds at weight 100
    std::string name;
    std::vector<Vec3> positions, normals;
  };

  std::string name;
  std::vector<Vec3> positions, normals;
  std::vector<Vec2> uvs;  // (0, 0) is the bottom left of the picture, as for Texture::sample
  std::vector<Color> colors;
  std::vector<uint32_t> indices;
  std::vector<Part> parts;
  std::vector<Shape> shapes;
  // For skinned ones: per vertex four bones (places in the renderer's bone list) and their weights, per bone
  // the matrix from the mesh to the bone at rest.
  std::vector<std::array<uint16_t, 4>> joints;
  std::vector<Vec4> weights;
  std::vector<Mat4> bindPoses;
  Bounds bounds;

  void findBounds();
  void findNormals();

  mutable std::shared_ptr<void> gpu;   // the renderer's copy
  mutable std::shared_ptr<void> tree;  // for rays and bodies, see MeshTree
  uint32_t version = 1;                // raise it after a change
};

using MeshPtr = std::shared_ptr<Mesh>;

template <>
struct Loader<Mesh> {  // "cars/taxi#Wheel" from a .glb file, or one of "box", "quad", "sphere", "capsule"
  static MeshPtr load(Library& library, const std::string& path);
};

// Ready-made ones, of size 1 around the origin.
MeshPtr boxMesh();
MeshPtr quadMesh();  // faces -z, towards a viewer who looks along +z
MeshPtr sphereMesh();
MeshPtr capsuleMesh(float radius, float height);

}  // namespace engine
