// The beach: sand and palms, a pier, and the sea to swim in.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beachThings.h"
#include "content/places/details.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

void pier(Grounds& beach) {
  constexpr float kPier = -212, kEnd = -200;
  auto& it = beach.shape;
  for (float z = -64; z > kEnd; z -= 9)
    it.paint(z / 9 - std::floor(z / 18) * 2 > 0 ? kLightWood : kWood)
        .box({kPier, 3.4f, z}, {24, 0.9f, 4.1f}, 0.5f);
  Sculptor post;
  post.paint(kDarkWood).limb({{0, -6, 0, 1.8f}, {0, 17, 0, 1.6f}}, 1, 7);
  post.paint(kWhite).limb({{0, 14, 0, 0.6f}, {0, 14, -34, 0.6f}}, 1, 5);
  post.paint(shining(kSun)).ball({0, 19, 0}, Vec3(2.4f), 8);
  beach.addModel("pierPost", post.finish());
  for (float z = -70; z > kEnd; z -= 36)
    for (float x : {kPier - 22, kPier + 22}) {
      beach.put("pierPost", {x, z}, 0);
      beach.blockBox({x, z}, {x, z});  // nobody is shown from right behind it
    }
  constexpr float kRoof = -176;  // to wait for fish under
  Sculptor roof;
  for (const float x : {-20.f, 20.f})
    for (const float z : {-14.f, 14.f}) roof.paint(kWhite).limb({{x, 3, z, 1.2f}, {x, 31, z, 1.2f}}, 1, 6);
  for (int i = 0; i < 16; ++i)  // striped
    roof.paint(i % 2 ? kWhite : kCoral).surface(1, 3, [&](float u, float v) {
      const float a = 0.3927f * (float(i) + 1 - u), out = 28 * v;
      return Vec3(std::sin(a) * out, 47 - 16 * v + 2 * std::sin(v * 3), std::cos(a) * out);
    });
  roof.paint(shining(kSun)).ball({0, 29, 0}, Vec3(2.6f), 8);
  beach.addModel("pierRoof", roof.finish());
  beach.put("pierRoof", {kPier, kRoof}, 0);
  for (float z = -90; z > kEnd; z -= 70) beach.light({kPier, z}, 70, {1, 0.74f, 0.4f, 1});
  beach.add(
      R"(<Object name="pier" layer="Ground" tag="floor"><BoxCollider center="-212 1.8 -131" size="48 5 140"/></Object>)");
}

// Planks between two beams, through a gate and on to where one stands first. One of two that meet lies lower.
void deck(Grounds& beach, Vec2 gate, float yaw, float from, float to, float high = 0.3f,
          float halfWide = 21) {
  constexpr float kPlank = 8;
  const float a = glm::radians(yaw);
  const Vec2 along{std::sin(a), std::cos(a)}, side = halfWide * Vec2(along.y, -along.x);
  to = from + kPlank * std::ceil((to - from) / kPlank);
  const Vec2 first = gate + along * (from - 4), last = gate + along * (to - 4.4f);
  beach.path({first, last}, 2 * halfWide, kDarkWood, high - 0.08f);
  for (float way = from; way < to; way += kPlank) {
    const Vec2 middle = gate + along * way;
    beach.path({middle - side, middle + side}, kPlank - 1,
               int(way - from) % 3 ? kLightWood : Color{0.87f, 0.7f, 0.52f, 1}, high);
  }
  for (const Vec2& edge : {-side, side})
    beach.path({first + edge, last + edge}, 3.4f, {0.72f, 0.52f, 0.37f, 1}, high + 0.05f);
}

