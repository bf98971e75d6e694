// The square where one goes out in the evening: lanterns, a hall to dance in, an arena, and the way to the
// races.
#include <array>

#include "client/base/maps.h"
#include "content/cars/Car.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/details.h"
#include "content/places/streetThings.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kPaving{0.86f, 0.78f, 0.86f, 1}, kEdge{0.7f, 0.6f, 0.76f, 1}, kInlay{0.97f, 0.85f, 0.72f, 1},
    kInside{0.97f, 0.91f, 0.9f, 1}, kGlow{1, 0.93f, 0.66f, 1};

constexpr Vec2 kFountain{112, 30}, kRaces{290, -118}, kDances{-60, -118}, kArena{94, -118};  // fronts

void plaza(Grounds& square) {
  square.disc({0, 0}, 1400, {0.58f, 0.81f, 0.5f, 1}, 0, Cover::Lawn);
  square.path({{-700, 40}, {700, 40}}, 330, kEdge, 0.08f);
  square.path({{-700, 40}, {700, 40}}, 322, kPaving, 0.1f, Cover::Slabs);
  square.disc(kFountain, 64, kEdge, 0.12f);
  square.disc(kFountain, 61, kInside, 0.14f);
  for (int i = 0; i < 12; ++i) {  // the rays of a star
    const float a = float(i) * 0.5236f;
    const Vec2 out{std::sin(a), std::cos(a)};
    square.path({kFountain + out * 26.f, kFountain + out * 55.f}, 9, i % 2 ? kLilac : kCoral, 0.18f);
  }
}

// Of a car that has turned on the spot, around a point. It begins and ends thin and pale.
void skidMark(Grounds& square, Vec2 around, float out) {
  constexpr float kHalf = 2.2f, kFrom = -0.2f, kTo = 2.9f, kAsPale = 1.2f;  // the last: as the road
  const auto strength = [](float part) { return std::pow(4 * part * (1 - part), 0.6f); };
  Sculptor& it = square.paint.paint({0.38f, 0.38f, 0.5f, 1});
  const size_t first = it.size();
  it.surface(1, 28, [=](float u, float v) {
    const float a = glm::mix(kFrom, kTo, v), far = out + kHalf * strength(v) * (1 - 2 * u);
    return Vec3(around.x - far * std::sin(a), 0.18f, around.y + far * std::cos(a) * 0.8f);
  });
  it.tint(first, [=](Vec3 point) {
    const float a = std::atan2(around.x - point.x, (point.z - around.y) / 0.8f);
    return glm::mix(kAsPale, 1.f, strength(std::clamp((a - kFrom) / (kTo - kFrom), 0.f, 1.f)));
  });
}

// Where the races start: a piece of road, from the street's gate to the garages.
void track(Grounds& square) {
  constexpr float kHalf = 46, kFrom = -112, kTo = 150, kCurb = 13, kCell = 5.75f, kLine = 2;
  const float x = kRaces.x;
  square.path({{x, kFrom}, {x, kTo}}, 2 * kHalf, {0.46f, 0.46f, 0.58f, 1}, 0.16f, Cover::Asphalt);
  for (const float side : {-kHalf, kHalf})
    for (int i = 0; kFrom + kCurb * float(i + 1) < kTo; ++i)
      square.path({{x + side, kFrom + kCurb * float(i)}, {x + side, kFrom + kCurb * float(i + 1)}}, 7,
                  i % 2 ? kWhite : kCoral, 0.2f);
  for (int row = 0; row < 2; ++row)
    for (int i = row; i < 16; i += 2) {
      const float left = x - kHalf + kCell * float(i), z = 8 + kCell * float(row);
      square.path({{left, z}, {left + kCell, z}}, kCell, kWhite, 0.2f);
    }
  for (const float bay : {-27.f, 27.f}) {  // where cars wait
    const Vec2 half{13, 20}, at{x + bay, 74};
    for (const float side : {-1.f, 1.f}) {
      square.path({at + half * Vec2(side, -1), at + half * Vec2(side, 1)}, kLine, kWhite, 0.2f);
      const Vec2 end{half.x + kLine / 2, half.y * side};
      square.path({at + end * Vec2(-1, 1), at + end}, kLine, kWhite, 0.2f);
    }
  }
  const auto number = [&](float bay, std::vector<Vec2> line) {
    for (Vec2& each : line) each += Vec2(x + bay, 74);
    square.path(line, 3.4f, kWhite, 0.2f);
  };
  number(27, {{4, -6}, {0, -9}});
  number(27, {{0, -10.5f}, {0, 10}});
  number(-27, {{5, -5}, {4.6f, -10}, {-5, -11}, {-5.4f, -2}, {5, 8.6f}});
  number(-27, {{6, 8.6f}, {-6, 8.6f}});
  for (const float side : {-1.f, 1.f}) skidMark(square, {x + 30, 78}, 34 + 5 * side);
}

