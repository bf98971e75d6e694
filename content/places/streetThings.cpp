/*
 * Builds the meshes of a pavement from formulas: `surface` hands a lambda u and v from 0 to 1 and
 * gets a point back. The car's body comes from `hull` and its upper part from `cabin`; door gaps,
 * posts, panes and gleams ask the same two for their points and so stay on them when a table
 * changes. `hedge` and `flowerTub` set their flowers with `blossom`, and `planter` puts a finished
 * hedge into the grounds. The Sculptor keeps its paint and place until they are set again, so the
 * order of calls matters.
 */
#include "content/places/streetThings.h"

#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "engine/modelling/pointAlong.h"

using namespace engine;
using namespace content::paint;

namespace content::street {
namespace {

const Color kChrome{0.88f, 0.89f, 0.93f, 1}, kLamp{1, 0.93f, 0.7f, 1};

// Between rows of numbers, of which the last one is at 1.
template <class Row, size_t kCount>
Row between(const Row (&rows)[kCount], float part) {
  // Counts in rows: of four rows, a part of 0.5 gives 1.5, halfway between rows 1 and 2. `i` stops
  // at the last but one, so a part of 1 blends fully into the last row and reads nothing past it.
  const float place = std::clamp(part, 0.f, 1.f) * float(kCount - 1);
  const size_t i = std::min(size_t(place), kCount - 2);
  return glm::mix(rows[i], rows[i + 1], place - float(i));
}

// Keeps the sign, as `pow` of a negative number with such a power would be NaN. Powers below 1
// push values outwards and make a circle squarer: 0.25 by 0.5 gives 0.5.
float squarer(float wave, float by) { return std::copysign(std::pow(std::abs(wave), by), wave); }

// --- A car

constexpr float kAxle = 13, kWheel = 5, kArch = 5.8f;  // from the middle, and how large

// The point of the body at an angle, and from its back to its front. It is open above the wheels.
Vec3 hull(float a, float v) {
  // From the back: where, half as wide, its lower and its upper edge.
  static const std::vector<Vec4> kRows{
      {-22, 0, 8.8f, 8.8f},     {-21.6f, 8.4f, 5.8f, 11.6f}, {-20.2f, 11, 4.2f, 13.2f},
      {-18, 12, 3.6f, 13.9f},   {-13, 12.5f, 3.3f, 14.2f},   {-8, 12.6f, 3.2f, 14.2f},
      {0, 12.6f, 3.2f, 14.2f},  {8, 12.6f, 3.2f, 13.9f},     {13, 12.5f, 3.3f, 13.3f},
      {18, 11.9f, 3.7f, 12.4f}, {20.4f, 10.6f, 4.4f, 11.3f}, {21.8f, 8, 5.6f, 9.9f},
      {22.2f, 0, 7.8f, 7.8f}};
  const Vec4 row = pointAlong(kRows, v);
  // `beside` is the distance to the nearer axle in arch radii. Over an axle `arch` is 5 + 5.8 =
  // 10.8; from 5.8 away on it is 0, below every lower edge in the table, and so changes nothing.
  const float middle = (row.z + row.w) / 2, half = (row.w - row.z) / 2,
              beside = std::abs(std::abs(row.x) - kAxle) / kArch,
              arch = beside < 1 ? kWheel + kArch * std::sqrt(1 - beside * beside) : 0;
  return {row.y * squarer(std::cos(a), 0.5f),
          std::max(middle + half * squarer(std::sin(a), 0.6f), std::min(arch, row.w - 0.4f)), row.x};
}

constexpr float kEaves = 3 / 7.f, kBelt = 6 / 7.f;  // between them are the panes
constexpr float kSquare = 0.6f;                     // the smaller, the flatter are these

// The point of the cabin at an angle, and from its top down to the doors.
Vec3 cabin(float a, float v, float out = 0) {
  // Half as wide, its front and its back, how high
  static const std::vector<Vec4> kRows{{0, -4.5f, -4.5f, 25.4f},    {5.6f, 0.6f, -10, 25.2f},
                                       {8.3f, 3.6f, -13.4f, 24.4f}, {9.3f, 5.2f, -15, 22.8f},
                                       {9.9f, 7, -16, 20.4f},       {10.5f, 9, -17, 17.6f},
                                       {11, 11, -17.8f, 14.9f},     {12, 13.4f, -18.6f, 12.4f}};
  const Vec4 row = pointAlong(kRows, v);
  // `out` is added to both half axes, so a part can lie outside the cabin, or inside if it is
  // negative. Angle 0 looks to +x, a quarter turn to the front.
  return {(row.x + out) * squarer(std::cos(a), kSquare), row.w,
          (row.y + row.z) / 2 + ((row.y - row.z) / 2 + out) * squarer(std::sin(a), kSquare)};
}

void ringAround(Sculptor& it, float v, float thick) {
  it.surface(32, 6, [=](float u, float w) {
    const float a = w * kTurn;
    return cabin(u * kTurn, v, thick * std::cos(a)) + Vec3(0, -thick * std::sin(a), 0);
  });
}

// One looks in. The far panes are seen from inside.
void roof(Sculptor& it, Color paint) {
  // The minus turns the surface round, so its front is on the inside. It lies 0.2 within the panes
  // of `smallCarGlass`.
  it.paint({0.76f, 0.97f, 1.1f, 1}).surface(24, 3, [](float u, float v) {
    return cabin(-u * kTurn, kEaves + (kBelt - kEaves) * v, -0.2f);
  });
  it.paint(paint).surface(28, 2, [](float u, float v) { return cabin(u * kTurn, kBelt + (1 - kBelt) * v); });
  it.paint({0.96f, 0.86f, 0.76f, 1}).surface(20, 2, [](float u, float v) {
    return cabin(-u * kTurn, kEaves * v, -0.3f) - Vec3(0, 0.3f, 0);
  });
  it.paint(kWhite).surface(32, 6, [](float u, float v) { return cabin(u * kTurn, kEaves * v, 0.35f * v); });
  ringAround(it, kEaves, 0.5f);
  for (const float angle : {47.f, 133.f, -4.f, 184.f, 227.f, 313.f}) {
    std::vector<Vec4> post;
    for (int i = 0; i <= 4; ++i)
      post.emplace_back(cabin(glm::radians(angle), glm::mix(kEaves, kBelt, float(i) / 4)), 0.5f);
    it.sleeve(post, 1, 6, 5);  // its ends are hidden
  }
  ringAround(it.paint(kChrome), kBelt, 0.4f);
}

void seats(Sculptor& it) {
  it.paint({0.66f, 0.5f, 0.48f, 1}).surface(24, 1, [](float u, float v) {
    // A floor at the belt, which closes the body below the panes. Its middle is that of the belt's
    // front and back: (11 - 17.8) / 2 = -3.4.
    const Vec3 edge = cabin(u * kTurn, kBelt);
    return glm::mix(Vec3(0, edge.y, -3.4f), edge, v);
  });
  const Color leather{1.25f, 0.86f, 0.6f, 0.85f};
  for (const float side : {-4.6f, 4.6f})
    it.paint(leather)
        .box({side, 15.6f, -5}, {3, 3.4f, 1.3f}, 1)
        .box({side, 19.8f, -5}, {1.5f, 1, 0.9f}, 0.7f, 1);
  it.box({0, 14.6f, -14}, {7.6f, 2.4f, 1.3f}, 1, 1);
  std::vector<Vec4> ring;
  for (int i = 0; i <= 8; ++i) {
    const float a = float(i) * kTurn / 8;
    ring.emplace_back(-4.6f + 2.2f * std::sin(a), 17 + 1.9f * std::cos(a), 3 - 1.1f * std::cos(a), 0.3f);
  }
  it.paint(kDark).limb(ring, 1, 5).rod({-4.6f, 17, 3}, {-4.6f, 14, 5}, 0.4f);
}

void wheel(Sculptor& it, Vec3 at) {
  it.at(at, {0, at.x > 0 ? 0.f : 180.f, 0}).paint(kDark).surface(20, 8, [](float u, float v) {
    const float a = v * kTurn, out = 3.8f + 1.2f * squarer(std::cos(a), 0.7f);
    return Vec3(1.9f * squarer(std::sin(a), 0.7f), std::cos(u * kTurn) * out, std::sin(u * kTurn) * out);
  });
  it.paint(kWhite).ball({1, 0, 0}, {0.8f, 3, 3}, 12).paint(kChrome).ball({1.6f, 0, 0}, {0.6f, 1.5f, 1.5f}, 8);
  it.at();
}

// The edge above a wheel.
void arch(Sculptor& it, float side, float axle) {
  it.surface(6, 12, [=](float u, float v) {
    // The same circle as the opening in `hull`, from 8 to 172 degrees. The lip is 0.65 thick at
    // the top and thins to about 0.26 at its ends.
    const float a = glm::radians(8 + 164 * v), b = u * kTurn, thick = 0.2f + 0.45f * std::sin(a),
                out = kArch + thick * std::cos(b);
    return Vec3(side * 12.2f + thick * std::sin(b), kWheel + out * std::sin(a), axle + out * std::cos(a));
  });
}

// The gaps before and behind it.
void door(Sculptor& it, float side) {
  for (const float place : {0.43f, 0.55f})
    it.surface(1, 8, [=](float u, float v) {
      // Both sides go through falling angles, 42 to -42 or 222 to 138, so neither strip faces
      // inwards. The 0.05 lifts it off the body, or the two would flicker.
      return hull(glm::radians((side > 0 ? 0.f : 180.f) + 42 - 84 * v), place + 0.002f * u) +
             Vec3(side * 0.05f, 0, 0);
    });
}

void lamp(Sculptor& it, float side, Color paint) {
  it.at({side * 8.2f, 9.8f, 21.3f}, {0, side * 12, 0});
  it.paint(paint).ball({0, 0, -1}, {2.7f, 2.7f, 2}, 8);
  it.paint(kChrome).surface(18, 6, [](float u, float v) {
    const float a = u * kTurn, b = v * kTurn, out = 2.4f + 0.4f * std::cos(b);
    return Vec3(out * std::cos(a), out * std::sin(a), 0.5f + 0.4f * std::sin(b));
  });
  it.paint(shining(kLamp)).ball({0, 0, 0.4f}, {2.3f, 2.3f, 0.9f}, 10).at();
}

void bumper(Sculptor& it, float end) {
  std::vector<Vec4> bar;
  for (int i = -3; i <= 3; ++i) {
    const float a = 0.45f * float(i);
    bar.emplace_back(11.9f * std::sin(a), 5, end * (18.9f + 4 * std::cos(a)), 0.85f);
  }
  it.paint(kChrome).limb(bar, 1, 6);
  it.paint(kWhite).box({0, 5.2f, end * 23.6f}, {3, 1.2f, 0.4f}, 0.3f, 1);
}

void face(Sculptor& it) {
  it.paint(kChrome).box({0, 8.9f, 21.6f}, {4.2f, 1.5f, 0.8f}, 0.8f, 2);
  it.paint(kDark).box({0, 8.9f, 22.1f}, {3.7f, 1, 0.6f}, 0.5f, 1).paint(kChrome);
  it.box({0, 8.9f, 22.5f}, {3.7f, 0.25f, 0.4f}, 0.2f, 1);
  it.ball({0, 11.9f, 20}, {0.9f, 0.5f, 0.9f}, 6);
}

}  // namespace

MeshPtr smallCar(Color paint) {
  Sculptor it;
  it.paint(paint).surface(20, 48, [](float u, float v) { return hull(u * kTurn, v); });
  seats(it);
  roof(it, paint);
  face(it);
  for (const float side : {-1.f, 1.f}) {
    for (const float axle : {-kAxle, kAxle}) {
      // Paint is set each time, since `wheel` leaves it at chrome.
      arch(it.paint(paint), side, axle);
      wheel(it, {side * 11, kWheel, axle});
    }
    door(it.paint(Color(Vec3(paint) * 0.72f, 1)), side);
    lamp(it, side, paint);
    it.paint({0.85f, 0.2f, 0.24f, 1}).ball({side * 8.6f, 9.6f, -21}, {1.5f, 1.8f, 0.8f}, 8);
    it.paint(kChrome).box({side * 12.6f, 11.2f, -3}, {0.4f, 0.35f, 1.5f}, 0.3f, 1);  // a handle, and a mirror
    it.paint(paint).ball({side * 12, 14.8f, 5.4f}, {1.6f, 1.1f, 0.8f}, 8);
  }
  it.paint(kDark);  // where the wheels are
  // Fills the arches, or one could look through under the body. Its top at 10.4 stays below the
  // arch's 10.8.
  for (const float axle : {-kAxle, kAxle}) it.box({0, 7, axle}, {9.4f, 3.4f, 5.6f}, 0.1f, 1);
  for (const float end : {-1.f, 1.f}) bumper(it, end);
  return it.finish();
}

MeshPtr smallCarGlass() {
  Sculptor it;
  it.paint({0.72f, 0.9f, 1, 0.3f}).surface(28, 4, [](float u, float v) {
    return cabin(u * kTurn, kEaves + (kBelt - kEaves) * v);
  });
  it.paint({1, 1, 1, 0.5f});  // a gleam on each pane
  for (const float side : {0.f, 0.25f, 0.5f, 0.75f})
    for (const auto& [from, wide] : {std::pair(-0.1f, 0.2f), {0.18f, 0.07f}})
      it.surface(3, 4, [=](float u, float v) {
        // Slants the gleam: it moves by 0.4 from top to bottom. `squarer` with the inverse power
        // and `asin` undo what `cabin` does, so 0.3 becomes 0.134 and then 0.3 again, and the
        // width stays even across the pane.
        const float place = from + wide * u + 0.4f * (0.5f - v);
        return cabin(side * kTurn + std::asin(squarer(place, 1 / kSquare)), kEaves + (kBelt - kEaves) * v,
                     0.1f);
      });
  return it.finish();
}

void blossom(Sculptor& it, Vec3 at, Vec3 outwards, float radius, Color petals) {
  // The slightly tilted helper direction leaves `across` defined for flowers that look straight up
  // or straight along z; only along the helper itself would it vanish. `outwards` must not be
  // zero.
  const Vec3 front = glm::normalize(outwards), across = glm::normalize(glm::cross(Vec3(0, 0.1f, -1), front)),
             up = glm::cross(front, across);
  const auto disc = [&](int around, float out, float high, float wave) {
    it.surface(around, 1, [=, &at](float u, float v) {
      // `sin(a * 2.5)` is zero five times in a turn: there the edge is drawn in to 1 - `wave`,
      // between them it reaches `out`. So 0.5 makes five petals and 0 a plain disc.
      const float a = u * kTurn, far = v * out * (1 - wave + wave * std::sqrt(std::abs(std::sin(a * 2.5f))));
      return at + front * (high - 0.3f * out * v) + far * (across * std::sin(a) + up * std::cos(a));
    });
  };
  it.paint(petals);
  disc(20, radius, 0.3f * radius, 0.5f);
  it.paint(kSun);
  disc(5, radius * 0.34f, 0.42f * radius, 0);
}

void hedge(Sculptor& it, const Hedge& look) {
  const auto point = [&](float along, Vec2 place) {  // out to its right side, and up
    constexpr float kNear = 0.01f;
    // The direction comes from two points close by, so `line` is also asked a little below 0 and
    // above 1 and must answer there.
    const Vec3 way = glm::normalize(look.line(along + kNear) - look.line(along - kNear));
    return look.line(along) + glm::cross(kUp, way) * place.x + kUp * place.y;
  };
  const auto wave = [&](float along) { return std::sin(along * look.length * 0.42f); };
  const auto skin = [](float a) { return Vec2(squarer(std::cos(a), 0.55f), squarer(std::sin(a), 0.55f)); };
  // Remembers where the hedge begins, so the later tint touches only its leaves; blossoms come
  // after the tint and keep their colors.
  const size_t first = it.size();
  constexpr int kRound = 5;  // rows of each end
  const int rows = 2 * kRound + int(look.length / 2.8f);
  it.paint({0.53f, 0.8f, 0.46f, 1}).surface(14, rows, [&](float u, float v) {
    // Rows are counted from the nearer end. The first five follow a quarter circle as deep as
    // `half`; the rest are spread evenly and meet at 0.5. The hedge must be longer than twice
    // `half`, or its ends would overlap.
    const float row = std::min(v, 1 - v) * float(rows), angle = std::min(row / kRound, 1.f) * kTurn / 4;
    const float cap = look.half / look.length,
                from = cap * (1 - std::cos(angle)) +
                       std::max(row - kRound, 0.f) * (1 - 2 * cap) / float(rows - 2 * kRound),
                along = v < 0.5f ? from : 1 - from;
    const Vec2 out = std::sin(angle) * Vec2(look.half, look.high + 0.35f * wave(along)) * skin(u * kTurn);
    return point(along, {out.x, std::max(out.y, 0.f)});
  });
  const float foot = look.line(0).y;  // where little light gets
  it.tint(first, [&](Vec3 at) { return 0.72f + 0.28f * std::clamp((at.y - foot) / look.high, 0.f, 1.f); });
  constexpr float kApart = 4.6f;
  const int count = int(look.length / kApart);
  for (int i = 1; i < count; ++i) {
    // Angles from 0.5 to 1.4 keep the blossoms on the upper right side, the one the viewer sees.
    // Counting from 1 leaves the ends free, and `petals` must not be empty.
    const float along = float(i) / float(count), a = 0.95f + 0.45f * std::sin(float(i) * 2.4f);
    blossom(it, point(along, 1.06f * Vec2(look.half, look.high) * skin(a)),
            point(along, {std::cos(a), std::sin(a)}) - look.line(along), 2,
            look.petals[size_t(i) % look.petals.size()]);
  }
}

void planter(Grounds& place, float from, float to, float z) {
  constexpr float kHalf = 5, kTrough = 3.6f;
  const float half = (to - from) / 2;
  Sculptor it;
  it.paint(kCream).box({0, kTrough / 2, 0}, {half, kTrough / 2, kHalf}, 0.5f, 1);
  it.paint(kWhite).box({0, kTrough, 0}, {half + 0.5f, 0.5f, kHalf + 0.5f}, 0.4f, 1);
  // The line runs from +x to -x, which makes its right side, with the blossoms, look along +z.
  hedge(it,
        {.line = [=](float along) { return Vec3(half * (1 - 2 * along), kTrough, 0); }, .length = to - from});
  place.put(it.finish(), {(from + to) / 2, z});
  place.blockBox({from, z - 4}, {to, z + 4});
}

MeshPtr pigeon() {
  const Color feathers{0.72f, 0.74f, 0.86f, 1};
  Sculptor it;
  it.paint(feathers).ball({0, 2.6f, 0}, {1.7f, 1.7f, 2.6f}, 8).ball({0, 5.2f, 2}, {1.2f, 1.2f, 1.2f}, 7);
  it.paint({0.55f, 0.72f, 0.7f, 1}).ball({0, 4, 1.6f}, {1.1f, 1.4f, 1.1f}, 6);
  it.paint({0.56f, 0.58f, 0.74f, 1}).ball({0, 2.8f, -2.6f}, {1, 0.5f, 2}, 5);
  it.paint(kSun).ball({0, 5, 3.3f}, {0.4f, 0.3f, 0.7f}, 4).paint(kDark);
  for (const float side : {-1.f, 1.f}) it.ball({side, 5.5f, 2.5f}, Vec3(0.3f), 4);
  it.paint(kCoral);
  for (const float side : {-0.7f, 0.7f}) it.box({side, 0.6f, 0.2f}, {0.2f, 0.6f, 0.2f}, 0.1f, 1);
  return it.finish();
}

MeshPtr flowerTub(Color petals) {
  Sculptor it;
  it.paint({0.93f, 0.62f, 0.5f, 1}).surface(14, 3, [](float u, float v) {
    static constexpr Vec2 kPot[]{{6.9f, 7}, {7, 5.4f}, {6.2f, 5.2f}, {4.8f, 0}};
    const Vec2 point = between(kPot, v);
    return Vec3(std::cos(u * kTurn) * point.x, point.y, std::sin(u * kTurn) * point.x);
  });
  it.paint(kLeaf).ball({0, 7, 0}, {6.2f, 4.4f, 6.2f}, 9);
  for (int i = 0; i < 9; ++i) {
    // 2.4 radians is close to the golden angle, and the root spreads the flowers evenly. `out`
    // ends at about 0.85; beyond 1 the next root would be of a negative number.
    const float a = float(i) * 2.4f, out = 0.3f * std::sqrt(float(i));
    const Vec3 way{std::sin(a) * out, std::sqrt(1 - out * out), std::cos(a) * out};
    blossom(it, Vec3(0, 7, 0) + way * Vec3(6.2f, 4.4f, 6.2f), way, 2, i % 3 ? petals : kWhite);
  }
  return it.finish();
}

}  // namespace content::street
