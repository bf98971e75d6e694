/*
 * Builds each prop from simple solids in a Sculptor or, where single faces need their own corners,
 * from quads in a plain Mesh. Paint and place hold for the shapes that follow them, so both are
 * set before a shape, and block puts the place back when it is done. Quad meshes go through
 * finished and are added under white paint, as they bring their own colours. The crowd of tiers
 * comes from sums of row and seat, not from chance, so the same arguments seat the same people.
 * Functions that return a mesh finish it; tyres and addRoof draw into the caller's Sculptor and
 * leave it open.
 */
#include "content/races/scenery.h"

#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/things.h"

using namespace engine;
using namespace content::paint;

namespace content::scenery {

// Multiplies red, green and blue and caps them at 1, so a factor below 1 darkens. Alpha stays as
// it is.
static Color lighter(Color color, float by) { return {glm::min(Vec3(color) * by, 1.f), color.w}; }

// With flat sides and sharp edges.
static void block(Sculptor& it, Vec3 center, Vec3 size) { it.at(center, Vec3(0), size).add(*boxMesh()).at(); }

MeshPtr startArch(float half) {
  constexpr float kHigh = 190, kCell = 16, kBeside = 185;  // nobody at the edge starts behind a post
  Sculptor it;
  for (const float z : {-half - kBeside, half + kBeside}) {
    it.paint(kWhite);
    block(it, {0, kHigh / 2 + 10, z}, {16, kHigh + 20, 16});
    it.paint(kCoral);
    // The bands are 17 across on posts of 16, so they stand out by half a unit and their sides
    // don't coincide with those of the post.
    for (const float y : {30.f, 90.f, 150.f}) block(it, {0, y, z}, {17, 26, 17});
  }
  // The number of cells is rounded down so that they stay square, and the row is centred. A half
  // of 100 gives 586 / 16, so 36 cells with their middles from -280 to 280.
  const int cells = int((half + kBeside + 8) * 2 / kCell);
  const float from = -float(cells - 1) * kCell / 2;
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < cells; ++i) {
      it.paint((i + row) % 2 ? kDark : kWhite);
      block(it, {0, kHigh + 8 + kCell * float(row), from + kCell * float(i)}, {14, kCell, kCell});
    }
  // At x = -8 they are on the side that is met by whoever drives along +x. The dark board behind
  // them reaches only to -5.
  for (int i = -2; i <= 2; ++i)  // lights
    it.paint({Vec3(i == 2 ? kLeaf : kCoral), 0.5f}).ball({-8, kHigh - 14, 34 * float(i)}, {6, 11, 11}, 9);
  it.paint(kDark);
  block(it, {0, kHigh - 14, 0}, {10, 28, 180});
  return it.finish();
}

// On a board from one height to another. Whoever sees its front has +x to the left.
static void addChevron(Mesh& to, float x, Vec2 heights, bool pointsLeft, Color color) {
  // The front of a board lies at 1.5, so chevrons at 1.8 float just before it.
  constexpr float kThick = 10, kDeep = 9, kBefore = 1.8f;
  // Left for the viewer is +x, so a chevron that points left has its middle shifted by a positive
  // amount.
  const float point = pointsLeft ? kDeep : -kDeep, middle = (heights.x + heights.y) / 2;
  for (const float y : {heights.x, heights.y}) {
    Vec3 corners[4]{{x, y, kBefore},
                    {x + kThick, y, kBefore},
                    {x + kThick + point, middle, kBefore},
                    {x + point, middle, kBefore}};
    // The upper half mirrors the lower one, which would turn its corners the wrong way round.
    // Swapping the second and fourth makes them clockwise again. With heights of 19 and 57 this is
    // the quad from 57 down to 38.
    if (y > middle) std::swap(corners[1], corners[3]);
    addQuad(to, corners, color);
  }
}

