// The small rooms in which dancers agree: five in town, four at the beach.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/places/emblems.h"
#include "content/races/scenery.h"
#include "engine/resources/images.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// One row of kRooms; the builders below branch on it and keep no state of their own. The name
// needs a number after its first two letters, since groundsOf() parses it from there.
struct Room {
  const char* name;
  const char* picture;  // in the choice for a new room
  Color floor, inlay, wall, trim;
  // These take the even places and potted plants the odd ones. With Plants, the even places get
  // white pots.
  enum { Sofas, Plants, Speakers, Lanterns } things;
  bool isOpen = false;  // a low wall, and the sea behind it
};

constexpr float kRadius = 120;  // so far one walks
// The 26 beyond kRadius leave room for the furniture, whose middle is at 130.
constexpr float kWall = 146;    // from the middle

// Degrees count from +z towards +x: 0 gives {0, radius} and 90 gives {radius, 0}. The second part
// of the result is the world's z.
Vec2 onCircle(float degrees, float radius) {
  const float a = glm::radians(degrees);
  return {std::sin(a) * radius, std::cos(a) * radius};
}

constexpr int kPanels = 36;  // of the wall

// By night, over the same panes: stars, and the moon in some.
void nightWindow(Sculptor& it, int number) {
  // A depth of 2.2 clears the shapes of window(), whose foremost hill reaches 1 + 0.8 = 1.8. The
  // heights from 29 to 59 are those of its glass.
  const auto field = [&](Color color, float foot, float top) {
    it.paint(color).surface(
        1, 1, [=](float u, float v) { return Vec3(7 * (1 - 2 * u), glm::mix(top, foot, v), 2.2f); });
  };
  field({0.17f, 0.2f, 0.46f, 1}, 29, 59);
  field({0.15f, 0.3f, 0.36f, 1}, 29, 34);
  things::disc(it, {2, 33.6f, 2.3f}, {4.6f, 3.6f}, 16, 0.5f);
  it.paint({1, 0.97f, 0.8f, 1});
  if (number % 2) things::disc(it, {-2.6f, 52, 2.3f}, Vec2(2.2f), 16);
  // As 3 and 7 share no factor, the seven stars get seven different heights, and the number shifts
  // them. In window 1 the first is at 42.6 and the second at 50.4.
  for (int i = 0; i < 7; ++i)
    things::disc(it, {5.6f - 1.9f * float(i), 40 + 2.6f * float((i * 3 + number) % 7), 2.3f},
                 Vec2(i % 3 ? 0.22f : 0.36f), 5);
}

// Hills, and a cloud above them.
void window(Sculptor& it, Color frame) {
  // Each layer comes further into the room than the one beneath: the frame to 0.8, the glass to
  // 1.4, hills and cloud to at least 1.6.
  it.paint(frame)
      .box({0, 44, 0}, {9, 17, 0.8f}, 2)
      .paint({0.72f, 0.9f, 1, 1})
      .box({0, 44, 0.6f}, {7, 15, 0.8f}, 2)
      .paint(kLeaf)
      .box({0, 31.4f, 0.8f}, {7, 2.4f, 0.8f}, 0.6f)
      .ball({2, 33, 1}, {4.6f, 4.4f, 0.7f}, 24)
      .paint(kMint)
      .ball({-3.4f, 32.6f, 1}, {3.4f, 3, 0.8f}, 24)
      .paint(kWhite)
      .ball({-1.4f, 45, 1.2f}, {3.4f, 1.5f, 0.5f}, 20)
      .ball({-0.2f, 46, 1.2f}, {1.8f, 1.7f, 0.5f}, 20);
}

