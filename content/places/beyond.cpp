/*
 * Builds the distant scenery of places: streets, an arena, a chapel, a sea, woods and hills.
 * Functions that return a MeshPtr shape one model about its own origin with a Sculptor; most of
 * those that take a Grounds register such models under a name, then put them by that name and add
 * lights. The Sculptor keeps its paint and its frame from call to call, so the order of paint and
 * at decides how later shapes look and where they lie. Near hills and the lamp string go straight
 * into place.shape instead, in the coordinates of the place.
 */
#include "content/places/beyond.h"

#include <cmath>

#include "content/home/Furniture.h"
#include "content/places/details.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content::beyond {

static const Color kRose{1, 0.72f, 0.8f, 1}, kSand{0.98f, 0.9f, 0.72f, 1}, kLight{1, 0.93f, 0.72f, 1},
    kTrunk{0.6f, 0.44f, 0.34f, 1};
constexpr int kLeaves = 30;  // on each bough of a tree

// With flat sides and sharp edges.
static void block(Sculptor& it, Vec3 center, Vec3 size) { it.at(center, Vec3(0), size).add(*boxMesh()).at(); }

struct House {
  Color wall, trim;
  float wide, high;
};

// Ends with the frame back at the origin but with the paint left white, so a caller has to paint
// again before its next shape.
static void window(Sculptor& it, Vec3 at, Vec2 half, Color frame, const things::WindowLook& look = {}) {
  it.paint(Color(1)).at(at).add(things::window(half, frame, look)).at();
}

// From one height and depth down to another: all that is seen of an awning from afar.
static void slope(Sculptor& it, float x, float wide, Vec2 top, Vec2 bottom) {
  // Both ends are pairs of height and depth, so at.x becomes y and at.y becomes z. The awning of
  // cityHouse drops 5.2 while it comes 11 forward.
  it.surface(1, 1, [=](float u, float v) {
    const Vec2 at = glm::mix(top, bottom, v);
    return Vec3(x + wide * (0.5f - u), at.x, at.y);
  });
}

// Below a window, full of flowers. It is shallow: its shadow would lie far across the front.
void flowerBox(Sculptor& it, Vec3 at, float half, Color box, Color petals) {
  it.paint(box);
  block(it, at, {2 * half, 3, 1.4f});
  // The box reaches 1.5 above its middle and the leaves start at 1.9 - 0.8 = 1.1, so they sink
  // into it without a gap. The blossoms, at depth 1, lie before the leaves' front at 0.8.
  it.paint(kLeaf);
  block(it, at + Vec3(0, 1.9f, 0.2f), {2 * half - 0.8f, 1.6f, 1.2f});
  for (int i = 0; i < 5; ++i)
    things::disc(it.paint(i % 2 ? kWhite : petals),
                 at + Vec3(half * 0.42f * float(i - 2), i % 2 ? 2.4f : 3, 1), Vec2(1.25f), 6);
}

// What a shop sells, flat: a dress, a cake, a vase or a teddy bear.
static void goods(Sculptor& it, int kind, Vec3 foot) {
  const std::vector<Vec2> outlines[]{{{8.6f, 1.2f}, {8, 2.6f}, {5.6f, 1.6f}, {0, 6}},  // heights and widths
                                     {{6.2f, 2.8f}, {4, 2.8f}, {4, 5.4f}, {0, 5.4f}},
                                     {{7.4f, 3}, {6, 1.4f}, {3.2f, 4.4f}, {0, 2.4f}},
                                     {{4.4f, 1.6f}, {2.8f, 4}, {1, 4}, {0, 2.4f}}};
  const auto& outline = outlines[kind % 4];
  it.surface(1, int(outline.size()) - 1, [&](float u, float v) {
    const float place = v * float(outline.size() - 1);
    // At v = 1 the place is the last point, which has no successor. Held at size - 2, i then
    // leaves a fraction of 1: with four points, place is 3, i is 2, and the mix ends on point 3.
    const auto i = std::min(size_t(place), outline.size() - 2);
    const Vec2 edge = glm::mix(outline[i], outline[i + 1], place - float(i));
    return foot + Vec3(edge.y * (0.5f - u), edge.x, 0);
  });
  if (kind % 4 == 1) things::disc(it.paint(kCoral), foot + Vec3(0, 7, 0.1f), Vec2(0.9f), 5);
  // Only the bear goes on. Its head and ears keep the colour the caller set, since nothing has
  // painted over it for this kind.
  if (kind % 4 < 3) return;
  things::disc(it, foot + Vec3(0, 6, 0.1f), {1.9f, 1.7f}, 7);
  for (const float x : {-1.5f, 1.5f}) things::disc(it, foot + Vec3(x, 7.4f, 0), Vec2(0.8f), 5);
}

