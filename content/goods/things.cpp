// What is made by hand, given away, found and kept.
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

const Color kGold = rgb(0xffc234), kPaper = rgb(0xf2dcae);

// --- Handmade

float square(float angle) { return 1 / std::max(std::abs(std::sin(angle)), std::abs(std::cos(angle))); }

void handkerchief(Sculptor& on) {
  on.at({}, {0, 0, 10}).paint(rgb(0xffffff));
  // square gives 1 in the middle of a side and 1.41 at a corner, so 7.6 is half the side of the
  // cloth. The absolute sine adds 28 scallops around the edge.
  cutOut(on, 0.7f, [](float a) { return 7.6f * square(a) + 0.7f * std::abs(std::sin(14 * a)); });
  on.at({0, 0, 0.5f}, {0, 0, 10}).paint(rgb(0x8fcbff));
  cutOut(on, 0.7f, [](float a) { return 6.9f * square(a); });
  on.paint(rgb(0xffffff));
  for (int i = 0; i < 16; ++i) {
    const Vec2 at{-4.8f + 3.2f * float(i % 4), -4.8f + 3.2f * float(i / 4)};
    // Dots stand at -4.8, -1.6, 1.6 and 4.8 both ways. The four with x and y below zero are left
    // out to make room for the heart.
    if (at.x > 0 || at.y > 0) on.ball({at.x, at.y, 0.7f}, {0.65f, 0.65f, 0.2f}, 12);
  }
  // A new at() replaces the tilt of the cloth, so the heart's place is turned by the same 10
  // degrees by hand.
  on.at(fromEuler({0, 0, 10}) * Vec3(-3, -3.4f, 1.2f), {0, 0, 10}, Vec3(2.9f)).paint(rgb(0xf2446a));
  cutOut(on, 0.12f, heart);
  on.at();
}

void blanket(Sculptor& on) {
  // Three folds, 4.3 apart and 4.8 thick, press into each other. The stripes are larger than the
  // cloth by 0.1 in height and 0.2 in depth, which lets them show on top and in front without
  // being buried.
  for (int i = 0; i < 3; ++i) {
    const float y = -4.6f + 4.3f * float(i);
    on.paint(rgb(0xf2606e)).block({0, y, 0}, {10, 2.4f, 7.4f}, 2.6f, 40);
    on.paint(rgb(0xffe3b8));
    for (const float x : {-6.f, 0.f, 6.f}) on.block({x, y, 0}, {1, 2.5f, 7.6f}, 3, 32);
    on.paint(rgb(0xb83a58));
    for (const float x : {-3.f, 3.f}) on.block({x, y, 0}, {0.5f, 2.5f, 7.6f}, 3, 32);
  }
  on.paint(rgb(0xffe3b8));
  for (const float z : {-3.4f, 3.4f}) on.box({0, 6.35f, z}, {8.6f, 0.16f, 0.7f}, 0.1f);
}

// Sewn onto the cloth of the trousers.
void patch(Sculptor& on) {
  on.at({}, {0, 0, -8}).paint(rgb(0x3f62b0));
  // The plain sine goes both in and out by 0.35, for a frayed edge with 17 teeth.
  cutOut(on, 0.7f, [](float a) { return 9.4f * square(a) + 0.35f * std::sin(17 * a); });
  on.at({0, 0, 0.9f}, {0, 0, -8}).paint(rgb(0xff8f5a)).box({}, {6.4f, 6.4f, 0.8f}, 0.6f);
  on.paint(rgb(0xfff0c4));
  for (int i = 0; i < 4; ++i)
    for (int side = 0; side < 4; ++side) {
      const float x = -4.8f + 3.2f * float(i);
      // One set of stitches serves all four sides by turning the frame in quarters, less the 8
      // degrees of the patch. Each stitch runs from y 7.6 on the cloth to 5.2 on the patch, across
      // its edge at 6.4, and rises in z as it climbs onto it.
      on.at({0, 0, 0.9f}, {0, 0, 90.f * float(side) - 8})
          .limb({{x, 7.6f, 0.2f, 0.5f}, {x, 5.2f, 0.9f, 0.5f}}, 1, 12);
    }
  on.at({0, 0, 1.8f}, {0, 0, -8}, Vec3(4)).paint(rgb(0xffdc5a));
  cutOut(on, 0.16f, star);
  on.at();
}

