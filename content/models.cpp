#include "content/models.h"

#include <numeric>

using namespace engine;

namespace content {

static void addMesh(Model& model, MeshPtr mesh, const std::string& name, Model::Material material) {
  Model::Node node;
  node.name = name;
  node.materials.assign(mesh->parts.size(), int(model.materials.size()));
  node.shapes.resize(mesh->shapes.size());
  node.mesh = std::move(mesh);
  model.nodes.push_back(std::move(node));
  if (material.name.empty()) material.name = name;
  model.materials.push_back(std::move(material));
}

Model modelOf(MeshPtr mesh, const std::string& name, Model::Material material) {
  Model model;
  addMesh(model, std::move(mesh), name, std::move(material));
  return model;
}

Model skinnedModel(MeshPtr mesh, const std::vector<Sculptor::Bone>& skeleton, const std::string& name,
                   Model::Material material) {
  Model model;
  for (auto& bone : skeleton) {
    Model::Node node;
    node.name = bone.name;
    node.parent = bone.parent;
    node.position = bone.position - (bone.parent < 0 ? Vec3(0) : skeleton[size_t(bone.parent)].position);
    model.nodes.push_back(std::move(node));
  }
  addMesh(model, std::move(mesh), name, std::move(material));
  model.nodes.back().bones.resize(skeleton.size());
  std::iota(model.nodes.back().bones.begin(), model.nodes.back().bones.end(), 0);
  return model;
}

}  // namespace content
