/*
 * Builds a Model from the bytes of a binary glTF file. The order in read() matters: materials come
 * first because nodes check their material numbers against that list, then the nodes from the
 * roots down, and last the skins and clips, which find their nodes through places_. Nodes fetch
 * their meshes on the way, and meshes_ and textures_ let several users share one object. Broken
 * data throws, and large lists are charged to a budget as they are read.
 */
#include <algorithm>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <numeric>
#include <set>
#include <stdexcept>

#include "engine/resources/GlbFile.h"
#include "engine/resources/Model.h"
#include "engine/resources/images.h"

// The file is right-handed: everything that has an x changes its sign, and triangles turn round.
namespace engine {

using Json = nlohmann::json;

static constexpr size_t kMostNodes = 20'000, kMostBones = 1'000;
// readNode() calls itself for children, so this also bounds the use of the stack.
static constexpr int kDeepest = 100;

namespace {

class GlbReader {
 public:
  explicit GlbReader(BytesView bytes) : file_(bytes) {}
  Model read();

 private:
  void readMaterials();
  TexturePtr texture(const Json& material);
  void readNode(size_t index, int parent, int depth);
  void readPose(const Json& json, Model::Node& node);
  void readSkins();
  MeshPtr mesh(size_t index, std::optional<size_t> skin);
  MeshPtr readMesh(const Json& json);
  void addVertices(Mesh& mesh, const Json& json, const Json& primitive);
  void addShapes(Mesh& mesh, const Json& json, const Json& targets, size_t first);
  void fillUp(Mesh& mesh);
  void readClip(const Json& json, size_t index);
  void addTracks(Clip& clip, const Json& sampler, const std::string& path, const std::string& what);

