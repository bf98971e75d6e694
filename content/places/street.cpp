// A street of the city: shops on both sides, a road that can be driven on, trees and places to sit.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/places/driveway.h"
#include "content/places/streetThings.h"
#include "content/races/scenery.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Builds the whole street into one Grounds and returns it as bytes. The houses stand in a row
// along x with their fronts towards +z, where the pavement, a hedge and a road around a green
// strip follow; behind them lie a park way, a tent and a beach. makeStreet registers the common
// models by name first, then the helpers put them, sculpt into the shared street.shape, and add
// colliders, lights and doors. Flat layers are stacked by small differences in height, and helpers
// that move the sculptor set it back with a bare at().
const Color kPavement{0.93f, 0.89f, 0.84f, 1}, kKerb{0.8f, 0.76f, 0.74f, 1}, kAsphalt{0.5f, 0.52f, 0.62f, 1},
    kSand{0.98f, 0.88f, 0.68f, 1}, kPlum{0.87f, 0.78f, 0.88f, 1};

// --- The road

void rectangle(Grounds& street, const Box& box, Color color, float height, Cover cover = Cover::Plain) {
  // A rectangle is a path along its middle, as wide as the box is deep. The y of a box is z in the
  // world: from -172 to -120 the path runs at -146 and is 52 wide.
  const float middle = (box.min.y + box.max.y) / 2;
  street.path({{box.min.x, middle}, {box.max.x, middle}}, box.max.y - box.min.y, color, height, cover);
}

std::string collider(const Box& box, const char* head, float low, float high) {
  // A collider wants its middle and full size, so low and high are turned into these: -4 and 0.3
  // give a middle of -1.85 and a height of 4.3.
  const Vec2 middle = (box.min + box.max) / 2.f, size = box.max - box.min;
  return xml(R"(<Object {}><BoxCollider center="{}" size="{}"/></Object>
)",
             head, Vec3(middle.x, (low + high) / 2, middle.y), Vec3(size.x, high - low, size.y));
}

// Cars keep half their width away from the kerbs. Whoever stands just beside the road can still get in.
void driveway(Grounds& street) {
  constexpr float kReach = 25, kThick = 30;
  constexpr const char *kGround = R"(name="colider_xe" layer="Ground" tag="floor")",
                       *kWall = R"(name="kerb" layer="Moving")";
  // Cars have their middle between out and in: the road made narrower by half a car, and the strip
  // made wider by as much.
  const Box out = kRoad.wider(-kHalfCar), in = kStrip.wider(kHalfCar), far = out.wider(kThick);
  // Four floors form a ring around the strip. The first two take the full width and the others
  // only what is left between them, so none overlap.
  for (const Box& lane :
       {Box{out.min, {out.max.x, in.min.y}}, Box{{out.min.x, in.max.y}, out.max},
        Box{{out.min.x, in.min.y}, {in.min.x, in.max.y}}, Box{{in.max.x, in.min.y}, {out.max.x, in.max.y}}})
    street.add(collider(lane, kGround, -4, 0.3f));
  // The outer walls are 30 thick and overlap at the corners, which leaves no slit there. The last
  // box fills the island in the middle.
  for (const Box& wall : {Box{far.min, {far.max.x, out.min.y}}, Box{{far.min.x, out.max.y}, far.max},
                          Box{far.min, {out.min.x, far.max.y}}, Box{{out.max.x, far.min.y}, far.max}, in})
    street.add(collider(wall, kWall, 0, 30));
  // The cells reach 25 beyond the lanes, so that somebody beside the road is still within them.
  const Box cells = out.wider(kReach);
  street.road(cells.min, cells.max);
}

void ground(Grounds& street) {
  // From here the heights rise from lawn 0 over pavement 0.1, kerb 0.2 and asphalt 0.24 to the
  // strip's lawn 0.32. A new layer needs a height of its own, or it flickers against its
  // neighbour.
  street.disc({0, 0}, 1400, {0.6f, 0.82f, 0.52f, 1}, 0, Cover::Lawn);
  street.daisies({560, 110}, {80, 300});
  street.path({{-700, 8}, {700, 8}}, 356, kPavement, 0.1f, Cover::Slabs);
  rectangle(street, kRoad.wider(3), kKerb, 0.2f);
  rectangle(street, kRoad, kAsphalt, 0.24f, Cover::Asphalt);
  rectangle(street, kStrip, kKerb, 0.28f);
  rectangle(street, kStrip.wider(-3), {0.6f, 0.82f, 0.52f, 1}, 0.32f, Cover::Lawn);
  for (const float z : {30.f, 126.f})
    for (float x = -270; x < 280; x += 40) street.path({{x, z}, {x + 20, z}}, 2.4f, kWhite, 0.3f);
  for (const float x : {-254.f, 268.f})
    for (float z = 40; z < 120; z += 36) street.path({{x, z}, {x, z + 18}}, 2.4f, kWhite, 0.3f);
  // Five stripes for each half of the crossing: from 6 they lie at 6, 17.4, 28.8, 40.2 and 51.6.
  // At 0.32 they cover the dashes at 0.3 that run through.
  for (const float from : {6.f, 102.f})
    for (float z = from; z <= from + 50; z += 11.4f) street.path({{-16, z}, {16, z}}, 6, kWhite, 0.32f);
  driveway(street);
}

