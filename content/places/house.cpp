/*
 * Builds the meshes of a street: shop houses, the hall where the idols sing, and town houses with
 * the flower boxes and awnings that can be hung on them. Five functions at namespace level each
 * fill a Sculptor by passing it to small helpers, then return what `finish` gives. The Sculptor
 * carries a current paint and a current placement (`at`) from call to call, so the order of calls
 * matters, and a helper that moves the placement has to reset it with an empty `at()` before the
 * next one draws. Helpers work in the coordinates of the whole building, with the front towards
 * +z. Variety comes from `look` and running counters and not from chance, so the same House gives
 * the same choices again.
 */
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/streetThings.h"
#include "content/places/things.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content::things {
namespace {

// Buildings stand on y = 0 with x = 0 and z = 0 in their middle, so the front wall lies at z = 28.
// Parts of the front are placed as kFront plus a small amount, and that amount decides what covers
// what.
constexpr float kDeep = 56, kFront = kDeep / 2;

// Lighter than paint: fronts face the viewer more than the light.
Color bright(Color color, float by = 0.25f) { return glm::mix(color, Color(1), by); }
const Color kFrame{1}, kPane{0.66f, 0.9f, 1, 1}, kGlass{0.86f, 0.95f, 1, 1}, kRoofs{0.5f, 0.45f, 0.72f, 1};

// Turned about its own axis, as `lathe` does it, but with few triangles: it is small.
void turned(Sculptor& it, Vec3 foot, const std::vector<Vec2>& points) {
  // `place` runs from 0 to the last point and its whole part picks the stretch to mix along. The
  // upper bound makes v = 1 use the end of the last stretch and not read beyond it. There must be
  // at least two points, as the bound is size() - 2 in an unsigned type.
  it.surface(7, int(points.size()) - 1, [&](float u, float v) {
    const float place = v * float(points.size() - 1), a = u * kTurn;
    const auto i = std::min(size_t(std::max(place, 0.f)), points.size() - 2);
    const Vec2 point = glm::mix(points[i], points[i + 1], place - float(i));
    return foot + Vec3(point.x * std::cos(a), point.y, point.x * std::sin(a));
  });
}

// With short sleeves and a belt.
void dress(Sculptor& it, Vec3 foot) {
  // Half widths and heights from the neck down. The jump from 2.2 out to 3.1 and back to 1.4 makes
  // the sleeves.
  constexpr Vec2 kOutline[]{{0.9f, 8.4f}, {1.7f, 8.2f},  {3.1f, 6.7f}, {2.2f, 5.9f},
                            {1.4f, 6.6f}, {1.15f, 4.9f}, {2.4f, 2.4f}, {3.2f, 0.4f}};
  constexpr int kRows = int(std::size(kOutline)) - 1;
  it.surface(2, kRows, [&](float u, float v) {
    // Rounded to the nearest row, not mixed, so the corners of the outline stay sharp; the clamp
    // keeps the index inside the table.
    const Vec2 edge = kOutline[std::clamp(int(v * kRows + 0.5f), 0, kRows)];
    const float across = 1 - 2 * u;
    // The middle stands 1 further out than the two edges, which gives the cloth some body from
    // just two strips.
    return foot + Vec3(edge.x * across, edge.y, 1 - across * across);
  });
  it.paint(kWhite).box(foot + Vec3(0, 4.9f, 0.8f), {1.2f, 0.35f, 0.4f}, 0.2f, 1);
}

// One of the goods, about 6 wide and up to 9 high, of the colour that is set.
void goods(Sculptor& it, Goods kind, Vec3 foot) {
  // Five steps of detail are enough at this size, and a window repeats these shapes many times.
  const auto ball = [&](Vec3 at, Vec3 radii) { it.ball(foot + at, radii, 5); };
  const auto box = [&](Vec3 at, Vec3 half) { it.box(foot + at, half, 0.4f, 1); };
  // The first parts use the caller's colour and some kinds then change the paint, so the caller
  // has to set it anew before each piece.
  switch (kind) {
    case Goods::Homes:
      box({0, 2, 0}, {2.4f, 2, 1.2f});
      // A lathe of four sides has its corners on the axes; the turn by 45 degrees lays its edges
      // along the walls. The empty `at()` ends that turn.
      it.paint(kRoofs).at(foot + Vec3(0, 4, 0), {0, 45, 0}).lathe({{0, 3.4f}, {3.8f, 0}}, 4).at();
      break;
    case Goods::Cars:
      box({0, 2, 0}, {3.4f, 1.1f, 1.2f});
      box({-0.4f, 3.6f, 0}, {1.9f, 1.1f, 1});
      it.paint(kDark);
      for (const float x : {-2.f, 2.f}) ball({x, 1, 0.8f}, {1, 1, 0.7f});
      break;
    case Goods::Dresses:
      dress(it, foot);
      break;
    case Goods::Toys:  // a teddy bear
      ball({0, 1.9f, 0}, {1.9f, 2, 1.2f});
      ball({0, 4.9f, 0}, {1.6f, 1.5f, 1.2f});
      for (const float x : {-1.3f, 1.3f}) ball({x, 6.1f, 0}, Vec3(0.7f));
      break;
    case Goods::Cakes:
      turned(it, foot, {{0, 3.2f}, {2.7f, 3}, {2.8f, 0}});
      it.paint(kWhite);
      turned(it, foot + Vec3(0, 2.6f, 0), {{0, 2}, {2, 1.2f}, {3, 0}});
      it.paint(kCoral);
      ball({0, 5, 0}, Vec3(0.8f));
      break;
    case Goods::Pets:
      // Nothing is drawn for pets here: `shopWindow` calls `pet` itself, because they need more
      // room and choose their own colours.
      break;  // see below
  }
}

// A kitten or a puppy sits there, and looks out.
void pet(Sculptor& it, Vec3 foot, int number) {
  struct Fur {
    Color coat, ears;
  };
  // The order goes with the ears chosen further down: the odd entries, with ears darker than the
  // coat, are the ones that get hanging ears.
  static const Fur furs[]{{{0.96f, 0.7f, 0.42f, 1}, {0.96f, 0.7f, 0.42f, 1}},
                          {{0.98f, 0.93f, 0.85f, 1}, {0.62f, 0.42f, 0.32f, 1}},
                          {{0.62f, 0.64f, 0.74f, 1}, {0.62f, 0.64f, 0.74f, 1}},
                          {{0.8f, 0.57f, 0.4f, 1}, {0.5f, 0.34f, 0.28f, 1}}};
  // `number` must not be negative, since the remainder is used as an index. `shopWindow` passes i
  // + board, so the upper board starts one further on and a pointed-eared pet sits above one with
  // hanging ears.
  const Fur& fur = furs[number % 4];
  const auto ball = [&](Vec3 at, Vec3 radii, int detail) { it.ball(foot + at, radii, detail); };
  it.paint(fur.coat);
  ball({0, 2, 0}, {2.2f, 2.4f, 1.3f}, 6);
  ball({0, 5.6f, 0.3f}, {2.7f, 2.2f, 1.5f}, 8);
  it.paint(fur.ears);
  for (const float side : {-1.f, 1.f})
    if (number % 2)
      ball({side * 2.7f, 5.4f, 0.8f}, {0.8f, 1.7f, 0.7f}, 5);
    else
      turned(it, foot + Vec3(side * 1.6f, 6.9f, 0.3f), {{0, 2.1f}, {1, 0}});
  it.paint(kWhite);
  ball({0, 4.8f, 1.5f}, {1.2f, 0.8f, 0.7f}, 6);
  it.paint(kDark);
  ball({0, 5.2f, 2.2f}, {0.5f, 0.35f, 0.3f}, 4);
  for (const float side : {-1.2f, 1.2f}) ball({side, 6, 1.7f}, {0.4f, 0.5f, 0.3f}, 4);
}

// One of the idols in front of the sun, printed flat: each colour lies just before the last one.
MeshPtr poster(bool isMira) {
  constexpr float kHalf = 5.8f;
  struct Singer {
    Color paper, shirt, hair;
    Vec2 locks;    // how far from the middle, and how high, two more balls of hair are
    float ball;    // and how large
    float parted;  // where the fringe rises, from -1 to 1
  };
  const Singer who =
      isMira ? Singer{kSky, {0.36f, 0.33f, 0.62f, 1}, {0.96f, 0.56f, 0.74f, 1}, {3.6f, 22.6f}, 1.9f, 0}
             : Singer{kMint, {0.98f, 0.62f, 0.72f, 1}, {0.42f, 0.25f, 0.18f, 1}, {3.1f, 15}, 2.1f, 0.5f};
  const Color skin{1, 0.86f, 0.76f, 1};
  Sculptor it;
  it.paint(kFrame).box({0, 17, kFront + 0.8f}, {kHalf + 1, 10.6f, 0.8f}, 0.5f, 1);
  it.paint(who.paper).box({0, 17, kFront + 1.4f}, {kHalf, 9.6f, 0.5f}, 0.2f, 1);
  // The paper ends at kFront + 1.9, and `print` moves `out` on before it draws, so the first disc
  // lies at kFront + 2.02, clear of the paper.
  float out = kFront + 1.95f;
  // `out` is shared by all the prints and grows by 0.07 with each, so the order of the calls is
  // the order of the layers. A new detail has to be inserted where it belongs between back and
  // front.
  const auto print = [&](Color color, Vec2 at, Vec2 radii, int around = 12, float part = 1) {
    disc(it.paint(color), {at.x, at.y, out += 0.07f}, radii, around, part);
  };
  // Takes two layers, one for each side, which is harmless as the two do not need to share a
  // depth.
  const auto both = [&](Color color, Vec2 at, Vec2 radii, int around = 8) {
    for (const float side : {-1.f, 1.f}) print(color, {side * at.x, at.y}, radii, around);
  };
  print(shining(kSun), {0, 18}, Vec2(kHalf * 0.96f), 28);
  print(who.hair, {0, 18.6f}, {4.5f, 4.4f}, 20);
  both(who.hair, who.locks, Vec2(who.ball), 12);
  print(who.shirt, {0, 7.5f}, {4.9f, 6}, 20, 0.5f);  // from one shoulder to the other
  print(skin, {0, 13.2f}, {1.5f, 1.3f});
  both(skin, {3.8f, 17.2f}, {0.7f, 0.9f});
  print(skin, {0, 17.4f}, {3.9f, 3.5f}, 22);
  // The fringe is drawn without `print`, so its layer is made by hand here; it has to come after
  // the face and before the eyes.
  out += 0.1f;
  it.paint(who.hair).surface(14, 1, [&](float u, float v) {
    // The lower edge is highest, 20.6, where the hair is parted, and falls to 16.6 at the side
    // further from it. `min` keeps it under the upper edge: with a parting at 0.5 and across = 1
    // it would be at about 20.2 while the top is only 18.9, so 18.8 is used and the strip does not
    // turn over.
    const float across = 1 - 2 * u, top = 18 + 4.6f * std::sqrt(std::max(1 - 0.96f * across * across, 0.f)),
                fringe =
                    20.6f - 4 * std::pow(std::abs(across - who.parted) / (1 + std::abs(who.parted)), 2.f);
    return Vec3(4.2f * across, glm::mix(top, std::min(fringe, top - 0.1f), v), out);
  });
  both({1, 0.6f, 0.56f, 1}, {2.5f, 16}, {0.75f, 0.45f});
  both(kDark, {1.5f, 17.2f}, {0.55f, 0.8f}, 10);
  both(kWhite, {1.35f, 17.55f}, Vec2(0.2f), 6);
  print({0.86f, 0.32f, 0.36f, 1}, {0, 15.3f}, {0.8f, 0.6f}, 10);
  const Vec2 hand{2.9f, 12};  // it holds the microphone
  // Arm and microphone are limbs with a thickness, not flat discs, and get a larger step than the
  // prints.
  out += 0.15f;
  it.paint(who.shirt * Color(0.88f, 0.88f, 0.92f, 1))
      .limb({{4.1f, 8.9f, out, 1.1f}, {hand.x + 0.3f, hand.y - 1, out, 1}}, 0.1f, 8);
  out += 0.15f;
  it.paint(kDark).limb({{hand.x, hand.y - 0.8f, out, 0.4f}, {1.9f, 14.4f, out, 0.5f}}, 0.1f, 6);
  // The hand comes after the microphone's handle so that it seems to close around it.
  print(skin, hand, Vec2(1.05f), 10);
  print(kStone, {1.7f, 14.7f}, Vec2(1), 10);
  return it.finish();
}

// What is for sale stands on two boards, in the light.
void shopWindow(Sculptor& it, float middle, float half, const House& house) {
  const Color colors[] = {kCoral, kSun, kMint, kLilac, kSky, {1, 0.62f, 0.78f, 1}};
  it.paint(kFrame).box({middle, 17, kFront}, {half + 1.4f, 12.4f, 0.9f}, 0.5f, 1);
  it.paint({1, 0.96f, 0.9f, 1}).add(pane({middle, 17, kFront + 1.2f}, {half, 11}));
  const bool hasPets = house.goods == Goods::Pets;
  // Each piece gets at least 7.6 of the width, or 10.4 for a pet. A window with half = 19.2 shows
  // five goods or three pets. If there is no room for even one, the count is 0 and the loop that
  // divides by it does not run.
  const int count = int(half / (hasPets ? 5.2f : 3.8f));
  for (int board = 0; board < 2; ++board) {
    // The boards' tops are at 8 and 18.4. Goods up to 9 high on the upper one end at 27.4, just
    // below the pane's upper edge at 28.
    const float foot = 7.4f + 10.4f * float(board);
    it.paint(bright(kWood)).box({middle, foot, kFront + 1.8f}, {half, 0.6f, 1.4f}, 0.2f, 1);
    for (int i = 0; i < count; ++i) {
      // Centres of `count` equal parts: five pieces stand at -0.8, -0.4, 0, 0.4 and 0.8 of `half`.
      // They stand in front of the pane, which serves as their bright background.
      const Vec3 place{middle + half * (2 * (float(i) + 0.5f) / float(count) - 1), foot + 0.6f, kFront + 2};
      if (hasPets) {
        pet(it, place, i + board);
        continue;
      }
      // Adding 5 modulo 6 steps back by one, so neighbours differ and six in a row show every
      // colour. The 3 for the upper board keeps a piece from having the colour of the one below:
      // with look 0 the boards begin with colours 0, 5, 4 and 3, 2, 1.
      it.paint(bright(colors[(i * 5 + board * 3 + house.look) % 6]));
      goods(it, house.goods, place);
    }
  }
}

void door(Sculptor& it, float x, Color color) {
  it.paint(kFrame).box({x, 15.6f, kFront}, {8.4f, 15.6f, 0.7f}, 0.5f, 1);
  // Frame, leaf, glass and handle each reach further out than the one before, so none of them is
  // hidden by the last.
  it.paint(bright(color)).box({x, 14.8f, kFront + 0.5f}, {6.8f, 14.8f, 0.8f}, 0.5f, 1);
  it.paint(kGlass).add(pane({x, 19, kFront + 1.6f}, {4.4f, 7}));
  it.paint(kSun).rod({x + 5.6f, 10, kFront + 2}, {x + 5.6f, 17, kFront + 2}, 0.6f);
}

void flowerBox(Sculptor& it, float x, float y, Color trim, Color blossom) {
  // `x` and `y` are the middle of the window, as in `window`, not of the box; the box covers the
  // lower edge of its frame.
  it.paint(bright(trim)).box({x, y - 9.8f, kFront + 2}, {7.2f, 1.6f, 1.7f}, 0.5f, 1);
  it.paint(kLeaf);
  // Four leaves, at -5, -1.7, 1.6 and 4.9.
  for (float at = -5; at <= 5; at += 3.3f) it.ball({x + at, y - 7.6f, kFront + 2.2f}, Vec3(1.5f), 5);
  int count = 0;
  // Five blossoms from -5.7 to 5.7; the limit of 6 leaves room for rounding, so the last is not
  // lost. They alternate between two heights and lean outwards from the middle.
  for (float at = -5.7f; at < 6; at += 2.85f) {
    const float high = y - (++count % 2 ? 7.4f : 8.4f);
    street::blossom(it, {x + at, high, kFront + 4}, {0.1f * at, 0.5f, 1}, 2.1f, blossom);
  }
}

void window(Sculptor& it, float x, float y, Color trim, int number) {
  it.paint(kFrame).box({x, y, kFront}, {7.4f, 9.4f, 0.9f}, 0.5f, 1);
  // Both kinds of pane end at kFront + 1.2, so the same curtains fit before either. `number` comes
  // from a running count, which makes one window in three dark along a row.
  if (number % 3 == 1)  // not everybody is at home
    it.paint(kPane).box({x, y, kFront + 0.6f}, {5.9f, 7.9f, 0.6f}, 0.3f, 1);
  else
    it.paint(kGlass).add(pane({x, y, kFront + 1.2f}, {5.9f, 7.9f}));
  curtains(it, {x, y, kFront + 1.8f}, {5.9f, 7.9f}, bright(trim, 0.5f));
  it.paint(kFrame).box({x, y, kFront + 1.4f}, {0.4f, 7.9f, 0.3f}, 0.1f, 1);
}

void awning(Sculptor& it, float middle, float width, Color color) {
  // Stripes are about 8 wide and then stretched to fill the width exactly: 34 gives four of 8.5. A
  // width below 8 would give none.
  const int stripes = int(width / 8);
  const float wide = width / float(stripes);
  for (int i = 0; i < stripes; ++i) {
    const float x = middle - width / 2 + (float(i) + 0.5f) * wide;
    it.paint(i % 2 ? kFrame : bright(color))
        .at({x, 35, kFront + 5.5f}, {30, 0, 0})
        .box(Vec3(0), {wide / 2, 0.6f, 6.2f}, 0.3f, 1);
    it.at().ball({x, 31.8f, kFront + 10.8f}, {wide / 2, 1.6f, 0.5f}, 9);
  }
  // No sun shines through between them.
  it.paint(bright(color)).box({middle, 31.2f, kFront + 10.5f}, {width / 2, 0.8f, 0.2f}, 0.1f, 1);
}

void roof(Sculptor& it, const House& house, float half) {
  it.paint(bright(house.trim)).box({0, house.high + 2, 0}, {half + 2.4f, 2.4f, kDeep / 2 + 2.4f}, 1, 1);
  if (house.look == 0) {
    // Keeps the paint of the slab above.
    it.box({0, house.high + 6, 0}, {half - 4, 3, kDeep / 2 - 4}, 1.4f, 1);
  } else if (house.look == 1) {  // a garden on top
    const Color petals[]{kWhite, {1, 0.7f, 0.78f, 1}, kSun};
    int count = 0;
    // `count` has already grown in the body when the step is taken, so the gaps are 10, 13 and 7
    // in turn.
    for (float x = -half + 9; x < half - 3; x += 7 + 3 * float(count % 3)) {
      // Sizes vary between 0.72 and 1.12; the sine of the count scatters them, yet gives the same
      // garden each time. The bushes' undersides sink into the slab, whose top is at house.high +
      // 4.4, so none floats.
      const float size = 0.72f + 0.4f * std::abs(std::sin(float(++count) * 2.3f));
      const Vec3 at{x, house.high + 3 + 4 * size, 14 - 3 * float(count % 2)};
      it.paint(kLeaf * Color(Vec3(0.94f + 0.12f * float(count % 2)), 1)).ball(at, Vec3(7, 5.6f, 5) * size, 9);
      for (const float aside : {-3.f, 0.6f, 3.4f})
        street::blossom(it, at + size * Vec3(aside, 1.6f + std::sin(aside), 4.4f), {0.1f * aside, 0.5f, 1},
                        1.5f, petals[count % 3]);
    }
  } else {
    // The radius reaches the corners, so a side lies at 1.5 * 0.707, about 1.06 times half the
    // width: the roof overhangs by some 6 percent.
    const float wide = half * 1.5f;
    // A mesh of its own, so that the roof is first turned square to the walls and only then
    // squeezed in depth. For a house 80 wide the factor is 0.7, and 42.4 in depth becomes 29.7,
    // just beyond the front at 28.
    Sculptor square;
    square.paint(bright(house.trim))
        .at(Vec3(0), {0, 45, 0})
        .lathe({{0, 30}, {wide, 0}, {wide, -1}, {0, 0}}, 4);
    const Vec3 asDeepAsTheHouse{1, 1, kDeep / house.wide};  // else its shadow would lie on the front
    it.paint(Color(1)).at({0, house.high + 3, 0}, Vec3(0), asDeepAsTheHouse).add(*square.finish()).at();
  }
}

}  // namespace

