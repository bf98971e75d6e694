#include "content/places/beachThings.h"

#include <cmath>

#include "content/home/Furniture.h"
#include "content/places/details.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content::beach {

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
    for (float z : {-10.f, 18.f}) it.limb({{x, z < 0 ? 11 : 5.f, z, 0.8f}, {x, 0, z, 0.7f}}, 1, 6);
  it.paint(color)
      .box({0, 6.4f, 6}, {6.6f, 1, 13.4f}, 0.9f)
      .at({0, 11.4f, -12}, {38, 0, 0})  // up from the end of the seat
      .box({0, 0, 0}, {6.6f, 1, 8}, 0.9f);
  it.paint(kWhite);
  for (const float x : {-2.8f, 2.8f}) it.box({x, 0, 0}, {1.1f, 1.2f, 8.1f}, 0.4f, 1);
  return it.at().finish();
}

MeshPtr surfboards() {
  Sculptor it;
  for (const auto& [x, lean, color] : {std::tuple(-7.f, 5.f, kCoral), {8.f, -7.f, kMint}})
    it.at({x, 0, 0}, {-8, 0, lean})
        .paint(details::glowing(color))
        .ball({0, 19, 0}, {5.6f, 23, 1}, 14)
        .paint(kWhite)
        .ball({0, 19, 0.5f}, {1.2f, 21, 0.8f}, 10)
        .at({x, 0, 1})
        .paint(kSand)
        .ball({}, {7, 2.6f, 4.6f}, 10);  // dug in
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

// Its lamp is seen from everywhere.
MeshPtr lighthouse() {
  Sculptor it;
  it.paint(kStone).ball({0, 0, 0}, {62, 16, 40}, 12).ball({-44, 0, 14}, {34, 9, 24}, 10);
  for (int i = 0; i < 9; ++i) {  // boulders at its foot, with grass between them
    const float a = float(i) * 0.7f - 2.8f, high = 5 + 3 * std::sin(float(i) * 2.6f);
    it.paint(i % 3 == 1 ? kLeaf : kStone * Color(0.88f, 0.87f, 0.9f, 1));
    it.ball({48 * std::sin(a), 4, 33 * std::cos(a)}, {11, high, 8}, 8);
  }
  it.at({}, {}, {62, 1, 42}).paint(kWhite).lathe({{0.98f, 3.2f}, {1.08f, 2}}, 28).at();
  for (int i = 0; i < 4; ++i) {
    const float low = 12 + 13 * float(i), wide = 11 - 1.3f * float(i);
    it.paint(i % 2 ? kWhite : kCoral).lathe({{wide - 1.3f, low + 13}, {wide, low}}, 16, 1);
  }
  it.paint(kWhite).lathe({{0, 65.6f}, {9, 65}, {9, 63}, {0, 62.4f}}, 16);
  it.paint(lamplit(kWhite)).ball({0, 69, 0}, {5, 6, 5}, 12);
  it.paint(kCoral).lathe({{0, 82}, {1, 80}, {8, 74}, {7.4f, 73}, {0, 73.6f}}, 16);
  return it.finish();
}

MeshPtr juiceBar() {
  Sculptor it;
  it.paint(kWood).box({0, 9, 0}, {25, 9, 9}, 1.6f);
  for (int i = 0; i < 9; ++i)  // the boards of its front
    it.paint(i % 2 ? kMint : kWhite).box({-22.4f + 5.6f * float(i), 8.6f, 9.4f}, {2.7f, 8, 0.7f}, 0.4f, 1);
  it.paint(kLightWood).box({0, 18.8f, 1}, {28, 1.2f, 12}, 1);
  for (const float x : {-25.f, 25.f})
    for (const float z : {-8.f, 9.f}) it.paint(kWood).limb({{x, 0, z, 1.2f}, {x, 36.6f, z, 1.1f}}, 1, 6);
  const Color straw{0.9f, 0.72f, 0.42f, 1};
  for (const auto& [high, size] : {std::pair(36.f, 1.f), {43.f, 0.72f}})  // two layers of straw
    it.at({0, high, 0}, Vec3(0), {1.5f * size, 1, size})
        .paint(size < 1 ? straw : straw * Color(0.9f, 0.88f, 0.86f, 1))
        .lathe({{0, 13}, {6, 11}, {22, 1}, {23, -1.6f}, {20, -1}, {0, 2}}, 18);
  it.at();
  const Color fruits[]{kSun, kCoral, {1, 0.62f, 0.25f, 1}, kLeaf};
  for (int i = 0; i < 4; ++i) {  // somebody stands before the middle
    const float x = -22.5f + 4.6f * float(i);
    it.paint(fruits[i % 4]).ball({x, 22 + (i % 2 ? 0.f : 0.6f), 4}, Vec3(2.5f), 8);
  }
  for (int i = 0; i < 3; ++i) {  // glasses with straws
    const float x = 9.4f + 6.4f * float(i);
    it.at({x, 0, 5}).paint(fruits[i]).lathe({{0, 26}, {2.1f, 26}, {1.4f, 20}, {0, 20}}, 10);
    it.paint(kWhite).limb({{0, 21, 0, 0.35f}, {1.6f, 30, 0, 0.35f}}, 1, 4).at();
  }
  for (int i = 0; i < 9; ++i)
    it.paint(shining(i % 2 ? kSun : kCoral)).ball({-28 + 7 * float(i), 33.4f, 18}, Vec3(1.4f), 6);
  for (const float x : {-13.f, 13.f}) {  // lamps over the counter
    it.paint(kDark).limb({{x, 36, 6, 0.3f}, {x, 42, 6, 0.3f}}, 1, 4);
    it.paint(shining({1, 0.95f, 0.75f, 1})).ball({x, 34.6f, 6}, {2.8f, 2.4f, 2.8f}, 10);
  }
  for (const float x : {-23.f, 17.f}) {  // stools
    it.at({x, 0, 20}).paint(kCoral).lathe({{0, 11}, {4, 10.8f}, {4, 9.4f}, {0, 9.2f}}, 12);
    it.paint(kWood).limb({{0, 0, 0, 1.8f}, {0, 9, 0, 0.9f}}, 1, 6).at();
  }
  return it.finish();
}

// From where somebody looks after all who swim.
MeshPtr lifeguard() {
  Sculptor it;
  it.paint(kWhite);
  for (const float x : {-13.f, 13.f})
    for (const float z : {-11.f, 11.f}) it.limb({{x * 1.2f, 0, z * 1.2f, 1.3f}, {x, 19, z, 1.2f}}, 1, 6);
  it.paint(kLightWood).box({0, 19, 3}, {18, 1, 17}, 0.8f);
  it.paint(kCoral).box({0, 30, -2}, {14, 10.4f, 11}, 1);
  it.surface(1, 1, [](float u, float v) {  // up to the ridge
    const float down = glm::mix(0.02f, 1.f, v);
    return Vec3(glm::mix(15.f, -15.f, u) * down, glm::mix(47.f, 39.6f, down), 8.6f);
  });
  it.paint(kWhite).box({0, 24, -1.6f}, {14.4f, 1.6f, 11.2f}, 0.5f);
  it.paint(kWhite).box({-3, 31, 8.9f}, {7, 5, 0.5f}, 0.4f, 1);
  it.paint(Color(1)).add(things::pane({-3, 31, 9.6f}, {6, 4}));
  for (const float side : {-1.f, 1.f})
    it.paint(kSun).at({side * 8.6f, 44, -1}, {0, 0, side * -24}).box(Vec3(0), {10, 0.9f, 15}, 0.7f, 1);
  it.at().paint(shining({1, 0.93f, 0.7f, 1})).ball({8.6f, 38, 11}, Vec3(1.8f), 7);  // a lamp under the eaves
  it.paint(kWhite);
  for (const float x : {-17.f, 4.f, 17.f}) it.limb({{x, 19, 19, 0.7f}, {x, 27, 19, 0.7f}}, 1, 5);
  for (const float high : {23.5f, 27.f}) it.limb({{-17, high, 19, 0.6f}, {4, high, 19, 0.6f}}, 1, 5);
  for (const float x : {6.f, 16.f}) it.limb({{x, 0, 34, 0.8f}, {x, 20, 20, 0.8f}}, 1, 5);  // the ladder
  for (int i = 1; i < 5; ++i)
    it.limb({{6, 4 * float(i), 34 - 2.8f * float(i), 0.6f}, {16, 4 * float(i), 34 - 2.8f * float(i), 0.6f}},
            1, 5);
  for (int i = 0; i < 8; ++i) {  // a ring to throw
    const float a = float(i) * 0.785f;
    it.paint(i % 2 ? kWhite : Color(0.95f, 0.35f, 0.32f, 1))
        .at({10, 29, 9.6f}, {0, 0, glm::degrees(a)})
        .box({3.4f, 0, 0}, {1, 1.5f, 0.9f}, 0.6f, 1);
  }
  it.at().paint(kWhite).limb({{0, 44, -4, 0.6f}, {0, 63, -4, 0.5f}}, 1, 5);  // a flag on its roof
  it.paint({0.95f, 0.35f, 0.32f, 1}).box({-6, 60, -4}, {5.6f, 2.4f, 0.3f}, 0.2f, 1);
  it.paint(kSun).box({-6, 55.4f, -4}, {5.6f, 2.4f, 0.3f}, 0.2f, 1);
  return it.finish();
}

// To change in, and for what one takes to the water.
MeshPtr cabin(Color color) {
  constexpr float kHalf = 12, kDeep = 11, kFoot = 4, kEaves = 32;
  constexpr int kStripes = 7;
  Sculptor it;
  it.paint(kLightWood).box({0, kFoot / 2, 5}, {kHalf + 1, kFoot / 2, kDeep + 6}, 0.4f, 1);
  for (const float yaw : {0.f, 90.f, 180.f, 270.f}) {
    const bool isSide = yaw == 90 || yaw == 270;
    const float half = isSide ? kDeep : kHalf, out = isSide ? kHalf : kDeep;
    it.at({}, {0, yaw, 0});
    for (int i = 0; i < kStripes; ++i)
      it.paint(details::glowing(i % 2 ? kWhite : color)).surface(1, 1, [=](float u, float v) {
        return Vec3(half * (1 - 2 * (float(i) + u) / kStripes), glm::mix(kEaves, kFoot, v), out);
      });
  }
  it.at({}, {0, 90, 0});
  scenery::addRoof(it, kEaves - 1, {kDeep + 4, 13, kHalf + 3}, color * Color(0.86f, 0.84f, 0.9f, 1), kWhite);
  it.at().paint(kWhite).box({0, kFoot + 10, kDeep}, {5.6f, 10.4f, 0.6f}, 0.3f, 1);
  it.paint(kDarkWood).box({0, kFoot + 9.6f, kDeep + 0.4f}, {4.4f, 9.4f, 0.6f}, 0.3f, 1);
  things::disc(it.paint(shining(kSun)), {0, kEaves + 4.4f, kDeep + 4.3f}, Vec2(2.6f), 10);
  return it.finish();
}

// A floor of coloured tiles in the water, where one dances in the evening.
void danceFloor(Grounds& beach, Vec2 at) {
  constexpr float kHalf = 46, kDeep = 26, kHigh = 44;
  auto& it = beach.shape;
  const Color bulbs[]{kSun, kCoral, kMint, kLilac};
  constexpr float kTile = 12;
  it.paint(kWood).box({at.x, 3, at.y}, {5 * kTile + 2, 1, 2.5f * kTile + 2}, 0.5f, 1);
  for (int i = 0; i < 50; ++i) {  // tiles that shine
    const Vec2 tile = at + kTile * Vec2(float(i % 10) - 4.5f, float(i / 10) - 2);
    it.paint(shining(bulbs[(i + i / 10 * 3) % 4])).surface(1, 1, [=](float u, float v) {
      return Vec3(tile.x + (kTile - 1) * (0.5f - u), 4.2f, tile.y + (kTile - 1) * (v - 0.5f));
    });
  }
  Sculptor lamps;
  for (const float x : {-kHalf, kHalf})
    lamps.paint(kWood)
        .rod({x, kHigh, -kDeep}, {x, -4, -kDeep}, 1.4f, 7)
        .paint(kDark)
        .box({x, kHigh + 1, -kDeep}, {3, 2.6f, 3.4f}, 1, 1)
        .paint(shining({1, 0.8f, 0.95f, 1}))
        .ball({x * 0.95f, kHigh, -kDeep + 2}, Vec3(2.2f), 7);
  details::lampString(lamps, {-kHalf, kHigh, -kDeep}, {kHalf, kHigh, -kDeep}, 10, 14, 1.9f,
                      {std::begin(bulbs), std::end(bulbs)});
  beach.addModel("danceLamps", lamps.finish());
  beach.put("danceLamps", at, 0);
  Sculptor speaker;
  speaker.paint(kDark).box({0, 17, 0}, {7, 14, 6}, 1.4f);
  for (const Vec2& cone : {Vec2(11, 5), Vec2(23, 3)}) {  // how high, and its radius
    speaker.paint(kLilac).ball({0, cone.x, 6}, {cone.y, cone.y, 1}, 14);
    speaker.paint(kDark).ball({0, cone.x, 6.4f}, {cone.y * 0.74f, cone.y * 0.74f, 1}, 12);
    speaker.paint(kWhite).ball({0, cone.x, 7}, {cone.y * 0.3f, cone.y * 0.3f, 1}, 8);
  }
  beach.addModel("speaker", speaker.finish());
  for (const float x : {-53.f, 53.f})  // through the gate one sees the sea
    beach.put("speaker", at + Vec2(x, -18), 0);
  const Color glow[]{{1.5f, 0.5f, 0.9f, 1}, {0.5f, 1, 1.4f, 1}, {1.5f, 0.9f, 0.4f, 1}, {0.8f, 0.6f, 1.6f, 1}};
  for (int i = 0; i < 4; ++i) beach.light(at + Vec2(30 * float(i) - 45, i % 2 ? 16 : -10), 44, glow[i]);
  beach.blockBox(at - Vec2(5 * kTile, kDeep), at + Vec2(5 * kTile, kDeep));
}

void campfire(Grounds& beach, Vec2 at) {
  Sculptor it;
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 0.698f;
    it.paint(kStone).ball({std::sin(a) * 8, 1, std::cos(a) * 8}, {2.6f, 2, 2.2f}, 6);
  }
  for (const float yaw : {20.f, 85.f, 150.f})
    it.at({0, 2.4f, 0}, {0, yaw, 12}).paint(kDarkWood).limb({{-7, 0, 0, 1.3f}, {7, 0, 0, 1.3f}}, 1, 6);
  const Color flames[]{{1, 0.42f, 0.16f, 1}, {1, 0.66f, 0.2f, 1}, {1, 0.9f, 0.45f, 1}};  // hottest inside
  for (const float x : {-3.4f, 0.f, 3.6f})
    for (int i = 0; i < 3; ++i) {
      const float size = (x == 0 ? 1 : 0.66f) * (1 - 0.28f * float(i)), high = 19 * size, wide = 4.6f * size;
      it.at({x, 0, 1 + 1.8f * float(i)})
          .paint(shining(flames[i]))
          .lathe({{0, high}, {wide * 0.4f, high * 0.6f}, {wide, high * 0.25f}, {0, 1}}, 7, 2);
    }
  it.at().paint(lamplit(flames[1])).ball({0, 5.4f, -3}, Vec3(5), 10);  // what glows around
  beach.put(it.finish(), at);
  beach.light(at, 110, {0.95f, 0.7f, 0.42f, 1});
  beach.light(at, 30, {2, 0.9f, 0.3f, 1});
  beach.pool(at + Vec2(0, 4), {40, 30});
  beach.block(at, 12);
}