// Flat, with its facets, looking along +z.
void gem(Sculptor& it, Vec3 middle, float half) {
  // The corners of the top edge, the widest edge and the tip. The tip has four equal corners, so
  // the lower three facets close to triangles.
  const float rows[][4]{{-0.62f, -0.25f, 0.25f, 0.62f}, {-1, -0.42f, 0.42f, 1}, {0, 0, 0, 0}},
      high[]{0.75f, 0.25f, -0.9f};
  const Color green{0.3f, 0.88f, 0.62f, 1};
  // One brightness for each facet; the differences alone make the flat shape look cut.
  const float light[][3]{{1.2f, 1.45f, 1.05f}, {0.9f, 1.1f, 0.75f}};
  for (int row = 0; row < 2; ++row)
    for (int i = 0; i < 3; ++i)
      it.paint(shining(green * Color(light[row][i]))).surface(1, 1, [&](float u, float v) {
        const auto at = [&](int edge) {
          return Vec3(glm::mix(rows[edge][i + 1], rows[edge][i], u), high[edge], 0);
        };
        return middle + half * glm::mix(at(row), at(row + 1), v);
      });
}

// Where one buys gems.
void cashMachine(Grounds& street, Vec2 at) {
  const Color steel{0.85f, 0.88f, 0.94f, 1}, screen{0.35f, 0.8f, 0.98f, 1};
  // The sculptor applies this to what follows until at() is called again, so the numbers below are
  // in full size: the body's 34 becomes 27.2.
  constexpr float kSize = 0.8f;  // smaller than people
  auto& it = street.shape;
  it.at({at.x, 0, at.y}, Vec3(0), Vec3(kSize)).paint(kSky).box({0, 17, -2}, {9, 17, 5}, 2);
  it.paint(kWhite).box({0, 36, -1}, {10, 3, 6.5f}, 1.5f);
  // The pale disc is smaller and lies 0.2 before the dark one, which leaves a rim and keeps the
  // two from flickering.
  const auto coin = [&](Vec3 center, float radius) {
    things::disc(it.paint({0.93f, 0.62f, 0.2f, 1}), center, Vec2(radius), 16);
    things::disc(it.paint(shining(kSun)), center + Vec3(0, 0, 0.2f), Vec2(radius * 0.78f), 16);
  };
  it.paint(shining({0.55f, 0.36f, 0.86f, 1})).box({0, 36, 5}, {8.4f, 2.2f, 1}, 0.5f, 1);
  for (const float x : {-5.f, 0.f, 5.f}) coin({x, 36, 6.2f}, 1.7f);
  it.paint(steel).box({0, 21, 3}, {7, 8, 2.4f}, 0.6f, 1);
  it.paint(shining(screen)).box({0, 24, 5.2f}, {5.8f, 3.8f, 0.4f}, 0.3f, 1);
  coin({0, 24, 5.8f}, 2.8f);
  for (int key = 0; key < 6; ++key)
    it.paint(key == 5 ? kMint : kWhite)
        .box({-4.6f + 2.2f * float(key % 3), 18 - 2.2f * float(key / 3), 5.4f}, {0.8f, 0.8f, 0.5f}, 0.3f, 1);
  it.paint(kDark).box({0, 1, -2}, {9.4f, 1, 5.4f}, 0.4f, 1);
  for (const float side : {-1.f, 1.f}) it.paint(kWhite).box({side * 8.8f, 18, 2.6f}, {0.9f, 16, 1}, 0.8f, 2);
  it.paint(shining({0.42f, 0.36f, 0.78f, 1})).box({0, 7.2f, 3}, {7, 4.6f, 0.8f}, 0.7f, 1);
  gem(it, {0, 7.4f, 4.2f}, 3.6f);
  it.paint(shining(kWhite));
  // The third number is the size of the spark, not its depth. They lie at 4, before the panel that
  // ends at 3.8, and four corners make them diamonds.
  for (const Vec3& spark :
       {Vec3(-5, 9.6f, 0.6f), Vec3(5.2f, 8.6f, 0.5f), Vec3(-4.6f, 4.8f, 0.4f), Vec3(4.4f, 4.6f, 0.6f)})
    things::disc(it, {spark.x, spark.y, 4}, Vec2(spark.z), 4);
  it.paint(kDark).box({3.8f, 17, 5.2f}, {2, 0.5f, 0.4f}, 0.1f, 1);
  it.paint(kMint).box({3.8f, 16, 6.4f}, {1.5f, 0.2f, 1.6f}, 0.1f, 1);  // a note comes out
  it.at();
  // This is text and not sculpted, so kSize does not shrink it: the collider is 34 high, while the
  // drawn top ends at 39 * 0.8 = 31.2.
  street.add(xml(
      R"(<Object name="cashMachine" tag="ATM" layer="Thing" position="{} 0 {}"><BoxCollider center="0 17 0" size="18 34 13"/></Object>)",
      at.x, at.y));
  street.blockBox(at - Vec2(12, 8), at + Vec2(12, 8));
}

