/*
 * Feeds the glTF reader with files built in memory and checks the meshes the engine makes itself.
 * The hand-made files go through glb(), which packs JSON text and floats into one binary file, so
 * that a test can bend a single number and see it refused. The round trip instead starts from
 * person(), a model with a bit of everything, and compares what comes back field by field. The
 * mesh tests need no file and look at normals and bounds.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <nlohmann/json.hpp>

#include "engine/modelling/Sculptor.h"
#include "engine/resources/Budget.h"
#include "engine/resources/Model.h"
#include "engine/resources/images.h"

using namespace engine;

namespace {

// The text and the numbers become the two chunks of the file, each after its length and type. The
// third word, the length of the whole file, stays 0 and the text is not padded, so these tests
// rely on a reader that needs neither.
Bytes glb(const std::string& text, const std::vector<float>& numbers) {
  Bytes file;
  auto addWord = [&](size_t word) {
    // Low byte first, as the format wants: 2 becomes 02 00 00 00.
    for (int i = 0; i < 4; ++i) file.push_back(uint8_t(word >> (8 * i)));
  };
  addWord(0x46546C67), addWord(2), addWord(0), addWord(text.size()), addWord(0x4E4F534A);
  file.insert(file.end(), text.begin(), text.end());
  addWord(numbers.size() * 4), addWord(0x004E4942);
  auto* bytes = reinterpret_cast<const uint8_t*>(numbers.data());
  file.insert(file.end(), bytes, bytes + numbers.size() * 4);
  return file;
}

// A triangle that faces +z in the file's right-handed space, turned by 90 degrees about y.
const std::string kTriangle = R"({"scenes":[{"nodes":[0]}], "buffers":[{"byteLength":36}],
  "nodes":[{"name":"top","mesh":0,"translation":[5,6,7],"rotation":[0,0.70710678,0,0.70710678]}],
  "meshes":[{"primitives":[{"attributes":{"POSITION":0}}]}],
  "bufferViews":[{"buffer":0,"byteOffset":OFFSET,"byteLength":LENGTH}],
  "accessors":[{"bufferView":0,"componentType":5126,"count":COUNT,"type":"VEC3"}]})";

// The values are passed as text because some of them fit no ordinary integer, such as -1 or 4e18.
// The search heeds upper and lower case, so "OFFSET" finds the placeholder and not the key
// "byteOffset".
std::string triangle(std::string offset, std::string length, std::string count) {
  std::string text = kTriangle;
  for (auto& [name, value] : {std::pair("OFFSET", offset), {"LENGTH", length}, {"COUNT", count}})
    text.replace(text.find(name), strlen(name), value);
  return text;
}
// Nine floats are 36 bytes, just the byteLength that the text above declares, so one corner more
// already lies outside.
const std::vector<float> kCorners{0, 0, 0, 1, 0, 0, 0, 1, 0};

TEST(Glb, turnsIntoTheLeftHandedWorld) {
  Model model = readGlb(glb(triangle("0", "36", "3"), kCorners));
  auto& node = model.nodes.at(0);
  // The way from right-handed to left-handed space negates x and leaves y and z alone, for nodes
  // and corners alike.
  EXPECT_EQ(node.position, Vec3(-5, 6, 7));
  // Counter-clockwise by 90 degrees there: what faced +z faces +x, which is on the other side here.
  EXPECT_LT(glm::distance(node.rotation * kForward, -kRight), 1e-5f);
  EXPECT_EQ(node.mesh->positions, (std::vector<Vec3>{{0, 0, 0}, {-1, 0, 0}, {0, 1, 0}}));
  // The file has no normals, so the reader must find them. With x negated, the corners in their
  // old order would give (-1, 0, 0) x (0, 1, 0) = (0, 0, -1), the back. The order has to turn as
  // well.
  EXPECT_EQ(node.mesh->normals.at(0), kForward) << "the front stays the front";
}

TEST(Glb, refusesWhatLiesPastItsBuffer) {
  struct Case {
    const char *offset, *length, *count;
  };
  // Four corners need 48 bytes of 36, and a view that starts at 4 ends at 40. The offset
  // 18446744073709551612 is 2^64 - 4: adding 36 in 64 bits wraps to 32, which looks as if it lay
  // inside, so a plain sum is no sufficient check.
  for (auto& [offset, length, count] : std::vector<Case>{{"0", "36", "4"},
                                                         {"0", "40", "3"},
                                                         {"4", "36", "3"},
                                                         {"0", "36", "18446744073709551615"},
                                                         {"18446744073709551612", "36", "3"},
                                                         {"0", "36", "-1"},
                                                         {"0", "36", "4e18"}})
    EXPECT_ANY_THROW(readGlb(glb(triangle(offset, length, count), kCorners)))
        << offset << " " << length << " " << count;
}

// What is large stands in the file once, and is named many times. With a megabyte left, that is too much.
TEST(Glb, refusesWhatBecomesTooLarge) {
  using Json = nlohmann::json;
  constexpr size_t kOften = 80, kMany = 4'000;
  // The common base is valid and small. Accessors without a bufferView stand for zeros, so they
  // claim data that takes no room in the file. Each copy below repeats something else.
  const Json plain = Json::parse(R"({"buffers":[{}], "bufferViews":[{"buffer":0,"byteLength":40000}],
    "accessors":[{"componentType":5126,"count":3,"type":"VEC3"}, {"componentType":5126,"count":3,"type":"VEC4"},
                 {"componentType":5126,"count":3,"type":"SCALAR"},
                 {"bufferView":0,"byteOffset":1000,"componentType":5121,"count":30000,"type":"SCALAR"}],
    "meshes":[{"primitives":[{"attributes":{"POSITION":0,"JOINTS_0":1,"WEIGHTS_0":1}}]}],
    "images":[{"bufferView":0}], "animations":[{"samplers":[{"input":2,"output":0}],"channels":[]}],
    "nodes":[{}]})");
  Json bent = plain, divided = plain, moving = plain, painted = plain;
  // 30,000 indices of four bytes are 120 kB in one mesh. Bind poses belong to the mesh, so 80
  // skins on the same mesh ask for 80 of them, or 9.6 MB.
  bent["meshes"][0]["primitives"][0]["indices"] = 3;
  // This constructor makes an array of kMany equal elements. With 80 nodes on the mesh, that is
  // 320,000 pairs of node and part.
  divided["meshes"][0]["primitives"] = Json(kMany, plain["meshes"][0]["primitives"][0]);
  for (size_t i = 0; i < kOften; ++i) {
    bent["skins"].push_back({{"joints", {0}}});
    bent["nodes"].push_back({{"mesh", 0}, {"skin", i}});
    divided["nodes"].push_back({{"mesh", 0}});
    // Node i + 1 has node i as its child, so node 0 ends up below 80 names of 200 letters. Its
    // path has over 16,000 letters, and a track for each of the 80 channels repeats it: about 1.3
    // MB.
    moving["nodes"].push_back({{"name", std::string(200, 'x')}, {"children", {i}}});
    moving["animations"][0]["channels"].push_back(
        {{"sampler", 0}, {"target", {{"node", 0}, {"path", "scale"}}}});
    painted["textures"].push_back({{"source", 0}});
    painted["materials"].push_back({{"pbrMetallicRoughness", {{"baseColorTexture", {{"index", i}}}}}});
  }
  const Bytes picture = encodePng(Image(1, 1));
  std::vector<float> numbers(10'000);
  // The image's view begins at byte 0, so the picture must stand first. The indices are read from
  // byte 1000 on, behind it.
  std::memcpy(numbers.data(), picture.data(), picture.size());
  for (const Json& each : {bent, divided, moving, painted}) {
    const Bytes file = glb(each.dump(), numbers);
    // The first reading proves that the file is valid, so the second can only fail for want of
    // budget. The budget ends with each round, and the next file is read freely again.
    EXPECT_NO_THROW(readGlb(file));
    const Budget budget;
    Budget::spend(255 << 20, 1);
    EXPECT_THROW(readGlb(file), std::runtime_error);
  }
}

// Differences are put wherever a mix-up should show: the two materials are opposite in all four
// flags, and the node names them in the order 1, 0. The fractions are exact in binary or are only
// copied, so that the test may compare most fields without a tolerance.
Model person() {
  auto mesh = std::make_shared<Mesh>(*boxMesh());
  mesh->name = "body";
  size_t count = mesh->positions.size();
  mesh->parts = {{0, 12}, {12, 24}};
  mesh->colors.assign(count, Color(1, 0.5f, 0, 1));
  for (size_t i = 0; i < count; ++i) {
    mesh->joints.push_back({uint16_t(i % 2), 1, 0, 0});
    mesh->weights.push_back({0.75f, 0.25f, 0, 0});
  }
  // Positions and normals serve as displacements here simply because they have one entry per
  // corner. One shape comes without normals of its own, the other with them.
  mesh->shapes = {{"neutral", mesh->normals, {}}, {"smile", mesh->positions, mesh->normals}};
  mesh->bindPoses = {Mat4(1), glm::mat4_cast(fromEuler({10, 20, 30}))};
  // Matrices are stored by columns, so [3] is the translation.
  mesh->bindPoses[1][3] = Vec4(1, 2, 3, 1);

  auto skin = std::make_shared<Texture>(Image(2, 1), "skin");
  skin->setPixel(0, 0, {1, 0, 0, 1});
  skin->repeat = true;

  Model model;
  model.materials.push_back(
      {"skin", "Mirel/EffectLight", Color(1, 1, 1, 0.5f), skin, true, false, true, false});
  model.materials.push_back({"plain", "", Color(0, 1, 0, 1), nullptr, false, true, false, true});
  model.nodes.push_back({.name = "root", .position = {1, 2, 3}, .rotation = fromEuler({0, 40, 0})});
  model.nodes.push_back({.name = "hip", .parent = 0, .position = {0, 1, 0}, .scale = {1, 2, 1}});
  model.nodes.push_back(
      {.name = "skin", .mesh = mesh, .materials = {1, 0}, .bones = {0, 1}, .shapes = {0, 25}});

  auto walk = std::make_shared<Clip>(Clip{"walk", 1.5f, Wrap::Loop, {}});
  walk->tracks.push_back({"root/hip", Clip::Target::Position, true, {0, 1}, {{1, 2, 3, 0}, {4, 5, 6, 0}}});
  walk->tracks.push_back(
      {"root", Clip::Target::Rotation, false, {0.5f, 1.5f}, {{0, 0.6f, 0, 0.8f}, {0, 0, 0, 1}}});
  // In glTF one channel holds the weights of all shapes of a node. The track of zeros for shape 0
  // therefore stands here as well, and the number of tracks can be compared.
  walk->tracks.push_back({"skin", Clip::Target::Shapes, false, {0, 1}, {Vec4(0), Vec4(0)}, 0});
  walk->tracks.push_back({"skin", Clip::Target::Shapes, false, {0, 1}, {Vec4(0), {50, 0, 0, 0}}, 1});
  model.clips.push_back(walk);
  return model;
}

TEST(Glb, readsBackWhatWasWritten) {
  Model before = person(), after = readGlb(writeGlb(before));
  ASSERT_EQ(after.nodes.size(), before.nodes.size());
  for (size_t i = 0; i < before.nodes.size(); ++i) {
    EXPECT_EQ(after.pathOf(int(i)), before.pathOf(int(i)));
    EXPECT_EQ(after.nodes[i].position, before.nodes[i].position);
    // Rotations are compared by what they do to a vector, because q and -q are the same turn and
    // rounding may touch the last digits.
    EXPECT_LT(glm::distance(after.nodes[i].rotation * kRight, before.nodes[i].rotation * kRight), 1e-5f);
    EXPECT_EQ(after.nodes[i].scale, before.nodes[i].scale);
  }
  auto &made = after.nodes[2], &node = before.nodes[2];
  EXPECT_EQ(made.materials, node.materials);
  EXPECT_EQ(made.bones, node.bones);
  EXPECT_EQ(made.shapes, node.shapes);
  EXPECT_EQ(made.mesh->positions, node.mesh->positions) << "written once for both parts";
  EXPECT_EQ(made.mesh->normals, node.mesh->normals);
  EXPECT_EQ(made.mesh->uvs, node.mesh->uvs);
  EXPECT_EQ(made.mesh->colors, node.mesh->colors);
  EXPECT_EQ(made.mesh->indices, node.mesh->indices);
  EXPECT_EQ(made.mesh->parts.at(1).firstIndex, 12u);
  EXPECT_EQ(made.mesh->joints, node.mesh->joints);
  EXPECT_EQ(made.mesh->weights, node.mesh->weights);
  EXPECT_EQ(made.mesh->bindPoses, node.mesh->bindPoses);
  EXPECT_EQ(made.mesh->shapes.at(1).name, "smile");
  EXPECT_EQ(made.mesh->shapes.at(1).positions, node.mesh->shapes[1].positions);

  auto& material = after.materials.at(0);
  EXPECT_EQ(material.shader, "Mirel/EffectLight");
  EXPECT_EQ(material.color, Color(1, 1, 1, 0.5f));
  EXPECT_TRUE(material.blended && material.doubleSided && material.texture->repeat);
  EXPECT_EQ(material.texture->image().rgba, before.materials[0].texture->image().rgba);

  auto &walk = *after.clips.at(0), &original = *before.clips[0];
  EXPECT_EQ(walk.name, "walk");
  EXPECT_EQ(walk.length, 1.5f);
  EXPECT_EQ(walk.wrap, Wrap::Loop);
  ASSERT_EQ(walk.tracks.size(), original.tracks.size());
  for (size_t i = 0; i < walk.tracks.size(); ++i) {
    EXPECT_EQ(walk.tracks[i].path, original.tracks[i].path);
    EXPECT_EQ(walk.tracks[i].stepped, original.tracks[i].stepped);
    EXPECT_EQ(walk.tracks[i].times, original.tracks[i].times);
    EXPECT_EQ(walk.tracks[i].values, original.tracks[i].values);
  }
}

TEST(Meshes, shapesFaceOutwards) {
  for (auto& mesh : {boxMesh(), quadMesh(), sphereMesh(), capsuleMesh(0.5f, 3)}) {
    auto given = mesh->normals;
    // This overwrites the normals with those found from the triangles, so the given ones had to be
    // copied first. A product above 0.8 means that the two are less than 37 degrees apart.
    mesh->findNormals();
    for (size_t i = 0; i < given.size(); ++i) {
      if (mesh->normals[i] == Vec3(0)) continue;  // one corner at each pole has no triangle of any size
      EXPECT_GT(glm::dot(given[i], mesh->normals[i]), 0.8f) << mesh->name << " " << i;
    }
  }
  EXPECT_EQ(capsuleMesh(0.5f, 3)->bounds.size(), Vec3(1, 3, 1));
}

TEST(Meshes, whatIsSmallAndFarFromTheMiddleTakesLight) {
  const MeshPtr petals =
      Sculptor()
          .surface(20, 1,
                   [](float u, float v) {
                     // A disc of radius 0.5 around (600, 0, 600). All points with v = 0 fall on
                     // its middle, and floats near 600 are about 0.00006 apart, so rounding weighs
                     // more here than near the origin.
                     const float a = u * 2 * glm::pi<float>();
                     return Vec3(600 + 0.5f * v * std::sin(a), 0, 600 + 0.5f * v * std::cos(a));
                   })
          .finish();
  ASSERT_FALSE(petals->indices.empty());
  // Only corners that some triangle uses are looked at, since others have nothing to take a normal
  // from.
  for (const uint32_t corner : petals->indices)
    EXPECT_NEAR(glm::length(petals->normals[corner]), 1, 0.01f) << corner;
}

}  // namespace