namespace {

// Washed ashore: striped with bark, with rings where it was cut, and the rest of a branch.
MeshPtr driftwood() {
  constexpr float kHalf = 16, kThick = 3.3f;
  constexpr int kStrips = 12;
  const Color bark{0.55f, 0.39f, 0.3f, 1}, wood{0.93f, 0.76f, 0.55f, 1}, rings{0.76f, 0.56f, 0.38f, 1};
  Sculptor it;
  for (int i = 0; i < kStrips; ++i)
    it.paint(i % 2 ? bark : bark * Color(0.86f, 0.84f, 0.84f, 1)).surface(1, 4, [=](float u, float v) {
      const float a = (float(i) + 1 - u) * kTurn / kStrips, along = kHalf * (1 - 2 * v),
                  out = kThick + 0.25f * std::sin(along * 0.35f + 2 * a);
      return Vec3(std::sin(a) * out, along, std::cos(a) * out);
    });
  for (const float end : {0.f, 180.f}) {
    it.at({}, {end, 0, 0});
    for (int ring = 0; ring < 5; ++ring)
      it.paint(ring % 2 ? rings : wood)
          .lathe({{0, kHalf + 0.1f * float(ring)}, {kThick - 0.7f * float(ring), kHalf + 0.1f * float(ring)}},
                 16, 1);
  }
  it.at({2.6f, 7, 1}, {30, 0, -58}).paint(bark).lathe({{1, 4}, {1.3f, 0}}, 8, 1);
  return it.paint(wood).lathe({{0, 4.1f}, {1, 4}}, 8, 1).at().finish();
}

}  // namespace