// A house with a shop in it, and what one comes to through its door.
struct Shop {
  float from;  // where its right side is, as people see it
  things::House house;
  const char* door;
  Emblem sign = Emblem::None;
  // Tells apart the doors that are all named "shop"; the two with names of their own keep -1.
  int kind = -1;
  float aside = 15;  // so far from the door stands who comes out: neither it nor its sign is behind his head
  float over = 0;    // its sign hangs so far from the door, where no button of the screen covers it
};
using things::Goods;
// Ordered by x, and the gaps count: -126 + 88 = -38 and 115 + 82 = 197 are where the alleys begin
// that behindTheGates() paves, so a new width there needs new numbers here and there. The index
// also names each house, and housesAcross() picks houses by it.
const Shop kShops[]{
    {-274, {62, 70, {1, 0.86f, 0.72f, 1}, kCoral, 0, Goods::Homes}, "mapsv505", Emblem::Houses, -1, 12, 18},
    {-211, {84, 47, {0.64f, 0.83f, 1, 1}, kSky, 1, Goods::Cars}, "shop", Emblem::Car, 10, 26, -6},
    {-126, {88, 86, {0.8f, 0.94f, 0.84f, 1}, kMint, 2, Goods::Pets}, "shop", Emblem::Paw, 7, 15, -9.5f},
    {34,
     {78, 122, {0.98f, 0.8f, 0.85f, 1}, {0.93f, 0.5f, 0.66f, 1}, 0, Goods::Dresses},
     "shop",
     Emblem::Shirt,
     1},
    {115, {82, 96, {1, 0.93f, 0.7f, 1}, kSun, 2, Goods::Toys}, "shop", Emblem::Bottle, 9, 15, 26},
    {262,
     {66, 114, {0.74f, 0.92f, 0.88f, 1}, {0.3f, 0.7f, 0.68f, 1}, 1, Goods::Cakes},
     "cafe",
     Emblem::Cup,
     -1,
     13,
     17}};

constexpr Vec2 kHall{331, 413};  // from there to there
constexpr float kHallDoor = (kHall.x + kHall.y) / 2;
constexpr float kMiddle = -150, kDoors = -122;  // of the houses
const Color kWarm{1, 0.74f, 0.4f, 1};

// Somebody who drives is seen from behind, and not past what is before him: each house goes with all that
// hangs there.
void house(Grounds& street, const std::string& name, float middle, Sculptor& it, float door,
           const Grounds::Sign& sign, const std::string& more = {}) {
  // The mesh of a house has its origin at the house's middle, so the sign is moved by the door's
  // distance from it, and by 28 to the front. White paint leaves the sign its own colours.
  it.paint(Color(1)).at({door - middle, 0, kDoors - kMiddle}).add(*sign.mesh());
  street.house(name, it.finish(), {middle, kMiddle}, more);
}

// In a window.
constexpr const char* kOpen =
    R"(<MeshRenderer name="open" mesh="quad" position="-21.3 19.4 31" rotation="0 180 0" scale="11 5.5 1" shadows="false">
      <material shader="Mirel/AlphaNoLight" texture="map/signs/open" tiling="0.5 0.5"/><UVscript TypeOffset="1" timeChangeOffset="0.6"/></MeshRenderer>)";

