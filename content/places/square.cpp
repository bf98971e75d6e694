// The square where one goes out in the evening: lanterns, a hall to dance in, an arena, and the way to the
// races.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/squareThings.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kPaving{0.86f, 0.78f, 0.86f, 1}, kEdge{0.7f, 0.6f, 0.76f, 1}, kInlay{0.97f, 0.85f, 0.72f, 1};

// The halls are built with their front at z = 0 and their body towards -z, so one z of -118 lines
// all three up along the street, and whatever is added to it lies before them. The fountain's
// place is its centre.
constexpr Vec2 kFountain{112, 30}, kRaces{290, -118}, kDances{-60, -118}, kArena{94, -118};  // fronts

// Flat layers lie on each other, each a little higher than what it covers, from the lawn at 0 to
// the star at 0.18; two at the same height would flicker. The paving is 8 narrower than the edge
// below it, so 4 of the edge stays visible on either side.
void plaza(Grounds& square) {
  square.disc({0, 0}, 1400, {0.58f, 0.81f, 0.5f, 1}, 0, Cover::Lawn);
  square.daisies({470, 110}, {60, 300});
  square.path({{-700, 40}, {700, 40}}, 330, kEdge, 0.08f);
  square.path({{-700, 40}, {700, 40}}, 322, kPaving, 0.1f, Cover::Slabs);
  square.disc(kFountain, 64, kEdge, 0.12f);
  square.disc(kFountain, 61, square::kInside, 0.14f);
  for (int i = 0; i < 12; ++i) {  // the rays of a star
    // A twelfth of a turn in radians. Twelve is even, so the two colours still alternate where the
    // last ray meets the first.
    const float a = float(i) * 0.5236f;
    const Vec2 out{std::sin(a), std::cos(a)};
    square.path({kFountain + out * 26.f, kFountain + out * 55.f}, 9, i % 2 ? kLilac : kCoral, 0.18f);
  }
}

// Of a car that has turned on the spot, around a point. It begins and ends thin and pale.
void skidMark(Grounds& square, Vec2 around, float out) {
  constexpr float kHalf = 2.2f, kFrom = -0.2f, kTo = 2.9f, kAsPale = 1.2f;  // the last: as the road
  // 0 at both ends and 1 in the middle. The exponent makes it rise fast: a tenth of the way along
  // it is already 0.54. Both the width and the paleness follow it.
  const auto strength = [](float part) { return std::pow(4 * part * (1 - part), 0.6f); };
  Sculptor& it = square.paint.paint({0.38f, 0.38f, 0.5f, 1});
  // Taken before the surface is added, so that the tint below begins with this mark and leaves
  // alone what the square has painted before.
  const size_t first = it.size();
  it.surface(1, 28, [=](float u, float v) {
    // Half way along, far runs from out + 2.2 to out - 2.2 as u goes from 0 to 1; at the ends both
    // meet in one point. The 0.8 below flattens the circle along z.
    const float a = glm::mix(kFrom, kTo, v), far = out + kHalf * strength(v) * (1 - 2 * u);
    return Vec3(around.x - far * std::sin(a), 0.18f, around.y + far * std::cos(a) * 0.8f);
  });
  it.tint(first, [=](Vec3 point) {
    // Finds the angle again from the place alone: undoing the 0.8 first leaves far * sin(a) and
    // far * cos(a), and far drops out. All angles from -0.2 to 2.9 lie within half a turn of 0, so
    // atan2 does not wrap.
    const float a = std::atan2(around.x - point.x, (point.z - around.y) / 0.8f);
    // Rounding can put an end slightly outside 0 to 1, and the power of a negative number would be
    // no number at all, hence the clamp.
    return glm::mix(kAsPale, 1.f, strength(std::clamp((a - kFrom) / (kTo - kFrom), 0.f, 1.f)));
  });
}

