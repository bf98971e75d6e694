// Where players marry: a garden with an arch of flowers, the hall behind it, and what a ceremony brings
// there.
#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/cameraRig.h"
#include "content/places/details.h"
#include "content/places/roses.h"
#include "content/places/weddingHall.h"
#include "content/tables/modelIds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// A name here hides the same one in content::paint, because lookup stops in content before it
// reaches what the using directive offers.
const Color kGrass{0.6f, 0.83f, 0.5f, 1}, kRose{1, 0.72f, 0.8f, 1}, kSand{0.97f, 0.9f, 0.78f, 1},
    kGold{1, 0.82f, 0.4f, 1}, kDanceFloor{1, 0.86f, 0.8f, 1}, kMarble{0.98f, 0.95f, 0.93f, 1},
    kFloor{0.98f, 0.88f, 0.82f, 1}, kCream{1, 0.92f, 0.86f, 1}, kSilk{1, 0.97f, 0.94f, 1},
    kBlush{1, 0.83f, 0.88f, 1};

// Two pillars and a bow of blossoms.
void arch(Grounds& ground, Vec2 at, float wide, float high) {
  Sculptor it;
  for (const float side : {-1.f, 1.f})
    it.paint(kWhite).limb({{side * wide, 0, 0, 2.2f}, {side * wide, high, 0, 2}}, 1, 10);
  constexpr int kBlossoms = 32;  // in two rows, for both sides
  for (int i = 0; i < kBlossoms; ++i) {
    // Both ends of the half circle are reached, hence the division by kBlossoms - 1: the first and
    // last blossom sit over the pillars.
    const float a = glm::pi<float>() * float(i) / (kBlossoms - 1);
    const float row = i % 2 ? 1.f : -1.f, out = wide * (1 + 0.056f * row);
    // The bow is only 0.7 as high as a half circle. In the garden, with 39 and 43, the outer row
    // has its top near 43 + 41.2 * 0.7 = 71.8.
    const Vec3 middle{-std::cos(a) * out, high + std::sin(a) * out * 0.7f, 0};
    for (const float side : {0.f, 180.f})
      it.paint(Color(1))
          .at(middle, {0, side, float(i) * 50}, Vec3(wide * (0.13f + 0.016f * std::sin(float(i) * 5))))
          .add(*things::roses(i % 3 ? 3 : 1));
    // Drops the placement of the last blossom, since the lights are given in the arch's own
    // coordinates.
    it.at();
    const float in = wide * 0.84f;  // fairy lights
    it.paint(shining({1, 0.93f, 0.7f, 1}))
        .ball({-std::cos(a) * in, high + std::sin(a) * in * 0.7f, 2.4f}, Vec3(wide * 0.028f), 10);
  }
  for (const float side : {-1.f, 1.f}) {  // they wind around the pillars, too, on a garland
    // A point on a spiral around the pillar: it climbs from 4 to 96 percent of the height in 11.7
    // radians, not quite two turns. Garland and lights both take their places from it, so the
    // lights follow the garland.
    const auto place = [&](float part, float out) {
      const float around = part * 11.7f;
      return Vec3(side * wide + out * std::sin(around), high * (0.04f + 0.92f * part),
                  out * std::cos(around));
    };
    std::vector<Vec4> garland;
    for (int i = 0; i <= 24; ++i) garland.emplace_back(place(float(i) / 24, 2.15f), 0.45f);
    it.paint(kLeaf).limb(garland, 1, 6);
    for (int i = 0; i <= 12; ++i) {
      const float part = float(i) / 12;
      it.paint(i % 3 == 1 ? kRose : shining({1, 0.93f, 0.7f, 1})).ball(place(part, 2.3f), Vec3(0.85f), 8);
    }
  }
  ground.addModel("arch", it.finish());
  ground.put("arch", at, 0);
  // Only the pillars are blocked, so that one can walk through the arch.
  for (const float side : {-wide, wide}) ground.block(at + Vec2(side, 0), 4);
}

// --- The garden

constexpr Vec2 kChapel{164, -372};  // beside the gates, as one sees it