void houses(Grounds& street) {
  street.houses({-278, -240}, {540, -118});
  // A strip that reaches up to the first house's row of blocked ground.
  street.blockBox({-540, -240}, {-278, -180});  // beyond the bus stop
  for (const Shop& each : kShops) {
    const float wide = each.house.wide, middle = each.from + wide / 2,
                door = each.from + wide * things::kDoorAt;
    // Its place is counted from the door, not from the middle of the house; house() adds the
    // difference.
    const Grounds::Sign sign{each.sign, {each.over, 46, 12.4f}, 10.4f, true};
    Sculptor it;
    it.add(*things::house(each.house));
    const bool isOpen = each.house.goods == Goods::Toys;
    // The board's face is at 30.8 and the sign of kOpen at 31, so the text lies just before the
    // wood. Both are placed from the middle of the house and must move together.
    if (isOpen) it.paint(kDarkWood).box({-21.3f, 19.4f, 30.4f}, {6, 3, 0.4f}, 0.4f, 1);
    // The difference of the addresses is the index in kShops. It works because the loop takes
    // references; with a copy it would mean nothing.
    house(street, "house" + std::to_string(&each - kShops), middle, it, door, sign, isOpen ? kOpen : "");
    street.blockBox({each.from - 2, -180}, {each.from + wide + 2, -116});
    street.light({each.from + wide * 0.6f, -94}, 100, kWarm);  // out of its window
    street.door(each.door, {door, kDoors}, 0, sign, each.kind, each.aside);
  }
}

void hall(Grounds& street) {
  const Grounds::Sign star{Emblem::Star, {0, 55, 8}, 11, true};
  Sculptor it;
  it.add(*things::starHall(kHall.y - kHall.x, 92));
  for (int i = 0; i < 14; ++i) {  // lamps around it
    const float a = float(i) * glm::pi<float>() / 7;
    // Sculpted into the house before house() adds the star, so the 28 from middle to door is added
    // here by hand. The lamps lie at 28 + 8 + 1 = 37, behind the glowing star at 39.2.
    it.paint(shining({1, 0.93f, 0.7f, 1}))
        .ball(Vec3(0, 0, kDoors - kMiddle) + star.at + Vec3(10.4f * std::sin(a), 10.4f * std::cos(a), 1),
              Vec3(1), 6);
  }
  house(
      street, "starHall", kHallDoor, it, kHallDoor, star,
      R"(<MeshRenderer name="star" mesh="quad" position="0 54.6 39.2" rotation="0 180 0" scale="11 11 1" shadows="false">
      <material shader="Hologram" texture="map/signs/star" color="#ffb030"><set name="_GlowIntensity" number="0.5"/></material><GlitchControl/></MeshRenderer>)");
  street.blockBox({kHall.x - 2, -180}, {kHall.y + 2, -116});
  for (const float aside : {-24.f, 24.f}) street.light({kHallDoor + aside, -96}, 100, kWarm);
  street.door("mapHall", {kHallDoor, kDoors}, 0, star);
}

// Who drives along the road looks at those beyond its ends.
void housesAcross(Grounds& street) {
  float z = -140;
  // Indexes into kShops. Both rows turn their fronts to the street, one by 90 and the other by -90
  // degrees.
  for (const int kind : {5, 0, 4, 3, 5, 0}) {
    const std::string name = "across" + std::to_string(kind);
    street.addModel(name, things::house(kShops[kind].house));
    street.put(name, {-500, z}, 0, 90);
    // The second row runs the other way, from 284 down to -52. The last house, at 280, is left out
    // and would have stood at -136.
    if (z < 250) street.put(name, {760, 144 - z}, 0, -90);  // not before the sea
    z += 84;
  }
}

MeshPtr duneGrass() {
  Sculptor it;
  for (int i = 0; i < 9; ++i) {
    // A turn of 2.4 radians from blade to blade spreads them without rows. Outer blades are lower,
    // from 11 down to 6.2, so they seem to bend over.
    const float a = float(i) * 2.4f, out = 1.2f + 0.5f * float(i);
    const Vec3 way{std::sin(a), 0, std::cos(a)};
    it.paint(i % 3 ? Color(0.56f, 0.76f, 0.44f, 1) : Color(0.72f, 0.82f, 0.5f, 1));
    it.limb({Vec4(way * 0.8f, 0.6f), Vec4(way * out * 0.5f + kUp * 6.f, 0.5f),
             Vec4(way * out + kUp * (11.f - 0.6f * float(i)), 0.1f)},
            1, 4);
  }
  return it.finish();
}

