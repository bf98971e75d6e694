// A quiet street in a gentle bend, with eight sites where players own houses, and a green in front of them.
#include "content/places/townHouses.h"

#include <cmath>

#include "client/base/maps.h"
#include "client/data/assetIds.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/places/streetThings.h"
#include "content/races/scenery.h"
#include "content/tables/modelIds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Builds the scene of the street and, apart from it, the packs for houses, house fronts and the
// site for sale, and registers them all with the shop. Most places near the houses come from
// spot(), so the ground, gardens, blocks and nearer farms bend together when its circle changes.
// makeStreet() adds the shared models by name, lets each step add to one Grounds, and writes that
// out last. Steps that draw into street.shape set its place back with at() when done. Scene and
// packs must agree in measures, such as a door 21 aside from the house's middle.
constexpr float kBend = 700, kMiddle = 560;  // the radius of the row of houses, and how far before them

const Color kGrass{0.62f, 0.83f, 0.5f, 1}, kLawn{0.7f, 0.89f, 0.56f, 1}, kPaving{0.95f, 0.9f, 0.82f, 1},
    kCobbles{0.83f, 0.76f, 0.74f, 1}, kKerb{0.98f, 0.96f, 0.92f, 1}, kGravel{0.97f, 0.89f, 0.74f, 1};

// `along` counts in sites from the left one, as people see them; `before` how far it lies before the middle
// of the houses.
struct Spot {
  // On the ground: its y is the z of the world.
  Vec2 at;
  float yaw;  // towards the green
};
// The circle has its centre at (0, 560), before the houses, so a larger `before` shortens the
// radius and moves towards the green. With eight sites, 3.5 is the middle of the row and gives (0,
// -140) with yaw 0; site 0 has a = 0.48 and gives about (323, -61) with yaw -27.5. The left of
// those who look at the houses is thus +x. Fractions and numbers beyond the row are fine.
Spot spot(float along, float before = 0) {
  constexpr float kStep = 0.137f;  // radians
  const float a = (float(kTownSites - 1) / 2 - along) * kStep, radius = kBend - before;
  return {{radius * std::sin(a), kMiddle - radius * std::cos(a)}, -glm::degrees(a)};
}

// Behind the last houses it runs on, straight to the hills.
void band(Grounds& street, float before, float width, Color color, float height, Cover cover) {
  // Far enough that the ends of the band lie beyond what belongs to the row.
  constexpr float kFar = 1000;
  std::vector<Vec2> line;
  for (float along = -2; along <= kTownSites + 1; along += 0.5f) line.push_back(spot(along, before).at);
  // Both directions are taken from the last two points at each end before the far points go in, so
  // the band goes on along the bend's own direction without a corner.
  const Vec2 left = glm::normalize(line.front() - line[1]),
             right = glm::normalize(line.back() - line.end()[-2]);
  line.insert(line.begin(), line.front() + kFar * left);
  line.push_back(line.back() + kFar * right);
  street.path(line, width, color, height, cover);
}

// Layers are told apart by height alone: the grass at 0, then lawn, paving, kerb and cobbles a
// little higher each time. Kerb and cobbles share one line, but the cobbles are 4 narrower and
// 0.04 higher, so a rim of kerb stays in sight on both sides. Two layers that overlap at the same
// height would flicker.
void ground(Grounds& street) {
  street.disc({0, 0}, 1400, kGrass, 0, Cover::Lawn);
  band(street, 46, 38, kLawn, 0.06f, Cover::Lawn);
  band(street, 72, 17, kPaving, 0.1f, Cover::Slabs);
  band(street, 100, 42, kKerb, 0.12f, Cover::Plain);
  band(street, 100, 38, kCobbles, 0.16f, Cover::Slabs);
  band(street, 127, 15, kPaving, 0.1f, Cover::Slabs);
}

// --- Each site has its garden, whoever lives there

void site(Grounds& street, int number) {
  // The object is named by its number from 0, while the letter box shows number + 1.
  const auto [at, yaw] = spot(float(number));
  street.add(xml(R"(<Object name="{}" position="{} 0 {}" rotation="0 {} 0"/>)", number, at.x, at.y, yaw));
}

