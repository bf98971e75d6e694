/*
 * Builds trees, flowers, signs and small buildings as meshes, each from a Sculptor of its own that
 * `finish` turns into the result. Paint and place stay set until the next `paint` or `at`, so a
 * part depends on the calls before it, and an empty `at()` puts the place back. `tree` stands a
 * `crown` on a trunk; `crown` asks `facetOf` for the flat pieces of its balls and sets a `leaf` on
 * them. `gate`, `signpost` and `busSign` share `medallion`, and a factor `round` multiplies the
 * number of sides where a function has one.
 */
#include "content/places/things.h"

#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/roses.h"
#include "content/places/streetThings.h"

using namespace engine;
using namespace content::paint;

namespace content::things {

static const Color kRoseRed{0.98f, 0.5f, 0.62f, 1}, kSkyLight{0.72f, 0.9f, 1, 0.5f};

static Color lighter(Color color, float by) { return {glm::min(Vec3(color) * by, 1.f), color.a}; }

void leaf(Sculptor& it, Vec3 at, Vec3 out, float length, float turn) {
  // `out` must have length 1 and not point straight up or down, where this cross product is zero.
  const Vec3 right = glm::normalize(glm::cross(kUp, out)), up = glm::cross(out, right);
  const Vec3 along = length * (up * std::cos(turn) + right * std::sin(turn)),
             across = 0.5f * length * (right * std::cos(turn) - up * std::sin(turn));
  // The four corners give `at` plus and minus `along` and `across`: a rhombus, 2 * `length` long
  // and half as wide.
  it.surface(1, 1, [&](float u, float v) { return at + (v - u) * across + (1 - u - v) * along; });
}

// The middle of the bough's flat piece that lies this way, and where it looks.
struct Facet {
  Vec3 at, out;
};
static Facet facetOf(const Bough& bough, Vec3 way) {
  const auto around = float(bough.detail), along = float(std::max(bough.detail * 2 / 3, 4));  // as a ball's
  // `way` must have length 1. Finds its column and row in the ball's grid, which only fits if
  // `ball` divides itself as here: a `detail` of 15 gives 15 columns and 10 rows. Columns may be
  // negative, as the angles go round.
  const float column = std::floor(std::atan2(way.z, way.x) / kTurn * around),
              row = std::floor(std::acos(way.y) / glm::pi<float>() * along);
  const auto corner = [&](float right, float down) {
    const float a = (column + right) / around * kTurn, b = (row + down) / along * glm::pi<float>();
    return bough.at + bough.radius * Vec3(std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a));
  };
  const Vec3 a = corner(0, 0), b = corner(1, 0), c = corner(0, 1), d = corner(1, 1);
  // The cross product of the two diagonals also works at the pole, where two corners coincide. Its
  // sign depends on their order, so it is turned to the side of `way`.
  const Vec3 out = glm::normalize(glm::cross(b - c, d - a));
  return {(a + b + c + d) / 4.f, glm::dot(out, way) < 0 ? -out : out};
}

