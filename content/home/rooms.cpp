// Furniture for the rooms; the numbers are those of furniture.xml.
#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "engine/modelling/Clay.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Legs go from `high` down to 0.6, spread outwards by 6 percent and taper to three quarters of
// their thickness. The colour stays set for whatever the caller draws next.
void legs(Sculptor& it, Vec2 half, float high, float thick, Color color) {
  it.paint(color);
  for (float x : {-half.x, half.x})
    for (float z : {-half.y, half.y})
      it.limb({{x, high, z, thick}, {x * 1.06f, 0.6f, z * 1.06f, thick * 0.75f}}, 1, 8);
}

void cushion(Sculptor& it, Vec3 center, Vec3 half, Color color) {
  it.paint(color).box(center, half, half.y * 0.95f, 4);
}

void chair(Furniture& f) {
  legs(f.shape, {4.6f, 4.4f}, 7, 0.7f, kWood);
  f.shape.paint(kWood).box({0, 7.2f, 0}, {5.8f, 0.8f, 5.6f}, 0.7f);
  for (float x : {-4.6f, 4.6f}) f.shape.limb({{x, 7, -4.8f, 0.7f}, {x, 19, -5.9f, 0.6f}}, 1, 8);
  // The slats follow the lean of the posts: the formula puts them at z -5.35 and -5.8, where the
  // posts are at about -5.3 and -5.7.
  for (float y : {12.5f, 17.f}) f.shape.box({0, y, -5.3f - (y - 12) * 0.1f}, {4.8f, 1.1f, 0.5f}, 0.45f);
  cushion(f.shape, {0, 8.3f, 0.2f}, {4.8f, 0.8f, 4.6f}, kCoral);
  // The seat point lies just under the cushion's top at 9.1; the other seats keep close to their
  // cushion's top in the same way.
  f.addSeat({0, 9, 0});
}

void softSeat(Furniture& f, int places, Color color) {
  constexpr float kArm = 1.4f;
  // The second value keeps the arms within the cells: an arm's outer side is at half + 1.2 + kArm,
  // which then equals half the width of all cells. The smaller value wins.
  const float half = std::min(6.2f * float(places), Furniture::kCell / 2 * float(places) - 1.2f - kArm);
  f.shape.paint(color).box({0, 4.4f, 0}, {half + 1.6f, 2.9f, 6.6f}, 1.6f, 4);
  f.shape.box({0, 11, -5.2f}, {half + 1.6f, 7, 2}, 1.8f, 4);
  for (float side : {-1.f, 1.f}) f.shape.box({side * (half + 1.2f), 7, 0.4f}, {kArm, 5.2f, 6.4f}, 1.3f, 4);
  legs(f.shape, {half, 5}, 2, 0.6f, kDarkWood);
  for (int i = 0; i < places; ++i) {
    // Seats are added from +x to -x: three places give 12.2, 0 and -12.2, while a single one gives
    // 0.
    const float x = (float(places - 1) / 2 - float(i)) * 12.2f;
    cushion(f.shape, {x, 8, 1}, {5.7f, 1.3f, 5.4f}, color * Color(1.08f, 1.08f, 1.08f, 1));
    cushion(f.shape, {x, 13, -2.9f}, {5.4f, 4, 1.2f}, color * Color(1.08f, 1.08f, 1.08f, 1));
    f.addSeat({x, 9.2f, 1});
  }
}

void barStool(Furniture& f) {
  // Profile points are radius and height, here from the top of the post down to the rim of the
  // foot.
  f.shape.paint(kStone).lathe(
      {{0, 13}, {0.9f, 13}, {0.8f, 8}, {0.9f, 2}, {4.4f, 1.2f}, {4.8f, 0.4f}, {4.8f, 0}});
  cushion(f.shape, {0, 14.4f, 0}, {4.8f, 1.3f, 4.8f}, kMint);
  f.addSeat({0, 15.6f, 0});
}