void laces(Sculptor& on) {
  for (const float side : {-1.f, 1.f}) {
    on.paint(rgb(side < 0 ? 0xa8602c : 0xc47a3e));
    // Each lace leaves the middle, loops out to its own side, comes back through the middle and
    // hangs down on the other side. With z = side, one passes in front of the other where they
    // cross, and the knot covers the crossing.
    on.limb({{side * 0.6f, 0, side, 1.1f},
             {side * 5, 5, side, 1.1f},
             {side * 9.4f, 4, side, 1.1f},
             {side * 8.6f, -0.6f, side, 1.1f},
             {0, 0, side, 1.1f},
             {-side * 5.6f, -5, side, 1.1f},
             {-side * 7, -10, side, 1}},
            1, 48);
    on.paint(kGold).limb({{-side * 6.9f, -9.4f, side, 1.2f}, {-side * 7.3f, -13, side, 1}}, 1, 16);
  }
  on.paint(rgb(0x8f4f24)).ball({0, 0, 0.6f}, {1.9f, 1.7f, 2.4f}, 20);
}

void bow(Sculptor& on, Vec3 at, float size, Color color) {
  for (const float side : {-1.f, 1.f}) {
    // The negative x scale mirrors the tail for the left side, so its points are written once. The
    // colour is darkened through Vec3 to leave alpha at 1.
    on.at(at, {}, {size * side, size, size}).paint({Vec3(color) * 0.92f, 1});
    on.limb({{0.6f, -0.6f, -0.4f, 1}, {3.4f, -5, -0.4f, 1.9f}, {5.8f, -9.4f, -0.4f, 2}}, 0.35f, 16);
    on.at(at + Vec3(side * 5 * size, 1.2f * size, 0), {0, 0, side * 14}, Vec3(size))
        .paint(color)
        .ball({}, {5, 3.6f, 1.9f}, 28);
    on.paint({Vec3(color) * 0.72f, 1}).ball({side * 0.9f, 0, 1.1f}, {2.7f, 1.7f, 1}, 20);
  }
  on.at(at, {}, Vec3(size)).paint(color).ball({0, 0.4f, 1}, {1.9f, 2.2f, 1.7f}, 20).at();
}

void ribbon(Sculptor& on) { bow(on, {}, 1, rgb(0xff86b6)); }

void mittens(Sculptor& on) {
  for (const float side : {-1.f, 1.f}) {
    // The mittens are moved apart in z as well, the left one in front, so that they do not cut
    // into each other where they come close.
    const Vec3 at{side * 5, side * 0.8f, -side}, turned{0, 0, side * 14};
    on.at(at, turned)
        .paint(rgb(0x4fb8c8))
        .limb({{0, -3, 0, 3.7f}, {0, 1, 0, 4.2f}, {0, 5.4f, 0, 3.6f}}, 0.6f, 28);
    on.limb({{side * 2.6f, -2.4f, 0.4f, 1.6f}, {side * 5.6f, 1, 0.4f, 1.7f}}, 0.8f, 20);
    on.paint(Color(1)).limb({{-3, -6.6f, 0, 2}, {3, -6.6f, 0, 2}}, 1.5f, 20);
    // turned is applied to the offset and given to at() again, so the heart lies on its mitten and
    // leans with it.
    on.at(at + fromEuler(turned) * Vec3(0, 2.4f, 2.5f), turned, Vec3(2.2f)).paint(rgb(0xff8fb0));
    cutOut(on, 0.2f, heart);
  }
  on.at();
}

