// The parks' bus. It comes to a stop at the place where it stands, and drives on. People use the door on its
// right.
#include <algorithm>
#include <cmath>

#include "client/data/assetIds.h"
#include "content/Workshop.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// kLong and kWide are half sizes, measured from the middle: the bus is 112 long and 34 wide.
// kFloor is the lower edge of its body, and kDoor a place along z.
constexpr float kLong = 56, kWide = 17, kFloor = 8, kDoor = -20;
// The height equals the tyre's radius in wheel, so the wheels just touch the road.
constexpr Vec3 kAxles[]{{0, 7.4f, -41}, {0, 7.4f, 35}};
const Color kFrame{0.3f, 0.36f, 0.54f, 1};
// By night they are a little brighter than houses, as what stands under lamps.
const Color kPaint{1, 0.8f, 0.32f, 0.9f}, kRoof{1, 0.98f, 0.94f, 0.9f}, kStripe{0.98f, 0.5f, 0.46f, 0.85f};
const Color kSkirt{0.97f, 0.64f, 0.28f, 0.9f}, kGutter{0.9f, 0.84f, 0.78f, 0.9f};

void wheel(Sculptor& it) {  // it looks along +z
  constexpr Vec2 kTyre[]{{0, 1.4f}, {6, 1.4f}, {7.4f, 0.4f}, {7.4f, -5}};
  it.paint(kDark).surface(24, 3, [&](float u, float v) {
    // Stopping short of 3 keeps i at 2 or less, so that i + 1 stays within the four points at v =
    // 1.
    const float a = u * kTurn, place = std::clamp(v * 3, 0.f, 2.999f);
    const auto i = size_t(place);
    const Vec2 point = glm::mix(kTyre[i], kTyre[i + 1], place - float(i));
    return Vec3(-point.x * std::cos(a), point.x * std::sin(a), point.y);
  });
  things::disc(it.paint(kRoof), {0, 0, 1.8f}, Vec2(3.8f), 20);
  things::disc(it.paint(kStripe), {0, 0, 2.1f}, Vec2(1.6f), 12);
}

// Flat, behind the glass, and lit by the lamps inside. The driver wears a cap.
struct Rider {
  Color shirt, hair, skin;
  bool isDriver = false;
};
void seat(Sculptor& it, float x, float foot, const Rider& who) {
  // Replaces the alpha whatever it was, so the parts of a rider are lit alike and the alpha given
  // in a Rider has no effect.
  const auto lit = [](Color color) { return Color(Vec3(color), 0.75f); };
  const Color dark = lit({0.28f, 0.24f, 0.3f, 1});
  // The parts are flat layers that hide each other by depth alone: shirt 0.9, hair 1.1, face 1.2,
  // eyes and mouth 1.3, cap 1.4. The head has to stay before the shirt.
  const Vec3 head{x, foot + 5.4f, 1.2f};
  things::disc(it.paint(lit(who.shirt)), {x, foot, 0.9f}, {3.6f, 4.4f}, 10, 0.5f);
  things::disc(it.paint(lit(who.hair)), head + Vec3(0, 0.4f, -0.1f), {2.9f, 2.9f}, 14);
  things::disc(it.paint(lit(who.skin)), head - Vec3(0, 0.3f, 0), {2.4f, 2.2f}, 14);
  for (const float side : {-0.9f, 0.9f})
    things::disc(it.paint(dark), head + Vec3(side, -0.2f, 0.1f), {0.3f, 0.45f}, 6);
  it.paint(lit({0.86f, 0.4f, 0.4f, 1})).surface(5, 1, [&](float u, float v) {
    const float a = (u - 0.5f) * 2, out = 0.75f + 0.3f * (v - 0.5f);
    return head + Vec3(-std::sin(a) * out, -0.7f - std::cos(a) * out, 0.1f);
  });
  if (!who.isDriver) return;
  things::disc(it.paint(lit(kFrame)), head + Vec3(0, 0.9f, 0.2f), {3, 2.1f}, 14, 0.5f);
  it.paint(lit(kPaint)).box(head + Vec3(0, 0.9f, 0.2f), {3.2f, 0.35f, 0.1f}, 0.1f, 1);
}

const Rider kRiders[]{{{0.5f, 0.8f, 0.72f, 1}, {0.42f, 0.28f, 0.24f, 1}, {1, 0.82f, 0.7f, 1}},
                      {{0.98f, 0.62f, 0.6f, 1}, {0.3f, 0.24f, 0.3f, 1}, {0.86f, 0.62f, 0.48f, 1}},
                      {{0.73f, 0.66f, 0.95f, 1}, {0.96f, 0.68f, 0.36f, 1}, {1, 0.85f, 0.74f, 1}}};