// Legs stand at 82 percent of the half size and their feet at about 87 percent after spreading, so
// they stay under the top. Its upper surface is at high + 0.9.
void table(Furniture& f, Vec2 half, float high, Color top) {
  legs(f.shape, half * 0.82f, high - 1, 0.9f, kDarkWood);
  f.shape.paint(top).box({0, high, 0}, {half.x, 0.9f, half.y}, 0.8f);
}

void diningTable(Furniture& f) {
  table(f, {15, 10}, 12, kLightWood);
  // The bowl rests on the table at 12 + 0.9 = 12.9. Its profile runs from the inner middle over
  // the rim and back underneath.
  f.shape.paint(kWhite).lathe({{0, 13.4f}, {2.6f, 13.6f}, {3, 13.9f}, {2, 12.9f}, {0, 12.9f}});
  f.shape.paint(kCoral).ball({0.4f, 14.4f, 0}, Vec3(1.1f)).paint(kSun).ball({-1, 14.2f, 0.6f}, Vec3(1));
}

void coffeeTable(Furniture& f) {
  table(f, {7.4f, 6.6f}, 7, kWood);
  // The lower book starts at 8.3 - 0.4 = 7.9, the surface of the table; a change of the table's
  // height must move what lies on it.
  f.shape.paint(kSky)
      .box({-2, 8.3f, 1}, {2.6f, 0.4f, 1.9f}, 0.2f)
      .paint(kCoral)
      .box({-1.7f, 9, 0.9f}, {2.2f, 0.35f, 1.7f}, 0.2f);
  f.shape.paint(kWhite).lathe({{1.1f, 10}, {1.1f, 9}, {0.8f, 8}, {0, 8}}, 12);
}

// One lies across its cells, with the head where it begins: the client places who sleeps by the first cell.
void bed(Furniture& f, int places, Color cover) {
  // Sleepers lie along x with their heads towards +x, and each takes 15 of the width along z.
  const float half = float(places) * 7.5f;
  const Color light = cover * Color(1.12f, 1.12f, 1.12f, 1);
  f.shape.paint(kLightWood)
      .box({0, 2.9f, 0}, {15, 2.4f, half}, 0.8f, 2)  // low: hair hangs down behind it
      .box({14.9f, 9, 0}, {1, 8.6f, half + 0.3f}, 0.9f, 3)
      .box({-15.2f, 5, 0}, {0.8f, 4, half + 0.1f}, 0.7f, 3);
  legs(f.shape, {14, half - 1.2f}, 2.4f, 0.8f, kWood);
  cushion(f.shape, {0.2f, 5.6f, 0}, {14, 1.5f, half - 0.5f}, kWhite);
  // The cover is 0.1 wider than the frame on each side and its fold 0.15, so each shows over the
  // one beneath.
  f.shape.paint(cover).box({-4.6f, 6.1f, 0}, {10, 1.5f, half + 0.1f}, 1.3f, 3);
  f.shape.paint(light).box({4.4f, 6.8f, 0}, {1.9f, 1.1f, half + 0.15f}, 0.9f, 3);
  for (int i = 0; i < places; ++i) {
    // One sleeper lies at 0, two at -7.5 and 7.5.
    const float z = (float(i) - float(places - 1) / 2) * 15;
    cushion(f.shape, {10.2f, 7.6f, z}, {2.8f, 1.2f, 5.4f}, kCream);
    f.addSeat({0, 7, z});
  }
}

void floorLamp(Furniture& f) {
  f.shape.paint(kDarkWood).lathe({{0, 26}, {0.5f, 26}, {0.5f, 2}, {0.8f, 1.4f}, {4, 0.9f}, {4.2f, 0}});
  f.shape.paint(kSun).lathe({{2.6f, 33}, {3.2f, 32.6f}, {5.6f, 24.6f}, {5.4f, 24.4f}}, 20);
  // Red and green above 1 make the bulb brighter than any plain paint.
  f.shape.paint({1.3f, 1.25f, 1, 1}).ball({0, 28, 0}, {1.8f, 2.4f, 1.8f});
}