static MeshPtr board(float wide, Vec2 heights, Mesh arrows, Color frame, bool shines = false) {
  Sculptor it;
  const Vec3 middle{0, (heights.x + heights.y) / 2, 0}, size{wide, heights.y - heights.x, 3};
  it.paint({0.6f, 0.61f, 0.7f, 1});
  constexpr float kDeep = 60;  // slopes lie lower than the road
  // The legs are centred so that they end kDeep below the ground and overlap the back of the
  // board. With a lower edge at 14 they are 88 long and go from -60 up to 28.
  for (const float side : {-0.33f, 0.33f})
    block(it, {side * wide, heights.x - kDeep / 2, -2}, {4, heights.x * 2 + kDeep, 4});
  it.paint(frame);
  // The frame is 2.5 wider on each side and lies 0.8 further back, so it shows as a rim around the
  // white board.
  block(it, middle - Vec3(0, 0, 0.8f), size + Vec3(5, 5, 0));
  it.paint(shines ? shining(kWhite) : kWhite);
  block(it, middle, size);
  return it.paint(Color(1)).add(*finished(std::move(arrows))).finish();
}

MeshPtr arrow(Color color, bool pointsLeft, bool shines) {
  Mesh arrows;
  for (const float x : {-15.f, 7.f}) addChevron(arrows, x, {19, 57}, pointsLeft, color);
  return board(60, {14, 62}, std::move(arrows), color, shines);
}

MeshPtr parting(Color color) {
  Mesh arrows;
  for (const float x : {14.f, 36.f, 58.f}) {
    addChevron(arrows, x, {32, 78}, true, color);
    // A chevron extends from x to x + 10, so its mirror image starts at -x - 10: 14 to 24 on one
    // side, -24 to -14 on the other.
    addChevron(arrows, -x - 10, {32, 78}, false, color);
  }
  return board(170, {26, 84}, std::move(arrows), color);
}

// Two round eyes and a laugh, on a head that looks along +z. Near by they are smooth. Joy closes
// the eyes.
static void addFace(Mesh& faces, Vec3 head, bool isNear, bool isJoyful) {
  // Draws an oval as a stack of quads, from its lowest point up to `top`, where 1 is the whole
  // oval and 0 its lower half.
  const auto oval = [&](Vec2 middle, Vec2 half, float top, int rows, Color color) {
    const auto edge = [&](float side, int row) {
      // The factor 0.8 keeps the ends about 0.45 wide instead of closing them to a point, so even
      // a single row has a width at both of its edges.
      const float y = glm::mix(-1.f, top, float(row) / float(rows)), wide = std::sqrt(1 - 0.8f * y * y);
      const Vec2 at = middle + Vec2(side * wide, y) * half;
      // Follows a sphere with a radius of about 6.78, a little more than the 6.6 of the head. The
      // depth is taken at the middle's x, so both ends of a row are equally deep and its edge is
      // straight.
      return head + Vec3(at, std::sqrt(46 - middle.x * middle.x - at.y * at.y));
    };
    for (int row = 0; row < rows; ++row)
      addQuad(faces, {edge(1, row), edge(1, row + 1), edge(-1, row + 1), edge(-1, row)}, color);
  };
  for (const float side : {-2.3f, 2.3f})
    oval({side, -0.8f}, isJoyful ? Vec2(1.2f, 0.4f) : Vec2(0.8f, 1.2f), 1, isNear ? 6 : 2, kDark);
  // With a top of 0 the mouth ends in a straight upper edge, which makes it a laugh.
  oval({0, -2.3f}, {1.9f, 1.7f}, 0, isNear ? 5 : 1, {0.84f, 0.3f, 0.34f, 1});
}

// What they do with their hands.
enum class Cheer { None, BothArms, Flag };

// Hands are so round, or 0: then they are ends of the arms, for the distance.
static void addArms(Sculptor& it, Cheer cheer, Color clothes, Color skin, Color fan, int hands) {
  const auto arm = [&](float side) {
    const Vec3 wrist{side * 9, 20, 2};
    it.paint(clothes).rod({side * 5.4f, 11, 0}, wrist, 2, hands ? 7 : 5).paint(skin);
    if (hands)
      it.ball(wrist + Vec3(side * 0.5f, 1.8f, 0), {2.4f, 2.8f, 2.2f}, hands);
    else
      it.rod(wrist, wrist + Vec3(side, 3, 0), 1.9f, 5);
  };
  // Without hands nothing is drawn here: at a distance, whoever doesn't cheer has no arms.
  if (cheer == Cheer::None) {
    if (hands)
      for (const float side : {-1.f, 1.f})  // their hands lie before them
        it.paint(clothes)
            .limb({{side * 5.6f, 11.4f, 0, 2.1f}, {side * 7.4f, 8.4f, 4, 2}, {side * 4.6f, 8.6f, 8, 1.8f}}, 1,
                  7)
            .paint(skin)
            .ball({side * 3.4f, 8.8f, 9}, Vec3(2.2f), hands);
    return;
  }
  arm(1);
  if (cheer == Cheer::BothArms) return arm(-1);
  // u goes from the loose end at x = 21 to the stick at x = 10. The stick starts at y = 24, within
  // the top of the raised hand.
  it.paint(fan).surface(1, 1, [](float u, float v) { return Vec3(10 + 11 * (1 - u), 36 - 7 * v, 2); });
  it.paint(kWhite).rod({10, 24, 2}, {10, 36, 2}, 0.5f, 3);
}

