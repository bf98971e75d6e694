// The beach: sand and palms, a pier, and the sea to swim in.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beachThings.h"
#include "content/places/details.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kShore = -60;  // the sea lies behind it

// Where the sea ends. It comes up and goes back along the beach.
float waterline(float x) { return kShore - 28 + 5 * std::sin(x * 0.045f) + 3 * std::sin(x * 0.11f + 1); }

// Lies flat, from the waterline or from farther out, with so many pictures side by side.
void addSheet(Mesh& mesh, float fromX, float toX, float out, float length, Vec2 pictures) {
  constexpr float kStep = 20;
  const int count = out > 0 ? 1 : int((toX - fromX) / kStep);
  const float far = kShore - 30 - out - length;
  for (int i = 0; i < count; ++i) {
    const auto first = uint32_t(mesh.positions.size());
    for (const Vec2& corner : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
      const float part = (float(i) + corner.x) / float(count), x = glm::mix(fromX, toX, part);
      const float z = corner.y > 0 ? waterline(x) - out : far;
      mesh.positions.emplace_back(x, 0, z);
      mesh.uvs.push_back(Vec2(part, (z - far) / length) * pictures);
    }
    for (const uint32_t each : {0, 2, 1, 0, 3, 2}) mesh.indices.push_back(first + each);
  }
  mesh.normals.resize(mesh.positions.size(), kUp);
  mesh.colors.resize(mesh.positions.size(), Color(1));
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
}

MeshPtr surf(float fromX, float toX) {
  auto mesh = std::make_shared<Mesh>();
  addSheet(*mesh, fromX, toX, 0, 96, {24, 1});
  return mesh;
}

// On both sides of the dam, and behind its end.
MeshPtr sea(float damFrom, float damTo) {
  constexpr float kFar = 2400, kDepth = 3600, kPicture = 90, kDam = 780;  // to the horizon
  auto mesh = std::make_shared<Mesh>();
  for (const auto& [from, to] : {std::pair(-kFar, damFrom), {damTo, kFar}})
    addSheet(*mesh, from, to, 0, kDepth, Vec2(to - from, kDepth) / kPicture);
  addSheet(*mesh, damFrom, damTo, kDam, kDepth - kDam, Vec2(damTo - damFrom, kDepth - kDam) / kPicture);
  return mesh;
}