// A cake on a table, and what the guests have brought.
void presents(Grounds& garden, Vec2 at) {
  Sculptor it;
  it.paint(kWhite).lathe({{0, 14}, {17, 14}, {17.6f, 13}}, 24);
  constexpr int kFolds = 20;
  for (int i = 0; i < kFolds; ++i)  // of the cloth
    it.paint(i % 2 ? kWhite : Color(0.97f, 0.84f, 0.86f, 1)).surface(1, 1, [i](float u, float v) {
      // Each strip takes 18 degrees. The cloth draws in from 17.6 at the table's edge to 16.4 at
      // the ground.
      const float a = (float(i) + 1 - u) * kTurn / kFolds, out = 17.6f - 1.2f * v;
      return Vec3(std::sin(a) * out, 13 * (1 - v), std::cos(a) * out);
    });
  // Spreads balls over the half circle towards +z alone, each in the middle of its share: 7 of
  // them go from -77 to 77 degrees. They take the paint that was set before the call.
  const auto inFront = [&](int count, float out, float high, float size) {
    for (int i = 0; i < count; ++i) {
      const float a = glm::pi<float>() * ((float(i) + 0.5f) / float(count) - 0.5f);
      it.ball({std::sin(a) * out, high, std::cos(a) * out}, Vec3(size), 5);
    }
  };
  it.paint(kRose).lathe({{17.8f, 12.6f}, {18.2f, 11.6f}, {17.6f, 10.6f}}, 24);
  inFront(7, 18, 11.4f, 1.5f);
  for (int i = 0; i < 3; ++i) {
    // The tiers begin at 14, 20 and 26 with radii of 9, 6.4 and 3.8. The first stands on the
    // table's top at 14, and the last ends at 32, below the two hearts' halves at 34.
    const float foot = 14 + 6 * float(i), wide = 9 - 2.6f * float(i);
    it.paint(i % 2 ? kRose : kWhite)
        .lathe({{0, foot + 6}, {wide - 0.6f, foot + 6}, {wide, foot + 5}, {wide, foot}}, 20);
    it.paint(i % 2 ? kWhite : kCoral);  // cream and berries
    inFront(9 - 2 * i, wide + 0.1f, foot + 0.7f, 0.9f);
  }
  it.paint(kCoral).ball({-1.1f, 34, 0}, {1.6f, 1.6f, 1}, 8).ball({1.1f, 34, 0}, {1.6f, 1.6f, 1}, 8);
  struct Box {
    Vec3 at;
    float half;
    Color color, ribbon;
  };
  // The second box stands on the third: 12.4 - 3.6 and 4.4 + 4.4 are both 8.8. If one changes, the
  // other has to follow.
  for (const Box& box : {Box{{13, 5, 22}, 5, kMint, kWhite},
                         {{26, 12.4f, 14}, 3.6f, kSun, kCoral},
                         {{26, 4.4f, 14}, 4.4f, kLilac, kSun}}) {
    it.paint(box.color).box(box.at, Vec3(box.half), 0.6f, 1);
    // The ribbon is 0.2 larger than the box, or it would vanish inside.
    it.paint(box.ribbon).box(box.at, {0.9f, box.half + 0.2f, box.half + 0.2f}, 0.3f, 1);
    for (const float side : {-1.f, 1.f})
      it.ball(box.at + Vec3(side * 1.5f, box.half + 0.9f, 0), {1.6f, 0.9f, 0.8f}, 6);
  }
  garden.addModel("presents", it.finish());
  garden.put("presents", at, 20);
  garden.light(at + Vec2(0, 14), 90, {1, 0.76f, 0.46f, 1});
  garden.block(at + Vec2(13, 22), 7);
  garden.block(at + Vec2(26, 14), 6);
}

// Where the couple stands, there is no border beside the way.
bool isOnMarble(float z) { return std::abs(z - 16) < 46; }