// What one sees through the gates between them.
void behindTheGates(Grounds& street) {
  constexpr float kSill = -120;  // a stone lies where the pavement ends
  // These spans are the gaps in the row of houses, from the end of one entry of kShops to the
  // start of the next.
  for (const Vec2& alley : {Vec2(-38, 34), Vec2(197, 262)})
    rectangle(street, {{alley.x, kSill - 3}, {alley.y, kSill + 3}}, kKerb, 0.2f);
  // The pavement reaches back to -170 at a height of 0.1; this lawn at 0.11 covers it, and the way
  // to the park lies over both at 0.12.
  rectangle(street, {{-38, -172}, {34, kSill}}, {0.6f, 0.82f, 0.52f, 1}, 0.11f, Cover::Lawn);
  street.path({{0, kSill}, {0, -170}, {40, -260}, {-40, -420}}, 34, kSand, 0.12f, Cover::Gravel);
  // x, z and size, not a point in space. The turn is taken from x.
  for (const Vec3& tree :
       {Vec3(-50, -212, 1.5f), Vec3(30, -214, 1.5f), Vec3(180, -222, 1.5f), Vec3(276, -340, 1.5f),
        Vec3(-186, -236, 1.1f), Vec3(-142, -262, 1.3f), Vec3(-446, -70, 1.2f), Vec3(-466, -150, 1.5f),
        Vec3(-444, 20, 1.1f), Vec3(340, -600, 0.95f), Vec3(285, -470, 1.3f), Vec3(386, -560, 1)})
    street.put("tree", {tree.x, tree.y}, 0, tree.x, tree.z);
  street.addModel("redTulips", details::tulips(kCoral));
  street.addModel("yellowTulips", details::tulips(kSun));
  details::bed(street, {-22, -196}, {{"yellowTulips", 4}, {"redTulips", 8}});
  street.put("bench", {-58, -262}, 0, 24);
  constexpr Vec2 kTent{230, -320};
  // 66 wide around 230 is 197 to 263, so the way fills the alley between the houses.
  street.path({{230, kSill}, kTent}, 66, kPlum, 0.12f, Cover::Slabs);
  street.disc(kTent, 90, kPlum, 0.1f, Cover::Slabs);
  rectangle(street, {{197, -279}, {263, -272}}, kPavement, 0.2f);  // where the shadow of the houses ends
  auto& it = street.shape.at({kTent.x, 0, kTent.y});
  constexpr int kStripes = 24;
  // Each stripe is one flat piece over 15 degrees. v runs from the top edge at 34 down to the
  // ground.
  for (int i = 0; i < kStripes; ++i)
    it.paint(i % 2 ? kCream : Color(0.98f, 0.72f, 0.7f, 1)).surface(1, 1, [&](float u, float v) {
      const float a = kTurn * (float(i) + u) / kStripes;
      return Vec3(36 * std::cos(a), 34 * (1 - v), 36 * std::sin(a));
    });
  it.paint(kCoral).lathe({{0, 66}, {12, 50}, {42, 34}, {38, 31}}, 16).ball({0, 68, 0}, Vec3(4), 8);
  it.paint(shining({1, 0.91f, 0.7f, 1}));
  // From -1.4 to 1.4 radians around +z, so the lights hang on the side towards the street, under
  // the edge of the roof.
  for (int i = -5; i <= 5; ++i) {  // a string of lights
    const float a = float(i) * 0.28f;
    it.ball({std::sin(a) * 41, 31, std::cos(a) * 41}, Vec3(1.9f), 6);
  }
  it.at();
  street.light(kTent + Vec2(0, 50), 130, kWarm);
  street.light({230, -190}, 110, kWarm);
  street.addModel("lantern", details::lantern());
  for (const Vec2 lit : {Vec2(-24, -158), Vec2(26, -190), Vec2(14, -262), Vec2(-30, -330)})
    street.lamp(lit, "lantern", 90);
  street.light({440, -156}, 90, kWarm);  // on the sand
  street.path({{408, -420}, {1300, -420}}, 600, kSand, 0.06f, Cover::Sand);
  // 1240 wide around -900, the water begins at -280. It lies above the sand, which runs on beneath
  // it, so this edge is the shore and the foam below must use the same -280.
  street.path({{410, -900}, {1300, -900}}, 1240, Color(1), 0.1f, Cover::Water);
  std::vector<Vec2> shore;
  for (float x = 426; x < 1300; x += 36) shore.emplace_back(x, -280);
  street.foam(shore, {0, -1}, 0.4f);
  beyond::boats(street, {{560, -600}, {467, -700}, {700, -540}, {760, -700}});
  street.shape.paint({0.5f, 0.76f, 0.66f, 1}).ball({1080, 0, -1440}, {210, 84, 60}, 14);  // an island
  constexpr Vec2 kShade{546, -206};
  street.put("redParasol", kShade, 0);
  street.shape.paint({0.93f, 0.8f, 0.56f, 1}).ball({kShade.x, 0, kShade.y}, {7, 2.4f, 6}, 10);  // its foot
  street.addModel("towel", details::towel(kSky));
  street.put("towel", kShade + Vec2(-14, 12), 0, 30);
  street.light(kShade, 110, kWarm);
  street.addModel("sandcastle", details::sandcastle());
  street.put("sandcastle", {478, -188}, 0, 20);
  street.addModel("duneGrass", duneGrass());
  for (const Vec2& tuft :
       {Vec2(425, -134), Vec2(452, -196), Vec2(520, -170), Vec2(571, -136), Vec2(590, -180)})
    street.put("duneGrass", tuft, 0, tuft.x * 7, 0.8f + 0.3f * std::abs(std::sin(tuft.x)));
  for (float z = -178; z > -290; z -= 15)  // between sand and lawn
    street.put("bush", {408 + 3 * std::sin(z), z}, 0, z * 9, 1.1f);
  // The stones go on where the bushes end, and keep left of the water, whose edge is at x 410.
  // Sines of z vary place, tilt, size and tone, the same each time.
  for (float z = -292; z > -640; z -= 17) {  // between sea and lawn
    const float size = 1 + 0.35f * std::sin(z * 5);
    const Color stone{0.78f, 0.73f, 0.63f, 1};  // by night kStone would be violet
    street.shape.paint(stone * Color(Vec3(1 + 0.1f * std::sin(z * 3)), 1))
        .at({399 + 6 * std::sin(z), 0, z}, {12 * std::sin(z * 2), z * 40, 14 * std::sin(z * 7)})
        .block({0, 2, 0}, size * Vec3(10, 8, 8), 2.5f, 8)
        .at();
  }
  street.addModel("palm", scenery::palm());
  // The third number is the scale: this palm comes from the scenery of the races and is shrunk to
  // less than half.
  for (const Vec3& palm : {Vec3(604, -200, 0.4f), Vec3(634, -214, 0.46f), Vec3(700, -190, 0.42f)})
    street.put("palm", {palm.x, palm.y}, 0, palm.x * 3, palm.z);
}