// Sand goes down below the water until only the shoulders look out. The bus drives on over a dam.
void shore(Grounds& beach) {
  beach.disc({0, 0}, 1400, beach::kSand, 0, Cover::Sand);
  constexpr float kStep = 24, kWet = 60, kFoam = 5;
  std::vector<Vec2> wet, foam;
  for (float x = -300; x <= 900; x += kStep) {
    const float edge = waterline(x);
    wet.emplace_back(x, edge + kWet / 2 - 26 + 5 * std::sin(x * 0.06f + 2));
    foam.emplace_back(x, edge);
  }
  beach.path(wet, kWet, beach::kWetSand, 0.1f, Cover::Sand);
  beach.path(foam, kFoam, {0.97f, 0.99f, 1, 0.8f}, 1.3f);
  beach.hasFloor = false;
  beach.add(
      R"(<Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -5 238" size="1600 10 644"/></Object>
    <Object name="slope" layer="Ground" tag="floor" position="0 0 -84" rotation="-14.5 0 0"><BoxCollider center="0 -5 -22" size="1600 10 44"/></Object>
    <Object name="water" layer="Ground" tag="water"><BoxCollider center="0 -16 -510" size="1600 10 780"/></Object>
    <Object name="surface" layer="Water"><BoxCollider center="0 0 -490" size="1600 2.4 800"/></Object>)");
  constexpr float kDamFrom = -398, kDamTo = -306;
  beach.addModel("sea", sea(kDamFrom, kDamTo));
  beach.addModel("surf", surf(kDamTo, 1600));
  const auto waves = [](const char* begins) {  // each wave ends while the next one comes
    return xml(
        R"(<Object name="surf" position="0 0 -88"><SoundSource sound="Sound/surf" volume="0.6"/><WorldSound reach="1000" wide="1000"/><WaveScript timePlay="{}"/></Object>)",
        begins);
  };
  beach.add(xml(R"(<Object name="nuoc_ani">
    <Model file="sea" node="mesh" name="nuoc_bien" position="0 1.1 0"><material shader="Sea" texture="Data/water/sea"/><UVWaterSea t="0.008"/></Model>
    <Model file="surf" node="mesh" name="songbien" position="0 1.3 0"><material shader="Foam" color="#ffffff00" texture="Data/water/foam"/><UVWaterSea t="0.14"/></Model>
    {}{}</Object>)",
                waves("1"), waves("5.5")));
  beach.shape.paint(kStone);
  for (float z = -92; z > -560; z -= 18)
    for (const float x : {kDamFrom, kDamTo}) beach.shape.ball({x, 1, z}, {5 + 2 * std::sin(z), 3.4f, 10}, 5);
  beach.shape.paint(kCream).box({kDamTo - 4, 4, -460}, {1.6f, 4.6f, 368}, 0.6f, 1);  // a wall beside the road
  for (const auto& [x, half] : {std::pair(-278.f, 44.f), {-424.f, 34.f}})  // where it reaches the island
    beach.shape.paint(beach::kSand).ball({x, 0, -846}, {half, 5, 72}, 12);
  auto& tunnel = beach.shape.at({-339, 0, -832});  // and into the island's hill
  tunnel.paint(kStone)
      .box({0, 17, -8}, {36, 17, 8}, 1.4f, 1)
      .paint(kCream)
      .box({0, 35, -8}, {38, 2, 9}, 1, 1);
  for (const auto& [color, half, out] : {std::tuple(kCream, 27.f, 0.3f), {Color(kDark), 23.f, 0.9f}}) {
    things::disc(tunnel.paint(color), {0, 13, out}, {half, half - 7}, 20, 0.5f);
    tunnel.surface(1, 1, [half = half, out = out](float u, float v) {
      return Vec3(half * (1 - 2 * u), 13 * (1 - v), out);
    });
  }
  for (const float side : {-31.f, 31.f}) tunnel.paint(shining(kSun)).ball({side, 22, 1}, Vec3(2), 7);
  tunnel.at();
  for (const auto& [x, z, size, color] :
       {std::tuple(-79.f, -560.f, 0.42f, kCoral), {49.f, -380.f, 0.6f, kSun}}) {
    auto& it = beach.shape.at({x, 0, z}, {0, x / 12, 0}, Vec3(size));  // boats
    it.paint(kWhite)
        .ball({0, 4, 0}, {22, 6, 8}, 10)
        .paint(kWood)
        .limb({{0, 4, 0, 0.9f}, {0, 62, 0, 0.7f}}, 1, 6);
    it.paint(details::glowing(color)).limb({{3, 58, 0, 1}, {9, 34, 0, 8}, {12, 16, 0, 11}}, 0.08f, 8);
    it.paint(details::glowing(kCream)).limb({{-2, 48, 0, 0.8f}, {-7, 28, 0, 5}, {-9, 15, 0, 7}}, 0.08f, 8);
  }
  beach.shape.at();
  for (const auto& [x, z, size] : {std::tuple(-362.f, -892.f, 0.8f),  // there the dam leads
                                   {-700.f, -1750.f, 1.f},
                                   {-520.f, -1900.f, 0.7f},
                                   {350.f, -1900.f, 0.8f},
                                   {620.f, -1800.f, 1.1f},
                                   {1250.f, -1700.f, 1.2f},
                                   {-1500.f, -1800.f, 1.2f}}) {
    const Vec3 half = size * Vec3(190, 92, 60);  // islands, with a beach around each
    beach.shape.at().paint({0.5f, 0.76f, 0.66f, 1}).ball({x, 0, z}, half, 14);
    beach.shape.at({x, 0, z}, Vec3(0), {half.x, 1, half.z})
        .paint(beach::kSand)
        .lathe({{0.98f, 7}, {1.06f, 1}}, 24);
  }
  beach.shape.at();
}