// Everything is placed by fractions of a site, so it turns with the bend. One step is about 96
// wide at the houses and gets narrower towards the green.
void garden(Grounds& street, int number) {
  const auto along = float(number);
  // 21 along the row, as an angle, divided by the step: about 0.22. The 0.137 is kStep of spot()
  // once more and has to change with it, and the 21 is that of the name and posJoin in addHouse();
  // otherwise path and door part.
  constexpr float kDoor = 21.f / kBend / 0.137f;  // of the houses, in sites
  street.path({spot(along + kDoor, 28).at, spot(along + kDoor, 66).at}, 11, kGravel, 0.2f, Cover::Gravel);
  if (number < kTownSites - 1) {  // between the neighbours
    const auto [hedge, yaw] = spot(along + 0.5f, 47.5f);
    street.put("hedge", hedge, 0, yaw);
    // Circles at 34, 43, 52 and 61 with a radius of 5 overlap and reach from 29 to 66, just the
    // length of the hedge, which is 37 long around 47.5. The hedge itself is put with 0, so these
    // do the blocking.
    for (float out = 34; out < 62; out += 9) street.block(spot(along + 0.5f, out).at, 5);
  }
  const char* const beds[] = {"red", "yellow", "lilac"};
  // The first colour moves on by one with each site: site 0 has red, yellow, lilac, red, and site
  // 1 starts with yellow. Neighbouring beds differ by less than a degree of yaw; times 7 it is
  // about 5.5 degrees, so they don't stand alike.
  for (int i = 0; i < kTownHouseKinds; ++i) {
    const auto [bed, yaw] = spot(along + 0.06f + 0.1f * float(i), 58);
    street.put(beds[(number + i) % 3], bed, 0, yaw * 7);
  }
  for (const float before : {52.f, -40.f})  // out of the windows
    street.light(spot(along, before).at, 80, {0.9f, 0.66f, 0.36f, 1});
  const auto [box, turned] = spot(along + kDoor + 0.135f, 60);
  // The text lies at z 4, before the box whose wall ends at 3.4; any nearer than that and it would
  // vanish in the wood.
  street.put(
      "letterBox", box, 3, turned, 1,
      xml(R"(<WorldText name="number" position="0 9.8 4" rotation="0 180 0" size="5" bold="true" color="#5a4632" text="{}"/>)",
          number + 1));
  street.light(box, 44, {0.8f, 0.6f, 0.34f, 1});  // its number can be read at night
}

MeshPtr letterBox() {  // a small house
  Sculptor it;
  it.paint(kWood).box({0, 4, 0}, {0.8f, 4, 0.8f}, 0.4f, 1);
  it.paint(kCream).box({0, 9.6f, 0}, {3.4f, 3, 3.4f}, 0.5f, 1);
  // Two boards lean against each other. Each is 6 long and tilted by 32 degrees, so it reaches
  // from about -0.3 to 4.7 on its side: they cross at the ridge and stand out over the walls at
  // 3.4.
  for (const float side : {-1.f, 1.f})
    it.paint(kCoral).at({side * 2.2f, 13.6f, 0}, {0, 0, side * -32}).box(Vec3(0), {3, 0.6f, 4.4f}, 0.4f, 1);
  return it.finish();
}

// Nobody walks through the houses, or behind them.
void blockHouses(Grounds& street) {
  constexpr float kPart = 0.1f, kFront = 34, kEnd = -240, kHalf = 0.75f;  // of a site with its fence
  // The bend is covered by narrow boxes that lie along the axes, each a tenth of a site wide. They
  // begin and end 0.75 of a site beyond the outer houses.
  for (float along = -kHalf; along < kTownSites - 1 + kHalf; along += kPart) {
    const Vec2 left = spot(along, kFront).at, right = spot(along + kPart, kFront).at;
    // Of the two corners the one further back counts, so no box stands out before the curve:
    // between 0 and 0.1 they lie at z -30.9 and -35.1, and the box ends at -35.1. All go back to
    // the same z, which has to stay behind the fronts in the middle, at -106.
    street.blockBox({right.x, kEnd}, {left.x, std::min(left.y, right.y)});
  }
}

MeshPtr hedge() {
  Sculptor it;
  it.paint({0.42f, 0.7f, 0.42f, 1});
  // Each is 10 long and the next follows after 9, so they overlap by 1 and make one hedge, 37
  // long. garden() blocks just that length.
  for (const float z : {-13.5f, -4.5f, 4.5f, 13.5f}) it.box({0, 5, z}, {3.4f, 5, 5}, 2.4f);
  return it.finish();
}

