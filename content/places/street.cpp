// A street of the city: shops on both sides, a road that can be driven on, trees and places to sit.
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kPavement{0.93f, 0.89f, 0.84f, 1}, kKerb{0.8f, 0.76f, 0.74f, 1}, kAsphalt{0.5f, 0.52f, 0.62f, 1};

void ground(Grounds& street) {
  street.disc({0, 0}, 1400, {0.6f, 0.82f, 0.52f, 1}, 0);
  street.path({{-700, 0}, {700, 0}}, 340, kPavement, 0.1f);
  street.path({{-700, 40}, {700, 40}}, 92, kKerb, 0.2f);
  street.path({{-700, 40}, {700, 40}}, 86, kAsphalt, 0.24f);
  for (float x = -680; x < 680; x += 40) street.path({{x, 40}, {x + 20, 40}}, 2.6f, kWhite, 0.3f);
  for (float z = 6; z <= 74; z += 11.4f) street.path({{-16, z}, {16, z}}, 6, kWhite, 0.32f);
  street.road({-380, -2}, {380, 82});
}

// Into the houses, by their order.
struct Door {
  const char* name = nullptr;
  const char* sign = "";
  int shop = -1;
};
constexpr Door kDoors[8]{
    {}, {"shop", "🚗", 10}, {"shop", "🐾", 7}, {"shop", "👕", 1}, {"shop", "🍼", 9}, {"cafe", "☕"}};

void houses(Grounds& street) {
  const things::House all[] = {{84, 92, {1, 0.86f, 0.72f, 1}, kCoral, 0},
                               {74, 118, {0.75f, 0.88f, 0.97f, 1}, kSky, 1},
                               {88, 86, {0.8f, 0.94f, 0.84f, 1}, kMint, 2},
                               {78, 122, {0.98f, 0.8f, 0.85f, 1}, {0.93f, 0.5f, 0.66f, 1}, 0},
                               {82, 96, {1, 0.93f, 0.7f, 1}, kSun, 2},
                               {76, 114, {0.87f, 0.82f, 0.98f, 1}, kLilac, 1}};
  street.blockBox({-380, -240}, {380, -118});  // behind them, and behind the bushes on the other side
  street.blockBox({-380, 104}, {380, 240});
  float x = -290;  // where the bus's road ends
  for (int i = 0; i < 8; ++i) {
    const things::House& each = all[i % 6];
    const std::string name = "house" + std::to_string(i % 6);
    if (i < 6) street.addModel(name, things::house(each));
    if (x + each.wide > -30 && x < 30) x = 34;  // the gate to the park
    street.put(name, {x + each.wide / 2, -150}, 0);
    street.blockBox({x - 2, -180}, {x + each.wide + 2, -116});
    if (kDoors[i].name)
      street.door(kDoors[i].name, {x + each.wide * things::kDoorAt, -122}, 0, kDoors[i].sign, kDoors[i].shop);
    x += each.wide + 3;
  }
}

void pavement(Grounds& street) {
  for (const float x : {-145.f, -58.f, 94.f, 176.f, 262.f})
    street.put("tree", {x, -104}, 7, x);  // between the doors
  for (const float x : {-213.f, -76.f, 30.f, 112.f, 196.f, 240.f, 320.f}) street.lamp({x, -106});
  for (float x = -222; x <= 330; x += 72)
    for (const float at : {-9.f, 0.f, 9.f}) street.put("bush", {x + at, 112}, 7, x + at * 9);
  for (const float x : {-222.f, -78.f, 138.f, 282.f}) {
    street.put("bench", {x, -28}, 0, 180);
    street.blockBox({x - 13, -34}, {x + 13, -20});
    for (const float place : {-6.2f, 6.2f}) street.seat({x + place, -28.8f}, 180);
  }
  for (const Vec3& tree : {Vec3(-26, -196, 1.3f), Vec3(30, -214, 1.5f), Vec3(-426, -70, 1.2f),
                           Vec3(-452, -150, 1.5f), Vec3(-436, -236, 1.6f), Vec3(-420, 20, 1.1f)})
    street.put("tree", {tree.x, tree.y}, 0, tree.x, tree.z);  // the park, and what lies beyond the bus's road
  for (float z = -190; z < 60; z += 31) street.put("bush", {-412, z}, 0, z * 9);
  auto& it = street.shape;  // a café's tables
  for (const float x : {-222.f, 196.f, 228.f}) {
    it.at({x, 0, -86})
        .paint(kWhite)
        .lathe({{0, 13}, {7.4f, 13}, {7.4f, 12}, {1, 11.4f}, {0.9f, 2}, {4.4f, 0.6f}, {4.4f, 0}}, 16);
    it.paint(kDark).limb({{0, 12, 0, 0.6f}, {0, 42, 0, 0.6f}}, 1, 6);
    it.paint(x < 0 ? kCoral : kMint).lathe({{0, 47}, {2, 46}, {17, 38}, {16.4f, 37.4f}, {0, 44}}, 10);
    street.block({x, -86}, 8);
  }
  it.at();
}