static MeshPtr cityHouse(const House& house, int number) {
  constexpr float kFront = 20, kGround = 25, kFloor = 18;
  const Color colors[]{kCoral, kSun, kMint, kLilac};
  Sculptor it;
  it.paint(house.wall);
  block(it, {0, house.high / 2, 0}, {house.wide, house.high, 2 * kFront});
  scenery::addRoof(it, house.high, {house.wide / 2 + 1.5f, 20, kFront + 1}, house.trim, house.wall, 6);
  // The window spans -0.14 to 0.42 of the width and leaves the other side to the door. In a house
  // 52 wide it starts at -7.3, and the doorway, 11 wide about -17.2, ends at -11.7.
  const float shop = house.wide * 0.14f, half = house.wide * 0.28f;
  window(it, {shop, 8, kFront + 0.4f}, {half, 6}, kWhite, {.hasBars = false});
  for (int i = 0; i < 4; ++i)
    goods(it.paint(colors[(i + number) % 4]), number,
          {shop + half * 0.46f * (float(i) - 1.5f), 2.4f, kFront + 1.8f});
  it.paint(house.trim);
  block(it, {house.wide * -0.33f, 8, kFront}, {11, 16, 2});
  window(it, {house.wide * -0.33f, 10, kFront + 1.2f}, {3, 4}, kWhite, {.hasBars = false});
  constexpr int kStripes = 7;
  for (int i = 0; i < kStripes; ++i) {
    const float x = house.wide * (float(i) - 3) / kStripes;
    slope(it.paint(i % 2 ? kWhite : house.trim), x, house.wide / kStripes, {21.6f, kFront},
          {16.4f, kFront + 11});
  }
  it.paint(kWhite);
  block(it, {0, kGround - 1, 0.8f}, {house.wide + 2, 2, 2 * kFront});
  block(it, {0, house.high - 1, 0.8f}, {house.wide + 3, 2.4f, 2 * kFront + 2});
  if (house.high > 50) {  // lower ones would be behind the numbers on the screen
    it.paint(kCream);
    block(it, {house.wide * (number % 2 ? 0.3f : -0.3f), house.high + 18, -4}, {7, 16, 7});
  }
  int count = number;
  // A row of windows needs 7 of wall above its middle. A house 63 high gets rows at 34 and 52,
  // since 70 + 7 is too much; one 43 high gets a single row, and 41 or less would get none.
  for (float y = kGround + 9; y + 7 < house.high; y += kFloor)
    for (const float x : {-0.31f, 0.f, 0.31f}) {
      window(it, {x * house.wide, y, kFront + 0.4f}, {4.6f, 5.4f}, kWhite);
      flowerBox(it, {x * house.wide, y - 7.6f, kFront + 0.8f}, 6, kWood, ++count % 2 ? kCoral : kSun);
    }
  return it.finish();
}

static void row(Grounds& place, Vec2 at, const std::vector<House>& houses, float size) {
  // This is the free edge of the row, growing towards +x: half a width to a house's middle, then
  // half a width and a gap of 1. In the city the first house, 52 wide, is centred at -59 and the
  // next one starts at -32.
  float x = -85;
  for (const House& each : houses) {
    // The index comes from the address within the vector, so the loop variable has to stay a
    // reference; a copy would lie elsewhere. City and shops both get names from cityHouse0 on.
    const int number = int(&each - houses.data());
    const std::string name = "cityHouse" + std::to_string(number);
    place.addModel(name, cityHouse(each, number));
    x += size * each.wide / 2;
    place.put(name, at + Vec2(x, 0), 0, 0, size);
    x += size * each.wide / 2 + 1;
  }
  for (const float side : {-50.f, 25.f, 110.f}) place.light(at + Vec2(side, 40), 90, kLight);
}

