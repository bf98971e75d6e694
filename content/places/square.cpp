// The square where one goes out in the evening: lanterns, a hall to dance in, an arena, and the way to the
// races.
#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kPaving{0.86f, 0.78f, 0.86f, 1}, kEdge{0.7f, 0.6f, 0.76f, 1}, kInlay{0.97f, 0.85f, 0.72f, 1},
    kInside{0.97f, 0.91f, 0.9f, 1}, kGlow{1, 0.93f, 0.66f, 1};

void ground(Grounds& square) {
  square.disc({0, 0}, 1400, {0.5f, 0.72f, 0.5f, 1}, 0, Cover::Lawn);
  square.path({{-700, 60}, {700, 60}}, 150, kEdge, 0.08f);
  square.path({{-700, 60}, {700, 60}}, 142, kPaving, 0.1f, Cover::Slabs);
  square.disc({20, 0}, 236, kEdge, 0.12f);
  square.disc({20, 0}, 230, kPaving, 0.14f, Cover::Slabs);
  square.disc({20, 20}, 166, kEdge, 0.16f);
  square.disc({20, 20}, 163, kInside, 0.18f);
  for (int i = 0; i < 30; ++i) {  // joints between its stones
    const float a = float(i) * 0.2094f;
    const Vec2 out{std::sin(a), std::cos(a)};
    square.path({Vec2(20) + out * 90.f, Vec2(20) + out * 163.f}, 1.6f, kPaving, 0.2f);
  }
  square.disc({20, 20}, 92, kEdge, 0.22f);
  square.disc({20, 20}, 88, kInlay, 0.24f);
  const std::vector<Vec2> toThePits[]{{{274, -112}, {200, 0}}, {{317, -63}, {238, 56}}};
  for (const auto& way : toThePits) square.path(way, 74, kEdge, 0.08f);
  for (const auto& way : toThePits) square.path(way, 66, kPaving, 0.1f, Cover::Slabs);
  for (int i = 0; i < 12; ++i) {  // the rays of a star
    const float a = float(i) * 0.5236f;
    const Vec2 out{std::sin(a), std::cos(a)}, middle{20, 20};
    square.path({middle + out * 30.f, middle + out * 84.f}, 9, i % 2 ? kLilac : kCoral, 0.28f);
  }
  square.disc({20, 20}, 26, kWhite, 0.32f);
}

// A flower of stones, where one comes from the street.
void rosette(Grounds& square, Vec2 middle) {
  square.disc(middle, 54, kEdge, 0.16f);
  square.disc(middle, 51, kInside, 0.18f);
  for (int i = 0; i < 8; ++i) {
    const float a = float(i) * 0.7854f;
    const Vec2 out{std::sin(a), std::cos(a)};
    square.disc(middle + out * 32.f, 12, i % 2 ? kLilac : kInlay, 0.22f);
  }
  square.disc(middle, 25, kInside, 0.24f);
  square.disc(middle, 21, kInlay, 0.26f);
}

MeshPtr flowerCart() {
  Sculptor it;
  it.paint(kWood).box({0, 11, 0}, {19, 4, 9}, 1);
  for (const float x : {-12.f, 12.f})
    it.paint(kDarkWood)
        .ball({x, 5.4f, 9.6f}, {5.6f, 5.6f, 1}, 12)
        .paint(kSun)
        .ball({x, 5.4f, 10.4f}, Vec3(1.6f), 6);
  for (const float x : {-18.f, 18.f}) it.paint(kWhite).limb({{x, 12, -7, 0.8f}, {x, 42, -7, 0.8f}}, 1, 6);
  for (int i = 0; i < 7; ++i)
    it.paint(i % 2 ? kWhite : kCoral)
        .at({-18 + 6 * float(i), 42, 1}, {18, 0, 0})
        .box(Vec3(0), {3, 0.7f, 12}, 0.6f, 1);
  it.at();
  const Color blossoms[]{kCoral, kSun, kLilac, kWhite};
  for (int i = 0; i < 18; ++i) {
    const float x = -15.5f + 6.2f * float(i % 6), z = -5 + 5 * float(i / 6);
    it.paint(kLeaf).ball({x, 16, z}, {3.4f, 3, 2.8f}, 6);
    it.paint(blossoms[(i + i / 6) % 4])
        .ball({x, 19.6f + std::sin(float(i) * 2), z + 1}, {2.6f, 2.2f, 2.6f}, 7);
  }
  for (int i = 0; i < 5; ++i) it.paint(shining(kGlow)).ball({-16 + 8 * float(i), 36.5f, 12}, Vec3(1.5f), 6);
  return it.finish();
}