// Where one has come in, which is behind the viewer at first.
void door(Sculptor& it, Color frame) {
  // With its frame the door is 17.4 to each side, more than the 12.8 of a panel. The neighbours
  // turn inwards and come forward by 0.8 there, but the front of the frame, at 2.3, is still
  // before them.
  constexpr float kHalf = 15, kHigh = 42;
  it.paint(frame).box({0, kHigh / 2, 1.4f}, {kHalf + 2.4f, kHigh / 2 + 2.4f, 0.9f}, 2);
  for (const float side : {-1.f, 1.f}) {
    it.paint(kWood).box({side * kHalf / 2, kHigh / 2, 2.2f}, {kHalf / 2 - 0.4f, kHigh / 2, 0.8f}, 0.8f);
    it.paint(kLightWood).box({side * kHalf / 2, 11, 2.6f}, {kHalf / 2 - 2.6f, 7, 0.8f}, 1);
    it.paint({0.72f, 0.9f, 1, 1}).ball({side * kHalf / 2, 29, 2.6f}, {4.6f, 4.6f, 0.9f}, 20);
    it.paint(kSun).ball({side * 2.4f, 20, 3.4f}, Vec3(1), 10);
  }
  // It reaches from 49 to 67, between the frame of the door, which ends at 44.4, and the tips of
  // the pennants at 67.6.
  constexpr Vec3 kSign{0, 58, 0.4f};
  things::disc(it.paint(frame), kSign, Vec2(9), 32);
  things::disc(it.paint(kWhite), kSign + Vec3(0, 0, 0.3f), Vec2(7.6f), 32);
  // The relief is sized in a Sculptor of its own, because another at() on this one would replace
  // the panel's placement.
  it.paint(Color(1)).add(*Sculptor().at(kSign, Vec3(0), Vec3(8)).add(*relief(Emblem::Music)).finish());
}

// Turns +z towards the middle, so a larger z is further into the room. This holds for what is
// added until the next at(). Panel 9 is at {146, 0, 0}, turned by 270.
Sculptor& atPanel(Sculptor& it, int panel) {
  const float yaw = 360.f / kPanels * float(panel);
  const Vec2 at = onCircle(yaw, kWall);
  return it.at({at.x, 0, at.y}, {0, yaw + 180, 0});
}

// addNight() takes the same steps, so its panes meet the windows: panels 3, 6 and so on to 33,
// eleven in all.
constexpr int kWindowEvery = 3;  // panels; the door is in the first one

// All around, with the door in front; the viewer looks in from +z at first.
MeshPtr wall(const Room& room) {
  const float high = room.isOpen ? 14 : 78;
  const Color pennants[]{kCoral, kSun, kMint, kSky, kLilac};
  Sculptor it;
  for (int i = 0; i < kPanels; ++i) {
    atPanel(it, i);
    const auto strip = [&](Color color, float foot, float top, float before) {
      it.paint(color).surface(1, 1, [=](float u, float v) {
        // Half a side of a polygon around the circle, 146 * tan(5 degrees) = 12.8, so that
        // neighbours meet edge to edge.
        const float half = kWall * std::tan(kTurn / kPanels / 2);
        return Vec3(half * (1 - 2 * u), glm::mix(top, foot, v), before);
      });
    };
    strip(room.wall, 0, high, 0);
    // The upper band begins 3 below the top and ends 2 above it: 75 to 80 on a high wall, 11 to 16
    // on a low one. It stands 0.3 before the wall, as two faces in one plane would flicker.
    for (const float foot : {0.f, high - 3}) {
      strip(room.trim, foot, foot + 4, 0.3f);
      strip(glm::mix(room.trim, Color(1), 0.35f), foot + 4, foot + 5, 0.3f);
    }
    // What follows would reach above a wall of 14.
    if (room.isOpen) continue;
    if (i == 0)
      door(it, room.trim);
    else if (i % kWindowEvery == 0)
      window(it, room.trim);
    // The colours run on from panel to panel. At the end, 107 % 5 is mint and the first panel
    // starts with coral, so no two alike meet there.
    for (int j = 0; j < 3; ++j)
      it.paint(pennants[(3 * i + j) % 5]).surface(1, 1, [&](float u, float v) {
        // The factor 1 - v draws the lower edge together into a point, 7.4 below the string.
        return Vec3(8.4f * float(1 - j) + 3.2f * (1 - 2 * u) * (1 - v), 75 - 7.4f * v, 0.5f);
      });
    for (int j = 0; j < 3; ++j)
      things::disc(it.paint(shining(kSun)), {8.4f * float(1 - j) + 4.2f, 74.4f, 0.7f}, Vec2(1.2f), 7);
  }
  return it.finish();
}