// It looks for what people have left.
void gull(Grounds& beach, Vec2 at, float yaw) {
  auto& it = beach.shape.at({at.x, 0, at.y}, {0, yaw, 0});
  it.paint(kWhite).ball({0, 4.4f, 0}, {2, 2, 3.4f}, 10).ball({0, 7.6f, 2.6f}, {1.5f, 1.5f, 1.6f}, 9);
  it.limb({{0, 5, 1.6f, 1.5f}, {0, 7.2f, 2.4f, 1.2f}}, 1, 7);
  for (const float side : {-1.f, 1.f}) {
    it.paint({0.62f, 0.68f, 0.78f, 1}).ball({side * 1.5f, 4.9f, -0.8f}, {0.9f, 1.5f, 3.6f}, 8);
    it.paint({1, 0.62f, 0.25f, 1}).rod({side * 0.8f, 3, 0.2f}, {side * 0.8f, 0.2f, 0.2f}, 0.25f, 4);
    it.ball({side * 0.8f, 0.2f, 0.8f}, {0.7f, 0.2f, 1}, 5);
    it.paint(kDark).ball({side * 1.2f, 8, 3.4f}, Vec3(0.32f), 5);
  }
  it.paint(kDark).ball({0, 4.9f, -4}, {0.9f, 0.4f, 1.2f}, 6);
  it.paint(kSun).limb({{0, 7.4f, 3.8f, 0.6f}, {0, 7.1f, 5.6f, 0.15f}}, 1, 6).at();
}

