// All places in miniature, on an island: whoever taps one goes there.

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Builds one map as bytes: makeOverview() adds the models, lets island() lay sea, land, paths and
// woods, then calls one function for each place. Such a function lays flat discs or paths, puts
// scaled-down models on them and ends with target(), which adds what can be tapped. Positions are
// offsets from kMiddle: put() and target() add it, but whatever goes straight to the map or its
// shared shape must add it itself. Flat layers differ by small steps in height, so that the upper
// one shows where they overlap.
constexpr Vec2 kMiddle{-368, 304};  // in the client's first view
constexpr float kScale = 0.26f;
const Color kSand{0.96f, 0.88f, 0.72f, 1};

// The stem tapers from y -11 down to its tip at -23, below the origin by which target() hangs the
// marker. The sign's half turn here cancels the 180 degrees in the rotation that target() writes,
// leaving only the tilt.
MeshPtr marker(Emblem sign) {
  const Color color{0.43f, 0.3f, 0.95f, 1};
  Sculptor it;
  it.paint(color).limb({{0, -11, 1, 6}, {0, -23, 1, 0.5f}}, 0.25f, 10);
  it.paint(shining(Color(1))).at(Vec3(0), {0, 180, 0}, Vec3(15.4f)).add(*roundSign(sign, color));
  return it.finish();
}

// What is tapped has the name that the client knows the place by. A marker hangs above it, looks at the
// viewer and counts, too.
void target(Grounds& map, const std::string& name, Vec2 at, float radius, Emblem sign, float high) {
  const Vec2 place = kMiddle + at;
  // A greater at.y is nearer to the viewer and gets a smaller marker: the city's at -48 has a size
  // of 0.96, the town houses' at 98 one of 0.51. At about 261 it would reach zero.
  const float size = 0.81f - 0.0031f * at.y;  // on the screen all are alike, near by and far away
  // This box belongs to the place, not to the marker object, so the marker's scale does not reach
  // it and width and height are multiplied by size here. The arguments fill the braces in order.
  const std::string sight = xml(
      R"(<BoxCollider center="0 {} 0" size="{} 16"/><Object name="marker" position="0 {} 0" rotation="50 180 0" scale="{}"><Model file="{}Marker" node="mesh" name="plate"/><WorldText name="name" position="0 -31 -2.4" size="10" bold="true" color="#ffffff" outline="0.7" outlineColor="#4a3f99"/></Object>)",
      high - 4, Vec2(35, 45) * size, high, size, name);
  // The ground box is a square with sides of twice the radius, from y -1 to 29, so its corners
  // reach beyond the round ground.
  map.add(xml(
      R"(<Object name="{}" layer="Ground" position="{} 0 {}"><BoxCollider center="0 14 0" size="{} 30 {}"/>{}</Object>
)",
      name, place.x, place.y, radius * 2, radius * 2, sight));
  // The name has to match the Model file written into the marker above.
  map.addModel(name + "Marker", marker(sign));
}

void put(Grounds& map, const std::string& model, Vec2 at, float yaw = 0, float scale = 1) {
  map.put(model, kMiddle + at, 0, yaw, kScale * scale);
}

// Lays the trees in a spiral: 2.4 radians a step keeps neighbours apart, and the square root
// spreads them evenly instead of crowding the middle. The first stands at the middle itself, and x
// is stretched by half, so the wood is wider than deep.
void wood(Grounds& map, Vec2 at, int count, float wide) {
  for (int i = 0; i < count; ++i) {
    const float a = float(i) * 2.4f, way = wide * std::sqrt(float(i) / float(count));
    put(map, i % 3 ? "pine" : "tree", at + Vec2(std::sin(a) * 1.5f, std::cos(a)) * way, float(i * 40),
        0.8f + 0.1f * float(i % 4));
  }
}

