#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/resources/Clip.h"
#include "engine/resources/Mesh.h"
#include "engine/resources/Texture.h"

namespace engine {

// What a .glb file holds, turned into the world's left-handed space.
struct Model {
  struct Material {
    std::string name;
    std::string shader = {};  // the file's extras may name one; else it is for the renderer to choose
    Color color{1};
    TexturePtr texture = {};
    bool blended = false, cutOut = false, doubleSided = false, unlit = false;
    mutable std::shared_ptr<void> shown =
        nullptr;  // what the renderer made of it, for all who use this model
  };
  struct Node {
    std::string name;
    int parent = -1;  // comes earlier; -1 at the top
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1};
    MeshPtr mesh = {};
    std::vector<int> materials = {};  // one a part of the mesh; -1 for none
    std::vector<int> bones = {};      // of a skinned mesh: nodes, in the order of its bind poses
    std::vector<float> shapes = {};   // weights of the blend shapes, 0..100
  };
  std::vector<Node> nodes;
  std::vector<Material> materials;
  std::vector<ClipPtr> clips;  // their paths begin with the nodes at the top

  std::string pathOf(int node) const;
  int findNode(std::string_view path) const;  // from the top: "root/hip"; -1 when there is none
};

using ModelPtr = std::shared_ptr<Model>;

// Throws when the file is damaged or larger than any honest one. Any thread.
Model readGlb(BytesView bytes);
// Reads back the same. Tracks of colours have no place in such a file and throw.
Bytes writeGlb(const Model& model);

template <>
struct Loader<Model> {
  static ModelPtr load(Library& library, const std::string& path);
};

}  // namespace engine
