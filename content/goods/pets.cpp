// What pets and babies like.
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

void bone(Sculptor& on) {
  on.at({}, {0, 0, 38})
      .paint(rgb(0xfff0d4))
      .limb({{-6, 0, 0, 2.3f}, {0, 0, 0, 2}, {6, 0, 0, 2.3f}}, 0.9f, 24);
  // Two knobs at each end, 4.6 apart and with a radius of 3, melt into one cleft end. They rely on
  // the tilt set above, so the closing at() has to come after them.
  for (const float side : {-1.f, 1.f})
    for (const float up : {-1.f, 1.f}) on.ball({side * 8, up * 2.3f, 0}, {3, 3, 2.6f}, 24);
  on.at();
}

void fish(Sculptor& on) {
  on.at({}, {0, 0, 10}).paint(rgb(0xff8a3a)).ball({2, 0, 0}, {7.8f, 6, 3.4f}, 36);
  // The stripes are thin balls a little fatter than the body where they cross it. At x 3.4 the
  // body is 6 * sqrt(1 - (1.4 / 7.8)^2) = 5.9 high and the stripe 6.1. If the body grows, they
  // must grow too or they sink into it.
  on.paint(rgb(0xfff6e8))
      .ball({3.4f, 0, 0}, {1.2f, 6.1f, 3.55f}, 32)
      .ball({-2.4f, 0, 0}, {1, 5.1f, 2.95f}, 32);
  on.paint(rgb(0xf26a24));
  for (const float up : {-1.f, 1.f})
    on.limb({{-5, 0, 0, 1.6f}, {-9, up * 3, 0, 2.2f}, {-12, up * 5.4f, 0, 0.8f}}, 0.4f, 20);
  on.limb({{5, 5, 0, 1}, {1, 7, 0, 1.7f}, {-3.4f, 6, 0, 0.8f}}, 0.4f, 16);
  on.limb({{1.4f, -1, 3.4f, 0.8f}, {-0.6f, -2, 3.9f, 1.4f}, {-2, -2.6f, 3.8f, 0.6f}}, 0.5f, 16);
  on.paint(rgb(0xffffff))
      .ball({6.4f, 1.4f, 2.6f}, {1.6f, 1.6f, 0.8f}, 20)
      .paint(rgb(0x2a2440))
      .ball({6.7f, 1.4f, 3.2f}, {0.9f, 0.9f, 0.5f}, 16);
  on.at();
}

void ball(Sculptor& on) {
  const int colors[] = {0xf2495c, 0xffffff, 0xffc42e, 0xffffff, 0x3f9df2, 0xffffff};
  on.at({}, {30, 0, 26});
  // Each colour covers a slice of 60 degrees: (i + u) * pi / 3 ends where the next slice begins,
  // so the edges meet. v goes from the upper pole to the lower one.
  for (int i = 0; i < 6; ++i)
    on.paint(rgb(uint32_t(colors[i]))).surface(12, 24, [=](float u, float v) {
      const float a = (float(i) + u) * glm::pi<float>() / 3, b = v * glm::pi<float>();
      return 8.f * Vec3(std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a));
    });
  // The cap reaches y 8.3, above the radius of 8, and so hides the point where the six slices
  // meet.
  on.paint(rgb(0xffffff)).ball({0, 7.6f, 0}, {1.8f, 0.7f, 1.8f}, 20).at();
}

void brush(Sculptor& on) {
  on.at({}, {0, 0, -36});
  for (int row = 0; row < 4; ++row)
    for (int i = 0; i < 7; ++i) {
      const float x = -2.4f + 1.6f * float(row), y = -0.4f + 1.7f * float(i);
      on.paint(rgb(0x6a5a9a))
          .rod({x, y, 1}, {x * 1.1f, y, 4.6f}, 0.34f, 8)
          .paint(rgb(0xffffff))
          .ball({x * 1.1f, y, 4.8f}, Vec3(0.55f), 10);
    }
  on.paint(rgb(0xff7fb0)).ball({0, 4.6f, 0}, {4.8f, 7.4f, 1.7f}, 32);
  on.limb({{0, -2, 0, 1.8f}, {0, -7, 0, 1.5f}, {0, -13, 0, 2}}, 0.8f, 24);
  on.paint(rgb(0xffd0e4)).ball({0, 4.6f, 0.5f}, {3.8f, 6.4f, 1.5f}, 32).at();
}