void selfieStick(Sculptor& on) {
  on.at({}, {0, 0, 24}).paint(rgb(0x5a5478)).limb({{0, 2, -1, 0.8f}, {0, -9, -1, 0.9f}}, 1, 16);
  on.paint(rgb(0xff7fa8)).limb({{0, -9, -1, 1.5f}, {0, -14, -1, 1.5f}}, 1, 20);
  // From here each layer stands a little further forward: the case ends at z 0.9, the screen at
  // 1.2, the face at 1.6 and the hair at 1.8. A thicker layer would hide the ones after it.
  on.paint(rgb(0x3a3454)).box({0, 7, 0}, {5, 8, 0.9f}, 0.8f);
  on.paint(rgb(0x8fd4ff)).box({0, 7, 0.5f}, {4.3f, 7, 0.7f}, 0.5f);
  on.paint(rgb(0xffd8b8))
      .ball({0, 6.6f, 1.1f}, {2.7f, 2.7f, 0.5f}, 24)
      .paint(rgb(0x6a4228))
      .ball({0, 8.4f, 1.3f}, {2.9f, 1.7f, 0.5f}, 20);
  on.paint(rgb(0x3a2830));
  for (const float side : {-1.f, 1.f}) on.ball({side, 6.3f, 1.6f}, {0.35f, 0.5f, 0.2f}, 12);
  on.at();
}

// --- Useful

void megaphone(Sculptor& on) {
  // The wide end of the horn is at -y. Turned by 112 degrees it points to the right and 22 degrees
  // upwards, which is also the middle one of the three rays below; they must be changed together.
  on.at({}, {0, 0, 112});
  on.paint(rgb(0xf2545b)).lathe({{7.2f, -8.4f}, {5, -2}, {3.2f, 5}, {2.9f, 7}}, 40);
  on.paint(rgb(0xffffff)).lathe({{2.9f, 6.4f}, {3.4f, 7}, {3.2f, 9.4f}, {0, 9.8f}}, 32);
  on.lathe({{7, -8.2f}, {8.4f, -8.8f}, {8.6f, -9.8f}, {7.8f, -10.2f}}, 40);
  on.paint(rgb(0xb32d42)).lathe({{0, -6.4f}, {7.8f, -10}}, 40);
  on.paint(kGold).ball({0, -7.2f, 0}, {2.4f, 1.6f, 2.4f}, 20);
  on.at().paint(rgb(0x4a4e6c)).limb({{4.4f, -1, 0, 1.2f}, {3.4f, -7.6f, 0, 1.4f}}, 1, 16);
  on.paint(kGold);
  // The rays spread 28 degrees to either side of the horn's direction and are drawn in the plain
  // frame, after the bare at() above.
  for (const float a : {-6.f, 22.f, 50.f}) {  // out of its mouth
    const Vec3 way{std::cos(glm::radians(a)), std::sin(glm::radians(a)), 0};
    const Vec3 from{6.6f, 2.7f, 2};
    on.limb({Vec4(from + way * 7.5f, 0.8f), Vec4(from + way * 11.f, 0.8f)}, 1, 14);
  }
}

void clover(Sculptor& on) {
  on.paint(rgb(0x3fa04a)).limb({{0, 0, -0.6f, 0.9f}, {1.6f, -6, -0.6f, 0.9f}, {5, -11, -0.6f, 1}}, 1, 28);
  for (int i = 0; i < 4; ++i) {
    const float a = 45.f + 90.f * float(i);
    // The heart is turned by the same angle as out, so its point looks back to the middle. At size
    // 4.9 the point reaches 1.12 * 4.9 = 5.5, just over the distance of 5.4, so the four leaves
    // meet at the stem.
    const Vec3 out = fromEuler({0, 0, a}) * kUp;
    on.at(out * 5.4f, {0, 0, a}, Vec3(4.9f)).paint(rgb(i % 2 ? 0x55c95a : 0x48ba50));
    cutOut(on, 0.24f, heart);
    on.at(out * 4.6f + Vec3(0, 0, 1), {0, 0, a})
        .paint(rgb(0x9df08a))
        .limb({{0, -3.4f, 0, 0.35f}, {0, 2.4f, 0.2f, 0.35f}}, 1, 10);
  }
  on.at();
}