// Where the races start: a piece of road, from the street's gate to the garages.
void track(Grounds& square) {
  constexpr float kHalf = 46, kFrom = -112, kTo = 150, kCurb = 13, kCell = 5.75f, kLine = 2;
  const float x = kRaces.x;
  square.path({{x, kFrom}, {x, kTo}}, 2 * kHalf, {0.46f, 0.46f, 0.58f, 1}, 0.16f, Cover::Asphalt);
  // Curb stones are laid whole: the twentieth ends at -112 + 20 * 13 = 148, and one more would
  // reach beyond the road's end at 150.
  for (const float side : {-kHalf, kHalf})
    for (int i = 0; kFrom + kCurb * float(i + 1) < kTo; ++i)
      square.path({{x + side, kFrom + kCurb * float(i)}, {x + side, kFrom + kCurb * float(i + 1)}}, 7,
                  i % 2 ? kWhite : kCoral, 0.2f);
  // The starting line. Sixteen cells of 5.75 make 92, the full width of the road. White cells
  // alone are laid, and the second row begins one cell later, so the asphalt serves as the dark
  // ones.
  for (int row = 0; row < 2; ++row)
    for (int i = row; i < 16; i += 2) {
      const float left = x - kHalf + kCell * float(i), z = 8 + kCell * float(row);
      square.path({{left, z}, {left + kCell, z}}, kCell, kWhite, 0.2f);
    }
  for (const float bay : {-27.f, 27.f}) {  // where cars wait
    const Vec2 half{13, 20}, at{x + bay, 74};
    for (const float side : {-1.f, 1.f}) {
      square.path({at + half * Vec2(side, -1), at + half * Vec2(side, 1)}, kLine, kWhite, 0.2f);
      // Half a line longer than the bay, so that the end lines cover the outer corners of the side
      // lines: 13 + 1 = 14.
      const Vec2 end{half.x + kLine / 2, half.y * side};
      square.path({at + end * Vec2(-1, 1), at + end}, kLine, kWhite, 0.2f);
    }
  }
  // Takes its points as a copy, since it moves them from the middle of the bay to their place on
  // the road.
  const auto number = [&](float bay, std::vector<Vec2> line) {
    for (Vec2& each : line) each += Vec2(x + bay, 74);
    square.path(line, 3.4f, kWhite, 0.2f);
  };
  number(27, {{4, -6}, {0, -9}});
  number(27, {{0, -10.5f}, {0, 10}});
  number(-27, {{5, -5}, {4.6f, -10}, {-5, -11}, {-5.4f, -2}, {5, 8.6f}});
  number(-27, {{6, 8.6f}, {-6, 8.6f}});
  // Two marks around one centre, with radii 29 and 39, as the wheels on both sides of one car
  // leave them.
  for (const float side : {-1.f, 1.f}) skidMark(square, {x + 30, 78}, 34 + 5 * side);
}

// A lamp shines through its middle, and the sky lies on it as a streak.
void glassTile(Sculptor& it, Vec2 at, Vec2 half, Color color) {
  constexpr float kHigh = 0.2f, kRim = 0.7f;
  // Turns a place within the tile, from -1 to 1 on both axes, into one on the ground, so that all
  // layers below fit any size of tile.
  const auto place = [=](Vec2 part, float high) {
    return Vec3(at.x + half.x * part.x, high, at.y + half.y * part.y);
  };
  it.paint(shining(color * Color(Vec3(1.06f), 1))).surface(1, 1, [&](float u, float v) {
    return place({1 - 2 * u, 2 * v - 1}, kHigh);
  });
  // Counted after the lower sheet, which therefore keeps its even, slightly brighter colour and
  // shows as a rim.
  const size_t first = it.size();
  // Four by four fields, because a tint belongs to the corners: a single field has four corners
  // equally far out, and its middle could not be brighter.
  it.paint(shining(color)).surface(4, 4, [&](float u, float v) {
    // Dividing by half makes the rim 0.7 wide on both axes, even where the tile is longer than
    // wide. With a half of 6.95 the sheet reaches 6.25.
    return place((1.f - kRim / half) * Vec2(1 - 2 * u, 2 * v - 1), kHigh + 0.02f);
  });
  it.tint(first, [&](Vec3 point) {
    const Vec2 out = (Vec2(point.x, point.z) - at) / half;
    // From 0.98 in the middle down to 0.74; beyond a distance of 1, as in the corners, it gets no
    // darker.
    return 0.98f - 0.24f * glm::min(glm::dot(out, out), 1.f);
  });
  it.paint(shining(glm::mix(color, Color(1), 0.14f)));
  for (const auto& [from, wide] : {std::pair(-0.5f, 0.34f), {0, 0.12f}})
    it.surface(1, 1, [&](float u, float v) {
      // The offset goes from 0.25 to -0.25 along the tile, which slants the streak. The broad one
      // stays between -0.75 and 0.09, the narrow one between -0.25 and 0.37, so neither leaves the
      // glass.
      return place({from + wide * (1 - u) + 0.5f * (0.5f - v), 0.84f * (2 * v - 1)}, kHigh + 0.04f);
    });
}