// Beside a log to sit on.
void guitar(Grounds& beach, Vec2 at) {
  Sculptor it;
  it.at(Vec3(0, 3.2f, 0) + fromEuler({0, 32, 0}) * Vec3(-1, 0, -4.6f), {0, 32, 90});
  it.paint(Color(1)).add(*driftwood());
  it.at({0, 0, 2}, {-24, 24, 8});
  for (const auto& [high, size] : {std::pair(4.6f, 4.8f), {10.f, 3.6f}})
    it.paint({0.93f, 0.6f, 0.3f, 1}).ball({0, high, 0}, {size, size, 1.2f}, 14);
  it.paint(kDark).ball({0, 8, 1}, {1.5f, 1.5f, 0.4f}, 10).box({0, 16, 0.6f}, {0.7f, 6.4f, 0.5f}, 0.3f, 1);
  it.paint(kDarkWood).box({0, 23, 0.4f}, {1.2f, 1.8f, 0.5f}, 0.4f, 1);
  it.box({0, 3.6f, 1.4f}, {2, 0.5f, 0.4f}, 0.2f, 1).paint(kCream);
  for (const float x : {-0.5f, 0.f, 0.5f}) it.rod({x, 3.6f, 1.9f}, {x * 0.8f, 23, 1.2f}, 0.1f, 3);  // strings
  beach.put(it.finish(), at);
  beach.block(at, 12);
}