void firework(Sculptor& on) {
  on.at({}, {0, 0, -28}).paint(rgb(0xd9a468)).limb({{0, -4, -2, 0.6f}, {0, -16, -2, 0.6f}}, 1, 10);
  on.paint(rgb(0xf2495c)).lathe({{0, 7}, {3.8f, 7}, {3.8f, -6}, {0, -6}}, 36, 1);
  on.paint(kGold);
  // Bands with a radius of 4.05 around a tube of 3.8, so they stand out from it.
  for (const float y : {-4.6f, 0.4f, 5.4f})
    on.lathe({{3.8f, y + 0.9f}, {4.05f, y + 0.8f}, {4.05f, y - 0.8f}, {3.8f, y - 0.9f}}, 36, 1);
  on.paint(rgb(0x5a6cf0)).lathe({{0, 13.4f}, {4.9f, 6.9f}, {0, 6.9f}}, 36, 1);
  on.at();
  const std::pair<Vec3, float> stars[] = {
      {{-5.4f, 8.4f, 2}, 3.2f}, {{10.6f, -1.6f, 2}, 2.7f}, {{-8.6f, 0.6f, 2}, 1.9f}};
  // The comma makes cutOut part of the loop without braces. A semicolon in its place would draw
  // one star, after the loop.
  for (const auto& [at, size] : stars)
    on.at(at, {0, 0, 14}, Vec3(size)).paint(rgb(0xffd23e)), cutOut(on, 0.3f, star);
  on.at();
}

void bouquet(Sculptor& on) {
  on.paint(rgb(0x5abf58));
  for (int i = 0; i < 9; ++i) {
    const float a = kTurn * float(i) / 9;
    on.ball({std::cos(a) * 6.6f, 3.6f + 2.8f * std::sin(a), std::sin(a) * 2 - 1}, {2.6f, 3, 1.4f}, 14);
  }
  on.paint(rgb(0xfff0f6)).lathe({{0, 2}, {7.8f, 3}, {4.6f, -5}, {1.9f, -9}, {3.4f, -13}, {0, -13}}, 40);
  // bow and flower set and clear their own frames, so their places are given in the plain frame.
  bow(on, {0, -8.4f, 3}, 0.42f, rgb(0x7a5cf0));
  const std::pair<Vec3, int> flowers[] = {{{-4.4f, 8.6f, 1}, 0xffffff},
                                          {{3.6f, 9.4f, 1}, 0xff9a4a},
                                          {{-6.2f, 3.6f, 3.4f}, 0xff7ab0},
                                          {{6.2f, 4, 3.4f}, 0xa98aff},
                                          {{0, 4.8f, 5}, 0xf2495c}};
  for (const auto& [at, color] : flowers) flower(on, at, 1, rgb(uint32_t(color)));
}

void treasureMap(Sculptor& on) {
  // u goes around the thin edge of the sheet and v along its length, from x 10 to -10. The sine of
  // v * 9 makes the paper wave by 0.5 to the front and back.
  on.at({}, {0, 0, 8}).paint(kPaper).surface(4, 40, [](float u, float v) {
    const Vec2 edge = onEdge(kSquare, u);
    return Vec3(10 - 20 * v, -edge.x * 6.6f, 0.5f * std::sin(v * 9) + edge.y * 0.3f);
  });
  for (const float side : {-1.f, 1.f}) {
    on.paint(rgb(0xe2bf80))
        .limb({{side * 10.4f, 7.2f, 0.4f, 1.7f}, {side * 10.4f, -7.2f, 0.4f, 1.7f}}, 1, 24);
  }
  on.paint(rgb(0x9a6a3a));
  for (int i = 0; i < 6; ++i) {
    const float x = -7 + 1.9f * float(i), y = -3.6f + 2.4f * std::sin(float(i) * 0.8f);
    on.limb({{x, y, 1, 0.5f}, {x + 0.8f, y + 0.5f, 1, 0.5f}}, 1, 10);
  }
  on.paint(rgb(0xe8283c));
  // Two strokes with their ends swapped cross at {5, 2}, beyond the last dash of the trail, which
  // starts at x 2.5.
  for (const float side : {-1.f, 1.f})
    on.limb({{5 - side * 2.2f, -0.2f, 1, 0.85f}, {5 + side * 2.2f, 4.2f, 1, 0.85f}}, 0.8f, 14);
  on.paint(rgb(0x4fae6a)).at({-4.6f, 3.4f, 0.9f}, {0, 0, 8}).ball({}, {2.6f, 1.7f, 0.4f}, 20).at();
}