// A lamp shines through its middle, and the sky lies on it as a streak.
void glassTile(Sculptor& it, Vec2 at, Vec2 half, Color color) {
  constexpr float kHigh = 0.2f, kRim = 0.7f;
  const auto place = [=](Vec2 part, float high) {
    return Vec3(at.x + half.x * part.x, high, at.y + half.y * part.y);
  };
  it.paint(shining(color * Color(Vec3(1.06f), 1))).surface(1, 1, [&](float u, float v) {
    return place({1 - 2 * u, 2 * v - 1}, kHigh);
  });
  const size_t first = it.size();
  it.paint(shining(color)).surface(4, 4, [&](float u, float v) {
    return place((1.f - kRim / half) * Vec2(1 - 2 * u, 2 * v - 1), kHigh + 0.02f);
  });
  it.tint(first, [&](Vec3 point) {
    const Vec2 out = (Vec2(point.x, point.z) - at) / half;
    return 0.98f - 0.24f * glm::min(glm::dot(out, out), 1.f);
  });
  it.paint(shining(glm::mix(color, Color(1), 0.14f)));
  for (const auto& [from, wide] : {std::pair(-0.5f, 0.34f), {0, 0.12f}})
    it.surface(1, 1, [&](float u, float v) {
      return place({from + wide * (1 - u) + 0.5f * (0.5f - v), 0.84f * (2 * v - 1)}, kHigh + 0.04f);
    });
}

// Its stones shine at night, and one dances on them.
void danceFloor(Grounds& square) {
  constexpr float kWide = 15.5f, kDeep = 17;
  const Color colors[]{kLilac, kCoral, kSun, kMint, kSky};
  const Vec2 corner = kDances + Vec2(-4 * kWide, 6);
  square.path({corner + Vec2(-3, 2.5f * kDeep), corner + Vec2(8 * kWide + 3, 2.5f * kDeep)}, 5 * kDeep + 6,
              kDark, 0.18f);
  for (int row = 0; row < 5; ++row)
    for (int column = 0; column < 8; ++column)
      glassTile(square.paint, corner + Vec2(kWide, kDeep) * (Vec2(column, row) + 0.5f),
                Vec2(kWide, kDeep) / 2.f - 0.8f,
                (column + row) % 2 ? colors[(column * 2 + row * 3) % 5] : Color(0.62f, 0.5f, 0.9f, 1));
}

// Flat, and looking along +z.
void panel(Sculptor& it, Vec3 middle, Vec2 half) {
  it.surface(1, 1, [=](float u, float v) { return middle + Vec3(half * (1.f - 2.f * Vec2(u, v)), 0); });
}

// In the shade of a frame above it.
void shadedPanel(Sculptor& it, Vec3 middle, Vec2 half) {
  const size_t first = it.size();
  it.surface(1, 4, [=](float u, float v) { return middle + Vec3(half * (1.f - 2.f * Vec2(u, v)), 0); });
  it.tint(first, [=](Vec3 p) { return 1 - 0.28f * glm::smoothstep(0.3f, 1.f, (p.y - middle.y) / half.y); });
}

void checkers(Sculptor& it, Vec3 corner, int columns, int rows, float size, Color light = kWhite) {
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      it.paint((row + column) % 2 ? kDark : light);
      panel(it, corner + size * Vec3(float(column) + 0.5f, float(row) + 0.5f, 0), Vec2(size / 2));
    }
}