// Somebody who sits at (0, 0, 0), without what nobody sees. The hair is short, long or a bun, or below a cap.
static MeshPtr spectator(Color clothes, Color skin, Color hair, int kind, int detail) {
  // tiers passes the same middle of the head to addFace, whose sphere is fitted to this radius.
  // Change them together.
  constexpr Vec3 kHead{0, 20, 0}, kHair{0, 22.2f, -1.8f}, kHeadSize(6.6f), kHairSize{7.2f, 6.2f, 6.8f};
  Sculptor it;
  it.paint(clothes).block({0, 5, 0}, {6.4f, 10.6f, 4.8f}, 1.3f, detail > 7 ? 8 : 6);
  it.paint(skin).ball(kHead, kHeadSize, detail).paint(hair).ball(kHair, kHairSize, detail);
  if (kind == 1) it.ball({0, 17, -3.6f}, {7.4f, 7.6f, 4.4f}, detail - 1);
  if (kind == 2) it.ball({0, 29, -2}, Vec3(3.2f), detail - 2);
  // For a cap the `hair` colour is that of the cap: the ball of hair becomes its crown, and this
  // flat ball its peak.
  if (kind == 3) it.ball({0, 22.6f, 4}, {5.6f, 0.9f, 6}, detail - 1);
  // Dividing by the size turns each ball into a sphere of radius 1. The limit of 0.99 takes what
  // is buried in it but spares points on its own surface.
  const auto isInside = [](Vec3 at, Vec3 ball, Vec3 size) { return glm::length((at - ball) / size) < 0.99f; };
  it.omit(
      [&](Vec3 at) { return at.y < 0 || isInside(at, kHead, kHeadSize) || isInside(at, kHair, kHairSize); });
  return it.finish();
}

static constexpr float kSeat = 20, kDeep = 24;

