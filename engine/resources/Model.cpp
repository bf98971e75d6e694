/*
 * Looks up nodes by path and takes single meshes and clips out of a model file. Those loaders get
 * the model through load(), so several parts of one file share one read, and a damaged file gives
 * null instead of an exception.
 */
#include "engine/resources/Model.h"

#include "engine/resources/Library.h"

namespace engine {

std::string Model::pathOf(int node) const {
  // The recursion ends because a parent stands before its children.
  auto& it = nodes.at(size_t(node));
  return it.parent < 0 ? it.name : pathOf(it.parent) + "/" + it.name;
}

int Model::findNode(std::string_view path) const {
  // The cheap test of the last name spares building paths that cannot match; of equal paths the
  // first node wins.
  for (int i = 0; i < int(nodes.size()); ++i)
    if (path.ends_with(nodes[size_t(i)].name) && pathOf(i) == path) return i;
  return -1;
}

ModelPtr Loader<Model>::load(Library& library, const std::string& path) {
  auto bytes = library.file(path, {".glb"});
  return bytes ? std::make_shared<Model>(readGlb(*bytes)) : nullptr;
}

MeshPtr Loader<Mesh>::load(Library& library, const std::string& path) {
  if (path == "box") return boxMesh();
  if (path == "quad") return quadMesh();
  if (path == "sphere") return sphereMesh();
  if (path == "capsule") return capsuleMesh(0.5f, 2);
  auto [file, name] = splitPart(path);
  auto model = library.load<Model>(file);
  if (!model) return nullptr;
  // Without a name the first node with a mesh is taken; "taxi#Wheel" fits a node or a mesh called
  // Wheel, whichever comes first.
  for (auto& node : model->nodes)
    if (node.mesh && (name.empty() || node.name == name || node.mesh->name == name)) return node.mesh;
  return nullptr;
}

ClipPtr Loader<Clip>::load(Library& library, const std::string& path) {
  auto [file, name] = splitPart(path);
  auto model = library.load<Model>(file);
  if (!model) return nullptr;
  for (auto& clip : model->clips)
    if (name.empty() || clip->name == name) return clip;
  return nullptr;
}

}  // namespace engine