MeshPtr flowerCart() {
  Sculptor it;
  it.paint(kWood).box({0, 11, 0}, {19, 4, 9}, 1);
  for (const float x : {-12.f, 12.f})
    it.paint(kDarkWood)
        .ball({x, 5.4f, 9.6f}, {5.6f, 5.6f, 1}, 12)
        .paint(kSun)
        .ball({x, 5.4f, 10.4f}, Vec3(1.6f), 6);
  for (const float x : {-18.f, 18.f}) it.paint(kWhite).limb({{x, 12, -7, 0.8f}, {x, 42, -7, 0.8f}}, 1, 6);
  for (int i = 0; i < 7; ++i)
    it.paint(i % 2 ? kWhite : kCoral)
        .at({-18 + 6 * float(i), 42, 1}, {18, 0, 0})
        .box(Vec3(0), {3, 0.7f, 12}, 0.6f, 1);
  it.at();
  const Color blossoms[]{kCoral, kSun, kLilac, kWhite};
  for (int i = 0; i < 18; ++i) {
    const float x = -15.5f + 6.2f * float(i % 6), z = -5 + 5 * float(i / 6);
    it.paint(kLeaf).ball({x, 16, z}, {3.4f, 3, 2.8f}, 6);
    it.paint(blossoms[(i + i / 6) % 4])
        .ball({x, 19.6f + std::sin(float(i) * 2), z + 1}, {2.6f, 2.2f, 2.6f}, 7);
  }
  for (int i = 0; i < 5; ++i) it.paint(shining(kGlow)).ball({-16 + 8 * float(i), 36.5f, 12}, Vec3(1.5f), 6);
  return it.finish();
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
  const auto block = [&](Vec3 middle, Vec3 size) { it.at(middle, Vec3(0), size).add(*boxMesh()).at(); };
  for (int i = -11; i < 12; ++i) {
    const float chance = glm::fract(float(i) * 0.618f + 7), wide = 20 + 11 * glm::fract(chance * 7);
    const Vec3 top{float(i) * kApart, 66 + 27 * chance, kFar + 60 * glm::fract(chance * 3)};
    const Color wall = walls[(i + 20) * 2 % 5];
    it.paint(wall);
    block({top.x, top.y / 2, top.z - 20}, {2 * wide, top.y, 40});
    it.paint(kWhite);
    block({top.x, top.y, top.z - 20}, {2 * wide + 4, 3.4f, 44});
    if (i % 3 == 0 && i != 3)  // there the moon is
      it.paint(roofs[i % 2 != 0])
          .at({top.x, top.y, top.z - 20}, {0, 45, 0})
          .lathe({{0, 22}, {wide * 1.45f, 0}}, 4)
          .at();
    for (int bush = 0; bush < 5; ++bush) {  // at its foot
      const float size = 9 + 4 * glm::fract(chance * 5 + float(bush) * 0.62f);
      it.paint({0.36f + 0.012f * size, 0.64f, 0.46f, 1});
      it.ball({top.x + 12.4f * float(bush - 2), 0, top.z + 16 - size}, {1.5f * size, size, size}, 7);
    }
    for (int window = 0; window < 9; ++window) {
      const Vec3 at =
          top + Vec3(wide * 0.3f * float(window % 3 * 2 - 2), -13.f - 16.f * float(window / 3), 0.5f);
      const Vec2 half{wide * 0.17f, 4.8f};
      panel(it.paint(kWhite), at, half + 1.1f);
      panel(it.paint(window * (i + 20) % 5 < 3 ? lamplit(kPane) : kPane), at + Vec3(0, 0, 0.7f), half);
    }
  }
}

// A ball of mirrors.
void mirrors(Sculptor& it, Vec3 middle, float radius) {
  constexpr int kAround = 14, kRows = 8;
  const Color colors[]{kWhite, kSky, kLilac, kWhite, kMint};
  for (int row = 0; row < kRows; ++row)
    for (int i = 0; i < kAround; ++i)
      it.paint(shining(colors[(i * 2 + row * 3) % 5])).surface(1, 1, [&](float u, float v) {
        const float a = (float(i) + 1 - u) / kAround * 6.2832f, b = (float(row) + v) / kRows * 3.1416f;
        return middle + radius * Vec3(std::sin(b) * std::sin(a), std::cos(b), std::sin(b) * std::cos(a));
      });
}

// A house whose front lies at z = 0 and looks along +z, as all here do, with a room that one looks into:
// between two places, so high and so deep.
struct Room {
  float from, to, high, deep;
};
void houseWith(Sculptor& it, Vec3 size, Room room) {
  const auto block = [&](Vec3 from, Vec3 to) { it.box((from + to) / 2.f, (to - from) / 2.f, 1, 1); };
  const float half = size.x / 2;
  block({-half, 0, -size.z}, {room.from, size.y, 0});
  block({room.to, 0, -size.z}, {half, size.y, 0});
  block({room.from - 2, room.high, -size.z}, {room.to + 2, size.y - 0.4f, -0.4f});
  block({room.from - 2, 0, -size.z}, {room.to + 2, room.high + 2, -room.deep});
  it.paint(kDark);
  block({room.from - 2, -2, -room.deep}, {room.to + 2, 0.6f, 0});
}

void frameOf(Sculptor& it, Room room) {
  const float middle = (room.from + room.to) / 2, half = (room.to - room.from) / 2;
  for (const float side : {-1.f, 1.f})
    it.box({middle + side * (half + 0.6f), room.high / 2, 0}, {1.6f, room.high / 2, 1.8f}, 0.6f, 1);
  it.box({middle, room.high + 0.8f, 0}, {half + 2.2f, 1.6f, 1.8f}, 0.6f, 1);
}