// --- The green

void pond(Sculptor& it) {
  it.paint(kStone).lathe({{30, 3}, {33, 4}, {36, 3}, {37, 0}}, 40);
  // The water reaches to 31, under the stone that begins at 30 and is higher, so no gap shows at
  // its edge.
  it.paint({0.5f, 0.84f, 0.95f, 1}).lathe({{0, 2}, {31, 2}}, 40);
  // x and y are the place on the water, z is the size of the leaf: the first lies at (-12, 9) with
  // a radius of 5.
  for (const Vec3& leaf : {Vec3(-12, 9, 5), Vec3(14, -8, 4), Vec3(6, 14, 4.4f), Vec3(-9, -13, 3.6f)}) {
    it.paint(kLeaf).ball({leaf.x, 2.2f, leaf.y}, {leaf.z, 0.3f, leaf.z}, 12);
    it.paint(kCoral).ball({leaf.x, 3.2f, leaf.y}, {1.6f, 1.2f, 1.6f}, 7);
  }
  it.paint(kWhite).ball({-2, 4, 2}, {3.6f, 2.4f, 5.4f}, 12);  // a duck
  // The head is still white, for the paint stays until the next one; only the beak is yellow.
  it.ball({-2, 8.6f, 6}, Vec3(2.2f), 10).paint(kSun).ball({-2, 8.2f, 8.4f}, {1, 0.5f, 1.4f}, 7);
}

// Where one arrives: a round place among flowers, from which a path leads up to the houses.
constexpr Vec2 kArrival{kAtTownHouses.x, kAtTownHouses.z};
void roundel(Grounds& street) {
  // Angles are in degrees from +z. The hedges leave a gap of 40 degrees there, and a wide opening
  // towards the houses.
  constexpr float kHedge = 43, kFrom = 106, kTo = 20;  // how far out it is, and between which angles
  street.disc(kArrival, 34, kKerb, 0.2f);
  street.disc(kArrival, 31, kGravel, 0.22f, Cover::Gravel);
  for (const float side : {-1.f, 1.f}) {
    // Along both hedges the angle falls, from 106 to 20 on one side and from -20 to -106 on the
    // other. So both run the same way round, and what depends on the direction of the line comes
    // out alike.
    const auto line = [&](float along) {
      const float a = glm::radians(side > 0 ? glm::mix(kFrom, kTo, along) : glm::mix(-kTo, -kFrom, along));
      return Vec3(kArrival.x + kHedge * std::sin(a), 0, kArrival.y + kHedge * std::cos(a));
    };
    Sculptor it;
    // The length of the arc, 86 degrees at 43, is about 64.5. It follows from the same constants
    // as the line and must go on matching it.
    street::hedge(it, {.line = line, .length = kHedge * glm::radians(kFrom - kTo)});
    street.put(it.finish());
    // Nine circles about 7 apart with a radius of 4, so nobody slips through between them.
    for (float along = 0.06f; along < 1; along += 0.11f) street.block({line(along).x, line(along).z}, 4);
    const float aside = side > 0 ? 170 : -66;  // not before the bus
    street.seatForTwo(kArrival + Vec2(aside, -4), 180 - side * 30);
    street.lamp(kArrival + Vec2(side * 108, 36));
  }
}

// The bus comes from the left, stops in sight of who arrives, and drives on to the right, over the cobbles:
// there the bend is gentle enough.
void busStop(Grounds& street) {
  constexpr Vec2 kBus{104, -42}, kSign{145, -6};
  constexpr float kYaw = 87;
  const float a = glm::radians(kYaw);
  // Its nose comes to where its place is.
  const Vec2 back{std::sin(a), std::cos(a)}, middle = kBus + 60.f * back, way = kArrival - middle;
  // posJoin is a child of posBus, so the way to kArrival is turned back by the yaw of the bus
  // first. In the world it lands on kArrival again, wherever the bus is moved or turned.
  street.add(xml(
      R"(<Object name="posBus" position="{} 0 {}" rotation="0 {} 0"><Object name="posJoin" position="{} 0 {}"/></Object>
)",
      middle.x, middle.y, kYaw, way.x * std::cos(a) - way.y * std::sin(a),
      way.x * std::sin(a) + way.y * std::cos(a)));
  street.addModel("busSign", things::busSign());
  street.block(kSign, 4);
  street.portal("bus", kSign, 0, {-14, 4}, {{"busSign", kSign}});  // beside the boards behind it
}