// Each disc is smaller and higher than the one before, from the sea at -2 to the lawn at 0, so
// every one shows as a ring around the next.
void island(Grounds& map) {
  map.disc(kMiddle, 1600, {0.36f, 0.74f, 0.93f, 1}, -2);
  map.disc(kMiddle, 228, {0.5f, 0.84f, 0.95f, 1}, -1.8f);
  map.disc(kMiddle, 214, {0.68f, 0.92f, 0.96f, 1}, -1.6f);
  map.disc(kMiddle, 202, {0.99f, 0.92f, 0.74f, 1}, -0.4f);
  map.disc(kMiddle, 186, {0.6f, 0.83f, 0.48f, 1}, 0);
  for (const Vec3& meadow : {Vec3(-60, -110, 44), Vec3(-150, 60, 40), Vec3(20, 20, 34), Vec3(10, 140, 36)})
    map.disc(kMiddle + Vec2(meadow), meadow.z, {0.66f, 0.87f, 0.52f, 1}, 0.06f);
  // The 6 added to both coordinates halfway gives each path a slight bend: the one to (-88, -10)
  // passes (-38, 1) instead of (-44, -5).
  for (const Vec2& to : {Vec2(-88, -10), Vec2(58, -54), Vec2(86, 44), Vec2(-30, 84), Vec2(42, 92)})
    map.path({kMiddle, kMiddle + to * 0.5f + Vec2(6, 6), kMiddle + to}, 11, kSand, 0.2f);
  map.disc(kMiddle, 14, kSand, 0.25f);
  wood(map, {-8, -122}, 16, 26);
  wood(map, {-150, 18}, 9, 15);
  wood(map, {104, 118}, 6, 11);
  wood(map, {140, -30}, 8, 13);
  auto& it = map.shape;
  // A hill is x, z, the radius of its foot and its height. The snow starts a little wider and
  // lower than the rock ends, which leaves no gap: for the first hill radius 10.8 at height 21.96
  // against 10.5 at 22.32.
  for (const Vec4& hill : {Vec4(-70, -118, 30, 36), Vec4(-94, -108, 22, 24), Vec4(-46, -126, 22, 22)}) {
    it.at({kMiddle.x + hill.x, 0, kMiddle.y + hill.y});
    it.paint({0.56f, 0.66f, 0.62f, 1})
        .lathe({{hill.z * 0.35f, hill.w * 0.62f}, {hill.z * 0.7f, hill.w * 0.3f}, {hill.z, 0}}, 9);
    it.paint(kWhite).lathe({{0, hill.w}, {hill.z * 0.2f, hill.w * 0.86f}, {hill.z * 0.36f, hill.w * 0.61f}},
                           9);
  }
  // All three lie farther out than the 228 of the widest ring, on the open sea. The second
  // coordinate serves as the yaw, too.
  for (const Vec2& boat : {Vec2(226, 40), Vec2(-232, -40), Vec2(120, -212)}) {
    it.at({kMiddle.x + boat.x, -1, kMiddle.y + boat.y}, {0, boat.y, 0});
    it.paint(kCoral).ball({0, 1, 0}, {7, 2.4f, 2.6f}, 8).paint(kWhite);
    it.limb({{1, 17, 0, 0.4f}, {2.6f, 9, 0, 3}, {3.4f, 5, 0, 4}}, 0.1f, 6);
  }
  // Puts the shared shape back to the map's origin; square() paints its lanterns in map
  // coordinates and relies on that.
  it.at();
}

void park(Grounds& map) {
  const Vec2 at{-95, -12};
  map.disc(kMiddle + at, 46, {0.68f, 0.88f, 0.54f, 1}, 0.15f);
  map.disc(kMiddle + at + Vec2(10, 14), 15, kSand, 0.28f);
  map.disc(kMiddle + at + Vec2(10, 14), 13, {0.5f, 0.83f, 0.95f, 1}, 0.3f);
  // Eleven steps of 0.571 radians make one full turn, so the trees close a circle.
  for (int i = 0; i < 11; ++i) {
    const float a = float(i) * 0.571f;
    put(map, i % 3 ? "tree" : "blossom", at + Vec2(std::sin(a), std::cos(a)) * 38.f, float(i * 40), 1.1f);
  }
  put(map, "parkGate", at + Vec2(34, 4), 90, 1.1f);
  map.light(kMiddle + at, 60, {1, 0.74f, 0.4f, 1});
  target(map, "fark", at + Vec2(0, -8), 44, Emblem::Tree, 32);
}