void city(Grounds& place, Vec2 at) {
  row(place, at,
      {{{0.76f, 0.89f, 0.98f, 1}, {0.42f, 0.55f, 0.8f, 1}, 52, 63},
       {{1, 0.93f, 0.7f, 1}, {0.88f, 0.52f, 0.44f, 1}, 64, 47},
       {{0.98f, 0.8f, 0.86f, 1}, {0.62f, 0.5f, 0.78f, 1}, 54, 62},
       {{0.8f, 0.94f, 0.84f, 1}, {0.36f, 0.62f, 0.58f, 1}, 56, 46}},
      1);
}

// Three houses fill about the same stretch as the city's four, since row scales their widths: 164
// * 1.4 = 229.6. The gaps and lights are not scaled.
void shops(Grounds& place, Vec2 at) {
  row(place, at,
      {{{0.76f, 0.89f, 0.98f, 1}, {0.42f, 0.55f, 0.8f, 1}, 52, 46},
       {{1, 0.93f, 0.7f, 1}, {0.88f, 0.52f, 0.44f, 1}, 58, 43},
       {{0.8f, 0.94f, 0.84f, 1}, {0.36f, 0.62f, 0.58f, 1}, 54, 47}},
      1.4f);
}

// Painted as deep: a carpet between walls of striped cloth, and the lawn of the track at its end.
static void wayToTrack(Sculptor& it) {
  // kZ has to stay before the panel that arenaEntrance sets up first, whose front is at 0.6 + 1 =
  // 1.6. The widest arch, 12.4 by 19 about height 8, just fits within that panel.
  constexpr float kNear = 1.6f, kFar = 8, kZ = 1.7f;
  constexpr int kStripes = 11;
  const Vec2 door{3.4f, 6.4f}, front{12.4f, 19};
  const auto ground = [&](Color color, Vec2 halves, Vec2 heights, float z) {
    it.paint(color).surface(1, 1, [=](float u, float v) {
      return Vec3(glm::mix(halves.x, halves.y, v) * (1 - 2 * u), glm::mix(heights.x, heights.y, v), z);
    });
  };
  for (int i = 0; i < kStripes; ++i)
    it.paint(shining(i % 2 ? Color(0.52f, 0.34f, 0.6f, 1) : Color(0.4f, 0.25f, 0.48f, 1)))
        .surface(1, 1, [&](float u, float v) {
          // The angle runs from the -x side over the top to +x while v goes outwards. In ground u
          // runs towards -x instead, because v goes down there; so both kinds of strip face the
          // same way.
          const float a = kTurn / 2 * (float(i) + u) / kStripes;
          return Vec3(0, kFar, kZ) + Vec3(glm::mix(door, front, v) * Vec2(-std::cos(a), std::sin(a)), 0);
        });
  ground(shining({0.5f, 0.34f, 0.56f, 1}), {door.x, front.x}, {kFar, kNear}, kZ);
  ground(shining({0.84f, 0.36f, 0.4f, 1}), {2, 7.4f}, {kFar, kNear}, kZ + 0.1f);
  things::disc(it.paint(lamplit(kWhite)), {0, kFar, kZ}, door, 12, 0.5f);
  ground(shining({0.56f, 0.8f, 0.45f, 1}), Vec2(door.x), {kFar + 2, kFar}, kZ + 0.1f);
}

