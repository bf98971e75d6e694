// The hall of the idols: a round stage in the evening light, with a path up and one down.
#include <cmath>
#include <functional>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/tables/modelIds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kFloor{0.2f, 0.15f, 0.36f, 1}, kStage{0.35f, 0.28f, 0.58f, 1}, kCarpet{0.62f, 0.2f, 0.36f, 1},
    kGold{1, 0.82f, 0.4f, 1}, kBronze{0.72f, 0.5f, 0.36f, 1}, kCurtain{0.42f, 0.12f, 0.3f, 1};
constexpr Vec2 kMiddle{0, -20}, kStageAt{0, -58};
constexpr float kRim = 82;  // of the stage: golden, with bulbs on it

Vec3 onRim(float turn, float high, float wider = 0) {
  const float a = turn * kTurn, out = kRim + wider;
  return {kStageAt.x + std::sin(a) * out, high, kStageAt.y + std::cos(a) * out};
}

constexpr Vec2 kWayOut{95, -112};
constexpr float kToCurtain = 150;

struct Idol {
  Vec2 at;
  Color light;
};
constexpr Idol kIdols[]{
    {{42, -30}, {1, 0.45f, 0.75f, 1}}, {{0, -46}, {1, 0.8f, 0.35f, 1}}, {{-42, -30}, {0.4f, 0.75f, 1, 1}}};

void ground(Grounds& hall) {
  hall.disc({0, 0}, 1400, kFloor, 0);
  hall.disc(kStageAt, kRim, kStage * Color(0.72f, 0.7f, 0.78f, 1), 0.1f);  // in the shade of its rim
  hall.disc(kStageAt, kRim - 5, kStage, 0.14f);
  for (int i = 0; i < 16; ++i) {
    const float a = float(i) * 0.3927f;
    const Vec2 out{std::sin(a), std::cos(a)};
    hall.path({kStageAt + out * 26.f, kStageAt + out * 73.f}, 5,
              i % 2 ? Color(0.45f, 0.36f, 0.74f, 1) : Color(0.5f, 0.33f, 0.62f, 1), 0.18f);
  }
  for (const float side : {-1.f, 1.f}) {  // carpets, with a step up to the stage
    constexpr float kYaw = 60;
    const Vec2 way{side * std::sin(glm::radians(kYaw)), std::cos(glm::radians(kYaw))};
    const std::vector<Vec2> line{
        {side * 240, 44}, {side * 170, 38}, kStageAt + way * 130.f, kStageAt + way * kRim};
    hall.path(line, 27, kGold, 0.16f);
    hall.path(line, 24, kCarpet, 0.2f);
    const Vec2 step = kStageAt + way * (kRim + 6);
    hall.shape.at({step.x, 0, step.y}, {0, side * kYaw, 0});
    hall.shape.paint(kGold).box({0, 0.8f, 0}, {13.4f, 0.8f, 4}, 0.3f, 1);
    hall.shape.paint(kCarpet).box({0, 1, 0}, {12, 0.9f, 4.2f}, 0.4f, 1).at();
  }
  auto& it = hall.shape.at({kStageAt.x, 0, kStageAt.y});
  it.paint(kBronze).lathe({{kRim + 1.8f, 2.2f}, {kRim + 2.6f, 0}}, 72, 1);
  it.paint(kGold).lathe({{kRim - 2, 0}, {kRim - 1.6f, 2.2f}, {kRim - 1.6f, 2.2f}, {kRim + 1.8f, 2.2f}}, 72,
                        1);
  it.at();
}

// All around, in folds, and so high that it is dark where it ends: some look up from the floor.
void curtain(Grounds& hall) {
  constexpr int kFolds = 72;
  constexpr float kHigh = 300, kBulge = 2.4f;
  Sculptor it;
  for (int i = 0; i < kFolds; ++i) {
    const size_t first = it.size();
    it.paint(Color(Vec3(kCurtain) * (i % 2 ? 1.f : 0.86f), 1)).surface(4, 1, [i](float u, float v) {
      const float a = kTurn * (float(i) + u) / kFolds, side = 2 * u - 1,
                  out = kToCurtain - kBulge * (1 - side * side);
      return Vec3(kMiddle.x + std::sin(a) * out, kHigh * (1 - v), kMiddle.y + std::cos(a) * out);
    });
    it.tint(first, [](Vec3 p) { return 1.4f - 1.35f * p.y / kHigh; });  // lit from the stage
  }
  hall.putWall(*it.finish(), kMiddle);
  hall.blockOutside(kToCurtain - 12, kMiddle);
}