MeshPtr house(const House& house) {
  const float half = house.wide / 2;
  Sculptor it;
  // No lamp lights the upper floors: by night they keep some of their colour.
  it.paint({Vec3(bright(house.wall)), 0.82f})
      .box({0, house.high / 2, 0}, {half, house.high / 2, kDeep / 2}, 1.5f, 1);
  it.paint(kFrame).box({0, 2, 0}, {half + 0.6f, 2, kDeep / 2 + 0.6f}, 0.6f, 1);
  // Closes the shop's floor above the awning, whose upper edge is at about 38.
  it.box({0, 41, 0}, {half + 0.6f, 1, kDeep / 2 + 0.8f}, 0.5f, 1);
  shopWindow(it, half * 0.35f, half * 0.48f, house);
  // `kDoorAt` is a share of the width from the left edge. The shop window leaves that side free:
  // it begins at -0.13 of `half`.
  door(it, house.wide * (kDoorAt - 0.5f), house.trim);
  awning(it, 0, house.wide + 1, house.trim);  // up to the neighbour's
  // Runs on through all floors and starts with the look, so houses of different looks need not
  // have the same windows dark.
  int count = house.look;
  // About 22 for each window after 14 for the margins: a house 80 wide gets three. Below 36 there
  // are none on the front.
  const int windows = int((house.wide - 14) / 22);
  const Color kPetals[]{kWhite, kCoral, {1, 0.7f, 0.78f, 1}};
  // Floors begin above the shop, and the 12 keeps room for frame and flowers. A house 100 high has
  // floors at 56 and 83; the next, at 110, would not fit.
  for (float y = 56; y + 12 < house.high; y += 27) {
    // The qualified name picks the window that is a finished mesh; the plain `window` further down
    // is the helper above that draws into the Sculptor.
    for (const float side : {-1.f, 1.f})  // beside the gates one sees these walls
      it.paint(Color(1))
          .at({side * (half + 0.3f), y, 6}, {0, side * 90, 0})
          .add(things::window({5.9f, 7.9f}, kFrame));
    // The last side window has left its place and turn set, and the front windows would follow it
    // to the side wall.
    it.at();
    for (int i = 0; i < windows; ++i) {
      const float x = house.wide * ((float(i) + 0.5f) / float(windows) - 0.5f);
      window(it, x, y, house.trim, ++count);
      flowerBox(it, x, y, house.trim, kPetals[house.look % 3]);
    }
  }
  roof(it, house, half);
  return it.finish();
}