void city(Grounds& map) {
  const Vec2 at{64, -66};
  map.disc(kMiddle + at, 52, {0.93f, 0.89f, 0.84f, 1}, 0.15f);
  map.path({kMiddle + at + Vec2(-50, 10), kMiddle + at + Vec2(50, 10)}, 12, {0.5f, 0.52f, 0.62f, 1}, 0.3f);
  for (int i = 0; i < 4; ++i) put(map, "house" + std::to_string(i), at + Vec2(-36 + float(i) * 23, -10), 0);
  // The front row stands about where the back row has its gaps, and counts its models backwards,
  // so no house hides another of its own kind.
  for (int i = 0; i < 3; ++i)
    put(map, "house" + std::to_string(3 - i), at + Vec2(-24 + float(i) * 24, 28), 0);
  map.light(kMiddle + at + Vec2(0, 10), 80, {1, 0.74f, 0.4f, 1});
  target(map, "mainStreet", at + Vec2(0, 18), 46, Emblem::Shops, 56);  // over the roofs
}

// One goes out there in the evening.
void square(Grounds& map) {
  // The discs cover the sand in the island's middle completely: that reaches 15.2 + 14 = 29.2 from
  // here, less than 30.
  const Vec2 at{6, 14};
  map.disc(kMiddle + at, 30, {0.7f, 0.6f, 0.76f, 1}, 0.28f);
  map.disc(kMiddle + at, 28, {0.86f, 0.78f, 0.86f, 1}, 0.3f);
  put(map, "house3", at + Vec2(-11, -12), 0, 0.8f);
  put(map, "house0", at + Vec2(11, -12), 0, 0.8f);
  const Color colors[] = {kSun, kCoral, kMint, kSky};
  for (int i = 0; i < 12; ++i) {
    const float a = float(i) * 0.5236f;
    map.shape.paint(colors[i % 4])
        .ball({kMiddle.x + at.x + std::sin(a) * 27, 7, kMiddle.y + at.y + std::cos(a) * 27}, Vec3(1.8f), 8);
  }
  map.light(kMiddle + at, 55, {1, 0.74f, 0.4f, 1});
  target(map, "cafe", at, 26, Emblem::Lantern, 36);
}

void beach(Grounds& map) {
  const Vec2 at{96, 48};
  // The colours are those of the island's own shore rings, so the bay runs into the water around
  // it. Each disc lies 0.02 above the last.
  map.disc(kMiddle + at + Vec2(40, 8), 62, {0.99f, 0.92f, 0.74f, 1}, 0.1f);
  map.disc(kMiddle + at + Vec2(70, 14), 44, {0.68f, 0.92f, 0.96f, 1}, 0.12f);
  map.disc(kMiddle + at + Vec2(78, 16), 44, {0.5f, 0.84f, 0.95f, 1}, 0.14f);
  auto& it = map.shape;
  put(map, "red", at + Vec2(-14, 12), 0, 1.35f);
  put(map, "blue", at + Vec2(6, 26), 20, 1.35f);
  it.at({kMiddle.x + at.x + 20, 0, kMiddle.y + at.y - 44});  // a lighthouse
  it.paint(kWhite).lathe({{3, 30}, {3.6f, 20}, {4.2f, 10}, {5, 0}}, 12);
  // The coral band is about 0.15 wider than the tower at the same height, or the white would show
  // through.
  it.paint(kCoral).lathe({{3.5f, 24}, {4, 16}}, 12).lathe({{0, 39}, {4, 35}, {3.4f, 34.6f}}, 12);
  it.paint({1, 0.92f, 0.6f, 1}).lathe({{2.6f, 35}, {2.6f, 30}}, 10).at();
  target(map, "mapsv21", at, 38, Emblem::Parasol, 32);
}

void home(Grounds& map) {
  const Vec2 at{-34, 88};
  map.disc(kMiddle + at, 30, {0.72f, 0.9f, 0.58f, 1}, 0.15f);
  put(map, "cottage", at, 0, 1.5f);
  for (float x : {-24.f, 24.f}) put(map, "blossom", at + Vec2(x, 2), x, 0.8f);
  map.light(kMiddle + at, 50, {1, 0.74f, 0.4f, 1});
  target(map, "house", at, 28, Emblem::House, 46);
}