// Nobody sees them from outside, as the walls.
void addNight(Grounds& ground) {
  Sculptor it;
  // Starts after the door's panel. The numbers go from 1 to 11, so six windows have the moon.
  for (int i = kWindowEvery; i < kPanels; i += kWindowEvery) nightWindow(atPanel(it, i), i / kWindowEvery);
  ground.addModel("nightWindows", it.finish());
  ground.add(
      R"(<Model file="nightWindows" node="mesh" name="nightWindows" shadows="false"><NightLight/><material shader="Transparent/OneSided" color="#ffffff00"/></Model>)"
      "\n");
}

void sofa(Sculptor& it, Color color) {
  it.paint(color).box({0, 4, 0}, {17, 4, 7}, 2).box({0, 11, 6}, {17, 7, 2.6f}, 2);
  for (const float x : {-16.f, 16.f}) it.box({x, 7.6f, 0}, {2.6f, 5, 7}, 2);
  it.paint(kWhite).block({-9, 11, 2}, {4, 4, 1.6f}, 4);
}

MeshPtr plant(Color pot) {
  Sculptor it;
  // The profile goes from inside the rim over its edge and down to the foot. The earth below ends
  // at 10.6, under the rim at 12.
  it.paint(pot).lathe({{6.3f, 10.4f}, {6.5f, 12}, {7.6f, 12}, {7.8f, 9.6f}, {6.9f, 9.4f}, {5, 0}}, 26);
  it.paint(kEarth).lathe({{0, 11.4f}, {6.6f, 10.6f}}, 20);
  const auto leaf = [&](float turn, float out, float high, Color color) {
    constexpr float kFlat = 5;
    it.at({}, {0, turn, 0}).paint(color);
    it.limb({{0.8f, 10, 0, 0.9f / kFlat},
             {out * 0.3f, glm::mix(10.f, high, 0.6f), 0, 2.4f / kFlat},
             {out * 0.68f, high, 0, 2.6f / kFlat},
             {out, high - out * 0.2f, 0, 0.2f / kFlat}},
            kFlat, 10);
  };
  for (int i = 0; i < 9; ++i)  // the outer ones, and those that stand up
    leaf(float(i) * 40, i % 2 ? 15.f : 12.5f, i % 2 ? 21.f : 25.f,
         i % 2 ? kLeaf : glm::mix(kLeaf, kMint, 0.4f));
  for (int i = 0; i < 6; ++i)
    leaf(float(i) * 60 + 20, i % 2 ? 8.f : 5.5f, i % 2 ? 30.f : 34.f,
         glm::mix(kLeaf, kMint, i % 2 ? 0.6f : 0.9f));
  return it.finish();
}

void lantern(Sculptor& it, Color color) {
  it.paint(kDarkWood).limb({{0, 0, 0, 1.4f}, {0, 42, 0, 1}}, 1, 6);
  it.paint(shining(color)).ball({0, 47, 0}, {7, 8, 7}, 14);
}

// They stand before the wall, beginning behind the people. The door is free.
constexpr int kBehind = 6, kThings = 10;
// Steps of 30 from 105 put them midway between the windows. From 8 on, two steps are left out, 345
// and 375, which are the places beside the door; the last two stand at 45 and 75.
float yawOfThing(int i) { return 105 + 30 * float(i < kBehind + 2 ? i : i + 2); }

// Its front looks along -z.
MeshPtr thing(const Room& room, int i) {
  const Color colors[] = {room.trim, kCoral, kSun, kSky}, color = colors[i % 4];
  if (i % 2) return plant(color);
  Sculptor it;
  if (room.things == Room::Sofas)
    sofa(it, color);
  else if (room.things == Room::Speakers)
    it.at({}, {0, 180, 0}).add(*details::loudspeaker(color));
  else if (room.things == Room::Lanterns)
    lantern(it, color);
  else
    return plant(kWhite);
  return it.finish();
}