// A basket on a blanket, and a ball.
void picnic(Grounds& street) {
  constexpr Vec2 kBlanket = kArrival + Vec2(-45, 43);
  // This is the shape of the whole street, not one of its own. Each at() replaces the place before
  // it, so the basket and the fruits give theirs in full, not from the blanket.
  Sculptor& it = street.shape.at({kBlanket.x, 0.2f, kBlanket.y}, {0, 98, 0});
  details::cloth(it, {12, 15}, kCoral);
  it.at({kBlanket.x - 5, 0, kBlanket.y - 4}, {0, 20, 0});
  it.paint(kWood)
      .box({0, 2.8f, 0}, {4.6f, 2.4f, 3}, 0.9f, 1)
      .paint(kCream)
      .box({0, 5, 0}, {4.9f, 0.6f, 3.3f}, 0.5f, 1);
  it.paint(kDarkWood).limb({{-4, 4, 0, 0.5f}, {-2.6f, 9, 0, 0.5f}, {2.6f, 9, 0, 0.5f}, {4, 4, 0, 0.5f}}, 1,
                           8);
  it.at({kBlanket.x + 5, 0, kBlanket.y + 3}).paint(kCoral).ball({0, 2.7f, 0}, Vec3(1.6f), 10);
  it.paint(kSun).ball({4, 2.6f, -2}, Vec3(1.5f), 10);
  // Without this, whatever is drawn into the street's shape next would land beside the blanket.
  it.at();
  street.addModel("ball", details::ball(kSun, kWhite));
  street.put("ball", kBlanket + Vec2(24, 6), 0, 30, 0.6f);
  street.block(kBlanket, 8);
  constexpr Vec2 kCat = kArrival + Vec2(23, 65);  // it waits for its share
  street.addModel("cat", details::cat({0.66f, 0.68f, 0.78f, 1}));
  street.put("cat", kCat, 4, -24, 0.8f);
  street.put("yellow", kCat + Vec2(13, 3), 0, 40);
}

// Those who come from the street of shops see another house first.
void secondPlace(Grounds& street) {
  constexpr Vec2 kPlace{kAtTownHousesFromStreet.x, kAtTownHousesFromStreet.z};
  // The last point lies about 130 before the houses, where the paving beyond the cobbles runs, so
  // the path joins it. The path is lower than the discs, which cover its beginning.
  street.path({kPlace, {-260, 66}, {-330, 96}}, 16, kGravel, 0.14f, Cover::Gravel);
  street.disc(kPlace, 29, kKerb, 0.2f);
  street.disc(kPlace, 26, kGravel, 0.22f, Cover::Gravel);
  street.light(kPlace + Vec2(0, 10), 120, {1, 0.74f, 0.4f, 1});
  for (const Vec2 bed : {kPlace + Vec2(18, 54), kPlace + Vec2(-44, 30)})
    details::bed(street, bed, {{"yellow", 3}, {"red", 7}});
}