// --- What moves by itself

MeshPtr car() {
  Sculptor it;
  it.paint(kCoral).box({0, 7, 0}, {10, 4, 22}, 3.6f).box({0, 12, -3}, {8.4f, 4, 11}, 3.4f);
  it.paint({0.75f, 0.92f, 1, 1})
      .box({0, 12.6f, -3}, {8.6f, 2.6f, 9}, 2.4f)
      .box({0, 12.4f, -3}, {6.6f, 2.4f, 11.2f}, 2.2f);
  it.paint(kWhite).box({0, 5, 0}, {10.2f, 1, 22.4f}, 0.9f);
  for (const float x : {-10.f, 10.f})
    for (const float z : {-13.f, 13.f})
      it.paint(kDark)
          .ball({x, 4.4f, z}, {2, 4.6f, 4.6f}, 14)
          .paint(kWhite)
          .ball({x * 1.13f, 4.4f, z}, {1, 2.2f, 2.2f}, 10);
  for (const float x : {-6.f, 6.f}) it.paint(shining(kSun)).ball({x, 7.6f, 21.4f}, {1.8f, 1.8f, 1}, 10);
  return it.finish();
}

// The new car before its shop, the sign in a window, and a star over the way to the hall.
void attractions(Grounds& street) {
  constexpr Vec2 kTable{-150, -76};
  street.shape.at({kTable.x, 0, kTable.y})
      .paint(kWhite)
      .lathe({{0, 2.4f}, {25, 2.4f}, {26, 1.6f}, {26, 0}}, 40);
  street.shape.paint(kSun).lathe({{25.4f, 2.6f}, {26.2f, 2}, {25.4f, 1.4f}}, 40).at();
  street.block(kTable, 27);
  street.addModel("car", car());
  street.add(
      R"(<Model file="car" node="mesh" material="look" name="newCar" position="-150 2.4 -76" rotation="0 40 0"><RotateCar/></Model>
    <MeshRenderer name="open" mesh="quad" position="76 27 -118" rotation="0 180 0" scale="22 11 1" shadows="false">
      <material shader="Mirel/AlphaNoLight" texture="map/signs/open" tiling="0.5 0.5"/><UVscript TypeOffset="1" timeChangeOffset="0.6"/></MeshRenderer>
    <MeshRenderer name="star" mesh="quad" position="86 74 139" rotation="0 180 0" scale="22 22 1" shadows="false">
      <material shader="Hologram" texture="map/signs/star" color="#2f9fff"><set name="_GlowIntensity" number="1.2"/></material><GlitchControl/></MeshRenderer>)"
      "\n");
}

Bytes makeStreet() {
  Grounds street(11, {285.2831f, -300.2388f}, {760, 480});
  street.hasDays = true;
  street.addTall("tree", things::tree({0.5f, 0.76f, 0.42f, 1}, 54));
  street.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  street.addTall("lamp", things::lamp());
  street.addModel("bench", things::bench(kWood));
  street.addModel("parkGate", things::gate(kLeaf));
  street.addModel("beachGate", things::gate(kSun));
  ground(street);
  houses(street);
  pavement(street);
  attractions(street);
  street.gate("parkGate", "pathPark", {0, -122}, 0, "🌳");
  street.gate("beachGate", "beach", {350, -66}, 315, "🏖️");
  street.addModel("squareGate", things::gate(kLilac));
  street.put("squareGate", {230, 140}, 0);
  street.portal("giaiTri", {230, 140}, 0, {0, -34}, "🏮");
  street.addModel("homesGate", things::gate(kMint));
  street.put("homesGate", {-130, 140}, 0);
  street.portal("mapsv505", {-130, 140}, 0, {0, -34}, "🏡");
  street.addModel("hallGate", things::gate(kCoral));
  street.put("hallGate", {86, 140}, 0);
  street.portal("mapHall", {86, 140}, 0, {0, -34}, "🌟");
  street.busStop({-318, -30}, 0);
  street.zoneSign({-196, -64}, 0);
  return street.write();
}

const Adds street([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap11.bytes", makeStreet); });

}  // namespace
}  // namespace content