// Its stones shine at night, and one dances on them.
void danceFloor(Grounds& square) {
  constexpr float kWide = 15.5f, kDeep = 17;
  const Color colors[]{kLilac, kCoral, kSun, kMint, kSky};
  // Half of the eight columns lie to each side of the hall's middle, and the first row begins 6
  // before its front.
  const Vec2 corner = kDances + Vec2(-4 * kWide, 6);
  // One broad path below all tiles. It is 3 larger on every side, and as each tile is 0.8 smaller
  // than its cell all around, it also shows as dark joints of 1.6.
  square.path({corner + Vec2(-3, 2.5f * kDeep), corner + Vec2(8 * kWide + 3, 2.5f * kDeep)}, 5 * kDeep + 6,
              kDark, 0.18f);
  // Where column and row add up to an even number the tile is violet, the others take turns: in
  // the first row columns 1, 3, 5 and 7 give 2, 1, 0 and 4, so sun, coral, lilac and sky.
  for (int row = 0; row < 5; ++row)
    for (int column = 0; column < 8; ++column)
      glassTile(square.paint, corner + Vec2(kWide, kDeep) * (Vec2(column, row) + 0.5f),
                Vec2(kWide, kDeep) / 2.f - 0.8f,
                (column + row) % 2 ? colors[(column * 2 + row * 3) % 5] : Color(0.62f, 0.5f, 0.9f, 1));
}

// The town, with its lights. Every third house has a roof.
void skyline(Grounds& square) {
  constexpr float kFar = -640, kApart = 62;
  const Color walls[]{{1, 0.87f, 0.8f, 1},
                      {0.8f, 0.93f, 0.98f, 1},
                      {1, 0.93f, 0.77f, 1},
                      {0.9f, 0.85f, 1, 1},
                      {0.83f, 0.96f, 0.88f, 1}},
      roofs[]{{1, 0.7f, 0.66f, 1}, {0.62f, 0.72f, 0.95f, 1}};
  const Color kPane{0.56f, 0.76f, 0.9f, 1};
  auto& it = square.shape;
  // Takes full sizes, not halves, as it stretches a box of size 1. The last call clears the
  // transform again for what follows.
  const auto block = [&](Vec3 middle, Vec3 size) { it.at(middle, Vec3(0), size).add(*boxMesh()).at(); };
  for (int i = -11; i < 12; ++i) {
    // Numbers that look random but come from i alone, so the town is the same each time it is
    // built. wide is half a width and stays below 31, so walls 62 apart never run into each other.
    const float chance = glm::fract(float(i) * 0.618f + 7), wide = 20 + 11 * glm::fract(chance * 7);
    // The middle of the front's upper edge; the walls reach down and 40 back from it, and the
    // windows are measured from it.
    const Vec3 top{float(i) * kApart, 66 + 27 * chance, kFar + 60 * glm::fract(chance * 3)};
    // i starts at -11, and the remainder of a negative number is negative in C++. Adding 20 keeps
    // the index inside the array: 9 * 2 % 5 = 3.
    const Color wall = walls[(i + 20) * 2 % 5];
    it.paint(wall);
    block({top.x, top.y / 2, top.z - 20}, {2 * wide, top.y, 40});
    it.paint(kWhite);
    block({top.x, top.y, top.z - 20}, {2 * wide + 4, 3.4f, 44});
    // Four sides make the lathe a pyramid, which 45 degrees bring in line with the walls. The
    // roof's colour asks for i % 2 != 0 because i % 2 is -1 for -9 and -3.
    if (i % 3 == 0 && i != 3)  // there the moon is
      it.paint(roofs[i % 2 != 0])
          .at({top.x, top.y, top.z - 20}, {0, 45, 0})
          .lathe({{0, 22}, {wide * 1.45f, 0}}, 4)
          .at();
    for (int bush = 0; bush < 5; ++bush) {  // at its foot
      const float size = 9 + 4 * glm::fract(chance * 5 + float(bush) * 0.62f);
      it.paint({0.36f + 0.012f * size, 0.64f, 0.46f, 1});
      // Its middle is on the ground, so half of it shows, and subtracting size keeps the foremost
      // point 16 before the wall for small and large ones alike.
      it.ball({top.x + 12.4f * float(bush - 2), 0, top.z + 16 - size}, {1.5f * size, size, size}, 7);
    }
    for (int window = 0; window < 9; ++window) {
      // Three by three: the columns lie at -0.6, 0 and 0.6 of wide, the rows 13, 29 and 45 below
      // the top. Even the lowest house, 66 high, has room for them.
      const Vec3 at =
          top + Vec3(wide * 0.3f * float(window % 3 * 2 - 2), -13.f - 16.f * float(window / 3), 0.5f);
      const Vec2 half{wide * 0.17f, 4.8f};
      square::panel(it.paint(kWhite), at, half + 1.1f);
      // Which panes are lit depends on the house as well: for i = 1 all but windows 3, 4 and 8
      // are, and where i + 20 is a multiple of 5 all nine.
      square::panel(it.paint(window * (i + 20) % 5 < 3 ? lamplit(kPane) : kPane), at + Vec3(0, 0, 0.7f),
                    half);
    }
  }
}