MeshPtr crown(const std::vector<Bough>& boughs, Color leaves, float length, int leavesOfEach) {
  Sculptor it;
  // `boughs` must not be empty. The first one also sets the middle from which the light is
  // reckoned below.
  float foot = boughs[0].at.y, top = foot;
  for (const Bough& bough : boughs) {
    foot = std::min(foot, bough.at.y - bough.radius);
    top = std::max(top, bough.at.y + bough.radius);
    it.paint(leaves).ball(bough.at, Vec3(bough.radius), bough.detail);
    std::vector<Vec3> taken;
    for (int i = 0; i < leavesOfEach; ++i) {  // where no other bough covers them
      const float y = 0.95f - 1.5f * float(i) / float(leavesOfEach), flat = std::sqrt(1 - y * y),
                  a = float(i) * 2.4f;
      // Flat on it, or one would see their edges around the crown.
      const auto [middle, out] = facetOf(bough, {flat * std::sin(a), y, flat * std::cos(a)});
      const Vec3 at = middle + 0.01f * bough.radius * out;
      // Two directions in one piece give the very same point, so an exact comparison finds the
      // second leaf. Covered places are remembered, too.
      if (std::ranges::count(taken, at)) continue;
      taken.push_back(at);
      // The tenth on top of the radius also leaves out leaves close to where two boughs meet.
      if (std::ranges::any_of(boughs, [&](const Bough& other) {
            return &other != &bough && glm::distance(at, other.at) < 1.1f * other.radius;
          }))
        continue;
      leaf(it.paint(lighter(leaves, i % 3 ? 1.09f : 0.94f)), at, out, length, 0.5f * std::sin(float(i) * 5));
    }
  }
  // Lighter towards its top, and lit as a whole: no bough stands out.
  it.tint(0, [=](Vec3 at) { return glm::mix(0.8f, 1.16f, (at.y - foot) / (top - foot)); });
  const MeshPtr mesh = it.finish();
  // After `finish`, as it works on the mesh's normals. Each is bent halfway towards the direction
  // from the first bough's middle, so light runs over the crown as over one ball.
  for (size_t i = 0; i < mesh->normals.size(); ++i)
    mesh->normals[i] = glm::normalize(mesh->normals[i] + glm::normalize(mesh->positions[i] - boughs[0].at));
  return mesh;
}

MeshPtr tree(Color leaves, float high, int round) {
  Sculptor it;
  // The trunk ends at 0.6 of `high`, hidden in the first bough, which begins at 0.46. The second
  // bough reaches 1.05 of `high`, a little above the value asked for.
  it.paint({0.62f, 0.43f, 0.32f, 1})
      .lathe({{1.8f, high * 0.6f}, {2.3f, high * 0.3f}, {3.4f, 0}}, 9 * round, 1);
  const std::vector<Bough> boughs{{{0, high * 0.72f, 0}, 0.26f * high, 15 * round},
                                  {{high * 0.14f, high * 0.86f, high * 0.06f}, 0.19f * high, 12 * round},
                                  {{-high * 0.17f, high * 0.66f, high * 0.1f}, 0.17f * high, 12 * round},
                                  {{high * 0.15f, high * 0.62f, -high * 0.1f}, 0.17f * high, 12 * round}};
  return it.paint(Color(1)).add(*crown(boughs, leaves, 0.027f * high, 44)).finish();
}

MeshPtr pine(Color leaves, int round) {
  Sculptor it;
  it.paint({0.55f, 0.38f, 0.3f, 1}).limb({{0, 0, 0, 2.6f}, {0, 16, 0, 2}}, 1, 8 * round);
  for (int i = 0; i < 3; ++i) {
    // Each tier is 24 high but starts only 15 above the last, so they overlap by 9 and leave no
    // gap.
    const float foot = 12 + 15 * float(i), wide = 17 - 4 * float(i);
    it.paint(lighter(leaves, 0.92f + 0.1f * float(i)))
        .lathe({{0, foot + 24}, {2, foot + 22}, {wide, foot + 2}, {wide * 0.9f, foot}, {0, foot + 2}},
               12 * round);
  }
  return it.finish();
}

MeshPtr bush(Color leaves, Color blossom, int round) {
  Sculptor it;
  it.paint(leaves)
      .ball({0, 5, 0}, {9, 7, 8}, 12 * round)
      .paint(lighter(leaves, 1.1f))
      .ball({6, 4, 2}, {6, 5.4f, 6}, 10 * round);
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, up = 0.35f + 0.07f * float(i);
    // Has length 1, rising from 20 to 52 degrees. The radii are 0.2 more than those of the first
    // ball, so the blossoms sit on its leaves.
    const Vec3 way{std::cos(a) * std::cos(up), std::sin(up), std::sin(a) * std::cos(up)};
    street::blossom(it, Vec3(0, 5, 0) + way * Vec3(9.2f, 7.2f, 8.2f), way, 1.8f, blossom);
  }
  return it.finish();
}

