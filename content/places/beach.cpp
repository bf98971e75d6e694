// The beach: sand and palms, a pier, and the sea to swim in.
#include <sstream>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kSand{1, 0.91f, 0.72f, 1}, kWetSand{0.9f, 0.79f, 0.6f, 1};
constexpr float kShore = -60;  // the sea lies behind it

MeshPtr palm() {
  Sculptor it;
  it.paint({0.72f, 0.53f, 0.38f, 1})
      .limb({{0, 0, 0, 3.4f}, {3, 22, 0, 2.6f}, {9, 46, 0, 2}, {17, 64, 0, 1.8f}}, 1, 9);
  for (int i = 0; i < 8; ++i) {
    const float a = float(i) * 0.785f;
    const Vec3 top{17, 65, 0}, out{std::sin(a), 0, std::cos(a)};
    it.paint(i % 2 ? kLeaf : Color{0.5f, 0.8f, 0.45f, 1})
        .limb({Vec4(top, 1.6f), Vec4(top + out * 12.f + Vec3(0, 6, 0), 4),
               Vec4(top + out * 25.f + Vec3(0, 1, 0), 3.4f), Vec4(top + out * 34.f + Vec3(0, -9, 0), 0.6f)},
              0.3f, 7);
  }
  it.paint({0.55f, 0.38f, 0.28f, 1});
  for (float a : {0.f, 2.1f, 4.2f}) it.ball({17 + std::sin(a) * 3, 61, std::cos(a) * 3}, Vec3(2.4f), 8);
  return it.finish();
}

MeshPtr lounger(Color color) {
  Sculptor it;
  it.paint(kLightWood).box({0, 5, 4}, {7, 0.8f, 16}, 0.6f);
  for (float x : {-6.f, 6.f})
    for (float z : {-10.f, 18.f}) it.limb({{x, 5, z, 0.8f}, {x, 0, z, 0.7f}}, 1, 6);
  it.paint(color)
      .box({0, 6.4f, 6}, {6.6f, 1, 13.4f}, 0.9f)
      .at({0, 9.6f, -11}, {-38, 0, 0})
      .box({0, 0, 0}, {6.6f, 1, 8}, 0.9f);
  return it.finish();
}

// Lies flat, with so many pictures side by side.
void addSheet(Mesh& mesh, float fromX, float toX, float nearZ, float length, Vec2 pictures) {
  const auto first = uint32_t(mesh.positions.size());
  for (const Vec2& corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
    mesh.positions.emplace_back(glm::mix(fromX, toX, corner.x), 0, nearZ - length * (1 - corner.y));
    mesh.uvs.push_back(corner * pictures);
  }
  mesh.normals.resize(mesh.positions.size(), kUp);
  mesh.colors.resize(mesh.positions.size(), Color(1));
  for (const uint32_t each : {0, 2, 1, 0, 3, 2}) mesh.indices.push_back(first + each);
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
}

MeshPtr sheet(float fromX, float toX, float nearZ, float length, Vec2 pictures) {
  auto mesh = std::make_shared<Mesh>();
  addSheet(*mesh, fromX, toX, nearZ, length, pictures);
  return mesh;
}

// On both sides of the dam.
MeshPtr sea(float damFrom, float damTo) {
  constexpr float kFar = 1600, kDepth = 1540, kPicture = 90;
  auto mesh = std::make_shared<Mesh>();
  for (const auto& [from, to] : {std::pair(-kFar, damFrom), {damTo, kFar}})
    addSheet(*mesh, from, to, kShore - 30, kDepth, Vec2(to - from, kDepth) / kPicture);
  return mesh;
}