void crab(Grounds& beach, Vec2 at) {
  auto& it = beach.shape.at({at.x, 0, at.y}, {0, 15, 0}, Vec3(0.75f)).paint({0.96f, 0.42f, 0.34f, 1});
  it.ball({0, 2.6f, 0}, {3.8f, 2, 2.8f}, 12);
  for (const float side : {-1.f, 1.f}) {
    for (const float z : {-1.4f, 0.f, 1.4f})
      it.limb(
          {{side * 3, 2.4f, z, 0.5f}, {side * 5.4f, 3, z * 1.8f, 0.45f}, {side * 6.4f, 0.2f, z * 2, 0.3f}}, 1,
          5);
    it.limb({{side * 3, 2.6f, 2, 0.6f}, {side * 5, 4, 3.6f, 0.6f}}, 1, 5)
        .ball({side * 4.8f, 5.4f, 4}, {1.6f, 1.9f, 1.1f}, 8);
    it.limb({{side * 1.2f, 4, 1.6f, 0.35f}, {side * 1.3f, 5.8f, 2, 0.35f}}, 1, 5);
  }
  for (const float x : {-1.3f, 1.3f}) it.paint(kDark).ball({x, 6.2f, 2.1f}, Vec3(0.7f), 6);
  it.at();
}

// With a moat around it, and shells on its walls.
void castle(Grounds& beach, Vec2 at) {
  const Color sand = details::glowing({0.93f, 0.82f, 0.64f, 1}),
              tower = details::glowing({1, 0.92f, 0.76f, 1});
  beach.disc(at, 27, kWetSand, 0.3f);
  beach.disc(at, 24.6f, {0.46f, 0.8f, 0.92f, 1}, 0.36f);
  beach.disc(at, 19.6f, kWetSand, 0.42f);
  constexpr float kYaw = 20, kOut = 10;
  Sculptor it;
  const auto around = [&](float x, float y, float z) -> Sculptor& {
    return it.at(fromEuler({0, kYaw, 0}) * Vec3(x, y, z), {0, kYaw, 0});
  };
  const Color wet = sand * Color(0.84f, 0.8f, 0.76f, 1);
  around(0, 0, 0)
      .paint(sand)
      .box({0, 4, 0}, {kOut, 4.4f, kOut}, 0.8f, 1)
      .box({0, 10, 0}, {5.4f, 5, 5.4f}, 0.8f, 1);
  it.paint(wet).box({0, 0.8f, 0}, {kOut + 1.4f, 1.2f, kOut + 1.4f}, 1, 1);  // heaped up at its foot
  for (int side = 0; side < 4; ++side) {
    const float turn = kYaw + 90 * float(side);
    it.at(Vec3(0), {0, turn, 0}).paint(tower);
    for (const float x : {-4.4f, -1.5f, 1.5f, 4.4f})
      it.box({x, 9.2f, kOut - 0.8f}, {0.9f, 1.3f, 0.9f}, 0.3f, 1);
    it.paint(wet);
    for (const float y : {3.4f, 6.4f})  // rows of bricks, scratched in
      it.box({0, y, kOut}, {6, 0.16f, 0.12f}, 0.1f, 1);
    for (const float x : {-4.6f, 4.6f}) it.box({x, 4.9f, kOut}, {0.16f, 1.4f, 0.12f}, 0.1f, 1);
  }
  for (const Vec3& foot : {Vec3(-kOut, 0, -kOut), Vec3(kOut, 0, -kOut), Vec3(-kOut, 0, kOut),
                           Vec3(kOut, 0, kOut), Vec3(0, 8, 0)}) {
    around(foot.x, foot.y, foot.z).paint(tower).lathe({{4, 11.5f}, {4.5f, 2}, {5.6f, 0}}, 14, 1);
    it.paint(sand).lathe({{4.2f, 11.6f}, {5, 11}, {5, 9.8f}, {4.2f, 9.2f}}, 14, 1);
    it.paint(wet).lathe({{4.36f, 4.6f}, {4.52f, 4.4f}, {4.52f, 4.1f}, {4.4f, 3.9f}}, 14, 1);
    it.paint(kCoral).lathe({{0, 18}, {2.4f, 14.9f}, {5.6f, 11.2f}, {0, 11.6f}}, 14, 1);
    it.paint(kWhite).ball({0, 18, 0}, Vec3(0.8f), 7);
    it.paint(kDarkWood).ball({0, 7.4f, 4}, {0.9f, 1.5f, 0.5f}, 6);  // a window
  }
  around(0, 26, 0).paint(kWood).rod({0, 7.6f, 0}, {0, -1, 0}, 0.35f, 5);
  it.paint(kSun);
  for (const float face : {-1.f, 1.f})  // its flag, from both sides
    it.surface(4, 1, [&](float u, float v) {
      const float x = 6 * (face > 0 ? 1 - u : u);
      return Vec3(x, glm::mix(7.4f - 0.2f * x, 3.2f + 0.45f * x, v), 0.5f * std::sin(x));
    });
  around(0, 0, kOut).paint(tower).ball({0, 1.6f, 0.3f}, {3.5f, 5.4f, 0.6f}, 12);  // a gate in its arch
  it.paint(kDarkWood).ball({0, 1.6f, 0.6f}, {2.6f, 4.4f, 0.6f}, 12);
  for (const float x : {-5.f, 5.f}) it.paint(kWhite).ball({x, 5.4f, 0.6f}, {1.2f, 1.2f, 0.7f}, 6);
  it.at({34, 0, 10}).paint(kSky).lathe({{4.6f, 7.4f}, {3.4f, 0}}, 14, 1);  // a bucket
  it.paint(kWhite).lathe({{4.6f, 7.8f}, {5.1f, 7.4f}, {5.1f, 6.7f}, {4.5f, 6.4f}}, 14, 1);
  it.limb({{-4.8f, 7, 0, 0.35f}, {-3.4f, 3.6f, 4.2f, 0.35f}, {3.4f, 3.6f, 4.2f, 0.35f}, {4.8f, 7, 0, 0.35f}},
          1, 6);
  it.paint(sand).lathe({{0, 8.4f}, {4.5f, 6.6f}}, 14, 1);
  it.at({30, 0, 24}, {0, 50, 0}).paint(kSun).box({0, 1, 0}, {0.8f, 0.6f, 6}, 0.4f, 1);
  it.box({0, 1, 8}, {2.6f, 0.7f, 3}, 0.6f, 1);  // and a spade
  beach.addModel("castle", it.finish());
  beach.put("castle", at, 24);
}