void television(Furniture& f) {
  f.shape.paint(kLightWood).box({0, 4.4f, 0}, {14.6f, 3.2f, 5}, 0.8f).paint(kWhite);
  for (float x : {-7.f, 7.f}) f.shape.box({x, 4.4f, 5}, {6.2f, 2.3f, 0.3f}, 0.2f);
  legs(f.shape, {13, 3.8f}, 1.4f, 0.6f, kDarkWood);
  f.shape.paint(kDark)
      .box({0, 16.6f, -0.6f}, {12.6f, 7.4f, 0.8f}, 0.5f)
      .box({0, 8.2f, -0.6f}, {4, 0.6f, 2}, 0.3f);
  f.shape.paint(kSky * Color(1.15f, 1.15f, 1.1f, 1)).box({0, 16.6f, 0.2f}, {11.9f, 6.7f, 0.15f}, 0.1f);
  f.shape.paint(kSun).ball({6, 19.4f, 0.4f}, {1.8f, 1.8f, 0.1f});
  // Draws a strip from y 10.1 up to a bell curve around `top`. The first hill peaks at 10.1 + 1.4
  // + 4.4 = 15.9 and flattens towards 11.5. The value `front` must exceed the screen's front at
  // 0.35 and differ between hills, so that the nearer one covers the other.
  const auto hill = [&f](float top, float high, float front, Color color) {
    f.shape.paint(color).surface(12, 1, [=](float u, float v) {
      const float x = glm::mix(11.7f, -11.7f, u), rise = std::exp(-0.02f * (x - top) * (x - top));
      return Vec3(x, 10.1f + (1 - v) * (1.4f + high * rise), front);
    });
  };
  hill(6, 4.4f, 0.42f, kMint);
  hill(-5, 2.6f, 0.48f, kLeaf);
}

void fridge(Furniture& f) {
  f.shape.paint(kMint)
      .box({0, 14, 0}, {6.8f, 13.6f, 6}, 1.4f, 4)
      .paint(kMint * Color(1.06f, 1.06f, 1.06f, 1));
  // The doors end at 11.6 and begin again at 12.4, and the darker body shows through as the gap
  // between them.
  f.shape.box({0, 19.6f, 6}, {6.3f, 7.2f, 0.6f}, 0.5f).box({0, 6.4f, 6}, {6.3f, 5.2f, 0.6f}, 0.5f);
  f.shape.paint(kStone)
      .limb({{-4.6f, 16, 7.2f, 0.4f}, {-4.6f, 21, 7.2f, 0.4f}}, 1, 6)
      .limb({{-4.6f, 7, 7.2f, 0.4f}, {-4.6f, 10, 7.2f, 0.4f}}, 1, 6);
}

void bookshelf(Furniture& f) {
  f.shape.paint(kWood).box({0, 16, -4.6f}, {14.6f, 15.6f, 0.5f}, 0.3f);
  for (float x : {-14.2f, 0.f, 14.2f}) f.shape.box({x, 16, 0}, {0.6f, 15.6f, 5}, 0.4f);
  for (float y : {0.8f, 8.4f, 16.f, 23.6f, 31.2f}) f.shape.box({0, y, 0}, {14.4f, 0.6f, 5}, 0.4f);
  const Color backs[] = {kCoral, kSky, kSun, kMint, kLilac, kCream, kDark};
  for (int shelf = 0; shelf < 4; ++shelf)
    for (int book = 0; book < 13; ++book) {
      // A fixed rule instead of chance, so the shelf looks the same each time: on the lowest board
      // books 0, 9 and 11 are left out.
      if ((shelf * 7 + book * 5) % 11 < 2) continue;  // some are lent out
      const float high = 2.4f + float((shelf * 5 + book * 3) % 4) * 0.35f, x = -12.6f + float(book) * 2.1f;
      f.shape.paint(backs[size_t(shelf * 3 + book * 2) % std::size(backs)]);
      // Adding `high`, which is half the book's height, puts every book's lower edge at 1.5 above
      // its shelf's start, just over the board's surface at 1.4.
      f.shape.box({x, 1.5f + float(shelf) * 7.6f + high, 0.6f}, {0.85f, high, 3}, 0.25f, 1);
    }
}