MeshPtr bench(Color wood, Color legs) {
  Sculptor it;
  it.paint(legs);
  for (float x : {-11.f, 11.f}) {
    it.box({x, 3.5f, 3.6f}, {0.8f, 3.5f, 0.8f}, 0.3f, 1).box({x, 6.2f, -1}, {0.8f, 0.6f, 5}, 0.3f, 1);
    it.at({x, 7.8f, -6.3f}, {-6.8f, 0, 0}).box(Vec3(0), {0.8f, 7.8f, 0.6f}, 0.3f, 1).at();  // behind the back
  }
  it.paint(wood);
  for (float z : {-2.6f, 0.6f, 3.8f}) it.box({0, 7.4f, z}, {13.5f, 0.7f, 1.4f}, 0.3f, 1);
  // The boards lean as the posts do: 0.12 is the tangent of 6.8 degrees. The upper one lies at
  // -5.4 - 3.6 * 0.12 = -5.83.
  for (float y : {11.f, 14.6f}) it.box({0, y, -5.4f - (y - 11) * 0.12f}, {13.5f, 1.4f, 0.6f}, 0.3f, 1);
  return it.finish();
}

MeshPtr lamp() {
  Sculptor it;
  it.paint({0.32f, 0.36f, 0.5f, 1}).lathe({{0, 46}, {0.9f, 46}, {0.8f, 6}, {2.2f, 3}, {2.8f, 0}}, 10, 1);
  it.paint(lamplit(kWhite)).ball({0, 50, 0}, {4, 4.6f, 4}, 16);
  it.paint({0.32f, 0.36f, 0.5f, 1}).lathe({{0, 57}, {1, 56}, {5.2f, 53.4f}, {5, 52.8f}}, 12, 1);
  return it.paint(lamplit(kWhite)).lathe({{5, 52.8f}, {0, 53.6f}}, 12, 1).finish();
}

MeshPtr flowers(Color color, int round) {
  Sculptor it;
  for (int i = 0; i < 7; ++i) {
    const float a = float(i) * 2.4f, r = 1.6f * std::sqrt(float(i));
    const Vec3 foot{std::cos(a) * r, 0, std::sin(a) * r};
    const float high = 3.4f + float(i % 3) * 0.8f;
    it.paint(kLeaf).rod(foot, foot + Vec3(0, high, 0), 0.3f, 3 * round);
    it.paint({0.5f, 0.79f, 0.44f, 1});  // leaves, bent outwards
    for (const float turn : {20.f, 190.f}) {
      const float yaw = glm::radians(turn + 50 * float(i));
      const Vec3 out{std::sin(yaw), 0, std::cos(yaw)}, side{out.z, 0, -out.x};
      it.surface(1, 2, [=](float u, float v) {
        // `v` is 0 at the tip, 0.5 in the middle and 1 at the foot, the three rows of two steps.
        // For `high` 4 they stand at 3, 1.95 and 0, so the leaf rises steeply first and then bends
        // over.
        const float way = 1 - v, wide = v == 0 ? 0 : v < 1 ? 0.75f : 0.4f;
        return foot + out * (2.4f * way) + side * (wide * (2 * u - 1)) +
               kUp * (high * 0.75f * way * (1.6f - 0.6f * way));
      });
    }
    it.paint(color).ball(foot + Vec3(0, high, 0), {1.3f, 0.7f, 1.3f}, 7 * round);
    it.paint(kSun).at(foot + Vec3(0, high, 0)).lathe({{0, 1}, {0.55f, 0.5f}}, 5, 1).at();
  }
  return it.finish();
}

