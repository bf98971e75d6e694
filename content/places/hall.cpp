// The hall of the idols: a round stage in the evening light, with a path up and one down.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kFloor{0.42f, 0.34f, 0.62f, 1}, kStage{0.95f, 0.86f, 0.98f, 1}, kCarpet{0.93f, 0.36f, 0.46f, 1},
    kGold{1, 0.82f, 0.4f, 1}, kCurtain{0.72f, 0.2f, 0.36f, 1};
constexpr Vec2 kMiddle{0, -20};

void ground(Grounds& hall) {
  hall.disc({0, 0}, 1400, kFloor, 0);
  hall.disc(kMiddle, 96, kGold, 0.1f);
  hall.disc(kMiddle, 92, kStage, 0.14f);
  for (int i = 0; i < 16; ++i) {
    const float a = float(i) * 0.3927f;
    const Vec2 out{std::sin(a), std::cos(a)};
    hall.path({kMiddle + out * 20.f, kMiddle + out * 88.f}, 5, i % 2 ? kLilac : kCream, 0.18f);
  }
  for (const float side : {-1.f, 1.f})
    hall.path({{side * 230, 56}, {side * 150, 46}, {side * 78, 24}}, 26, kCarpet, 0.2f);
  for (const Vec2& place : {Vec2(46, -30), Vec2(0, -46), Vec2(-46, -30)}) {
    hall.disc(place, 15, kGold, 0.24f);
    hall.disc(place, 13, kWhite, 0.28f);
  }
}

void curtains(Grounds& hall) {
  auto& it = hall.shape;
  for (int i = 0; i < 46; ++i) {  // in folds, around the back
    const float a = glm::radians(-112 + 224 * float(i) / 45);
    const Vec2 at = kMiddle + Vec2(std::sin(a), -std::cos(a)) * 150.f;
    const Color shade(Vec3(kCurtain) * (i % 2 ? 1.f : 0.86f), 1);
    it.paint(shade).limb({{at.x, 0, at.y, 11}, {at.x, 128, at.y, 11}}, 0.8f, 9);
  }
  for (const float x : {-70.f, 0.f, 70.f}) {  // spotlights
    it.paint(kDark).ball({x, 96, -120}, {7, 6, 7}, 12);
    it.paint(shining({1, 0.95f, 0.7f, 1})).ball({x, 92, -116}, {5, 4, 5}, 12);
  }
  for (int i = 0; i < 24; ++i) {
    if (i == 4 || i == 20) continue;  // on the carpets
    const float a = float(i) * 0.2618f;
    const Color lamp = i % 2 ? kGold : kWhite;
    it.paint(shining(lamp))
        .ball({kMiddle.x + std::sin(a) * 94, 2, kMiddle.y + std::cos(a) * 94}, Vec3(2.2f), 8);
  }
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

// One sign beside the stage's middle, whole in every picture.
void wayOut(Grounds& hall, Vec2 at) {
  auto& it = hall.shape;
  it.at({at.x, 0, at.y});
  it.paint(kCream).lathe({{0, 14}, {1.2f, 14}, {1.2f, 2}, {4, 1.4f}, {4, 0}}, 12);
  it.paint(kGold).ball({0, 19, 0}, {6.6f, 6.6f, 1.3f}, 24);
  it.paint(shining(kWhite)).ball({0, 19, 0.6f}, {5.5f, 5.5f, 1.3f}, 24).at();
  hall.block(at, 4);
  hall.add("<Object name=\"mapsv11\" tag=\"shop\" layer=\"Thing\" position=\"" + std::to_string(at.x) +
           " 0 " + std::to_string(at.y) +
           R"("><BoxCollider center="0 13 0" size="16 28 8"/><Object name="posJoin" position="0 0 14"/>
  <WorldText name="sign" position="0 19 2.1" rotation="0 180 0" size="6" text="🏬"/></Object>)"
           "\n");
}

Bytes makeHall() {
  Grounds hall(maps::kHall, {560, 400});
  hall.isIndoors = true;
  ground(hall);
  curtains(hall);
  wayOut(hall, {-54, 0});  // not before those who bring presents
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