// --- Where the idols sing: bulbs along its roof over the door, columns, and banners with stars

namespace {

const Color kGold{1, 0.82f, 0.42f, 1}, kBulb{1, 0.93f, 0.7f, 1};

void bulbs(Sculptor& it, Vec3 from, Vec3 to, int count) {
  it.paint(shining(kBulb));
  // Divides by count - 1 so that the first and last bulbs sit exactly on both ends; `count` must
  // therefore be at least 2.
  for (int i = 0; i < count; ++i) it.ball(glm::mix(from, to, float(i) / float(count - 1)), Vec3(1.1f), 6);
}

void banner(Sculptor& it, float x, Color color) {
  // Heights are fixed: the rod is at 72 and the cloth ends near 46, so a wall that carries a
  // banner has to be higher than that.
  constexpr float kMiddle = 59, kHalf = 6;
  it.paint(kGold).rod({x - 7.4f, 72, kFront + 2}, {x + 7.4f, 72, kFront + 2}, 0.8f);
  it.paint(shining(color)).box({x, kMiddle, kFront + 1.6f}, {kHalf, 12.6f, 0.5f}, 0.3f, 1);
  it.paint(kGold).box({x, 46.6f, kFront + 1.8f}, {kHalf, 0.9f, 0.6f}, 0.4f, 1);
  it.paint(Color(1)).at({x, kMiddle + 1, kFront + 2.4f}, Vec3(0), Vec3(5)).add(*relief(Emblem::Star)).at();
}

// Behind the glass of the door: stairs with a carpet go up to a curtain, below a chandelier. It is flat.
void foyer(Sculptor& it) {
  // The picture is 16 wide and 30 high; the gold posts and the beam that `starHall` puts around
  // the door cover its edges.
  constexpr float kBack = kFront + 0.5f, kHalf = 8, kHigh = 30, kChandelier = 24.5f;
  const auto panel = [&](Color color, Vec2 middle, Vec2 half, float out, int parts = 1) {
    it.paint(shining(color)).surface(parts, parts, [=](float u, float v) {
      return Vec3(middle.x + half.x * (1 - 2 * u), middle.y + half.y * (1 - 2 * v), kBack + out);
    });
  };
  const Color carpet{0.86f, 0.27f, 0.36f, 1}, marble{1, 0.87f, 0.7f, 1};
  // Remembers where the back wall starts, so that the tint leaves everything built earlier alone.
  // It must run before the other panels are added, or they would be shaded too.
  const size_t first = it.size();
  // Divided into 8 by 8 parts because the glow needs points in between to show.
  panel({1, 0.8f, 0.5f, 1}, {0, kHigh / 2}, {kHalf, kHigh / 2}, 0, 8);
  it.tint(first, [](Vec3 at) {
    // Full brightness up to about 3.4 from the chandelier, then fading to half at about 17.7 and
    // staying there down to the floor.
    return std::clamp(1.12f - 0.035f * glm::distance(Vec2(at), Vec2(0, kChandelier)), 0.5f, 1.f);
  });
  panel(carpet * Color(0.62f, 0.6f, 0.7f, 1), {0, 15.5f}, {4.2f, 5}, 0.1f);  // the curtain, with its folds
  for (const float x : {-3.f, -1.f, 1.f, 3.f}) panel(carpet, {x, 15.5f}, {0.55f, 5}, 0.2f);
  panel(kGold, {0, 20.8f}, {4.8f, 0.6f}, 0.2f);
  constexpr int kSteps = 5;
  for (int i = 0; i < kSteps; ++i) {
    // Each step is 2.2 higher, narrower by 0.7 on both sides and a little lighter than the last,
    // which makes flat panels look like stairs going back. The top one ends at 11 and covers the
    // curtain's hem at 10.5.
    const float y = 1.1f + 2.2f * float(i), half = kHalf - 0.7f * float(i), shade = 0.8f + 0.05f * float(i);
    panel(marble * Color(Vec3(shade), 1), {0, y}, {half, 1.1f}, 0.2f);
    panel(marble, {0, y + 0.9f}, {half, 0.25f}, 0.3f);
    panel(carpet * Color(Vec3(shade), 1), {0, y}, {half * 0.62f, 1.1f}, 0.4f);
    panel(carpet * Color(1.12f, 1.3f, 1.3f, 1), {0, y + 0.9f}, {half * 0.62f, 0.25f}, 0.5f);
  }
  it.paint(shining({1, 0.97f, 0.8f, 1}));
  // The square lifts the outer lights by 1.4, so the row hangs in a curve.
  for (int i = -2; i <= 2; ++i)
    disc(it, {2.3f * float(i), kChandelier + 0.35f * float(i * i), kBack + 0.3f}, Vec2(0.85f), 8);
}

}  // namespace

