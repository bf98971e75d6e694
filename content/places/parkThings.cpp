// What can be ridden, caught and picked in the park.
#include "content/places/parkThings.h"

#include <cmath>
#include <sstream>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/places/details.h"
#include "content/places/things.h"
#include "content/tables/modelIds.h"
#include "content/tapBoxes.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// The swing doesn't use this: its seats stand as plain numbers in its template, -41 under boards
// at -34. A change here moves only the riders of the carousel.
constexpr float kSitting = 8;  // how far the clip of sitting lifts the body

// --- The carousel: it turns five times in half a minute, and ends as it began

void addHorse(AssetPack& pack, int number, Color color) {
  // The horse is built around its own origin and looks along +z, so that the template can set it
  // on the ring and turn it. The pole reaches down to -10 because the horse hops: lifted by 9, its
  // lower end is at -1, still below the platform's top at 3, and no gap shows.
  Sculptor it;
  it.paint(kSun).limb({{0, -10, 0, 0.5f}, {0, 30, 0, 0.5f}}, 1, 7);
  it.paint(color).ball({0, 11, 0}, {3.4f, 3.8f, 7}, 16);
  it.limb({{0, 12, 5, 2.4f}, {0, 18, 8, 1.9f}, {0, 20, 9, 2}}, 0.8f, 10);
  it.limb({{0, 20.4f, 8.6f, 2}, {0, 18.6f, 13, 1.4f}}, 0.9f, 9);
  for (const float x : {-2.f, 2.f}) {
    it.limb({{x, 9, 4.6f, 1.3f}, {x, 4, 7.4f, 1}, {x, 1, 5.6f, 0.9f}}, 1, 8);
    it.limb({{x, 9, -4.6f, 1.4f}, {x, 4, -7, 1}, {x, 1, -9, 0.9f}}, 1, 8);
    // Paint holds until the next paint, so the coat's color is put back after the dark eye; the
    // legs of the other side would be dark otherwise.
    it.paint(kDark).ball({x * 0.8f, 20.6f, 10.4f}, Vec3(0.45f), 6).paint(color);
  }
  it.paint(kCoral).limb({{0, 23, 8, 0.8f}, {0, 21, 5, 1.2f}, {0, 16, 3.6f, 1}}, 0.7f, 7);
  it.limb({{0, 13, -6.4f, 0.9f}, {0, 9, -10.4f, 1.3f}, {0, 5, -10.6f, 0.5f}}, 1, 7);
  it.paint(kSky).ball({0, 14.2f, -0.4f}, {3, 1, 3.4f}, 12);
  pack.add(modelOf(it.finish()), "horse" + std::to_string(number));
}

// One mesh, as makeCarousel both draws it and takes tap boxes from it. The profiles for lathe are
// pairs of radius and height, here from the top down.
MeshPtr platform() {
  Sculptor it;
  it.paint(kCream).lathe({{0, 3}, {27, 3}, {28, 2.4f}, {28, 0}}, 40);
  for (int i = 0; i < 12; ++i) {
    const float a = float(i) * glm::pi<float>() / 6;
    it.paint(i % 2 ? kCoral : kSun).ball({std::sin(a) * 27.4f, 1.8f, std::cos(a) * 27.4f}, Vec3(1.1f), 7);
  }
  it.paint(kMint).lathe({{0, 47}, {1.5f, 46}, {2, 42}, {5, 40}, {5, 8}, {7, 3}, {0, 3}}, 20);
  for (int i = 0; i < 10; ++i) {  // a small roof, which hides nobody
    // The spokes are 36 degrees apart and end 13 from the middle, well inside the ring of 19 on
    // which the horses go.
    const float a = float(i) * glm::pi<float>() / 5;
    it.paint(i % 2 ? kWhite : kCoral)
        .limb({{0, 45, 0, 1.4f}, {std::sin(a) * 13, 40, std::cos(a) * 13, 3}}, 0.35f, 8);
  }
  return it.paint(kSun).ball({0, 49, 0}, Vec3(2.4f), 12).finish();
}