// Where players own town houses.
void townHouses(Grounds& map) {
  const Vec2 at{46, 104};
  map.disc(kMiddle + at, 32, {0.72f, 0.9f, 0.58f, 1}, 0.15f);
  map.path({kMiddle + at + Vec2(-30, 10), kMiddle + at + Vec2(0, 4), kMiddle + at + Vec2(30, 10)}, 9, kSand,
           0.28f);
  for (int i = 0; i < 3; ++i) {
    // Runs over -1, 0 and 1: the outer houses stand 5 further forward and are turned 16 degrees
    // towards the middle one.
    const float side = float(i) - 1;
    put(map, "townHouse" + std::to_string(i), at + Vec2(side * 21, -12 + std::abs(side) * 5), side * -16,
        0.95f);
    put(map, "blossom", at + Vec2(side * 17, 20), side * 40, 0.55f);
  }
  map.light(kMiddle + at, 60, {1, 0.74f, 0.4f, 1});
  target(map, "mapsv505", at + Vec2(-9, -6), 26, Emblem::Houses, 54);
}

// A small island with the lawn of the doll's game.
void dollIsland(Grounds& map) {
  const Vec2 at{-122, 74};
  map.disc(kMiddle + at, 34, {0.99f, 0.92f, 0.74f, 1}, 0.1f);
  // Six stripes, each 8 deep, meet end to end and make a lawn of 48 by 26 in two greens.
  for (int i = 0; i < 6; ++i) {
    const float z = at.y - 24 + float(i) * 8;
    map.path({kMiddle + Vec2(at.x, z), kMiddle + Vec2(at.x, z + 8)}, 26,
             i % 2 ? Color{0.52f, 0.8f, 0.45f, 1} : Color{0.62f, 0.88f, 0.52f, 1}, 0.2f);
  }
  for (const float side : {-19.f, 19.f})
    for (const float z : {-16.f, 4.f}) put(map, "blossom", at + Vec2(side, z), z * 9, 0.6f);
  target(map, "mapsv506", at + Vec2(0, -6), 28, Emblem::Doll, 30);
}

Bytes makeOverview() {
  Grounds map(maps::kOverview, {1600, 1200});
  map.hasFloor = false;
  map.hasDays = map.areDaysShort = true;
  map.center = kMiddle;
  map.scale = 0.6f;  // all of it fits the first view
  map.addModel("tree", things::tree({0.46f, 0.74f, 0.4f, 1}, 62));
  map.addModel("blossom", things::tree({1, 0.72f, 0.8f, 1}, 56));
  map.addModel("pine", things::pine({0.3f, 0.6f, 0.45f, 1}));
  map.addModel("red", things::parasol(kCoral));
  map.addModel("blue", things::parasol(kSky));
  map.addModel("parkGate", things::gate(kLeaf));
  map.addModel("house0", things::house({84, 92, {1, 0.86f, 0.72f, 1}, kCoral, 0}));
  map.addModel("house1", things::house({74, 118, {0.75f, 0.88f, 0.97f, 1}, kSky, 1}));
  map.addModel("house2", things::house({82, 96, {1, 0.93f, 0.7f, 1}, kSun, 2}));
  map.addModel("house3", things::house({78, 122, {0.98f, 0.8f, 0.85f, 1}, {0.93f, 0.5f, 0.66f, 1}, 0}));
  map.addModel("cottage", things::cottage());
  map.addModel("townHouse0", things::townHouse({76, 64, {1, 0.82f, 0.68f, 1}, kCoral, 0}));
  map.addModel("townHouse1", things::townHouse({76, 64, {0.72f, 0.87f, 0.98f, 1}, kSky, 1}));
  map.addModel("townHouse2", things::townHouse({76, 64, {1, 0.92f, 0.66f, 1}, kMint, 2}));
  island(map);
  park(map);
  city(map);
  square(map);
  beach(map);
  home(map);
  townHouses(map);
  dollIsland(map);
  return map.write();
}

// Built when the program starts; makeOverview is only handed over here, not called.
const Adds overview([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap15.bytes", makeOverview); });

}  // namespace
}  // namespace content