// One looks from within it, and from before the bows of light, also at the idols' backs.
void keepCameraInside(Grounds& hall) {
  constexpr float kBefore = 16, kBows = -126;
  const auto wall = [&](Vec2 at, float yaw, float wide) {
    hall.add(xml(
        R"(<Object name="viewWall" layer="ViewWall" position="{} 60 {}" rotation="0 {} 0"><BoxCollider size="{} 160 2"/></Object>)"
        "\n",
        at.x, at.y, yaw, wide));
  };
  for (float yaw = -112; yaw <= 112; yaw += 16) {
    const float a = glm::radians(yaw);
    wall(kMiddle + Vec2(std::sin(a), -std::cos(a)) * (kToCurtain - kBefore), -yaw, 60);
  }
  wall({0, kBows}, 0, 160);
}

// --- What shines of itself

// A soft round spot, strongest in its middle.
void glow(Sculptor& it, Vec3 at, Vec3 right, Vec3 up, Color color, uint32_t around = 14) {
  Mesh mesh;
  mesh.positions.push_back(at);
  mesh.colors.push_back(color);
  for (uint32_t i = 0; i < around; ++i) {
    const float a = float(i) / float(around) * kTurn;
    for (const float out : {0.5f, 1.f}) {
      mesh.positions.push_back(at + out * (std::cos(a) * right + std::sin(a) * up));
      mesh.colors.emplace_back(Vec3(color), out < 1 ? color.a * 0.4f : 0.f);
    }
    const uint32_t here = 1 + 2 * i, next = 1 + 2 * ((i + 1) % around);
    mesh.indices.insert(mesh.indices.end(), {0, here, next, here, here + 1, next, next, here + 1, next + 1});
  }
  mesh.normals.assign(mesh.positions.size(), kUp);
  it.paint(Color(1)).add(mesh);
}

struct Bow {
  float radius;
  Vec3 at(float turn, float wider = 0) const {
    constexpr float kBehind = -138;  // the idols
    const float a = turn * glm::pi<float>();
    return {std::cos(a) * (radius * 1.1f + wider), std::sin(a) * (radius + wider), kBehind};
  }
};

// Light along a line, which ends softly on both sides. `at` gives its points, from 0 to 1 and so far aside.
void shine(Sculptor& it, const std::function<Vec3(float turn, float wider)>& at, Color color) {
  constexpr uint32_t kParts = 48;
  constexpr float kOut = 7;
  Mesh mesh;
  for (uint32_t i = 0; i <= kParts; ++i)
    for (const float wider : {-kOut, 0.f, kOut}) {
      mesh.positions.push_back(at(float(i) / kParts, wider));
      mesh.colors.emplace_back(Vec3(color), wider == 0 ? color.a : 0.f);
      const uint32_t here = 3 * i + (wider > 0);
      if (i < kParts && wider != 0)
        mesh.indices.insert(mesh.indices.end(), {here, here + 1, here + 3, here + 1, here + 4, here + 3});
    }
  mesh.normals.assign(mesh.positions.size(), kUp);
  it.paint(Color(1)).add(mesh);
}

void bows(Sculptor& it, Sculptor& halos) {
  const Color tubes[]{{1, 0.84f, 0.45f, 1}, {1, 0.5f, 0.62f, 1}, {0.7f, 0.58f, 1, 1}};
  for (int ring = 0; ring < 3; ++ring) {
    constexpr int kParts = 48;
    const Bow bow{58 - 8 * float(ring)};
    std::vector<Vec4> tube;
    for (int i = 0; i <= kParts; ++i) tube.emplace_back(bow.at(float(i) / kParts), 1.2f);
    it.paint(tubes[ring]).limb(tube, 1, 6);
    shine(
        halos, [&](float turn, float wider) { return bow.at(turn, wider) - Vec3(0, 0, 1.6f); },
        Color(Vec3(tubes[ring]), 0.6f));
  }
  for (const float side : {-1.f, 1.f}) it.paint(kGold).box({side * 55, 1.6f, -138}, {13, 2.4f, 5}, 1, 1);
}

