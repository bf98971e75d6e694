// The hall of the idols: a round stage in the evening light, with a path up and one down.
#include <cmath>
#include <sstream>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/home/joinery.h"
#include "content/models.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kFloor{0.42f, 0.34f, 0.62f, 1}, kStage{0.95f, 0.86f, 0.98f, 1}, kCarpet{0.93f, 0.36f, 0.46f, 1},
    kGold{1, 0.82f, 0.4f, 1}, kCurtain{0.72f, 0.2f, 0.36f, 1};
constexpr Vec2 kMiddle{0, -20}, kStageAt{0, -58};

constexpr float kToCurtain = 150;

void ground(Grounds& hall) {
  hall.disc({0, 0}, 1400, kFloor, 0);
  hall.disc(kStageAt, 84, kGold, 0.1f);
  hall.disc(kStageAt, 80, kStage, 0.14f);
  for (int i = 0; i < 16; ++i) {
    const float a = float(i) * 0.3927f;
    const Vec2 out{std::sin(a), std::cos(a)};
    hall.path({kStageAt + out * 26.f, kStageAt + out * 76.f}, 5, i % 2 ? kLilac : kCream, 0.18f);
  }
  for (const float side : {-1.f, 1.f})
    hall.path({{side * 230, 50}, {side * 150, 40}, {side * 72, -16}}, 26, kCarpet, 0.2f);
  for (const Vec2& place : {Vec2(46, -30), Vec2(0, -46), Vec2(-46, -30)}) {
    hall.disc(place, 15, kGold, 0.24f);
    hall.disc(place, 13, kWhite, 0.28f);
  }
}

void curtains(Grounds& hall) {
  auto& it = hall.shape;
  for (int i = 0; i < 46; ++i) {  // in folds, around the back
    const float a = glm::radians(-112 + 224 * float(i) / 45);
    const Vec2 at = kMiddle + Vec2(std::sin(a), -std::cos(a)) * kToCurtain;
    const Color shade(Vec3(kCurtain) * (i % 2 ? 1.f : 0.86f), 1);
    it.paint(shade).limb({{at.x, 0, at.y, 11}, {at.x, 128, at.y, 11}}, 0.8f, 9);
  }
  const Color tubes[]{kGold, kCoral, kLilac};
  for (int ring = 0; ring < 3; ++ring) {  // a bow of light behind the idols
    constexpr int kParts = 20;
    std::vector<Vec4> bow;
    for (int i = 0; i <= kParts; ++i) {
      const float a = glm::pi<float>() * float(i) / kParts, radius = 58 - 8 * float(ring);
      bow.emplace_back(std::cos(a) * radius * 1.1f, std::sin(a) * radius, -138, 1.4f);
    }
    it.paint(shining(tubes[ring])).limb(bow, 1, 6);
  }
  for (int i = 0; i < 24; ++i) {
    const float a = float(i) * 0.2618f;
    const Color lamp = i % 2 ? kGold : kWhite;
    it.paint(shining(lamp))
        .ball({kStageAt.x + std::sin(a) * 82, 2, kStageAt.y + std::cos(a) * 82}, Vec3(2), 8);
  }
}

// --- The audience, in which one sits: dark, at the lower edge of the picture

void spectator(Sculptor& it, Vec3 at, int kind) {
  const Color hairs[]{{0.17f, 0.11f, 0.24f, 1}, {0.22f, 0.13f, 0.27f, 1}, {0.14f, 0.12f, 0.27f, 1}};
  it.at(at)
      .paint({0.5f, 0.14f, 0.3f, 1})
      .box({0, 5.4f, 5.4f}, {7.2f, 6.2f, 1.6f}, 1.4f, 2);  // the seat's back
  it.paint({0.24f, 0.17f, 0.36f, 1}).ball({0, 6, 0}, {6.6f, 7, 4.6f}, 9);
  it.paint(hairs[kind % 3]).ball({0, 15, 0}, {6.2f, 6, 6}, 12);
  if (kind % 4 == 1) it.ball({0, 21.4f, 0.6f}, Vec3(2.7f), 8);
  if (kind % 4 == 2)
    for (const float side : {-6.f, 6.f}) it.ball({side, 17.6f, 0}, Vec3(2.6f), 8);
  if (kind % 4 == 3) it.ball({0, 10, 4}, {4.4f, 6, 2.4f}, 8);
}