// Else the lawn would end in a straight line.
void hillsBehindTheGates(Grounds& street) {
  // x, height and half width. The balls are centred on the ground, so only their upper halves
  // show, and the blue grows with x from 0.47 to 0.59.
  for (const Vec3& hill : {Vec3(-170, 58, 200), Vec3(90, 66, 190), Vec3(270, 56, 150), Vec3(425, 42, 125)})
    street.shape.paint({0.5f, 0.76f, 0.5f + 0.0002f * hill.x, 1})
        .ball({hill.x, 0, -1150}, {hill.z, hill.y, 80}, 14);
}

// Where the bus drives on to.
void beyondTheBus(Grounds& street) {
  beyond::city(street, {-540, -470});
  beyond::hills(street, -1120, 4);
  beyond::country(street, -135, 85);  // as far as the sea: from a car one sees all sides
  beyond::wood(street, {{{-600, 600}, {640, 600}, 13}, {{-560, 730}, {560, 730}, 9}});
  for (const Vec3& tree :
       {Vec3(-274, -262, 1.2f), Vec3(-276, -340, 1.3f), Vec3(-424, -250, 1.1f), Vec3(-430, -350, 1.3f)})
    street.put("tree", {tree.x, tree.y}, 0, tree.x, tree.z);
  street.lamp({-431, -300});
  street.light({-382, -220}, 120, kWarm);
}

// Between pavement and road, with a hedge that has gaps where people go.
void verge(Grounds& street) {
  constexpr float kFrom = -240, kTo = 700, kEdge = -50, kHedge = -44;
  rectangle(street, {{kFrom, kEdge}, {kTo, -5}}, kKerb, 0.14f);
  rectangle(street, {{kFrom + 2, kEdge + 2}, {kTo, -7}}, {0.6f, 0.82f, 0.52f, 1}, 0.18f, Cover::Lawn);
  // From x to x. The gaps around 0, 230, 372 and 488 leave room for the paved ways below, each 32
  // wide; move a way and its gap together.
  constexpr Vec2 kHedges[]{{-236, -176}, {-156, -124}, {-86, -28}, {28, 72},
                           {150, 202},   {258, 344},   {400, 460}, {512, 660}};
  for (const Vec2& hedge : kHedges) street::planter(street, hedge.x, hedge.y, kHedge);
  // They lie at 0.22, above the lawn at 0.18, and reach to -3, past the verge's edge at -5.
  for (const float x : {0.f, 230.f, kHallDoor, 488.f})
    rectangle(street, {{x - 16, kEdge}, {x + 16, -3}}, kPavement, 0.22f, Cover::Slabs);
}