// A small tent of its own on poles, before the way in between curtains.
static MeshPtr arenaEntrance() {
  constexpr float kHalf = 21, kMiddle = 12, kEaves = 33, kTop = 52, kPole = kHalf - 2;
  constexpr int kStripes = 6;
  Sculptor it;
  it.paint(kStone);
  block(it, {0, 0.8f, kMiddle}, {2 * kHalf, 1.6f, 2 * kHalf + 2});
  it.paint(kCoral);
  block(it, {0, 1.2f, kMiddle + 2}, {18, 1.6f, 2 * kHalf});
  it.paint(shining({0.5f, 0.32f, 0.55f, 1}));
  block(it, {0, 14.2f, 0.6f}, {25, 28.4f, 2});
  wayToTrack(it);
  things::curtains(it, {0, 14, 2.4f}, {12.6f, 14}, {0.95f, 0.5f, 0.62f, 0.8f});
  for (const float side : {-1.f, 1.f})
    it.paint(kWhite).limb(
        {{side * kPole, 0, kMiddle + kPole, 1.3f}, {side * kPole, kEaves, kMiddle + kPole, 1.3f}}, 1, 7);
  for (const float yaw : {-90.f, 0.f, 90.f}) {
    it.at({0, 0, kMiddle}, {0, yaw, 0});
    for (int i = 0; i < kStripes; ++i) {
      // Stripe 0 spans -14 to -21, and x(0.5) = -17.5 is its middle, where its ball hangs.
      const auto x = [=](float u) { return kHalf * (2 * (float(i) + 1 - u) / kStripes - 1); };
      it.paint(details::glowing(i % 2 ? kWhite : kMint));
      it.surface(1, 1,
                 [&](float u, float v) { return Vec3(x(u) * v, glm::mix(kTop, kEaves, v), kHalf * v); });
      it.surface(1, 1, [&](float u, float v) { return Vec3(x(u), kEaves - 4.4f * v, kHalf); });
      it.paint(shining(kSun)).ball({x(0.5f), kEaves - 4.4f, kHalf}, Vec3(1.3f), 5);
    }
  }
  it.at().paint(kSun).ball({0, kTop, kMiddle}, Vec3(2), 7);
  const Vec3 paw{0, 36, kMiddle + kHalf + 0.4f};
  things::disc(it.paint(shining(kWhite)), paw, Vec2(7), 14);
  things::disc(it.paint(kCoral), paw + Vec3(0, -1.6f, 0.3f), {2.8f, 2.2f}, 9);
  for (const Vec2& toe : {Vec2(-3.6f, 1.4f), Vec2(-1.3f, 3.4f), Vec2(1.3f, 3.4f), Vec2(3.6f, 1.4f)})
    things::disc(it, paw + Vec3(toe, 0.3f), {1, 1.3f}, 6);
  return it.finish();
}

// A gate stands before its middle, so the entrance is beside that.
static MeshPtr arenaModel() {
  constexpr float kWide = 96, kHigh = 46, kDeep = 0.62f;
  const Color colors[]{kCoral, kSun, kSky, kMint};
  Sculptor it;
  const Vec3 oval{1, 1, kDeep};
  // This frame squashes z, so the round walls, bands and roof that follow become ovals. It holds
  // until the bare at() after the roof.
  it.at({}, {}, oval)
      .paint(details::glowing({1, 0.93f, 0.78f, 1}))
      .lathe({{kWide, kHigh}, {kWide, 0}}, 32, 1);
  it.paint(kCoral).lathe({{95, 42}, {96.4f, 41}, {96.8f, 36}, {95, 35}}, 32);
  it.paint(details::glowing(kLilac)).lathe({{96.4f, 8}, {96.8f, 7}, {96.8f, 0}}, 32);
  constexpr int kStripes = 24;
  for (int i = 0; i < kStripes; ++i)  // a roof of cloth
    it.paint(i % 2 ? kWhite : kCoral).surface(1, 4, [&](float u, float v) {
      const float a = kTurn * (float(i) - u) / kStripes;
      return Vec3(std::sin(a) * 101 * v, kHigh - 1 + 24 * std::pow(1 - v, 1.3f), std::cos(a) * 101 * v);
    });
  it.at();
  for (int i = 0; i < 27; ++i) {  // bulbs below the edge, with flags between them
    const auto at = [&](float step) {
      // Thirteen steps of 0.1 radians to either side of the middle keep the bulbs on the front.
      // The squashed frame is gone by now, so z is scaled by hand, which leaves the balls round.
      const float a = 0.1f * (step - 13);
      return 1.015f * kWide * Vec3(std::sin(a), 0, std::cos(a) * oval.z) + Vec3(0, 34, 0);
    };
    it.paint(shining(kSun)).ball(at(float(i)), Vec3(1.7f), 5);
    it.paint(details::glowing(colors[i % 4])).surface(1, 1, [&](float u, float v) {
      return at(float(i) + 0.5f + (0.5f - u) * 0.8f * (1 - v)) - Vec3(0, 7 * v, 0);
    });
  }
  for (const int i : {-3, -1, 3, 4}) {  // none behind the gate's sign
    // An oval's wall does not face straight away from its centre, so the angle is corrected by the
    // squash. For i = 3, a is 0.9 or 51.6 degrees, and the window turns by atan(1.26 * 0.62),
    // which is 38 degrees.
    const float a = float(i) * 0.3f, yaw = glm::degrees(std::atan(std::tan(a) * kDeep));
    it.paint(Color(1)).at({std::sin(a) * 96.4f, 14, std::cos(a) * 96.4f * kDeep}, {0, yaw, 0});
    // Adding 4 keeps the index from going negative: -3 gives 1.
    it.add(things::window({6.6f, 11}, colors[(i + 4) % 4], {.shape = things::WindowShape::Arched}));
  }
  // At x = 33 the oval wall stands at z = 59.5 * 0.939 = 55.9, so the entrance backs onto it at
  // 56. A change to kWide, kDeep or this x has to move z too.
  it.paint(Color(1)).at({33, 0, 56}, {}, Vec3(1.12f)).add(*arenaEntrance());
  return it.at().paint(kSun).ball({0, kHigh + 24, 0}, Vec3(3), 7).finish();
}