MeshPtr starHall(float wide, float high) {
  constexpr float kCanopy = 37, kOut = kFront + 10;
  const float half = wide / 2;
  const Color wall{0.55f, 0.36f, 0.8f, 1}, velvet{0.9f, 0.33f, 0.5f, 1};
  Sculptor it;
  it.paint(wall).box({0, high / 2, 0}, {half, high / 2, kFront}, 1.5f, 1);
  it.paint(kGold).box({0, 1.6f, 0}, {half + 0.6f, 1.6f, kFront + 0.8f}, 0.6f, 1);
  it.box({0, high + 1, 0}, {half + 1.6f, 2, kFront + 1.8f}, 0.8f, 1);
  for (const float side : {-1.f, 1.f}) {
    // Positions in this loop are fixed but for the outer columns, so the hall has to be wide: the
    // posters reach to about 29.4 from the middle, and the outer columns begin at half - 4.3.
    for (const float x : {11.4f, half - 2.4f})
      it.paint(kCream).limb({{side * x, 0, kFront + 1, 1.9f}, {side * x, high, kFront + 1, 1.9f}}, 1, 10);
    constexpr float kLarger = 1.15f;
    // Enlarging works from the origin and would push the poster off the wall. The shift in depth,
    // 28 * (1 - 1.15) = -4.2, brings the plane of the front back to 28, and -2.4 keeps the
    // poster's middle near y = 17.
    it.paint(Color(1)).at({side * 21.6f, -2.4f, kFront * (1 - kLarger)}, Vec3(0), Vec3(kLarger));
    it.add(*poster(side > 0)).at();
    it.paint(kGold).box({side * 8.3f, 15, kFront + 0.8f}, {0.6f, 15, 1}, 0.3f, 1);
    it.box({side * 4.2f, 5, kFront + 1.2f}, {3.9f, 0.5f, 0.6f}, 0.3f, 1);
    it.rod({side * 1.4f, 11, kFront + 2.2f}, {side * 1.4f, 19, kFront + 2.2f}, 0.5f);
    banner(it, side * 27, velvet);
    it.paint(kGold).box({side * half, 41, 0}, {0.8f, 1, kFront}, 0.5f, 1);  // round the corner
  }
  foyer(it);
  Sculptor aside;  // on the wall towards the sea
  banner(aside, 0, velvet);
  // The banner was built for a front at z = kFront. Turned by 90 degrees that depth points along
  // x, and starting at half - kFront puts it on the side wall at x = half.
  it.paint(Color(1)).at({half - kFront, 0, 4}, {0, 90, 0}).add(*aside.finish()).at();
  it.paint(kGold)
      .box({0, 31, kFront + 0.6f}, {9, 1.2f, 1}, 0.5f, 1)
      .box({0, 15, kFront + 0.8f}, {0.4f, 15, 1}, 0.2f, 1);
  it.paint(velvet).box({0, kCanopy, kFront + 5}, {half, 3.6f, 5}, 1, 1);
  it.paint(kGold);
  for (const float edge : {-3.6f, 3.6f})
    it.box({0, kCanopy + edge, kFront + 5}, {half + 0.5f, 0.6f, 5.5f}, 0.4f, 1);
  // On the front face of the canopy, which ends at kOut.
  bulbs(it, {-half + 2, kCanopy, kOut + 0.4f}, {half - 2, kCanopy, kOut + 0.4f}, 20);
  return it.finish();
}