const Rider kDriver{{0.36f, 0.52f, 0.82f, 1}, {0.42f, 0.28f, 0.24f, 1}, {1, 0.82f, 0.7f, 1}, true};

void flank(Sculptor& it, float side) {
  // Sets a frame on one side of the bus: z points out of the wall and x runs along it, so the same
  // shapes serve both sides. What follows stays in that frame until the next call.
  const auto at = [&](float y, float z) { it.at({side * kWide, y, z}, {0, side * 90, 0}); };
  at(0, 0);  // x goes along it
  it.paint(kSkirt).box({0, 11, 0}, {kLong - 3.5f, 2.2f, 0.3f}, 0.4f, 1);
  it.paint(kRoof).box({0, 14, 0}, {kLong - 3.5f, 0.5f, 0.4f}, 0.3f, 1);
  it.paint(kGutter).box({0, 42.6f, -0.3f}, {kLong - 4, 0.5f, 0.8f}, 0.4f, 1);
  for (const float x : {-50.f, -25.f, 0.f, 25.f, 50.f})  // small lamps along the roof
    it.paint(shining({1, 0.8f, 0.56f, 1})).ball({x, 44.2f, -0.8f}, {1.3f, 0.7f, 1}, 8);
  for (const Vec3& axle : kAxles) {
    at(kFloor, axle.z);
    things::disc(it.paint(kFrame), {0, 0, 0.8f}, Vec2(9.4f), 16, 0.5f);
    it.paint(kSkirt).surface(12, 4, [](float u, float v) {  // the edge of its arch
      // Half a turn over the wheel, from one side to the other. Across it, v bends from radius 9
      // to 10.8 and bulges out to 1.8 on the way, so the edge covers the rim of the dark disc, at
      // 9.4.
      const float a = (0.5f - u) * kTurn / 2, out = 9.9f - 0.9f * std::cos(v * kTurn / 2);
      return Vec3(-std::sin(a) * out, std::cos(a) * out, 0.6f + 1.2f * std::sin(v * kTurn / 2));
    });
    at(axle.y, axle.z);
    wheel(it);
  }
  int count = 0;
  for (const float z : {-43.f, kDoor, -1.f, 17.f, 35.f}) {
    if (z == kDoor && side < 0) continue;
    at(34.6f, z);
    it.paint(Color(1)).add(things::window({7.2f, 5.8f}, kFrame, {.hasBars = false}));
    // Every third window stays empty. With five windows the counts 1, 2, 4 and 5 pick riders 1, 2,
    // 0 and 1. Three riders are enough for up to six windows; a seventh would ask for index 3.
    if (++count % 3) seat(it, 0, -5.8f, kRiders[count % 4]);
  }
  if (side > 0) return;
  at(25, kDoor);
  it.paint(kFrame).box({0, 0, 0}, {7, 15, 0.5f}, 0.1f, 1);  // between its leaves
  // The leaves are 3.2 to either side of their middles, so a strip 1.6 wide stays free between
  // them, where the frame shows.
  for (const float leaf : {-4.f, 4.f})
    it.at({-kWide - 0.6f, 25, kDoor + leaf}, {0, -90, 0})
        .paint(Color(1))
        .add(things::window({3.2f, 15}, kFrame, {.hasBars = false}));
}

// Its lamps are the eyes of a face.
void end(Sculptor& it, bool isFront) {
  it.at({0, 0, isFront ? -kLong : kLong}, {0, isFront ? 180.f : 0.f, 0}).paint(Color(1));
  // The pane's own points are raised instead of the frame, so that the driver, lamps and bumper
  // below can go on counting from the road. The driver's 28.2 is the pane's lower edge, 34 - 5.8.
  Mesh pane = things::window({13, 5.8f}, kFrame, {.hasBars = false});
  for (Vec3& each : pane.positions) each.y += 34;
  it.add(pane);
  if (isFront) seat(it, 6, 28.2f, kDriver);
  it.paint(kFrame).box({0, 43.4f, 0}, {12, 2.6f, 1.2f}, 0.8f, 1);
  const Color lamp = isFront ? Color(1, 0.97f, 0.8f, 0.4f) : Color(0.96f, 0.4f, 0.36f, 0.5f);
  for (const float x : {-9.8f, 9.8f}) {  // where the nose is flat
    it.paint(kRoof).ball({x, 18.6f, 0}, {3.9f, 3.9f, 0.8f}, 16);
    it.paint(lamp).ball({x, 18.6f, -0.7f}, {3.2f, 3.2f, 2.2f}, 14);
    things::disc(it.paint({1, 1, 1, 0.6f}), {x - 1, 19.8f, 1.6f}, Vec2(0.8f), 6);
  }
  it.paint(kFrame).surface(8, 1, [](float u, float v) {
    const float a = (u - 0.5f) * 2, out = 5.6f + 1.5f * (v - 0.5f);
    return Vec3(-std::sin(a) * out, 21.4f - std::cos(a) * out, 0.5f);
  });
  it.paint(kStone).box({0, 9, -4.2f}, {kWide + 0.6f, 2, 6}, 2, 2);  // around the corners
  it.paint(kWhite).box({0, 9, 1.6f}, {5.4f, 1.7f, 0.6f}, 0.4f, 1);
}