void makeCarousel(AssetPack& pack) {
  constexpr float kRadius = 19;
  // One coat for each horse: a longer loop below needs more colors here.
  const Color coats[]{kWhite, kSky, kLilac, kMint};
  const MeshPtr middle = platform();
  pack.add(modelOf(middle), "platform");
  // The horses and their hops are gathered in one loop because a hop finds its horse by path:
  // "AnimObj/horse2" has to match the name of that node and its place under AnimObj.
  std::string horses, hops;
  for (int i = 0; i < 4; ++i) {
    addHorse(pack, i, coats[i]);
    const std::string name = "horse" + std::to_string(i);
    // Horse 0 is at x -19, z 0 with yaw 0, horse 1 at x 0, z 19 with yaw 90. So each looks along
    // the ring, and a growing yaw of AnimObj carries them nose first. Changing a sign here without
    // the yaw would make them slide sideways or backwards.
    const float yaw = float(i) * 90, a = glm::radians(yaw), x = -std::cos(a) * kRadius,
                z = std::sin(a) * kRadius;
    // The seat is a child of the horse, so whoever sits there turns and hops along. The saddle's
    // top is about 15 high; less the 8 of sitting, the seat's place is at 7.
    horses += xml(
        R"(<Model file="{}" node="mesh" material="outdoors" name="{}" position="{} 5 {}" rotation="0 {} 0"><Object name="posS{}" position="0 {} -0.4"/></Model>)",
        name, name, x, z, yaw, i, 15 - kSitting);
    // 21 keys, 1.5 seconds apart, fill the 30 seconds. Horse 0 goes 5, 9, 5 and horse 1 goes 9, 5,
    // 9, so neighbours alternate. The number of steps must stay even: then the last height equals
    // the first and the loop closes without a jump. A key holds a whole position, hence x and z
    // again.
    std::ostringstream keys;
    for (int half = 0; half <= 20; ++half)
      keys << (half ? ", " : "") << float(half) * 1.5f << ' ' << x << ' ' << ((half + i) % 2 ? 9 : 5) << ' '
           << z;
    hops += xml(R"(<position object="AnimObj/{}" keys="{}"/>)", name, keys.str());
  }
  std::ostringstream turns;
  // A quarter turn every 1.5 seconds: 20 quarters are five turns, as long as the hops. The yaw
  // goes 0, 90, 180, 270 and then 0 again, which counts on keys being joined by the shorter arc;
  // steps of 180 or more would leave the direction open.
  for (int quarter = 0; quarter <= 20; ++quarter)
    turns << (quarter ? ", " : "") << float(quarter) * 1.5f << " 0 " << quarter % 4 * 90 << " 0";
  addOutdoors(pack);
  // The platform and the horses are under AnimObj and turn with it. posJ is beside it, at 36 and
  // thus outside the rim of 28, so it stays where it is during the ride.
  pack.setTemplate(xml(
      R"(<Object name="{}"><BoxCollider center="0 14 0" size="50 28 50"/>{}<SoundSource sound="Sound/carousel" loop="true"/><WorldSound isTune="true"/><Animation><clip name="idle"><rotation object="AnimObj" keys="0 0 0 0, 1 0 0 0"/></clip>
    <clip name="run" wrap="loop"><rotation object="AnimObj" keys="{}"/>{}</clip></Animation>
    <Object name="AnimObj"><Model file="platform" node="mesh" material="outdoors" name="platform"/>{}</Object><Object name="posJ" position="0 0 36"/></Object>)",
      pack.id(), tapBoxes(*middle), turns.str(), hops, horses));
}

// --- The swing, for two: it comes to rest by itself