MeshPtr tiers(int seats, Color roof, int rows, const std::function<bool(int, int)>& isFree, int front,
              int crowd) {
  constexpr float kStep = 15;
  const Color clothes[] = {kCoral, kSun, kSky, kMint, kLilac, kWhite},
              skins[] = {{1, 0.85f, 0.74f, 1}, {0.8f, 0.58f, 0.44f, 1}},
              hairs[] = {{0.24f, 0.17f, 0.15f, 1}, {0.4f, 0.26f, 0.18f, 1}, kDark, {0.78f, 0.52f, 0.3f, 1}};
  const float wide = kSeat * float(seats);
  Sculptor it;
  for (int row = 0; row < rows; ++row) {
    // Each row is a solid step from the ground up, 24 further back and 15 higher than the one
    // before: row 2 is at z = -48 and 52 high.
    const float z = -kDeep * float(row), high = 22 + kStep * float(row);
    it.paint(row % 2 ? kWhite : lighter(roof, 1.1f));
    block(it, {0, high / 2, z}, {wide, high, kDeep});
    it.paint(row % 2 ? lighter(roof, 1.1f) : kWhite);
    block(it, {0, high + 3.5f, z + 10}, {wide, 7, 3});  // they sit behind it
    for (int i = 0; i < seats; ++i) {
      // All looks derive from this number. Row 1, seat 3 and crowd 0 give 21 + 11 + 4 = 36: the
      // seat is taken, the hair is long and the clothes are kCoral. It must not be negative,
      // because its remainders are used as indices.
      const int who = i * 7 + row * 11 + i * i % 5 + crowd;
      if (isFree ? isFree(row, i) : who % 11 == 0) continue;
      const Vec3 at{kSeat * (float(i) + 0.5f) - wide / 2, high, z};
      // One in seven numbers gives a cap. The entry for them in kCheers, at index 3, is None, so
      // raised arms don't meet a cap.
      const int kind = who % 7 == 3 ? 3 : who % 5 % 3;
      const auto one =
          spectator(clothes[(who + who / 6) % 6], skins[(who + row) % 3 == 0],
                    kind == 3 ? clothes[who % 5] : hairs[who % 4], kind, std::max(front - 5 * row, 7));
      Mesh face;
      // Just the first row can have smooth faces and hands, and only if `front` is above 7. The
      // heads lose 5 per row but stay at 7 or more: 16, 11, 7, 7.
      const bool isNear = row == 0 && front > 7;
      addFace(face, {0, 20, 0}, isNear, who / 2 % 3 == 1);
      // Turns each one by up to 20 and 6 degrees either way and scales by 0.94 to 1.06. Body, face
      // and arms are all drawn at this place, so no block may come between them: it would put the
      // place back.
      it.at(at, {0, float(who * 7 % 41) - 20, float(who * 5 % 13) - 6}, Vec3(0.94f + 0.04f * float(who % 4)));
      it.paint(Color(1)).add(*one).add(*finished(std::move(face)));
      constexpr Cheer kCheers[]{Cheer::BothArms, Cheer::None, Cheer::Flag, Cheer::None,
                                Cheer::BothArms, Cheer::None, Cheer::None};
      addArms(it, kCheers[who % 7], clothes[(who + who / 6) % 6], skins[(who + row) % 3 == 0],
              clothes[who % 5], isNear ? front / 2 : 0);
      it.at();
    }
  }
  return it.finish();
}

MeshPtr stand(int seats, Color roof, int rows, float top, const std::function<bool(int, int)>& isFree,
              int front) {
  const float wide = kSeat * float(seats);
  Sculptor it;
  it.paint(Color(1)).add(*tiers(seats, roof, rows, isFree, front));
  // Just behind the last step. With 5 rows that step ends at -108 and the posts are centred at
  // -110.4.
  const float back = -kDeep * (float(rows) - 0.4f);
  it.paint(kWhite);
  for (const float x : {-wide / 2 + 6, 0.f, wide / 2 - 6}) block(it, {x, top / 2, back}, {9, top, 9});
  constexpr int kStripes = 11;
  const float stripe = (wide + 20) / kStripes;
  // kStripes is odd, and the whole-number half of 11 is 5, so the offsets go from -5 to 5: the
  // roof is centred and has its own colour at both ends.
  for (int i = 0; i < kStripes; ++i)
    it.at({stripe * (float(i) - kStripes / 2), top, back / 2 + 4}, {-9, 0, 0},
          {stripe, 6, kDeep * float(rows + 1)})
        .paint(i % 2 ? kWhite : roof)
        .add(*boxMesh());
  return it.at().finish();
}

// Keeps the caller's place but leaves its own paint behind.
void tyres(Sculptor& it, int high) {
  for (int i = 0; i < high; ++i) {
    const float y = 6 * float(i);
    // From below: dark, coral, dark, white, and again.
    it.paint(i % 2 ? i % 4 == 1 ? kCoral : kWhite : kDark);
    it.lathe({{4, y + 4}, {4.6f, y + 5.7f}, {7, y + 5.7f}, {8, y + 4.6f}, {8, y + 1.4f}, {7, y + 0.3f}}, 14);
  }
}

MeshPtr flag(Color color) {
  Sculptor it;
  it.paint(kWhite);
  block(it, {0, 70, 0}, {3.4f, 140, 3.4f});
  Mesh cloth;
  // The cloth is drawn once for each side, with left and right exchanged, so that both are
  // clockwise for their viewers and have normals of their own.
  for (const float back : {1.f, -1.f})
    for (int i = 0; i < 3; ++i) {
      const auto edge = [&](int at, float y) {
        return Vec3(14 * float(at), y - 2 * float(at), 4 * std::sin(float(at) * 1.9f));
      };
      const int left = back > 0 ? i + 1 : i, right = back > 0 ? i : i + 1;  // the front has +x to the left
      addQuad(cloth, {edge(left, 104), edge(left, 136), edge(right, 136), edge(right, 104)},
              lighter(color, 1 - 0.06f * float(i % 2)));
    }
  return it.paint(Color(1)).add(*finished(std::move(cloth))).finish();
}

