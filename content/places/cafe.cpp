// A café under the trees: a counter, and four tables where one sits down to order.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kTile{0.97f, 0.9f, 0.82f, 1}, kJoint{0.86f, 0.72f, 0.62f, 1}, kGlow{1, 0.8f, 0.45f, 1};

void floor(Grounds& cafe) {
  cafe.disc({0, 0}, 1200, {0.58f, 0.8f, 0.5f, 1}, 0, Cover::Lawn);
  cafe.path({{-128, 0}, {128, 0}}, 216, kJoint, 0.1f);
  for (int column = 0; column < 12; ++column)
    for (int row = 0; row < 10; ++row) {
      const float x = -120 + 20 * float(column), z = -100 + 20 * float(row);
      cafe.path({{x + 1, z + 10}, {x + 19, z + 10}}, 18,
                (column + row) % 2 ? kTile : Color(1, 0.8f, 0.74f, 1), 0.16f);
    }
}

void counter(Grounds& cafe) {
  auto& it = cafe.shape;
  it.paint(kMint).box({0, 12, -78}, {58, 12, 9}, 2);
  it.paint(kWood).box({0, 25, -78}, {61, 1.4f, 11}, 1);
  const Color goods[] = {kCoral, kSun, kLilac, kSky};
  for (int i = 0; i < 6; ++i) {
    const float x = -52 + 11.5f * float(i);  // none behind the waiter's name
    it.paint(kWhite).at({x, 26.4f, -76}).lathe({{0, 1}, {5, 1.4f}, {5, 0.8f}, {0, 0}}, 16);
    it.paint(goods[i % 4]).at().ball({x, 29.4f, -76}, {3.4f, 2.8f, 3.4f}, 12);
  }
  it.paint({0.75f, 0.78f, 0.86f, 1}).box({42, 34, -80}, {9, 8, 6}, 2);  // the coffee machine
  it.paint(kCoral).box({42, 43, -80}, {10, 1.6f, 7}, 1);
  for (const float x : {-58.f, 58.f}) it.paint(kWhite).limb({{x, 0, -88, 1.4f}, {x, 66, -88, 1.4f}}, 1, 8);
  constexpr int kStripes = 12;
  for (int i = 0; i < kStripes; ++i)
    it.paint(i % 2 ? kWhite : kCoral)
        .at({-60.5f + 11 * float(i), 64, -76}, {18, 0, 0})
        .box(Vec3(0), {5.5f, 0.8f, 17}, 0.4f, 1);
  it.at();
  cafe.blockBox({-64, -96}, {64, -66});
}

void table(Grounds& cafe, Vec2 at, Color cloth) {
  auto& it = cafe.shape;
  it.at({at.x, 0, at.y});
  it.paint(kWhite).lathe({{0, 14}, {10, 14}, {10, 12.8f}, {1.4f, 12}, {1.2f, 2}, {6, 0.6f}, {6, 0}}, 20);
  it.paint(cloth).lathe({{0, 14.4f}, {7, 14.4f}, {7.6f, 13.9f}}, 20);
  it.paint(kLeaf).ball({0, 17.4f, 0}, {1.4f, 2.6f, 1.4f}, 8).paint(kCoral).ball({0, 20.4f, 0}, Vec3(1.8f), 8);
  it.paint(shining(kWhite)).limb({{5, 14, 3, 1.1f}, {5, 17, 3, 1.1f}}, 1, 8);  // a candle
  it.paint(shining(kGlow)).ball({5, 19.2f, 3}, {0.8f, 1.5f, 0.8f}, 6);
  it.at();
  cafe.light(at, 62, kGlow);
  cafe.block(at, 10);
  for (const float side : {-1.f, 1.f}) {
    const Vec2 chair = at + Vec2(side * 19, 0);
    const float yaw = side < 0 ? 90.f : 270.f;
    cafe.put("chair", chair, 0, yaw);
    cafe.seat(chair, yaw);
  }
}