// The room is a deck in it, with islands and boats on all sides.
void seaAround(Grounds& ground, const Room& room) {
  constexpr float kHigh = -5;
  ground.disc({0, 0}, 3000, Color(1), kHigh, Cover::Water);
  auto& it = ground.shadowless;
  // A ring at the height of the floor goes 3 beyond the wall, then drops to the water and closes
  // the side of the deck.
  it.paint(room.trim).lathe({{kWall, 0.03f}, {kWall + 3, 0.03f}, {kWall + 3, 0.03f}, {kWall + 3, kHigh}}, 120,
                            1);
  it.paint(Color(1));
  const MeshPtr boat = beyond::sailingBoat(), palm = scenery::palm(), bush = scenery::bush(kLeaf);
  constexpr int kCount = 9;
  for (int i = 0; i < kCount; ++i) {
    const float yaw = 360.f / kCount * float(i) + 20, far = 470 + 70 * std::sin(float(i) * 2.6f);
    const Vec2 at = onCircle(yaw, far);
    it.at({at.x, kHigh, at.y}, {0, yaw * 3, 0});
    // Three boats, at 60, 180 and 300 degrees; the other six are islands.
    if (i % 3 == 1) {
      it.add(*boat);
      continue;
    }
    // Its middle is at the water, so only the upper half shows.
    it.paint({0.98f, 0.9f, 0.72f, 1}).ball(Vec3(0), {70, 9, 44}, 12).paint(Color(1));
    // A foot at 6 stays in the sand: even along the short side, 20 from the middle, the hump is
    // still about 8 high.
    it.at({at.x, kHigh + 6, at.y}, {0, yaw, 0}, Vec3(0.6f))
        .add(*palm)
        .at({at.x + 14, kHigh + 6, at.y}, {0, yaw + 150, 0}, Vec3(0.45f))
        .add(*palm);
    it.at({at.x - 20, kHigh + 6, at.y}, {0, yaw, 0}, Vec3(0.7f)).add(*bush);
  }
  // Others go on using this shared Sculptor, so the last placement must not stay.
  it.at();
}

// Lays the floor, then lights, surroundings, rug, wall and furniture. Every layer of the floor has
// a height of its own, from 0.03 to 0.125; a new one needs a free height in between, or it
// flickers.
void build(Grounds& ground, const Room& room) {
  // Marks lie on the floor, just above it. That of a closed room goes on below whoever looks in from outside.
  const float floor = room.isOpen ? kWall : 3 * kWall;
  ground.disc({0, 0}, floor, room.floor, 0.03f);
  constexpr float kPlank = 13;
  const int planks = int(floor / kPlank / 2);
  for (int i = -planks; i <= planks; ++i) {  // every other one is lighter
    // Half the chord at x. As planks is rounded down, x stays within the floor and the root is
    // never of a negative number: 5 planks reach 130 of 146, 16 reach 416 of 438.
    const float x = 2 * kPlank * float(i), half = std::sqrt(floor * floor - x * x);
    ground.path({{x, -half}, {x, half}}, kPlank, glm::mix(room.floor, Color(1), 0.16f), 0.04f);
  }
  ground.hasDays = true;
  ground.light({0, 0}, 260, {0.9f, 0.72f, 0.48f, 1});
  for (int i = 0; i < kThings; ++i)
    ground.light(onCircle(float(i) * 360 / kThings, kWall), 110, {1, 0.78f, 0.5f, 1});
  room.isOpen ? seaAround(ground, room) : addNight(ground);
  const Color rug = glm::mix(room.trim, Color(1), 0.4f);
  // A scalloped edge: the discs are 16.2 apart and 16.8 wide, so they just overlap, and the next
  // disc covers their inner halves.
  for (int i = 0; i < 28; ++i) ground.disc(onCircle(float(i) * 360 / 28, 72), 8.4f, rug, 0.05f);
  ground.disc({0, 0}, 74, rug, 0.06f);
  ground.disc({0, 0}, 67, room.inlay, 0.075f);
  ground.disc({0, 0}, 62, rug, 0.09f);
  for (int i = 0; i < 10; ++i)
    ground.path({onCircle(float(i) * 36, 34), onCircle(float(i) * 36, 54)}, 7,
                glm::mix(rug, room.inlay, 0.5f), 0.1f);
  ground.disc({0, 0}, 24, room.inlay, 0.11f);
  ground.disc({0, 0}, 20, rug, 0.125f);
  ground.putWall(*wall(room));
  for (int i = 0; i < kThings; ++i) {
    const std::string name = "thing" + std::to_string(i);
    ground.addAtWall(name, thing(room, i));
    // Turned by its own yaw, its -z looks at the middle.
    ground.put(name, onCircle(yawOfThing(i), kWall - 16), 0, yawOfThing(i));
  }
  // The furniture is beyond this circle and needs no blocks of its own.
  ground.blockOutside(kRadius);
  ground.add(R"(<Object name="posJoin" position="0 0 10"/><Object name="posCamera" position="0 25 10"/>)");
}