// Sand goes down below the water until only the shoulders look out. The bus drives on over a dam.
void shore(Grounds& beach) {
  beach.disc({0, 0}, 1400, kSand, 0, Cover::Sand);
  beach.path(
      {{-900, kShore - 20}, {-300, kShore - 12}, {0, kShore - 28}, {300, kShore - 10}, {900, kShore - 24}},
      90, kWetSand, 0.1f, Cover::Sand);
  beach.hasFloor = false;
  beach.add(
      R"(<Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -5 238" size="1600 10 644"/></Object>
    <Object name="slope" layer="Ground" tag="floor" position="0 0 -84" rotation="-14.5 0 0"><BoxCollider center="0 -5 -22" size="1600 10 44"/></Object>
    <Object name="water" layer="Ground" tag="water"><BoxCollider center="0 -16 -510" size="1600 10 780"/></Object>
    <Object name="surface" layer="Water"><BoxCollider center="0 0 -490" size="1600 2.4 800"/></Object>)");
  constexpr float kDamFrom = -398, kDamTo = -306;
  beach.addModel("sea", sea(kDamFrom, kDamTo));
  beach.addModel("surf", sheet(kDamTo, 1600, kShore - 34, 96, {24, 1}));
  beach.add(R"(<Object name="nuoc_ani">
    <Model file="sea" node="mesh" name="nuoc_bien" position="0 1.1 0"><material shader="Sea" texture="Data/water/sea"/><UVWaterSea t="0.008"/></Model>
    <Model file="surf" node="mesh" name="songbien" position="0 1.3 0"><material shader="Foam" color="#ffffff00" texture="Data/water/foam"/><UVWaterSea t="0.14"/></Model>
    <Object name="surf"><SoundSource sound="Sound/surf" volume="0.6"/><WaveScript timePlay="1"/></Object></Object>)");
  beach.shape.paint(kStone);
  for (float z = -92; z > -560; z -= 18)
    for (const float x : {kDamFrom, kDamTo}) beach.shape.ball({x, 1, z}, {5 + 2 * std::sin(z), 3.4f, 10}, 5);
  for (const auto& [x, z, color] :
       {std::tuple(-236.f, -360.f, kCoral), {-470.f, -300.f, kSun}, {-120.f, -420.f, kMint}}) {
    auto& it = beach.shape.at({x, 0, z}, {0, x, 0});  // boats
    it.paint(kWhite)
        .ball({0, 4, 0}, {22, 6, 8}, 10)
        .paint(kWood)
        .limb({{0, 4, 0, 0.9f}, {0, 62, 0, 0.7f}}, 1, 6);
    it.paint(color).at({x, 0, z}, {0, x, 0}).limb({{3, 58, 0, 1}, {9, 34, 0, 8}, {12, 16, 0, 11}}, 0.08f, 8);
    it.paint(kWhite).limb({{-2, 48, 0, 0.8f}, {-7, 28, 0, 5}, {-9, 15, 0, 7}}, 0.08f, 8);
  }
  beach.shape.at();
}

void pier(Grounds& beach) {
  constexpr float kPier = -212;
  auto& it = beach.shape;
  for (float z = -64; z > -250; z -= 9)
    it.paint(z / 9 - std::floor(z / 18) * 2 > 0 ? kLightWood : kWood)
        .box({kPier, 3.4f, z}, {24, 0.9f, 4.1f}, 0.5f);
  for (float z = -70; z > -250; z -= 36)
    for (float x : {kPier - 22, kPier + 22}) {
      it.paint(kDarkWood).limb({{x, -6, z, 1.8f}, {x, 17, z, 1.6f}}, 1, 7);
      it.paint(kWhite).limb({{x, 14, z, 0.6f}, {x, 14, z - 34, 0.6f}}, 1, 5);
      it.paint(shining(kSun)).ball({x, 19, z}, Vec3(2.4f), 8);
    }
  for (float z = -90; z > -250; z -= 70) beach.light({kPier, z}, 70, {1, 0.74f, 0.4f, 1});
  beach.add(
      R"(<Object name="pier" layer="Ground" tag="floor"><BoxCollider center="-212 1.8 -156" size="48 5 190"/></Object>)");
}

// Planks through a gate, and on to where one stands first.
void deck(Grounds& beach, Vec2 gate, float yaw, float from, float to) {
  constexpr float kPlank = 8, kHalfWide = 21;
  const float a = glm::radians(yaw);
  const Vec2 along{std::sin(a), std::cos(a)}, side = kHalfWide * Vec2(along.y, -along.x);
  beach.path({gate + along * (from - 6), gate + along * (to - 3)}, 2 * kHalfWide - 6, kDarkWood, 0.2f);
  for (float way = from; way < to; way += kPlank) {
    const Vec2 middle = gate + along * way;
    const float shift = std::sin(way * 3) * 0.05f;  // no two are alike
    beach.path({middle - side * (1 + shift), middle + side * (1 - shift)}, kPlank - 1,
               int(way - from) % 3 ? kLightWood : Color{0.87f, 0.7f, 0.52f, 1}, 0.3f);
  }
}

MeshPtr surfboards() {
  Sculptor it;
  for (const auto& [x, lean, color] :
       {std::tuple(-13.f, 6.f, kCoral), {0.f, -3.f, kMint}, {13.f, -9.f, kSun}})
    it.at({x, 0, 0}, {-8, 0, lean})
        .paint(color)
        .ball({0, 19, 0}, {5.6f, 23, 1}, 14)
        .paint(kWhite)
        .ball({0, 19, 0.5f}, {1.2f, 21, 0.8f}, 10);
  return it.at().finish();
}