void arena(Grounds& place, Vec2 at) {
  place.addModel("farArena", arenaModel());
  place.put("farArena", at, 0, 0, 0.85f);
  for (const float side : {-60.f, 60.f}) place.light(at + Vec2(side, 70), 90, kLight);
}

static MeshPtr chapelModel() {
  const Color roof{0.95f, 0.56f, 0.6f, 1};
  Sculptor it;
  it.paint(kWhite).box({0, 20, 0}, {27, 20, 34}, 1, 1);
  // The gable is a box standing on its edge, half sunk in the walls. Half its diagonal is 19 *
  // 1.414 = 26.9, which matches the walls' half width of 27 and puts the ridge at 66.9.
  it.at({0, 40, 0}, {0, 0, 45}).box(Vec3(0), {19, 19, 33.4f}, 0.6f, 1);
  // The middle of a roof slab lies 1.2 outside the gable's slope and half its thickness is 1.6, so
  // it sinks in by 0.4 and leaves no gap.
  for (const float side : {-1.f, 1.f})
    it.paint(roof).at({side * 14.6f, 54, 0}, {0, 0, side * -45}).box(Vec3(0), {21, 1.6f, 37}, 0.8f, 1);
  it.at().paint(kWhite).box({0, 34, 36}, {11.4f, 34, 10}, 1, 1);
  // With four sides the lathe makes a pyramid. The turn by 45 degrees lines it up with the tower,
  // and 17.4 / 1.414 = 12.3 lets it stand out over the wall's 11.4.
  it.paint(roof).at({0, 0, 36}, {0, 45, 0}).lathe({{0, 90}, {17.4f, 68}, {0, 68}}, 4).at();
  it.paint(kSun).ball({0, 91, 36}, Vec3(2.4f), 7);
  it.paint(kStone);
  block(it, {0, 2, 0}, {60, 4, 74});
  block(it, {0, 2, 40}, {28, 4, 20});
  const things::WindowLook arched{
      .shape = things::WindowShape::Arched,
      .glass{{{0.96f, 0.62f, 0.7f, 0.3f}, {1, 0.86f, 0.5f, 0.3f}, {0.5f, 0.72f, 0.95f, 0.3f}}}};
  window(it, {0, 55, 46.3f}, {5.4f, 8}, roof,
         {.shape = things::WindowShape::Arched, .hasBars = false, .glass{{kDarkWood, kDarkWood, kDarkWood}}});
  it.paint(kSun).at({0, 50, 47}, {}, {1, 1, 0.4f}).lathe({{0, 9}, {2, 8}, {2.4f, 4}, {3.8f, 1}}, 10, 1).at();
  for (const float side : {-1.f, 1.f}) window(it, {side * 18.4f, 20, 34.3f}, {4.6f, 10}, roof, arched);
  window(it, {0, 17, 46.3f}, {8, 14}, roof,
         {.shape = things::WindowShape::Arched, .glass{{kWood, kLightWood, kWood}}});
  return it.finish();
}

void chapel(Grounds& place, Vec2 at, float size) {
  place.addModel("chapel", chapelModel());
  place.put("chapel", at, 0, 0, size);
  place.light(at + Vec2(0, 70), 100, kLight);
  place.addModel("farBlossom", scenery::tree(kRose, kTrunk, kLeaves));
  // The first entry alone is spelled out as a tuple and gives the list its type. The size named
  // here hides the parameter, so the trees keep their sizes when the chapel is scaled.
  for (const auto& [x, z, size] :
       {std::tuple(-62.f, 6.f, 0.38f), {-96.f, -34.f, 0.42f}, {-48.f, -70.f, 0.45f}, {27.f, -74.f, 0.43f}})
    place.put("farBlossom", at + Vec2(x, z), 0, x * 3, size);
}