// With a toadstool on it.
void magicCake(Sculptor& on) {
  // The paper cup: v = 0 is its rim, 6.8 wide at y -1.4, and v = 1 its foot, 4.8 wide at y -9. The
  // cosine presses in 16 pleats, each 3.5% deep. With 72 steps around, a pleat gets 4.5 of them,
  // so finer pleats need more steps.
  on.paint(rgb(0x8a66f0)).surface(72, 8, [](float u, float v) {
    const float a = u * kTurn, away = glm::mix(6.8f, 4.8f, v) * (1 + 0.035f * std::cos(16 * a));
    return Vec3(away * std::cos(a), -1.4f - 7.6f * v, away * std::sin(a));
  });
  on.paint(rgb(0xffd2e6))
      .ball({0, -0.6f, 0}, {7.6f, 2.6f, 7.6f}, 32)
      .ball({0, 1.6f, 0}, {5.8f, 2.4f, 5.8f}, 32);
  on.paint(rgb(0xfff4dc)).limb({{0, 2, 0, 2.2f}, {0, 6, 0, 1.9f}}, 1, 20);
  on.paint(rgb(0xee3446)).lathe({{0, 12.6f}, {4, 11.4f}, {6, 7.6f}, {5, 6.4f}, {0, 6.8f}}, 40);
  on.paint(rgb(0xffffff));
  // The first place is spelled out as a Vec3 because the type of the list is deduced from it; bare
  // braces alone would not compile.
  for (const Vec3 at :
       {Vec3(0, 10.6f, 4), {3.9f, 8.8f, 3.7f}, {-3.9f, 8.8f, 3.7f}, {0.4f, 12.4f, 0.6f}, {0.2f, 7.8f, 5.7f}})
    on.ball(at, Vec3(0.95f), 14);
}

void bubbles(Sculptor& on) {
  bubble(on, {-2.6f, 1, 0}, 6.4f);
  bubble(on, {6, -4, 2}, 3.4f);
  bubble(on, {5.4f, 5.6f, 0}, 2.5f);
}

void wreath(Sculptor& on) {
  // A hoop is made lying flat, so it is stood up by a quarter turn about x. The turn is cleared
  // before the leaves and flowers, whose places are worked out in the upright plane.
  on.at({}, {90, 0, 0}).paint(rgb(0x58b450));
  hoop(on, 7.6f, 1.4f, 48);
  on.at();
  const int colors[] = {0xff7ab0, 0xffffff, 0xffa04a, 0xa98aff};
  for (int i = 0; i < 8; ++i) {
    // Angles count clockwise from the top, and the half step starts them at 22.5 degrees, so no
    // flower sits right at the top. The leaf comes 0.36 radians, about 20 degrees, before its
    // flower; the + 20 in its turn makes up for that, so it points straight out from the middle.
    const float a = (float(i) + 0.5f) * glm::pi<float>() / 4;
    on.at({std::sin(a - 0.36f) * 8.4f, std::cos(a - 0.36f) * 8.4f, 0.4f}, {0, 0, -glm::degrees(a) + 20})
        .paint(rgb(0x7fd05e))
        .ball({}, {1.2f, 2.8f, 0.8f}, 16);
    flower(on, {std::sin(a) * 7.6f, std::cos(a) * 7.6f, 1.4f}, 0.68f, rgb(uint32_t(colors[i % 4])));
  }
}