// --- Where people live. All have the same front, so that what is bought for it fits each.

namespace {

// These do not follow the house's width. The widest part, the name board, reaches to -36.8, so a
// town house needs to be about 74 wide or more. `flowerBoxes` and `houseAwning` use the same
// numbers, so a change here moves both the front and what is hung on it.
constexpr float kDoor = -21, kBay = 13, kUpper = 49;  // the middles of what the front has
constexpr float kUpperWindows[] = {-21, 1, 23};

void gable(Sculptor& it, const House& house) {
  const Color wall = bright(house.wall);
  const float y = house.high;
  if (house.look == 0) {  // steps
    for (int step = 0; step < 3; ++step) {
      // Each block is 8 high but rises only 6.6 over the last, so they overlap and leave no gap;
      // the half widths are 21, 14.6 and 8.2.
      const float half = 21 - 6.4f * float(step), foot = y + 6.6f * float(step);
      it.paint(wall).box({0, foot + 3, kFront - 2}, {half, 4, 2.4f}, 0.6f, 1);
      it.paint(kFrame).box({0, foot + 7, kFront - 2}, {half + 0.8f, 0.8f, 3}, 0.4f, 1);
    }
  } else if (house.look == 1) {  // a dormer with a round roof
    constexpr Vec2 kRadii{17, 17};
    // A half circle from left to right as u goes from 0 to 1, at depth `out` from the front. Roof
    // and edge both use it and so fit each other.
    const auto arc = [&](float u, float out) {
      const float a = u * glm::pi<float>();
      return Vec3(-std::cos(a) * kRadii.x, y + 1 + std::sin(a) * kRadii.y, kFront + out);
    };
    disc(it.paint(kCream), {0, y + 1, kFront - 0.5f}, kRadii, 24, 0.5f);
    it.paint(bright(house.trim, 0.1f)).surface(16, 1, [&](float u, float v) {
      // The roof runs from 2 before the front to 22 behind it, back into the tiled roof.
      return arc(1 - u, 2 - 24 * v);
    });
    std::vector<Vec4> edge;
    for (int i = 0; i <= 16; ++i) edge.emplace_back(arc(float(i) / 16, 1), 1.4f);
    it.paint(kFrame).limb(edge, 1, 7);
  } else {  // a point
    // A square block on its corner: its tip is about 20.5 above y, and its lower half disappears
    // in the house, as its front lies 0.2 behind the wall.
    it.paint(wall).at({0, y, kFront - 14}, {0, 0, 45}).box(Vec3(0), {14.5f, 14.5f, 13.8f}, 0.5f, 1);
    // Each board is 32 long and leans at 45 degrees, so the inner ends meet over the tip at about
    // y + 22.
    for (const float side : {-1.f, 1.f})
      it.paint(bright(house.trim, 0.1f))
          .at({side * 10.8f, y + 11, kFront - 13}, {0, 0, side * -45})
          .box(Vec3(0), {16, 1.4f, 15.4f}, 0.6f, 1);
    it.at();
  }
  const bool isArched = house.look == 1;
  // The arched window sits higher because it is taller than the round one.
  it.paint(Color(1)).at({0, y + (isArched ? 8.4f : 5), kFront + 0.8f});
  it.add(isArched ? things::window({5.4f, 6.2f}, kFrame, {.shape = WindowShape::Arched})
                  : things::window(Vec2(4.2f), kFrame, {.shape = WindowShape::Round}));
  it.at();
}

void tiledRoof(Sculptor& it, const House& house) {
  constexpr float kRise = 22, kOut = kDeep / 2 + 3;
  const Color tiles = bright(house.trim, 0.1f);
  const float half = house.wide / 2 + 1.6f, foot = house.high + 1;
  // From here `foot`, `kRise` and `kOut` describe the front slope, and the rows below are placed
  // on it by the same numbers.
  scenery::addRoof(it, foot, {half, kRise, kOut}, tiles, bright(house.wall));
  for (int row = 0; row < 5; ++row) {
    const float up = 0.08f + 0.19f * float(row);
    // A row at share `up` of the height lies at 1 - up of the depth: for 0.27 that is 5.9 above
    // the foot and 22.6 out from the ridge. Rows are laid on the front slope alone.
    it.paint(tiles * Color(0.9f, 0.9f, 0.94f, 1))
        .box({0, foot + kRise * up, kOut * (1 - up)}, {half, 0.7f, 0.9f}, 0.5f, 1);
  }
  it.paint(tiles).box({0, foot + kRise, 0}, {half + 0.6f, 1.2f, 1.6f}, 0.8f, 1);
}

void bay(Sculptor& it, Color trim) {
  it.paint(kFrame).box({kBay, 17, kFront + 2}, {15, 13, 4}, 1, 1);
  // The bay stands out to kFront + 6, so pane, curtains and bars start from there and not from the
  // wall.
  it.paint(kGlass).add(pane({kBay, 18, kFront + 6.5f}, {13, 10}));
  curtains(it, {kBay, 18, kFront + 7}, {13, 10}, bright(trim, 0.5f));
  it.paint(kFrame);
  for (const float x : {-4.6f, 4.6f}) it.box({kBay + x, 18, kFront + 6.5f}, {0.5f, 10, 0.4f}, 0.2f, 1);
  it.paint(bright(trim)).box({kBay, 31, kFront + 2}, {16, 1.4f, 5}, 0.7f, 1);
}

// Behind the front there are boards, and plainer windows: one sees them when the view is turned.
void otherSides(Sculptor& it, const House& house) {
  constexpr float kBoard = 5.6f, kGround = 18;
  it.paint(kFrame);
  for (const float x : {-house.wide / 2, house.wide / 2})
    it.box({x, house.high / 2, -kDeep / 2}, {1.2f, house.high / 2, 1.2f}, 0.4f, 1);
  const Color gap = bright(house.wall) * Color(0.86f, 0.85f, 0.9f, 1), shutter = bright(house.trim, 0.1f);
  for (const float yaw : {90.f, 180.f, 270.f}) {
    const bool isBack = yaw == 180;
    const float half = isBack ? house.wide / 2 : kDeep / 2, out = isBack ? kDeep / 2 : house.wide / 2;
    // The middle of the wall's foot: (0, 0, out) turned with the wall. The back is as wide as the
    // house and half its depth away; for the sides it is the other way round.
    const Vec3 wall = fromEuler({0, yaw, 0}) * Vec3(0, 0, out);
    it.at(wall, {0, yaw, 0}).paint(gap);
    // Thin darker strips 0.1 before the wall pass for the gaps between boards. The windows stand
    // 0.2 out and so cover them.
    for (float high = 4 + kBoard; high < house.high - 2; high += kBoard)
      it.surface(1, 1,
                 [=](float u, float v) { return Vec3((half - 0.8f) * (1 - 2 * u), high - 0.7f * v, 0.1f); });
    for (const float x : isBack ? std::vector{-23.f, 0.f, 23.f} : std::vector{-13.f, 13.f})
      for (const float y : {kGround, kUpper}) {
        // `x` and `y` are measured along the wall, so they are turned before they are added.
        const Vec3 middle = wall + fromEuler({0, yaw, 0}) * Vec3(x, y, 0.2f);
        it.at(middle, {0, yaw, 0}).paint(Color(1)).add(things::window({5.4f, 7.4f}, kFrame));
        it.paint(shutter);
        // Still in the window's own placement, so the shutters are given relative to its middle:
        // they cover 6.7 to 10.5 on either side, clear of the window's 5.4.
        for (const float side : {-1.f, 1.f})
          it.surface(1, 1, [=](float u, float v) {
            return Vec3(side * 8.6f + 1.9f * (1 - 2 * u), 8.2f * (1 - 2 * v), 0.2f);
          });
      }
  }
  it.at();
}

}  // namespace