// A door's sign hangs so far before it.
constexpr Vec2 kSign{0, 12.6f};

MeshPtr cone() {
  Sculptor it;
  it.paint(kCoral).box({0, 0.6f, 0}, {4, 0.6f, 4}, 0.4f, 1).lathe({{0, 12}, {0.9f, 11.6f}, {2.9f, 1}}, 10);
  // The band is a little wider than the cone below it, which measures about 1.58 and 2.22 at these
  // heights, so the coral does not come through.
  return it.paint(kWhite).lathe({{1.7f, 8}, {2.5f, 4.6f}}, 10).finish();
}

constexpr Vec2 kShown{348, -40};  // the car on its stand

void races(Grounds& square) {
  // Must agree with the two rooms in raceHall: both are 52 wide, and their middles lie 36 to
  // either side of the hall's axis, where the doors below are set.
  constexpr float kGarage = 52;  // its door
  track(square);
  square.addModel("raceHall", square::raceHall());
  square.put("raceHall", kRaces, 0);
  square.door("racing", kRaces + Vec2(36, 0) - kSign, 0, {Emblem::Flag}, -1, 0, kGarage);
  // Cars for the races.
  square.door("race", kRaces - Vec2(36, 0) - kSign, 0, {Emblem::Car}, -1, 12, kGarage);
  square.addModel("showCar", square::showCar());
  constexpr float kTurned = 52;
  square.put("showCar", kShown, 36, kTurned);
  for (const Vec2& foot : {Vec2(0, 30), Vec2(-15, 13), Vec2(15, 13)}) {  // below the car, and its wheels
    // The offset runs along the car, so it has to turn with it; otherwise the shadows of the axles
    // would lie beside the wheels.
    const Vec3 ahead = fromEuler({0, kTurned, 0}) * Vec3(0, 0, foot.x);
    square.foot(kShown + Vec2(ahead.x, ahead.z), {19, foot.y}, kTurned, 6);
  }
  square.addModel("winners", square::winners());
  square.put("winners", {212, -44}, 0);
  // The steps measure about 48 by 17, far from round, so a box with less than 2 to spare goes
  // around them.
  square.blockBox({186, -54}, {238, -34});
  // raceHall sets its lamps at the same kSpots and kWashers, and the beams begin just before those
  // lamps. Moving either moves both.
  for (const float x : square::kSpots)
    square.beam({kRaces.x + x, 62, kRaces.y + 8}, {kShown.x, 8, kShown.y}, 17, {1, 0.95f, 0.8f, 0.4f});
  for (const float x : square::kWashers)
    square.beam({kRaces.x + x, 60, kRaces.y + 0.6f}, {kRaces.x + x, 35, kRaces.y + 0.6f}, 11,
                {1, 0.95f, 0.8f, 0.5f});
  square.addModel("planter", square::planter());
  for (const Vec2& at : {Vec2(354, 62), Vec2(-66, 56)}) square.put("planter", at, 12, at.y);
  // x and z are the place, and the number between them says how many tyres are piled up.
  for (const Vec3& at : {Vec3(212, 3, 34), Vec3(216, 2, 58)}) {
    Sculptor it;
    scenery::tyres(it, int(at.y));
    square.put(it.finish(), {at.x, at.z});
    square.block({at.x, at.z}, 8);
  }
  for (const Vec2& at : {Vec2(337, 66), Vec2(333, 14)}) square.put(cone(), at);
  square.wayOut("mapsv11", {kRaces.x, 70}, -55, kSky, Emblem::Shops);
  // From 8 to 74 before the front, a little aside each time and larger from 50 to 80, so the light
  // widens as it leaves the door.
  for (int i = 0; i < 4; ++i)  // out of the open garage
    square.light(kRaces + Vec2(-34.f + 4 * float(i), 8 + 22 * float(i)), 50 + 10 * float(i),
                 {1.5f, 1.05f, 0.55f, 1});
  square.light(kRaces + Vec2(34, 20), 80, {1, 0.78f, 0.5f, 1});
  square.light(kShown, 80, {3, 2.6f, 1.9f, 1});
  square.light({kRaces.x, 96}, 130, {1, 0.72f, 0.46f, 1});
  square.light({212, -28}, 70, {1, 0.8f, 0.5f, 1});
}