MeshPtr tree(Color leaves, Color trunk, int leavesOfEach) {
  Sculptor it;
  it.paint(trunk).lathe({{5, 62}, {8, 0}}, 5);
  const std::vector<things::Bough> boughs{
      {{0, 96, 0}, 43, 14}, {{16, 126, 6}, 29, 12}, {{-26, 84, 12}, 25, 11}};
  return it.paint(Color(1)).add(*things::crown(boughs, leaves, 8, leavesOfEach)).finish();
}

MeshPtr pine(Color leaves) {
  Sculptor it;
  it.paint({0.5f, 0.36f, 0.3f, 1}).lathe({{5, 34}, {7, 0}}, 5);
  // Each cone starts below the tip of the one under it, so no trunk shows between them: the second
  // starts at 64, the first ends at 84.
  for (int i = 0; i < 3; ++i)
    it.paint(lighter(leaves, 0.92f + 0.08f * float(i)))
        .lathe({{0, 84 + 40 * float(i)}, {42 - 10 * float(i), 26 + 38 * float(i)}}, 12);
  return it.finish();
}

MeshPtr palm(int round) {
  Sculptor it;
  it.paint({0.72f, 0.53f, 0.38f, 1}).limb({{0, 0, 0, 7}, {10, 70, 0, 5}, {28, 130, 0, 4}}, 1, 5 * round);
  for (int i = 0; i < 7; ++i) {  // leaves bend down, and have a ridge
    // Seven leaves, each about a seventh of a turn from the last.
    const float way = float(i) * 0.898f;
    const Vec3 top{29, 134, 0}, out{std::sin(way), 0, std::cos(way)}, side{out.z, 0, -out.x};
    // u goes around the leaf, starting at its top, so that with three sides one corner is the
    // ridge. v goes outwards: the leaf rises by about 11, then falls to 22 below its start, and
    // its width shrinks to 0 at the tip.
    it.paint(i % 2 ? kLeaf : Color{0.5f, 0.8f, 0.45f, 1}).surface(3, 4 * round, [=](float u, float v) {
      // The ends of a leaf take more of its rows than its middle: they are round.
      const float along = 0.5f - 0.5f * std::cos(glm::pi<float>() * (0.12f + 0.88f * v)),
                  a = (u + 0.25f) * kTurn, wide = 13 * std::sin(glm::pi<float>() * (0.12f + 0.88f * v));
      return top + out * 74.f * along + kUp * (62 * along - 84 * along * along) +
             wide * (side * std::cos(a) + kUp * 0.4f * std::sin(a));
    });
  }
  return it.finish();
}

MeshPtr bush(Color leaves) {
  Sculptor it;
  // The ball reaches 8 below the ground, so its round underside is hidden.
  it.paint(leaves).ball({0, 10, 0}, {26, 18, 22}, 7);
  return it.paint(lighter(leaves, 1.1f)).ball({18, 8, 8}, {16, 14, 16}, 6).finish();
}

MeshPtr rock(Color stone) {
  Sculptor it;
  it.paint(stone).ball({0, 10, 0}, {34, 24, 26}, 6);
  return it.paint(lighter(stone, 0.92f)).ball({26, 6, 10}, {18, 14, 20}, 5).finish();
}