MeshPtr body() {
  Sculptor it;
  it.paint(kPaint).box({0, 18.4f, 0}, {kWide, 18.4f - kFloor, kLong}, 4, 2);
  // The roof is 0.3 smaller than the painted body, so their sides don't share a plane where they
  // overlap, between 25.6 and 28.8.
  it.paint(kRoof).box({0, 36.6f, 0}, {kWide - 0.3f, 11, kLong - 0.3f}, 4.4f, 3);
  it.paint(kStripe).box({0, 26, 0}, {kWide + 0.4f, 1.1f, kLong + 0.4f}, 1, 1);
  it.paint(kDark).at({0, 7, 0}, Vec3(0), {2 * kWide - 6, 4, 2 * kLong - 12}).add(*boxMesh()).at();
  it.paint(kPaint).box({0, 47.6f, 14}, {8, 1.6f, 13}, 1.2f, 1);
  for (const float side : {-1.f, 1.f}) flank(it, side);
  for (const bool isFront : {false, true}) end(it, isFront);
  return it.at().finish();
}

const Adds bus([](Workshop& shop) {
  shop.loadFirst(AssetKind::HouseModel, assetIds::kBus);
  shop.addPack(AssetKind::HouseModel, assetIds::kBus, [](AssetPack& pack) {
    pack.add(modelOf(body(), "mesh"), "bus");
    Sculptor light;  // on the road before it, at night, and the shadow below it
    for (const float z : {-44.f, 0.f, 44.f}) addFoot(light, {0, z}, {kWide + 12, 30});
    addFoot(light, {0, -82}, {24, 38}, 0, {1, 0.84f, 0.58f, 0.75f});
    pack.add(modelOf(light.finish(), "mesh"), "headlights");
    addOutdoors(pack);
    // The file and node names here have to match the two models added above. Run 0 brakes from z =
    // 620 to 0 and run 1 starts from the same spot, so the clips join without a jump; both go
    // towards -z, where the front is. The texts are children of the bus and ride along, each just
    // clear of the surface behind it: the plate's text is at 58.4, its board ends at 58.2. The
    // last object is outside the bus, so it stays at the stop, at the z of kDoor.
    pack.setTemplate(R"(<Object name="2090">
  <Animation>
    <clip name="run 0"><position object="bus" keys="0 -12 0 620, 0.6 -12 0 360, 1.2 -12 0 165, 1.8 -12 0 48, 2.3 -12 0 8, 2.7 -12 0 0"/></clip>
    <clip name="run 1"><position object="bus" keys="0 -12 0 0, 0.9 -12 0 -3, 1.4 -12 0 -44, 1.8 -12 0 -150, 2.2 -12 0 -340, 2.7 -12 0 -660"/></clip>
  </Animation>
  <Model file="bus" node="mesh" material="outdoors" name="bus" position="-12 0 0">
    <Model file="headlights" node="mesh" name="headlights" shadows="false"><NightLight/><material shader="Mirel/AlphaNoLight" color="#ffffff00"/></Model>
    <WorldText name="goal" position="0 43.4 -57.3" size="3.4" bold="true" color="#ffd75e" text="7  CITY TOUR"/>
    <WorldText name="plate" position="0 9 -58.4" size="3" bold="true" color="#4a5378" text="BUS 07"/>
    <WorldText name="side" position="-17.3 19.6 6.8" rotation="0 90 0" size="5.4" bold="true" color="#4a5378" text="CITY TOUR"/></Model>
  <Object name="diemdau_xebus" position="-34 0 -20"/></Object>)");
  });
});

}  // namespace
}  // namespace content
