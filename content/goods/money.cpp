// What one buys in the gem shop, and what one pays with.
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

const Color kGold = rgb(0xffc234), kGreen = rgb(0x0fa85f), kWood = rgb(0xb5693a), kInside = rgb(0x7a4028);

void gems(Sculptor& on) {
  const Vec3 places[] = {{-6.6f, 0, 1},     {6.6f, 0, 1},     {0, 0.4f, -3},
                         {-3.4f, 5.4f, -1}, {3.6f, 5.2f, -1}, {0, -0.6f, 6}};
  const float leans[] = {16, -18, 0, 10, -14, 3};
  // places and leans go by the same index, so a seventh gem needs an entry in both. The 22 degrees
  // more for each gem let no two lie alike.
  for (int i = 0; i < 6; ++i) gem(on, places[i], {14, 22 * float(i), leans[i]}, 1.05f, kGreen);
}

// Open and still empty.
void chest(Sculptor& on) {
  on.paint(kWood).box({0, -3.6f, 0}, {9.4f, 4, 6}, 0.5f);
  on.paint(kGold);
  for (const float x : {-8.6f, 0.f, 8.6f}) on.box({x, -3.6f, 0}, {x == 0 ? 1.2f : 1, 4.2f, 6.3f}, 0.3f);
  on.box({0, 0, 0}, {9.8f, 0.7f, 6.4f}, 0.3f).box({0, -1.2f, 6.4f}, {2.2f, 2.2f, 0.7f}, 0.5f);
  on.paint(rgb(0x4a3040))
      .ball({0, -1, 7.1f}, {0.8f, 0.8f, 0.3f}, 14)
      .box({0, -2, 7.1f}, {0.35f, 0.9f, 0.2f}, 0.2f);

  const auto lid = [&](Color color, float from, float to, float high) {  // its hinge is behind
    on.at({0, 0.6f, -6}, {-100, 0, 0}).paint(color).surface(24, 2, [=](float u, float v) {
      // Half a turn of arc, from the hinge to the front: z goes from 6 - 5.6 * 1.07, about 0, to
      // about 12 for the wood, as deep as the chest.
      const float a = std::clamp(u, 0.f, 1.f) * kTurn / 2;
      return Vec3(glm::mix(from, to, v), high * std::sin(a), 6 - high * 1.07f * std::cos(a));
    });
  };
  // The three shells share the hinge and differ in size: the lining at 5.3 shows inside, the wood
  // at 5.6 hides it outside, and the bands at 5.9 lie over both.
  lid(kWood, -9.4f, 9.4f, 5.6f);
  lid(kInside, -9.2f, 9.2f, 5.3f);
  for (const float x : {-8.6f, 0.f, 8.6f}) lid(kGold, x - 1, x + 1, 5.9f);
  on.at();
}

void gemChest(Sculptor& on) {
  chest(on);
  constexpr int kCount = 24;
  for (int i = 0; i < kCount; ++i) {
    const Vec3 out = sown(i, kCount, 1);
    // out is on a disc of radius 1, so the heap is 7 high in the middle and falls to 1.4 at the
    // edge. Only the place is stretched, to fit the oblong opening.
    gem(on, {out.x * 7.4f, 7 - 5.6f * glm::dot(out, out), out.z * 4.4f},
        {44 + 26 * out.z, 20 * std::sin(float(i) * 3), -34 * out.x}, 0.88f, kGreen);
  }
  gem(on, {-8.4f, -5.6f, 9.4f}, {50, 20, 18}, 0.74f, kGreen);
  gem(on, {7.6f, -5.6f, 9.6f}, {50, -20, -18}, 0.74f, kGreen);
}