void green(Grounds& street) {
  constexpr Vec2 kPond{0, 164};
  street.path({spot(3, 130).at, {48, 80}, {0, 130}}, 20, kGravel, 0.14f, Cover::Gravel);
  street.disc(kPond, 60, kGravel, 0.13f, Cover::Gravel);
  pond(street.shape.at({kPond.x, 0, kPond.y}));
  street.shape.at();
  street.block(kPond, 40);
  roundel(street);
  secondPlace(street);
  picnic(street);
  busStop(street);
  street.daisies({300, 200});
  for (const float along : {-0.1f, 0.9f, 5.4f, 7.1f}) {  // low: trees would hide the houses
    const auto [at, yaw] = spot(along, 156);
    street.put("lilac", at, 0, yaw, 1.4f);
  }
  // Whoever arrives stands in the light of the lamps behind him: one there would hide the houses.
  for (const float x : {-30.f, 34.f}) street.light(kArrival + Vec2(x, 12), 120, {1, 0.74f, 0.4f, 1});
  // Among the hedges, and not before those who look at a house.
  for (const float along : {0.5f, 3.44f, 6.5f}) street.lamp(spot(along, 46).at);
  street.addModel("bush", things::bush({0.45f, 0.73f, 0.42f, 1}, {1, 0.8f, 0.86f, 1}));
  // The sines stand in for chance: places and sizes look uneven, yet come out the same each time
  // the scene is made. The bushes lie 41 to 55 behind the row, with sizes from 0.8 to 1.4.
  for (int i = 0; i < 14; ++i) {  // where the gardens end
    const auto [at, yaw] = spot(-0.9f + 0.66f * float(i), -48 - 7 * std::sin(float(i) * 2.6f));
    street.put("bush", at, 7, yaw + float(i) * 70, 1.1f + 0.3f * std::sin(float(i) * 1.7f));
  }
  street.addModel("lantern", details::lantern());  // before what is for sale
  street.lamp(spot(1.85f, 62).at, "lantern", 100);
  // x and y are the place and z is the size; x serves as the turn as well, only so that the trees
  // differ.
  for (const Vec3& tree :
       {Vec3(-430, 180, 1), Vec3(-120, 250, 1.2f), Vec3(170, 190, 1.1f), Vec3(290, 168, 1)})
    street.put("tree", {tree.x, tree.y}, 8, tree.x, tree.z);
  // One in three is a blossom, the smallest at 1.3; the others are 1.5 and 1.7.
  for (int i = 0; i < 14; ++i) {  // behind the houses
    const auto [at, yaw] = spot(-1.665f + 0.8f * float(i), -74 - 20 * std::abs(std::sin(float(i) * 2)));
    street.put(i % 3 ? "tree" : "blossom", at, 0, yaw + float(i) * 40, 1.3f + 0.2f * float(i % 3));
  }
}

// Its roof comes down low over the windows.
MeshPtr farm(Color wall, Color roof, float wide) {
  constexpr float kHigh = 30, kFront = 24, kRise = 25;
  Sculptor it;
  // Takes the whole size, unlike box() of the Sculptor, which takes half of it. It sets the place
  // back afterwards but keeps the paint.
  const auto block = [&](Vec3 middle, Vec3 size) { it.at(middle, Vec3(0), size).add(*boxMesh()).at(); };
  // A window has colours of its own, so it is added in plain white. That paint stays, so whatever
  // follows has to choose its colour again.
  const auto window = [&](Vec3 at, Vec2 half, const things::WindowLook& look = {}) {
    it.paint(Color(1)).at(at).add(things::window(half, kWhite, look)).at();
  };
  it.paint(wall);
  block({0, kHigh / 2, 0}, {wide, kHigh, 2 * kFront});
  // This band and the stone below are slightly larger than the wall, by 0.2 and 0.5 on each side.
  // On the same plane they would flicker.
  it.paint(wall * Color(0.86f, 0.82f, 0.84f, 1));  // in the shade of the eaves
  block({0, kHigh - 2, 0}, {wide + 0.4f, 4, 2 * kFront + 0.4f});
  it.paint(kStone);
  block({0, 1.5f, 0}, {wide + 1, 3, 2 * kFront + 1});
  scenery::addRoof(it, kHigh - 2, {wide / 2 + 4, kRise, kFront + 5}, roof, wall, 7);
  it.paint(kWhite);
  block({0, kHigh - 2, kFront + 4.6f}, {wide + 8, 1.6f, 1.2f});  // the gutter
  it.paint(kCream);
  block({wide * 0.3f, kHigh + kRise, -4}, {7, 20, 7});
  it.paint(kCoral);
  block({wide * 0.3f, kHigh + kRise + 10, -4}, {8.4f, 2, 8.4f});
  const float door = -wide * 0.08f;
  it.paint(kWhite);
  block({door, 10.5f, kFront}, {13, 21, 1.6f});
  it.paint(kWood);
  block({door, 9.8f, kFront + 0.6f}, {10.4f, 19.6f, 1.6f});
  window({door, 14, kFront + 1.8f}, {2.8f, 3}, {.hasBars = false});
  for (const float x : {-0.34f, 0.14f, 0.36f}) {
    window({x * wide, 15, kFront + 0.5f}, {5, 5.6f});
    it.paint(roof);
    for (const float side : {-1.f, 1.f}) block({x * wide + side * 7.8f, 15, kFront + 0.6f}, {3, 12.4f, 1.2f});
    beyond::flowerBox(it, {x * wide, 7.2f, kFront + 1}, 6, kWood, x < 0 ? kSun : kCoral);
  }
  for (const int side : {1, 2, 3}) {  // around the corner, too
    // Side 2 is the back, 24 from the middle; 1 and 3 are the ends, half of `wide` away. The place
    // is turned by the same yaw as the window, so x runs along the wall in question, and the 0.5
    // keeps the glass before it.
    const float yaw = 90 * float(side), out = (side == 2 ? kFront : wide / 2) + 0.5f;
    for (const float x : {-11.f, 11.f})
      it.paint(Color(1))
          .at(fromEuler({0, yaw, 0}) * Vec3(x, 15, out), {0, yaw, 0})
          .add(things::window({5, 5.6f}, kWhite));
  }
  it.at();
  it.paint(wall);  // a window in the roof
  block({door, kHigh + 8, kFront - 6}, {16, 13, 12});
  // The small roof is built around the origin, so the origin is moved to the dormer for it.
  it.at({door, 0, kFront - 6});
  scenery::addRoof(it, kHigh + 13.6f, {9.6f, 6, 8}, roof, wall);
  it.at();
  window({door, kHigh + 8.6f, kFront + 0.4f}, {4.6f, 3.6f});
  return it.finish();
}

