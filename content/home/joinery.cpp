/*
 * Builds doors and windows from painted boxes, balls and limbs that are added to the caller's
 * Sculptor. Doors and framed windows are centred on x 0 with their backs near z 0, and details get
 * a slightly greater z so that they show in front of what they lie on. Paint outlasts a call: a
 * shape takes the last paint given, so the order of calls decides the colours. Both framed windows
 * draw the view or pane first and then the frame, whose paint their glazing bars go on using.
 */
#include "content/home/joinery.h"

#include <algorithm>

#include "content/home/Furniture.h"
#include "content/places/things.h"

using namespace engine;
using namespace content::paint;

namespace content::joinery {

// The bars are centred on the edges of the opening, so they reach 1.1 beyond it and as far into
// it. Leaves kTrim as the current paint.
static void frame(Sculptor& it, Vec2 half, float middle, float deep) {
  it.paint(kTrim);
  for (float side : {-1.f, 1.f}) {
    it.box({side * half.x, middle, deep / 2}, {1.1f, half.y + 1.1f, deep / 2}, 0.5f, 2);
    it.box({0, middle + side * half.y, deep / 2}, {half.x + 1.1f, 1.1f, deep / 2}, 0.5f, 2);
  }
}

void door(Sculptor& it, Color color) { glassDoor(it, color, Color(0)); }

void glassDoor(Sculptor& it, Color color, Color glass) {
  constexpr float kHalf = 11;
  frame(it, {kHalf, kDoorHigh / 2}, kDoorHigh / 2, 1.8f);
  it.paint(color).box({0, kDoorHigh / 2, 0.6f}, {kHalf, kDoorHigh / 2, 0.7f}, 0.3f, 1);
  for (float y : {10.5f, 27.f}) {
    const bool isPane = glass.w > 0 && y > 20;
    it.paint(isPane ? kTrim : color * Color(0.9f, 0.9f, 0.9f, 1));
    it.box({0, y, 1.2f}, {7.4f, isPane ? 8.f : 6.6f, 0.35f}, 0.3f, 1);
    if (!isPane) continue;
    // Panes 5.8 wide around -3.4 and 3.4 leave the trim bare from -0.5 to 0.5, and that strip
    // serves as the glazing bar.
    for (float x : {-3.4f, 3.4f})
      for (float up : {-3.7f, 3.7f}) it.paint(glass).box({x, y + up, 1.4f}, {2.9f, 3.2f, 0.35f}, 0.3f, 1);
  }
  it.paint(kSun).ball({8.6f, 18.4f, 1.8f}, Vec3(0.95f), 8);
  it.paint({0.93f, 0.62f, 0.5f, 1}).box({0, 0.25f, 10}, {10, 0.3f, 5}, 0.25f, 1);  // the mat
  it.paint({1, 0.86f, 0.72f, 1}).box({0, 0.35f, 10}, {8.4f, 0.3f, 3.6f}, 0.25f, 1);
}

// Meadows under a bright sky, or under moon and stars.
static void landscape(Sculptor& it, Vec2 half, float middle, bool isNight) {
  // Both `at` and `high` are fractions of half.y. The second band covers -0.6 to 0.1 and the third
  // -1 to -0.5, so they overlap and no gap opens at any size.
  const auto layer = [&](Color day, Color night, float at, float high, float front) {
    it.paint(isNight ? night : day);
    it.box({0, middle + half.y * at, front}, {half.x, half.y * high, 0.4f}, 0.1f, 1);
  };
  layer({0.8f, 1.06f, 1.2f, 1}, {0.2f, 0.24f, 0.52f, 1}, 0, 1, 0);
  layer({1.1f, 1.17f, 1.2f, 1}, {0.32f, 0.34f, 0.66f, 1}, -0.25f, 0.35f, 0.1f);
  layer({0.74f, 1.03f, 0.66f, 1}, {0.2f, 0.36f, 0.44f, 1}, -0.75f, 0.25f, 0.2f);
  it.paint(isNight ? Color(0.16f, 0.3f, 0.4f, 1) : Color(0.6f, 0.93f, 0.57f, 1));
  it.ball({half.x * 0.45f, middle - half.y * 0.5f, 0.35f}, {half.x * 0.35f, half.y * 0.3f, 0.3f}, 14);
  if (isNight) {
    it.paint({1.25f, 1.2f, 0.9f, 1});
    it.ball({-half.x * 0.5f, middle + half.y * 0.55f, 0.3f}, {half.y * 0.2f, half.y * 0.2f, 0.3f}, 14);
    for (int i = 0; i < 7; ++i) {
      const Vec2 star{-0.85f + 0.27f * float(i), 0.3f + 0.13f * float(i * 3 % 5)};
      it.ball({half.x * star.x, middle + half.y * star.y, 0.35f}, Vec3(i % 3 ? 0.25f : 0.38f), 5);
    }
    return;
  }
  it.paint({1.2f, 1.2f, 1.2f, 1});
  it.ball({-half.x * 0.4f, middle + half.y * 0.45f, 0.3f}, {half.x * 0.25f, half.y * 0.13f, 0.3f}, 12);
  it.ball({-half.x * 0.24f, middle + half.y * 0.52f, 0.3f}, {half.x * 0.17f, half.y * 0.15f, 0.3f}, 12);
}

void window(Sculptor& it, Vec2 half, float middle, Color curtain, bool isNight) {
  landscape(it, half, middle, isNight);
  frame(it, half, middle, 1.6f);
  it.box({0, middle, 0.7f}, {0.5f, half.y, 0.5f}, 0.2f, 1)
      .box({0, middle + half.y * 0.2f, 0.7f}, {half.x, 0.5f, 0.5f}, 0.2f, 1);
  it.box({0, middle - half.y - 1.4f, 1.8f}, {half.x + 2.6f, 0.8f, 2}, 0.5f, 2);
  it.paint(kWood).limb(
      {{-half.x - 5, middle + half.y + 3.4f, 1.8f, 0.55f}, {half.x + 5, middle + half.y + 3.4f, 1.8f, 0.55f}},
      1, 8);
  for (float side : {-1.f, 1.f}) {
    it.paint(curtain);
    // Folds start 1.7 apart on the rod and are drawn outwards below. With half.x 10 on the right
    // they hang from 13.4, 11.7, 10 and 8.3, but pass the tie at 13.4, 12.6, 11.8 and 11.
    for (int fold = 0; fold < 4; ++fold) {
      const float x = side * (half.x + 3.4f - float(fold) * 1.7f), low = middle - half.y - 4;
      it.limb({{x, middle + half.y + 3, 1.8f, 1.1f},
               {x + side * float(fold) * 0.9f, middle - half.y * 0.3f, 1.8f, 0.9f},
               {x + side * float(fold) * 0.7f, low, 1.9f, 1.2f}},
              0.8f, 8);
    }
    it.paint(kSun).box({side * (half.x + 2.4f), middle - half.y * 0.3f, 2}, {3, 0.6f, 1.3f}, 0.5f, 1);
  }
}

void glass(Sculptor& it, Vec3 middle, Vec2 half, bool isNight) {
  it.paint(isNight ? kLitGlass : Color(0.66f, 0.88f, 1.02f, 1));  // somebody is at home
  it.box(middle, {half.x, half.y, 0.4f}, 0.1f, 1);
  if (!isNight)
    for (const auto& [from, wide] : {std::pair(-0.5f, 0.5f), {0.25f, 0.2f}})  // the sky shines in it
      it.paint({0.86f, 1.06f, 1.14f, 1}).surface(1, 1, [=](float u, float v) {
        // The shine leans: the first streak spans -0.2 to 0.3 of the half width at the top and
        // -0.8 to -0.3 at the bottom. The clamp below keeps any streak on the pane.
        const float across = from + wide * (1 - u) + 0.3f * (1 - 2 * v);
        return middle + Vec3(half.x * std::clamp(across, -1.f, 1.f), half.y * (1 - 2 * v), 0.5f);
      });
  things::curtains(it, middle + Vec3(0, 0, 1), half,
                   isNight ? Color(1.9f, 1.15f, 0.62f, 1) : Color(1.2f, 1, 0.76f, 1));
}

void gardenWindow(Sculptor& it, Vec2 half, float middle, Color shutter, bool isNight) {
  glass(it, {0, middle, 0.2f}, half, isNight);
  frame(it, half, middle, 2.4f);
  it.box({0, middle, 1.5f}, {0.5f, half.y, 0.5f}, 0.2f, 1)
      .box({0, middle, 1.5f}, {half.x, 0.5f, 0.5f}, 0.2f, 1);
  for (float side : {-1.f, 1.f}) {
    // A shutter is as wide as half the window. Its inner edge lies at half.x + 1.6, which clears
    // the frame's outer edge by 0.5, so a wall needs 2 * half.x + 1.6 free on either side.
    it.paint(shutter).box({side * (half.x * 1.5f + 1.6f), middle, 0.7f}, {half.x / 2, half.y + 0.8f, 0.6f},
                          0.4f, 1);
    for (float up : {-0.5f, 0.f, 0.5f})
      it.paint(shutter * Color(0.88f, 0.88f, 0.88f, 1))
          .box({side * (half.x * 1.5f + 1.6f), middle + up * half.y, 1.2f}, {half.x / 2 - 0.8f, 0.7f, 0.3f},
               0.2f, 1);
  }
  it.paint(kWood).box({0, middle - half.y - 2.4f, 2.6f}, {half.x + 1, 1.5f, 2}, 0.5f, 1);
  const Color petals[] = {kCoral, kSun, kWhite};
  int i = 0;
  // The row starts at the left edge and stops at the last full step: half.x 6 gives five flowers,
  // from -6 to 4.4.
  for (float x = -half.x; x <= half.x; x += 2.6f, ++i)
    it.paint(kLeaf)
        .ball({x, middle - half.y - 0.4f, 2.6f}, {1.7f, 1.1f, 1.5f}, 7)
        .paint(petals[i % 3])
        .ball({x, middle - half.y + 0.7f, 3.2f}, Vec3(1.1f), 7);
}

}  // namespace content::joinery