  GlbFile file_;
  Model model_;
  std::map<size_t, int> places_;                 // of the file's nodes in the model
  // Kept until all nodes are read, since a joint may come later in the tree than the mesh that
  // hangs on it.
  std::vector<std::pair<int, size_t>> skinned_;  // node and its skin
  // The key is the mesh and its skin, with kNoSkin for the mesh as it is without one.
  std::map<std::pair<size_t, size_t>, MeshPtr> meshes_;
  std::map<size_t, TexturePtr> textures_;
};

}  // namespace

static constexpr size_t kNoSkin = size_t(-1);

// A missing or empty name becomes the kind and the index, such as "node3". Names are not made
// unique here.
static std::string nameOf(const Json& json, const char* kind, size_t index) {
  std::string name = json.value("name", std::string());
  if (name.size() > 200) throw std::runtime_error("a name without end");
  if (name.empty()) name = kind + std::to_string(index);
  std::ranges::replace(name, '/', '_');  // it would read as a path
  return name;
}

// The index counts whole elements, not single numbers: with a width of 3, element 2 starts at
// number 6. The width must be at least the length of V.
template <class V>
static V vectorAt(const GlbFile::Numbers& numbers, size_t index) {
  V value;
  for (int i = 0; i < V::length(); ++i) value[i] = numbers.values[index * numbers.width + size_t(i)];
  return value;
}

// Only a missing entry gives the fallback. One with the wrong count of numbers, or with one that
// is not finite, throws.
template <class V>
static V vectorOf(const Json& json, const char* name, V otherwise) {
  auto found = json.find(name);
  if (found == json.end()) return otherwise;
  auto numbers = found->get<std::vector<float>>();
  if (int(numbers.size()) != V::length()) throw std::runtime_error(std::string("a broken ") + name);
  V value;
  for (int i = 0; i < V::length(); ++i) {
    value[i] = numbers[size_t(i)];
    if (!std::isfinite(value[i])) throw std::runtime_error(std::string("a broken ") + name);
  }
  return value;
}

static Vec3 mirrored(Vec3 v) { return {-v.x, v.y, v.z}; }
// Mirroring x keeps a turn about the x axis and reverses those about y and z. Quat takes w first,
// unlike the file. A length near zero cannot be normalized and becomes no turn at all.
static Quat mirroredTurn(Vec4 q) {  // x, y, z, w
  float length = glm::length(q);
  return length > 1e-6f ? Quat(q.w / length, q.x / length, -q.y / length, -q.z / length) : Quat(1, 0, 0, 0);
}
// Changes the sign of the first row and the first column, which mirrors both what goes in and what
// comes out. The corner m[0][0] belongs to both, so it changes twice and keeps its value.
static Mat4 mirrored(Mat4 m) {
  for (int i = 0; i < 4; ++i) m[i][0] = -m[i][0], m[0][i] = -m[0][i];
  return m;
}

Model GlbReader::read() {
  readMaterials();
  auto& scenes = file_.list("scenes");
  std::vector<size_t> top;
  if (!scenes.empty()) {
    auto& scene = scenes.at(wholeNumber(file_.json, "scene", 0));
    if (scene.contains("nodes")) top = scene.at("nodes").get<std::vector<size_t>>();
  } else {
    // Without scenes, the roots are the nodes that no other node names as its child.
    std::set<size_t> children;
    for (auto& node : file_.list("nodes"))
      for (size_t child : node.value("children", std::vector<size_t>())) children.insert(child);
    for (size_t i = 0; i < file_.list("nodes").size(); ++i)
      if (!children.contains(i)) top.push_back(i);
  }
  for (size_t index : top) readNode(index, -1, 1);
  readSkins();
  for (size_t i = 0; i < file_.list("animations").size(); ++i) readClip(file_.entry("animations", i), i);
  // The model is moved out, so a reader can be read only once.
  return std::move(model_);
}

// --- Materials

void GlbReader::readMaterials() {
  for (auto& json : file_.list("materials")) {
    // One entry is made for each material of the file, in the same order, so the file's material
    // numbers hold for the model too.
    auto& made = model_.materials.emplace_back();
    made.name = nameOf(json, "material", model_.materials.size() - 1);
    if (auto extras = json.find("extras"); extras != json.end() && extras->is_object())
      made.shader = extras->value("shader", std::string());
    std::string mode = json.value("alphaMode", std::string("OPAQUE"));
    made.blended = mode == "BLEND";
    made.cutOut = mode == "MASK";
    made.doubleSided = json.value("doubleSided", false);
    made.unlit = json.value("extensions", Json::object()).contains("KHR_materials_unlit");
    Json surface = json.value("pbrMetallicRoughness", Json::object());
    made.color = vectorOf(surface, "baseColorFactor", Color(1));
    if (surface.contains("baseColorTexture")) made.texture = texture(surface.at("baseColorTexture"));
  }
}

TexturePtr GlbReader::texture(const Json& use) {
  size_t index = wholeNumber(use, "index");
  // The reference stays valid while other entries are added to the map. It is null until the
  // picture is decoded, and later uses of the same index get the same texture.
  auto& made = textures_[index];
  if (made) return made;
  auto& json = file_.entry("textures", index);
  size_t source = wholeNumber(json, "source");
  auto& image = file_.entry("images", source);
  const BytesView picture = file_.view(wholeNumber(image, "bufferView"));
  Budget::spend(picture.size(), 1);  // the texture keeps them
  made = decodeTexture(Bytes(picture.begin(), picture.end()), nameOf(image, "image", source));
  constexpr size_t kRepeat = 10497;
  // Repeating is the default, with no sampler or no wrapS. A Texture has one flag for both
  // directions, and wrapS decides it.
  size_t wrap = kRepeat;
  if (json.contains("sampler"))
    wrap = wholeNumber(file_.entry("samplers", wholeNumber(json, "sampler")), "wrapS", kRepeat);
  made->repeat = wrap == kRepeat;
  return made;
}

// --- Nodes

void GlbReader::readNode(size_t index, int parent, int depth) {
  auto& json = file_.entry("nodes", index);
  if (depth > kDeepest || places_.size() >= kMostNodes)
    throw std::runtime_error("the model has too many nodes");
  // A node gets the next free place and is pushed before its children are read, so a parent always
  // stands before its children in model_.nodes.
  auto place = int(model_.nodes.size());
  // A second visit fails here. That catches a node with two parents, one listed twice among the
  // roots, and a circle of children.
  if (!places_.emplace(index, place).second) throw std::runtime_error("a node of the model has two parents");
  Model::Node node;
  node.name = nameOf(json, "node", index);
  node.parent = parent;
  readPose(json, node);
  if (json.contains("mesh")) {
    size_t meshIndex = wholeNumber(json, "mesh");
    std::optional<size_t> skin;
    if (json.contains("skin")) skin = wholeNumber(json, "skin");
    node.mesh = mesh(meshIndex, skin);
    auto& meshJson = file_.entry("meshes", meshIndex);
    // One entry for each triangle primitive, in the order in which readMesh() makes its parts.
    // Both must skip the same modes, or the materials would shift to other parts. A primitive
    // without a material gets -1.
    for (auto& primitive : meshJson.at("primitives"))
      if (wholeNumber(primitive, "mode", 4) == 4) {
        auto material =
            int(std::min(wholeNumber(primitive, "material", model_.materials.size()), kMostNodes));
        node.materials.push_back(material < int(model_.materials.size()) ? material : -1);
      }
    // The node's own weights go before those of the mesh. The model counts in percent, so 0.5
    // becomes 50.
    for (float weight : json.value("weights", meshJson.value("weights", std::vector<float>())))
      node.shapes.push_back(weight * 100);
    // Gives one weight to each blend shape: missing ones become 0 and surplus ones are dropped.
    node.shapes.resize(node.mesh->shapes.size());
    file_.spend(node.materials.size() + node.shapes.size());
    if (skin) skinned_.emplace_back(place, *skin);
  }
  model_.nodes.push_back(std::move(node));
  for (size_t child : json.value("children", std::vector<size_t>())) readNode(child, place, depth + 1);
}

void GlbReader::readPose(const Json& json, Model::Node& node) {
  node.position = mirrored(vectorOf(json, "translation", Vec3(0)));
  node.rotation = mirroredTurn(vectorOf(json, "rotation", Vec4(0, 0, 0, 1)));
  node.scale = vectorOf(json, "scale", Vec3(1));
  // A matrix, where there is one, replaces all three values read above.
  if (!json.contains("matrix")) return;

  auto numbers = json.at("matrix").get<std::vector<float>>();
  if (numbers.size() != 16 || !std::ranges::all_of(numbers, [](float each) { return std::isfinite(each); }))
    throw std::runtime_error("a broken matrix");
  Mat4 matrix = mirrored(glm::make_mat4(numbers.data()));
  node.position = Vec3(matrix[3]);
  glm::mat3 turn(matrix);
  // The lengths of the columns are the scale. A negative determinant means that the matrix also
  // mirrors, which no rotation can express, so the sign goes to x: columns of length 2, 1 and 1
  // then give a scale of -2, 1, 1.
  for (int i = 0; i < 3; ++i) node.scale[i] = glm::length(turn[i]);
  if (glm::determinant(turn) < 0) node.scale.x = -node.scale.x;
  // Dividing by the scale, with its sign, leaves a pure turn for quat_cast. A column of length
  // zero stays as it is, since it cannot be divided.
  for (int i = 0; i < 3; ++i)
    if (node.scale[i] != 0) turn[i] /= node.scale[i];
  Quat rotation = glm::quat_cast(turn);
  node.rotation = glm::length(rotation) > 0.5f ? glm::normalize(rotation) : Quat(1, 0, 0, 0);
}

// Runs after all nodes have their places. The bones keep the order of the skin's joints, because
// the vertices name a bone by its position in that list and bindPoses follows it too.
void GlbReader::readSkins() {
  for (auto& [place, skin] : skinned_) {
    auto& node = model_.nodes[size_t(place)];
    for (size_t joint : file_.entry("skins", skin).at("joints").get<std::vector<size_t>>()) {
      auto found = places_.find(joint);
      if (found == places_.end()) throw std::runtime_error("a skin hangs on a node outside of its scene");
      node.bones.push_back(found->second);
    }
  }
}

// --- Meshes

MeshPtr GlbReader::mesh(size_t index, std::optional<size_t> skin) {
  // The mesh without a skin is read first and serves as the source for each skin's copy. Adding
  // the copy to the map below leaves this reference valid.
  auto& plain = meshes_[{index, kNoSkin}];
  if (!plain) {
    auto& json = file_.entry("meshes", index);
    plain = readMesh(json);
    plain->name = nameOf(json, "mesh", index);
  }
  if (!skin) return plain;
  auto& made = meshes_[{index, *skin}];
  if (made) return made;

  auto& json = file_.entry("skins", *skin);
  size_t count = json.at("joints").size();
  if (count > kMostBones) throw std::runtime_error("a skin of too many bones");
  if (plain->joints.empty()) throw std::runtime_error("a skinned mesh without weights");
  // Checked for each new pair of mesh and skin, because another skin may have fewer bones. All
  // four joints of a vertex count, also those with a weight of zero.
  for (auto& joints : plain->joints)
    if (std::ranges::any_of(joints, [&](uint16_t each) { return each >= count; }))
      throw std::runtime_error("a vertex hangs on a bone that its skin lacks");
  constexpr size_t kOfVertex = 18, kOfShape = 6;  // numbers
  // Charged before the copy is made. For instance, 3000 indices and 1000 vertices with 2 shapes
  // cost 3000 + 1000 * (18 + 6 * 2) = 33000 numbers.
  file_.spend(plain->indices.size() +
              plain->positions.size() * (kOfVertex + kOfShape * plain->shapes.size()));
  // A copy, since bind poses belong to the skin and the plain mesh may be used with others.
  made = std::make_shared<Mesh>(*plain);
  // Without matrices in the file, the identity stays for each bone. More matrices than bones are
  // allowed, fewer are not.
  made->bindPoses.assign(count, Mat4(1));
  if (!json.contains("inverseBindMatrices")) return made;
  auto matrices = file_.numbers(wholeNumber(json, "inverseBindMatrices"), 16);
  if (matrices.count() < count) throw std::runtime_error("a skin lacks bind poses");
  for (size_t i = 0; i < count; ++i) made->bindPoses[i] = mirrored(glm::make_mat4(&matrices.values[i * 16]));
  return made;
}

MeshPtr GlbReader::readMesh(const Json& json) {
  auto mesh = std::make_shared<Mesh>();
  std::map<std::string, std::pair<size_t, size_t>> known;  // primitives often share their vertices
  bool lacksNormals = false;
  for (auto& primitive : json.at("primitives")) {
    if (wholeNumber(primitive, "mode", 4) != 4) continue;  // lines and points
    // The text of the attributes is the key: a primitive with the same ones reuses the range of
    // vertices already added, and only its indices are new.
    auto [range, isNew] = known.try_emplace(primitive.at("attributes").dump());
    if (isNew) {
      range->second.first = mesh->positions.size();
      addVertices(*mesh, json, primitive);
      range->second.second = mesh->positions.size() - range->second.first;
    }
    auto [first, count] = range->second;
    lacksNormals |= !primitive.at("attributes").contains("NORMAL");

    std::vector<uint32_t> indices;
    if (primitive.contains("indices")) {
      indices = file_.indices(wholeNumber(primitive, "indices"));
    } else {
      indices.resize(count);
      std::iota(indices.begin(), indices.end(), 0u);
    }
    // Drops an unfinished triangle at the end: 8 indices become 6. The swap below relies on whole
    // threes.
    indices.resize(indices.size() / 3 * 3);
    // Indices count from the primitive's own first vertex. They are checked against its count
    // before they are moved: with first = 100, index 5 becomes 105.
    for (uint32_t& each : indices) {
      if (each >= count) throw std::runtime_error("a triangle lacks its corner");
      each += uint32_t(first);
    }
    // Mirroring turns the triangles inside out; swapping two corners turns them back.
    for (size_t i = 0; i < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    mesh->parts.push_back({uint32_t(mesh->indices.size()), uint32_t(indices.size())});
    mesh->indices.insert(mesh->indices.end(), indices.begin(), indices.end());
  }
  // Has to wait for the last primitive, when the number of vertices is final. Normals and bounds
  // are then found from the complete lists.
  fillUp(*mesh);
  if (lacksNormals) mesh->findNormals();
  mesh->findBounds();
  return mesh;
}

// Where only some parts of a mesh have colours, for instance, the others get neutral ones.
void GlbReader::fillUp(Mesh& mesh) {
  size_t count = mesh.positions.size();
  auto fill = [&](auto& list, auto neutral) {
    // An empty list stays empty and says that no part has this attribute. Others get one entry for
    // each vertex.
    if (!list.empty()) list.resize(count, neutral);
  };
  fill(mesh.normals, Vec3(0));
  fill(mesh.uvs, Vec2(0));
  fill(mesh.colors, Color(1));
  fill(mesh.joints, std::array<uint16_t, 4>{});
  fill(mesh.weights, Vec4(1, 0, 0, 0));
  file_.spend(mesh.shapes.size() * count * 6);
  for (auto& shape : mesh.shapes) {
    // Unlike the normals, positions are filled even when empty, so each shape has one for every
    // vertex of the mesh.
    shape.positions.resize(count);
    fill(shape.normals, Vec3(0));
  }
}

void GlbReader::addVertices(Mesh& mesh, const Json& json, const Json& primitive) {
  auto& attributes = primitive.at("attributes");
  size_t first = mesh.positions.size();
  // The positions say how many vertices the primitive has, and append() holds the other attributes
  // to that count.
  size_t count = wholeNumber(file_.entry("accessors", wholeNumber(attributes, "POSITION")), "count");
  // Appends what an attribute says to its list, which other parts may not have filled yet.
  auto append = [&](const char* name, size_t width, auto& list, auto neutral, auto convert) {
    if (!attributes.contains(name)) return;
    auto numbers = file_.numbers(wholeNumber(attributes, name), width);
    if (numbers.count() != count) throw std::runtime_error(std::string("not every vertex has its ") + name);
    list.reserve(first + count);
    // Fills the gap left by earlier parts without this attribute. If 100 vertices came before
    // without colours, 100 neutral ones go in first, so that entry 100 belongs to vertex 100.
    list.resize(first, neutral);
    for (size_t i = 0; i < count; ++i) list.push_back(convert(numbers, i));
  };
  using Numbers = GlbFile::Numbers;
  auto point = [](const Numbers& numbers, size_t i) { return mirrored(vectorAt<Vec3>(numbers, i)); };
  append("POSITION", 3, mesh.positions, Vec3(0), point);
  append("NORMAL", 3, mesh.normals, Vec3(0), point);
  append("TEXCOORD_0", 2, mesh.uvs, Vec2(0), [](const Numbers& numbers, size_t i) {
    Vec2 uv = vectorAt<Vec2>(numbers, i);
    return Vec2(uv.x, 1 - uv.y);  // there it counts from the top
  });
  if (attributes.contains("COLOR_0")) {
    bool opaque = file_.entry("accessors", wholeNumber(attributes, "COLOR_0")).at("type") == "VEC3";
    append("COLOR_0", opaque ? 3 : 4, mesh.colors, Color(1), [&](const Numbers& numbers, size_t i) {
      return opaque ? Color(vectorAt<Vec3>(numbers, i), 1) : vectorAt<Vec4>(numbers, i);
    });
  }
  append("JOINTS_0", 4, mesh.joints, std::array<uint16_t, 4>{}, [](const Numbers& numbers, size_t i) {
    std::array<uint16_t, 4> joints;
    // Clamped first, because casting a float outside the range of uint16_t is undefined.
    for (size_t j = 0; j < 4; ++j) joints[j] = uint16_t(std::clamp(numbers.values[i * 4 + j], 0.f, 65535.f));
    return joints;
  });
  append("WEIGHTS_0", 4, mesh.weights, Vec4(1, 0, 0, 0), [](const Numbers& numbers, size_t i) {
    // Negative weights become 0 and the rest is made to sum to 1: 2, 2, 0, 0 becomes 0.5, 0.5, 0,
    // 0. A vertex without any weight hangs wholly on its first joint.
    Vec4 weights = glm::max(vectorAt<Vec4>(numbers, i), 0.f);
    float sum = weights.x + weights.y + weights.z + weights.w;
    return sum > 0 ? weights / sum : Vec4(1, 0, 0, 0);
  });
  // A part with only one of the two lists makes their sizes differ.
  if (mesh.joints.size() != mesh.weights.size()) throw std::runtime_error("bones without weights");
  if (primitive.contains("targets")) addShapes(mesh, json, primitive.at("targets"), first);
}

void GlbReader::addShapes(Mesh& mesh, const Json& json, const Json& targets, size_t first) {
  std::vector<std::string> names;
  if (auto extras = json.find("extras"); extras != json.end() && extras->is_object())
    names = extras->value("targetNames", names);
  // The positions of this primitive are already in the mesh, so what lies beyond first is its own.
  size_t count = mesh.positions.size() - first;
  Budget::spend(targets.size(), sizeof(Mesh::Shape));
  // Shapes are shared by all parts of the mesh and matched by their number, so the list only grows
  // when a part has more of them.
  if (mesh.shapes.size() < targets.size()) mesh.shapes.resize(targets.size());
  for (size_t i = 0; i < targets.size(); ++i) {
    auto& shape = mesh.shapes[i];
    shape.name = i < names.size() ? names[i] : "shape" + std::to_string(i);
    auto append = [&](const char* name, std::vector<Vec3>& list) {
      if (!targets[i].contains(name)) return;
      auto numbers = file_.numbers(wholeNumber(targets[i], name), 3);
      if (numbers.count() != count) throw std::runtime_error("a blend shape does not fit its mesh");
      file_.spend(first * 3);
      // Earlier parts may lack this shape; their vertices get empty entries so that the new ones
      // line up. Vertices of later parts are filled by fillUp().
      list.resize(first);
      for (size_t vertex = 0; vertex < count; ++vertex)
        list.push_back(mirrored(vectorAt<Vec3>(numbers, vertex)));
    };
    append("POSITION", shape.positions);
    append("NORMAL", shape.normals);
  }
}

// --- Clips

void GlbReader::readClip(const Json& json, size_t index) {
  auto clip = std::make_shared<Clip>();
  clip->name = nameOf(json, "clip", index);
  if (auto extras = json.find("extras"); extras != json.end() && extras->is_object()) {
    std::string wrap = extras->value("wrap", std::string());
    clip->wrap = wrap == "loop" ? Wrap::Loop : wrap == "hold" ? Wrap::Hold : Wrap::Once;
  }
  for (auto& channel : json.at("channels")) {
    auto& target = channel.at("target");
    auto place = target.contains("node") ? places_.find(wholeNumber(target, "node")) : places_.end();
    // A channel without a node, or for one outside the scene, is left out, and the rest of the
    // clip is kept.
    if (place == places_.end()) continue;
    addTracks(*clip, json.at("samplers").at(wholeNumber(channel, "sampler")), model_.pathOf(place->second),
              target.at("path").get<std::string>());
  }
  model_.clips.push_back(std::move(clip));
}

// A smooth curve becomes short straight lines.
static void straighten(std::vector<float>& times, std::vector<Vec4>& values) {
  constexpr int kLines = 4;  // between two keys
  std::vector<float> newTimes;
  std::vector<Vec4> newValues;
  for (size_t i = 0; i < times.size(); ++i) {  // each key: slope before, value, slope after
    newTimes.push_back(times[i]);
    // Each key has three values, and the middle one is the point itself. The last key starts no
    // curve, so 3 keys become 2 * 4 + 1 = 9.
    newValues.push_back(values[i * 3 + 1]);
    if (i + 1 == times.size()) break;
    float length = times[i + 1] - times[i];
    for (int line = 1; line < kLines; ++line) {
      // The cubic Hermite formula, from this key's value and slope after it to the next key's
      // slope before it and value. Slopes are per second, hence the length. Halfway, the two
      // values count 0.5 each and the slopes 0.125 and -0.125 times the length.
      float t = float(line) / kLines, t2 = t * t, t3 = t2 * t;
      newTimes.push_back(times[i] + length * t);
      newValues.push_back((2 * t3 - 3 * t2 + 1) * values[i * 3 + 1] +
                          (t3 - 2 * t2 + t) * length * values[i * 3 + 2] +
                          (3 * t2 - 2 * t3) * values[i * 3 + 4] + (t3 - t2) * length * values[i * 3 + 3]);
    }
  }
  times = std::move(newTimes);
  values = std::move(newValues);
}

void GlbReader::addTracks(Clip& clip, const Json& sampler, const std::string& path, const std::string& what) {
  static const std::map<std::string, std::pair<Clip::Target, size_t>> kTargets{
      {"translation", {Clip::Target::Position, 3}},
      {"rotation", {Clip::Target::Rotation, 4}},
      {"scale", {Clip::Target::Scale, 3}},
      {"weights", {Clip::Target::Shapes, 1}}};
  auto known = kTargets.find(what);
  // Targets of other kinds are passed over without an error.
  if (known == kTargets.end()) return;
  auto [target, width] = known->second;
  auto times = file_.numbers(wholeNumber(sampler, "input"), 1).values;
  auto output = file_.numbers(wholeNumber(sampler, "output"), width);
  std::string way = sampler.value("interpolation", std::string("LINEAR"));
  size_t each = way == "CUBICSPLINE" ? 3 : 1;
  if (times.empty() || !std::ranges::is_sorted(times) || times[0] < 0)
    throw std::runtime_error("an animation's times are not in order");
  // Weights hold one number per shape at each key: 10 times and 30 values make 3 shapes. With 31
  // values the division still gives 3, and the next line finds that they do not fit.
  size_t shapes = target == Clip::Target::Shapes ? output.count() / (times.size() * each) : 1;
  if (output.count() != times.size() * each * shapes) throw std::runtime_error("an animation lacks values");
  clip.length = std::max(clip.length, times.back());

  for (size_t shape = 0; shape < shapes; ++shape) {
    file_.spend(times.size() * each * 8);
    Budget::spend(path.size(), 1);
    Clip::Track track{path, target, way == "STEP", times, {}, int(shape)};
    for (size_t i = 0; i < times.size() * each; ++i) {
      // The numbers of all shapes stand together for each key. With 3 shapes, entry 2 of shape 1
      // is at 2 * 3 + 1 = 7.
      size_t place = i * shapes + shape;
      // Values are converted as in readNode() and readPose(): weights to percent, turns with y and
      // z reversed, positions with x reversed. Only signs and factors change, so this suits the
      // slopes of a curve as well.
      if (target == Clip::Target::Shapes)
        track.values.push_back({output.values[place] * 100, 0, 0, 0});
      else if (target == Clip::Target::Rotation)
        track.values.push_back(vectorAt<Vec4>(output, place) * Vec4(1, -1, -1, 1));
      else
        track.values.emplace_back(
            vectorAt<Vec3>(output, place) * (target == Clip::Target::Position ? Vec3(-1, 1, 1) : Vec3(1)), 0);
    }
    if (each == 3) straighten(track.times, track.values);
    // Normalizing waits until the curve is straightened, because slopes are no turns and the
    // points between two keys need not have length 1.
    if (target == Clip::Target::Rotation)
      for (Vec4& turn : track.values)
        turn = glm::length(turn) > 1e-6f ? glm::normalize(turn) : Vec4(0, 0, 0, 1);
    clip.tracks.push_back(std::move(track));
  }
}

Model readGlb(BytesView bytes) {
  // Declared before the reader, so it lives through both the reader's construction and read().
  Budget budget;
  return GlbReader(bytes).read();
}

}  // namespace engine