void pavement(Grounds& street) {
  verge(street);
  street.put("tree", {114.5f, -104}, 7, 0, 0.8f);
  for (const float x : {200.f, 586.f}) street.lamp({x, -106});  // beside no sign
  // Two bushes, at -18 and 13, fall out here: they would stand on the crossing, which reaches 16
  // to both sides.
  for (float x = -204; x <= 230; x += 31)
    if (std::abs(x) > 24) street.put("bush", {x, 78}, 7, x * 7, 0.8f);  // between the lanes
  street.seatForTwo({182, -62}, 180);
  street.blockBox({169, -68}, {195, -54});
  street.seatForTwo({568, -108}, 0);  // by the sea
  street.blockBox({555, -114}, {581, -100});
  for (float z = -190; z < 60; z += 31) street.put("bush", {-436, z}, 0, z * 9);  // beyond the bus's road
  street.put("mintTable", {331, -73}, 13);                                        // its door stays in sight
  street.addModel("pigeon", street::pigeon());
  // Here the third number is the turn in degrees, unlike the trees elsewhere, where it is the
  // size.
  for (const Vec3& each : {Vec3(34, -82, 40), Vec3(46, -77, -70), Vec3(238, -72, 60), Vec3(259, -75, -50),
                           Vec3(-231, -75, 120), Vec3(486, -70, 60), Vec3(471, -77, -40)})
    street.put("pigeon", {each.x, each.y}, 0, each.z, 0.8f);
  street.addModel("coralTub", street::flowerTub(kCoral));
  street.addModel("lilacTub", street::flowerTub(kLilac));
  for (const float side : {-21.f, 21.f}) {  // on both sides of the ways across
    street.put("coralTub", {side, -45}, 5, 0, 0.75f);
    street.put("coralTub", {kHallDoor + side, -45}, 5, 0, 0.75f);
    street.put("lilacTub", {230 + side, -45}, 5, 0, 0.75f);
  }
  street.addModel("bicycle", details::bicycle(kSky));
  street.put("bicycle", {-308, -62}, 8, 70, 0.85f);
  // The shadow repeats the place and turn of the bicycle above, so all of these change together.
  street.add(spotBelow({-308, 0.3f, -62}, {36, 9}, 70));
  details::hopscotch(street, {-259, -55}, -82);
}

// --- What moves by itself

// Low: parasols would hide the fronts of the shops.
MeshPtr cafeTable(Color seats) {
  Sculptor it;
  // Of wood: by night white would be one with the pavement.
  it.paint(kWood).lathe({{0, 13}, {7.4f, 13}, {7.4f, 12}, {1, 11.4f}, {0.9f, 2}, {4.4f, 0.6f}, {4.4f, 0}},
                        16);
  // Stands on the table: 13 is the height of its top. The next at() counts from the table's own
  // middle again, not from this cup.
  it.paint(kWhite).at({3.4f, 13, 1}).lathe({{0.9f, 2}, {1.3f, 2}, {0.8f, 0}}, 10);
  it.at({14.5f, 0, 2}).paint(kDark).limb({{0, 0, 0, 0.8f}, {0, 7, 0, 0.8f}}, 1, 6);  // a stool
  it.lathe({{0.9f, 1.4f}, {3.2f, 0.7f}, {3.2f, 0}}, 12);
  it.paint(seats).lathe({{0, 9}, {3.6f, 8.6f}, {4.2f, 7.6f}, {3.6f, 6.8f}, {0, 6.8f}}, 14);
  return it.finish();
}