void pier(Grounds& beach) {
  constexpr float kPier = -212, kEnd = -200;
  auto& it = beach.shape;
  for (float z = -64; z > kEnd; z -= 9)
    it.paint(z / 9 - std::floor(z / 18) * 2 > 0 ? kLightWood : kWood)
        .box({kPier, 3.4f, z}, {24, 0.9f, 4.1f}, 0.5f);
  Sculptor post;
  post.paint(kDarkWood).limb({{0, -6, 0, 1.8f}, {0, 17, 0, 1.6f}}, 1, 7);
  post.paint(kWhite).limb({{0, 14, 0, 0.6f}, {0, 14, -34, 0.6f}}, 1, 5);
  post.paint(shining(kSun)).ball({0, 19, 0}, Vec3(2.4f), 8);
  beach.addArch("pierPost", post.finish());
  for (float z = -70; z > kEnd; z -= 36)
    for (float x : {kPier - 22, kPier + 22}) {
      beach.put("pierPost", {x, z}, 0);
      beach.blockBox({x, z}, {x, z});  // nobody is shown from right behind it
    }
  constexpr float kRoof = -176;  // to wait for fish under
  Sculptor roof;
  for (const float x : {-20.f, 20.f})
    for (const float z : {-14.f, 14.f}) roof.paint(kWhite).limb({{x, 3, z, 1.2f}, {x, 31, z, 1.2f}}, 1, 6);
  for (int i = 0; i < 16; ++i)  // striped
    roof.paint(i % 2 ? kWhite : kCoral).surface(1, 3, [&](float u, float v) {
      const float a = 0.3927f * (float(i) + 1 - u), out = 28 * v;
      return Vec3(std::sin(a) * out, 47 - 16 * v + 2 * std::sin(v * 3), std::cos(a) * out);
    });
  roof.paint(shining(kSun)).ball({0, 29, 0}, Vec3(2.6f), 8);
  beach.addArch("pierRoof", roof.finish());
  beach.put("pierRoof", {kPier, kRoof}, 0);
  for (float z = -90; z > kEnd; z -= 70) beach.light({kPier, z}, 70, {1, 0.74f, 0.4f, 1});
  beach.add(
      R"(<Object name="pier" layer="Ground" tag="floor"><BoxCollider center="-212 1.8 -131" size="48 5 140"/></Object>)");
}

// Planks between two beams, through a gate and on to where one stands first. One of two that meet lies lower.
void deck(Grounds& beach, Vec2 gate, float yaw, float from, float to, float high = 0.3f,
          float halfWide = 21) {
  constexpr float kPlank = 8;
  const float a = glm::radians(yaw);
  const Vec2 along{std::sin(a), std::cos(a)}, side = halfWide * Vec2(along.y, -along.x);
  to = from + kPlank * std::ceil((to - from) / kPlank);
  const Vec2 first = gate + along * (from - 4), last = gate + along * (to - 4.4f);
  beach.path({first, last}, 2 * halfWide, kDarkWood, high - 0.08f);
  for (float way = from; way < to; way += kPlank) {
    const Vec2 middle = gate + along * way;
    beach.path({middle - side, middle + side}, kPlank - 1,
               int(way - from) % 3 ? kLightWood : Color{0.87f, 0.7f, 0.52f, 1}, high);
  }
  for (const Vec2& edge : {-side, side})
    beach.path({first + edge, last + edge}, 3.4f, {0.72f, 0.52f, 0.37f, 1}, high + 0.05f);
}