// A towel with a book and a ball, which somebody has left there.
void towel(Grounds& beach, Vec2 at, float yaw, Color color) {
  auto& it = beach.shape.at({at.x, 0, at.y}, {0, yaw, 0});
  details::cloth(it, {9.6f, 17.5f}, color);
  it.paint(kLilac).box({0, 1.2f, 6}, {6, 0.4f, 4.2f}, 0.3f, 1);  // the book lies open
  for (const float side : {-1.f, 1.f}) {
    it.paint(kWhite).box({side * 2.7f, 1.8f, 6}, {2.5f, 0.4f, 3.6f}, 0.3f, 1).paint(kStone);
    for (int line = 0; line < 4; ++line)
      it.box({side * 2.7f, 2.2f, 4 + 1.3f * float(line)}, {1.8f, 0.1f, 0.25f}, 0.1f, 1);
  }
  it.at();
}

void starfish(Grounds& beach, Vec2 at, Color color) {
  auto& it = beach.shape.at({at.x, 0, at.y}, {0, at.x, 0}).paint(color);
  for (int i = 0; i < 5; ++i) {
    const float a = float(i) * 1.2566f;
    it.limb({{0, 0.8f, 0, 1.6f}, {std::sin(a) * 5, 0.5f, std::cos(a) * 5, 0.7f}}, 0.6f, 6);
  }
  it.at();
}