// Dark, so that its lights count: frames of them one behind the other, a floor that shines, and a stage with
// loudspeakers at the end.
void party(Sculptor& it, Room room) {
  const float back = 0.6f - room.deep, half = room.to;
  constexpr float kFloor = 2.2f;  // as high as the steps before it
  const Color dark{0.25f, 0.18f, 0.42f, 1};
  it.paint(details::glowing(dark * Color(1.25f)));
  panel(it, {0, room.high / 2, back}, {half, room.high / 2});
  it.paint(details::glowing(dark));
  it.box({0, kFloor / 2, back / 2}, {half, kFloor / 2, -back / 2}, 0.2f, 1);
  it.box({0, room.high, back / 2}, {half, 0.4f, -back / 2}, 0.2f, 1);
  for (const float side : {-1.f, 1.f})
    it.box({side * half, room.high / 2, back / 2}, {0.4f, room.high / 2, -back / 2}, 0.2f, 1);
  const Color lights[]{{1, 0.56f, 0.76f, 1}, {1, 0.82f, 0.46f, 1}, {0.5f, 0.86f, 0.95f, 1}};
  for (int i = 0; i < 3; ++i) {
    const float z = -7 - 10 * float(i), out = half - 1.4f - 2.4f * float(i),
                top = room.high - 1.6f - 2 * float(i);
    it.paint(shining(lights[i]));
    for (const float side : {-1.f, 1.f}) it.box({side * out, top / 2, z}, {0.6f, top / 2, 0.6f}, 0.3f, 1);
    it.box({0, top, z}, {out, 0.6f, 0.6f}, 0.3f, 1);
  }
  constexpr float kTile = 6;
  for (int row = 0; row < 5; ++row)
    for (int i = 0; i < 6; ++i) {
      const float x = kTile * (float(i) - 2.5f), z = -4 - kTile * float(row);
      it.paint((i + row) % 2 ? shining(lights[(i + 2 * row) % 3])
                             : details::glowing({0.42f, 0.32f, 0.66f, 1}));
      it.surface(1, 1, [=](float u, float v) {
        return Vec3(x + (kTile - 0.6f) * (0.5f - u), kFloor + 0.2f, z + (kTile - 0.6f) * (v - 0.5f));
      });
    }
  mirrors(it, {0, 19, back + 6}, 4);
  for (const float side : {-1.f, 1.f}) {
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
  constexpr Vec2 kCorners[]{{-1, 1}, {1, 1}, {1, -1}, {-1, -1}};
  constexpr float kLight[]{1.25f, 0.94f, 0.76f, 0.94f};  // above, right, below, left
  const auto at = [&](int corner, bool isTop) {
    return middle + Vec3(kCorners[corner % 4] * (isTop ? kTop : kFoot), isTop ? kThick : 0);
  };
  for (int side = 0; side < 4; ++side)
    it.paint(color * Color(Vec3(kLight[side]), 1)).surface(1, 1, [&](float u, float v) {
      return glm::mix(glm::mix(at(side + 1, false), at(side, false), u),
                      glm::mix(at(side + 1, true), at(side, true), u), v);
    });
  panel(it.paint(color), middle + Vec3(0, 0, kThick), kTop);
}

// How loud it is inside: columns of lamps in a frame.
void loudness(Sculptor& it, float middle, const std::array<int, 5>& high, Color wall) {
  constexpr float kHigh = 28.6f;
  const Color levels[]{{0.3f, 0.8f, 0.66f, 1}, {0.56f, 0.85f, 0.5f, 1}, kSun, {1, 0.68f, 0.42f, 1}, kCoral};
  shadedPanel(it.paint({0.3f, 0.23f, 0.52f, 1}), {middle, kHigh, 0.2f}, {16, 19});
  it.paint(wall * Color(1.25f));
  for (const float side : {-1.f, 1.f}) {
    it.box({middle + side * 16.4f, kHigh, 0.8f}, {1.3f, 20.6f, 2.4f}, 0.8f, 1);
    it.box({middle, kHigh + side * 19.4f, 0.8f}, {16.4f, 1.3f, 2.4f}, 0.8f, 1);
  }
  for (int column = 0; column < 5; ++column)
    for (int i = 0; i < 5; ++i) {
      const bool isLit = i < high[size_t(column)];
      lampGlass(it, {middle + 6.1f * float(column - 2), kHigh + 7.2f * float(i - 2), 0.4f},
                isLit ? shining(levels[i]) : Color(0.42f, 0.34f, 0.66f, 1));
    }
}

void star(Sculptor& it, Vec3 middle, float radius) {
  it.paint(shining(kGlow)).surface(10, 1, [=](float u, float v) {
    const float a = u * kTurn, far = v * radius * (int(u * 10 + 0.5f) % 2 ? 0.5f : 1.f);
    return middle + far * Vec3(std::sin(a), std::cos(a), 0);
  });
}

// Rays of light on a roof, with an edge of gold.
void fan(Sculptor& it, Vec3 foot, Vec2 radii) {
  constexpr int kRays = 9;
  const Color rays[]{{1, 0.5f, 0.66f, 1}, {1, 0.74f, 0.42f, 1}, {0.56f, 0.84f, 0.86f, 1}};
  const auto at = [&](float way, float far) {
    const float a = (way - 0.5f) * glm::pi<float>();
    return foot + far * Vec3(-radii.x * std::sin(a), radii.y * std::cos(a), 0);
  };
  for (int ray = 0; ray < kRays; ++ray)
    it.paint(shining(rays[ray % 3])).surface(3, 1, [&](float u, float v) {
      return at((float(ray) + 1 - u) / kRays, v);
    });
  std::vector<Vec4> edge;
  for (int i = 0; i <= 2 * kRays; ++i) edge.emplace_back(at(float(i) / (2 * kRays), 1), 1.f);
  it.paint(kSun).limb(edge, 1, 6);
}

constexpr Vec3 kBall{0, 68.6f, 2};  // clear of the lamps below it

MeshPtr danceHall() {
  constexpr Room kRoom{-19, 19, 29, 36};
  Sculptor it;
  const Color wall{0.5f, 0.4f, 0.82f, 1};
  it.paint(wall);
  houseWith(it, {116, 58, 64}, kRoom);
  party(it, kRoom);
  frameOf(it.paint(kSun), kRoom);
  it.paint(wall * Color(1.25f))
      .at({0, 32.6f, 4}, {9, 0, 0})
      .box(Vec3(0), {24, 1.4f, 7}, 0.9f, 1)
      .at();  // a canopy
  for (int i = 0; i < 9; ++i)
    it.paint(shining(kGlow)).ball({-22 + 5.5f * float(i), 31.4f, 11.4f}, Vec3(1), 6);
  for (const float side : {-1.f, 1.f})
    it.paint(kSun).limb({{side * 22.4f, 0, 7, 1.5f}, {side * 22.4f, 32, 7, 1.5f}}, 1, 10);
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
  for (const float side : {-1.f, 1.f})
    it.box({side * 20.8f, 43.2f, 0.8f}, {0.9f, 9.8f, 1.4f}, 0.5f, 1)
        .box({side * 15, 53, 0.8f}, {6.7f, 0.9f, 1.4f}, 0.5f, 1);
  loudness(it, 39, {2, 4, 5, 3, 4}, wall);
  loudness(it, -39, {4, 3, 5, 4, 2}, wall);
  for (const Vec3& each : {Vec3(14.4f, 49, 2), Vec3(17.6f, 43.6f, 1.4f), Vec3(14, 38.4f, 1.7f)})
    for (const float side : {-1.f, 1.f}) star(it, {side * each.x, each.y, 0.7f}, each.z);
  for (const float side : {-1.f, 1.f}) {  // a step at its foot, and round corners
    it.paint(wall * Color(1.25f)).box({side * 39.4f, 1.6f, 1}, {19.4f, 1.6f, 3}, 0.7f, 1);
    it.limb({{side * 56.6f, 0, 1, 2.8f}, {side * 56.6f, 58, 1, 2.8f}}, 1, 10);
  }
  fan(it, {0, 62, -2}, {26, 13});
  mirrors(it, kBall, 4.4f);
  return it.finish();
}

MeshPtr arenaHall() {
  Sculptor it;
  it.paint({0.98f, 0.72f, 0.62f, 1}).box({0, 26, -30}, {33, 26, 30}, 4);
  it.paint(kWhite).box({0, 53, -30}, {36, 2.4f, 33}, 1.6f, 1);
  it.paint(kCream).box({0, 3, -30}, {34.2f, 3, 31.2f}, 0.8f, 1);
  for (const float side : {-1.f, 1.f})
    for (const float z : {-12.f, -30.f, -48.f})
      it.paint(Color(1))
          .at({side * 33.3f, 26, z}, {0, side * 90, 0})
          .add(things::window({5.4f, 12}, kWhite, {.shape = things::WindowShape::Arched}))
          .at();
  it.paint(kSky).at({0, 54, -30}).lathe({{0, 20}, {10, 18}, {22, 10}, {27, 0}, {27, 0}}, 24).at();
  it.paint(kSun).ball({0, 76, -30}, Vec3(3), 10);
  it.paint(kDark).box({0, 17.6f, 0}, {14, 17.6f, 1}, 0.8f, 1);
  it.paint(shining(kGlow));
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
    const float a = float(i) * 2.4f, out = 0.22f * std::sqrt(float(i));
    const Vec3 way{std::sin(a) * out, std::sqrt(1 - out * out), std::cos(a) * out};
    street::blossom(it, Vec3(0, 6, 0) + way * Vec3(10.2f, 4.8f, 10.2f), way, 2.2f, petals[i % 4]);
  }
  return it.finish();
}

