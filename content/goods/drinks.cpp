/*
 * Builds drinks, sweets and a teapot out of turned profiles, balls and limbs, and lists them by
 * name with the view each is seen from. The four tall drinks start with glass(), which fixes the
 * heights the rest relies on: the drink ends at y 5.4 and the rim at y 9. Whatever moves the
 * sculptor with at() ends with an empty at(), so that the next shape starts from the plain place
 * again. findGood() searches the table that drinks() returns.
 */
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

const Color kGlass = rgb(0xd9ecfb);

// Full up to a little below its rim, from the top colour to the one at the
// bottom.
void glass(Sculptor& on, float wide, float narrow, Color top, Color bottom) {
  // The wall's radius at a height: narrow at y -9, wide at y 9. With 7.4 and 5.8 it is 5.8 + 1.6 *
  // 0.8 = 7.08 at the drink's surface.
  const auto at = [=](float y) { return glm::mix(narrow, wide, (y + 9) / 18); };
  constexpr int kBands = 24;
  for (int i = 0; i < kBands; ++i) {
    const float high = 5.4f - 13.2f * float(i) / kBands, low = 5.4f - 13.2f * float(i + 1) / kBands;
    // A band is 0.55 high and has one colour. Dividing by kBands - 1 gives the first band exactly
    // top and the last exactly bottom.
    on.paint(glm::mix(top, bottom, float(i) / (kBands - 1))).lathe({{at(high), high}, {at(low), low}}, 40, 1);
  }
  on.paint(glm::mix(top, Color(1), 0.35f)).lathe({{0, 5.4f}, {at(5.4f), 5.4f}}, 40);
  // The glass itself is only made where there is no drink, above 5.4 and below -7.8, so the two do
  // not overlap.
  on.paint(kGlass)
      .lathe({{at(9), 9}, {at(5.4f), 5.4f}}, 40, 1)
      .lathe({{at(-7.8f), -7.8f}, {at(-8.8f), -8.8f}, {at(-9) - 0.6f, -9.4f}, {0, -9.4f}}, 40);
  on.at({0, 9, 0});
  hoop(on, at(9), 0.45f);
  on.at();
}

void straw(Sculptor& on, Color color) {
  // Starts at y 4, under the drink's surface at 5.4, so its lower end is hidden.
  on.paint(color).limb(
      {{-1, 4, -1, 0.8f}, {1.8f, 12, -1, 0.8f}, {2.4f, 13.6f, -1, 0.8f}, {6, 14.8f, -1, 0.8f}}, 1, 24);
}

void strawberryMilk(Sculptor& on) {
  glass(on, 7.4f, 5.8f, rgb(0xffb6d0), rgb(0xff86b0));
  straw(on, rgb(0xffffff));
  strawberry(on, {-6.6f, 8.6f, 2.8f}, 0.85f, {0, 0, 20});
}

void fruitTea(Sculptor& on) {
  glass(on, 7.4f, 5.8f, rgb(0xffc637), rgb(0xff6a3c));
  straw(on, rgb(0x5cc8b0));
  on.at({-6.4f, 9, 2}, {84, 0, 12}, Vec3(1.15f))
      .paint(rgb(0xff9a1e))
      .lathe({{0, 0.7f}, {4.4f, 0.7f}, {4.4f, -0.7f}, {0, -0.7f}}, 40, 1);
  // 0.1 above the slice's face at 0.7, or the two would lie in one plane.
  on.paint(rgb(0xfff0c0)).lathe({{0, 0.8f}, {3.9f, 0.8f}}, 40);
  on.paint(rgb(0xffb23a));
  for (int i = 0; i < 8; ++i) {
    const float a = float(i) * glm::pi<float>() / 4;
    on.ball({std::cos(a) * 2.3f, 0.8f, std::sin(a) * 2.3f}, {0.95f, 0.2f, 0.95f}, 12);
  }
  on.at();
}

void water(Sculptor& on) {
  glass(on, 7.4f, 5.8f, rgb(0x9fdcff), rgb(0x5fb8f5));
  on.paint(rgb(0xf2fbff)).at({-1.6f, 6, 1.6f}, {12, 24, 8}).box({}, Vec3(1.9f), 0.5f);
  on.at({2.2f, 5.8f, -1}, {-8, 50, 14}).box({}, Vec3(1.8f), 0.5f).at();
}

void milkTea(Sculptor& on) {
  glass(on, 7.4f, 5.6f, rgb(0xf2cfa0), rgb(0xc98a56));
  on.paint(rgb(0x44281e));
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < 11; ++i) {
      const float a = (float(i) + 0.5f * float(row % 2)) * kTurn / 11, y = -7.4f + 1.9f * float(row);
      // Repeats the wall of glass() for widths 7.4 and 5.6, less 0.5, and has to change with them.
      // Pearls of 1.15 thus stand out 0.65 through the wall, in front of the drink.
      const float away = 5.6f + 1.8f * (y + 9) / 18 - 0.5f;
      on.ball({std::cos(a) * away, y, std::sin(a) * away}, Vec3(1.15f), 12);
    }
  on.paint(rgb(0x7a5cf0))
      .lathe({{0, 12.8f}, {4, 12}, {6.9f, 9.8f}, {7.9f, 9.2f}, {7.9f, 8}, {7.3f, 7.8f}}, 40);
  on.paint(rgb(0xff7aa8)).limb({{0, 11, 0, 1.2f}, {2.6f, 18, 0, 1.2f}}, 1, 16);
}