void coinBag(Sculptor& on) {
  const Color cloth = rgb(0x9a66e8);
  on.paint(cloth).surface(48, 28, [](float u, float v) {
    const float a = u * kTurn, y = std::cos(v * glm::pi<float>());
    // A ball made slimmer at the top and wider at the bottom by 1 - 0.28 * y. The nine folds are
    // multiplied by max(y, 0), so they grow towards the neck and the lower half stays smooth.
    const float away = 8.4f * std::sqrt(std::max(1 - y * y, 0.f)) * (1 - 0.28f * y) *
                       (1 + 0.03f * std::cos(9 * a) * std::max(y, 0.f));
    return Vec3(away * std::cos(a), 7.4f * y - 3, away * std::sin(a));
  });
  on.surface(60, 12, [](float u, float v) {
    // The gathered neck narrows from 5.6 at y 8.6 to 2.4 at y 3.8. Its ruffles fade with 1 - v and
    // are gone where it is tied; the gold hoop at y 4 hides the join with the bag.
    const float a = u * kTurn,
                away = glm::mix(5.6f, 2.4f, std::pow(v, 0.7f)) * (1 + 0.13f * std::cos(8 * a) * (1 - v));
    return Vec3(away * std::cos(a), 8.6f - 4.8f * v, away * std::sin(a));
  });
  on.at({0, 4, 0}).paint(kGold);
  hoop(on, 2.8f, 0.8f);
  on.at();
  coin(on, {0, -3.6f, 8.4f}, {82, 0, 0}, 1.1f);
  coin(on, {8.6f, -9.4f, 3}, {16, 0, -10});
  coin(on, {-7.4f, -9.6f, 5.6f}, {20, 0, 8});
}

void loveLetter(Sculptor& on) {
  on.at({}, {0, 0, 9}).paint(rgb(0xffa9c8)).box({}, {10, 7, 0.8f}, 0.7f);
  on.paint(rgb(0xff86b2));
  for (const float side : {-1.f, 1.f})
    on.limb({{side * 9, -6, 0.7f, 0.4f}, {side * 1.6f, 0.4f, 0.7f, 0.4f}}, 1, 12);
  on.paint(rgb(0xffd2e2)).surface(60, 8, [](float u, float v) {
    // The corners are the flap of the envelope. onEdge walks around them with u, while v pulls the
    // outline out of the middle and back again, and z goes from 1.5 at the front to 0.3 at the
    // back, which closes the shape. The low power of 0.3 keeps the flap flat almost to its edge.
    // middle has to lie inside the triangle, or the surface folds over itself.
    static constexpr Vec2 kCorners[] = {{-9.4f, 6.6f}, {9.4f, 6.6f}, {0, -2}};
    const Vec2 middle{0, 3.8f}, at = onEdge(kCorners, u);
    const float in = std::pow(std::max(std::sin(v * glm::pi<float>()), 0.f), 0.3f);
    return Vec3(middle + (at - middle) * in, 0.9f + 0.6f * std::cos(v * glm::pi<float>()));
  });
  on.at(fromEuler({0, 0, 9}) * Vec3(0, -0.6f, 1.8f), {0, 0, 9}, Vec3(3.4f)).paint(rgb(0xf02c50));
  cutOut(on, 0.28f, heart);
  on.at();
}

void voucher(Sculptor& on, Color color, Color dark) {
  on.at({}, {0, 0, 14}).paint(color);
  cutOut(on, 1, [](float a) {
    const float x = std::sin(a), y = std::cos(a);
    // The distance to the edge of a rectangle 22 by 13.2, whichever side the ray meets first.
    // Straight up x is 0 and y is 1, so the first term is a harmless 1100 and the result is 6.6;
    // the 0.01 is there to avoid dividing by zero.
    float away = std::min(11 / std::max(std::abs(x), 0.01f), 6.6f / std::max(std::abs(y), 0.01f));
    // The bite is deepest at y = 0, where 11 becomes 8.4, and is back to nothing at y = 0.25. That
    // limit and the 16 belong together: beyond it the root would be taken of a negative number.
    if (std::abs(y) < 0.25f) away -= 2.6f * std::sqrt(1 - y * y * 16);  // the bite at each end
    return away;
  });
  on.paint(rgb(0xffffff));
  for (const float side : {-1.f, 1.f}) {
    // The two rings of the percent sign. Their places follow the tilt of 14 degrees, but a ring
    // looks the same however it is rolled, so it is just stood up to face the front.
    on.at(fromEuler({0, 0, 14}) * Vec3(side * 2.6f, side * 1.9f, 1.1f), {90, 0, 0});
    hoop(on, 1.3f, 0.65f, 28);
  }
  on.at({}, {0, 0, 14}).limb({{2.6f, -3.6f, 1.1f, 0.65f}, {-2.6f, 3.6f, 1.1f, 0.65f}}, 1, 14);
  on.paint(dark);
  for (const float side : {-1.f, 1.f})
    for (int i = -2; i <= 2; ++i) on.ball({side * 6.8f, 2.2f * float(i), 1}, {0.45f, 0.7f, 0.3f}, 10);
  on.at();
}