static MeshPtr lighthouse() {
  Sculptor it;
  it.paint(kStone).ball({0, 0, 0}, {34, 9, 26}, 9);
  // The rings are 16 high and narrow by 1, so the top of one has the radius of the next one's
  // foot: 11 to 10, then 10 to 9. The last ends at 86, inside the dark cap.
  for (int i = 0; i < 5; ++i) {
    const float foot = 6 + 16 * float(i), wide = 11 - float(i);
    it.paint(i % 2 ? kWhite : kCoral).lathe({{wide - 1, foot + 16}, {wide, foot}}, 12);
  }
  it.paint(kDark).lathe({{0, 88}, {9, 87}, {8, 84}}, 12);
  it.paint(lamplit(kWhite)).ball({0, 92, 0}, {5, 6, 5}, 9);
  return it.paint(kCoral).lathe({{0, 106}, {7, 97}, {0, 97}}, 12).finish();
}

MeshPtr sailingBoat() {
  Sculptor it;
  it.paint(kWhite).ball({-1, 0.8f, 0}, {16, 0.7f, 5.4f}, 10);  // foam
  it.paint(kWood).ball({0, 1, 0}, {13, 4, 4}, 9);
  it.paint(kWhite).limb({{-1, 4, 0, 9}, {-1, 30, 0, 0.6f}}, 0.1f, 6);
  return it.paint(kCoral).limb({{8, 5, 0, 5}, {3, 24, 0, 0.5f}}, 0.1f, 6).finish();
}

void boats(Grounds& place, const std::vector<Vec2>& all) {
  place.addModel("sailingBoat", sailingBoat());
  for (const Vec2& at : all) place.put("sailingBoat", at, 0, 20 * std::sin(at.x), 0.8f);
}

void sea(Grounds& place, Vec2 coast) {
  constexpr float kRadius = 780;
  // The centre lies one radius behind the coast, so the water's edge passes through that point and
  // curves away on both sides. The sand is a disc 64 wider but lower, 0.4 against 1, and shows
  // only as a strip around the water.
  const Vec2 middle = coast + Vec2(0, -kRadius);
  place.disc(middle, kRadius + 64, kSand, 0.4f);
  place.disc(middle, kRadius, Color(1), 1, Cover::Water);
  std::vector<Vec2> shore;
  // The limit is a little above 0.4 so that rounding in the repeated sum can't drop the ninth
  // point.
  for (float a = -0.4f; a < 0.41f; a += 0.1f)
    shore.push_back(middle + kRadius * Vec2(std::sin(a), std::cos(a)));
  place.foam(shore, {0, -1}, 1.4f);
  place.addModel("lighthouse", lighthouse());
  boats(place, {coast + Vec2(-150, -290), coast + Vec2(28, -260)});
  place.put("lighthouse", coast + Vec2(-17, -60), 0, 0, 0.45f);
  place.addModel("palm", scenery::palm());
  place.light(coast + Vec2(-50, 44), 110, kLight);
  place.addModel("parasol", things::parasol(kCoral));
  for (const Vec2 palm : {Vec2(70, 56), Vec2(150, 40)}) place.put("palm", coast + palm, 0, palm.x, 0.42f);
  constexpr Vec2 kShades[]{{24, 28}, {104, 34}};
  for (const Vec2 shade : kShades) {
    place.put("parasol", coast + shade, 0, 0, 0.8f);
    place.light(coast + shade, 90, kLight);
  }
  // The string is built into place.shape, not into a model, so the coast has to be added by hand.
  // It hangs between the two parasols and follows them if kShades changes.
  const auto top = [&](Vec2 shade) { return Vec3(coast.x + shade.x, 39, coast.y + shade.y); };
  details::lampString(place.shape, top(kShades[0]), top(kShades[1]), 10, 14, 1.3f,
                      {kSun, kCoral, kMint, kLilac});
}

void wood(Grounds& place, const std::vector<Row>& rows) {
  place.addModel("farTree", scenery::tree({0.46f, 0.74f, 0.42f, 1}, kTrunk, kLeaves));
  place.addModel("farPine", scenery::pine({0.32f, 0.62f, 0.46f, 1}));
  for (const Row& row : rows)
    for (int i = 0; i < row.count; ++i) {
      // Trees stand in the middle of equal parts of the row, so none is right at its ends: 13
      // trees over 1240 begin 47.7 in. The wave added below shifts them by up to 16 in depth.
      const Vec2 at = glm::mix(row.from, row.to, (float(i) + 0.5f) / float(row.count));
      place.put(i % 3 == 1 ? "farPine" : "farTree", at + Vec2(0, 16 * std::sin(float(i) * 2.3f)), 0,
                float(i) * 70, 0.5f + 0.08f * std::sin(float(i) * 5));
    }
}