MeshPtr swingFrame() {
  // On either side two legs start at z -12 and 12 and meet at 46 under the beam. The template
  // hangs AnimObj at that same height, so both numbers change together.
  Sculptor it;
  for (const float x : {-24.f, 24.f})
    for (const float z : {-12.f, 12.f}) it.paint(kCoral).limb({{x, 0, z, 1.4f}, {x, 46, 0, 1.3f}}, 1, 9);
  return it.limb({{-26, 46, 0, 1.5f}, {26, 46, 0, 1.5f}}, 1, 10).finish();
}

MeshPtr swingSeats() {  // hanging from its origin
  Sculptor it;
  // The middles at -11 and 11 are also the x of posS0 and posS1 in the template; move them
  // together, or the riders sit beside their boards.
  for (const float middle : {-11.f, 11.f}) {
    it.paint(kSky).box({middle, -34, 0}, {6, 0.9f, 4}, 0.7f, 2);
    for (const float side : {-5.f, 5.f})
      it.paint(kDark).limb({{middle + side, 0, 0, 0.35f}, {middle + side, -34, 0, 0.35f}}, 1, 5);
  }
  return it.finish();
}

void makeSwing(AssetPack& pack) {
  constexpr int kSeconds = 20;
  pack.add(modelOf(swingFrame()), "frame");
  pack.add(modelOf(swingSeats()), "seats");
  std::ostringstream keys;
  for (int half = 0; half <= kSeconds * 4; ++half) {  // quarters of a second
    // The swing takes 2.5 seconds to and fro, at most 26 degrees. It grows for 4 seconds and fades
    // for the last 4: at 0.5 seconds ends is 0.125 and the angle about 3, at 5.5 it is 1 and the
    // angle about 25, at 20 both are 0. So the clip, which has no loop, ends hanging straight.
    const float time = float(half) / 4, ends = std::min(1.f, std::min(time, float(kSeconds) - time) / 4);
    keys << (half ? ", " : "") << time << ' ' << 26 * ends * std::sin(time * glm::pi<float>() / 1.25f)
         << " 0 0";
  }
  addOutdoors(pack);
  pack.setTemplate(xml(
      R"(<Object name="{}"><BoxCollider center="0 23 0" size="50 46 20"/><SoundSource sound="Sound/swing" loop="true"/><Animation><clip name="idle"><rotation object="AnimObj" keys="0 0 0 0, 1 0 0 0"/></clip>
    <clip name="run"><rotation object="AnimObj" keys="{}"/></clip></Animation><Model file="frame" node="mesh" material="outdoors" name="frame"/>
    <Object name="AnimObj" position="0 46 0"><Model file="seats" node="mesh" material="outdoors" name="seats"/>
      <Object name="posS0" position="-11 -41 0"/><Object name="posS1" position="11 -41 0"/></Object>
    <Object name="posJ" position="0 0 22"/></Object>)",
      pack.id(), keys.str()));
}

// --- Butterflies: caught where their object is, on the ground below them

MeshPtr wing(Color color) {
  // A single wing, reaching from the body towards +x. The template uses it twice and gives the
  // left one a yaw of 180.
  Sculptor it;
  it.paint(color).ball({2.6f, 0, 1.4f}, {2.8f, 0.2f, 2.2f}, 14).ball({2, 0, -1.8f}, {2.1f, 0.2f, 1.7f}, 12);
  return it.paint(kWhite).ball({3.6f, 0.1f, 1.8f}, {0.8f, 0.2f, 0.7f}, 8).finish();
}