// From behind each idol, so that no face is in it, with a pool where it ends. Whoever looks from behind would
// see them through it: it goes as what hangs at a wall.
void spotlights(Grounds& hall, Sculptor& halos) {
  constexpr float kSteep = -32, kWall = kIdols[1].at.y - 8;
  Sculptor it;
  for (const Idol& each : kIdols) {
    it.paint(Color(Vec3(each.light), 0.5f)).at({each.at.x, 0, each.at.y - 8 - kWall}, {kSteep, 0, 0});
    it.add(*things::beam({4, 122}, {13, 0.5f})).at();
    glow(halos, {each.at.x, 0.5f, each.at.y - 2}, {26, 0, 0}, {0, 0, -22}, Color(Vec3(each.light), 0.9f));
  }
  hall.addModel("beams", it.finish());  // by itself: it is behind the idols' names
  hall.add(xml(
      R"(<Model file="beams" node="mesh" name="beams" position="0 0 {}" shadows="false"><material shader="Mirel/AlphaNoLight"/><AutoHideWall/></Model>)",
      kWall));
}

void bulbs(Sculptor& it, Sculptor& halos) {
  constexpr int kCount = 24;
  const Color light{1, 0.76f, 0.36f, 1};
  for (int i = 0; i < kCount; ++i) {
    const Vec3 at = onRim(float(i) / kCount, 3.2f);
    it.paint({1, 0.97f, 0.86f, 1}).ball(at, Vec3(1.5f), 8);
    glow(halos, at - Vec3(0, 0, 2), {5.4f, 0, 0}, {0, 3.6f, -3}, Color(Vec3(light), 0.8f), 10);
  }
  shine(
      halos, [](float turn, float wider) { return onRim(turn, 0.4f, 1.6f * wider); },
      Color(Vec3(light), 0.5f));
}

// They hang before the curtain.
void stars(Sculptor& it, Sculptor& halos) {
  constexpr float kBefore = kToCurtain - 13;
  for (const Vec3& each : {Vec3(74, 46, 3.4f), Vec3(-78, 45, 3), Vec3(-90, 29, 4.4f), Vec3(-104, 43, 3.6f)}) {
    const Vec3 at{each.x, each.y, kMiddle.y - std::sqrt(kBefore * kBefore - each.x * each.x)};
    it.paint({0.72f, 0.5f, 0.5f, 1}).rod(at, {at.x, 100, at.z}, 0.18f, 3);
    for (int i = 0; i < 10; ++i) {  // each of its points has a light and a dark side
      const auto corner = [&](int number) {
        const float a = float(number) * glm::pi<float>() / 5, out = each.z * (number % 2 ? 0.48f : 1);
        return at + Vec3(out * std::sin(a), out * std::cos(a), 0.6f);
      };
      it.paint(i % 2 ? Color(1, 0.9f, 0.55f, 1) : Color(1, 0.76f, 0.34f, 1))
          .surface(1, 1, [&](float u, float v) {
            return glm::mix(at + Vec3(0, 0, 1), glm::mix(corner(i), corner(i + 1), u), v);
          });
    }
    glow(halos, at, {each.z * 2.4f, 0, 0}, {0, each.z * 2.4f, 0}, {1, 0.7f, 0.4f, 0.5f}, 12);
  }
}

std::string lit(Grounds& hall, const std::string& name, const char* shader, Sculptor& lights) {
  hall.addModel(name, lights.finish());
  return xml(
      R"(<Model file="{}" node="mesh" name="{}" shadows="false"><material shader="Mirel/{}"/></Model>)", name,
      name, shader);
}

void lights(Grounds& hall) {
  Sculptor lamps, halos;
  bows(lamps, halos);
  bulbs(lamps, halos);
  stars(lamps, halos);
  spotlights(hall, halos);
  glow(halos, {kWayOut.x, 0.4f, kWayOut.y + 12}, {24, 0, 0}, {0, 0, -15}, {1, 0.7f, 0.6f, 0.5f});
  hall.add(lit(hall, "lamps", "DefaultNoLight", lamps));
  hall.add(lit(hall, "halos", "AlphaNoLight", halos));
}

// --- The audience, in which one sits: dark, at the lower edge of the picture

