// The hall of the idols: a round stage in the evening light, with a path up and one down.
#include <cmath>
#include <sstream>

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

void audience(Grounds& hall) {
  constexpr float kApart = 17, kRow = 58, kRope = 27;
  constexpr int kSide = 7;
  auto& it = hall.shape;
  for (int i = -kSide; i < kSide; ++i) {
    const float x = kApart * (float(i) + 0.5f);
    it.at({x, 0, kRow - 0.0012f * x * x});
    it.paint({0.5f, 0.14f, 0.3f, 1}).box({0, 5.4f, 5.4f}, {7.2f, 6.2f, 1.6f}, 1.4f, 2);  // the seat's back
    it.paint(Color(1)).add(*things::spectator(i + 2 * kSide, i % 3 == 0, 22));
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

// Where each of them sings. The middle one has records, too.
void microphones(Grounds& hall) {
  auto& it = hall.shape;
  for (const Vec2& idol : {Vec2(46, -30), Vec2(-46, -30)}) {
    const float side = idol.x > 0 ? -1.f : 1.f;
    hall.block(idol + Vec2(side * 7, 9), 4);
    it.at({idol.x + side * 7, 0, idol.y + 9});
    it.paint(kDark).lathe({{0.6f, 15}, {0.6f, 1.2f}, {4, 0.8f}, {4, 0}}, 12);
    it.limb({{0, 14.4f, 0, 0.6f}, {side * -2.6f, 16.4f, -1, 0.5f}}, 1, 6);
    it.paint(kGold).ball({side * -3.2f, 17, -1.2f}, Vec3(1.5f), 10);
  }
  it.at({0, 0, -34});
  it.paint({0.36f, 0.28f, 0.56f, 1}).box({0, 6, 0}, {15, 6, 4.6f}, 1);
  it.paint(kGold).box({0, 12.2f, 0}, {16, 0.6f, 5.4f}, 0.4f, 1);
  const Color bars[]{kCoral, kGold, kMint, kSky, kLilac};
  for (int i = 0; i < 9; ++i)
    it.paint(shining(bars[i % 5]))
        .box({-12 + 3 * float(i), 6, 4.7f}, {1, 1.6f + float(i * 3 % 5) * 0.7f, 0.3f}, 0.2f, 1);
  for (const float x : {-8.f, 8.f}) {
    it.at({x, 0, -34});
    it.paint(kDark).lathe({{0, 13.6f}, {4.4f, 13.6f}, {4.4f, 12.8f}}, 18);
    it.paint(kCoral).lathe({{0, 13.8f}, {1.5f, 13.8f}, {1.5f, 13.6f}}, 10);
  }
  it.at();
  hall.blockBox({-16, -40}, {16, -28});
}

// The way to behind the stage: a lit passage with stairs, from which the curtain is tied back.
void wayOut(Grounds& hall, Vec2 at) {
  constexpr float kHalf = 13, kHigh = 36;
  const Vec2 inwards = kMiddle - at;
  const float yaw = glm::degrees(std::atan2(inwards.x, inwards.y));
  Sculptor it;
  const Color walls[]{{0.9f, 0.6f, 0.48f, 1}, {1.05f, 0.78f, 0.56f, 1}, {1.25f, 1.05f, 0.76f, 1}};
  for (int i = 0; i < 3; ++i) {  // each further away
    const float size = 1 - 0.24f * float(i), high = kHigh * size;
    it.paint(walls[i]).box({0, 3 * float(i) + high / 2, 0.5f * float(i)}, {kHalf * size, high / 2, 0.4f},
                           0.2f, 1);
  }
  for (int i = 0; i < 3; ++i)
    it.paint(kCream).box({0, 1 + 2 * float(i), 7 - 2 * float(i)}, {kHalf - 1.6f * float(i), 1, 1.4f}, 0.4f,
                         1);
  for (const float side : {-1.f, 1.f}) {
    it.paint(kGold).box({side * (kHalf + 1), kHigh / 2, 1}, {1.6f, kHigh / 2, 2}, 0.8f, 1);
    it.paint(Color(Vec3(kCurtain) * 1.15f, 1))
        .limb({{side * 13.4f, 31, 3, 5.4f},
               {side * 15, 25, 3, 4.4f},
               {side * 17, 17, 3, 2.4f},
               {side * 17, 3, 3, 4}},
              0.4f, 10);
    it.paint(kGold).ball({side * 17, 17, 4}, {3, 1.4f, 1.6f}, 10);
  }
  it.paint(kGold).box({0, kHigh + 1, 2}, {kHalf + 7, 1.8f, 3.6f}, 1, 1);
  it.paint(Color(1)).at({0, 43, 5.4f}, Vec3(0), Vec3(7)).add(*roundSign(Emblem::Shops, kGold));
  hall.shape.paint(Color(1)).at({at.x, 0, at.y}, {0, yaw, 0}).add(*it.finish()).at();
  std::ostringstream text;
  text
      << "<Object name=\"mapsv11\" tag=\"shop\" layer=\"Thing\" position=\"" << at.x << " 0 " << at.y
      << "\" rotation=\"0 " << yaw
      << R"( 0"><BoxCollider center="0 24 0" size="28 48 8"/><Object name="posJoin" position="0 0 20"/></Object>)"
      << "\n";
  hall.add(text.str());
}

Bytes makeHall() {
  Grounds hall(maps::kHall, {560, 400});
  hall.isIndoors = true;
  ground(hall);
  curtains(hall);
  audience(hall);
  microphones(hall);
  wayOut(hall, {85, -124});
  hall.add(R"(<Object name="posJoin" position="0 0 0"/><Object name="posCamera" position="0 22 -20"/>)");
  hall.addModel("beam", things::beam({5, 92}, {17, 0.5f}));  // on each idol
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