void addCar(Sculptor& it, Vec3 at, float yaw, const Car& car) {
  it.at(at, {0, yaw, 0}).paint(car.paint).add(*paintedBody(car));
  it.paint(kWhite).add(*fittings(car)).add(*headlamps(car));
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
  for (int i = 0; i < 5; ++i)
    it.paint(tins[i]).box({middle - 14 + 7 * float(i), 26.6f, back + 2}, {2, 2, 1.6f}, 0.5f, 1);
  addCar(it, {middle + 6, 0, -25}, 16, {.shape = Car::Classic, .paint = kCoral});
}

void shutter(Sculptor& it, Room room) {
  constexpr int kSlats = 7;
  const float middle = (room.from + room.to) / 2, half = (room.to - room.from) / 2, slat = room.high / kSlats;
  for (int i = 0; i < kSlats; ++i)
    it.paint(i % 2 ? kCoral : kCoral * Color(0.93f, 0.9f, 0.92f, 1))
        .box({middle, slat * (float(i) + 0.5f), 0.2f}, {half, slat / 2, 0.9f}, 0.7f, 1);
  for (int i = -1; i < 2; ++i) {
    it.paint(shining(kGlow));
    panel(it, {middle + 13 * float(i), slat * 4.5f, 1.3f}, {4.6f, slat * 0.36f});
  }
}