void tenOff(Sculptor& on) { voucher(on, rgb(0xff8a3c), rgb(0xc85a1c)); }
void quarterOff(Sculptor& on) { voucher(on, rgb(0x3fb98a), rgb(0x1f7f5a)); }

// --- Presents

void parcel(Sculptor& on) {
  on.paint(rgb(0xd9a05c)).box({}, {8, 6.4f, 8}, 0.5f);
  // The tape is larger than the box by 0.1 on top and in front, enough to be seen on its faces.
  on.paint(rgb(0xf5e2b8)).box({0, 0, 0}, {1.7f, 6.5f, 8.1f}, 0.5f);
  on.paint(rgb(0xf2545b)).at({4.6f, -3, 8}, {}, Vec3(1.9f));
  cutOut(on, 0.1f, heart);
  on.at();
}

void present(Sculptor& on) {
  const Color paper = rgb(0xff6f91), band = rgb(0xffd84a);
  on.paint(paper).box({0, -2, 0}, {7.6f, 6, 7.6f}, 0.6f);
  on.paint(rgb(0xff86a4)).box({0, 4.6f, 0}, {8.4f, 1.9f, 8.4f}, 0.6f);
  // Two crossed boxes, each a little larger than the present, make the band. The lid needs a pair
  // of its own because it is wider than the box and would cover the first.
  on.paint(band).box({0, -2, 0}, {1.5f, 6.05f, 7.75f}, 0.4f).box({0, -2, 0}, {7.75f, 6.05f, 1.5f}, 0.4f);
  on.box({0, 4.65f, 0}, {1.6f, 1.95f, 8.55f}, 0.4f).box({0, 4.65f, 0}, {8.55f, 1.95f, 1.6f}, 0.4f);
  for (const float side : {-1.f, 1.f}) {
    on.at({side * 3.2f, 9, 0}, {0, 0, side * 24}).paint(band).ball({}, {3.6f, 2.6f, 2}, 24);
    on.paint(rgb(0xe8a41e)).ball({0, 0, 1.4f}, {2, 1.2f, 0.9f}, 18);
  }
  on.at().paint(band).ball({0, 8, 0.6f}, Vec3(1.8f), 18);
}

void redEnvelope(Sculptor& on) {
  on.at({}, {0, 0, -8}).paint(rgb(0xe8283c)).box({}, {6.4f, 9.4f, 0.8f}, 0.7f);
  on.paint(rgb(0xc41c32))
      .limb({{-6, 8.6f, 0.7f, 0.4f}, {0, 3.4f, 0.9f, 0.4f}}, 1, 12)
      .limb({{6, 8.6f, 0.7f, 0.4f}, {0, 3.4f, 0.9f, 0.4f}}, 1, 12);
  on.at();
  coin(on, {0, 1.6f, 1.2f}, {90, 0, 0}, 1);
  // coin has cleared the frame, so the tilt is set again for the lines of writing.
  on.at({}, {0, 0, -8})
      .paint(kGold)
      .box({0, -5.6f, 0.8f}, {3.8f, 0.45f, 0.3f}, 0.2f)
      .box({0, -7.4f, 0.8f}, {2.6f, 0.45f, 0.3f}, 0.2f)
      .at();
}

