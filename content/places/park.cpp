// The park: a fountain where one meets, a pond, flowers, a playground, and gates to the city and the beach.
#include <algorithm>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kSand{0.96f, 0.88f, 0.72f, 1}, kSandEdge{0.86f, 0.75f, 0.58f, 1}, kGrass{0.56f, 0.8f, 0.45f, 1},
    kLightGrass{0.63f, 0.85f, 0.5f, 1};

void paths(Grounds& park) {
  park.disc({0, 0}, 1400, kGrass, 0, Cover::Lawn);
  park.daisies({370, 310});
  for (const Vec3& spot :
       {Vec3(-230, 60, 90), Vec3(210, 40, 80), Vec3(-90, -210, 70), Vec3(120, 230, 90), Vec3(290, -230, 60)})
    park.disc({spot.x, spot.y}, spot.z, kLightGrass, 0.05f, Cover::Lawn);
  const std::vector<std::vector<Vec2>> ways{
      {{0, 300}, {0, 180}, {0, 60}},
      {{0, -60}, {20, -160}, {0, -300}},
      {{60, 0}, {180, 20}, {300, 30}, {360, -30}, {520, -100}},
      {{-60, 0}, {-140, 30}, {-230, 10}, {-290, 90}, {-210, 190}, {-80, 200}, {0, 170}},
      {{120, 10}, {170, 90}, {210, 150}},
      {{130, 10}, {170, -70}, {215, -130}},
      {{0, -240}, {60, -262}, {150, -256}},
      {{0, -240}, {-60, -262}, {-150, -256}},
      {{150, -256}, {150, -300}},
      {{-150, -256}, {-150, -300}}};
  for (const float edge : {5.f, 0.f}) {
    const Color color = edge > 0 ? kSandEdge : kSand;
    const float height = edge > 0 ? 0.1f : 0.15f;
    const Cover cover = edge > 0 ? Cover::Plain : Cover::Gravel;
    for (const auto& way : ways) park.path(way, 44 + edge, color, height, cover);
    for (const float x : {-150.f, 150.f}) park.disc({x, -256}, (44 + edge) / 2, color, height, cover);
  }
  park.disc({0, 0}, 86, kSandEdge, 0.16f);
  park.disc({0, 0}, 83, kSand, 0.2f, Cover::Gravel);
  park.disc({0, 0}, 58, {0.99f, 0.8f, 0.66f, 1}, 0.24f);
  park.disc({0, 0}, 54, kSand, 0.28f, Cover::Gravel);
}

void fountain(Grounds& park) {
  park.shape.paint(kWhite).lathe({{22, 6.4f}, {24, 6.4f}, {24.6f, 5}, {24, 0}, {24, -1}}, 32);
  park.shape.lathe({{21.8f, 0.5f}, {22, 6.4f}}, 32);
  park.shape.paint(kCream).lathe(
      {{0, 22}, {2, 21}, {2.4f, 15}, {9, 16.4f}, {10, 17.4f}, {9.6f, 15.6f}, {3, 12}, {3, 4}, {5, 2}}, 20);
  park.block({0, 0}, 26);
  park.add(
      R"(<MeshRenderer name="water" mesh="sphere" position="0 3.6 0" scale="44 3 44"><material shader="Water" color="#6fd0eee0"/></MeshRenderer>
    <MeshRenderer name="curtain" mesh="sphere" position="0 8.5 0" scale="21 17 21" shadows="false"><material shader="Water" texture="Data/water/streaks" color="#c4efffb0" tiling="4 2"/><UVSea isFountain="true"/></MeshRenderer>
    <Particles name="jet" position="0 21 0" rate="50" lifetime="1.4" speed="22 28" size="1.6 3" angle="16" extent="0.5"
               gravity="4" color="#d9f4ff" colors="#ffffff, #ffffff, #ffffff00"/>)");
  for (int i = 0; i < 4; ++i) {
    const float yaw = 45 + 90 * float(i), a = glm::radians(yaw);
    park.seatForTwo(68.f * Vec2(std::sin(a), std::cos(a)), yaw + 180);
  }
}