// Bulbs on a cord that hangs between two points.
void bulbs(Grounds& cafe, Vec3 from, Vec3 to, int count) {
  auto& it = cafe.shape;
  constexpr float kHangs = 6;
  std::vector<Vec4> cord;
  for (int i = 0; i <= count; ++i) {
    const float part = float(i) / float(count);
    const Vec3 at = glm::mix(from, to, part) - kUp * kHangs * 4.f * part * (1 - part);
    cord.emplace_back(at, 0.3f);
    if (i % count) it.paint(shining(kGlow)).ball(at - kUp * 2.f, {1.5f, 2, 1.5f}, 8);
  }
  it.paint({0.3f, 0.28f, 0.34f, 1}).limb(cord, 1, 4);
}

// Over the tables, from the counter's roof to a post on each side.
void bulbs(Grounds& cafe) {
  for (const float side : {-1.f, 1.f}) {
    const Vec3 post{side * 122, 42, -16};
    cafe.shape.paint(kWhite).limb({{post.x, 0, post.z, 1.2f}, {post, 1.2f}}, 1, 7);
    cafe.block({post.x, post.z}, 3);
    bulbs(cafe, {side * 58, 52, -88}, post, 8);
  }
}

MeshPtr chair() {
  Sculptor it;
  it.paint(kWood).box({0, 7.4f, 0}, {6, 0.9f, 6}, 0.8f).box({0, 14, -5.6f}, {6, 6, 0.8f}, 0.8f);
  for (const float x : {-4.8f, 4.8f})
    for (const float z : {-4.8f, 4.8f}) it.limb({{x, 0, z, 0.7f}, {x, 7, z, 0.7f}}, 1, 6);
  return it.finish();
}

Bytes makeCafe() {
  Grounds cafe(maps::kCafe, {320, 320});
  cafe.hasDays = true;
  cafe.addTall("tree", things::tree({0.46f, 0.74f, 0.44f, 1}, 58));
  cafe.addTall("blossom", things::tree({1, 0.72f, 0.8f, 1}, 50));
  cafe.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  cafe.addModel("chair", chair());
  cafe.addModel("gate", things::gate(kSun));
  floor(cafe);
  counter(cafe);
  for (const float x : {-52.f, 0.f, 52.f}) cafe.light({x, -70}, 110, {1, 0.76f, 0.45f, 1});  // the counter
  cafe.light({0, 20}, 150, {1, 0.74f, 0.42f, 1});
  const Color cloths[] = {kCoral, kSky, kSun, kLilac};
  bulbs(cafe);
  int count = 0;
  for (const Vec2 at : {Vec2(-66, -26), Vec2(60, -26), Vec2(-66, 36), Vec2(40, 36)})
    table(cafe, at, cloths[count++]);
  for (int i = 0; i < 13; ++i) {
    const float x = -138 + 23 * float(i);
    cafe.put(i % 3 ? "tree" : "blossom", {x, -134 + 8 * std::sin(x)}, 8, x);
    if (i % 2) cafe.put("bush", {x, -104}, 7, x * 3);
  }
  for (float z = -84; z < 110; z += 24)
    for (const float x : {-140.f, 140.f})
      if (x < 0 || z < 50 || z > 96) cafe.put("bush", {x, z}, 7, z * 5);  // not in the gate's pillar
  cafe.addModel("roses", things::flowers(kCoral));
  cafe.addModel("daisies", things::flowers(kWhite));
  for (int i = 0; i < 13; ++i)  // what would be an empty lawn before one
    cafe.put(i % 2 ? "roses" : "daisies", {-132 + 22 * float(i), 118}, 0, float(i * 40));
  cafe.gate("gate", "mapsv11", {126, 64}, 315, "🏬");
  cafe.arrival("mapsv11", {0, 74});
  cafe.add(R"(<Object name="posJoin" position="0 0 74"/>)");
  return cafe.write();
}

const Adds cafe([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap8.bytes", makeCafe); });

}  // namespace
}  // namespace content