void wardrobe(Furniture& f) {
  f.shape.paint(kLilac).box({0, 17, 0}, {14.4f, 16, 6.4f}, 1.2f).paint(kWhite);
  // The doors take the white set at the end of the line above. Their inner edges at -0.4 and 0.4
  // leave a lilac gap.
  for (float x : {-7.f, 7.f}) f.shape.box({x, 17, 6.4f}, {6.6f, 14.6f, 0.6f}, 0.5f);
  f.shape.paint(kSun).ball({-1.3f, 16, 7.4f}, Vec3(0.6f)).ball({1.3f, 16, 7.4f}, Vec3(0.6f));
  legs(f.shape, {12.6f, 5}, 1.6f, 0.8f, kDarkWood);
}

void palm(Furniture& f) {
  f.shape.paint(kCoral).lathe({{0, 7}, {4, 7}, {4.6f, 7.2f}, {4.6f, 6.2f}, {3.4f, 0.6f}, {3, 0}, {0, 0}});
  f.shape.paint(kEarth)
      .ball({0, 6.8f, 0}, {3.8f, 0.6f, 3.8f})
      .paint(kWood)
      .limb({{0, 6, 0, 0.9f}, {0.6f, 13, 0, 0.7f}, {0, 19, 0, 0.5f}}, 1, 8);
  f.shape.paint(kLeaf);
  for (int leaf = 0; leaf < 9; ++leaf) {
    // Turning by 2.4 radians, nearly the golden angle, keeps leaves from lining up. Lengths repeat
    // after three leaves and heights after four, so the crown looks uneven.
    const float a = float(leaf) * 2.4f, far = 6.4f + 0.6f * float(leaf % 3),
                up = 23.f + float(leaf % 4) * 1.3f;
    // A leaf rises from the tip of the trunk, is thickest at 60 percent of its reach and then
    // droops by 5.5.
    f.shape.limb({{0, 19, 0, 0.4f},
                  {std::sin(a) * far * 0.6f, up, std::cos(a) * far * 0.6f, 1.5f},
                  {std::sin(a) * far, up - 5.5f, std::cos(a) * far, 0.2f}},
                 0.3f, 8);
  }
}

void bathtub(Furniture& f) {
  Clay tub;
  // The hollow reaches down to 10.6 - 8.4 = 2.2 while the block ends at 1, which leaves a floor at
  // least 1.2 thick.
  tub.paint(kWhite)
      .soften(1.6f)
      .box({0, 6, 0}, {14.4f, 5, 6.8f}, 4.6f)
      .hollow({0, 10.6f, 0}, {12.6f, 8.4f, 5.5f});
  f.shape.paint(Color(1)).add(*tub.finish(0.7f));
  f.shape.paint(kWater)
      .ball({0, 8.8f, 0}, {11.6f, 0.4f, 4.9f}, 20)
      .paint(kSun)
      .ball({5, 10.2f, 1}, {1.6f, 1.3f, 1.3f})
      .ball({5.9f, 11.8f, 1}, Vec3(1));
  f.shape.paint(kCoral).ball({7, 11.7f, 1}, {0.5f, 0.25f, 0.4f}, 8);
  f.shape.paint(kStone).limb(
      {{-13, 9, 0, 0.6f}, {-13, 15, 0, 0.6f}, {-10, 15.6f, 0, 0.6f}, {-9.6f, 13.6f, 0, 0.5f}}, 1, 8);
}