// Its front looks along +z.
MeshPtr hall(Color wall, Color trim, bool isDome) {
  Sculptor it;
  it.paint(wall).box({0, 38, -40}, {62, 38, 34}, 6);
  it.paint(trim).box({0, 78, -40}, {67, 4, 39}, 3);
  if (isDome)
    it.paint(kSky).lathe({{0, 126}, {20, 122}, {42, 106}, {52, 82}, {52, 80}}, 28);
  else
    for (const float x : {-42.f, 0.f, 42.f})
      it.paint(x == 0 ? kSun : kCoral).ball({x, 92, -24}, {15, 13, 12}, 14);
  it.paint(kDark).box({0, 22, -5}, {17, 22, 1.4f}, 1);
  it.paint(shining(kGlow)).box({0, 21, -4}, {14, 19, 1.4f}, 1);
  for (const float x : {-44.f, 44.f}) {
    it.paint(shining(kGlow)).box({x, 40, -5.6f}, {10, 16, 1}, 1);
    it.paint(trim).limb({{x * 0.62f, 0, 2, 3.6f}, {x * 0.62f, 74, 2, 3.2f}}, 1, 10);
  }
  return it.finish();
}

MeshPtr tyres() {
  Sculptor it;
  for (int i = 0; i < 6; ++i)
    it.at({0, 9 * float(i), 0})
        .paint(i % 2 ? kCoral : kDark)
        .lathe({{0, 8.6f}, {7, 9}, {10, 5}, {7, 0}, {0, 0.4f}}, 16);
  it.at().paint(kSun).ball({0, 59, 0}, Vec3(6), 12);
  return it.finish();
}

// A garage, with the flag of the finish around its roof.
MeshPtr pits() {
  Sculptor it;
  it.paint(kWhite).box({0, 34, -44}, {58, 34, 34}, 5);
  it.paint(kCoral).at({0, 66, -44}, Vec3(0), {1, 0.5f, 0.62f}).ball(Vec3(0), {60, 60, 60}, 28).at();
  for (int i = 0; i < 22; ++i)
    for (int row = 0; row < 2; ++row)
      it.paint((i + row) % 2 ? kDark : kWhite)
          .box({-57.8f + 5.5f * float(i), 62 + 5.5f * float(row), -8}, {2.75f, 2.75f, 3}, 0.2f, 1);
  it.paint(kDark).box({0, 23, -10.4f}, {27, 23, 1.4f}, 1);
  it.paint(shining(kGlow)).box({0, 22, -9.6f}, {24, 20, 1.4f}, 1);
  return it.finish();
}

MeshPtr lantern(Color color) {
  Sculptor it;
  it.paint(kDark).limb({{0, 0, 0, 1.6f}, {0, 52, 0, 1}, {6, 60, 0, 0.9f}, {13, 58, 0, 0.8f}}, 1, 8);
  it.paint(shining(color)).ball({14, 48, 0}, {6.4f, 7.6f, 6.4f}, 14);
  it.paint(kSun).lathe({{0, 57}, {3, 56}, {3, 55}, {0, 55}}, 10).at({14, 0, 0});
  return it.finish();
}

// Lights in front of the halls, above everybody's heads.
void garland(Grounds& square) {
  constexpr float kLeft = -160, kRight = 200, kLine = -104, kHigh = 96;
  const Color colors[] = {kGlow, kCoral, kSky, kMint};
  auto& it = square.shape;
  for (const float x : {kLeft, 25.f, kRight}) {
    it.paint(kDarkWood).limb({{x, 0, kLine, 2}, {x, kHigh, kLine, 1.4f}}, 1, 8);
    square.block({x, kLine}, 4);
  }
  for (int i = 1; i < 30; ++i) {
    const float way = float(i) / 30;
    square.paint.paint(shining(colors[i % 4]))
        .ball({kLeft + (kRight - kLeft) * way, kHigh - 14 * std::abs(std::sin(way * 6.283f)), kLine},
              Vec3(2.2f), 8);
  }
}