// Adds its plants by name and then puts them by these names; details::bed() is given two of them
// as well. All is laid out around the way along x = 0, with trees and blocks on ellipses and the
// hedge in straight lines outside them.
void greenery(Grounds& garden) {
  garden.addModel("blossom", things::tree(details::glowing(kRose), 58));
  garden.addModel("white", things::tree(details::glowing({1, 0.96f, 0.96f, 1}), 52));
  garden.addModel("roses", details::tulips(kCoral));
  garden.addModel("lilies", details::tulips(kWhite));
  constexpr int kTrees = 26;
  for (int i = 0; i < kTrees; ++i) {
    const float a = kTurn * float(i) / kTrees;
    const Vec2 at{std::sin(a) * 262, std::cos(a) * 212};
    if (at.y > 150 && std::abs(at.x) < 160) continue;     // one looks in from there
    if (std::abs(at.x) < 80) continue;                    // the way through
    if (at.y < 0 && std::abs(at.x - 120) < 36) continue;  // the chapel is seen there
    garden.put(i % 2 ? "blossom" : "white", at, 9, float(i * 50), 1.1f);
  }
  // Nobody goes out between them. The hedge closes the gap behind the gate.
  for (float a = 0; a < 360; a += 4) {
    // The largest step between two blocks is 270 * 0.07 = 19, less than the 24 that two radii
    // make, so they overlap.
    const Vec2 at = Vec2(std::sin(glm::radians(a)), std::cos(glm::radians(a))) * Vec2(270, 220);
    // Towards the hall, those within 8 degrees of the middle are left out. The next, at 12
    // degrees, stand at x = 56 and reach in to 44, which leaves a way of 88.
    if (at.y > 0 || std::abs(at.x) > 44) garden.block(at, 12);
  }
  for (int i = 0; i < 30; ++i) {
    // The division has to stay one of whole numbers: 0 and 1 share a z, one on each side, and
    // every further pair lies 25 beyond.
    const float z = 186 - float(i / 2) * 25;
    if (isOnMarble(z)) continue;
    garden.put(i % 4 < 2 ? "roses" : "lilies", {i % 2 ? 30.f : -30.f, z}, 0, float(i * 40));
  }
  garden.addModel("lantern", details::lantern(kGold));
  // Ten steps, from 177.5 to -128.5. Those at 41.5, 7.5 and -26.5 are on the marble and get half
  // the light, but no lanterns.
  for (float z = 177.5f; z > -130; z -= 34) {
    if (!isOnMarble(z))
      for (const float x : {-38.f, 38.f}) garden.put("lantern", {x, z}, 0);
    garden.light({0, z}, 84, (isOnMarble(z) ? 0.5f : 1.f) * Color(1, 0.74f, 0.4f, 1));
  }
  for (const Vec2 lit : {Vec2(0, 312), Vec2(20, 396), Vec2(38, 480)}) {  // outside it goes on
    for (const float x : {-38.f, 38.f}) garden.put("lantern", lit + Vec2(x, 0), 0);
    garden.light(lit, 84, {1, 0.74f, 0.4f, 1});
  }
  constexpr float kSide = 300, kBack = -232, kFront = 286, kWay = 30;
  for (const float side : {-1.f, 1.f}) {  // a hedge all around, open where the path runs through
    const auto along = [&](Vec2 from, Vec2 to, bool hasLights) {  // it looks inwards
      Sculptor it;
      // Mirroring x turns the direction of a stretch around, so its ends are swapped, too.
      // Otherwise the hedge on that side would look outwards.
      side < 0 ? details::hedge(it, to * Vec2(-1, 1), from * Vec2(-1, 1), 14, hasLights)
               : details::hedge(it, from, to, 14, hasLights);
      // Two stretches begin at x = 300, so the name needs both parts of the start, and the side as
      // well. That makes six different names.
      const std::string name = xml("hedge {} {}", side * from.x, from.y);
      garden.addModel(name, it.finish());
      // The points are in the garden's coordinates already, so the model goes to the origin.
      garden.put(name, {0, 0}, 0);
    };
    along({kWay, kBack}, {kSide, kBack}, true);
    along({kSide, kBack}, {kSide, kFront}, false);
    along({kSide, kFront}, {kWay, kFront}, true);
    for (const float end : {kBack, kFront})
      garden.put(Sculptor().paint({0.4f, 0.68f, 0.4f, 1}).ball({0, 11, 0}, {9, 11, 8}, 11).finish(),
                 {side * 32, end});
    for (int i = 0; i < 7; ++i)  // an avenue, behind those who look in
      garden.put(i % 2 ? "blossom" : "white", {side * (92 + 16 * float(i % 3)), 530 + 50 * float(i)}, 0,
                 float(i * 50), 1.1f);
    garden.lamp({side * 92, -120});
    garden.light({side * 70, 100}, 70, {1, 0.74f, 0.4f, 1});
    garden.light({side * 62, 184}, 60, {1, 0.74f, 0.4f, 1});
    details::bed(garden, {side * 92, -34}, {{"lilies", 7}, {"roses", 14}});
    details::bed(garden, {side * 64, 177}, {{"roses", 4}, {"lilies", 7}});
  }
}

// A bow is tied to its back.
MeshPtr festiveBench() {
  // The bow lies around z = -7, with loops rising from the knot and tails hanging from it. That is
  // the back, so a bench that is not turned looks along +z.
  Sculptor it;
  it.paint(Color(1)).add(*things::bench(kWhite, kGold));
  it.paint(kCoral).ball({0, 13.6f, -7}, Vec3(1.3f), 7);
  for (const float side : {-1.f, 1.f})
    it.limb({{side, 13.6f, -7, 0.5f}, {side * 4.4f, 15, -7.2f, 2}}, 0.5f, 7)
        .limb({{side * 0.6f, 13, -7, 0.5f}, {side * 2.2f, 7.6f, -7, 1}}, 0.4f, 5);
  return it.finish();
}

// Adds the models it names, then lays the ground, then puts what stands on it, and last the ways
// in and out. The heights settle what covers what: the lawn is at 0, the side path at 0.12, the
// main one at 0.15 and the round place at 0.2.
Bytes makeGarden() {
  Grounds garden(maps::kWeddingGarden, {568, 464});
  garden.hasDays = true;
  garden.moon = {0, 0.2f};  // out of sight
  garden.addModel("bench", festiveBench());
  garden.addModel("lamp", things::lamp());
  garden.addModel("hallGate", things::gate(kRose, Emblem::Rings));
  garden.addModel("parkGate", things::gate(kMint, Emblem::Tree));
  garden.disc({0, 0}, 1400, kGrass, 0, Cover::Lawn);
  garden.daisies({300, 250});
  garden.path({{0, 230}, {0, -240}, {30, -290}, {kChapel.x, -330}}, 44, kSand, 0.15f, Cover::Gravel);
  garden.path({{0, 200}, {0, 330}, {60, 480}, {-50, 720}, {40, 1150}}, 44, kSand, 0.15f, Cover::Gravel);
  garden.path({{0, 16}, {-60, 24}, {-92, 12}, {-132, -30}, {-140, -90}, {-100, -156}, {-30, -200}, {0, -206}},
              34, kSand, 0.12f, Cover::Gravel);
  garden.disc({0, 16}, 52, kSand, 0.2f, Cover::Gravel);
  // The smaller a disc, the higher it lies, so each shows as a ring around the next: 48 is at
  // 0.244, 43 at 0.254 and 22.6 at 0.295.
  for (const auto& [size, color] :
       {std::pair(48.f, kMarble), {43.f, kRose}, {41.f, kMarble}, {24.f, kRose}, {22.6f, kMarble}})
    garden.disc({0, 16}, size, color, 0.34f - 0.002f * size);
  greenery(garden);
  arch(garden, {0, 16}, 39, 43);  // who comes from the hall is seen from before it
  // At x = 66 the turn is -148, which looks along {-0.53, -0.85}: inwards, and down the garden.
  for (const float side : {-1.f, 1.f})
    for (const float z : {82.f, 120.f}) garden.seatForTwo({side * 66, z}, side * -148);  // towards the arch
  presents(garden, {98, 30});
  beyond::chapel(garden, kChapel, 0.8f);
  for (const Vec2 tree : {Vec2(-34, -430), Vec2(14, -400), kChapel + Vec2(92, -30)})
    garden.put("farBlossom", tree, 0, tree.x, 0.46f);
  beyond::hills(garden, -1000);
  beyond::wood(garden, {{{-760, -440}, {-110, -560}, 13}, {{300, -520}, {760, -440}, 10}});
  beyond::country(garden);
  garden.gate("hallGate", "wedding2", {0, -214}, 0);
  garden.gate("parkGate", "pathPark", {-100, -4}, 30);
  // The same point as posJoin below.
  garden.arrival("pathPark", {0, 146});
  garden.add(
      R"(<Particles name="petals" position="0 70 46" rate="9" lifetime="9" speed="1 4" size="1.2 2.2" angle="80" extent="110"
               gravity="1.4" color="#ffd3e0" colors="#ffffff00, #ffffff, #ffffff, #ffffff00"/>
    <Object name="posJoin" position="0 0 146"/>)");
  return garden.write();
}