// In the hand of somebody in seat `i`, on the side away from the middle. Its glow comes apart.
std::string lightStick(Grounds& hall, Sculptor& it, int i, Vec3 hand) {
  const Color colors[]{{0.45f, 1, 0.85f, 1}, {1, 0.5f, 0.8f, 1}, {1, 0.88f, 0.4f, 1}, {0.5f, 0.75f, 1, 1}};
  const Color& color = colors[(i + 4) % 4];
  const float lean = 2.4f * std::sin(float(i < 0 ? i : i + 1) * 2.4f);
  const Vec3 from = hand + Vec3(lean, 2, 0) / 4.f, to = hand + Vec3(lean, 10, -1);
  it.paint({0.24f, 0.17f, 0.36f, 1}).limb({{hand.x * 0.53f, 7, hand.z + 3, 2}, Vec4(hand, 1.4f)}, 1, 6);
  it.paint({0.72f, 0.46f, 0.52f, 1}).ball(hand + kUp * 0.8f, {1.7f, 1.9f, 1.7f}, 8);
  Sculptor stick, halo;
  stick.paint(glm::mix(color, Color(1), 0.4f)).limb({Vec4(from, 0.8f), Vec4(to, 0.8f)}, 1, 7);
  glow(halo, (from + to) / 2.f, {5.4f, 0, 0}, (to - from) * 1.1f, Color(Vec3(color), 0.5f));
  const std::string number = std::to_string(i);
  return lit(hall, "stick " + number, "DefaultNoLight", stick) +
         lit(hall, "halo " + number, "AlphaNoLight", halo);
}

// Each gives way by himself, with his seat.
void audience(Grounds& hall) {
  constexpr float kApart = 17, kRow = 58, kRope = 27;
  constexpr int kSide = 7, kSticks = 4;
  const auto rowAt = [](float x) { return kRow - 0.0012f * x * x; };
  for (int i = -kSide; i < kSide; ++i) {
    const float x = kApart * (float(i) + 0.5f), outwards = std::copysign(kApart / 2, x);
    Sculptor it;
    it.paint({0.5f, 0.14f, 0.3f, 1}).box({0, 3.4f, 5.4f}, {7.2f, 6.2f, 1.6f}, 1.4f, 2);  // the seat's back
    it.paint(Color(1)).add(*things::spectator(i * 3 + 5 * kSide));
    std::string stick;
    if (i >= -kSticks && i < kSticks)
      stick = lightStick(hall, it, i, {outwards, 16, rowAt(x + outwards) - rowAt(x) - 2});
    hall.put(it.finish(), {x, rowAt(x)}, stick);
  }
  hall.blockBox({-kApart * kSide, kRow - 14}, {kApart * kSide, kRow + 10});
  for (int i = -2; i <= 2; ++i) {  // a rope of velvet before the stage
    Sculptor it;
    it.paint(kGold).lathe({{0, 12}, {1.3f, 11.4f}, {0.7f, 10}, {0.7f, 0}}, 10);
    if (i < 2)
      it.paint(kCarpet).limb(
          {{0, 10, 0, 0.8f}, {7, 7.6f, 0, 0.8f}, {13, 6.8f, 0, 0.8f}, {19, 7.6f, 0, 0.8f}, {26, 10, 0, 0.8f}},
          1, 7);
    hall.put(it.finish(), {26 * float(i), kRope});
  }
  hall.blockBox({-54, kRope - 3}, {54, kRope + 3});
}

