/*
 * Turns a model into the bytes of a binary glTF file: a JSON chunk that describes everything and a
 * binary chunk with the numbers and pictures. Data is appended to the binary part first, and the
 * place it got is recorded in JSON lists, whose entries refer to each other by index. Materials
 * and nodes are written in the order of the model, so its own indices hold in the file too.
 * Everything with a direction is mirrored in x on the way, and the lengths and headers come last,
 * when all sizes are known.
 */
#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "engine/resources/Model.h"
#include "engine/resources/images.h"

// The mirror image of readGlb: x changes its sign, triangles turn round, v counts from the top.
namespace engine {

using Json = nlohmann::ordered_json;

namespace {

class GlbWriter {
 public:
  // Only a reference is kept, so the model must outlive the writer.
  explicit GlbWriter(const Model& model) : model_(model) {}
  Bytes write();

 private:
  size_t addView(BytesView bytes);
  // Returns the accessor. `each` appends the numbers of one element.
  template <class List, class Each>
  size_t addNumbers(const List& list, const char* type, Each each);
  size_t addTimes(const std::vector<float>& times);
  size_t addIndices(const Mesh& mesh, const Mesh::Part& part);
  void writeMaterials();
  void writeNode(size_t index);
  size_t writeMesh(const Model::Node& node);
  Json attributes(const Mesh& mesh);
  Json shapes(const Mesh& mesh);
  size_t writeSkin(const Model::Node& node);
  void writeClip(const Clip& clip);
  size_t addWeights(const Clip& clip, const Clip::Track& first, const Model::Node& node);