// --- The hall

const Grounds::Blocks forTheParty{
    {maps::kWeddingHall, kPianoAt - Vec2(0, 12), 16}, {maps::kWeddingHall, kCakeAt, 10},
    {maps::kWeddingHall, kBalloonsAt[0], 6},          {maps::kWeddingHall, kBalloonsAt[1], 6},
    {maps::kWeddingHall, kBalloonsAt[2], 6},          {maps::kWeddingHall, kBalloonsAt[3], 6}};

// Twelve seats in three rows. Since a bench looks along +z by itself, half a turn makes it face
// the altar.
void benches(Grounds& hall) {
  for (const float side : {-1.f, 1.f})
    for (const float x : {62.f, 96.f})
      for (const float z : {44.f, 78.f, 112.f}) hall.seatForTwo({side * x, z}, 180);
}

// It is a round tent of so many panels of cloth. One sees it from within alone, and all that hangs in it.
constexpr int kPanels = 24, kClosed = 14;  // the others are tied back, two before each way to the garden
// The radius of the curtains, the height where they meet the roof, and the height at which the
// open ones are gathered. curtains() and roof() both start from kEaves, so no gap opens between
// them.
constexpr float kTent = 203, kEaves = 120, kTied = 58;

// A panel is 15 degrees wide: 0 begins at 105, 7 at 0 and 14 at -105. The closed ones thus span
// 210 degrees around the altar, and panel 24 falls on panel 0 again.
float yawInTent(float panel) { return 105 - 15 * panel; }  // 0 is behind the altar

// The minus puts yaw 0 at -z, so panel 7 gives {0, high, -out}. Fractions are places between two
// seams, which the surfaces below rely on.
Vec3 inTent(float panel, float out, float high) {
  const float a = glm::radians(yawInTent(panel));
  return {std::sin(a) * out, high, -std::cos(a) * out};
}

// kPanels has to be even for the two colours to alternate where the last panel meets the first,
// too.
Color clothOf(int panel) { return details::glowing(panel % 2 ? kSilk : kBlush); }

// All on the same round wall. Folds are seen in its shades alone: from outside, their sides would be stripes
// in the air.
void putRound(Grounds& hall, Sculptor& it, float out) {
  // Only the positions are changed. Normals and colours stay as the folds made them, and they are
  // what still shows the folds.
  Mesh flat = *it.finish();
  for (Vec3& each : flat.positions) {
    // No point may lie on the axis, where x and z are both 0 and normalize() has no direction to
    // give. roof() begins there and adds its mesh without this function.
    const Vec2 at = out * glm::normalize(Vec2(each.x, each.z));
    each = {at.x, each.y, at.y};
  }
  hall.shadowless.paint(Color(1)).add(flat);
}

// What looks along +z then looks at the people. It is flat, for the same reason.
Sculptor& facingThem(Sculptor& it, float panel, float out, float high, float size = 1) {
  // At panel 7 nothing is turned; at panel 0 the turn is -105, back towards the middle. The
  // placement stays set, so whoever passes hall.shadowless has to end with at().
  return it.at(inTent(panel, out, high), {0, -yawInTent(panel), 0}, {size, size, 0.3f * size});
}