void coinChest(Sculptor& on) {
  chest(on);
  // Row before row, and every other one of a row a little behind.
  for (int row = 0; row < 5; ++row)
    for (int i = 0; i < 3 + row % 2; ++i) {
      // Rows of 3 and 4 by turns, each centred: x is -4.4, 0, 4.4 in row 0 and -6.6, -2.2, 2.2,
      // 6.6 in row 1, so coins cover the gaps of the row behind.
      const float x = (float(i) - 1 - 0.5f * float(row % 2)) * 4.4f;
      coin(on, {x, 7.4f - 1.4f * float(row) - 0.05f * x * x, -3.4f + 1.9f * float(row) - 0.9f * float(i % 2)},
           {52, 0, -1.6f * x}, 0.9f);
    }
  coin(on, {-7.6f, -6.6f, 9.8f}, {16, 0, 8}, 0.85f);
  coin(on, {7, -6.6f, 10}, {20, 0, -10}, 0.85f);
}

// With corners as round as a phone has them.
void card(Sculptor& on, Vec3 at, Vec2 half, float thick, float round, Color color) {
  // The box is first as thick as its corners are round, then pressed flat: 1.6 * (0.6 / 1.6) =
  // 0.6. So thick is half the depth, and round may not be 0.
  on.at(at, {}, {1, 1, thick / round}).paint(color).box({}, {half, round}, round, 8).at();
}

// The viewer's left is at +x.
void bankCard(Sculptor& on) {
  card(on, {}, {11, 7}, 0.6f, 1.6f, rgb(0xffb52e));
  on.paint(rgb(0x3a2c66)).box({0, 3.6f, 0.5f}, {11, 1.2f, 0.2f}, 0.1f);
  card(on, {7, -0.4f, 0.6f}, {1.9f, 1.5f}, 0.25f, 0.5f, rgb(0xfff3cf));
  on.paint(rgb(0xffffff));
  for (int i = 0; i < 3; ++i) on.box({7.4f - 4.2f * float(i), -4.4f, 0.6f}, {1.5f, 0.5f, 0.2f}, 0.15f);
  on.at({-7.4f, -2.8f, 0.7f}, {}, Vec3(2.6f)).paint(rgb(0xf2446a));
  cutOut(on, 0.14f, heart);
  on.at();
}

void phone(Sculptor& on) {
  card(on, {}, {6.4f, 10.8f}, 0.9f, 1.8f, rgb(0x3a2c66));
  // z makes the layers: the screen's face is at 1.1, those of the two small bubbles at 1.3 and
  // that of the large one at 2.8.
  card(on, {0, 0, 0.8f}, {5.5f, 9.9f}, 0.3f, 1.2f, rgb(0xf2edff));
  card(on, {0, 9.1f, 1}, {1.5f, 0.45f}, 0.2f, 0.4f, rgb(0x3a2c66));
  card(on, {1.2f, 5.6f, 1}, {3.4f, 1.4f}, 0.3f, 1, rgb(0xb9a8f5));  // what was written so far
  card(on, {-1.2f, 1.8f, 1}, {3.4f, 1.4f}, 0.3f, 1, rgb(0x6fd9b4));
  card(on, {-2, -4.2f, 2}, {6.6f, 3.4f}, 0.8f, 2.4f, rgb(0xff6f91));
  // The bubble's tail is still in the pink that card() left as the paint; white follows for the
  // dots.
  on.limb({{-5.4f, -6, 2, 1.2f}, {-7.6f, -9.2f, 2, 0.3f}}, 0.6f, 14).paint(rgb(0xffffff));
  for (int i = -1; i <= 1; ++i) on.ball({-2 + 3.2f * float(i), -4.2f, 2.8f}, {0.95f, 0.95f, 0.4f}, 18);
}

}  // namespace

const Goods& money() {
  static const Goods all{{"gems", {gems, {.yaw = 0, .pitch = 14, .gloss = 0.3f}}},
                         {"gemChest", {gemChest, {.yaw = 18, .pitch = 24, .gloss = 0.3f}}},
                         {"coinChest", {coinChest, {.yaw = 18, .pitch = 24, .gloss = 0.25f}}},
                         {"bankCard", {bankCard, {.yaw = 16, .gloss = 0.15f}}},
                         {"phone", {phone, {.yaw = 16, .gloss = 0.1f}}}};
  return all;
}

}  // namespace content
