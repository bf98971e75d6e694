/*
 * Shapes the halls, stands and small things of an evening square, each in a Sculptor of its own
 * that is filled step by step and finished into a mesh. Paint and transform stay in force until
 * the next call changes them, so helpers may draw in the colour their caller has set, and a
 * transform has to be cleared before parts that don't belong to it. Halls have their front at z =
 * 0, look along +z and lie behind it. A hall hands the same Room to the helpers for its walls,
 * inside and frame, which is why these fit together. Flat parts sit a few tenths before what they
 * cover, so that the two don't flicker.
 */
#include "content/places/squareThings.h"

#include <array>

#include "content/cars/Car.h"
#include "content/home/Furniture.h"
#include "content/places/details.h"
#include "content/places/streetThings.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content::square {

// Flat, and looking along +z.
void panel(Sculptor& it, Vec3 middle, Vec2 half) {
  // x and y both fall as u and v grow: the direction of u crossed with that of v gives +z, the
  // side it looks to. Turning one of them around would turn the face away.
  it.surface(1, 1, [=](float u, float v) { return middle + Vec3(half * (1.f - 2.f * Vec2(u, v)), 0); });
}

namespace {

// In the shade of a frame above it.
void shadedPanel(Sculptor& it, Vec3 middle, Vec2 half) {
  const size_t first = it.size();
  // Four strips, because the tint is set at their corners. With a single one the shade would fade
  // over the whole height instead of staying near the top.
  it.surface(1, 4, [=](float u, float v) { return middle + Vec3(half * (1.f - 2.f * Vec2(u, v)), 0); });
  // 0.72 at the upper edge, about 0.94 half way up from the middle, and the plain colour from the
  // middle down.
  it.tint(first, [=](Vec3 p) { return 1 - 0.28f * glm::smoothstep(0.3f, 1.f, (p.y - middle.y) / half.y); });
}

void checkers(Sculptor& it, Vec3 corner, int columns, int rows, float size, Color light = kWhite) {
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      it.paint((row + column) % 2 ? kDark : light);
      // The corner is the one with the smallest x and y, and each field's middle lies half a field
      // further on.
      panel(it, corner + size * Vec3(float(column) + 0.5f, float(row) + 0.5f, 0), Vec2(size / 2));
    }
}

}  // namespace

MeshPtr flowerCart() {
  Sculptor it;
  it.paint(kWood).box({0, 11, 0}, {19, 4, 9}, 1);
  for (const float x : {-12.f, 12.f})
    it.paint(kDarkWood)
        .ball({x, 5.4f, 9.6f}, {5.6f, 5.6f, 1}, 12)
        .paint(kSun)
        .ball({x, 5.4f, 10.4f}, Vec3(1.6f), 6);
  for (const float x : {-18.f, 18.f}) it.paint(kWhite).limb({{x, 12, -7, 0.8f}, {x, 42, -7, 0.8f}}, 1, 6);
  // Each stripe of the roof is tilted around its own middle. They are 6 wide and 6 apart, so they
  // close into one sheet from -21 to 21.
  for (int i = 0; i < 7; ++i)
    it.paint(i % 2 ? kWhite : kCoral)
        .at({-18 + 6 * float(i), 42, 1}, {18, 0, 0})
        .box(Vec3(0), {3, 0.7f, 12}, 0.6f, 1);
  // Without this the flowers and lamps would be tilted and moved like the last stripe.
  it.at();
  const Color blossoms[]{kCoral, kSun, kLilac, kWhite};
  for (int i = 0; i < 18; ++i) {
    // Three rows of six, from -15.5 to 15.5 across and at -5, 0 and 5 in depth, which fits on the
    // cart of 19 by 9 to each side.
    const float x = -15.5f + 6.2f * float(i % 6), z = -5 + 5 * float(i / 6);
    it.paint(kLeaf).ball({x, 16, z}, {3.4f, 3, 2.8f}, 6);
    // The row counts too: blossom 0 is coral, and blossom 6 in the next row gets 7 % 4 = 3, white.
    // The sine lifts or lowers each by up to 1.
    it.paint(blossoms[(i + i / 6) % 4])
        .ball({x, 19.6f + std::sin(float(i) * 2), z + 1}, {2.6f, 2.2f, 2.6f}, 7);
  }
  // They hang under the roof's front edge, which the tilt brings down to about y = 38.3 at z =
  // 12.4.
  for (int i = 0; i < 5; ++i) it.paint(shining(kGlow)).ball({-16 + 8 * float(i), 36.5f, 12}, Vec3(1.5f), 6);
  return it.finish();
}