// Five blunt petals around a yellow dot.
MeshPtr daisy(Color petals) {
  const auto star = [](int corners, float out, float notch, float high) {
    return [=](float u, float v) {
      // Of every three corners one is a notch and two are out, which makes the petals blunt. With
      // 15 corners that is five petals; the last corner counts as 15 and so matches corner 0.
      const bool isNotch = int(std::lround(u * float(corners))) % 3 == 0;
      const float a = -u * kTurn, r = v * (isNotch ? notch : out);
      return Vec3(std::sin(a) * r, high, std::cos(a) * r);
    };
  };
  Sculptor it;
  it.paint(petals).surface(15, 1, star(15, 1.25f, 0.7f, 0));
  return it.paint(kSun).surface(6, 1, star(6, 0.4f, 0.4f, 0.03f)).finish();
}

// A round sign with a face on both sides.
static void medallion(Sculptor& it, Vec3 at, float radius, Color rim, Emblem emblem) {
  constexpr float kThick = 1.6f;
  const MeshPtr face = roundSign(emblem, rim);
  it.paint(rim).at(at).surface(32, 1, [=](float u, float v) {
    const float a = u * kTurn;
    return Vec3(std::sin(a) * radius, std::cos(a) * radius, (1 - 2 * v) * kThick);
  });
  it.paint(Color(1));
  // The back gets half a turn, so the emblem is not mirrored when read from behind.
  for (const float yaw : {0.f, 180.f})
    it.at(at + Vec3(0, 0, yaw > 0 ? -kThick : kThick), {0, yaw, 0}, Vec3(radius)).add(*face);
  it.at();
}

// Two pillars with lanterns and an arch with the sign as its keystone, low enough to be seen whole from near.
// Roses climb up both sides.
MeshPtr gate(Color color, Emblem sign) {
  Sculptor it;
  for (const float x : {-kGatePillar, kGatePillar}) {
    it.paint(kStone).box({x, 3, 0}, {4.6f, 3, 4.6f}, 1, 1);
    it.paint(kCream).box({x, 16, 0}, {3, 13, 3}, 0.8f, 1);
    it.paint(color).box({x, 29.6f, 0}, {4.3f, 1.5f, 4.3f}, 0.9f, 1);
    it.paint(lamplit(kWhite)).ball({x, 34, 0}, {2.7f, 3.4f, 2.7f}, 8);
    it.paint(color).surface(8, 1, [x](float u, float v) {  // a cap
      const float a = u * kTurn;
      return Vec3(x + 3.6f * v * std::cos(a), 39.6f - 3.6f * v, 3.6f * v * std::sin(a));
    });
  }
  it.surface(7, 10, [](float u, float v) {
    const float a = glm::pi<float>() * v, b = u * kTurn, out = 1.9f * std::cos(b);
    return Vec3(std::cos(a) * (20 + out), 30 + std::sin(a) * (13.5f + out), -1.9f * std::sin(b));
  });
  medallion(it, {0, 43, 0}, 8.8f, color, sign);
  it.paint(Color(1));
  constexpr Vec4 kRoses[]{{-25, 4, 4, 5.4f},          {-21.4f, 11, 3.4f, 3.8f}, {-24.6f, 17, 3.6f, 4.6f},
                          {-21.4f, 23, 3.4f, 3.4f},   {-25.4f, 27, 4.4f, 3.8f}, {-17.6f, 36.4f, 2, 3.6f},
                          {-12, 41.6f, 1.8f, 4.8f},   {25, 3.4f, 4, 4.8f},      {21.6f, 9.4f, 3.4f, 3.6f},
                          {24.4f, 14.6f, 3.6f, 3.2f}, {13, 40.8f, 1.8f, 4}};  // and their sizes
  // Turned by their height times 37 degrees, so copies of one mesh don't look alike: at 4 it is
  // 148, at 11 it is 407, or 47.
  for (const Vec4& each : kRoses)
    it.at(Vec3(each), {0, 0, each.y * 37}, Vec3(each.w)).add(each.w > 4.2f ? *roses(3) : *roses(1)).at();
  return it.finish();
}