// A sole and its heel, worn into the stones. The left one is the right one in a mirror.
void shoePrint(Grounds& square, Vec2 at, Vec2 way, float side, Color color) {
  constexpr float kLong = 17;
  // A quarter turn of way. Both have to be of length 1, or the print would grow or shrink with
  // them.
  const Vec2 across{way.y, -way.x};
  // Between two places of its length; `fuller` towards the toes.
  const auto part = [&](float from, float to, float half, float fuller, float shift, float high) {
    square.paint.surface(1, 16, [=](float u, float v) {
      const float a = glm::pi<float>() * v, along = glm::mix(from, to, 0.5f + 0.5f * std::cos(a));
      // The sine closes the outline at both ends. At v = 1 it can come out just below 0, and the
      // power of that would be no number, so it is held at 0. With fuller at 0.16 the sole's half
      // width is 1.78 a quarter from the toes and 1.52 a quarter from the other end.
      const float wide = half * std::pow(std::max(std::sin(a), 0.f), 0.6f) * (1 + fuller * std::cos(a));
      const float inwards = -side * 0.7f * along * along;  // as toes are
      const Vec2 point = at + way * (kLong * (along - 0.5f)) + across * (inwards + wide * (2 * u - 1));
      // The shift goes along the square's z and not along the foot, so that all prints are lit
      // from the same side, whichever way they point.
      return Vec3(point.x, high, point.y + shift);
    });
  };
  // The light comes from behind: its far edge has shade, its near one is bright.
  for (const auto& [shift, light, high] :
       {std::tuple(-0.35f, 0.8f, 0.2f), {0.35f, 1.16f, 0.22f}, {0.f, 1.f, 0.24f}}) {
    // Shade and gleam come first and the true colour lies highest, so that of the lower two just a
    // narrow edge is left.
    square.paint.paint(color * Color(Vec3(light), 1));
    part(0, 0.27f, 1.45f, 0, shift, high);
    part(0.31f, 1, 1.8f, 0.16f, shift, high);
  }
}

// Steps of a dance, on a carpet of stones from the bus to the hall.
void steps(Grounds& square) {
  const Color colors[]{{0.93f, 0.62f, 0.7f, 1}, {0.74f, 0.64f, 0.88f, 1}};
  const Vec2 from{-102, 152}, to{-79, -48}, way = glm::normalize(to - from), side{way.y, -way.x};
  square.path({from - way * 60.f, to}, 42, kEdge, 0.14f);
  square.path({from - way * 60.f, to}, 37, {0.98f, 0.82f, 0.9f, 1}, 0.16f, Cover::Slabs);
  // Eight prints, 16 apart, from 32 to 144 along a way of about 201. Two that follow each other
  // share a colour, as i / 2 is the same for 2 and 3.
  for (int i = 2; i < 10; ++i) {
    const float foot = i % 2 ? 1.f : -1.f;
    // Both feet turn by 0.15 to one side and spread by 0.06 from there. The sum is longer than 1,
    // and shoePrint needs a direction of length 1.
    const Vec2 toes = glm::normalize(way + side * (foot * 0.06f - 0.15f));  // away from who gets off the bus
    shoePrint(square, from + way * (16.f * float(i)) + side * (foot * 4.6f), toes, foot, colors[i / 2 % 2]);
  }
}