void treasureChest(Sculptor& on) {
  const Color wood = rgb(0xb5693a);
  on.paint(wood).box({0, -3.6f, 0}, {9.4f, 4, 6}, 0.5f);
  // max flattens half of the turn into a floor at y 0.8, so the lid is a half round closed from
  // below. Its two ends are left open; the flat balls after it close them.
  on.surface(40, 10, [](float u, float v) {  // the lid
    const float a = u * kTurn, x = glm::mix(-9.4f, 9.4f, v);
    return Vec3(x, 0.8f + 5.6f * std::max(std::sin(a), 0.f), -6 * std::cos(a));
  });
  for (const float side : {-1.f, 1.f}) on.at({side * 9.3f, 0.8f, 0}).ball({}, {0.6f, 5.6f, 6}, 32);
  on.at().paint(kGold);
  for (const float x : {-8.6f, 0.f, 8.6f}) {
    const float half = x == 0 ? 1.2f : 1;
    // The bands follow the box and the lid with slightly larger numbers, 5.95 for 5.6 and 6.35 for
    // 6, so the gold lies on top of the wood. Resize the lid and these have to follow.
    on.box({x, -3.6f, 0}, {half, 4.2f, 6.3f}, 0.3f).surface(40, 6, [=](float u, float v) {
      const float a = u * kTurn;
      return Vec3(x + half * (2 * v - 1), 0.8f + 5.95f * std::max(std::sin(a), 0.f), -6.35f * std::cos(a));
    });
  }
  on.box({0, 0.4f, 0}, {9.8f, 0.7f, 6.4f}, 0.3f).box({0, -0.8f, 6.4f}, {2.2f, 2.4f, 0.7f}, 0.5f);
  on.paint(rgb(0x4a3040))
      .ball({0, -0.4f, 7.1f}, {0.8f, 0.8f, 0.3f}, 14)
      .box({0, -1.5f, 7.1f}, {0.35f, 0.9f, 0.2f}, 0.2f);
}

void giantEgg(Sculptor& on) {
  // egg uses the paint it finds, so the shell's colour comes first.
  on.paint(rgb(0xfff0d2));
  egg(on, {}, 1.6f, {0, 0, 8});
  const Vec3 spots[] = {{-0.5f, 0.35f, 1},     {0.55f, 0.1f, 1},    {-0.1f, -0.5f, 1},  {0.9f, 0.7f, 0.8f},
                        {-1.2f, -0.35f, 0.8f}, {0.2f, 0.95f, 0.8f}, {0.9f, -0.6f, 0.8f}};
  for (int i = 0; i < 7; ++i) {
    const Vec3 way = normalized(spots[i]);
    // This repeats the formula of egg at size 1.6: 4.2 * 1.6 is about 6.7 and 5.4 * 1.6 about 8.6,
    // with the same narrowing by 0.2 * y. A change to the egg's size or shape must be made here
    // too, or the spots float or sink.
    const Vec3 at = way * Vec3(6.7f * (1 - 0.2f * way.y), 8.6f, 6.7f * (1 - 0.2f * way.y));
    on.paint(rgb(i % 2 ? 0x6fcf9a : 0x5fb0f2));
    spot(on, fromEuler({0, 0, 8}) * at, way, Vec2(1.9f));
  }
  on.at();
}

void paperBag(Sculptor& on) {
  on.paint(rgb(0xff8fb4)).box({0, -2, 0}, {7, 8, 4}, 0.4f);
  on.paint(rgb(0xd9628c)).box({0, 5.9f, 0}, {6.4f, 0.2f, 3.4f}, 0.1f);
  on.at({0, -2.6f, 4}, {}, Vec3(3.6f)).paint(rgb(0xffffff));
  cutOut(on, 0.1f, heart);
  on.at().paint(rgb(0x7a5cf0));
  // One handle at the back and one at the front; their ends at y 5 are below the bag's top at 6,
  // so they seem to come from inside.
  for (const float z : {-2.6f, 3.6f})
    on.limb({{-3.4f, 5, z, 0.6f},
             {-3, 9.4f, z, 0.6f},
             {0, 11.4f, z, 0.6f},
             {3, 9.4f, z, 0.6f},
             {3.4f, 5, z, 0.6f}},
            1, 32);
  on.paint(rgb(0xffe27a))
      .ball({-2.4f, 6.6f, 0}, {2.4f, 2.6f, 1.9f}, 16)
      .paint(rgb(0x8fd8ff))
      .ball({2.4f, 6.4f, 0}, {2.4f, 2.2f, 1.9f}, 16);
}