void redCarpet(Grounds& street) {
  constexpr float kRope = -113, kEnd = -62;
  const Color red{0.9f, 0.36f, 0.44f, 1};
  street.path({{kHallDoor, -118}, {kHallDoor, kEnd}}, 22, red, 0.16f);
  // 11.8 is half the carpet and half a stripe, 11 + 0.8, so this end closes the corners of the
  // stripes along the sides.
  street.path({{kHallDoor - 11.8f, kEnd}, {kHallDoor + 11.8f, kEnd}}, 1.6f, kSun, 0.2f);
  for (const float side : {-1.f, 1.f}) {
    const float edge = kHallDoor + side * 11;
    street.path({{edge, -118}, {edge, kEnd}}, 1.6f, kSun, 0.2f);
    for (const float aside : {10.5f, 26.f}) {  // along the house: pets wait beside the carpet
      const Vec2 post{kHallDoor + side * aside, kRope};
      street.shape.paint(kSun)
          .at({post.x, 0, post.y})
          .lathe({{0, 13}, {1.1f, 12}, {0.6f, 10.6f}, {0.6f, 1}, {2.6f, 0}}, 8)
          .at();
      street.block(post, 2);
    }
    // The middle between the posts at 10.5 and 26. The rope reaches 7.5 to both sides, which ends
    // it inside the posts 7.75 away, and it sags from 10.6 to 8.
    street.shape.at({kHallDoor + side * 18.25f, 0, kRope}).paint(red);
    street.shape.limb({{-7.5f, 10.6f, 0, 0.8f}, {-3, 8, 0, 0.8f}, {3, 8, 0, 0.8f}, {7.5f, 10.6f, 0, 0.8f}}, 1,
                      6);
    street.shape.at();
  }
}

// The new car before its shop.
void attractions(Grounds& street) {
  constexpr Vec2 kTable{-134, -91};  // between a door and a window
  street.shape.at({kTable.x, 0, kTable.y}).paint(kSky).lathe({{0, 4}, {20, 4}, {21, 3.2f}, {21, 0}}, 40);
  street.shape.paint(kSun).lathe({{20.4f, 4.2f}, {21.2f, 3.6f}, {20.4f, 3}}, 40).at();
  street.block(kTable, 20);
  redCarpet(street);
  street.addModel("car", street::smallCar({0.93f, 0.34f, 0.34f, 1}));
  street.addModel("carGlass", street::smallCarGlass());
  // The position repeats kTable and the height 4 of the stand's top as plain text; whoever moves
  // the stand must change it here too. The glass is a child of the car, so it turns along while
  // keeping a see-through material of its own.
  street.add(
      R"(<Model file="car" node="mesh" material="look" name="newCar" position="-134 4 -91" rotation="0 -72 0" scale="0.87"><RotateCar/><AutoTransparent/>
      <Model file="carGlass" node="mesh" name="glass" shadows="false"><material shader="Transparent/OneSided"/></Model></Model>)"
      "\n");
}

Bytes makeStreet() {
  Grounds street(maps::kStreet, {1184, 480});
  street.hasDays = true;
  street.moon = {0.168f, 0.008f};  // above the way into the park
  // The names given here are those the helpers below put, so a renamed model must be renamed there
  // as well.
  street.addModel("tree", things::tree({0.5f, 0.76f, 0.42f, 1}, 54));
  street.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  street.addModel("lamp", things::lamp());
  street.addModel("redParasol", things::parasol(kCoral));
  street.addModel("mintTable", cafeTable(kMint));
  street.addModel("bench", things::bench(kWood));
  street.addModel("parkGate", things::gate(kLeaf, Emblem::Tree));
  street.addModel("beachGate", things::gate(kSun, Emblem::Parasol));
  street.addModel("squareGate", things::gate(kLilac, Emblem::Lantern));
  ground(street);
  houses(street);
  hall(street);
  housesAcross(street);
  behindTheGates(street);
  hillsBehindTheGates(street);
  beyondTheBus(street);
  pavement(street);
  attractions(street);
  constexpr Vec2 kBefore{9, 34};  // one sees the gates from aside
  // The gates stand at x 0, 230 and 488, in line with the ways that verge() lays across the green.
  street.gate("parkGate", "pathPark", {0, -122}, 0, kBefore);
  street.gate("beachGate", "beach", {488, -122}, 0);
  street.arrival("beach", {452, -86});  // between the sea and the hall
  street.gate("squareGate", "giaiTri", {230, -122}, 0, kBefore);
  street.busStop({-348, -92}, {76, 12});
  street.zoneSign({532, -106}, 0);  // before no shop
  // Just right of the hall, whose blocked ground ends at x 415 and z -116; the machine's own
  // begins at that same z.
  cashMachine(street, {421, -108});
  return street.write();
}

// Only the function is handed over here, so the street is built when it is called and not by this
// line.
const Adds street([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap11.bytes", makeStreet); });

}  // namespace
}  // namespace content