void pond(Grounds& park) {
  const Vec2 middle{-190, -150};
  park.disc(middle, 84, kSandEdge, 0.2f);
  park.disc(middle, 80, {0.45f, 0.72f, 0.62f, 1}, 0.24f);
  park.block(middle, 82);
  park.add(
      R"(<MeshRenderer name="pond" mesh="sphere" position="-190 0.3 -150" scale="154 1.4 154" layer="Water" shadows="false"><material shader="Water" color="#62c7e8d0"/><ReflectionCam/></MeshRenderer>)");
  for (const Vec3& leaf : {Vec3(-220, 1.2f, -130), Vec3(-206, 1.2f, -122), Vec3(-168, 1.2f, -184)}) {
    park.shape.paint(kLeaf).ball(leaf, {6, 0.4f, 6}, 12);
    park.shape.paint(kCoral).ball(leaf + Vec3(1.5f, 0.9f, 0), {1.8f, 1.2f, 1.8f}, 8);
  }
  for (int i = 0; i < 16; ++i) {
    const float a = float(i) * 0.393f;
    park.shape.paint(kStone).ball({middle.x + std::sin(a) * 83, 0.8f, middle.y + std::cos(a) * 83},
                                  {6 + 2 * std::sin(a * 5), 2.6f, 5}, 8);
  }
}

void playground(Grounds& park) {
  const Vec2 at{235, -165};
  park.disc(at, 62, kSandEdge, 0.16f);
  park.disc(at, 59, {0.99f, 0.93f, 0.74f, 1}, 0.2f, Cover::Sand);
  auto& it = park.shape;
  it.at({at.x, 0, at.y}, {0, 200, 0});
  for (float x : {-7.f, 7.f})
    for (float z : {-7.f, 7.f}) it.paint(kSun).limb({{x, 0, z, 1}, {x, 44, z, 1}}, 1, 7);
  it.paint(kSky).box({0, 24, 0}, {8.5f, 1, 8.5f}, 0.9f);
  it.paint(kCoral).lathe({{0, 57}, {1.5f, 55}, {13, 44}, {12, 43}, {0, 45}}, 4 * 4);
  it.paint(kCoral).limb(
      {{0, 25, 9, 5.4f}, {0, 20, 18, 5.4f}, {0, 8, 32, 5.4f}, {0, 3.4f, 42, 5.4f}, {0, 3, 50, 5.2f}}, 0.32f,
      12);
  for (float y = 4; y < 24; y += 5)
    it.paint(kWhite).limb({{-5, y, -10 - (24 - y) * 0.25f, 0.7f}, {5, y, -10 - (24 - y) * 0.25f, 0.7f}}, 1,
                          6);
  it.at();
  const Vec2 down{std::sin(glm::radians(200.f)), std::cos(glm::radians(200.f))};
  for (const float way : {0.f, 12.f, 24.f, 36.f, 48.f})
    park.block(at + down * way, way > 0 ? 8 : 16);  // slide
}

// One waits for the carousel and picks apples there, and looks over from afar.
bool hidesThings(Vec2 tree) {
  constexpr float kWide = 46, kFar = 200;
  constexpr Vec2 kStops[]{{98, 226}, {-104, 246}, {-204, 246}};
  return std::ranges::any_of(kStops, [&](Vec2 stop) {
    return std::abs(tree.x - stop.x) < kWide && tree.y > stop.y && tree.y < stop.y + kFar;
  });
}

void greenery(Grounds& park) {
  const auto ring = [&](const std::string& model, float radius, int count, float from, float scale) {
    for (int i = 0; i < count; ++i) {
      const float a = from + 2 * glm::pi<float>() * float(i) / float(count);
      const float way = radius * (1 + 0.05f * std::sin(float(i) * 7.3f));
      const Vec2 at{std::sin(a) * way * 1.16f, std::cos(a) * way};
      if (std::abs(at.x) < 42 || (std::abs(at.y) < 42 && at.x > 0)) continue;  // the gates stay free
      if (at.x < -290 && at.x > -440) continue;                                // and the bus's road
      if (at.x < -180 && at.y > 150) continue;                                 // who gets off there
      if (at.x > 270 && at.y > 0 && at.y < 150) continue;                      // and who comes from the beach
      if (hidesThings(at)) continue;
      if (at.y < 0 && std::abs(std::abs(at.x) - 150) < 44) continue;  // nor on the gates' signs
      park.put(model, at, 9, float(i * 70 % 360), scale * (1 + 0.12f * std::sin(float(i) * 3.1f)));
    }
  };
  ring("tree", 332, 22, 0.1f, 1.1f);
  ring("tree2", 372, 20, 0.24f, 1.25f);
  ring("pine", 418, 26, 0, 1.3f);
  for (const auto& [model, x, z] : {std::tuple("tree2", 125.f, 112.f),
                                    {"tree", 120.f, -100.f},
                                    {"tree2", -75.f, -125.f},
                                    {"tree", -290.f, -40.f},
                                    {"tree2", 258.f, 128.f},
                                    {"tree", 54.f, -292.f},
                                    {"tree2", -150.f, 255.f},
                                    {"blossom", 160.f, 235.f},
                                    {"blossom", -60.f, 265.f},
                                    {"blossom", -255.f, 250.f},
                                    {"blossom", 275.f, 215.f}})
    park.put(model, {x, z}, 9, x);
  for (const auto& [x, z] : {std::pair(30.f, 178.f),
                             {-30.f, 178.f},
                             {28.f, 235.f},
                             {-40.f, 235.f},
                             {-30.f, -130.f},
                             {-36.f, -235.f},
                             {190.f, 50.f},
                             {300.f, -34.f},
                             {108.f, -226.f},
                             {204.f, -236.f},
                             {-204.f, 44.f}})
    park.lamp({x, z});
  const char* const beds[] = {"red", "yellow", "violet"};
  for (int i = 0; i < 54; ++i) {  // a spiral garden inside the western loop
    const float a = float(i) * 0.9f, way = 10 + float(i) * 0.95f;
    park.put(beds[i / 3 % 3], Vec2(-156, 112) + Vec2(std::sin(a), std::cos(a)) * way, 0, float(i * 50));
  }
  park.block({-156, 112}, 52);
  for (int i = 2; i < 26; ++i) {
    const float x = -330 + float(i) * 26.5f;
    if (std::abs(x) < 44) continue;
    if (std::abs(std::abs(x) - 150) > 34) park.put("bush", {x, -306}, 14, float(i * 40));
    park.put("bush", {x, 308}, 14, float(i * 70));
  }
}

void picnic(Grounds& park) {
  auto& it = park.shape;
  for (const auto& [x, z, color] : {std::tuple(215.f, 165.f, kCoral), {255.f, 195.f, kSky}}) {
    it.at({x, 0, z}, {0, x, 0}).paint(color).box({0, 0.4f, 0}, {15, 0.3f, 12}, 0.2f);
    it.paint(kWhite).box({0, 0.55f, 0}, {15.2f, 0.25f, 2}, 0.2f).box({0, 0.55f, 0}, {2, 0.25f, 12.2f}, 0.2f);
    it.paint(kWood).box({8, 3.4f, -5}, {3.6f, 2.6f, 2.8f}, 1).paint(kSun).ball({-7, 1.6f, 4}, Vec3(1.4f), 8);
  }
  it.at();
}

Bytes makePark() {
  Grounds park(maps::kPark, {752, 624});
  park.hasDays = true;
  park.addTall("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62));
  park.addTall("tree2", things::tree({0.52f, 0.77f, 0.36f, 1}, 74));
  park.addTall("blossom", things::tree({1, 0.72f, 0.8f, 1}, 56));
  park.addTall("pine", things::pine({0.3f, 0.6f, 0.45f, 1}));
  park.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  park.addModel("bench", things::bench(kWood));
  park.addTall("lamp", things::lamp());
  park.addModel("red", things::flowers(kCoral));
  park.addModel("yellow", things::flowers({1, 0.95f, 0.85f, 1}));
  park.addModel("violet", things::flowers(kLilac));
  park.addModel("cityGate", things::gate(kSky));
  park.addModel("beachGate", things::gate(kSun));
  park.addModel("arenaGate", things::gate(kMint));
  park.addModel("weddingGate", things::gate({1, 0.72f, 0.8f, 1}));
  paths(park);
  fountain(park);
  pond(park);
  playground(park);
  picnic(park);
  greenery(park);
  park.gate("cityGate", "mapsv11", {0, -286}, 0, "🏬");
  park.gate("beachGate", "beach", {340, -10}, 315, "🏖️");
  park.put("arenaGate", {150, -284}, 0);
  park.portal("petArena", {150, -284}, 0, {0, 34}, "🐾");
  park.put("weddingGate", {-150, -284}, 0);
  park.portal("wedding1", {-150, -284}, 0, {0, 34}, "💒");
  for (const float x : {-150.f, 150.f}) park.light({x, -250}, 100, {1, 0.74f, 0.4f, 1});
  park.busStop({-316, 100}, 0);
  park.zoneSign({-184, 52}, 0);
  park.seatForTwo({-98, -24}, 12);
  park.seatForTwo({-136, -8}, 0);
  return park.write();
}

const Adds park([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap13.bytes", makePark); });

}  // namespace
}  // namespace content