void medal(Sculptor& on, Color band, Color stripe, bool isStar) {
  // The two halves of the ribbon come together at the bottom. Opposite signs in z put the left one
  // in front, and the stripe lies 0.5 ahead of its own half.
  for (const float side : {-1.f, 1.f}) {
    on.paint(band).limb({{side * 5.6f, 11, -side * 0.4f, 2.5f}, {side * 0.6f, 2, -side * 0.4f, 2.5f}}, 0.22f,
                        20);
    on.paint(stripe).limb(
        {{side * 5.6f, 11.4f, 0.5f - side * 0.4f, 0.9f}, {side * 0.6f, 2, 0.5f - side * 0.4f, 0.9f}}, 0.4f,
        16);
  }
  // A star gets the larger scale because its notches are at 0.57 of it: 9.6 leaves 5.5 there,
  // while a disc is 7 all around.
  on.at({0, -4, 1}, {}, Vec3(isStar ? 9.6f : 7)).paint(rgb(0xffb31e));
  // The lambda captures nothing, so it and star can both turn into the same plain function
  // pointer, which ?: needs. The lambda's constant 1 makes a round disc.
  cutOut(
      on, 0.16f, isStar ? star : [](float) { return 1.f; });
  on.at({0, -4, 2}, {}, Vec3(5.6f)).paint(rgb(0xffd95a));
  cutOut(
      on, 0.12f, isStar ? star : [](float) { return 1.f; });
  if (!isStar) on.at({0, -4, 2.6f}, {}, Vec3(4.2f)).paint(rgb(0xfff2b8)), cutOut(on, 0.14f, star);
  on.at();
}

void starMedal(Sculptor& on) { medal(on, rgb(0xf2495c), rgb(0xffffff), true); }
void roundMedal(Sculptor& on) { medal(on, rgb(0x3f8df0), rgb(0xffffff), false); }

}  // namespace

const Goods& things() {
  // The order of the named settings is fixed by their declaration: yaw, pitch, gloss. A row may
  // skip some but not swap them.
  static const Goods all{{"handkerchief", {handkerchief, {.yaw = 14, .gloss = 0}}},
                         {"blanket", {blanket, {.pitch = 24, .gloss = 0}}},
                         {"patch", {patch, {.yaw = 14, .gloss = 0.1f}}},
                         {"laces", {laces, {.yaw = 0}}},
                         {"ribbon", {ribbon, {.yaw = 10}}},
                         {"mittens", {mittens, {.yaw = 0, .gloss = 0.05f}}},
                         {"selfieStick", {selfieStick, {.yaw = 14}}},
                         {"megaphone", {megaphone}},
                         {"clover", {clover, {.yaw = 10, .gloss = 0.15f}}},
                         {"firework", {firework, {.yaw = 10, .gloss = 0.3f}}},
                         {"bouquet", {bouquet, {.yaw = 8, .gloss = 0.1f}}},
                         {"treasureMap", {treasureMap, {.yaw = 10, .gloss = 0}}},
                         {"coinBag", {coinBag, {.yaw = 8, .gloss = 0.2f}}},
                         {"loveLetter", {loveLetter, {.yaw = 12, .gloss = 0.1f}}},
                         {"tenOff", {tenOff, {.yaw = 10, .gloss = 0.15f}}},
                         {"quarterOff", {quarterOff, {.yaw = 10, .gloss = 0.15f}}},
                         {"parcel", {parcel, {.yaw = 30, .pitch = 24, .gloss = 0}}},
                         {"present", {present, {.yaw = 30, .pitch = 20, .gloss = 0.2f}}},
                         {"redEnvelope", {redEnvelope, {.yaw = 12, .gloss = 0.2f}}},
                         {"treasureChest", {treasureChest, {.pitch = 20, .gloss = 0.25f}}},
                         {"giantEgg", {giantEgg, {.yaw = 0, .gloss = 0.3f}}},
                         {"paperBag", {paperBag, {.gloss = 0.1f}}},
                         {"starMedal", {starMedal, {.yaw = 0, .pitch = 6, .gloss = 0.25f}}},
                         {"roundMedal", {roundMedal, {.yaw = 0, .pitch = 6, .gloss = 0.25f}}}};
  return all;
}

}  // namespace content