// Where each of them sings. The middle one has records, too.
void microphones(Grounds& hall) {
  auto& it = hall.shape;
  for (const Vec2& idol : {kIdols[0].at, kIdols[2].at}) {
    constexpr float kBefore = 9;
    hall.block(idol + Vec2(0, kBefore), 4);
    it.at({idol.x, 0, idol.y + kBefore});  // at the mouth, as low as hides nothing of it
    it.paint(kDark).lathe({{0.5f, 16}, {0.5f, 1.2f}, {4, 0.8f}, {4, 0}}, 12);
    it.limb({{0, 15.6f, 0, 0.8f}, {0, 18, -1.6f, 0.9f}}, 1, 8);
    it.paint(kGold).ball({0, 18.8f, -2.2f}, Vec3(1.5f), 10);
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

// Upright, from one height and half width down to another.
void board(Sculptor& it, Color color, Vec3 middle, Vec2 top, Vec2 foot) {
  it.paint(color).surface(1, 1, [=](float u, float v) {
    const Vec2 edge = glm::mix(top, foot, v);
    return middle + Vec3(edge.y * (1 - 2 * u), edge.x, 0);
  });
}

// The street at dusk, with a way to a house at its end.
void streetBehind(Sculptor& it, Vec2 half) {
  const Color window{1, 0.86f, 0.5f, 1}, leaves{0.24f, 0.42f, 0.44f, 1};
  constexpr float kFar = 10;  // where the ground ends
  const Color skies[]{
      {0.36f, 0.32f, 0.66f, 1}, {0.5f, 0.38f, 0.7f, 1}, {0.72f, 0.46f, 0.68f, 1}, {0.95f, 0.6f, 0.62f, 1}};
  for (int i = 0; i < 4; ++i) {
    const float high = (half.y * 2 - kFar) / 4, top = half.y * 2 - high * float(i);
    board(it, skies[i], {0, 0, 0.4f}, {top, half.x}, {top - high, half.x});
  }
  things::disc(it.paint({1, 0.95f, 0.8f, 1}), {-3.4f, 27.6f, 0.5f}, Vec2(1.8f), 14);  // the moon
  board(it, {0.42f, 0.36f, 0.54f, 1}, {0, 0, 0.5f}, {kFar, half.x}, {0, half.x});
  board(it, {0.78f, 0.6f, 0.58f, 1}, {0, 0, 0.6f}, {kFar, 1.8f}, {0, 8});
  const struct {
    float x, half, foot, high;
    Color wall, roof;
  } houses[]{{0, 3.4f, kFar, 6, {0.66f, 0.46f, 0.62f, 1}, {0.46f, 0.3f, 0.5f, 1}},
             {8.6f, 4.4f, 7, 12, {0.56f, 0.46f, 0.7f, 1}, {0.3f, 0.44f, 0.54f, 1}},
             {-8.6f, 4.4f, 7, 11, {0.66f, 0.42f, 0.56f, 1}, {0.62f, 0.28f, 0.42f, 1}}};
  float before = 0.7f;
  for (const auto& each : houses) {
    const float top = each.foot + each.high;
    board(it, each.wall, {each.x, 0, before}, {top, each.half}, {each.foot, each.half});
    board(it, each.roof, {each.x, 0, before + 0.1f}, {top + 4, 0.6f}, {top, each.half + 0.8f});
    for (const float side : {-0.45f, 0.45f})
      board(it, window, {each.x + side * each.half, 0, before + 0.1f}, {top - 1.6f, 0.26f * each.half},
            {top - 4, 0.26f * each.half});
    before += 0.2f;
  }
  for (const float side : {-1.f, 1.f}) {  // trees along it
    board(it, kWood, {side * 5.2f, 0, 1.2f}, {12, 0.4f}, {6, 0.5f});
    things::disc(it.paint(leaves), {side * 5.2f, 13, 1.3f}, {2.4f, 3}, 16);
  }
}

// A door from which the curtain is tied back. Through it one sees the street at dusk.
void wayOut(Grounds& hall, Vec2 at) {
  constexpr float kHalf = 12, kHigh = 33, kUpright = 0.12f;
  Sculptor it;
  streetBehind(it, {kHalf, kHigh / 2});
  for (const float side : {-1.f, 1.f}) {
    it.paint(kGold).box({side * (kHalf + 1), kHigh / 2, 1}, {1.4f, kHigh / 2, 2}, 0.8f, 1);
    it.paint(Color(Vec3(kCurtain) * 1.5f, 1))
        .limb({{side * 12.4f, 29, 3, 4.4f},
               {side * 14, 23, 3, 3.6f},
               {side * 16, 15, 3, 2},
               {side * 16, 3, 3, 3.4f}},
              0.4f, 9);
    it.paint(kGold).ball({side * 16, 15, 4}, {2.6f, 1.2f, 1.6f}, 8);
  }
  it.paint(kGold).box({0, kHigh + 1, 2}, {kHalf + 6, 1.6f, 3.6f}, 1, 1);
  it.paint(Color(1)).at({0, kHigh + 7, 5.4f}, Vec3(0), Vec3(6.6f)).add(*roundSign(Emblem::Shops, kGold));
  const MeshPtr door = it.finish();  // upright for those who look down on it, from the middle
  for (Vec3& each : door->positions) each.x -= kUpright * each.y;
  hall.addModel("wayOut", door);
  hall.portal("mapsv11", at, 0, {0, 20}, {{"wayOut", at}});
}

Bytes makeHall() {
  Grounds hall(maps::kHall, {560, 400});
  hall.isIndoors = true;
  ground(hall);
  curtain(hall);
  keepCameraInside(hall);
  audience(hall);
  microphones(hall);
  lights(hall);
  wayOut(hall, kWayOut);
  hall.add(R"(<Object name="posJoin" position="0 0 0"/><Object name="posCamera" position="0 22 -20"/>)");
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
  pack.setTemplate(xml(
      R"(<Object name="{}"><Model file="bouquet" name="bouquet" position="-8 -7 5"/></Object>)", pack.id()));
}

const Adds hall([](Workshop& shop) {
  shop.addBuiltIn("Data/Android/ImgMap5.bytes", makeHall);
  shop.addPack(AssetKind::Scene, kBouquet, makeBouquet);
});

}  // namespace
}  // namespace content