void curtains(Grounds& hall) {
  constexpr int kFolds = 4;
  constexpr float kDeep = 1.7f;
  const auto widthAt = [](float high) {  // of one that is tied back, as a part of its panel
    // 0 at the eaves and 1 at the tie. The width falls from 1 to 0.18 there, where both formulas
    // agree, and opens again to about 0.25 at the ground.
    const float below = (kEaves - high) / (kEaves - kTied);
    return below < 1 ? 1 - 0.82f * std::pow(below, 1.5f) : 0.18f + 0.08f * (below - 1);
  };
  Sculptor cloth, poles;
  // Closed cloth falls straight, so one row is enough; tied cloth needs ten to follow the curve of
  // widthAt(). Six columns go to each fold.
  for (int i = 0; i < kPanels; ++i)
    cloth.paint(clothOf(i)).surface(kFolds * 6, i < kClosed ? 1 : 10, [=](float u, float v) {
      // Even panels hold on to the seam where they begin, odd ones to that where they end. At the
      // tie, panel 14 covers 14 to 14.18 and panel 15 covers 15.82 to 16, so the way out is open
      // between them.
      const float high = kEaves * (1 - v), wide = i < kClosed ? 1 : widthAt(high),
                  place = i % 2 ? 1 - wide * (1 - u) : wide * u;
      return inTent(float(i) + place, kTent - wide * kDeep * std::cos(u * kFolds * kTurn), high);
    });
  // This has to come before putRound(), which makes all radii equal. The shade is 1 where a fold
  // comes nearest, at 201.3, and 0.9 where it is deepest, at 204.7.
  cloth.tint(0, [=](Vec3 at) {  // shade lies in the folds
    return 1 - 0.05f * (glm::length(Vec2(at.x, at.z)) - kTent + kDeep) / kDeep;
  });
  // The even seams from 14 to 24, where two open curtains are tied: six poles for five openings.
  for (int i = kClosed; i <= kPanels; i += 2) {
    poles.paint(kGold).surface(4, 1, [=](float u, float v) {
      // Half a round pole, bulging inwards by 2. putRound() flattens it afterwards, and its
      // normals keep it looking round.
      const float round = std::sin(u * kTurn / 2);
      return inTent(float(i) + 0.07f * (u - 0.5f), kTent - 2 * round, kEaves * (1 - v));
    });
    // The roses hide the narrowest place of the cloth. The last at() clears the placement on the
    // shared Sculptor.
    facingThem(hall.shadowless.paint(Color(1)), float(i), kTent - 6, kTied, 9).add(*things::roses(3)).at();
  }
  putRound(hall, cloth, kTent);
  putRound(hall, poles, kTent - 3);
}

// Cloth and coloured lamps hang before the curtains in bows, from rose to rose.
void lamps(Grounds& hall) {
  constexpr int kInBow = 8;
  constexpr float kAround = 189, kHigh = 62, kSag = 10;
  const Color colors[]{kSun, kCoral, kWhite, kMint, kRose};
  // A parabola between two seams: 0 at a whole panel, 10 halfway and 7.5 at a quarter. Cord, lamps
  // and cloth all take it, so they hang alike.
  const auto sag = [](float panel) {
    const float middle = 2 * glm::fract(panel) - 1;
    return kSag * (1 - middle * middle);
  };
  Sculptor cloth, strings;
  // One column for each lamp, so that the corners of the cord are just where the lamps hang.
  strings.paint(kDark).surface(kClosed * kInBow, 1, [&](float u, float v) {
    return inTent(kClosed * u, kAround, kHigh + 0.5f - v - sag(kClosed * u));
  });
  for (int i = 0; i < kClosed * kInBow; ++i) {
    const float panel = float(i) / kInBow;
    facingThem(strings, panel, kAround - 1, kHigh - 2.4f - sag(panel));
    // The disc is flat and faces the people; the small white one, 0.2 before it, is its gleam.
    things::disc(strings.paint(shining(colors[i % 5])), {}, Vec2(2.4f), 11);
    things::disc(strings.paint(shining(kWhite)), {-0.8f, 0.9f, 0.2f}, Vec2(0.6f), 6);
  }
  for (int bow = 0; bow < kClosed; ++bow)
    cloth.paint(details::glowing(kSilk)).surface(8, 9, [=](float u, float v) {
      // At a seam the cloth is gathered, with loose at 0, an edge at 65 and no folds. In the
      // middle loose is 1, the edge is at 55 and the folds are deepest.
      const float loose = sag(u) / kSag, edge = kHigh + 3 - kSag * loose,
                  away = kAround + 7 - loose * (3 * v + std::cos(v * 6 * glm::pi<float>()));
      return inTent(float(bow) + u, away, glm::mix(kHigh + 16 - kSag * loose / 2, edge, v));
    });
  // One more than there are bows, as both ends need roses.
  for (int bow = 0; bow <= kClosed; ++bow)
    facingThem(hall.shadowless.paint(Color(1)), float(bow), kAround, kHigh + 2, 7)
        .add(*things::roses(3))
        .at();
  putRound(hall, cloth, kAround + 6);
  // Added as it is: cord and lamps lie on nearly one radius already, within the 195 of the cloth.
  hall.shadowless.paint(Color(1)).add(*strings.finish());
}

