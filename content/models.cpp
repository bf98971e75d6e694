/*
 * Builds meshes and wraps them into models and archives. Quads are appended to a mesh, which is
 * then closed with one part and its bounds, and put into a node with a material. Models with a
 * skeleton put the bones before that node, so that a bone has the same number in the skeleton and
 * in the model. Positions, normals and colours run in parallel, one of each per corner.
 */
#include "content/models.h"

#include <algorithm>
#include <map>
#include <numeric>

#include "content/AssetPack.h"
#include "content/xml.h"

using namespace engine;

namespace content {

void addQuad(Mesh& mesh, const Vec3 (&corners)[4], Color color) {
  const auto first = uint32_t(mesh.positions.size());
  // The cross product of the diagonals: corners (0,0,0), (0,1,0), (1,1,0), (1,0,0) give (0,0,-1),
  // towards whoever sees them clockwise.
  const Vec3 normal = normalized(glm::cross(corners[2] - corners[0], corners[3] - corners[1]));
  mesh.positions.insert(mesh.positions.end(), std::begin(corners), std::end(corners));
  // Fills only the new places at the end, so normals and colours must have been as many as the
  // positions before.
  mesh.normals.resize(mesh.positions.size(), normal);
  mesh.colors.resize(mesh.positions.size(), color);
  for (const uint32_t each : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + each);
}

MeshPtr finished(Mesh mesh) {
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
  mesh.findBounds();
  return std::make_shared<Mesh>(std::move(mesh));
}

Mesh partOf(const Mesh& whole, const std::vector<uint32_t>& indices) {
  Mesh part;
  std::map<uint32_t, uint32_t> places;
  for (const uint32_t corner : indices) {
    // A corner gets the next free number when it is first met, and keeps it: 7, 9, 7 becomes 0, 1,
    // 0.
    const auto [place, isNew] = places.emplace(corner, uint32_t(places.size()));
    part.indices.push_back(place->second);
    if (!isNew) continue;
    part.positions.push_back(whole.positions[corner]);
    part.normals.push_back(whole.normals[corner]);
    part.colors.push_back(whole.colors[corner]);
  }
  return part;
}

static void addMesh(Model& model, MeshPtr mesh, const std::string& name, Model::Material material) {
  Model::Node node;
  node.name = name;
  // All parts share the material that is pushed below, whose index is the count before that. The
  // mesh is read here because it is moved away afterwards.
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

void addOutdoors(AssetPack& pack) {
  Image lamps(1, 1);  // there are some everywhere
  lamps.rgba = {112, 84, 62, 255};
  pack.add(lamps, "lamps");
  pack.setTemplate(
      R"(<material shader="DayNight" color="#ffffff00"><set name="_MainTex2" texture="lamps"/></material>)",
      "outdoors");
}

Model skinnedModel(MeshPtr mesh, const std::vector<Sculptor::Bone>& skeleton, const std::string& name,
                   Model::Material material) {
  if (material.shader.empty()) material.shader = "Figure";
  Model model;
  for (auto& bone : skeleton) {
    Model::Node node;
    node.name = bone.name;
    node.parent = bone.parent;
    // Bones are placed in the space of the whole figure, nodes relative to their parent: a bone at
    // height 1.5 under one at 1.0 gets 0.5.
    node.position = bone.position - (bone.parent < 0 ? Vec3(0) : skeleton[size_t(bone.parent)].position);
    model.nodes.push_back(std::move(node));
  }
  addMesh(model, std::move(mesh), name, std::move(material));
  model.nodes.back().bones.resize(skeleton.size());
  // Bone i is node i, as the bones were the first nodes of an empty model.
  std::iota(model.nodes.back().bones.begin(), model.nodes.back().bones.end(), 0);
  return model;
}

Model clipsModel(std::vector<ClipPtr> clips, const std::vector<Sculptor::Bone>& skeleton) {
  Sculptor nothing(skeleton);
  nothing.follow({"root"}).ball({0, 0, 0}, Vec3(0.01f), 3);
  Model model = skinnedModel(nothing.finish(), skeleton, "piece");
  model.clips = std::move(clips);
  return model;
}

void addClip(AssetPack& pack, const ClipPtr& move, const std::vector<Sculptor::Bone>& skeleton) {
  pack.add(clipsModel({move}, skeleton), "clip");
  // The clip is found by file and name: a move called wave is clip#wave.
  pack.setTemplate(xml(R"(<Object name="{}"><Animation clip="clip#{}" autoPlay="false"/></Object>)",
                       pack.id(), move->name));
}

void lightUp(Mesh& mesh, Vec3 shade) {
  static const Vec3 kSun = glm::normalize(Vec3(0.4f, 0.8f, 0.5f));
  // At least 1, so that a flat mesh doesn't divide by zero. The bounds must have been found
  // before.
  const float high = std::max(mesh.bounds.size().y, 1.f);
  for (size_t i = 0; i < mesh.colors.size(); ++i) {
    const Vec3 normal = mesh.normals[i];
    const float sun = std::max(glm::dot(normal, kSun), 0.f), sky = 0.5f + 0.5f * normal.y;
    // Darker near the ground: 0.9 at the lowest point, rising to 1 at a third of the height if the
    // mesh is at least 1 high.
    const float ground = 0.9f + 0.1f * std::min((mesh.positions[i].y - mesh.bounds.min.y) / high * 3, 1.f);
    const Vec3 light = (shade + Vec3(0.14f, 0.15f, 0.14f) * sky + Vec3(0.3f, 0.29f, 0.24f) * sun) * ground;
    // Alpha stays, since shining and lamplit keep their marks there. The light is multiplied into
    // the colours, so a second call would shade them twice.
    mesh.colors[i] = Color(glm::min(Vec3(mesh.colors[i]) * light, 1.f), mesh.colors[i].w);
  }
}

}  // namespace content