void stove(Furniture& f) {
  f.shape.paint(kWhite)
      .box({0, 7, 0}, {7.2f, 6.6f, 6.6f}, 0.8f)
      .paint(kDark)
      .box({0, 5.6f, 6.6f}, {5.4f, 3.4f, 0.4f}, 0.3f);
  // Still painted dark by the line above. The plate's top is at 14, and the pot stands just over
  // it at 14.1.
  f.shape.box({0, 13.7f, 0}, {6.9f, 0.3f, 6.3f}, 0.2f)
      .paint(kStone)
      .limb({{-4.6f, 10.3f, 7.4f, 0.35f}, {4.6f, 10.3f, 7.4f, 0.35f}}, 1, 6);
  f.shape.paint(kCoral)
      .lathe({{0, 18}, {2.6f, 17.6f}, {3.2f, 16.8f}, {3.2f, 14.2f}, {0, 14.1f}})
      .ball({0, 18.4f, 0}, Vec3(0.7f), 8);
}

void painting(Furniture& f) {
  // Moves the origin up, so all heights below count from the middle of the picture.
  f.shape.at({0, 33, 0});
  f.shape.paint(kLightWood).box({0, 0, -7.2f}, {7.6f, 6.2f, 0.6f}, 0.5f, 2);
  f.shape.paint(kSky * Color(1.25f, 1.2f, 1.15f, 1)).box({0, 0, -6.7f}, {6.6f, 5.2f, 0.2f}, 0.1f, 1);
  f.shape.paint(kSun * Color(1.2f, 1.2f, 1.2f, 1)).ball({3, 2.2f, -6.5f}, {1.4f, 1.4f, 0.1f});
  f.shape.paint(kLeaf * Color(1.2f, 1.2f, 1.2f, 1)).box({0, -3.6f, -6.55f}, {6.5f, 1.5f, 0.12f}, 0.1f, 1);
  // The two hills overlap in the middle, and a difference of 0.02 in depth keeps their fronts
  // apart.
  f.shape.ball({-2.6f, -2.4f, -6.5f}, {3.4f, 2, 0.12f}).ball({3.2f, -2.4f, -6.52f}, {2.6f, 1.2f, 0.12f});
}

// The first number is the id and the next two are the size in cells, which must suit the builder:
// a bed for two takes 2 by 2, as its sleepers lie side by side. Lambdas fix the extra arguments,
// so that each builder takes just a Furniture.
const Adds furniture([](Workshop& shop) {
  Furniture::add(shop, 1, 1, 1, chair);
  Furniture::add(shop, 2, 1, 1, [](Furniture& f) { softSeat(f, 1, kMint); });
  Furniture::add(shop, 3, 2, 1, [](Furniture& f) { softSeat(f, 2, kCoral); });
  Furniture::add(shop, 4, 1, 1, barStool);
  Furniture::add(shop, 5, 3, 1, [](Furniture& f) { softSeat(f, 3, kSky); });
  Furniture::add(shop, 11, 2, 2, diningTable);
  Furniture::add(shop, 12, 1, 1, coffeeTable);
  Furniture::add(shop, 21, 2, 1, [](Furniture& f) { bed(f, 1, kSky); });
  Furniture::add(shop, 22, 2, 2, [](Furniture& f) { bed(f, 2, kLilac); });
  Furniture::add(shop, 31, 1, 1, floorLamp);
  Furniture::add(shop, 41, 2, 1, television);
  Furniture::add(shop, 42, 1, 1, fridge);
  Furniture::add(shop, 51, 2, 1, bookshelf);
  Furniture::add(shop, 52, 2, 1, wardrobe);
  Furniture::add(shop, 61, 1, 1, palm);
  Furniture::add(shop, 62, 1, 1, painting);
  Furniture::add(shop, 71, 2, 1, bathtub);
  Furniture::add(shop, 81, 1, 1, stove);
});

}  // namespace
}  // namespace content