void life(Grounds& beach) {
  for (const auto& [x, z, yaw] : {std::tuple(580.f, -50.f, 260.f),
                                  {-190.f, 270.f, 200.f},
                                  {-120.f, 215.f, 90.f},
                                  {388.f, 236.f, 190.f},
                                  {398.f, 276.f, 330.f}})
    beach.put("palm", {x, z}, 6, yaw, 1.1f);
  const char* const parasols[] = {"red", "blue", "yellow"};
  int count = 0;
  for (const Vec2& at : {Vec2(-130, 170), Vec2(-49, 12), Vec2(4, -2)}) {
    beach.put(parasols[count], at - Vec2(0, 38), 3, float(count * 20));  // hides no face
    ++count;
    for (const float side : {-15.f, 15.f}) {
      beach.blockBox(at + Vec2(side - 6, -14), at + Vec2(side + 6, 14));
      beach.seat("lounger", at + Vec2(side, 2), 180, 2.8f, 18);  // at the foot end, where legs hang free
    }
  }
  for (const Vec2& at : {Vec2(-168, -38), Vec2(34, -44), Vec2(-95, 130)}) beach.lamp(at);
  beach.put("juiceBar", {132, 16}, 0, 12);
  beach.blockBox({104, 0}, {160, 38});
  beach.light({132, 22}, 62, {2.4f, 1.7f, 0.8f, 1});
  beach.light({130, 46}, 100, {1.2f, 0.8f, 0.4f, 1});
  constexpr Vec2 kGuard{470, -22};
  beach.put("lifeguard", kGuard, 0, -18, 0.9f);
  beach.foot(kGuard, {34, 26});
  beach.blockBox(kGuard - Vec2(20, 16), kGuard + Vec2(20, 34));
  beach.light(kGuard + Vec2(-2, 28), 80, {1.4f, 0.95f, 0.5f, 1});  // under its roof
  beach.put("surfboards", {512, 4}, 0, 10);
  beach.put("lighthouse", {287, -285}, 0, 0, 0.8f);
  beach::danceFloor(beach, {378, -104});
  beach::campfire(beach, {292, 76});
  beach::castle(beach, {-9, 123});
  for (const Vec2 lit : {Vec2(-58, 90), Vec2(24, 66), Vec2(408, 30), Vec2(-262, 92), Vec2(302, 232),
                         Vec2(548, 96), Vec2(430, 172)})
    beach.lamp(lit, "lantern", 90);
  // On what people have left, and where they lie.
  for (const Vec2 left : {Vec2(104, 166), Vec2(14, 160), Vec2(300, 156), Vec2(190, 192), Vec2(-48, 8)})
    beach.light(left, 80, {1, 0.74f, 0.4f, 1});
  beach::towel(beach, {104, 170}, 25, kCoral);
  beach::ball(beach, {16, 172}, kSky);
  beach::ball(beach, {186, 206}, kCoral);
  beach::ball(beach, {332, 68}, kSun);
  beach::starfish(beach, {96, 224}, kCoral);
  beach::starfish(beach, {368, 46}, kCoral);
  for (const Vec2 found : {Vec2(205, 236), Vec2(294, 247), Vec2(385, 66)}) beach::shells(beach, found);
  beach::footprints(beach, {300, 240}, {262, 150});
  beach::footprints(beach, {440, 88}, {330, 96});
  beach::guitar(beach, {322, 34});
  beach::crab(beach, {-272, 84});
  beach::towel(beach, {354, 75}, 118, kMint);
  beach::gull(beach, {409, 80}, 70);
  beach::gull(beach, {396, 86}, -40);
  beach.addModel("smallCastle", details::sandcastle());
  for (const Vec2 at : {Vec2(-286, 66), Vec2(304, 176)}) beach.put("smallCastle", at, 8, 150, 0.8f);
  for (const auto& [x, z] :
       {std::pair(410.f, 16.f), {436.f, 10.f}, {344.f, -44.f}, {216.f, 96.f}, {146.f, 160.f}, {271.f, 120.f}})
    beach.put("dune", {x, z}, 0, x);
}

Bytes makeBeach() {
  Grounds beach(maps::kBeach, {800, 560});
  beach.hasDays = true;
  beach.moon.x = 0.021f;  // between what stands at the water
  beach.addModel("palm", beach::palm());
  beach.addModel("red", things::parasol(kCoral));
  beach.addModel("blue", things::parasol(kSky));
  beach.addModel("yellow", things::parasol(kSun));
  beach.addModel("lamp", things::lamp());
  beach.addModel("juiceBar", beach::juiceBar());
  beach.addModel("lifeguard", beach::lifeguard());
  beach.addModel("lighthouse", beach::lighthouse());  // swimmers get behind it
  beach.addModel("lounger", beach::lounger(kSky));
  beach.addModel("surfboards", beach::surfboards());
  beach.addModel("dune", beach::dune());
  beach.addModel("lantern", details::lantern());
  beach.addModel("parkGate", things::gate(kLeaf, Emblem::Tree));
  beach.addModel("danceGate", things::gate(kLilac, Emblem::Music));
  beach::coast(beach);
  pier(beach);
  life(beach);
  constexpr Vec2 kPark{250, 142}, kBend{250, 110};  // from town one comes to the gate around a bend
  beach.gate("parkGate", "pathPark", kPark, 0, {0, 64});
  deck(beach, kBend, 79, -194, 0, 0.2f);
  deck(beach, kPark, 0, -32, beach::promenade(kPark.x) - kPark.y, 0.25f);
  beach.disc(kBend, 25, {0.72f, 0.52f, 0.37f, 1}, 0.4f);
  for (const auto& [size, color] : {std::pair(22.f, kLightWood), {14.f, kWood}, {12.5f, kLightWood}})
    beach.disc(kBend, size, color, 0.6f - 0.008f * size);
  constexpr Vec2 kStreet{60, 147};
  beach.wayOut("mapsv11", kStreet, 50, kSky, Emblem::Shops);
  deck(beach, kStreet, 180, kStreet.y - beach::promenade(kStreet.x), 180);
  beach.gate("danceGate", "dance", {378, -24}, 0, {0, 50});
  deck(beach, {378, -24}, 0, -50, 60);
  beach.busStop({-318, 24});
  beach.blockBox({-400, -280}, {-294, -84});  // the stones of its dam
  beach.zoneSign({-168, 8}, 0);
  deck(beach, {-212, -62}, 0, 0, beach::promenade(-212) + 62, 0.3f, 15);  // to the pier
  return beach.write();
}

const Adds beach([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap21.bytes", makeBeach); });

}  // namespace
}  // namespace content