// `half` holds half the length in x, the height above `foot` in y and half the depth in z. Only
// the slope towards +z is split into rows; with fewer than 1 row it would be missing.
void addRoof(Sculptor& it, float foot, Vec3 half, Color roof, Color wall, int rows) {
  Mesh top;
  const Vec3 left{-half.x, foot + half.y, 0}, right{half.x, foot + half.y, 0};
  const auto corner = [&](float x, float z) { return Vec3(x * half.x, foot, z * half.z); };
  for (int row = 0; row < rows; ++row) {
    const float from = float(row) / float(rows), to = float(row + 1) / float(rows);
    addQuad(top,
            {glm::mix(corner(1, 1), right, from), glm::mix(corner(1, 1), right, to),
             glm::mix(corner(-1, 1), left, to), glm::mix(corner(-1, 1), left, from)},
            roof);
    if (rows == 1) break;
    // Counted from the end, 2 and 3 are the third and second corner of the quad just added, which
    // are its upper ones.
    for (const size_t upper : {2, 3}) top.colors[top.colors.size() - upper] = lighter(roof, 0.78f);
  }
  addQuad(top, {corner(-1, -1), left, right, corner(1, -1)}, lighter(roof, 0.9f));
  // The ridge is given twice: a quad with two equal corners is the triangle of the gable.
  addQuad(top, {corner(1, -1), right, right, corner(1, 1)}, wall);
  addQuad(top, {corner(-1, 1), left, left, corner(-1, -1)}, wall);
  it.paint(Color(1)).add(*finished(std::move(top)));
}

MeshPtr house(Color wall, Color roof, float wide, float high) {
  const float deep = wide * 0.8f, over = 8;
  Sculptor it;
  it.paint(wall);
  block(it, {0, high / 2, 0}, {wide, high, deep});
  it.paint(kWood);
  block(it, {-wide * 0.2f, 22, deep / 2}, {26, 44, 3});
  // A storey needs 20 above the middle of its windows. A wall of 96 has one row, at 34; one of 142
  // has a second at 82.
  for (float y = 34; y + 20 < high; y += 48)
    for (const float x : {-0.3f, 0.05f, 0.32f}) {
      // The door takes this place on the ground floor.
      if (y < 40 && x < 0) continue;
      it.paint(kWhite);
      block(it, {x * wide, y, deep / 2}, {26, 28, 2});
      it.paint({0.55f, 0.78f, 0.92f, 0.5f});
      block(it, {x * wide, y, deep / 2 + 1}, {20, 22, 2});
    }
  // The eaves are 4 below the top of the wall but 8 outside it. Where the slope passes over the
  // wall it has risen by more than 4, so the wall doesn't poke through.
  addRoof(it, high - 4, {wide / 2 + over, wide * 0.42f + 4, deep / 2 + over}, roof, wall);
  return it.finish();
}

MeshPtr mountain(Color foot, Color top) {
  constexpr float kTree = 0.34f;  // where no tree grows any more
  Sculptor it;
  const auto slope = [&](float from, float to, int rows) {
    it.surface(14, rows, [=](float u, float v) {
      // `down` is 0 at the summit and 1 at the foot. 1.57 is just below a quarter turn, so the
      // cosine stays positive; pow of a negative number with 1.8 would be no number.
      const float a = u * kTurn, down = glm::mix(from, to, v);
      const float out = down * (1 + 0.16f * std::sin(a * 3) + 0.1f * std::sin(a * 5));
      return Vec3(std::cos(a) * out * 1000, 620 * std::pow(std::cos(down * 1.57f), 1.8f),
                  std::sin(a) * out * 800);
    });
  };
  it.paint(top);
  // Both slopes have 14 columns and meet at kTree, so their edges coincide without a gap.
  slope(0, kTree, 3);
  it.paint(foot);
  slope(kTree, 1, 4);
  return it.finish();
}

MeshPtr airBalloon(Color one, Color other) {
  Sculptor it;
  for (int i = 0; i < 8; ++i)
    it.paint(i % 2 ? one : other).surface(2, 7, [i](float u, float v) {
      // Each i is an eighth of the balloon, and the even number of them lets the colours alternate
      // all around. b ends at 2.5, before half a turn, which leaves an opening at the bottom, at a
      // height of about 110.
      const float a = (float(i) + u) * 0.7854f, b = v * 2.5f,
                  out = 90 * std::sin(b) * (1 + 0.1f * std::cos(b));
      return Vec3(std::cos(a) * out, 190 + 100 * std::cos(b), std::sin(a) * out);
    });
  it.paint(kWood);
  block(it, {0, 20, 0}, {34, 26, 34});
  it.paint(kDark);
  // The ropes go from 30, inside the basket, to 114, just above the opening.
  for (const float x : {-14.f, 14.f}) block(it, {x, 72, 0}, {2, 84, 2});
  return it.finish();
}

}  // namespace content::scenery