  const Model& model_;
  Json json_ = Json::object();
  Bytes binary_;
  // The materials are part of the key because glTF stores them inside the mesh: nodes that share a
  // mesh but differ in materials need an entry each.
  std::map<std::pair<const Mesh*, std::vector<int>>, size_t> meshes_;
};

}  // namespace

static std::vector<float> numbersOf(Vec2 v) { return {v.x, v.y}; }
static std::vector<float> numbersOf(Vec3 v) { return {v.x, v.y, v.z}; }
static std::vector<float> numbersOf(Vec4 v) { return {v.x, v.y, v.z, v.w}; }
static std::vector<float> mirrored(Vec3 v) { return {-v.x, v.y, v.z}; }
// Mirroring x leaves a turn about the x axis as it is and reverses turns about y and z.
static std::vector<float> mirrored(Quat q) { return {q.x, -q.y, -q.z, q.w}; }

// Returns the index of the new entry, which is how others refer to it. The list comes into being
// with its first entry, so unused lists do not appear in the file.
static size_t add(Json& json, const char* list, Json entry) {
  json[list].push_back(std::move(entry));
  return json[list].size() - 1;
}

size_t GlbWriter::addView(BytesView bytes) {
  // Rounds up to a multiple of 4, as glTF wants numbers aligned to their size: 6 bytes become 8.
  // The offset below must be taken after this and before the bytes are appended.
  binary_.resize((binary_.size() + 3) / 4 * 4);
  Json view{{"buffer", 0}, {"byteOffset", binary_.size()}, {"byteLength", bytes.size()}};
  binary_.insert(binary_.end(), bytes.begin(), bytes.end());
  return add(json_, "bufferViews", std::move(view));
}

// Only a view: the list must live until addView has copied the bytes. They are copied as they lie
// in memory, so V must be tightly packed.
template <class V>
static BytesView bytesIn(const std::vector<V>& list) {
  return {reinterpret_cast<const uint8_t*>(list.data()), list.size() * sizeof(V)};
}

// Flattens the elements into floats and keeps the least and greatest of each component: (1, 5) and
// (3, 2) give min (1, 2) and max (3, 5). `each` must return equally many numbers for every
// element, since the first one sets the size of both.
template <class List, class Each>
size_t GlbWriter::addNumbers(const List& list, const char* type, Each each) {
  std::vector<float> all, least, most;
  for (auto& element : list) {
    auto numbers = each(element);
    if (least.empty()) least = most = numbers;
    for (size_t i = 0; i < numbers.size(); ++i) {
      least[i] = std::min(least[i], numbers[i]);
      most[i] = std::max(most[i], numbers[i]);
    }
    all.insert(all.end(), numbers.begin(), numbers.end());
  }
  // The count is in elements, not floats; `type` tells readers how many floats make one.
  Json accessor{{"bufferView", addView(bytesIn(all))},
                {"componentType", 5126},
                {"count", list.size()},
                {"type", type},
                {"min", least},
                {"max", most}};
  return add(json_, "accessors", std::move(accessor));
}

size_t GlbWriter::addTimes(const std::vector<float>& times) {
  return addNumbers(times, "SCALAR", [](float time) { return std::vector<float>{time}; });
}

size_t GlbWriter::addIndices(const Mesh& mesh, const Mesh::Part& part) {
  std::vector<uint32_t> indices(mesh.indices.begin() + part.firstIndex,
                                mesh.indices.begin() + part.firstIndex + part.indexCount);
  // Mirroring turns front faces into back faces; swapping two corners, 0 1 2 to 0 2 1, turns them
  // round again.
  for (size_t i = 0; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
  // With 65535 vertices the highest index is 65534. glTF keeps 65535 out of use for 16-bit
  // indices, so one vertex more needs the 32-bit form.
  bool small = mesh.positions.size() <= 0xFFFF;
  std::vector<uint16_t> halves;
  if (small) halves.assign(indices.begin(), indices.end());
  return add(json_, "accessors",
             {{"bufferView", addView(small ? bytesIn(halves) : bytesIn(indices))},
              {"componentType", small ? 5123 : 5125},
              {"count", indices.size()},
              {"type", "SCALAR"}});
}

void GlbWriter::writeMaterials() {
  // By address, so that a texture shared by several materials is encoded and stored once.
  std::map<const Texture*, size_t> textures;
  for (auto& material : model_.materials) {
    // Metallic is written out because glTF takes 1 when it is missing.
    Json surface{{"baseColorFactor", numbersOf(material.color)}, {"metallicFactor", 0}};
    if (auto* texture = material.texture.get()) {
      if (!textures.contains(texture)) {
        size_t view = addView(encodePng(texture->image()));
        size_t image =
            add(json_, "images", {{"name", texture->name}, {"bufferView", view}, {"mimeType", "image/png"}});
        // The glTF codes for repeating and for clamping to the edge.
        int wrap = texture->repeat ? 10497 : 33071;
        size_t sampler = add(json_, "samplers", {{"wrapS", wrap}, {"wrapT", wrap}});
        textures[texture] = add(json_, "textures", {{"source", image}, {"sampler", sampler}});
      }
      surface["baseColorTexture"] = {{"index", textures[texture]}};
    }
    Json json{{"name", material.name}, {"pbrMetallicRoughness", std::move(surface)}};
    // Blending wins when both are set. With neither, the mode is left out, which glTF reads as
    // opaque.
    if (material.blended || material.cutOut) json["alphaMode"] = material.blended ? "BLEND" : "MASK";
    if (material.doubleSided) json["doubleSided"] = true;
    if (!material.shader.empty()) json["extras"] = {{"shader", material.shader}};
    if (material.unlit) json["extensions"] = {{"KHR_materials_unlit", Json::object()}};
    // glTF requires used extensions to be listed at the top. Assigning instead of appending keeps
    // the name single however many materials are unlit.
    if (material.unlit) json_["extensionsUsed"] = {"KHR_materials_unlit"};
    add(json_, "materials", std::move(json));
  }
}

// Must be called for index 0, 1, 2 and so on: children, skins and clips name nodes by their index
// in the model, which has to equal the place in the file's list.
void GlbWriter::writeNode(size_t index) {
  auto& node = model_.nodes[index];
  Json json{{"name", node.name}};
  // Values equal to glTF's defaults are left out, as they mean the same.
  if (node.position != Vec3(0)) json["translation"] = mirrored(node.position);
  if (node.rotation != Quat(1, 0, 0, 0)) json["rotation"] = mirrored(node.rotation);
  if (node.scale != Vec3(1)) json["scale"] = numbersOf(node.scale);
  if (node.mesh) {
    json["mesh"] = writeMesh(node);
    if (!node.bones.empty()) json["skin"] = writeSkin(node);
    // The model counts shape weights to 100, glTF to 1: 50 becomes 0.5.
    for (float weight : node.shapes) json["weights"].push_back(weight / 100);
  }
  // Looks only at later nodes, so a parent must stand before its children in the model.
  for (size_t i = index + 1; i < model_.nodes.size(); ++i)
    if (model_.nodes[i].parent == int(index)) json["children"].push_back(i);
  if (node.parent < 0) json_["scenes"][0]["nodes"].push_back(index);
  add(json_, "nodes", std::move(json));
}

size_t GlbWriter::writeMesh(const Model::Node& node) {
  auto& mesh = *node.mesh;
  // Looks up and reserves the place in one step; the index is filled in at the end, once the mesh
  // has one.
  auto [known, isNew] = meshes_.try_emplace({&mesh, node.materials});
  if (!isNew) return known->second;
  Json attributes = this->attributes(mesh), targets = shapes(mesh), json{{"name", mesh.name}};
  for (size_t i = 0; i < mesh.parts.size(); ++i) {
    // All parts share the same vertex accessors and differ only in their indices and material.
    Json primitive{{"attributes", attributes}, {"indices", addIndices(mesh, mesh.parts[i])}};
    // A part without a material in the node's list, or with a negative one, gets none and is drawn
    // with glTF's default.
    if (i < node.materials.size() && node.materials[i] >= 0) primitive["material"] = node.materials[i];
    if (!targets.empty()) primitive["targets"] = targets;
    json["primitives"].push_back(std::move(primitive));
  }
  // glTF has no field for the names of shapes; this place in the extras is the common convention.
  for (auto& shape : mesh.shapes) json["extras"]["targetNames"].push_back(shape.name);
  return known->second = add(json_, "meshes", std::move(json));
}

Json GlbWriter::attributes(const Mesh& mesh) {
  auto number = [](auto v) { return numbersOf(v); };
  auto point = [](Vec3 v) { return mirrored(v); };
  Json json{{"POSITION", addNumbers(mesh.positions, "VEC3", point)}};
  if (!mesh.normals.empty()) json["NORMAL"] = addNumbers(mesh.normals, "VEC3", point);
  // The v axis is flipped: 0.25 from one edge becomes 0.75 from the other.
  if (!mesh.uvs.empty())
    json["TEXCOORD_0"] =
        addNumbers(mesh.uvs, "VEC2", [](Vec2 uv) { return numbersOf(Vec2(uv.x, 1 - uv.y)); });
  if (!mesh.colors.empty()) json["COLOR_0"] = addNumbers(mesh.colors, "VEC4", number);
  if (mesh.joints.empty()) return json;
  // Declared as four 16-bit numbers per vertex, so the elements of mesh.joints must have just that
  // layout. The weights follow only for meshes with joints, as glTF needs both together.
  json["JOINTS_0"] = add(json_, "accessors",
                         {{"bufferView", addView(bytesIn(mesh.joints))},
                          {"componentType", 5123},
                          {"count", mesh.joints.size()},
                          {"type", "VEC4"}});
  json["WEIGHTS_0"] = addNumbers(mesh.weights, "VEC4", number);
  return json;
}

// glTF adds these to the mesh's own points and normals, so they are offsets; an offset is mirrored
// just like a point.
Json GlbWriter::shapes(const Mesh& mesh) {
  auto point = [](Vec3 v) { return mirrored(v); };
  Json targets = Json::array();
  for (auto& shape : mesh.shapes) {
    Json target{{"POSITION", addNumbers(shape.positions, "VEC3", point)}};
    if (!shape.normals.empty()) target["NORMAL"] = addNumbers(shape.normals, "VEC3", point);
    targets.push_back(std::move(target));
  }
  return targets;
}

// Mirrors each matrix on both sides, once for the space it takes from and once for the one it
// leads to. Only entries with exactly one of row and column 0 change sign: the x translation
// m[3][0] flips, while m[0][0] flips twice and stays. Numbers go out column by column, as glTF
// orders them.
size_t GlbWriter::writeSkin(const Model::Node& node) {
  size_t matrices = addNumbers(node.mesh->bindPoses, "MAT4", [](Mat4 m) {
    std::vector<float> numbers;
    for (int column = 0; column < 4; ++column)
      for (int row = 0; row < 4; ++row)
        numbers.push_back((column == 0) != (row == 0) ? -m[column][row] : m[column][row]);
    return numbers;
  });
  return add(json_, "skins", {{"joints", node.bones}, {"inverseBindMatrices", matrices}});
}

// The weights of all its blend shapes, key by key. Those that the clip leaves alone stay as they are.
size_t GlbWriter::addWeights(const Clip& clip, const Clip::Track& first, const Model::Node& node) {
  size_t shapes = node.mesh ? node.mesh->shapes.size() : 0;
  // One flat list, all shapes of key 0, then all of key 1. With 3 shapes, shape 2 at key 1 lies at
  // 1 * 3 + 2 = 5.
  std::vector<float> weights(first.times.size() * shapes);
  for (size_t shape = 0; shape < shapes; ++shape) {
    auto track = std::ranges::find_if(clip.tracks, [&](auto& each) {
      return each.path == first.path && each.target == first.target && size_t(each.shape) == shape;
    });
    // One glTF sampler drives all shapes of a node and has a single list of times, so tracks that
    // disagree cannot be expressed.
    if (track != clip.tracks.end() && track->times != first.times)
      throw std::runtime_error(clip.name + " moves the shapes of " + first.path + " at different times");
    for (size_t key = 0; key < first.times.size(); ++key) {
      // A shape without a track gets the node's own weight at every key, or 0 if the node has
      // none.
      float weight = shape < node.shapes.size() ? node.shapes[shape] : 0;
      if (track != clip.tracks.end()) weight = track->values.at(key).x;
      weights[key * shapes + shape] = weight / 100;
    }
  }
  // Not times, but plain single floats as well, so the same accessor serves; its count is keys
  // times shapes.
  return addTimes(weights);
}

void GlbWriter::writeClip(const Clip& clip) {
  Json json{{"name", clip.name}, {"samplers", Json::array()}, {"channels", Json::array()}};
  // glTF has no wrap mode, so it goes into the extras; a clip that plays once gets no entry.
  if (clip.wrap != Wrap::Once) json["extras"] = {{"wrap", clip.wrap == Wrap::Loop ? "loop" : "hold"}};
  std::set<std::string> faces;  // whose blend shapes are written: all at once
  for (auto& track : clip.tracks) {
    // The first shape track of a path writes the whole set through addWeights; later ones for the
    // same path are skipped. The first one's times and stepping thus stand for all.
    if (track.target == Clip::Target::Shapes && !faces.insert(track.path).second) continue;
    int node = model_.findNode(track.path);
    if (node < 0) throw std::runtime_error(clip.name + " moves " + track.path + ", which the model lacks");
    const char* path = "";
    size_t values = 0;
    switch (track.target) {
      case Clip::Target::Color:
        throw std::runtime_error(clip.name + " changes a colour, which a .glb cannot");
      case Clip::Target::Position:
        path = "translation";
        values = addNumbers(track.values, "VEC3", [](Vec4 v) { return mirrored(Vec3(v)); });
        break;
      case Clip::Target::Scale:
        path = "scale";
        values = addNumbers(track.values, "VEC3", [](Vec4 v) { return numbersOf(Vec3(v)); });
        break;
      case Clip::Target::Rotation:
        path = "rotation";
        // The track holds x, y, z, w in a Vec4; the signs are those of mirrored(Quat).
        values = addNumbers(track.values, "VEC4", [](Vec4 v) { return numbersOf(v * Vec4(1, -1, -1, 1)); });
        break;
      case Clip::Target::Shapes:
        path = "weights";
        values = addWeights(clip, track, model_.nodes[size_t(node)]);
        break;
    }
    Json sampler{{"input", addTimes(track.times)}, {"output", values}};
    if (track.stepped) sampler["interpolation"] = "STEP";
    // The size is read before the sampler is added below, and so is the index it will get.
    // Swapping the two statements would make every channel point one too far.
    json["channels"].push_back(
        {{"sampler", json["samplers"].size()}, {"target", {{"node", node}, {"path", path}}}});
    json["samplers"].push_back(std::move(sampler));
  }
  add(json_, "animations", std::move(json));
}

// Lowest byte first, as the format demands on any machine: 2 becomes 02 00 00 00. Only the low 32
// bits are kept.
static void addWord(Bytes& bytes, size_t word) {
  for (int i = 0; i < 4; ++i) bytes.push_back(uint8_t(word >> (8 * i)));
}

// Call it once per writer, since it appends to the JSON and the binary part.
Bytes GlbWriter::write() {
  json_["asset"] = {{"version", "2.0"}};
  json_["scene"] = 0;
  json_["scenes"] = Json::array({Json::object()});
  writeMaterials();
  for (size_t i = 0; i < model_.nodes.size(); ++i) writeNode(i);
  for (auto& clip : model_.clips) writeClip(*clip);
  // A chunk's length must be a multiple of 4. The buffer is declared only now, when nothing more
  // will be added; every view already names it as buffer 0.
  binary_.resize((binary_.size() + 3) / 4 * 4);
  if (!binary_.empty()) add(json_, "buffers", {{"byteLength", binary_.size()}});

  std::string text = json_.dump();
  // Padded with spaces, which JSON ignores; zero bytes would not be valid there.
  text.resize((text.size() + 3) / 4 * 4, ' ');
  Bytes file;
  addWord(file, 0x46546C67);
  addWord(file, 2);
  // 12 bytes of file header and 8 before each chunk: 100 bytes of text and 40 of binary give 12 +
  // 8 + 100 + 8 + 40 = 168. Without binary data its whole chunk is left out.
  addWord(file, 12 + 8 + text.size() + (binary_.empty() ? 0 : 8 + binary_.size()));
  addWord(file, text.size());
  addWord(file, 0x4E4F534A);
  file.insert(file.end(), text.begin(), text.end());
  if (binary_.empty()) return file;
  addWord(file, binary_.size());
  addWord(file, 0x004E4942);
  file.insert(file.end(), binary_.begin(), binary_.end());
  return file;
}

Bytes writeGlb(const Model& model) { return GlbWriter(model).write(); }

}  // namespace engine