// Somebody dances here every day.
void boombox(Grounds& square, Vec2 at) {
  const Vec2 record = at + Vec2(33, -15);  // one dances on it
  const std::pair<float, Color> rings[]{{27, kEdge},
                                        {25.4f, {0.42f, 0.36f, 0.62f, 1}},
                                        {21, {0.5f, 0.43f, 0.7f, 1}},
                                        {20.2f, {0.42f, 0.36f, 0.62f, 1}},
                                        {16, {0.5f, 0.43f, 0.7f, 1}},
                                        {15.2f, {0.42f, 0.36f, 0.62f, 1}},
                                        {10.4f, kCoral},
                                        {4.6f, kSun},
                                        {1.6f, kWhite}};
  float high = 0.12f;
  // The rings go from large to small and each lies 0.02 above the last, from 0.14 to 0.3; in
  // another order the large ones would cover the small.
  for (const auto& [radius, color] : rings) square.disc(record, radius, color, high += 0.02f);
  Sculptor it;
  it.at({}, {0, 24, 0}, Vec3(0.62f));
  it.paint(kCoral).box({0, 6, 0}, {12, 5.6f, 3.6f}, 1.4f);
  it.paint(kDark).limb({{-9, 11, 0, 0.8f}, {-8, 15, 0, 0.8f}, {8, 15, 0, 0.8f}, {9, 11, 0, 0.8f}}, 1, 6);
  for (const float side : {-7.2f, 7.2f})
    it.paint(kDark)
        .ball({side, 5.6f, 3.4f}, {3.8f, 3.8f, 0.9f}, 14)
        .paint(kSun)
        .ball({side, 5.6f, 4.2f}, {1.6f, 1.6f, 0.6f}, 10);
  it.paint(kCream).box({0, 4.6f, 3.5f}, {2.6f, 2, 0.5f}, 0.4f, 1);
  it.paint(shining(kMint)).box({0, 8.8f, 3.5f}, {2.6f, 1, 0.5f}, 0.4f, 1);
  square.put(it.finish(), at);
  // Scaled by 0.62, the box is 7.4 to either side of its middle, so 8 keeps people just clear of
  // it.
  square.block(at, 8);
  square.light(at + Vec2(0, 12), 84, {1.1f, 0.5f, 0.8f, 1});
}

void dances(Grounds& square) {
  danceFloor(square);
  steps(square);
  boombox(square, {-175, 87});
  square.addModel("danceHall", square::danceHall());
  square.put("danceHall", kDances, 0);
  // Higher than others: not behind the name of who comes out.
  square.door("dance", kDances - kSign, 0, {Emblem::Music, {0, 46.6f, 12.4f}}, -1, 0, 42);
  square.addModel("arenaHall", square::arenaHall());
  square.put("arenaHall", kArena, 0);
  square.door("arena", kArena - kSign, 0, {Emblem::Trophy});
  square.light(kArena + Vec2(0, 20), 80, {1, 0.74f, 0.5f, 1});
  square.light(kDances - Vec2(0, 16), 46, {1.3f, 0.7f, 0.9f, 1});  // inside
  const Color glow[]{{1, 0.45f, 0.7f, 1}, {0.6f, 0.5f, 1.2f, 1}, {1, 0.7f, 0.35f, 1}, {0.4f, 0.9f, 0.9f, 1}};
  // Three to each side, 72 from the middle, which is 10 beyond the edge of the tiles, and at
  // depths of 14, 52 and 90 along the floor.
  for (int i = 0; i < 6; ++i)  // of the dance floor, on all around it
    square.light(kDances + Vec2(i % 2 ? -72 : 72, 14 + 38 * float(i / 2)), 84, glow[i % 4]);
  for (int i = 0; i < 6; ++i) {  // of the ball of mirrors, to both sides of who comes out
    const float aside = (i % 2 ? 1.f : -1.f) * (42 + 14 * float(i / 2));
    const Vec2 at = kDances + Vec2(aside, 21);  // behind those who dance
    // Adding i / 2 shifts the colours from pair to pair: 0 and 1, 3 and 0, 2 and 3.
    const Color color = glow[(i + i / 2) % 4];
    square.light(at, 30, color * Color(1.6f));
    // Begins at the height of kBall, where danceHall hangs its mirrors, and ends where the light
    // above lies on the ground. The colour is held at 1, since 1.2 * 1.2 would exceed it.
    square.beam({kDances.x, square::kBall.y, kDances.y + 8}, {at.x, 0.5f, at.y}, 8,
                {glm::min(Vec3(color) * 1.2f, 1.f), 0.45f});
  }
}