void makeButterfly(AssetPack& pack, Color color) {
  Sculptor body;
  body.paint(kDark)
      .limb({{0, 0, 2.4f, 0.5f}, {0, 0, -2.4f, 0.35f}}, 1, 8)
      .ball({0, 0.2f, 2.8f}, Vec3(0.7f), 9);
  for (const float side : {-1.f, 1.f})
    body.limb({{0, 0.4f, 3, 0.12f}, {side * 1.2f, 1.6f, 4.4f, 0.12f}}, 1, 5);
  pack.add(modelOf(body.finish()), "body");
  pack.add(modelOf(wing(color)), "wing");
  // One beat takes the wings from low to high and back, in degrees, while the body rises and sinks
  // once in three beats: at a beat of 0.9 it is highest after 1.35 seconds and down again after
  // 2.7.
  const auto flaps = [](const char* name, float beat, float low, float high) {
    // The yaw is in every key because a key sets the whole rotation; without it the left wing
    // would lie on the right one. Inside flaps this name hides the function wing, which makes the
    // mesh.
    const auto wing = [=](const char* side, int yaw) {
      return xml(R"(<rotation object="fly/{}" keys="0 0 {} {}, {} 0 {} {}, {} 0 {} {}"/>)", side, yaw, low,
                 beat / 2, yaw, high, beat, yaw, low);
    };
    return xml(
        R"(<clip name="{}" wrap="loop">{}{}<position object="fly" keys="0 0 13 0, {} 0 15.5 0, {} 0 13 0"/></clip>)",
        name, wing("left", 180), wing("right", 0), beat * 1.5f, beat * 3);
  };
  addOutdoors(pack);
  // The collider belongs to the root and not to "fly", so it keeps still while the butterfly bobs
  // between 13 and 15.5. It is thin and reaches from the ground up to 18.
  pack.setTemplate(xml(
      R"(<Object name="{}" tag="floor"><BoxCollider center="0 9 0" size="2.5 18 2.5"/><Animation>{}{}</Animation><Object name="fly" position="0 14 0" scale="1.5"><Model file="body" node="mesh" material="outdoors" name="body"/>
    <Model file="wing" node="mesh" material="outdoors" name="left" rotation="0 180 10"/><Model file="wing" node="mesh" material="outdoors" name="right" rotation="0 0 10"/></Object></Object>)",
      pack.id(), flaps("idle", 0.9f, 10, 60), flaps("run", 0.24f, -25, 65)));
}

// --- To be picked and fetched

void makeAppleTree(AssetPack& pack) {
  Sculptor it;
  it.add(*things::tree({0.5f, 0.78f, 0.4f, 1}, 50, 2)).paint({0.95f, 0.3f, 0.28f, 1});
  for (int i = 0; i < 16; ++i) {
    // Steps of 2.4 radians, about the golden angle, keep the apples from lining up above each
    // other. They climb from -0.6 to 0.75 radians on an ellipsoid 15 wide and 13 high: the first
    // is about 30 above the ground, the last about 46.
    const float a = float(i) * 2.4f, up = -0.6f + float(i) * 0.09f;
    it.ball(Vec3(0, 37, 0) +
                Vec3(std::cos(a) * std::cos(up) * 15, std::sin(up) * 13, std::sin(a) * std::cos(up) * 15),
            Vec3(1.8f), 12);
  }
  pack.add(modelOf(it.finish()), "tree");
  addOutdoors(pack);
  // It often stands right before the camera: whoever taps the grass beside trunk or crown means that.
  pack.setTemplate(xml(R"(<Object name="{}">
    <SphereCollider center="0 36 0" radius="12.5"/><BoxCollider center="0 12 0" size="9 24 9"/>
    <Animation><clip name="idle" wrap="loop"><rotation object="tree" keys="0 0 0 0, 1.6 0 0 1, 3.2 0 0 0, 4.8 0 0 -1, 6.4 0 0 0"/></clip></Animation>
    <Model file="tree" node="mesh" material="outdoors" name="tree"/><Object name="posJ" position="0 0 16"/></Object>)",
                       pack.id()));
}