MeshPtr townHouse(const House& house) {
  const float half = house.wide / 2, high = house.high;
  Sculptor it;
  it.paint(bright(house.wall)).box({0, high / 2, 0}, {half, high / 2, kDeep / 2}, 1.5f, 1);
  it.paint(kFrame).box({0, 2, 0}, {half + 0.6f, 2, kDeep / 2 + 0.6f}, 0.6f, 1);
  it.box({0, high, 0}, {half + 1.4f, 1.6f, kDeep / 2 + 1.6f}, 0.6f, 1);
  tiledRoof(it, house);
  // The slope at this depth is about 17 above the eaves' height, and the chimney goes from 10 to
  // 32, so its foot is hidden in the roof.
  it.paint(kCream).box({half - 10, high + 21, -8}, {4, 11, 4}, 0.8f, 1);
  it.paint(kCoral).box({half - 10, high + 32, -8}, {4.8f, 1.2f, 4.8f}, 0.6f, 1);
  gable(it, house);
  door(it, kDoor, house.trim);
  it.paint(kWood).box({kDoor, 33.6f, kFront + 0.4f}, {15.8f, 3.4f, 0.9f}, 0.8f, 1);
  it.paint(street::kBoard).box({kDoor, 33.6f, kFront + 0.7f}, {15, 2.6f, 0.9f}, 0.8f, 1);  // for the name
  it.paint(kStone).box({kDoor, 0.8f, kFront + 4}, {11, 0.8f, 5}, 0.4f, 1);
  // The lamp hangs in the gap between the door's frame, which ends at -12.6, and the bay, which
  // begins at -2.
  it.paint(kDark).box({kDoor + 11.6f, 25, kFront + 1}, {0.7f, 1.4f, 1}, 0.3f, 1);
  it.paint(shining({1, 0.93f, 0.7f, 1})).ball({kDoor + 11.6f, 22.4f, kFront + 1.6f}, Vec3(1.7f), 8);
  bay(it, house.trim);
  otherSides(it, house);
  int count = house.look;
  for (const float x : kUpperWindows) window(it, x, kUpper, house.trim, ++count);
  return it.finish();
}

MeshPtr flowerBoxes(Color box, Color blossom) {
  // A mesh apart from the house but in the same coordinates: given the same placement as a town
  // house, it lands under the upper windows.
  Sculptor it;
  for (const float x : kUpperWindows) flowerBox(it, x, kUpper, box, blossom);
  return it.finish();
}

MeshPtr houseAwning(Color color) {
  Sculptor it;
  // 34 wide over a bay of 30, so it reaches 2 beyond on both sides.
  awning(it.at(), kBay, 34, color);
  return it.finish();
}

}  // namespace content::things