// Fields with farms in them, whose windows shine at night.
void beyondTheGardens(Grounds& street) {
  street.addModel("redFarm", farm({1, 0.93f, 0.8f, 1}, {0.92f, 0.5f, 0.44f, 1}, 66));
  street.addModel("blueFarm", farm({0.94f, 0.86f, 0.78f, 1}, {0.45f, 0.58f, 0.8f, 1}, 74));
  // x counts in sites and y is the distance behind the houses, hence the minus for spot(). The
  // distance also picks the model, red beyond 330, and through its sine the turn, up to 14 degrees
  // either way.
  for (const Vec2& farm : {Vec2(-0.95f, 385), Vec2(0.59f, 326), Vec2(2.43f, 313), Vec2(4.55f, 390),
                           Vec2(6.5f, 302), Vec2(8.55f, 340)}) {
    const auto [at, yaw] = spot(farm.x, -farm.y);
    street.put(farm.y > 330 ? "redFarm" : "blueFarm", at, 0, yaw + 14 * std::sin(farm.y));
    street.light(at + Vec2(0, 34), 90, {1, 0.74f, 0.4f, 1});
  }
  // The row at -410 has openings. The farm at 2.43 stands in the one between 110 and 290, at about
  // (148, -442).
  beyond::wood(street, {{{-620, -410}, {-70, -410}, 9},
                        {{30, -410}, {110, -410}, 2},
                        {{290, -410}, {640, -410}, 6},
                        {{-760, -620}, {760, -620}, 12},
                        {{-600, 580}, {-150, 560}, 6},
                        {{170, 560}, {600, 580}, 5},
                        {{-700, 740}, {700, 740}, 12}});
  const Color crops[]{{0.67f, 0.84f, 0.5f, 1}, {0.55f, 0.78f, 0.47f, 1}, {0.6f, 0.8f, 0.52f, 1}};
  // Fields of 130 by 150 every 170, in two rows, with 40 of grass between neighbours. At 0.05 they
  // lie over the grass and under everything else on the ground.
  for (int i = 0; i < 9; ++i)
    for (const float z : {-470.f, 560.f})
      street.path({{-720 + 170 * float(i), z}, {-590 + 170 * float(i), z}}, 150, crops[i % 3], 0.05f,
                  Cover::Lawn);
  // Behind the green, for those who turn the view.
  street.path({{0, 220}, {10, 330}, {-90, 480}, {40, 700}, {-20, 1100}}, 20, kGravel, 0.14f, Cover::Gravel);
  // x and y are the place, z is the yaw. These look back towards the green, so their light lies on
  // the side of -z.
  for (const Vec3& farm : {Vec3(-330, 640, 160), Vec3(110, 620, 190), Vec3(440, 660, 205)}) {
    street.put(farm.x > 0 && farm.x < 300 ? "redFarm" : "blueFarm", {farm.x, farm.y}, 0, farm.z);
    street.light(Vec2(farm) - Vec2(0, 34), 90, {1, 0.74f, 0.4f, 1});
  }
}