void shells(Grounds& beach, Vec2 at) {
  const Color colors[]{{1, 0.7f, 0.66f, 1}, {1, 0.97f, 0.92f, 1}, {0.98f, 0.8f, 0.52f, 1}};
  constexpr int kRibs = 7;
  for (int i = 0; i < 3; ++i) {
    const float a = float(i) * 2.1f + at.x, size = 2.5f - 0.5f * float(i);
    const Vec2 here = at + 6.f * Vec2(std::sin(a), std::cos(a));
    // A fan that leans towards the viewer, arched and closed.
    auto& it = beach.shape.at({here.x, 0.2f, here.y}, {36, 30 * std::sin(a), 0}, Vec3(size));
    for (int rib = 0; rib < kRibs; ++rib)
      it.paint(rib % 2 ? colors[i] : colors[i] * Color(0.88f, 0.86f, 0.86f, 1))
          .surface(1, 4, [rib](float u, float v) {
            const float turn = 0.36f * (float(rib) + u - 0.5f * kRibs), out = 1.8f * v;
            return Vec3(std::sin(turn) * out, 0.7f * std::sin(v * glm::pi<float>()) * std::cos(turn),
                        0.8f - std::cos(turn) * out);
          });
  }
  beach.shape.at();
}

void footprints(Grounds& beach, Vec2 from, Vec2 to) {
  constexpr float kStep = 9;
  const Vec2 way = glm::normalize(to - from), side = 2.4f * Vec2(way.y, -way.x);
  const int count = int(glm::distance(from, to) / kStep);
  for (int i = 0; i < count; ++i) {
    const Vec2 at = from + way * (kStep * float(i)) + (i % 2 ? side : -side);
    beach.disc(at, 1.5f, kWetSand, 0.15f);
    beach.disc(at + way * 2.8f, 1.2f, kWetSand, 0.15f);
  }
}

void ball(Grounds& beach, Vec2 at, Color color) {
  constexpr float kRadius = 4.6f;
  for (int i = 0; i < 6; ++i)
    beach.shape.at({at.x, kRadius, at.y}, {24, 0, 18})
        .paint(i % 2 ? kWhite : color)
        .surface(3, 8, [i](float u, float v) {
          const float a = (float(i) + 1 - u) * 1.0472f, b = v * glm::pi<float>();
          return kRadius * Vec3(std::sin(b) * std::sin(a), std::cos(b), std::sin(b) * std::cos(a));
        });
  beach.shape.at();
}

}  // namespace content::beach