// Red, yellow and green, as before a race. It is green.
void startLights(Sculptor& it, Vec3 middle) {
  it.paint(kDark).box(middle, {11, 4.6f, 1.6f}, 1.2f, 1);
  const Color lamps[]{kMint, kSun, kCoral};
  for (int i = 0; i < 3; ++i)
    it.paint(i ? lamps[i] * Color(0.45f, 0.42f, 0.5f, 1) : shining(lamps[i]))
        .ball(middle + Vec3(6.8f * float(i - 1), 0, 1.4f), {2.8f, 2.8f, 1}, 12);
}

// Lamps on the roof, beside what hangs on the front: those that light it, and those on the car that is shown.
constexpr float kWashers[]{-63, -51, -18, 18}, kSpots[]{51, 63};

// Two garages with the flag of the finish around their roof. One of them is open.
MeshPtr raceHall() {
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
  checkers(it, {-73.5f, 58, 3}, 28, 2, 5.25f);
  it.paint(kDark).box({0, 63, -33}, {73, 4.8f, 35.4f}, 0.4f, 1);
  it.paint(kDark).limb({{-12, 68, -4, 0.9f}, {-12, 84, -4, 0.7f}}, 1, 6);
  checkers(it, {-11.4f, 72, -4}, 6, 4, 2.9f, shining(kWhite));
  startLights(it, {0, 45, 0});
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
  addCar(it, {0, 6, 0}, 0, {.shape = Car::Striped, .paint = details::glowing(kSky)});
  return it.finish();
}

// For the first three, with a cup.
MeshPtr winners() {
  Sculptor it;
  for (const auto& [x, high, color] :
       {std::tuple(0.f, 15.f, kSun), {16.f, 10.f, kStone}, {-16.f, 7.f, Color(0.86f, 0.6f, 0.42f, 1)}})
    it.paint(kWhite)
        .box({x, high / 2, 0}, {7.8f, high / 2, 8}, 0.8f, 1)
        .paint(color)
        .box({x, high, 0}, {8.2f, 1, 8.4f}, 0.7f, 1);
  it.at({0, 16, 0}).paint(kSun).lathe({{0, 13}, {4.4f, 14}, {3.6f, 8}, {1, 5}, {1, 2}, {3, 0}, {0, 0}}, 14);
  for (const float side : {-4.6f, 4.6f}) it.ball({side, 10.6f, 0}, {1.6f, 2.2f, 0.7f}, 8);
  return it.at().finish();
}

MeshPtr fountain() {
  Sculptor it;
  it.paint(kStone).lathe({{19, 6}, {22, 7}, {23, 5}, {21, 0}, {21, 0}}, 28);
  it.paint(shining(kWater)).lathe({{0, 5}, {20, 5}}, 24);
  it.paint(kStone)
      .lathe({{0, 16}, {2, 16}, {2.6f, 4}, {4, 4}}, 12)
      .lathe({{7, 18}, {9, 18.6f}, {8, 16}, {0, 14}}, 18);
  it.paint(shining(kWater)).lathe({{0, 17.6f}, {8, 17.6f}}, 16);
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
  it.limb({{13, 58, 0, 0.4f}, {13, 52, 0, 0.4f}}, 1, 5).at({13, 0, 0});
  it.paint(shining(color)).lathe({{2.6f, 51.6f}, {6, 49}, {6.8f, 45.6f}, {6, 42.2f}, {2.6f, 39.6f}}, 12);
  it.paint(kSun).lathe({{0, 53.6f}, {3, 53}, {3, 51}}, 8).lathe({{3, 40.2f}, {3, 38.4f}, {0, 38}}, 8);
  return it.limb({{0, 38, 0, 0.9f}, {0, 33.4f, 0, 0.5f}}, 1, 5).at().finish();
}