// Lamps hang along its seams, and a border around its edge.
void roof(Grounds& hall) {
  constexpr float kRise = 76;
  // out is a part of the radius: 1 gives the eaves at 120 and 0 the peak at 196. The power makes
  // the roof steeper towards the middle.
  const auto at = [](float panel, float out) {
    return inTent(panel, kTent * out, kEaves + kRise * std::pow(1 - out, 1.4f));
  };
  Sculptor it;
  for (int i = 0; i < kPanels; ++i) {
    it.paint(clothOf(i)).surface(4, 6, [=](float u, float v) {
      // Between two seams the cloth sags, by 4 at the edge and not at all at the peak, where the
      // panels meet.
      return at(float(i) + u, v) - kUp * (16 * u * (1 - u) * v);
    });
    for (int half = 0; half < 2; ++half)
      it.paint(half ? kRose : kSilk).surface(6, 1, [=](float u, float v) {
        // Two scallops to a panel, 9 deep at their ends and 15 in the middle. They start 2 above
        // the eaves and 4 before the curtains, and so cover the joint.
        return inTent(float(i) + (float(half) + u) / 2, kTent - 4, kEaves + 2 - v * (9 + 24 * u * (1 - u)));
      });
  }
  // Every second seam has eight lamps, 96 in all. They hang 2 below the cloth, and none is at the
  // peak or at the edge.
  for (int i = 1; i < kPanels; i += 2)
    for (int j = 1; j < 9; ++j)
      it.paint(shining(j % 2 ? kSun : kCoral))
          .at(at(float(i), float(j) / 9) - kUp * 2.f)
          .lathe({{2.6f, 0}, {1.8f, -2.3f}, {0, -3}}, 6, 1)
          .at();
  // A copy, because its normals are overwritten before it is added.
  Mesh cloth = *it.finish();
  std::ranges::fill(cloth.normals, kUp);  // the sun shines through it
  hall.shadowless.paint(Color(1)).add(cloth);
}

// At night it is lit from all sides.
void shine(Grounds& hall) {
  const Color warm{1, 0.8f, 0.56f, 1};
  hall.light({0, -92}, 130, warm);
  hall.light({0, 60}, 150, warm);
  for (float panel = 0; panel < kPanels; panel += 2) {
    const Vec3 at = inTent(panel, kTent - 30, 0);
    hall.light({at.x, at.z}, 110, warm);
  }
}

// Around it lies a garden.
void trees(Grounds& hall) {
  constexpr int kTrees = 34;
  hall.addModel("blossom", things::tree(kRose, 58));
  hall.addModel("white", things::tree({1, 0.96f, 0.96f, 1}, 52));
  for (int i = 0; i < kTrees; ++i) {
    // These angles count from +z, where the curtains are open. Behind the altar the closed ones
    // would hide any tree, so none stands there.
    const float a = glm::radians(-95 + 190 * float(i) / (kTrees - 1)), away = i % 2 ? 400.f : 460.f;
    const Vec2 at{std::sin(a) * away, std::cos(a) * away};
    if (std::abs(at.x) > 50) hall.put(i % 3 ? "blossom" : "white", at, 0, float(i * 50), 1.3f);
  }
  hall.path({{0, 210}, {0, 330}, {60, 480}, {-50, 720}, {40, 1150}}, 44, kSand, 0.03f, Cover::Gravel);
  beyond::country(hall);
}

// Called once for the scene and once for the grid; nothing in it is random, so both fit together.
// The marks on the floor rise from 0.05 to 0.3 in the order in which they cover each other.
Grounds groundsOfHall() {
  const Color dais{1, 0.92f, 0.88f, 1};
  Grounds hall(maps::kWeddingHall, {432, 432});
  hall.hasDays = true;
  hall.addModel("bench", festiveBench());
  hall.addModel("gate", things::gate(kMint, Emblem::Tree));
  hall.disc({0, 0}, 1400, kGrass, 0, Cover::Lawn);
  hall.disc({0, 0}, 214, kFloor, 0.05f, Cover::Slabs);
  trees(hall);
  hall.disc({0, -20}, 96, kGold, 0.06f);
  hall.disc({0, -20}, 93, kDanceFloor, 0.08f);
  hall.path({{0, 190}, {0, 60}, {0, -96}}, 36, kGold, 0.1f);
  hall.path({{0, 190}, {0, 60}, {0, -96}}, 32, kCoral, 0.14f);
  hall.disc({0, -92}, 46, kGold, 0.18f);
  hall.disc({0, -92}, 43, dais, 0.22f);
  hall.disc({0, -92}, 34, kRose, 0.26f);
  hall.disc({0, -92}, 32, dais, 0.3f);
  for (int i = 0; i < 60; ++i) {  // petals that somebody has strewn
    const float a = float(i) * 2.4f;
    // The petals end at z = -44, just short of the gold disc, which begins at -46 and has the same
    // height. To the sides they stay on the carpet, which is 16 wide from its middle.
    const Vec2 at{12.4f * std::sin(a * 3.1f), 180 - 3.8f * float(i)},
        half = 1.5f * Vec2(std::sin(a), std::cos(a));
    hall.path({at - half, at + half}, 1.8f, i % 3 ? kRose : kWhite, 0.18f);
  }
  arch(hall, {0, -134}, 28, 30);
  benches(hall);
  curtains(hall);
  hall.blockOutside(196);  // at the curtains, and on the other side before the floor ends
  lamps(hall);
  roof(hall);
  shine(hall);
  hall.addModel("roses", things::flowers(kRose));
  for (const float side : {-1.f, 1.f})
    for (float z = -60; z > -130; z -= 14) hall.put("roses", {side * 52, z}, 6, z);
  hall.addModel("tulips", details::tulips(kCoral));
  for (const float side : {-1.f, 1.f})
    for (const float z : {27.f, 61.f, 95.f, 129.f}) hall.put("tulips", {side * 24, z}, 0, z);
  hall.gate("gate", "wedding1", {-168, 10}, 70);
  hall.arrival("wedding1", {0, 134});
  hall.add(R"(<Object name="posJoin" position="0 0 134"/>)");
  return hall;
}