MeshPtr dune() {  // grass in the sand
  Sculptor it;
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, r = 1.4f * std::sqrt(float(i));
    const Vec3 foot{std::cos(a) * r, 0, std::sin(a) * r}, out = foot * 0.9f;
    it.paint(i % 2 ? Color{0.62f, 0.76f, 0.42f, 1} : Color{0.74f, 0.82f, 0.5f, 1})
        .limb({Vec4(foot, 0.7f), Vec4(foot + out * 0.5f + Vec3(0, 6, 0), 0.6f),
               Vec4(foot + out * 1.6f + Vec3(0, 9 + float(i % 3), 0), 0.1f)},
              0.5f, 4);
  }
  return it.finish();
}

void life(Grounds& beach) {
  for (const auto& [x, z, yaw] : {std::tuple(452.f, -50.f, 260.f),
                                  {-190.f, 270.f, 200.f},
                                  {-120.f, 215.f, 90.f},
                                  {250.f, 275.f, 190.f},
                                  {398.f, 276.f, 330.f},
                                  {20.f, 264.f, 60.f}})
    beach.put("palm", {x, z}, 6, yaw, 1.1f);
  const char* const parasols[] = {"red", "blue", "yellow"};
  for (int i = 0; i < 6; ++i) {
    const Vec2 at{-120 + float(i) * 76, 4 + 16 * std::sin(float(i) * 2)};
    beach.put(parasols[i % 3], at - Vec2(0, 38), 3, float(i * 20));  // hides no face
    for (const float side : {-15.f, 15.f}) {
      beach.put("lounger", at + Vec2(side, 2), 0, 180);
      beach.blockBox(at + Vec2(side - 6, -14), at + Vec2(side + 6, 14));
      beach.seat(at + Vec2(side, -16), 180, 2.8f);  // at the foot end, where legs hang free
    }
  }
  for (const Vec2& at : {Vec2(-174, -38), Vec2(-20, -46), Vec2(130, -50), Vec2(280, -40), Vec2(20, 130),
                         Vec2(90, 100), Vec2(-130, 130), Vec2(316, -14)})
    beach.lamp(at);
  auto& it = beach.shape;
  for (const auto& [x, z, color] : {std::tuple(-60.f, 96.f, kCoral),
                                    {120.f, 70.f, kSky},
                                    {-160.f, 60.f, kSun},
                                    {308.f, 166.f, kSky}})  // balls
    it.paint(color)
        .ball({x, 4.6f, z}, Vec3(4.6f), 14)
        .paint(kWhite)
        .ball({x, 5.6f, z + 1}, {4.2f, 3.8f, 4.2f}, 12);
  beach.put("surfboards", {418, 96}, 16, 10);
  for (const auto& [x, z] :
       {std::pair(410.f, 190.f), {424.f, 168.f}, {392.f, 214.f}, {330.f, 128.f}, {398.f, 24.f}, {410.f, 6.f}})
    beach.put("dune", {x, z}, 0, x);
  it.at({40, 0, 40}).paint(kWetSand).block({0, 5, 0}, {13, 5, 13}, 8, 14);  // a castle
  for (float x : {-11.f, 11.f})
    for (float z : {-11.f, 11.f})
      it.lathe({{0, 24}, {0.6f, 23}, {5, 16}, {4.4f, 15}, {4.8f, 0}}, 12).at({40 + x, 0, 40 + z});
  it.at();
  beach.block({40, 40}, 20);
}

Bytes makeBeach() {
  Grounds beach(maps::kBeach, {800, 560});
  beach.hasDays = true;
  beach.addTall("palm", palm());
  beach.addTall("red", things::parasol(kCoral));
  beach.addTall("blue", things::parasol(kSky));
  beach.addTall("yellow", things::parasol(kSun));
  beach.addTall("lamp", things::lamp());
  beach.addModel("lounger", lounger(kSky));
  beach.addModel("surfboards", surfboards());
  beach.addModel("dune", dune());
  beach.addModel("parkGate", things::gate(kLeaf));
  beach.addModel("cityGate", things::gate(kSky));
  shore(beach);
  pier(beach);
  life(beach);
  beach.gate("parkGate", "pathPark", {368, 160}, 315, "🌳");
  deck(beach, {368, 160}, 315, -40, 130);
  beach.gate("cityGate", "mapsv11", {170, 124}, 315, "🏬");
  deck(beach, {170, 124}, 315, -40, 130);
  beach.addModel("danceGate", things::gate(kLilac));
  beach.gate("danceGate", "dance", {376, -24}, 315, "💃");
  deck(beach, {376, -24}, 315, -24, 104);
  beach.busStop({-318, 24}, 0);
  beach.blockBox({-400, -280}, {-294, -84});  // the stones of its dam
  beach.zoneSign({-176, 8}, 0);
  deck(beach, {-212, -62}, 0, 0, 150);  // to the pier
  return beach.write();
}

const Adds beach([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap21.bytes", makeBeach); });

}  // namespace
}  // namespace content