void babyBottle(Sculptor& on) {
  on.at({}, {0, 0, -18})
      .paint(rgb(0xfffdf8))
      .lathe({{0, 3}, {4.2f, 3}, {5, 1}, {5, -8.6f}, {4.2f, -9.8f}, {0, -9.8f}}, 40);
  on.paint(rgb(0x7fc8ff)).lathe({{0, 5.6f}, {4.4f, 5.6f}, {4.9f, 5}, {4.9f, 3}, {4.4f, 2.4f}, {0, 2.4f}}, 40);
  on.paint(rgb(0xffb48a))
      .lathe({{0, 11.4f}, {1.3f, 11}, {1.4f, 9}, {3.4f, 6.6f}, {3.6f, 5.4f}, {0, 5.4f}}, 32);
  on.paint(rgb(0x7fc8ff));
  // Long and short marks take turns. Their z of 4.3 follows the round glass: with a radius of 5,
  // the surface at x 2.6 is at sqrt(25 - 6.76) = 4.27.
  for (int i = 0; i < 4; ++i)
    on.box({2.6f, -0.6f - 2.1f * float(i), 4.3f}, {i % 2 ? 0.8f : 1.3f, 0.28f, 0.3f}, 0.15f);
  // This at() takes the place of the bottle's frame, so the heart's position and turn both need
  // the same -18 degrees again. Tilt the bottle differently and this line must change with it.
  on.at(fromEuler({0, 0, -18}) * Vec3(-1.6f, -4.4f, 4.7f), {0, 0, -18}, Vec3(2)).paint(rgb(0xff7fa8));
  cutOut(on, 0.2f, heart);
  on.at();
}

void teddy(Sculptor& on) {
  const Color fur = rgb(0xc98a4e), light = rgb(0xf3d0a0), dark = rgb(0x3a2830);
  on.paint(fur).ball({0, -5.4f, 0}, {5.4f, 5.6f, 4.4f}, 32).ball({0, 4.4f, 0.6f}, {5.9f, 5.2f, 4.8f}, 32);
  on.paint(light).ball({0, -5.4f, 1.4f}, {3.6f, 3.9f, 3.5f}, 28).ball({0, 2.7f, 4.3f}, {2.5f, 2, 1.8f}, 24);
  for (const float side : {-1.f, 1.f}) {
    on.paint(fur)
        .ball({side * 4.9f, 8.6f, 0}, {2.3f, 2.3f, 1.5f}, 20)
        .ball({side * 5.8f, -3.6f, 1.4f}, {2, 3.2f, 2}, 20)
        .ball({side * 4.2f, -9.4f, 3}, {2.5f, 2.7f, 2.9f}, 24);
    on.paint(light)
        .ball({side * 4.9f, 8.6f, 0.9f}, {1.4f, 1.4f, 0.9f}, 16)
        .ball({side * 4.2f, -9.2f, 5.3f}, {1.5f, 1.6f, 0.8f}, 16);
    on.paint(dark).ball({side * 2.2f, 5.4f, 5}, {0.75f, 0.9f, 0.5f}, 14);
  }
  // The nose has the dark colour left over from the last eye in the loop.
  on.ball({0, 3.7f, 6}, {1, 0.75f, 0.5f}, 14);
  on.paint(rgb(0xf2495c)).ball({0, -0.6f, 3.8f}, Vec3(1), 14);
  for (const float side : {-1.f, 1.f}) on.ball({side * 2.1f, -0.6f, 3.8f}, {1.7f, 1.3f, 0.7f}, 16);
}