// --- What comes with a ceremony

// Around the place before the altar. They end where they begin.
void makeRig(AssetPack& pack) {
  constexpr Vec3 kFaces{0, 24, 0}, kAisle{2, 19, 63}, kAround{0, 15, 14};
  // The first and last entry of each list are alike, which lets it repeat without a jump. Whoever
  // changes one has to change the other.
  pack.add(rigOf({{{{16, 36, -14}, kAisle}, {{11, 34, -14}, kAisle}, {{16, 36, -14}, kAisle}},
                  {{{-16, 30, 106}, kFaces}, {{12, 27, 104}, kFaces}, {{-16, 30, 106}, kFaces}},
                  {{{38, 54, 136}, kAround}, {{20, 46, 122}, kAround}, {{38, 54, 136}, kAround}}},
                 8),
           "rig");
  // File and clip refer to the name given to add() above. Nothing plays by itself, so the clip has
  // to be started.
  pack.setTemplate(
      xml(R"(<Model file="rig" name="{}"><Animation clip="rig#fly" autoPlay="false"/></Model>)", pack.id()));
}

void makeMusic(AssetPack& pack) {
  pack.setTemplate(xml(R"(<Object name="{}">
    <Object name="1"><SoundSource sound="Sound/weddingWalk" loop="true"/></Object>
    <Object name="2"><SoundSource sound="Sound/weddingJoy" loop="true"/></Object></Object>)",
                       pack.id()));
}

void makePetals(AssetPack& pack) {
  pack.setTemplate(xml(R"(<Object name="{}">
    <Particles name="petals" rate="40" lifetime="5" speed="3 9" size="1.2 2.4" angle="70" extent="46" gravity="3"
               color="#ffc2d4" colors="#ffffff00, #ffffff, #ffffff, #ffffff00"/></Object>)",
                       pack.id()));
}

// Its lid is open towards the guests, so that one sees who plays.
MeshPtr grandPiano() {
  constexpr float kHalf = 17, kFront = -1, kLong = 33, kFoot = 9.4f, kTop = 16, kOpen = 32;
  constexpr int kAlong = 16;
  // way is 0 at the keys and 1 at the tail. The straight side stays at x = 17, while the bent one
  // goes from -17 to 2 by way 0.75; from 0.8 on, both are rounded.
  const auto edge = [](bool isBent, float way) {  // from the keys to the tail
    const float tail = std::max(way - 0.8f, 0.f) / 0.2f, round = 8 * (1 - std::sqrt(1 - tail * tail)),
                aside = isBent ? -kHalf + 19 * glm::smoothstep(0.12f, 0.75f, way) + round : kHalf - round;
    return Vec2(aside, kFront - kLong * way);
  };
  // Fills the outline between both edges, from the tail at v = 0 to the keys at v = 1. Strings and
  // lid use it.
  const auto flat = [&](float u, float v) { return glm::mix(edge(false, 1 - v), edge(true, 1 - v), u); };
  Sculptor it;
  // Walls along the outline, for the body and again for the lid. aside shifts them: with kHalf the
  // straight side comes to x = 0, and the lid can turn about it.
  const auto sides = [&](float top, float foot, float aside) {
    for (const bool isBent : {false, true})
      it.surface(kAlong, 1, [&](float u, float v) {
        // The two sides are walked in opposite directions, so that both look outwards.
        const Vec2 at = edge(isBent, isBent ? u : 1 - u);
        return Vec3(at.x - aside, glm::mix(top, foot, v), at.y);
      });
    it.surface(1, 1, [&](float u, float v) {
      return Vec3(kHalf * (1 - 2 * u) - aside, glm::mix(top, foot, v), kFront);
    });
  };
  it.paint(kWhite);
  sides(kTop, kFoot, 0);
  it.paint(kGold).surface(1, kAlong, [&](float u, float v) {
    const Vec2 at = flat(u, v);
    return Vec3(at.x, kTop - 0.6f, at.y);
  });
  constexpr float kThick = 1.3f;
  // The hinge is at x = 17. Turned by -32 degrees, the far edge, 34 away, rises by 34 * sin(32) =
  // 18.
  it.at({kHalf, kTop + 0.4f, 0}, {0, 0, -kOpen}).paint(kWhite);
  sides(kThick, 0, kHalf);
  // The underside runs through u backwards and thus looks down.
  for (const float side : {kThick, 0.f})  // of the lid
    it.paint(side > 0 ? kWhite : kCream).surface(1, kAlong, [&](float u, float v) {
      const Vec2 at = flat(side > 0 ? u : 1 - u, v);
      return Vec3(at.x - kHalf, side, at.y);
    });
  it.at().paint(kGold).rod({-9, kTop, -8}, {-5, kTop + 13, -8}, 0.4f);
  it.paint(kWhite).box({0, 11.6f, 1.6f}, {kHalf, 2.2f, 4}, 0.8f);
  it.paint(kCream).box({0, 13.6f, 2.6f}, {15.4f, 0.5f, 2.4f}, 0.2f);
  // Of every seven places, 2 and 6 stay empty, which gives the groups of two and three black keys.
  for (int i = 0; i < 13; ++i)
    if (i % 7 != 2 && i % 7 != 6)
      it.paint(kDark).box({-13.f + float(i) * 2.2f, 14.3f, 1.6f}, {0.6f, 0.5f, 1.4f}, 0.2f);
  it.paint(kWhite).at({0, kTop + 3.4f, -2.4f}, {-14, 0, 0}).box({}, {9, 3.8f, 0.4f}, 0.3f, 1);
  it.paint(kCream).box({0, 0.2f, 0.5f}, {5, 3.2f, 0.2f}, 0.1f, 1).at();
  for (const Vec2& leg : {Vec2(-14, 1), Vec2(14, 1), Vec2(9, -27)})
    it.paint(kGold).limb({{leg.x, 0, leg.y, 1.1f}, {leg.x, 10, leg.y, 1.7f}}, 1, 8);
  // The stool; makePiano() seats the player at the same z of 14.
  it.paint(kCoral).box({0, 7, 14}, {7, 0.9f, 4}, 0.7f).paint(kGold);
  for (const float x : {-5.f, 5.f}) it.limb({{x, 0, 14, 0.8f}, {x, 7, 14, 0.8f}}, 1, 7);
  return it.finish();
}