Bytes makeSquare() {
  Grounds square(maps::kSquare, {720, 480});
  square.hasDays = true;
  square.moon = {0, 0.2f};  // out of sight: towers would cut it
  square.addModel("tree", things::tree({0.48f, 0.76f, 0.42f, 1}, 58));
  square.addModel("blossom", things::tree({0.95f, 0.62f, 0.8f, 1}, 52));
  square.addModel("bush", things::bush({0.45f, 0.73f, 0.4f, 1}, kCoral));
  square.addModel("bench", things::bench(kDarkWood));
  square.addModel("red", square::lantern(kCoral));
  square.addModel("yellow", square::lantern(square::kGlow));
  plaza(square);
  skyline(square);
  races(square);
  dances(square);
  // Takes in all three halls, from just beside the dance hall to the end of the race hall at 290 +
  // 70 = 360, and 4 of the ground before their fronts.
  square.houses({kDances.x - 62, -240}, {360, kDances.y + 4});

  square.addModel("fountain", square::fountain());
  square.put("fountain", kFountain, 26);
  square.light(kFountain, 110, {0.7f, 0.75f, 1, 1});
  square.addModel("flowerCart", square::flowerCart());
  square.put("flowerCart", {36, 44}, 18, 20);
  square.light({36, 56}, 70, {1, 0.8f, 0.46f, 1});
  for (const auto& [model, x, z] : {std::tuple("red", 176.f, -96.f),
                                    {"yellow", 200.f, 160.f},
                                    {"yellow", -30.f, 192.f},
                                    {"red", 92.f, 198.f}}) {
    square.put(model, {x, z}, 4, x);
    // The light's colour hangs on the first letter of the model's name, so a lantern under a new
    // name needs a look at this line too.
    square.light({x, z}, 130, *model == 'r' ? Color(1, 0.55f, 0.42f, 1) : Color(1, 0.8f, 0.46f, 1));
  }
  for (const float x : {76.f, 148.f}) square.seatForTwo({x, 2}, 0);
  for (int i = 1; i < 19; ++i) {
    const float x = -232 + float(i) * 42;
    if (i != 8)  // a lantern stands before it
      square.put(i % 3 ? "tree" : "blossom", {x, -222 + 14 * std::sin(x)}, 8, x, 1.1f);
    if (i % 2) square.put("bush", {x, 216}, 7, x);
  }
  // Into town, between the houses and the bushes.
  square.path({{168, -118}, {167, -230}, {140, -380}, {175, -600}}, 20, kInlay, 0.06f, Cover::Gravel);
  square.path({{430, -118}, {452, -230}, {520, -380}, {500, -600}}, 20, kInlay, 0.06f, Cover::Gravel);
  // From where to where bushes stand between the halls, in x. The breaks from 154 to 183 and from
  // 414 to 447 leave room for the two gravel paths, which cross this line near 168 and 430.
  constexpr Vec2 kGaps[]{{-158, -130}, {12, 54}, {138, 154}, {183, 206}, {376, 414}, {447, 560}};
  for (const Vec2& gap : kGaps)
    for (float x = gap.x; x <= gap.y; x += 15)
      square.put("bush", {x, -134 + 3 * std::sin(x)}, 7, x * 9, 0.95f + 0.15f * std::sin(x * 3));
  // x, z and size of each tree; z also serves as its turn, so that no two look alike.
  for (const Vec3& tree : {Vec3(-306, -210, 1.3f), Vec3(-318, -110, 1), Vec3(-302, -20, 1.2f),
                           Vec3(-330, 70, 1.1f), Vec3(-308, 160, 1)})  // beyond the road
    square.put("tree", {tree.x, tree.y}, 0, tree.y, tree.z);
  square.busStop({-200, 60});
  beyond::country(square, -135, -45);  // selfies look there
  square.zoneSign({-8, 12}, 0);
  // Has to come last, for it returns the bytes of what has been gathered up to here.
  return square.write();
}

// Nothing asks for this object by name: its making, when the program starts, hands makeSquare over
// under that path. Without it nobody would know of the square.
const Adds square([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap17.bytes", makeSquare); });

}  // namespace
}  // namespace content