void audience(Grounds& hall) {
  constexpr float kApart = 17, kRow = 58, kRope = 27;
  constexpr int kSide = 7;
  const Color sticks[]{{0.5f, 1, 0.85f, 1}, {1, 0.55f, 0.85f, 1}, {1, 0.9f, 0.4f, 1}};
  auto& it = hall.shape;
  for (int i = -kSide; i < kSide; ++i) {
    const float x = kApart * (float(i) + 0.5f), lean = i % 2 ? 14.f : -10.f;
    const Vec3 at{x, 0, kRow - 0.0012f * x * x};
    spectator(it, at, i + 2 * kSide);
    if (i % 3) continue;
    it.at(at + Vec3(7.6f, 12, -2), {0, 0, lean});
    it.paint({0.24f, 0.17f, 0.36f, 1}).limb({{0, -5, 0, 1.5f}, {0, 4, 0, 1.3f}}, 1, 7);
    it.paint(shining(sticks[(i + 9) / 3 % 3])).limb({{0, 5, 0, 0.8f}, {0, 15, 0, 0.8f}}, 1, 7);
  }
  it.at();
  hall.blockBox({-kApart * kSide, kRow - 14}, {kApart * kSide, kRow + 10});
  for (int i = -2; i <= 2; ++i) {  // a rope of velvet before the stage
    it.at({26 * float(i), 0, kRope});
    it.paint(kGold).lathe({{0, 12}, {1.3f, 11.4f}, {0.7f, 10}, {0.7f, 1}, {2.6f, 0.5f}, {2.6f, 0}}, 10);
    if (i < 2)
      it.paint(kCarpet).limb(
          {{0, 10, 0, 0.8f}, {7, 7.6f, 0, 0.8f}, {13, 6.8f, 0, 0.8f}, {19, 7.6f, 0, 0.8f}, {26, 10, 0, 0.8f}},
          1, 7);
  }
  it.at();
  hall.blockBox({-54, kRope - 3}, {54, kRope + 3});
}

// Light without an edge: three sheets through its axis, which fade to their sides.
MeshPtr beam() {
  constexpr uint32_t kColumns = 8, kSheets = 3;
  constexpr Vec2 kTop{5, 92}, kFoot{17, 0.5f};  // half as wide, and so high
  const auto mesh = std::make_shared<Mesh>();
  for (uint32_t sheet = 0; sheet < kSheets; ++sheet) {
    const float a = float(sheet) * glm::pi<float>() / kSheets;
    for (uint32_t column = 0; column <= kColumns; ++column) {
      const float side = 2 * float(column) / kColumns - 1, strength = (1 - side * side) * (1 - side * side);
      for (const Vec2 end : {kTop, kFoot}) {
        mesh->positions.emplace_back(std::cos(a) * side * end.x, end.y, std::sin(a) * side * end.x);
        mesh->normals.push_back(kUp);
        mesh->colors.emplace_back(1, 1, 1, strength);
      }
      const auto next = uint32_t(mesh->positions.size());
      if (column < kColumns)
        mesh->indices.insert(mesh->indices.end(), {next - 2, next - 1, next, next, next - 1, next + 1});
    }
  }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  return mesh;
}

// A lit door in the curtain, beside the idols.
void wayOut(Grounds& hall, Vec2 at) {
  const Vec2 inwards = kMiddle - at;
  const float yaw = glm::degrees(std::atan2(inwards.x, inwards.y));
  auto& it = hall.shape.at({at.x, 0, at.y}, {0, yaw, 0});
  it.paint(kGold).box({0, 20, -1}, {14, 20, 1.8f}, 1.4f);
  joinery::glassDoor(it, kLilac, shining({1, 0.93f, 0.76f, 1}));
  it.paint(shining(kWhite)).box({0, 43, 1}, {8, 5.4f, 1.4f}, 1.2f).at();
  std::ostringstream text;
  text << "<Object name=\"mapsv11\" tag=\"shop\" layer=\"Thing\" position=\"" << at.x << " 0 " << at.y
       << "\" rotation=\"0 " << yaw
       << R"( 0"><BoxCollider center="0 24 0" size="28 48 8"/><Object name="posJoin" position="0 0 20"/>
  <WorldText name="sign" position="0 43 2.9" rotation="0 180 0" size="8" text="🏬"/></Object>)"
       << "\n";
  hall.add(text.str());
}

Bytes makeHall() {
  Grounds hall(maps::kHall, {560, 400});
  hall.isIndoors = true;
  ground(hall);
  curtains(hall);
  audience(hall);
  wayOut(hall, {85, -124});
  hall.add(R"(<Object name="posJoin" position="0 0 0"/><Object name="posCamera" position="0 22 -20"/>)");
  hall.addModel("beam", beam());  // on each idol
  for (const char* const place : {"46 0 -30", "0 0 -46", "-46 0 -30"})
    hall.add(std::string("<Model file=\"beam\" node=\"mesh\" name=\"beam\" shadows=\"false\" position=\"") +
             place +
             R"("><material shader="Mirel/AlphaNoLight" color="#fff2c830"/></Model>)"
             "\n");
  return hall.write();
}

// Between the two, on the side of those who look on.
void makeBouquet(AssetPack& pack) {
  Sculptor it;
  it.paint(kMint).lathe({{5, 25}, {3.4f, 20}, {1, 13}, {0, 12}}, 14);
  const Color blossoms[]{kCoral, kSun, kLilac, kWhite};
  for (int i = 0; i < 13; ++i) {
    const float a = float(i) * 2.4f, out = 1.4f * std::sqrt(float(i));
    it.paint(blossoms[i % 4]).ball({std::sin(a) * out, 26.4f - out * 0.3f, std::cos(a) * out}, Vec3(1.7f), 9);
  }
  pack.add(modelOf(it.finish()), "bouquet");
  pack.setTemplate("<Object name=\"" + pack.id() +
                   R"("><Model file="bouquet" name="bouquet" position="-8 -7 5"/></Object>)");
}

const Adds hall([](Workshop& shop) {
  shop.addBuiltIn("Data/Android/ImgMap5.bytes", makeHall);
  shop.addPack(AssetKind::Scene, 963, makeBouquet);
});

}  // namespace
}  // namespace content