Bytes makeSquare() {
  Grounds square(maps::kSquare, {720, 480});
  square.hasDays = true;
  square.addTall("tree", things::tree({0.42f, 0.64f, 0.5f, 1}, 58));
  square.addTall("blossom", things::tree({0.95f, 0.62f, 0.8f, 1}, 52));
  square.addModel("bush", things::bush({0.4f, 0.64f, 0.45f, 1}, kCoral));
  square.addModel("bench", things::bench(kDarkWood));
  square.addTall("red", lantern(kCoral));
  square.addTall("yellow", lantern(kGlow));
  square.addModel("danceHall", hall({0.62f, 0.5f, 0.9f, 1}, kSun, false));
  square.addModel("arenaHall", hall({0.98f, 0.72f, 0.62f, 1}, kWhite, true));
  ground(square);
  garland(square);

  square.put("danceHall", {-70, -150}, 0);
  square.put("arenaHall", {120, -150}, 0);
  for (const float x : {-70.f, 120.f})  // lights below their roofs, which leave no spots on the walls
    for (int i = 0; i < 17; ++i)
      square.paint.paint(shining(i % 2 ? kGlow : kWhite))
          .ball({x - 64 + 8 * float(i), 71, -149}, Vec3(2.2f), 8);
  square.blockBox({-140, -230}, {190, -146});
  square.addModel("danceGate", things::gate(kLilac));
  square.gate("danceGate", "dance", {-70, -128}, 0, "💃");
  square.addModel("arenaGate", things::gate(kCoral));
  square.gate("arenaGate", "arena", {120, -128}, 0, "🏆");
  constexpr Vec2 kPits{274, -112};
  constexpr float kPitsYaw = 328;
  square.addTall("pits", pits());
  square.put("pits", kPits, 0, kPitsYaw);
  square.addTall("tyres", tyres());
  for (const float side : {-46.f, 46.f}) {
    const float a = glm::radians(kPitsYaw);
    square.put("tyres", kPits + side * Vec2(std::cos(a), -std::sin(a)), 0);
  }
  for (const Vec2& at : {Vec2(262, -152), Vec2(300, -130), Vec2(324, -112), Vec2(282, -168)})
    square.block(at, 34);
  square.blockBox({220, -240}, {360, -186});  // behind them nobody would see himself
  square.blockBox({324, -190}, {360, -130});
  square.addModel("raceGate", things::gate(kSun));
  square.gate("raceGate", "racing", kPits + Vec2(-10, 16), kPitsYaw, "🏁");
  square.gate("raceGate", "race", kPits + Vec2(43, 49), kPitsYaw, "🚗");  // cars for the races
  square.addModel("cityGate", things::gate(kSky));
  square.gate("cityGate", "mapsv11", {344, 60}, 315, "🏬");
  rosette(square, {320, 84});
  square.addModel("flowerCart", flowerCart());
  square.put("flowerCart", {216, 34}, 18, 20);
  square.light({216, 46}, 70, {1, 0.8f, 0.46f, 1});
  square.addModel("roses", things::flowers(kCoral));
  square.addModel("daisies", things::flowers(kWhite));
  for (int i = 0; i < 7; ++i)  // what would be an empty lawn behind it
    square.put(i % 2 ? "roses" : "daisies", {352 + 15 * float(i), -26}, 0, float(i * 40));
  for (const float x : {380.f, 412.f, 440.f}) square.put("bush", {x, -56}, 0, x);

  for (const auto& [model, x, z] : {std::tuple("yellow", 22.f, -130.f),
                                    {"red", 212.f, -96.f},
                                    {"yellow", -44.f, 166.f},
                                    {"red", 120.f, 184.f},
                                    {"yellow", 206.f, 96.f}}) {
    square.put(model, {x, z}, 4, x);
    square.light({x, z}, 130, *model == 'r' ? Color(1, 0.55f, 0.42f, 1) : Color(1, 0.8f, 0.46f, 1));
  }
  for (const float x : {-130.f, -70.f, -10.f, 60.f, 120.f, 180.f})  // below the garland, and from the doors
    square.light({x, -100}, 80, {1, 0.74f, 0.5f, 1});
  square.light({20, 20}, 120, {0.8f, 0.6f, 1, 1});
  for (const Vec2 at : {Vec2(-90, -28), Vec2(140, 40)}) {
    square.seatForTwo(at, at.x < 0 ? 90.f : 270.f);
    square.blockBox(at - Vec2(8, 14), at + Vec2(8, 14));
  }
  for (int i = 1; i < 16; ++i) {
    const float x = -215 + float(i) * 42;
    square.put(i % 3 ? "tree" : "blossom", {x, -222 + 14 * std::sin(x)}, 8, x, 1.1f);
    if (i % 2) square.put("bush", {x, 196}, 7, x);
  }
  for (const Vec3& tree : {Vec3(-306, -210, 1.3f), Vec3(-318, -110, 1), Vec3(-302, -20, 1.2f),
                           Vec3(-330, 70, 1.1f), Vec3(-308, 160, 1)})  // beyond the road
    square.put("tree", {tree.x, tree.y}, 0, tree.y, tree.z);
  square.busStop({-200, 60}, 0);
  square.zoneSign({-84, 66}, 0);
  return square.write();
}

const Adds square([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap17.bytes", makeSquare); });

}  // namespace
}  // namespace content