void makeBalloon(AssetPack& pack) {
  Sculptor string, balloon;
  string.paint(kSky).box({0, 1.4f, 0}, {1.8f, 1.4f, 1.8f}, 0.4f, 1);  // a present keeps it down
  // The ribbon is 0.1 larger than the present at the top, front and back, so that it shows there
  // instead of flickering in the same plane.
  string.paint(kSun).box({0, 1.4f, 0}, {0.5f, 1.5f, 1.9f}, 0.2f, 1);
  string.paint(kWhite).limb({{0, 2, 0, 0.16f}, {0, 20, 0, 0.16f}}, 1, 5);
  details::balloon(balloon, {0, 24, 0}, 4.1f, details::glowing(kCoral), {0.4f, 0.5f, 0.8f});
  pack.add(modelOf(string.finish()), "string");
  pack.add(modelOf(balloon.finish()), "balloon");
  addOutdoors(pack);
  // The clip turns the root itself, whose origin is on the ground, so present, string and balloon
  // sway together by 3 degrees around their foot.
  pack.setTemplate(xml(R"(<Object name="{}"><BoxCollider center="0 15 0" size="12 30 12"/>
    <Animation><clip name="idle" wrap="loop"><rotation object="." keys="0 0 0 3, 1.5 0 0 -3, 3 0 0 3"/></clip></Animation>
    <Model file="string" node="mesh" material="outdoors" name="string"/><Model file="balloon" node="mesh" material="outdoors" name="5"/>
    <Object name="posS0"/><Object name="posJ" position="0 0 6"/></Object>)",
                       pack.id()));
}

void makeSign(AssetPack& pack) {
  Sculptor it;
  it.paint(kWood).limb({{0, 0, 0, 1.3f}, {0, 34, 0, 1.2f}}, 1, 8);
  // The cream board comes forward to 1.5, the coral one behind it only to 0.8 but is larger by 1
  // on each side, which leaves a border. The texts at 1.8 are just in front of both.
  it.paint(kCream)
      .box({0, 30, 0.6f}, {17, 8.6f, 0.9f}, 0.8f)
      .paint(kCoral)
      .box({0, 30, 0}, {18, 9.6f, 0.8f}, 0.8f);
  pack.add(modelOf(it.finish()), "board");
  addOutdoors(pack);
  // The paths "board/notice" and "board/time" follow the nesting below; renaming a node or moving
  // a text means changing them too.
  pack.setTemplate(xml(R"(<Object name="{}">
    <UIMessShowModel textShow="board/notice" textTime="board/time"/>
    <Model file="board" node="mesh" material="outdoors" name="board">
      <WorldText name="notice" position="0 33 1.8" rotation="0 180 0" size="4.6" bold="true" width="32" color="#5a4632"/>
      <WorldText name="time" position="0 26 1.8" rotation="0 180 0" size="6" bold="true" color="#e0614f"/></Model></Object>)",
                       pack.id()));
}

// The last number is how far around its place a thing blocks; for the carousel it is the
// platform's rim of 28. The swing is wide but not deep, so three circles of 12 in a row cover x
// from -32 to 32, where a single one would also block much ground before and behind it.
const Grounds::Blocks stand{
    {maps::kPark, park::kSignOfCarouselAt, 4},       {maps::kPark, park::kAppleTreesAt[0], 5},
    {maps::kPark, park::kAppleTreesAt[1], 5},        {maps::kPark, park::kCarouselAt, 28},
    {maps::kPark, park::kSwingAt - Vec2(20, 0), 12}, {maps::kPark, park::kSwingAt, 12},
    {maps::kPark, park::kSwingAt + Vec2(20, 0), 12}};

const Adds parkThings([](Workshop& shop) {
  shop.addPack(AssetKind::HouseModel, kCarousel, makeCarousel);
  shop.addPack(AssetKind::HouseModel, kSwing, makeSwing);
  // The three ids from kButterflies on take these colors in order. The color is captured by value,
  // as this array is gone once the registration is over.
  const Color wings[]{kSun, kSky, kLilac};
  for (int i = 0; i < 3; ++i)
    shop.addPack(AssetKind::HouseModel, kButterflies + i,
                 [color = wings[i]](AssetPack& pack) { makeButterfly(pack, color); });
  shop.addPack(AssetKind::HouseModel, kAppleTree, makeAppleTree);
  shop.addPack(AssetKind::HouseModel, kBalloonToFetch, makeBalloon);
  shop.addPack(AssetKind::HouseModel, kSignOfRide, makeSign);
});

}  // namespace
}  // namespace content