Bytes makeStreet() {
  Grounds street(maps::kTownHouses, {800, 480});
  street.hasDays = true;
  street.moon = {-0.256f, 0.045f};  // between the trees
  street.addModel("tree", things::tree({0.46f, 0.74f, 0.42f, 1}, 60));
  street.addModel("blossom", things::tree({1, 0.72f, 0.82f, 1}, 52));
  street.addModel("lamp", things::lamp());
  street.addModel("bench", things::bench(kWood));
  street.addModel("hedge", hedge());
  street.addModel("letterBox", letterBox());
  street.addModel("red", things::flowers(kCoral));
  street.addModel("yellow", things::flowers(kSun));
  street.addModel("lilac", things::flowers(kLilac));
  street.addModel("gate", things::gate(kMint, Emblem::Shops));
  ground(street);
  // The sites have to be written between these two tags to become its children. The gardens follow
  // in a loop of their own, so that nothing of theirs gets in among the sites.
  street.add("<Object name=\"vitrinha\">\n");
  for (int i = 0; i < kTownSites; ++i) site(street, i);
  street.add("</Object>\n");
  for (int i = 0; i < kTownSites; ++i) garden(street, i);
  blockHouses(street);
  beyond::hills(street, -1120);
  beyond::country(street);
  beyondTheGardens(street);
  green(street);
  const auto [way, yaw] = spot(7.9f, 140);  // not before the last site
  street.gate("gate", "mapsv11", way, yaw - 90);
  street.zoneSign({-112, -22}, 0);
  street.add(R"(<Object name="posJoin" position="54 0 20"/>)");
  return street.write(std::to_string(maps::kTownHouses));
}

// --- What stands on the sites

void addHouse(AssetPack& pack, const things::House& house) {
  // The template names the model's file by the same id, so both must change together.
  pack.add(modelOf(things::townHouse(house)), pack.id());  // under which it is photographed
  addOutdoors(pack);
  // The name and posJoin are 21 aside, where the path of garden() meets the house.
  pack.setTemplate(xml(
      R"(<Object name="{}" layer="Thing" tag="nhaPho"><AutoHideHouse/><Model file="{}" node="mesh" material="outdoors" name="house"/>
    <WorldText name="bangten" position="-21 33.6 30" rotation="0 180 0" size="3.8" longest="28" bold="true" color="#5a4632"/>
    <Object name="posJoin" position="-21 0 46"/></Object>)",
      pack.id(), pack.id()));
}

// The template finds the model by the name "front". It gives no place, so the mesh itself must
// already lie where it belongs on a house.
void addFront(AssetPack& pack, const MeshPtr& front) {
  pack.add(modelOf(front), "front");
  addOutdoors(pack);
  pack.setTemplate(
      xml(R"(<Object name="{}"><Model file="front" node="mesh" material="outdoors" name="front"/></Object>)",
          pack.id()));
}