Grounds groundsOf(const Room& room) {
  Grounds ground(0, {256, 256});
  // "WD103" gives 103. std::stoi throws if no number follows.
  ground.at = maps::waitingRoomAt(std::stoi(std::string(room.name).substr(2)));
  build(ground, room);
  return ground;
}

// Must outlive the functions registered below, which hold references to its rows. The last row
// also serves as WD103N, so a room appended here would take that over.
const Room kRooms[] = {
    {.name = "WD0",
     .picture = "phongcho0",
     .floor = kLightWood,
     .inlay = kCream,
     .wall{0.98f, 0.85f, 0.8f, 1},
     .trim = kCoral,
     .things = Room::Sofas},
    {.name = "WD1",
     .picture = "phongcho1",
     .floor{0.75f, 0.7f, 0.95f, 1},
     .inlay = kWhite,
     .wall{0.62f, 0.52f, 0.92f, 1},
     .trim = kSun,
     .things = Room::Speakers},
    {.name = "WD2",
     .picture = "phongcho2",
     .floor{0.86f, 0.95f, 0.88f, 1},
     .inlay = kMint,
     .wall{0.72f, 0.9f, 0.8f, 1},
     .trim = kLeaf,
     .things = Room::Plants},
    {.name = "WD3",
     .picture = "phongcho3",
     .floor{0.6f, 0.66f, 0.92f, 1},
     .inlay = kSky,
     .wall{0.4f, 0.48f, 0.86f, 1},
     .trim = kSky,
     .things = Room::Speakers},
    {.name = "WD4",
     .picture = "phongcho4",
     .floor = kWood,
     .inlay = kSun,
     .wall{0.9f, 0.45f, 0.4f, 1},
     .trim = kSun,
     .things = Room::Lanterns},
    {.name = "WD100",
     .picture = "phongchobien0",
     .floor = kLightWood,
     .inlay = kWhite,
     .wall = kWhite,
     .trim = kSky,
     .things = Room::Plants,
     .isOpen = true},
    {.name = "WD101",
     .picture = "phongchobien1",
     .floor{1, 0.9f, 0.72f, 1},
     .inlay = kCoral,
     .wall = kCream,
     .trim = kCoral,
     .things = Room::Sofas,
     .isOpen = true},
    {.name = "WD102",
     .picture = "phongchobien2",
     .floor{0.8f, 0.93f, 0.95f, 1},
     .inlay = kSky,
     .wall = kMint,
     .trim = kWhite,
     .things = Room::Lanterns,
     .isOpen = true},
    {.name = "WD103",
     .picture = "phongchobien3",
     .floor = kWood,
     .inlay = kSun,
     .wall = kLightWood,
     .trim = kLeaf,
     .things = Room::Lanterns,
     .isOpen = true},
};

// --- The choice for a new room shows a toy of it: rounder and thicker, with larger things

// A thick piece of wall around the back, with round edges and ends.
void bend(Sculptor& it, float yaw, float low, float high, float thick) {
  // Makes a circle almost a rectangle with round corners: 0.5 becomes 0.81, while 0 and 1 stay.
  const auto rounded = [](float part) { return std::copysign(std::pow(std::abs(part), 0.3f), part); };
  it.surface(32, 72, [=](float u, float v) {
    const float way = std::sin((v - 0.5f) * glm::pi<float>()), a = u * kTurn;
    // Full thickness nearly to the end, then closed: 0.99 of it at way 0.9 and none at 1. The
    // max() keeps a rounding error from reaching the root.
    const float half = thick * std::sqrt(std::max(1 - std::pow(way, 40.f), 0.f));
    const Vec2 at = onCircle(180 - yaw * way, kRadius + 8 + half * rounded(std::cos(a)));
    return Vec3(at.x, glm::mix(low, high, 0.5f + 0.5f * rounded(std::sin(a))), at.y);
  });
}