void life(Grounds& beach) {
  for (const auto& [x, z, yaw] : {std::tuple(580.f, -50.f, 260.f),
                                  {-190.f, 270.f, 200.f},
                                  {-120.f, 215.f, 90.f},
                                  {388.f, 236.f, 190.f},
                                  {398.f, 276.f, 330.f}})
    beach.put("palm", {x, z}, 6, yaw, 1.1f);
  const char* const parasols[] = {"red", "blue", "yellow"};
  int count = 0;
  for (const Vec2& at : {Vec2(-130, 170), Vec2(-49, 12), Vec2(4, -2)}) {
    beach.put(parasols[count], at - Vec2(0, 38), 3, float(count * 20));  // hides no face
    ++count;
    for (const float side : {-15.f, 15.f}) {
      beach.blockBox(at + Vec2(side - 6, -14), at + Vec2(side + 6, 14));
      beach.seat("lounger", at + Vec2(side, 2), 180, 2.8f, 18);  // at the foot end, where legs hang free
    }
  }
  for (const Vec2& at : {Vec2(-168, -38), Vec2(34, -44), Vec2(-95, 130)}) beach.lamp(at);
  beach.put("juiceBar", {132, 16}, 0, 12);
  beach.blockBox({104, 0}, {160, 38});
  beach.light({132, 22}, 62, {2.4f, 1.7f, 0.8f, 1});
  beach.light({130, 46}, 100, {1.2f, 0.8f, 0.4f, 1});
  constexpr Vec2 kGuard{470, -22};
  beach.put("lifeguard", kGuard, 0, -18, 0.9f);
  beach.foot(kGuard, {34, 26});
  beach.blockBox(kGuard - Vec2(20, 16), kGuard + Vec2(20, 34));
  beach.light(kGuard + Vec2(-2, 28), 80, {1.4f, 0.95f, 0.5f, 1});  // under its roof
  beach.put("surfboards", {512, 4}, 0, 10);
  beach::lighthouse(beach, {287, -285});
  beach::danceFloor(beach, {378, -104});
  beach::campfire(beach, {292, 76});
  beach::castle(beach, {-9, 123});
  for (const Vec2 lit : {Vec2(-58, 90), Vec2(24, 66), Vec2(408, 30), Vec2(-262, 92), Vec2(302, 232)})
    beach.lamp(lit, "lantern", 90);
  // On what people have left, and where they lie.
  for (const Vec2 left : {Vec2(104, 166), Vec2(14, 160), Vec2(300, 156), Vec2(190, 192), Vec2(-48, 8)})
    beach.light(left, 80, {1, 0.74f, 0.4f, 1});
  beach::towel(beach, {104, 170}, 25, kCoral);
  beach::ball(beach, {16, 172}, kSky);
  beach::ball(beach, {186, 206}, kCoral);
  beach::ball(beach, {332, 68}, kSun);
  beach::starfish(beach, {96, 224}, kCoral);
  beach::starfish(beach, {368, 46}, kCoral);
  for (const Vec2 found : {Vec2(205, 236), Vec2(294, 247), Vec2(385, 66)}) beach::shells(beach, found);
  beach::footprints(beach, {300, 240}, {262, 150});
  beach::footprints(beach, {440, 88}, {330, 96});
  beach::guitar(beach, {322, 34});
  beach::crab(beach, {-272, 84});
  beach::towel(beach, {354, 75}, 118, kMint);
  beach::gull(beach, {409, 80}, 70);
  beach::gull(beach, {396, 86}, -40);
  beach.addModel("smallCastle", details::sandcastle());
  for (const Vec2 at : {Vec2(-286, 66), Vec2(304, 176)}) beach.put("smallCastle", at, 8, 150, 0.8f);
  for (const auto& [x, z] :
       {std::pair(410.f, 16.f), {436.f, 10.f}, {344.f, -44.f}, {216.f, 96.f}, {146.f, 160.f}, {271.f, 120.f}})
    beach.put("dune", {x, z}, 0, x);
}

Bytes makeBeach() {
  Grounds beach(maps::kBeach, {800, 560});
  beach.hasDays = true;
  beach.moon.x = 0.021f;  // between what stands at the water
  beach.addTall("palm", beach::palm());
  beach.addTall("red", things::parasol(kCoral));
  beach.addTall("blue", things::parasol(kSky));
  beach.addTall("yellow", things::parasol(kSun));
  beach.addTall("lamp", things::lamp());
  beach.addTall("juiceBar", beach::juiceBar());
  beach.addTall("lifeguard", beach::lifeguard());
  beach.addModel("lounger", beach::lounger(kSky));
  beach.addModel("surfboards", beach::surfboards());
  beach.addModel("dune", beach::dune());
  beach.addModel("lantern", details::lantern());
  beach.addModel("parkGate", things::gate(kLeaf, Emblem::Tree));
  beach.addModel("danceGate", things::gate(kLilac, Emblem::Music));
  shore(beach);
  pier(beach);
  life(beach);
  constexpr Vec2 kPark{250, 142}, kBend{250, 110};  // from town one comes to the gate around a bend
  beach.gate("parkGate", "pathPark", kPark, 0, {0, 64});
  deck(beach, kBend, 79, -194, 0, 0.2f);
  deck(beach, kPark, 0, -32, 180, 0.25f);
  beach.disc(kBend, 25, {0.72f, 0.52f, 0.37f, 1}, 0.4f);
  for (const auto& [size, color] : {std::pair(22.f, kLightWood), {14.f, kWood}, {12.5f, kLightWood}})
    beach.disc(kBend, size, color, 0.6f - 0.008f * size);
  beach.wayOut("mapsv11", {60, 147}, 50, kSky, Emblem::Shops);
  deck(beach, {60, 147}, 180, -70, 180);
  beach.gate("danceGate", "dance", {378, -24}, 0, {0, 50});
  deck(beach, {378, -24}, 0, -50, 60);
  beach.busStop({-318, 24});
  beach.blockBox({-400, -280}, {-294, -84});  // the stones of its dam
  beach.zoneSign({-168, 8}, 0);
  deck(beach, {-212, -62}, 0, 0, 300, 0.3f, 15);  // to the pier
  return beach.write();
}

const Adds beach([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap21.bytes", makeBeach); });

}  // namespace
}  // namespace content