namespace {

// A ball of mirrors.
void mirrors(Sculptor& it, Vec3 middle, float radius) {
  // 112 mirrors, each one flat field, so the ball has facets. In the first and last row one side
  // shrinks to a point at the pole.
  constexpr int kAround = 14, kRows = 8;
  const Color colors[]{kWhite, kSky, kLilac, kWhite, kMint};
  for (int row = 0; row < kRows; ++row)
    for (int i = 0; i < kAround; ++i)
      it.paint(shining(colors[(i * 2 + row * 3) % 5])).surface(1, 1, [&](float u, float v) {
        // The angle runs backwards in u, which makes the mirrors face outwards.
        const float a = (float(i) + 1 - u) / kAround * 6.2832f, b = (float(row) + v) / kRows * 3.1416f;
        return middle + radius * Vec3(std::sin(b) * std::sin(a), std::cos(b), std::sin(b) * std::cos(a));
      });
}

// A house whose front lies at z = 0 and looks along +z, as all here do, with a room that one looks into:
// between two places, so high and so deep.
struct Room {
  // deep counts as positive although the room runs towards -z. Its back is therefore at -deep.
  float from, to, high, deep;
};
// Draws walls in the paint the caller has set and leaves dark paint behind, so set a colour before
// going on. The room has to lie within the width and be less deep than the house, since the space
// around it is filled with four blocks.
void houseWith(Sculptor& it, Vec3 size, Room room) {
  const auto block = [&](Vec3 from, Vec3 to) { it.box((from + to) / 2.f, (to - from) / 2.f, 1, 1); };
  const float half = size.x / 2;
  block({-half, 0, -size.z}, {room.from, size.y, 0});
  block({room.to, 0, -size.z}, {half, size.y, 0});
  // Above the opening. It reaches 2 into the blocks at its sides, where their rounded edges would
  // leave gaps, and stays 0.4 behind their front and below their top, so that no two faces
  // coincide.
  block({room.from - 2, room.high, -size.z}, {room.to + 2, size.y - 0.4f, -0.4f});
  // Behind the room, and 2 higher than it, so that it joins the block above. With a house 64 deep
  // and a room of 36 it is 28 thick.
  block({room.from - 2, 0, -size.z}, {room.to + 2, room.high + 2, -room.deep});
  it.paint(kDark);
  block({room.from - 2, -2, -room.deep}, {room.to + 2, 0.6f, 0});
}

void frameOf(Sculptor& it, Room room) {
  const float middle = (room.from + room.to) / 2, half = (room.to - room.from) / 2;
  // The posts stand 0.6 outside the opening and are 1.6 to each side, so they cover its edge by 1.
  // The beam's 2.2 is the sum of both and ends flush with them.
  for (const float side : {-1.f, 1.f})
    it.box({middle + side * (half + 0.6f), room.high / 2, 0}, {1.6f, room.high / 2, 1.8f}, 0.6f, 1);
  it.box({middle, room.high + 0.8f, 0}, {half + 2.2f, 1.6f, 1.8f}, 0.6f, 1);
}

// Dark, so that its lights count: frames of them one behind the other, a floor that shines, and a stage with
// loudspeakers at the end.
void party(Sculptor& it, Room room) {
  // The back wall is 0.6 before the block that houseWith puts there, or it would be hidden in it.
  // Taking half from room.to alone demands a room whose middle is at x = 0.
  const float back = 0.6f - room.deep, half = room.to;
  constexpr float kFloor = 2.2f;  // as high as the steps before it
  const Color dark{0.25f, 0.18f, 0.42f, 1};
  it.paint(details::glowing(dark * Color(1.25f)));
  panel(it, {0, room.high / 2, back}, {half, room.high / 2});
  it.paint(details::glowing(dark));
  // back is negative, so -back / 2 is half the depth of the room.
  it.box({0, kFloor / 2, back / 2}, {half, kFloor / 2, -back / 2}, 0.2f, 1);
  it.box({0, room.high, back / 2}, {half, 0.4f, -back / 2}, 0.2f, 1);
  for (const float side : {-1.f, 1.f})
    it.box({side * half, room.high / 2, back / 2}, {0.4f, room.high / 2, -back / 2}, 0.2f, 1);
  const Color lights[]{{1, 0.56f, 0.76f, 1}, {1, 0.82f, 0.46f, 1}, {0.5f, 0.86f, 0.95f, 1}};
  for (int i = 0; i < 3; ++i) {
    // Each frame is 10 further in, 2.4 narrower at each side and 2 lower than the last, so none
    // hides the next one and the room seems deeper than it is. At a half of 19 they are 17.6, 15.2
    // and 12.8 out.
    const float z = -7 - 10 * float(i), out = half - 1.4f - 2.4f * float(i),
                top = room.high - 1.6f - 2 * float(i);
    it.paint(shining(lights[i]));
    for (const float side : {-1.f, 1.f}) it.box({side * out, top / 2, z}, {0.6f, top / 2, 0.6f}, 0.3f, 1);
    it.box({0, top, z}, {out, 0.6f, 0.6f}, 0.3f, 1);
  }
  constexpr float kTile = 6;
  for (int row = 0; row < 5; ++row)
    for (int i = 0; i < 6; ++i) {
      // Six tiles are centred on the axis, from -15 to 15, and five rows go from -4 to -28. The
      // 0.6 taken off below leaves joints between them.
      const float x = kTile * (float(i) - 2.5f), z = -4 - kTile * float(row);
      it.paint((i + row) % 2 ? shining(lights[(i + 2 * row) % 3])
                             : details::glowing({0.42f, 0.32f, 0.66f, 1}));
      it.surface(1, 1, [=](float u, float v) {
        return Vec3(x + (kTile - 0.6f) * (0.5f - u), kFloor + 0.2f, z + (kTile - 0.6f) * (v - 0.5f));
      });
    }
  mirrors(it, {0, 19, back + 6}, 4);
  for (const float side : {-1.f, 1.f}) {
    // On the floor and close to the back wall. The cones sit at 2.3 in a box 2.4 deep to each side
    // and bulge out of it by 0.4.
    const Vec3 foot{side * 9.6f, kFloor, back + 2.6f};
    it.paint(kDark).box(foot + Vec3(0, 7, 0), {3.4f, 7, 2.4f}, 0.6f, 1);
    for (const float high : {4.f, 10.f})
      it.paint(shining(lights[0])).ball(foot + Vec3(0, high, 2.3f), {2.6f, 2.6f, 0.5f}, 10);
  }
}

// Thick, with a slope all around: light from above lies on the upper one, and the lower one has shade.
void lampGlass(Sculptor& it, Vec3 middle, Color color) {
  constexpr Vec2 kFoot{2.7f, 3.2f}, kTop{1.9f, 2.3f};
  constexpr float kThick = 1.2f;
  // Ordered around the rectangle, so that side n lies between corners n and n + 1: side 0 above, 1
  // at +x, 2 below. kLight has to keep the same order.
  constexpr Vec2 kCorners[]{{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
  constexpr float kLight[]{1.25f, 0.94f, 0.76f, 0.94f};  // above, right, below, left
  // The remainder lets the last side end at corner 4, which is corner 0 again.
  const auto at = [&](int corner, bool isTop) {
    return middle + Vec3(kCorners[corner % 4] * (isTop ? kTop : kFoot), isTop ? kThick : 0);
  };
  for (int side = 0; side < 4; ++side)
    it.paint(color * Color(Vec3(kLight[side]), 1)).surface(1, 1, [&](float u, float v) {
      // u goes along the side and v up the slope, from the foot to the smaller top. Running from
      // the later corner to the earlier one makes the slope face outwards.
      return glm::mix(glm::mix(at(side + 1, false), at(side, false), u),
                      glm::mix(at(side + 1, true), at(side, true), u), v);
    });
  panel(it.paint(color), middle + Vec3(0, 0, kThick), kTop);
}

// How loud it is inside: columns of lamps in a frame.
void loudness(Sculptor& it, float middle, const std::array<int, 5>& high, Color wall) {
  // high says for each column how many of its five lamps are lit, counted from below: 0 leaves it
  // dark and 5 lights it up to coral.
  constexpr float kHigh = 28.6f;
  const Color levels[]{{0.3f, 0.8f, 0.66f, 1}, {0.56f, 0.85f, 0.5f, 1}, kSun, {1, 0.68f, 0.42f, 1}, kCoral};
  shadedPanel(it.paint({0.3f, 0.23f, 0.52f, 1}), {middle, kHigh, 0.2f}, {16, 19});
  it.paint(wall * Color(1.25f));
  // Each round adds an upright and a crossbar, so two rounds close the frame.
  for (const float side : {-1.f, 1.f}) {
    it.box({middle + side * 16.4f, kHigh, 0.8f}, {1.3f, 20.6f, 2.4f}, 0.8f, 1);
    it.box({middle, kHigh + side * 19.4f, 0.8f}, {16.4f, 1.3f, 2.4f}, 0.8f, 1);
  }
  for (int column = 0; column < 5; ++column)
    for (int i = 0; i < 5; ++i) {
      const bool isLit = i < high[size_t(column)];
      // The outermost lamps reach 12.2 + 2.7 = 14.9 to the side and 14.4 + 3.2 = 17.6 up, and the
      // frame begins at 15.1 and 18.1. A wider spacing would push them into it.
      lampGlass(it, {middle + 6.1f * float(column - 2), kHigh + 7.2f * float(i - 2), 0.4f},
                isLit ? shining(levels[i]) : Color(0.42f, 0.34f, 0.66f, 1));
    }
}

void star(Sculptor& it, Vec3 middle, float radius) {
  it.paint(shining(kGlow)).surface(10, 1, [=](float u, float v) {
    // Even corners are at the full radius and odd ones at half of it, which gives five points.
    // Adding 0.5 rounds: u * 10 may come out as 2.9999 and would count as 2 without it. The last
    // corner is 10, even like the first, so the star closes.
    const float a = u * kTurn, far = v * radius * (int(u * 10 + 0.5f) % 2 ? 0.5f : 1.f);
    return middle + far * Vec3(std::sin(a), std::cos(a), 0);
  });
}

// Rays of light on a roof, with an edge of gold.
void fan(Sculptor& it, Vec3 foot, Vec2 radii) {
  constexpr int kRays = 9;
  const Color rays[]{{1, 0.5f, 0.66f, 1}, {1, 0.74f, 0.42f, 1}, {0.56f, 0.84f, 0.86f, 1}};
  const auto at = [&](float way, float far) {
    // 0 to 1 becomes a quarter turn to each side of straight up, so the fan is half an ellipse
    // with 0.5 at its top. far goes from the foot at 0 to the edge at 1.
    const float a = (way - 0.5f) * glm::pi<float>();
    return foot + far * Vec3(-radii.x * std::sin(a), radii.y * std::cos(a), 0);
  };
  for (int ray = 0; ray < kRays; ++ray)
    it.paint(shining(rays[ray % 3])).surface(3, 1, [&](float u, float v) {
      return at((float(ray) + 1 - u) / kRays, v);
    });
  // Two steps to each ray, 19 points in all, so that the gold bends at every border between rays
  // and once amid each.
  std::vector<Vec4> edge;
  for (int i = 0; i <= 2 * kRays; ++i) edge.emplace_back(at(float(i) / (2 * kRays), 1), 1.f);
  it.paint(kSun).limb(edge, 1, 6);
}

}  // namespace

MeshPtr danceHall() {
  // Has to stay even around 0, for party measures from its right end only. Both the steps and the
  // canopy are made for this width.
  constexpr Room kRoom{-19, 19, 29, 36};
  Sculptor it;
  const Color wall{0.5f, 0.4f, 0.82f, 1};
  it.paint(wall);
  houseWith(it, {116, 58, 64}, kRoom);
  party(it, kRoom);
  frameOf(it.paint(kSun), kRoom);
  // Tilted by 9 degrees around its middle; the posts below end inside it.
  it.paint(wall * Color(1.25f))
      .at({0, 32.6f, 4}, {9, 0, 0})
      .box(Vec3(0), {24, 1.4f, 7}, 0.9f, 1)
      .at();  // a canopy
  for (int i = 0; i < 9; ++i)
    it.paint(shining(kGlow)).ball({-22 + 5.5f * float(i), 31.4f, 11.4f}, Vec3(1), 6);
  for (const float side : {-1.f, 1.f})
    it.paint(kSun).limb({{side * 22.4f, 0, 7, 1.5f}, {side * 22.4f, 32, 7, 1.5f}}, 1, 10);
  // The upper step ends at 1.3 + 0.9 = 2.2, the height of the floor in party, so one walks in
  // without an edge. It lies 1.6 further back than the lower one.
  for (const int step : {0, 1})  // up to the door
    it.paint(step ? Color(1, 0.93f, 0.9f, 1) : Color(0.9f, 0.78f, 0.92f, 1))
        .box({0, 0.5f + 0.8f * float(step), 3.4f - 1.6f * float(step)}, {20.6f, 0.5f + 0.4f * float(step), 4},
             0.3f, 1);
  // The roof ends with the wall: the shadow of a narrow edge would be torn. So it is painted.
  for (const auto& [high, shade] : {std::pair(54.6f, 0.9f), {56.6f, 0.8f}}) {
    it.paint(wall * Color(Vec3(shade), 1));
    panel(it, {0, high, 0.2f}, {57, 1});
  }
  it.paint(kSun).box({0, 60.6f, -33}, {62, 2.6f, 33.6f}, 2);
  for (int i = 0; i < 21; ++i)
    it.paint(shining(i % 2 ? kGlow : kWhite)).ball({-60 + 6 * float(i), 60.6f, 0.8f}, {1.6f, 1.6f, 1}, 7);
  shadedPanel(it.paint({0.88f, 0.53f, 0.83f, 1}), {0, 43.2f, 0.3f}, {21, 9.8f});  // over the door
  it.paint(shining(kSun));                                                        // its frame, up to the sign
  // Upright at each side, and above it a piece from 8.3 to 21.7, so a gap of 16.6 stays open in
  // the middle for the door's sign.
  for (const float side : {-1.f, 1.f})
    it.box({side * 20.8f, 43.2f, 0.8f}, {0.9f, 9.8f, 1.4f}, 0.5f, 1)
        .box({side * 15, 53, 0.8f}, {6.7f, 0.9f, 1.4f}, 0.5f, 1);
  loudness(it, 39, {2, 4, 5, 3, 4}, wall);
  loudness(it, -39, {4, 3, 5, 4, 2}, wall);
  // x, y and radius of a star, set once to each side.
  for (const Vec3& each : {Vec3(14.4f, 49, 2), Vec3(17.6f, 43.6f, 1.4f), Vec3(14, 38.4f, 1.7f)})
    for (const float side : {-1.f, 1.f}) star(it, {side * each.x, each.y, 0.7f}, each.z);
  for (const float side : {-1.f, 1.f}) {  // a step at its foot, and round corners
    it.paint(wall * Color(1.25f)).box({side * 39.4f, 1.6f, 1}, {19.4f, 1.6f, 3}, 0.7f, 1);
    it.limb({{side * 56.6f, 0, 1, 2.8f}, {side * 56.6f, 58, 1, 2.8f}}, 1, 10);
  }
  // Its foot is 1.2 below the top of the roof, which hides where the rays meet.
  fan(it, {0, 62, -2}, {26, 13});
  mirrors(it, kBall, 4.4f);
  return it.finish();
}

MeshPtr arenaHall() {
  Sculptor it;
  it.paint({0.98f, 0.72f, 0.62f, 1}).box({0, 26, -30}, {33, 26, 30}, 4);
  it.paint(kWhite).box({0, 53, -30}, {36, 2.4f, 33}, 1.6f, 1);
  it.paint(kCream).box({0, 3, -30}, {34.2f, 3, 31.2f}, 0.8f, 1);
  // Three windows to each side, turned by 90 degrees so that they look away from the hall, and 0.3
  // outside its wall.
  for (const float side : {-1.f, 1.f})
    for (const float z : {-12.f, -30.f, -48.f})
      it.paint(Color(1))
          .at({side * 33.3f, 26, z}, {0, side * 90, 0})
          .add(things::window({5.4f, 12}, kWhite, {.shape = things::WindowShape::Arched}))
          .at();
  // The dome begins at 54, inside the slab that ends at 55.4, so no gap shows. Its top at 74
  // carries the ball, which reaches down to 73.
  it.paint(kSky).at({0, 54, -30}).lathe({{0, 20}, {10, 18}, {22, 10}, {27, 0}, {27, 0}}, 24).at();
  it.paint(kSun).ball({0, 76, -30}, Vec3(3), 10);
  it.paint(kDark).box({0, 17.6f, 0}, {14, 17.6f, 1}, 0.8f, 1);
  it.paint(shining(kGlow));
  // The bright door is smaller than the dark box behind it, so 2.4 of that is left at each side
  // and 2.2 above as a frame.
  panel(it, {0, 16.5f, 1.5f}, {11.6f, 16.5f});
  for (const float x : {-24.f, 24.f}) it.paint(kWhite).limb({{x, 0, 3, 3.4f}, {x, 51, 3, 3}}, 1, 10);
  return it.finish();
}

MeshPtr planter() {
  Sculptor it;
  it.paint(kInside).lathe({{9, 5}, {11, 7}, {12.4f, 6}, {10, 0}, {10, 0}}, 20);
  it.paint(kLeaf).ball({0, 6, 0}, {10, 4.6f, 10}, 12);
  const Color petals[]{kCoral, {1, 0.78f, 0.86f, 1}, kLilac, kWhite};
  for (int i = 0; i < 17; ++i) {
    // The root spreads the blossoms evenly over the leaves while the angle of 2.4 turns each away
    // from the last. The last one has 0.88. From i = 21 on it would exceed 1, and the root in the
    // next line would have no result.
    const float a = float(i) * 2.4f, out = 0.22f * std::sqrt(float(i));
    const Vec3 way{std::sin(a) * out, std::sqrt(1 - out * out), std::cos(a) * out};
    // 0.2 outside the ball of leaves, so that the blossoms sit on it. way has length 1 and also
    // tells them where to look.
    street::blossom(it, Vec3(0, 6, 0) + way * Vec3(10.2f, 4.8f, 10.2f), way, 2.2f, petals[i % 4]);
  }
  return it.finish();
}

namespace {

void addCar(Sculptor& it, Vec3 at, float yaw, const Car& car) {
  it.at(at, {0, yaw, 0}).paint(car.paint).add(*paintedBody(car));
  it.paint(kWhite).add(*fittings(car)).add(*headlamps(car));
  // Made once and added four times.
  const MeshPtr wheel = wheelOf(car);
  for (const float side : {-Car::kTrack, Car::kTrack})
    for (const float end : {-1.f, 1.f})
      it.at(at + fromEuler({0, yaw, 0}) * Vec3(side, car.wheel, end * car.axle()), {0, yaw, 0}).add(*wheel);
  it.at();
}

// Somebody works on a car there.
void workshop(Sculptor& it, Room room) {
  const float middle = (room.from + room.to) / 2, back = 0.6f - room.deep;
  it.paint(shining({1.2f, 1.02f, 0.74f, 1}));
  panel(it, {middle, room.high / 2, back}, {(room.to - room.from) / 2, room.high / 2});
  it.paint(details::glowing({0.8f, 0.68f, 0.62f, 1}));
  for (const float side : {room.from, room.to})
    it.box({side, room.high / 2, back / 2}, {0.4f, room.high / 2, -back / 2}, 0.2f, 1);
  it.paint(kWood).box({middle, 24, back + 2}, {19, 0.7f, 2.4f}, 0.4f, 1);
  const Color tins[]{kCoral, kSky, kMint, kLilac, kSun};
  // The shelf ends at 24.7 and the tins begin at 24.6, so they stand on it without a gap.
  for (int i = 0; i < 5; ++i)
    it.paint(tins[i]).box({middle - 14 + 7 * float(i), 26.6f, back + 2}, {2, 2, 1.6f}, 0.5f, 1);
  addCar(it, {middle + 6, 0, -25}, 16, {.shape = Car::Classic, .paint = kCoral});
}

void shutter(Sculptor& it, Room room) {
  constexpr int kSlats = 7;
  // The height is shared out among the slats: a door of 33 has seven of about 4.7, and another
  // height would still be filled.
  const float middle = (room.from + room.to) / 2, half = (room.to - room.from) / 2, slat = room.high / kSlats;
  for (int i = 0; i < kSlats; ++i)
    it.paint(i % 2 ? kCoral : kCoral * Color(0.93f, 0.9f, 0.92f, 1))
        .box({middle, slat * (float(i) + 0.5f), 0.2f}, {half, slat / 2, 0.9f}, 0.7f, 1);
  for (int i = -1; i < 2; ++i) {
    it.paint(shining(kGlow));
    // In the middle of the fifth slat, and less high than it, so that 0.14 of a slat is left above
    // and below. 1.3 is just before the slats, which end at 1.1.
    panel(it, {middle + 13 * float(i), slat * 4.5f, 1.3f}, {4.6f, slat * 0.36f});
  }
}

// Red, yellow and green, as before a race. It is green.
void startLights(Sculptor& it, Vec3 middle) {
  it.paint(kDark).box(middle, {11, 4.6f, 1.6f}, 1.2f, 1);
  const Color lamps[]{kMint, kSun, kCoral};
  // The first lamp shines, and the other two are darkened by their factor.
  for (int i = 0; i < 3; ++i)
    it.paint(i ? lamps[i] * Color(0.45f, 0.42f, 0.5f, 1) : shining(lamps[i]))
        .ball(middle + Vec3(6.8f * float(i - 1), 0, 1.4f), {2.8f, 2.8f, 1}, 12);
}

}  // namespace

// Two garages with the flag of the finish around their roof. One of them is open.
MeshPtr raceHall() {
  // races() puts its doors at the middles of these, -36 and 36. kClosed has no depth because
  // nothing is hollowed out there: the shutter and its frame lie on the solid wall.
  constexpr Room kOpen{-62, -10, 33, 54}, kClosed{10, 62, 33, 0};
  Sculptor it;
  it.paint(details::glowing({0.42f, 0.66f, 0.92f, 1}));
  houseWith(it, {140, 58, 64}, kOpen);
  for (const auto& [high, color] : {std::pair(56.f, kSun), {53.f, kWhite}}) {
    it.paint(details::glowing(color));
    panel(it, {0, high, 0.3f}, {70, 1.5f});
  }
  workshop(it, kOpen);
  shutter(it, kClosed);
  for (const Room& each : {kOpen, kClosed}) frameOf(it.paint(kDark), each);
  // 28 fields of 5.25 make 147, so the band is centred and reaches from 58 to 68.5. It is larger
  // than the dark box behind it and 0.6 before it, so nothing of that shows around the flag.
  checkers(it, {-73.5f, 58, 3}, 28, 2, 5.25f);
  it.paint(kDark).box({0, 63, -33}, {73, 4.8f, 35.4f}, 0.4f, 1);
  it.paint(kDark).limb({{-12, 68, -4, 0.9f}, {-12, 84, -4, 0.7f}}, 1, 6);
  // Six fields of 2.9 from the pole outwards; its upper edge at 83.6 stays below the pole's end.
  checkers(it, {-11.4f, 72, -4}, 6, 4, 2.9f, shining(kWhite));
  startLights(it, {0, 45, 0});
  // The lamps from which the beams in races() come. Their places are shared, but the beams'
  // heights are written there, so a change of height here has to be made there too.
  for (const float x : {kWashers[0], kWashers[1], kWashers[2], kWashers[3], kSpots[0], kSpots[1]})
    it.paint(kDark)
        .box({x, 63, 4}, {2.6f, 2, 3.4f}, 0.8f, 1)
        .paint(shining(kWhite))
        .ball({x, 62.6f, 7}, {2.2f, 1.8f, 1}, 8);
  return it.finish();
}

// The fastest car, on a stand that shines.
MeshPtr showCar() {
  Sculptor it;
  it.paint(kDark).lathe({{32, 6}, {32, 6}, {34, 0}, {34, 0}}, 32);
  it.paint(details::glowing({0.62f, 0.56f, 0.8f, 1})).lathe({{0, 6}, {32, 6}}, 32);
  it.paint(shining(kSun)).lathe({{32.4f, 5.4f}, {33.4f, 5}, {33.6f, 3.6f}, {33, 3.4f}}, 32);
  // 6 is the height of the stand's top, on which the wheels rest.
  addCar(it, {0, 6, 0}, 0, {.shape = Car::Striped, .paint = details::glowing(kSky)});
  return it.finish();
}

// For the first three, with a cup.
MeshPtr winners() {
  Sculptor it;
  // Place, height and colour. Each top plate ends 1 above its height, so the highest one is at 16,
  // where the cup is set.
  for (const auto& [x, high, color] :
       {std::tuple(0.f, 15.f, kSun), {16.f, 10.f, kStone}, {-16.f, 7.f, Color(0.86f, 0.6f, 0.42f, 1)}})
    it.paint(kWhite)
        .box({x, high / 2, 0}, {7.8f, high / 2, 8}, 0.8f, 1)
        .paint(color)
        .box({x, high, 0}, {8.2f, 1, 8.4f}, 0.7f, 1);
  it.at({0, 16, 0}).paint(kSun).lathe({{0, 13}, {4.4f, 14}, {3.6f, 8}, {1, 5}, {1, 2}, {3, 0}, {0, 0}}, 14);
  // The handles still belong to the cup's transform, which is cleared in the next line.
  for (const float side : {-4.6f, 4.6f}) it.ball({side, 10.6f, 0}, {1.6f, 2.2f, 0.7f}, 8);
  return it.at().finish();
}

MeshPtr fountain() {
  Sculptor it;
  it.paint(kStone).lathe({{19, 6}, {22, 7}, {23, 5}, {21, 0}, {21, 0}}, 28);
  // The water is at 5 and the rim at 7, and its edge at 20 lies within the basin's wall.
  it.paint(shining(kWater)).lathe({{0, 5}, {20, 5}}, 24);
  it.paint(kStone)
      .lathe({{0, 16}, {2, 16}, {2.6f, 4}, {4, 4}}, 12)
      .lathe({{7, 18}, {9, 18.6f}, {8, 16}, {0, 14}}, 18);
  it.paint(shining(kWater)).lathe({{0, 17.6f}, {8, 17.6f}}, 16);
  // Eight jets, an eighth of a turn apart. Each rises from the upper bowl to 27, clears its rim
  // and falls to 5, the height of the lower water, 15 from the middle and so inside the basin.
  for (int i = 0; i < 8; ++i) {
    const float a = float(i) * 0.785f;
    const Vec3 out{std::sin(a), 0, std::cos(a)};
    it.paint(shining({0.8f, 0.95f, 1, 1}))
        .limb({Vec4(kUp * 18.f, 0.8f), Vec4(out * 6.f + kUp * 27.f, 0.8f),
               Vec4(out * 12.f + kUp * 19.f, 0.8f), Vec4(out * 15.f + kUp * 5.f, 0.5f)},
              1, 5);
  }
  return it.finish();
}

MeshPtr lantern(Color color) {
  Sculptor it;
  it.paint(kDark).limb({{0, 0, 0, 1.6f}, {0, 52, 0, 1}, {6, 60, 0, 0.9f}, {13, 58, 0, 0.8f}}, 1, 8);
  // The wire hangs from the end of the arm at x = 13, and the transform moves there, so that the
  // glass below can be turned around its own axis. The post stays at the origin, so turning the
  // whole lantern swings the lamp around it.
  it.limb({{13, 58, 0, 0.4f}, {13, 52, 0, 0.4f}}, 1, 5).at({13, 0, 0});
  it.paint(shining(color)).lathe({{2.6f, 51.6f}, {6, 49}, {6.8f, 45.6f}, {6, 42.2f}, {2.6f, 39.6f}}, 12);
  it.paint(kSun).lathe({{0, 53.6f}, {3, 53}, {3, 51}}, 8).lathe({{3, 40.2f}, {3, 38.4f}, {0, 38}}, 8);
  return it.limb({{0, 38, 0, 0.9f}, {0, 33.4f, 0, 0.5f}}, 1, 5).at().finish();
}

}  // namespace content::square
