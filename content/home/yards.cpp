// Gardens: the front of the house behind, a gate to the world, and room for all that one plants and puts
// there.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/home/HouseMap.h"
#include "content/home/joinery.h"
#include "content/places/roses.h"
#include "content/places/streetThings.h"
#include "content/places/things.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;
using namespace content::joinery;

namespace content {
namespace {

constexpr float kCell = AreaPlan::kCell;

// "wall" is for the wings and "middle" for the part with the door. Values may be above 1, as they
// are multiplied by darker shades later: 1.18 * 0.84 is 0.99 at the lower edge of a board.
struct Colors {
  Color wall, middle, roof, door;
};
// Indexed by the number of the house without a check, so that must be 0 or 1.
const Colors kHouses[]{
    {{1.18f, 1.02f, 0.84f, 1}, {0.92f, 1.1f, 1.08f, 1}, {0.93f, 0.5f, 0.44f, 1}, kMint},
    {{0.95f, 1.12f, 1.07f, 1}, {1.2f, 1.06f, 0.8f, 1}, {0.95f, 0.6f, 0.5f, 1}, {0.3f, 0.62f, 0.66f, 1}}};

// --- The ground

void flat(Sculptor& it, Vec3 middle, Vec2 half) {
  // u goes to the right and v from front to back, so the face looks up. Reversing one of them
  // alone would turn it to the ground.
  it.surface(1, 1, [=](float u, float v) {
    return middle + Vec3(glm::mix(-half.x, half.x, u), 0, glm::mix(half.y, -half.y, v));
  });
}

// Whatever isn't one of these three counts as path, so the cells of the door and the gate get
// stones as well, and so would any new letter.
bool isPath(char cell) { return cell != '1' && cell != 'P' && cell != 'h'; }

// Flat ones, in small groups: whatever is put there covers them.
void daisies(HouseMap& map) {
  constexpr float kOften = 0.3f;
  constexpr int kTogether = 4, kBelowHouse = 5;  // rows that one sees when it has given way
  // White is in the list twice and comes up about half the time.
  const MeshPtr white = things::daisy(kWhite), kinds[]{white, white, things::daisy({1, 0.8f, 0.87f, 1}),
                                                       things::daisy({1, 0.93f, 0.55f, 1})};
  Sculptor it;
  const AreaPlan& plan = map.plan;
  for (int row = -kBelowHouse; row < plan.rows(); ++row)
    for (int column = 0; column < plan.columns(); ++column) {
      // A number from 0 to 1 that depends on the cell alone, so that the daisies are in the same
      // places at each visit. Whether there are any, their angle and their kind all come from it.
      const float which = glm::fract(std::sin(float(column) * 12.9898f + float(row) * 78.233f) * 43758.55f);
      // The test of the row comes first: rows below 0 are under the house and outside the plan,
      // which must not be asked about them.
      if ((row >= 0 && plan.at(column, row) != '1') || which > kOften) continue;
      for (int i = 0; i < kTogether; ++i) {
        const float a = which * 60 + float(i) * 2.4f, out = 1.6f + 1.5f * float(i);
        it.at(AreaPlan::middle(float(column), float(row)) + Vec3(std::sin(a) * out, 0.06f, std::cos(a) * out),
              {0, a * 90, 0}, Vec3(0.75f))
            .add(*kinds[int(which * 40) % 4]);
      }
    }
  map.add("daisies", it.finish(), {}, {.shader = "Diffuse", .isOutdoors = true});
}

// Two shades of green show the cells to who puts something there.
void lawn(HouseMap& map) {
  Sculptor it;
  const AreaPlan& plan = map.plan;
  for (int row = 0; row < plan.rows(); ++row)
    for (int column = 0; column < plan.columns(); ++column) {
      it.paint((row + column) % 2 ? Color(0.6f, 0.83f, 0.47f, 1) : Color(0.635f, 0.86f, 0.5f, 1));
      flat(it, AreaPlan::middle(float(column), float(row)), Vec2(kCell / 2));
    }
  // As far as lamps shine, and below the house, too, which may have given way.
  constexpr float kLit = 120;
  // The garden goes from x 0 to minus its width, and from z 0 to its depth; hence the minus before
  // half.x in what follows.
  const Vec2 half = Vec2(float(plan.columns()), float(plan.rows())) * kCell / 2.f;
  it.paint({0.6f, 0.83f, 0.47f, 1});
  // Four strips make a frame around the garden. Those behind and before it are longer by 120 at
  // both ends and take in the corners; those at the sides are only as deep as the garden, so no
  // two lie on each other and flicker.
  for (const float side : {-1.f, 1.f}) {
    flat(it, {-half.x, 0, half.y + side * (half.y + kLit / 2)}, {half.x + kLit, kLit / 2});
    flat(it, {-half.x + side * (half.x + kLit / 2), 0, half.y}, {kLit / 2, half.y});
  }
  map.in("lawn").add("grass", it.finish(), {}, {.shader = "Diffuse", .isOutdoors = true});
  daisies(map);

  Sculptor stones;
  for (int row = 0; row < plan.rows(); ++row)
    for (int column = 0; column < plan.columns(); ++column) {
      if (!isPath(plan.at(column, row))) continue;
      const Vec3 middle = AreaPlan::middle(float(column), float(row));
      // From 0.9 to 1, and fixed for a cell, so that neighbouring stones differ but keep their
      // shade.
      const float tone = 0.95f + 0.05f * std::sin(float(column * 7 + row * 13));
      stones.paint(Color(0.95f, 0.88f, 0.77f, 1) * Color(tone, tone, tone, 1));
      stones.box(middle, {7.5f, 0.12f, 7.5f}, 0.1f, 1);  // below the dark disc under one's feet
    }
  map.add("path", stones.finish(), {}, {.shader = "Diffuse", .isOutdoors = true});
}

// Small ones along the path, between whose stones and the lawn nothing can be put.
void lanterns(HouseMap& map) {
  constexpr int kEvery = 3;
  const AreaPlan& plan = map.plan;
  // Starts at 1, since the cell behind is looked at too. A lantern stands only where the path's
  // rear edge meets something else, in columns 1, 4, 7 and so on.
  for (int row = 1; row < plan.rows(); ++row)
    for (int column = 1; column < plan.columns(); column += kEvery) {
      if (!isPath(plan.at(column, row)) || isPath(plan.at(column, row - 1))) continue;
      const Vec3 at = AreaPlan::middle(float(column), float(row)) - Vec3(0, 0, kCell / 2);
      Sculptor it;
      it.paint(kDark).lathe({{0.6f, 7}, {0.7f, 1.8f}, {1.6f, 1.2f}, {2.2f, 0}}, 8, 1);
      it.ball({0, 11, 0}, {2.6f, 1, 2.6f}, 10);
      it.paint({1, 0.97f, 0.86f, 0.2f}).ball({0, 8.6f, 0}, {1.8f, 2, 1.8f}, 10);
      // Each is added by itself and not as one mesh, so that one can give way without the others.
      map.in("lawn").add("lantern", it.finish(), {at},
                         {.shader = "Diffuse", .givesWay = true, .isOutdoors = true});
      map.addLamp(at + Vec3(0, 9, 0));
      map.block(at);
    }
}

void pond(HouseMap& map, const HouseMap::Group& each) {
  const Vec2 half = each.size / 2.f;
  // A place at the rear edge, with z below 1, is taken for the middle of the group's edge, and
  // half the depth is added to get into the group. Elsewhere the place is its middle already.
  const Vec3 middle = each.place.at + Vec3(0, 0, each.place.at.z < 1 ? half.y : 0);
  Sculptor it;
  it.at(middle);
  const bool isPool = each.size.x > 5 * kCell;
  if (isPool) {
    it.paint({0.55f, 0.85f, 0.92f, 1});
    flat(it, {0, 0.3f, 0}, half - 3.f);
    it.paint(kWhite);
    for (float side : {-1.f, 1.f}) {
      // The rim's outer edge is that of the group, its inner one 5.2 further in. The tiles below
      // cover 5.2 to 8 from the outside and so begin where the rim ends.
      it.box({side * (half.x - 2.6f), 0.8f, 0}, {2.6f, 0.8f, half.y}, 0.6f, 2);
      it.box({0, 0.8f, side * (half.y - 2.6f)}, {half.x, 0.8f, 2.6f}, 0.6f, 2);
    }
    it.paint({0.2f, 0.58f, 0.8f, 1});  // tiles at the edge of the water
    for (const float side : {-1.f, 1.f}) {
      flat(it, {side * (half.x - 6.6f), 1.4f, 0}, {1.4f, half.y - 5.2f});
      flat(it, {0, 1.4f, side * (half.y - 6.6f)}, {half.x - 5.2f, 1.4f});
      it.paint(kStone).limb({{10 + 3.4f * side, 0, -half.y + 9, 0.5f},  // a ladder
                             {10 + 3.4f * side, 7, -half.y + 7, 0.5f},
                             {10 + 3.4f * side, 7, -half.y + 3, 0.5f},
                             {10 + 3.4f * side, 1, -half.y + 2, 0.5f}},
                            1, 5);
      // The ladder's rail has changed the colour, and the second turn of the loop lays tiles
      // first.
      it.paint({0.2f, 0.58f, 0.8f, 1});
    }
    // The profile ends at the point where it began, which closes the ring.
    it.paint(kCoral).lathe({{6, 3}, {7.4f, 3.4f}, {8.6f, 2.6f}, {8, 1.6f}, {6, 2.4f}, {6, 3}}, 20);
  } else {
    for (int i = 0; i < 18; ++i) {
      // The stones follow an ellipse 3 inside the group. Every third is cream, and their heights
      // go through 2, 2.5 and 3.
      const float a = float(i) / 18 * kTurn;
      it.paint(i % 3 ? kStone : kCream)
          .ball({std::sin(a) * (half.x - 3), 0.9f, std::cos(a) * (half.y - 3)},
                {5.4f, 2 + float(i % 3) * 0.5f, 4}, 8);
    }
    for (const Vec2& leaf : {Vec2(-0.3f, 0.2f), Vec2(0.25f, -0.3f), Vec2(0.4f, 0.35f)})
      it.paint(kLeaf)
          .ball({leaf.x * half.x, 1.7f, leaf.y * half.y}, {3.6f, 0.3f, 3.6f}, 12)
          .paint(kCoral)
          .ball({leaf.x * half.x + 0.8f, 2.4f, leaf.y * half.y}, {1.3f, 1, 1.3f}, 8);
  }
  map.in("lawn").add("edge", it.finish(), {}, {.shader = "Diffuse", .isOutdoors = true});
  // The water is an object of its own, as it needs its own shader. It is 4 smaller than the group
  // on each side, so that its edge is under the rim or among the stones.
  map.add(xml(
      R"(<MeshRenderer name="water" mesh="{}"{} scale="{} 1.6 {}"><material shader="Water" texture="Data/water/sea" color="{}"/></MeshRenderer>)",
      isPool ? "box" : "sphere", HouseMap::words({middle + Vec3(0, 0.5f, 0), 0}), each.size.x - 8,
      each.size.y - 8,
      !map.isNight ? "#ffffffe0"
      : isPool     ? "#e0f0ffe8"
                   : "#7090d0d0"));
}

// --- Around it

// In pieces, or too much of it would give way at once.
void fence(HouseMap& map, Vec3 from, Vec3 to) {
  constexpr float kLongest = 40;
  // Cuts 40 off and goes on with the rest: 100 becomes 40, 40 and 20. Both pieces have a post
  // where they meet, so neither has an open end when the other gives way.
  if (glm::distance(from, to) > kLongest) {
    const Vec3 next = from + glm::normalize(to - from) * kLongest;
    fence(map, from, next);
    return fence(map, next, to);
  }
  Sculptor it;
  const Vec3 way = to - from;
  // The number of gaps; there is one post more. A piece of 40 has 5 gaps of 8, one of 39 has 4 of
  // 9.75. At least one, or a very short fence would divide by zero below.
  const int posts = std::max(int(glm::length(way) / 8), 1);
  const bool isAcross = std::abs(way.x) > std::abs(way.z);
  it.paint(kTrim);
  for (int i = 0; i <= posts; ++i) {
    const Vec3 at = from + way * (float(i) / float(posts));
    it.box(at + Vec3(0, 5, 0), isAcross ? Vec3(1.7f, 5, 0.5f) : Vec3(0.5f, 5, 1.7f), 0.5f, 1);
    it.ball(at + Vec3(0, 10, 0), isAcross ? Vec3(1.7f, 1.6f, 0.5f) : Vec3(0.5f, 1.6f, 1.7f), 6);
  }
  // The rail is a box that isn't turned, as long as the way in x and z. So a fence must run along
  // one of the axes; a slanting one would become a broad slab.
  const Vec3 half = glm::abs(way) / 2.f + Vec3(isAcross ? 0 : 0.4f, 0.7f, isAcross ? 0.4f : 0);
  for (float high : {3.f, 7.4f}) it.box(from + way / 2.f + Vec3(0, high, 0), half, 0.3f, 1);
  map.in("lawn").add("fence", it.finish(), {}, {.givesWay = true, .shadows = true, .isOutdoors = true});
}

// Along the back of the garden, of bushes that are clipped to one height.
void hedgeBehind(HouseMap& map, float from, float to) {
  constexpr float kApart = 17;
  // Goes towards smaller x, so "from" must be the larger, and nothing grows if it isn't. A bush is
  // 20 wide and the next one 17 further, so they overlap by 3 and leave no gaps.
  for (float x = from; x > to; x -= kApart) {
    Sculptor it;
    // Taken from the place, not by chance: size, colour and blossoms of a bush are the same each
    // time.
    const float wave = std::sin(x * 1.7f);
    it.paint(Color(0.44f + 0.03f * wave, 0.74f, 0.43f, 1)).block({x, 6, -6}, {10, 8 + 0.7f * wave, 5}, 2, 10);
    for (const float side : {-4.f, 4.f})
      street::blossom(it, {x + side + 2 * wave, 9 + side * wave / 2, -0.6f}, {0, 0.5f, 1}, 2,
                      side * wave > 0 ? kWhite : Color(1, 0.74f, 0.8f, 1));
    map.in("lawn").add("hedge", it.finish(), {},
                       {.shader = "Diffuse", .givesWay = true, .shadows = true, .isOutdoors = true});
  }
}

void gate(HouseMap& map, const HouseMap::Group& way) {
  Sculptor it;
  const float half = way.size.x / 2;
  std::vector<Vec4> arch;
  // Half an ellipse from one post to the other, with its feet at 32 and its top at 44. The posts
  // end at 33, so the feet are inside them.
  for (int i = 0; i <= 14; ++i) {
    const float a = glm::pi<float>() * float(i) / 14;
    arch.emplace_back(std::cos(a) * half, 32 + std::sin(a) * 12, 0, 1.5f);
  }
  it.paint(kWhite);
  for (float side : {-1.f, 1.f}) it.box({side * half, 16, 0}, {1.6f, 17, 1.6f}, 0.6f, 2);
  it.limb(arch, 1, 8);
  it.paint(Color(1));
  for (int i = 0; i < 22; ++i) {  // roses climb it
    // The half step keeps the roses off the very ends of the arch. "lift" moves each a little in
    // or out, so that they don't look like beads on a string.
    const float a = glm::pi<float>() * (float(i) + 0.5f) / 22, lift = std::sin(float(i) * 5.1f);
    it.at({std::cos(a) * (half + lift), 32 + std::sin(a) * (12 + lift), 1.8f + 0.5f * lift},
          {0, 0, float(i) * 50}, Vec3(3.6f))
        .add(*things::roses(i % 3 ? 1 : 3));
  }
  it.at({0, 45, 3.4f}, Vec3(0), Vec3(6.4f)).add(*roundSign(Emblem::Globe, kSun)).at();
  map.in("lawn").addWay(way, "exit", 34, it.finish(),
                        {.givesWay = true, .shadows = true, .isOutdoors = true});
}

void signpost(HouseMap& map, const HouseMap::Group& way) {
  Sculptor it;
  it.paint(kWood).box({0, 10, -1}, {1.1f, 10, 1}, 0.5f, 1).box({0, 21, 0}, {9, 5.6f, 0.8f}, 0.7f, 2);
  it.paint(kCream).box({0, 21, 0.5f}, {8, 4.6f, 0.7f}, 0.6f, 2);
  it.paint(Color(1)).at({0, 21, 1.2f}, Vec3(0), Vec3(5)).add(*relief(Emblem::House)).at();
  it.paint(kLeaf).ball({2, 1, 0}, {4, 2, 3}, 8).paint(kSun).ball({3.4f, 2.8f, 1}, Vec3(1), 7);
  map.block(way.place.at);
  map.in("lawn").addWay(way, "ChangHouse", 22, it.finish(),
                        {.givesWay = true, .shadows = true, .isOutdoors = true});
}

// The house that one comes out of. Its middle stands before the wings, under a gable.
constexpr float kDeep = 46, kHigh = 56, kSteep = 26;  // low: one looks over it
constexpr float kMiddle = 37, kSetBack = 9;           // half its width, and how far behind it the wings are
// The hedges and trees in makeYard leave room by the same number that front builds with, so the
// width must be changed here alone. Any house but 0 is the wide one.
float halfWide(int house) { return house ? 114 : 92; }

// On a slope that goes down towards `side`: each lies over the next one.
void boards(Sculptor& it, float side, float half, float slope, Color color) {
  // This kHigh is the depth of a board and hides the height of the house within the function.
  constexpr float kHigh = 7, kLow = 1.6f, kUp = 2.3f;
  const auto strip = [&](Vec2 from, Vec2 to) {  // heights and ways down
    it.surface(1, 1, [=](float u, float v) {
      const Vec2 at = glm::mix(from, to, v);
      // "side" is in both the way across and the way down, so the face looks up on either slope.
      return Vec3(side * half * (1 - 2 * u), at.x, side * at.y);
    });
  };
  // A board rises from 1.6 at its upper edge to 2.3 at its lower one, and a darker strip drops
  // back to 1.6 where the next begins. The last one is cut at the edge: with the large roof's
  // slope of 17.8, the rows start at -17.8 and the sixth is only 0.6 deep.
  for (float row = -slope; row < slope; row += kHigh) {
    const float end = std::min(row + kHigh, slope);
    it.paint(color);
    strip({kLow, row}, {kUp, end});
    it.paint(color * Color(0.86f, 0.83f, 0.88f, 1));
    strip({kUp, end}, {kLow, end + 0.2f});
  }
}

// The wall between the two slopes at the end of a roof.
void gableWall(Sculptor& it, float half, float rise) {
  it.surface(1, 1, [=](float u, float v) {
    // Starts at 0.02 and not at 0: the two upper corners would fall together in one point, and the
    // surface would have no direction across there.
    const float down = glm::mix(0.02f, 1.f, v);
    return Vec3(glm::mix(half, -half, u) * down, rise * (1 - down), 0);
  });
}

// Above the door, with a round window. Its roof runs across the large one, and a little above it.
void gable(Sculptor& it, float foot, const Colors& colors, bool isNight) {
  constexpr float kHalf = kMiddle + 1, kSteep = 24, kFront = -0.6f, kOver = 9, kBack = kDeep + 4,
                  kThick = 1.5f, kLong = (kOver + kBack) / 2;
  // With 38 to each side and 24 degrees, the ridge is 16.9 above the foot and each slope 41.6
  // long. Both names of the steepness exist here; this is the gable's own, not the 26 of the large
  // roof.
  const float rise = kHalf * std::tan(glm::radians(kSteep)), slope = kHalf / std::cos(glm::radians(kSteep));
  for (const auto& [yaw, end] : {std::pair(0.f, kFront), {180.f, -kDeep - 1}})
    gableWall(it.at({0, foot, end}, {0, yaw, 0}).paint(colors.middle), kHalf, rise);
  for (const float side : {-1.f, 1.f}) {
    // Turned to the side first, so the box has the ridge along its x and the slope along its z.
    // Its middle is halfway out and halfway up, and 2 more at each end let the two halves cross at
    // the ridge.
    it.at({side * kHalf / 2, foot + rise / 2, (kOver - kBack) / 2}, {kSteep, side * 90, 0});
    it.paint(colors.roof).box({0, 0.1f, 0}, {kLong, kThick, slope / 2 + 2}, 1, 1);
    // The white edge is rolled about z instead, so here the slope is along the box's x.
    it.at({side * kHalf / 2, foot + rise / 2, 0}, {0, 0, side * -kSteep});
    it.paint(kWhite).box({0, 0.6f, kOver}, {slope / 2 + 2.4f, 2.2f, 0.9f}, 0.6f, 1);
  }
  const float middle = foot + rise * 0.4f;
  it.at().paint(kWhite).ball({0, middle, kFront}, {5.4f, 5.4f, 1.4f}, 20);
  it.paint(isNight ? kLitGlass : kGlass).ball({0, middle, kFront + 0.9f}, {4.2f, 4.2f, 1}, 20);
  it.paint(kWhite)
      .box({0, middle, kFront + 1.7f}, {0.4f, 4.2f, 0.4f}, 0.2f, 1)
      .box({0, middle, kFront + 1.7f}, {4.2f, 0.4f, 0.4f}, 0.2f, 1);
}

// Roses that climb beside a door, up to its roof.
void roses(Sculptor& it, float x) {
  constexpr int kCount = 13;
  it.paint(Color(1));
  for (int i = 0; i < kCount; ++i) {
    // "up" stops at 12/13, so the roses end at about 41.8. On the way they get smaller, from 5.6
    // to 4.3, and sway less.
    const float up = float(i) / kCount, sway = std::sin(float(i) * 2.1f);
    it.at({x + sway * (3 - 1.4f * up), 3 + 42 * up, 1.6f + 0.5f * float(i % 2)}, {0, 0, float(i) * 50},
          Vec3(5.6f - 1.4f * up))
        .add(*things::roses(i % 2 ? 3 : 1));
  }
  it.at();
}

// Of boards, each of which lies over the next lower one; above `high` they go up into a gable. At night they
// are in small pieces, which take the light of the lamps beside them.
void clad(Sculptor& it, float half, float high, Color wall, bool isNight, float rise = 0) {
  constexpr float kBoard = kHigh / 11;
  const auto strip = [&](Vec2 from, Vec2 to) {  // heights and how far out
    // Light is reckoned at the corners of a surface, so one long board would miss a lamp near its
    // middle. At night "half" must be at least 5, or there would be no pieces at all.
    it.surface(isNight ? int(half / 5) : 1, 1, [=](float u, float v) {
      const Vec2 at = glm::mix(from, to, v);
      // Divides by "rise" only above "high". Without a gable the boards are cut at "high", so a
      // rise of 0 never gets here. At the very top the width comes to 0.
      const float narrow = at.x > high ? 1 - (at.x - high) / rise : 1;
      return Vec3(half * narrow * (1 - 2 * u), at.x, at.y - 0.9f);
    });
  };
  constexpr float kEdge = 0.5f;
  // Eleven boards of 56 / 11 fill the wall, but their sum may end a trace below 56. Without kEdge
  // that would start a twelfth, whose lower lip would be above its upper edge.
  for (float foot = 0; foot < high + rise - kEdge; foot += kBoard) {
    it.paint(wall);
    strip({std::min(foot + kBoard, high + rise), 0.1f}, {foot + kEdge, 0.5f});
    it.paint(wall * Color(0.84f, 0.85f, 0.88f, 1));
    strip({foot + kEdge, 0.5f}, {foot, 0.1f});
  }
}

// On a side of a part of the house, so far from its middle: 0 is the front, 2 the back.
Sculptor& on(Sculptor& it, Vec3 front, float half, int side, float along = 0) {
  // The middle of a part is 24 behind its front, and the way out is 24 for front and back, but
  // half the width and 1 more at the sides. So side 0 is the given place itself. "along" turns
  // with the side. The placement stays set for whoever draws next.
  const float yaw = 90 * float(side), out = 1 + (side % 2 ? half : kDeep / 2);
  return it.at(front - Vec3(0, 0, 1 + kDeep / 2) + fromEuler({0, yaw, 0}) * Vec3(along, 0, out), {0, yaw, 0});
}

// A part of the house, with the middle of its front at that place. Its gables are at the sides.
void block(Sculptor& it, Vec3 front, float half, Color wall, bool isNight, float rise = 0) {
  it.at(front).paint(wall).box({0, kHigh / 2, -kDeep / 2 - 1}, {half, kHigh / 2, kDeep / 2}, 1.2f, 2);
  it.paint(kStone).box({0, 1.6f, -kDeep / 2 - 0.8f}, {half + 0.8f, 2.4f, kDeep / 2 + 0.6f}, 0.6f, 1);
  it.paint(kWhite);
  for (const float x : {-half, half})
    for (const float z : {-1.4f, -kDeep - 0.6f}) it.box({x, kHigh / 2, z}, {1.6f, kHigh / 2, 1.6f}, 0.5f, 1);
  // The boards end 1 before the corners, where the white posts cover their ends. Only sides 1 and
  // 3 get the rise, as the ridge runs from one to the other.
  for (int side = 0; side < 4; ++side)
    clad(on(it, front, half, side), (side % 2 ? kDeep / 2 : half) - 1, kHigh, wall, isNight,
         side % 2 ? rise : 0);
  it.at();
}

// A wide window that stands out from the wall, under a roof of its own.
MeshPtr bay(const Colors& colors, bool isNight) {
  // The heights here are the window's own. It is built about its own foot, and front puts it in
  // place.
  constexpr float kHalf = 21, kHigh = 27, kOut = 7, kPane = 6;
  Sculptor it;
  it.paint(colors.middle).box({0, 8, 3}, {kHalf - 0.6f, 8, kOut - 3.4f}, 0.8f, 1);
  it.paint(kTrim).box({0, kHigh, 3}, {kHalf, 12, kOut - 3}, 0.8f, 1);
  // Panes are 12 wide and 13.4 apart, which leaves 1.4 of the frame between them.
  for (const float x : {-2 * kPane - 1.4f, 0.f, 2 * kPane + 1.4f}) {
    glass(it, {x, kHigh, kOut}, {kPane, 10}, isNight);
    it.paint(kTrim).box({x, kHigh + 3, kOut + 1.4f}, {kPane, 0.5f, 0.4f}, 0.2f, 1);
  }
  it.paint(kWood).box({0, kHigh - 13, kOut + 1.4f}, {kHalf + 1, 1.5f, 2}, 0.5f, 1);
  const Color petals[]{kSun, kCoral, kWhite};
  for (int i = -7; i <= 7; ++i)
    it.paint(kLeaf)
        .ball({2.7f * float(i), kHigh - 11, kOut + 1.4f}, {1.8f, 1.2f, 1.5f}, 7)
        .paint(petals[(i + 9) % 3])
        .ball({2.7f * float(i), kHigh - 9.8f, kOut + 2}, Vec3(1.2f), 7);
  it.paint(colors.roof).at({0, kHigh + 14.4f, 3}, {24, 0, 0});
  return it.box(Vec3(0), {kHalf + 3, 1.2f, 7.4f}, 0.9f, 1).finish();
}

void chimney(Sculptor& it, Vec3 foot) {
  constexpr float kHalf = 4.4f, kRow = 2.3f, kJoint = 0.22f;
  const Color mortar{0.94f, 0.86f, 0.78f, 1}, brick{0.86f, 0.56f, 0.47f, 1};
  it.paint(mortar).at(foot).box({0, 4.5f, 0}, {kHalf, 6.5f, kHalf}, 0.2f, 1);  // not out below the eaves
  // The rear stays plain mortar; bricks are on the other three sides.
  for (const float yaw : {-90.f, 0.f, 90.f}) {
    it.at(foot, {0, yaw, 0});
    for (int row = 0; row < 5; ++row) {
      // In shares of half the width. Odd rows have two whole bricks, even ones a whole between two
      // halves, so that no joint is above another.
      const std::vector<float> ends =
          row % 2 ? std::vector{-1.f, 0.f, 1.f} : std::vector{-1.f, -0.5f, 0.5f, 1.f};
      for (size_t i = 1; i < ends.size(); ++i) {
        const float from = ends[i - 1] * kHalf + kJoint, to = ends[i] * kHalf - kJoint,
                    top = 10.6f - kRow * float(row);
        const float shade = 1 - 0.06f * float((row + int(i)) % 3);
        it.paint(brick * Color(shade, shade, shade, 1)).surface(1, 1, [=](float u, float v) {
          return Vec3(glm::mix(to, from, u), top - (kRow - 2 * kJoint) * v, kHalf + 0.1f);
        });
      }
    }
  }
  it.at(foot).paint(kWhite).box({0, 11.4f, 0}, {kHalf + 1, 0.9f, kHalf + 1}, 0.5f, 1);
  it.paint(kCoral).lathe({{1.6f, 15}, {2, 14.6f}, {1.7f, 12}}, 10).at();  // a pot
}

// Builds the house about its own origin, the middle of the door's wall, and gives it to the map at
// the place of the way. Lamps go straight to the map, so that place has to be added to each of
// them by hand.
void front(HouseMap& map, const HouseMap::Group& way, int house) {
  const Colors& colors = kHouses[house];
  const float half = halfWide(house);
  Sculptor it;
  const Vec3 wings{0, 0, -kSetBack};
  // "reach" goes from the ridge out to the eaves, 9 beyond the wall: 32. At 26 degrees the ridge
  // is then 15.6 above the eaves.
  const float steep = std::tan(glm::radians(kSteep)), reach = kDeep / 2 + 9, rise = steep * reach;
  block(it, {}, kMiddle, colors.middle, map.isNight);
  block(it, wings, half, colors.wall, map.isNight, steep * kDeep / 2 + 2);
  for (float side : {-1.f, 1.f}) {
    // Half a roof is set by its middle, halfway out and halfway up. The 3 less brings the eaves to
    // 53, and at the wall, 9 further in, the roof is at 57.4, just clear of its top at 56.
    it.paint(colors.roof)
        .at({0, kHigh + rise / 2 - 3, -kSetBack - kDeep / 2 + side * reach / 2}, {side * kSteep, 0, 0});
    const float slope = reach / std::cos(glm::radians(kSteep)) / 2;
    it.box(Vec3(0), {half + 8, 1.6f, slope + 0.6f}, 1, 2);
    boards(it, side, half + 7.6f, slope, colors.roof);
    // The windows are for the front slope only. They use the roof's placement, which is still set,
    // so they lie in the slope without angles of their own.
    if (side < 0) continue;
    for (const float x : {-0.76f * half, 0.76f * half}) {  // the rooms below it have windows too
      it.paint(kWhite).box({x, 2, slope * 0.1f}, {9, 1, 7.6f}, 0.6f, 1);
      it.paint(map.isNight ? kLitGlass : kGlass * Color(0.72f, 0.74f, 0.8f, 1))
          .box({x, 2.4f, slope * 0.1f}, {7.4f, 1, 6}, 0.3f, 1);
      it.paint(kWhite).box({x, 2.8f, slope * 0.1f}, {0.5f, 1, 6.4f}, 0.3f, 1);
    }
  }
  for (const int side : {1, 3}) {
    gardenWindow(on(it, wings, half, side), {7.6f, 10.5f}, 27, colors.roof, map.isNight);
    // Side 1 is at the right and 3 at the left, so 2 - side is 1 or -1.
    map.addLamp(way.place.at + Vec3(float(2 - side) * (half + 16), 20, wings.z - kDeep / 2));
  }
  for (const float x : {-0.74f, -0.26f, 0.26f, 0.74f})
    gardenWindow(on(it, wings, half, 2, x * half), {7.6f, 10.5f}, 27, colors.roof, map.isNight);
  gable(it.at(), kHigh - 1, colors, map.isNight);
  for (const float side : {-19.f, 19.f}) roses(it, side);
  constexpr float kUpTheRoof = 13;  // no higher, or it looks out over the goods that lie before it
  // The front eaves are at z 0 and height 53. Going in by 13 gives z -13 and 59.3, which is on the
  // roof; the two terms must change together.
  chimney(it, {half * -0.52f, kHigh - 3 + kUpTheRoof * std::tan(glm::radians(kSteep)),
               9 - kSetBack - kUpTheRoof});

  const float wing = (kMiddle + half) / 2;  // its middle; one has a bay, the other as many windows as fit
  it.paint(Color(1)).at({wing, 0, -kSetBack}).add(*bay(colors, map.isNight));
  std::vector<float> windows{-wing};
  if (house) windows = {-wing - 18.8f, -wing + 18.8f};
  for (const float x : windows)
    gardenWindow(it.at({x, 0, -kSetBack}), {7.6f, 10.5f}, 27, colors.roof, map.isNight);
  // Added after the windows are drawn, so that the bay gets its lamp but no plain window in the
  // same place.
  windows.push_back(wing);
  for (const float x : windows) map.addLamp(way.place.at + Vec3(x, 20, 16));  // what falls out of them
  for (const float x : {-wing - 16, -wing + 16, wing - 16, wing + 16}) {
    it.at({x, 0, -kSetBack}).paint(kLeaf).ball({0, 3, 7}, {12, 4, 4}, 9);
    for (float at = -8; at <= 8; at += 4) it.paint(kCoral).ball({at, 6.4f, 8}, Vec3(1.3f), 7);
  }
  it.at();
  // The door is kept apart since it is what leads inside, while the rest of the house is not to be
  // tapped. The glass of the lamps is apart as well, for it has another shader and throws no
  // shadow.
  Sculptor door, lights;
  glassDoor(door, colors.door, map.isNight ? kLitGlass : kGlass);
  door.paint(colors.roof).at({0, kDoorHigh + 6.4f, 7}, {20, 0, 0}).box(Vec3(0), {17, 1, 8}, 0.8f, 2).at();
  door.paint(kWood).box({0, kDoorHigh + 10.4f, 13}, {21, 4.8f, 0.8f}, 0.7f, 2);  // the owner's name
  door.paint(map.isNight ? kLitGlass : kTrim).box({0, kDoorHigh + 10.4f, 13.5f}, {20, 3.9f, 0.7f}, 0.6f, 2);
  for (float side : {-1.f, 1.f})
    door.paint(kWhite).limb({{side * 14, kDoorHigh + 2, 1, 0.8f}, {side * 14, kDoorHigh + 7, 11, 0.8f}}, 1,
                            6);
  for (float side : {-1.f, 1.f}) {  // lamps beside the door
    const Vec3 lamp{side * 28, 46, 4};
    it.paint(kDark)
        .box(lamp - Vec3(0, 4.6f, 2), {1, 0.8f, 2.6f}, 0.5f, 1)
        .ball(lamp - Vec3(0, 4.6f, 0), {1.9f, 0.8f, 1.9f}, 8)
        .ball(lamp + Vec3(0, 2.8f, 0), {3.8f, 1.2f, 3.8f}, 10);
    for (const Vec2 out : {Vec2(-1, 0), Vec2(0, 1), Vec2(1, 0)})  // bars hold the glass
      it.limb({Vec4(lamp + Vec3(3.2f * out.x, 2.6f, 3.2f * out.y), 0.35f),
               Vec4(lamp + Vec3(3.1f * out.x, -1.6f, 3.1f * out.y), 0.35f),
               Vec4(lamp + Vec3(1.5f * out.x, -4.4f, 1.5f * out.y), 0.35f)},
              1, 5);
    lights.paint({1, 0.97f, 0.86f, 0.2f}).ball(lamp - Vec3(0, 0.8f, 0), {2.8f, 3.4f, 2.8f}, 10);
  }
  for (float side : {-1.f, 1.f}) map.addLamp(way.place.at + Vec3(side * 28, 40, 12));
  const HouseMap::Look solid{.shadows = true, .isOutdoors = true};
  std::string all = "<AutoHideHouse/>";  // it gives way as a whole
  // All of this is handed to addWay with the door, so house, lights and name are parts of one
  // object and vanish together.
  all += map.seen("house", it.finish(), way.place, solid, HouseMap::kNotTapped);
  all += map.seen("doorLights", lights.finish(), way.place, {.shader = "Diffuse", .isOutdoors = true},
                  HouseMap::kNotTapped);
  // The board's front is at 14.2, so the name at 14.6 stands free of it.
  all += xml(
      R"(<Object name="nameOwner"{}><WorldText size="5.4" longest="37" bold="true" color="#7a4a3a"/><UpdateNameOwner/></Object>)",
      HouseMap::words({{0, kDoorHigh + 10.4f, 14.6f}, 180}));
  map.addWay(way, "MapHouse1", 30, door.finish(), solid, all);
}

}  // namespace

// The garden is closed on three sides by fences and at the rear by the house and hedges. The left
// fence is made only with the gate, a group 'x', and the hedges only with the house, a group 'b',
// so a plan needs both.
void makeYard(HouseMap& map, int house) {
  constexpr float kArrival = 34;  // before the door, so that one sees all of the house
  if (map.isNight) map.addNightAir();
  lanterns(map);
  lawn(map);
  const float wide = float(map.plan.columns()) * kCell, deep = float(map.plan.rows()) * kCell;
  fence(map, {2, 0, 0}, {2, 0, deep + 2});
  fence(map, {2, 0, deep + 2}, {-wide - 2, 0, deep + 2});
  for (const HouseMap::Group& each : map.groups("bxhP")) {
    if (each.letter == 'b') {
      front(map, each, house);
      const Vec3 home = each.place.at + Vec3(8, 0, kArrival);
      map.in().add(xml(R"(<Object name="posJoin"{}/>)", HouseMap::words({home, 0})));
      const float door = each.place.at.x, half = halfWide(house) + 16;
      // Two hedges, right and left of the house, each named from its larger x to its smaller. They
      // stop 18 inside the margin: for the narrow house that is 90 from the door, where the wall
      // is at 92. If the house reaches the end of the garden, that hedge is empty.
      for (const auto& [from, to] : {std::pair(-8.f, door + half - 18), {door - half + 18, 4 - wide}})
        hedgeBehind(map, from, to);
      plantAround(map, {door - half, -kDeep - 40}, {door + half, 0});
    }
    if (each.letter == 'h') signpost(map, each);
    if (each.letter == 'P') pond(map, each);
    if (each.letter != 'x') continue;
    gate(map, each);
    // The gate is in the left fence, so its width lies along z. The fence stops at half of it on
    // either side of the middle, where the gate has its posts.
    const float middle = each.place.at.z, half = each.size.x / 2;
    fence(map, {-wide - 2, 0, 0}, {-wide - 2, 0, middle - half});
    fence(map, {-wide - 2, 0, middle + half}, {-wide - 2, 0, deep + 2});
  }
}

}  // namespace content