// For sale: a meadow with a fence around it, and a sign in front.
void addSign(AssetPack& pack) {
  // Three shapes, as they become three models: sign and fence carry AutoTransparent in the
  // template, and the meadow doesn't.
  Sculptor it, around;
  it.paint(kLawn).box({0, 0.2f, 0}, {37, 0.3f, 27}, 0.2f);
  around.paint(kCream);
  for (const float x : {-37.f, 0.f, 37.f})
    for (const float z : {-27.f, 27.f}) around.limb({{x, 0, z, 0.9f}, {x, 9, z, 0.8f}}, 1, 7);
  for (const float z : {-27.f, 27.f}) around.limb({{-37, 7.6f, z, 0.4f}, {37, 7.6f, z, 0.4f}}, 1, 5);
  for (const float x : {-37.f, 37.f}) around.limb({{x, 7.6f, -27, 0.4f}, {x, 7.6f, 27, 0.4f}}, 1, 5);
  Sculptor sign;
  for (const float x : {-10.f, 10.f}) sign.paint(kWood).limb({{x, 0, 12, 1.2f}, {x, 35, 12, 1.1f}}, 1, 8);
  sign.paint(kCoral)
      .box({0, 24, 13}, {17, 11.4f, 1}, 1)
      .paint(street::kBoard)
      .box({0, 24, 13.8f}, {15.4f, 9.8f, 1}, 0.8f);
  for (const float side : {-1.f, 1.f})
    sign.paint(kCoral).at({side * 9, 39, 13}, {0, 0, side * -24}).box(Vec3(0), {10.6f, 1.2f, 3}, 0.6f);
  sign.paint(Color(1)).at({6, 24, 14.6f}, Vec3(0), Vec3(9)).add(*relief(Emblem::House));
  sign.at({-8.6f, 24, 14.6f}, {0, 0, 20}, Vec3(7)).add(*relief(Emblem::Key));
  // x, height, z and radius. The middle is 1 below that height, so the lower part sinks into the
  // ground.
  for (const Vec4& bush :
       {Vec4(-29, 5, -14, 8), Vec4(-19, 4, -19, 6), Vec4(28, 6, -15, 9), Vec4(18, 3.4f, -20, 5.4f)})
    around.paint({0.47f, 0.74f, 0.44f, 1})
        .ball({bush.x, bush.y - 1, bush.z}, {bush.w, bush.w * 0.8f, bush.w}, 8);
  const Color petals[]{kWhite, kSun, {1, 0.7f, 0.78f, 1}};
  int count = 0;  // wild flowers
  for (const Vec2& tuft : {Vec2(-32, 20), Vec2(-25, 9), Vec2(-18, 21), Vec2(3, 21), Vec2(18, 10),
                           Vec2(22, 21), Vec2(33, 14), Vec2(-3, 4), Vec2(31, 2), Vec2(-33, 0)}) {
    around.paint({0.5f, 0.76f, 0.42f, 1}).ball({tuft.x, 0.3f, tuft.y}, {2.8f, 2.4f, 2.2f}, 6);
    // The two blossoms of a tuft lean apart, one a little higher. Halving the count gives both the
    // same colour: 0 and 1 are white, 2 and 3 yellow, 4 and 5 pink, then white again.
    for (const float aside : {-1.7f, 1.7f})
      street::blossom(around, {tuft.x + aside, 2.8f + 0.4f * aside, tuft.y + 1}, {0.2f * aside, 0.8f, 1},
                      1.7f, petals[count++ / 2 % 3]);
  }
  pack.add(modelOf(it.finish()), "meadow");
  pack.add(modelOf(sign.finish(), "mesh"), "sign");
  pack.add(modelOf(around.finish(), "mesh"), "around");
  addOutdoors(pack);
  // The collider encloses the sign alone, 40 wide and from the ground to 48; the meadow and its
  // fence have none here. The files are the names given to pack.add() above.
  pack.setTemplate(xml(R"(<Object name="{}" layer="Thing" tag="muaNhaPho">
    <BoxCollider center="0 24 13" size="40 48 8"/><Model file="meadow" node="mesh" material="outdoors" name="meadow"/>
    <Model file="sign" node="mesh" material="outdoors" layer="0" name="sign"><AutoTransparent/></Model>
    <Model file="around" node="mesh" material="outdoors" layer="0" name="around"><AutoTransparent/></Model></Object>)",
                       pack.id()));
}

const Adds townHouses([](Workshop& shop) {
  shop.addFile(AssetKind::Scene, maps::kTownHouses, makeStreet);
  shop.addPack(AssetKind::HouseModel, assetIds::kSiteForSale, addSign);
  constexpr float kWide = 76, kHigh = 64;
  // The place in this list is added to the first id, so a new order would give existing ids
  // another look. Sizes are the same for all, since the fronts are made without knowing the house.
  const things::House houses[kTownHouseKinds]{
      {kWide, kHigh, {1, 0.82f, 0.68f, 1}, kCoral, 0},
      {kWide, kHigh, {0.72f, 0.87f, 0.98f, 1}, {0.36f, 0.56f, 0.82f, 1}, 1},
      {kWide, kHigh, {1, 0.92f, 0.66f, 1}, {0.35f, 0.68f, 0.6f, 1}, 2},
      {kWide, kHigh, {0.97f, 0.78f, 0.84f, 1}, kLilac, 1}};
  for (int i = 0; i < kTownHouseKinds; ++i)
    shop.addPack(AssetKind::HouseModel, kTownHouses + i,
                 [house = houses[i]](AssetPack& pack) { addHouse(pack, house); });
  const Color colors[]{kCoral, kSun, kMint}, blossoms[]{kCoral, kSun, kWhite};
  for (int i = 0; i < 3; ++i) {
    shop.addPack(AssetKind::HouseModel, kFlowerBoxes + i, [color = blossoms[i]](AssetPack& pack) {
      addFront(pack, things::flowerBoxes(kWood, color));
    });
    shop.addPack(AssetKind::HouseModel, kAwnings + i,
                 [color = colors[i]](AssetPack& pack) { addFront(pack, things::houseAwning(color)); });
  }
});

}  // namespace
}  // namespace content