// Leaves out the front wall, the door and the things beside it, as the picture is taken from
// there.
MeshPtr toyOf(const Room& room) {
  Sculptor it;
  const float high = room.isOpen ? 20 : 68;
  it.paint(room.trim).lathe({{0, -1}, {132, -1}, {138, -4}, {138, -10}, {132, -14}, {0, -14}}, 96);
  // Remembers where the floor starts, so that tint() leaves the base as it is.
  const size_t floor = it.size();
  // The rings at 60 and 90 change no shape; they give the shade points to vary over.
  it.paint(room.floor).lathe({{0, 1}, {60, 1}, {90, 1}, {124, 1}, {126, -1}}, 96, 8);
  it.tint(floor, [](Vec3 at) {  // the wall's shade
    // The edges of the second step are reversed to rise towards the back. At the rim it gives 0.78
    // at the back, 0.89 at z = 0 and 1 in front.
    return 1 - 0.22f * glm::smoothstep(70.f, 124.f, glm::length(Vec2(at.x, at.z))) *
                   glm::smoothstep(60.f, -60.f, at.z);
  });
  const Color rug = glm::mix(room.trim, Color(1), 0.4f);
  it.paint(rug).lathe({{0, 5}, {74, 5}, {79, 3}, {79, 0}}, 72);
  for (int i = 0; i < 20; ++i) {
    const Vec2 at = onCircle(float(i) * 18, 78);
    it.ball({at.x, 1, at.y}, {11, 4, 11}, 16);
  }
  it.paint(room.inlay).lathe({{56, 5}, {58, 7}, {65, 7}, {67, 5}}, 72);
  it.lathe({{0, 7}, {24, 7}, {27, 5}}, 48);

  it.paint(glm::mix(room.wall, Color(1), 0.3f));
  // The trim goes one degree further and is thicker, 9 to 7, so it wraps the wall's upper edge.
  bend(it, 96, -2, high, 7);
  it.paint(room.trim);
  bend(it, 97, high - 5, high + 6, 9);
  for (int i = -2; i <= 2 && !room.isOpen; ++i) {
    const float yaw = 180 + float(i) * 30;
    // The inner face of the wall is at kRadius + 8 - 7, which is this radius.
    const Vec2 at = onCircle(yaw, kRadius + 1);
    it.at({at.x, 42, at.y}, {0, yaw + 180, 0}).paint(room.trim).box({}, {13, 16, 3}, 3, 6);
    it.paint({0.72f, 0.9f, 1, 1}).box({0, 0, 2}, {9.6f, 12.6f, 2}, 2, 6);
    it.paint(kWhite).ball({1, 5, 4}, {5, 2.6f, 1}, 20).paint(kLeaf).ball({0, -9, 3.6f}, {8.6f, 4, 1}, 20);
  }
  constexpr float kLarger = 1.45f;
  it.paint(Color(1));
  for (int i = 0; i < kBehind; ++i) {
    const Vec2 at = onCircle(yawOfThing(i), kRadius - 16 * kLarger);
    it.at({at.x, 0, at.y}, {0, yawOfThing(i), 0}, Vec3(kLarger)).add(*thing(room, i));
  }
  const MeshPtr toy = it.finish();
  for (Color& each : toy->colors) each.a = 1;  // lamps, too: there is no night
  return toy;
}

Bytes photoOf(const Room& room) {
  return encodePng(
      photographOfThing(modelOf(toyOf(room)), {.yaw = 0, .pitch = 30, .size = 440, .fills = 0.92f}));
}

const Adds rooms([](Workshop& shop) {
  // Scene and grid are each built anew from the same row, so they agree. The name is copied since
  // the string given may be gone when the file is asked for.
  const auto add = [&](const std::string& name, const Room& room) {
    shop.addBuiltIn("Data/Android/ImgMap" + name + ".bytes", [&room, name] {
      return groundsOf(room).write(name.substr(2));  // the client leaves "WD" out
    });
    shop.addBuiltIn("Data/map" + name + ".bytes", [&room] { return groundsOf(room).gridFile(); });
  };
  for (const Room& room : kRooms) {
    add(room.name, room);
    shop.addBuiltIn("Data/" + std::string(room.picture) + ".png", [&room] { return photoOf(room); });
  }
  // Whoever comes from the map of all places asks for a night of its own, but each has its own days.
  add("WD103N", std::end(kRooms)[-1]);
});

}  // namespace
}  // namespace content