// A door's sign hangs so far before it.
constexpr Vec2 kSign{0, 12.6f};

void cone(Sculptor& it) {
  it.paint(kCoral).box({0, 0.6f, 0}, {4, 0.6f, 4}, 0.4f, 1).lathe({{0, 12}, {0.9f, 11.6f}, {2.9f, 1}}, 10);
  it.paint(kWhite).lathe({{1.7f, 8}, {2.5f, 4.6f}}, 10);
}

constexpr Vec2 kShown{348, -40};  // the car on its stand

void races(Grounds& square) {
  track(square);
  square.addModel("raceHall", raceHall());
  square.put("raceHall", kRaces, 0);
  square.door("racing", kRaces + Vec2(36, 0) - kSign, 0, Emblem::Flag);
  square.door("race", kRaces - Vec2(36, 0) - kSign, 0, Emblem::Car, -1, 12);  // cars for the races
  square.addModel("showCar", showCar());
  constexpr float kTurned = 52;
  square.put("showCar", kShown, 36, kTurned);
  for (const Vec2& foot : {Vec2(0, 30), Vec2(-15, 13), Vec2(15, 13)}) {  // below the car, and its wheels
    const Vec3 ahead = fromEuler({0, kTurned, 0}) * Vec3(0, 0, foot.x);
    square.foot(kShown + Vec2(ahead.x, ahead.z), {19, foot.y}, kTurned, 6);
  }
  square.addModel("winners", winners());
  square.put("winners", {212, -44}, 0);
  square.blockBox({186, -54}, {238, -34});
  for (const float x : kSpots)
    square.beam({kRaces.x + x, 62, kRaces.y + 8}, {kShown.x, 8, kShown.y}, 17, {1, 0.95f, 0.8f, 0.4f});
  for (const float x : kWashers)
    square.beam({kRaces.x + x, 60, kRaces.y + 0.6f}, {kRaces.x + x, 35, kRaces.y + 0.6f}, 11,
                {1, 0.95f, 0.8f, 0.5f});
  square.addModel("planter", planter());
  for (const Vec2& at : {Vec2(354, 62), Vec2(-66, 56)}) square.put("planter", at, 12, at.y);
  for (const Vec3& at : {Vec3(212, 3, 34), Vec3(216, 2, 58)}) {
    scenery::tyres(square.shape.at({at.x, 0, at.z}), int(at.y));
    square.block({at.x, at.z}, 8);
  }
  for (const Vec2& at : {Vec2(337, 66), Vec2(333, 14)}) cone(square.shape.at({at.x, 0, at.y}));
  square.shape.at();
  square.wayOut("mapsv11", {kRaces.x, 70}, -55, kSky, Emblem::Shops);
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
  const Vec2 across{way.y, -way.x};
  // Between two places of its length; `fuller` towards the toes.
  const auto part = [&](float from, float to, float half, float fuller, float shift, float high) {
    square.paint.surface(1, 16, [=](float u, float v) {
      const float a = glm::pi<float>() * v, along = glm::mix(from, to, 0.5f + 0.5f * std::cos(a));
      const float wide = half * std::pow(std::max(std::sin(a), 0.f), 0.6f) * (1 + fuller * std::cos(a));
      const float inwards = -side * 0.7f * along * along;  // as toes are
      const Vec2 point = at + way * (kLong * (along - 0.5f)) + across * (inwards + wide * (2 * u - 1));
      return Vec3(point.x, high, point.y + shift);
    });
  };
  // The light comes from behind: its far edge has shade, its near one is bright.
  for (const auto& [shift, light, high] :
       {std::tuple(-0.35f, 0.8f, 0.2f), {0.35f, 1.16f, 0.22f}, {0.f, 1.f, 0.24f}}) {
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
  for (int i = 2; i < 10; ++i) {
    const float foot = i % 2 ? 1.f : -1.f;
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
  for (const auto& [radius, color] : rings) square.disc(record, radius, color, high += 0.02f);
  auto& it = square.shape.at({at.x, 0, at.y}, {0, 24, 0}, Vec3(0.62f));
  it.paint(kCoral).box({0, 6, 0}, {12, 5.6f, 3.6f}, 1.4f);
  it.paint(kDark).limb({{-9, 11, 0, 0.8f}, {-8, 15, 0, 0.8f}, {8, 15, 0, 0.8f}, {9, 11, 0, 0.8f}}, 1, 6);
  for (const float side : {-7.2f, 7.2f})
    it.paint(kDark)
        .ball({side, 5.6f, 3.4f}, {3.8f, 3.8f, 0.9f}, 14)
        .paint(kSun)
        .ball({side, 5.6f, 4.2f}, {1.6f, 1.6f, 0.6f}, 10);
  it.paint(kCream).box({0, 4.6f, 3.5f}, {2.6f, 2, 0.5f}, 0.4f, 1);
  it.paint(shining(kMint)).box({0, 8.8f, 3.5f}, {2.6f, 1, 0.5f}, 0.4f, 1);
  it.at();
  square.block(at, 8);
  square.light(at + Vec2(0, 12), 84, {1.1f, 0.5f, 0.8f, 1});
}

void dances(Grounds& square) {
  danceFloor(square);
  steps(square);
  boombox(square, {-175, 87});
  square.addModel("danceHall", danceHall());
  square.put("danceHall", kDances, 0);
  square.door("dance", kDances - kSign, 0, Emblem::None);
  // Higher than others: not behind the name of who comes out.
  square.sign({kDances.x, 46.6f, kDances.y - 0.2f}, 0, Emblem::Music);
  square.addModel("arenaHall", arenaHall());
  square.put("arenaHall", kArena, 0);
  square.door("arena", kArena - kSign, 0, Emblem::Trophy);
  square.light(kArena + Vec2(0, 20), 80, {1, 0.74f, 0.5f, 1});
  square.light(kDances - Vec2(0, 16), 46, {1.3f, 0.7f, 0.9f, 1});  // inside
  const Color glow[]{{1, 0.45f, 0.7f, 1}, {0.6f, 0.5f, 1.2f, 1}, {1, 0.7f, 0.35f, 1}, {0.4f, 0.9f, 0.9f, 1}};
  for (int i = 0; i < 6; ++i)  // of the dance floor, on all around it
    square.light(kDances + Vec2(i % 2 ? -72 : 72, 14 + 38 * float(i / 2)), 84, glow[i % 4]);
  for (int i = 0; i < 6; ++i) {  // of the ball of mirrors, to both sides of who comes out
    const float aside = (i % 2 ? 1.f : -1.f) * (42 + 14 * float(i / 2));
    const Vec2 at = kDances + Vec2(aside, 21);  // behind those who dance
    const Color color = glow[(i + i / 2) % 4];
    square.light(at, 30, color * Color(1.6f));
    square.beam({kDances.x, kBall.y, kDances.y + 8}, {at.x, 0.5f, at.y}, 8,
                {glm::min(Vec3(color) * 1.2f, 1.f), 0.45f});
  }
}

Bytes makeSquare() {
  Grounds square(maps::kSquare, {720, 480});
  square.hasDays = true;
  square.moon = {0, 0.2f};  // out of sight: towers would cut it
  square.addTall("tree", things::tree({0.48f, 0.76f, 0.42f, 1}, 58));
  square.addTall("blossom", things::tree({0.95f, 0.62f, 0.8f, 1}, 52));
  square.addModel("bush", things::bush({0.45f, 0.73f, 0.4f, 1}, kCoral));
  square.addModel("bench", things::bench(kDarkWood));
  square.addTall("red", lantern(kCoral));
  square.addTall("yellow", lantern(kGlow));
  plaza(square);
  skyline(square);
  races(square);
  dances(square);
  square.houses({kDances.x - 62, -240}, {360, kDances.y + 4});

  square.addModel("fountain", fountain());
  square.put("fountain", kFountain, 26);
  square.light(kFountain, 110, {0.7f, 0.75f, 1, 1});
  square.addTall("flowerCart", flowerCart());
  square.put("flowerCart", {36, 44}, 18, 20);
  square.light({36, 56}, 70, {1, 0.8f, 0.46f, 1});
  for (const auto& [model, x, z] : {std::tuple("red", 176.f, -96.f),
                                    {"yellow", 200.f, 160.f},
                                    {"yellow", -30.f, 192.f},
                                    {"red", 92.f, 198.f}}) {
    square.put(model, {x, z}, 4, x);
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
  constexpr Vec2 kGaps[]{{-158, -130}, {12, 54}, {138, 154}, {183, 206}, {376, 414}, {447, 560}};
  for (const Vec2& gap : kGaps)
    for (float x = gap.x; x <= gap.y; x += 15)
      square.put("bush", {x, -134 + 3 * std::sin(x)}, 7, x * 9, 0.95f + 0.15f * std::sin(x * 3));
  for (const Vec3& tree : {Vec3(-306, -210, 1.3f), Vec3(-318, -110, 1), Vec3(-302, -20, 1.2f),
                           Vec3(-330, 70, 1.1f), Vec3(-308, 160, 1)})  // beyond the road
    square.put("tree", {tree.x, tree.y}, 0, tree.y, tree.z);
  square.busStop({-200, 60});
  square.zoneSign({-8, 12}, 0);
  return square.write();
}

const Adds square([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap17.bytes", makeSquare); });

}  // namespace
}  // namespace content