void baby(Sculptor& on, Color skin, Color hair, Color romper, bool isGirl) {
  on.paint(romper).limb({{0, -5, 0, 3.4f}, {0, -9, 0, 4.8f}, {0, -11, 0, 4.6f}}, 0.85f, 28);
  for (const float side : {-1.f, 1.f}) {
    on.paint(romper).limb({{side * 3.6f, -6.4f, 0.6f, 1.7f}, {side * 6.4f, -7.8f, 2, 1.6f}}, 1, 16);
    on.limb({{side * 2.4f, -11, 1, 2.4f}, {side * 3.8f, -13, 4, 2.3f}}, 1, 18);
    on.paint(Color(1)).ball({side * 4, -13.2f, 5.2f}, {2.1f, 2.3f, 1.7f}, 20);
    on.paint(skin)
        .ball({side * 7.6f, -8, 2.6f}, Vec3(1.6f), 18)
        .ball({side * 7, 0.6f, 0}, {1.5f, 1.7f, 1.1f}, 18);
  }
  // The head takes the skin colour left by the loop above, which ends on an ear. Paint put in
  // between would colour the face.
  on.ball({0, 1.4f, 0}, {7.4f, 6.6f, 6.4f}, 36);
  for (const float side : {-1.f, 1.f}) {
    on.paint(rgb(0x33243a)).ball({side * 2.7f, 1.2f, 6}, {1, 1.35f, 0.6f}, 18);
    on.paint(Color(1)).ball({side * 2.7f + 0.35f, 1.8f, 6.5f}, {0.4f, 0.45f, 0.3f}, 12);
    on.paint(rgb(0xff9a94)).ball({side * 4.7f, -1.2f, 4.8f}, {1.4f, 0.95f, 0.7f}, 18);
  }
  on.paint(rgb(0x7fc8ff))
      .ball({0, -1.9f, 6.3f}, {2, 1.4f, 0.6f}, 20)
      .paint(rgb(0xffe27a))
      .ball({0, -1.9f, 7}, {0.9f, 0.9f, 0.6f}, 16);
  on.paint(hair).limb(
      {{0, 7.6f, 1, 1.2f}, {1.6f, 9.6f, 1.4f, 1.1f}, {0.2f, 11, 1.6f, 0.9f}, {-1.2f, 9.8f, 1.8f, 0.4f}}, 1,
      24);
  // The hair is a cap over the head, moved back by 0.9: its top at y 8.8 covers the head's 8,
  // while its front at z 5.1 stays behind the face at 6.4.
  on.ball({0, 4.2f, -0.9f}, {6.9f, 4.6f, 6}, 32);
  if (!isGirl) return;
  on.paint(rgb(0xff6f9c)).ball({-3.6f, 8, 2.6f}, Vec3(1), 14);
  for (const float side : {-1.f, 1.f})
    on.ball({-3.6f + side * 1.9f, 8.3f + side * 0.7f, 2.6f}, {1.7f, 1.3f, 0.8f}, 18);
}

// The table holds functions that take a Sculptor alone, so these two fill in the other arguments.
void babyBoy(Sculptor& on) { baby(on, rgb(0xffdcc4), rgb(0x8a5a34), rgb(0x6fc3f5), false); }
void babyGirl(Sculptor& on) { baby(on, rgb(0xf5cfa8), rgb(0x5a3a2a), rgb(0xffa2c4), true); }

}  // namespace

const Goods& pets() {
  // A row with no settings, like that of the ball, is drawn with the defaults for all of them.
  static const Goods all{{"bone", {bone, {.yaw = 0, .gloss = 0.15f}}},
                         {"fish", {fish, {.yaw = 0}}},
                         {"ball", {ball}},
                         {"brush", {brush, {.yaw = 30, .gloss = 0.2f}}},
                         {"magicCake", {magicCake, {.pitch = 10, .gloss = 0.2f}}},
                         {"bubbles", {bubbles, {.yaw = 0, .gloss = 0.3f}}},
                         {"wreath", {wreath, {.yaw = 0, .pitch = 4, .gloss = 0}}},
                         {"babyBottle", {babyBottle, {.yaw = 8, .gloss = 0.25f}}},
                         {"babyBoy", {babyBoy, {.yaw = 10, .pitch = 6, .gloss = 0.05f}}},
                         {"babyGirl", {babyGirl, {.yaw = 10, .pitch = 6, .gloss = 0.05f}}},
                         {"teddy", {teddy, {.yaw = 14, .pitch = 6, .gloss = 0}}}};
  return all;
}

}  // namespace content