void sundae(Sculptor& on) {
  on.paint(rgb(0xbfe3fa))
      .lathe({{7.6f, 0.6f},
              {8.2f, 0.4f},
              {6.6f, -3.6f},
              {2, -6.4f},
              {1.1f, -8},
              {1.3f, -9.4f},
              {4.6f, -10.4f},
              {4.6f, -11},
              {0, -11}},
             40);
  const std::pair<Vec3, int> scoops[] = {{{-3.8f, 2.4f, 1.4f}, 0xff9cc0},
                                         {{3.9f, 2.4f, 1.4f}, 0x8fe0b8},
                                         {{0, 2.6f, -3.6f}, 0x9fc8ff},
                                         {{0, 7, 0}, 0xfff0c4}};
  for (const auto& [at, color] : scoops) on.paint(rgb(uint32_t(color))).ball(at, Vec3(4.3f), 28);
  on.paint(rgb(0x7a4426)).ball({0, 9, 0}, {3.6f, 2.6f, 3.6f}, 28);
  for (int i = 0; i < 6; ++i) {
    const float a = float(i) * glm::pi<float>() / 3;
    // Every other run of sauce ends at y 6 instead of 7.
    on.limb({{std::cos(a) * 2.6f, 9.4f, std::sin(a) * 2.6f, 1},
             {std::cos(a) * 4.3f, 7 - float(i % 2), std::sin(a) * 4.3f, 0.8f}},
            1, 12);
  }
  on.paint(rgb(0xe8283c)).ball({0, 12.8f, 0}, Vec3(1.9f), 20);
  on.paint(rgb(0x4a8a3a)).limb({{0, 14, 0, 0.35f}, {1.4f, 17, 0, 0.35f}}, 1, 10);
  on.at({5, 8.4f, -2}, {0, 0, -28})
      .paint(rgb(0xe8aa5a))
      .limb({{0, -3, 0, 1.1f}, {0, 6, 0, 1.1f}}, 1, 16)
      .at();
}

void iceCream(Sculptor& on) {
  on.paint(rgb(0xe8aa5a)).lathe({{4.6f, 0}, {4.9f, -0.8f}, {0.4f, -13}, {0, -13.2f}}, 36);
  on.paint(rgb(0xc98538));
  for (int i = 0; i < 8; ++i)
    for (const float side : {-1.f, 1.f}) {
      const auto at = [&](float part) {
        // The radius shrinks with the height as the cone's does, from 4.95 against its 4.9, so a
        // line stays just outside it while going 0.16 of a turn around.
        const float a = (float(i) / 8 + side * part * 0.16f) * kTurn, away = 4.95f - 4.3f * part;
        return Vec3(away * std::cos(a), -0.8f - 11.6f * part, away * std::sin(a));
      };
      // Six short rods, as one straight rod would cut through the cone.
      for (int step = 0; step < 6; ++step) on.rod(at(float(step) / 6), at(float(step + 1) / 6), 0.2f, 6);
    }
  on.paint(rgb(0xff9cc0)).ball({0, 2.2f, 0}, Vec3(5.4f), 32);
  on.paint(rgb(0xfff0c4)).ball({0, 8.4f, 0}, Vec3(4.6f), 32);
  on.paint(rgb(0xe8283c)).ball({0, 13.4f, 0}, Vec3(1.8f), 20);
}

void teapot(Sculptor& on) {
  on.paint(rgb(0x5cc0b0))
      .ball({0, -1, 0}, {7.4f, 6, 7.4f}, 36)
      .limb({{6, -3, 0, 1.9f}, {10, -0.4f, 0, 1.5f}, {12, 4, 0, 1.2f}}, 1, 20);
  on.limb({{-6.4f, 2, 0, 0.95f}, {-11, 3, 0, 0.95f}, {-11, -3, 0, 0.95f}, {-6, -4, 0, 0.95f}}, 1, 32);
  on.lathe({{0, -6}, {4.6f, -6}, {5, -7.4f}, {0, -7.4f}}, 36);
  on.paint(Color(1)).at({0, 4, 0});
  hoop(on, 4, 0.6f);
  on.at()
      .paint(rgb(0x7fd8c8))
      .ball({0, 4.2f, 0}, {4, 1.6f, 4}, 28)
      .paint(rgb(0xffc234))
      .ball({0, 6.6f, 0}, Vec3(1.4f), 18);
  on.at({0, -1, 7.4f}, {}, Vec3(2.8f)).paint(Color(1));
  cutOut(on, 0.2f, heart);
  on.at();
}

}  // namespace

const Goods& drinks() {
  // Made at the first call and then kept unchanged until the program ends, so the pointers
  // findGood() gives into it stay good.
  static const Goods all{{"strawberryMilk", {strawberryMilk}},
                         {"fruitTea", {fruitTea}},
                         {"water", {water, {.pitch = 26, .gloss = 0.3f}}},
                         {"milkTea", {milkTea}},
                         {"sundae", {sundae}},
                         {"iceCream", {iceCream, {.yaw = 0, .gloss = 0.2f}}},
                         {"teapot", {teapot}}};
  return all;
}

}  // namespace content