const Color kHills[]{{0.5f, 0.76f, 0.5f, 1}, {0.56f, 0.8f, 0.52f, 1}, {0.46f, 0.72f, 0.52f, 1}};

void hills(Grounds& place, float z, int count, float high) {
  constexpr float kLowest = 39;  // no sea shows above it
  // The hills are 240 apart and reach 210 to either side, so they merge into a ridge; nine of them
  // span -960 to 960. With high = 1 they are 40 to 84 tall, so kLowest acts only on lower
  // settings.
  for (int i = 0; i < count; ++i)
    place.shape.paint(kHills[i % 3])
        .ball({-960 + 240 * float(i), 0, z - 40 * std::sin(float(i) * 4)},
              {210, std::max(high * (62 + 22 * std::sin(float(i) * 2.2f)), kLowest), 90}, 12);
}

// The edge of a wood: some trees, with bushes at their feet.
static MeshPtr grove(int kind) {
  const Color greens[]{{0.46f, 0.74f, 0.42f, 1}, {0.55f, 0.8f, 0.45f, 1}, {0.4f, 0.69f, 0.46f, 1}};
  constexpr int kTrees = 6;
  Sculptor it;
  for (int i = 0; i < kTrees; ++i) {
    const float wave = std::sin(float(i * 3 + kind * 2)), high = 66 + 14 * std::sin(float(i * 5 + kind));
    it.at({30 * (float(i) - 2.5f), 0, 16 * wave}).paint(kTrunk).rod({0, high / 2, 0}, {0, 0, 0}, 3, 4);
    // Taken after the trunk, so that the tint below reaches only the crown and the bush. It goes
    // from 0.84 at the ground to 1.14 at the tree's height, and on beyond that for a pointed
    // crown.
    const size_t first = it.size();
    it.paint(i == 2 + kind ? kRose : greens[(i + kind) % 3]);
    if ((i + kind) % 4 == 3)
      it.lathe({{0, high * 1.3f}, {18, 14}, {0, 16}}, 8, 1);
    else
      it.ball({0, high * 0.7f, 0}, {22 + 4 * wave, high * 0.36f, 20}, 8);
    it.paint(greens[(i + kind + 1) % 3]).ball({15, 5, 6 * wave}, {17, 13 + 4 * wave, 13}, 6);
    it.tint(first, [=](Vec3 at) { return glm::mix(0.84f, 1.14f, at.y / high); });
  }
  return it.at().finish();
}

void country(Grounds& place, float from, float to) {
  constexpr float kFar = 1160, kWood = 880;
  constexpr int kAll = 30;
  for (int kind = 0; kind < 3; ++kind) {
    const std::string number = std::to_string(kind);
    place.addModel("hill" + number,
                   Sculptor().paint(kHills[kind]).ball({}, {220, 128 - 16 * float(kind), 100}, 14).finish());
    place.addModel("grove" + number, grove(kind));
  }
  for (int i = 0; i < kAll; ++i) {
    const float yaw = 360 * (float(i) + 0.5f) / kAll, wave = std::sin(float(i) * 2.2f);
    const auto at = [&](float turn, float away) {
      const float a = glm::radians(yaw + turn);
      return away * Vec2(std::sin(a), std::cos(a));
    };
    // The remainder turns 354 into -6, so from and to are meant within -180 to 180, with from the
    // smaller. The defaults leave a gap of 90 degrees around -z, the side that hills() fills.
    if (const float way = std::remainder(yaw, 360.f); way < from || way > to) continue;
    place.put("hill" + std::to_string(i % 3), at(0, kFar + 50 * wave), 0, yaw, 1 + 0.25f * wave);
    if (i % 5 == 2) continue;  // one sees them down to their feet
    // One wave drives both groves, but the sign of turn sends one nearer when the other goes
    // further away. They also take different kinds, i and i + 1, so that neighbours don't look
    // alike.
    for (const float turn : {-3.f, 4.f})
      place.put("grove" + std::to_string((i + (turn > 0)) % 3), at(turn + wave, kWood + 60 * wave * turn / 4),
                0, yaw + 9 * turn, 1 + 0.15f * wave);
  }
}

}  // namespace content::beyond