// The sign hangs from an arm. People look over it, so it is low.
MeshPtr signpost(Color color, Emblem sign, float side) {
  constexpr float kHigh = 20, kOut = 7.4f;
  // Only the sign of `side` counts; a plain 0 hangs it towards +x.
  const float out = std::copysign(1.f, side);
  Sculptor it;
  it.paint(kWood).box({0, kHigh / 2, 0}, {1.1f, kHigh / 2, 1.1f}, 0.5f, 1);
  it.box({out * 5, kHigh - 2, 0}, {7, 0.8f, 0.8f}, 0.5f, 1);
  it.paint(color).ball({0, kHigh + 0.8f, 0}, Vec3(1.8f), 11);
  it.paint(kDark).box({out * kOut, kHigh - 3.4f, 0}, {0.4f, 1, 0.4f}, 0.2f, 1);
  medallion(it, {out * kOut, kHigh - 10, 0}, 6, color, sign);
  it.paint(kLeaf).ball({-out, 1.4f, 1}, {3.6f, 2.2f, 2.6f}, 11);
  for (const float x : {-3.f, 0.4f}) it.paint(kRoseRed).ball({out * x, 3.2f, 2.4f}, Vec3(1), 8);
  return it.finish();
}

// With light inside, and a picture of the beach on one half of its wall.
MeshPtr busStop() {
  constexpr float kWall = -5;
  Sculptor it;
  it.paint(kWhite);
  for (const float x : {-18.f, 18.f}) it.box({x, 17, kWall}, {1, 17, 1}, 0.6f, 1);
  it.paint(Color(1));
  // The front must come last: the sun below is placed from where the loop leaves off, with no
  // turn.
  for (const float yaw : {180.f, 0.f}) {  // its back, and its front with the sun
    it.at({8.6f, 20, kWall}, {0, yaw, 0}).add(window({7.8f, 10.4f}, kWhite, {.hasBars = false}));
    it.at({-8.6f, 20, kWall}, {0, yaw, 0})
        .add(window({7.8f, 10.4f}, kCoral, {.hasBars = false, .glass{{kSkyLight, kSkyLight, kSkyLight}}}));
  }
  disc(it.paint(shining(kSun)), {-3, 4, 0.9f}, Vec2(3), 12);
  it.paint(shining({0.3f, 0.72f, 0.9f, 1})).at({-8.6f, 13.4f, kWall + 1.2f}, Vec3(0), {15.6f, 7.6f, 0.2f});
  // `add` uses the paint and place set before it: this box takes those of the statement above, and
  // the parasol those set at the end of this one.
  it.add(*boxMesh()).paint(Color(1)).at({-8, 18.6f, kWall + 1.6f}, Vec3(0), Vec3(6.4f));
  it.add(*relief(Emblem::Parasol));
  it.paint(kSun).at({0, 35, 0}, {8, 0, 0}).box(Vec3(0), {21, 1.6f, 9}, 1.2f, 2).at();
  it.paint(lamplit(kWhite)).at({0, 33.2f, 6.6f}, Vec3(0), {34, 1.2f, 1.2f}).add(*boxMesh()).at();
  it.paint(kWood).box({0, 8, -1.4f}, {15, 0.9f, 3}, 0.7f, 1);
  for (const float x : {-11.f, 11.f}) it.box({x, 4, -1.4f}, {1, 4, 2}, 0.6f, 1);
  return it.finish();
}

MeshPtr busSign() {
  Sculptor it;
  it.paint(kDark).lathe({{0.9f, 40}, {0.9f, 1}, {3, 0}}, 8);
  medallion(it, {0, 47, 0}, 8, kSun, Emblem::Bus);  // over the roof of the shelter
  return it.finish();
}