void makePiano(AssetPack& pack) {
  constexpr float kSitting = 8;  // how far the clip of sitting lifts the body
  pack.add(modelOf(grandPiano()), "piano");
  // The box reaches from the tail at z = -34 to 16, into the stool. Both clips hold AnimObj where
  // it is. The seat is at 7.6 - 8 = -0.4, so that the clip of sitting brings the body up to 7.6,
  // just into the cushion, whose top is at 7.9.
  pack.setTemplate(xml(R"(<Object name="{}"><BoxCollider center="0 14 -9" size="36 28 50"/>
    <SoundSource sound="Sound/piano" loop="true"/><WorldSound isTune="true"/>
    <Animation><clip name="idle"><position object="AnimObj" keys="0 0 0 0, 1 0 0 0"/></clip>
    <clip name="run" wrap="loop"><position object="AnimObj" keys="0 0 0 0, 1 0 0 0"/></clip></Animation>
    <Object name="AnimObj"><Model file="piano" name="piano"/>
      <Object name="posS0" position="0 {} 14" rotation="0 180 0"/></Object><Object name="posJ" position="24 0 22"/></Object>)",
                       pack.id(), 7.6f - kSitting));
}

void makeRings(AssetPack& pack) {
  Sculptor it;
  for (const float side : {-1.f, 1.f}) {
    std::vector<Vec4> round;
    // The 25th point falls on the first and closes the ring. The middles are 4.8 apart with a
    // radius of 4, so the rings overlap, and they are 1.2 apart in depth.
    for (int i = 0; i <= 24; ++i) {
      const float a = glm::pi<float>() * float(i) / 12;
      round.emplace_back(side * 2.4f + std::sin(a) * 4, std::cos(a) * 4, side * 0.6f, 0.8f);
    }
    it.paint(shining(kGold)).limb(round, 1, 8);
    it.paint(shining(kWhite)).ball({side * 2.4f, 5.2f, side * 0.6f}, Vec3(1.5f), 8);
  }
  pack.add(modelOf(it.finish()), "rings");
  // 0 and 360 are the same attitude, so the keys at 120 and 240 are what fixes the way around. For
  // the same reason the loop has no jump.
  pack.setTemplate(xml(R"(<Object name="{}">
    <Animation><clip name="turn" wrap="loop"><rotation object="rings" keys="0 0 0 0, 2 0 120 0, 4 0 240 0, 6 0 360 0"/></clip></Animation>
    <Model file="rings" name="rings"/></Object>)",
                       pack.id()));
}

// Each entry names the function that makes its content. The piano is a HouseModel, unlike the
// other packs, which are scenes.
const Adds wedding([](Workshop& shop) {
  shop.addBuiltIn("Data/Android/ImgMap6.bytes", makeGarden);
  shop.addFile(AssetKind::Scene, maps::kWeddingHall,
               [] { return groundsOfHall().write(std::to_string(maps::kWeddingHall)); });
  shop.addBuiltIn("Data/map" + std::to_string(maps::kWeddingHall) + ".bytes",
                  [] { return groundsOfHall().gridFile(); });
  shop.addPack(AssetKind::Scene, kWeddingRig, makeRig);
  shop.addPack(AssetKind::Scene, kWeddingMusic, makeMusic);
  shop.addPack(AssetKind::Scene, kWeddingPetals, makePetals);
  shop.addPack(AssetKind::HouseModel, kWeddingPiano, makePiano);
  shop.addPack(AssetKind::Scene, kWeddingRings, makeRings);
});

}  // namespace
}  // namespace content