// A small signpost: a map on a board, and the number on an arrow that points to both sides.
MeshPtr zoneSign() {
  Sculptor it;
  it.paint(kWood).box({0, 12, -1}, {1, 12, 0.9f}, 0.6f, 1);
  it.paint(kCream).box({0, 21, 0}, {6.4f, 5, 0.6f}, 0.5f, 1).paint(Color(1));
  for (const float yaw : {0.f, 180.f})
    it.at({0, 21, yaw > 0 ? -0.5f : 0.5f}, {0, yaw, 0}, Vec3(6)).add(*relief(Emblem::Map));
  for (const float side : {-1.f, 1.f})
    it.paint(kCoral)
        .at({side * 3.5f, 26.6f, 0}, {0, 0, side * -20})
        .box(Vec3(0), {4.4f, 0.8f, 1.8f}, 0.6f, 1);
  it.paint({0.45f, 0.35f, 0.9f, 1}).at().box({0, kZoneNumber, 0}, {6, 2.9f, 0.8f}, 0.4f, 1);
  // Squares on their corners are the arrow's points: half a diagonal is 2.05 * 1.414 = 2.9, the
  // board's half height, so the edges meet.
  for (const float side : {-1.f, 1.f})
    it.at({side * 6, kZoneNumber, 0}, {0, 0, 45}).box(Vec3(0), {2.05f, 2.05f, 0.8f}, 0.4f, 1);
  return it.at().finish();
}

MeshPtr cottage() {
  Sculptor it;
  it.paint({1, 0.94f, 0.84f, 1}).box({0, 15, 0}, {27, 15, 20}, 1, 1);
  // The gable: a square on its corner, whose half diagonal of 26.3 fits within the walls' 27, with
  // its lower half hidden in them.
  it.at({0, 30, 0}, {0, 0, 45}).box(Vec3(0), {18.6f, 18.6f, 19.4f}, 0.6f, 1);
  for (const float side : {-1.f, 1.f}) {
    // 22 * 0.707 = 15.6, so the upper ends pass the middle by 0.2 and close the ridge.
    it.paint(kCoral).at({side * 15.4f, 43.6f, 0}, {0, 0, side * -45}).box(Vec3(0), {22, 1.8f, 24}, 1, 1);
    it.at().paint(kWhite).box({side * 16, 16, 20}, {6.4f, 7.4f, 0.8f}, 0.5f, 1);
    it.paint(shining({0.66f, 0.9f, 1, 1})).box({side * 16, 16, 20.6f}, {5, 6, 0.7f}, 0.4f, 1);
    it.paint(kLeaf).ball({side * 16, 3, 24}, {10, 5, 5}, 8);
  }
  it.paint(kMint).box({0, 11, 20}, {5.4f, 11, 1}, 0.7f, 1).paint(kSun).ball({3.6f, 10, 21.4f}, Vec3(0.9f), 6);
  it.paint(shining({0.66f, 0.9f, 1, 1})).ball({0, 38, 19.6f}, {4.6f, 4.6f, 1}, 10);
  it.paint(kCream).box({14, 52, -8}, {4, 10, 4}, 0.6f, 1);
  return it.finish();
}

MeshPtr parasol(Color color) {
  Sculptor it;
  it.paint(kWhite).limb({{0, 0, 0, 0.8f}, {0, 44, 0, 0.7f}}, 1, 6);
  for (int i = 0; i < 8; ++i) {
    const float from = float(i) * 0.785f;
    it.paint(i % 2 ? kWhite : color).surface(4, 6, [from](float u, float v) {
      // 1.45 is a little less than a quarter turn, so the cloth ends at about 35.6, still sloping
      // outwards, 25.8 from the stick.
      const float a = from + (1 - u) * 0.785f, out = 26 * std::sin(v * 1.45f);
      return Vec3(std::sin(a) * out, 34 + 13 * std::cos(v * 1.45f), std::cos(a) * out);
    });
  }
  return it.finish();
}

}  // namespace content::things
