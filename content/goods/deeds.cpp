// What stands for something that one has done.
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

// Models small objects out of balls, boxes, limbs, lathed profiles and computed surfaces, and
// lists them by name with the angles and gloss they are shown with. The builders share one habit:
// the Sculptor keeps its place and paint from call to call, so order matters. A shape lands in the
// frame set last and takes the paint set last, and at() without arguments returns to the plain
// frame. Helpers such as gable, roof and ring take sizes and colours so that several objects can
// use them, and deeds() hands out the finished list.
const Color kGold = rgb(0xffc234), kLeaf = rgb(0x5cbc54);

void greeting(Sculptor& on) {
  on.paint(rgb(0x7a5cf0)).block({0, 1.6f, 0}, {11, 7.6f, 2.2f}, 1.7f, 48);
  on.limb({{5, -3, 0, 3}, {7.4f, -7.4f, 0, 1.6f}, {9.6f, -10.4f, 0, 0.2f}}, 0.6f, 20);
  // The block is 2.2 deep to the front, so a heart at z 2.3 lies just proud of it.
  on.at({0, 1.8f, 2.3f}, {}, Vec3(4.6f)).paint(rgb(0xff8fbb));
  cutOut(on, 0.2f, heart);
  on.at();
}

// Builds one head and shoulders around the middle of the head. The lean turns the figure about
// that point, so the body below swings out the opposite way to the hair.
void friendly(Sculptor& on, Vec3 at, float lean, Color skin, Color hair, Color shirt, bool isGirl) {
  on.at(at, {0, 0, lean})
      .paint(shirt)
      .limb({{0, -5.4f, 0, 3.6f}, {0, -9, 0, 4.8f}, {0, -12, 0, 4.6f}}, 0.8f, 24);
  on.paint(skin).ball({}, {5.7f, 5.4f, 5.2f}, 32);
  // The hair is a larger ball pushed up and back. Its front reaches z 4.3 where the face reaches
  // 5.2, so the face stays bare up to a hairline between y 3 and 4. The shift is added to the
  // place before turning, so it does not follow the lean.
  on.paint(hair).at(at + Vec3(0, 1.5f, -1.1f), {0, 0, lean}).ball({}, {6.2f, 5.6f, 5.4f}, 32);
  on.ball({-2.4f, 2.6f, 3.6f}, {3.4f, 1.7f, 2.1f}, 20).ball({2.6f, 2.6f, 3.6f}, {3.2f, 1.7f, 2.1f}, 20);
  if (isGirl)
    for (const float side : {-1.f, 1.f}) on.ball({side * 6.6f, 0.6f, 0}, {2.6f, 2.8f, 2.4f}, 20);
  // Back to the frame of the head, or the eyes, cheeks and mouth would be shifted with the hair.
  on.at(at, {0, 0, lean});
  for (const float side : {-1.f, 1.f}) {
    on.paint(rgb(0x33243a)).ball({side * 2, 0, 5}, {0.75f, 1.05f, 0.5f}, 16);
    on.paint(rgb(0xff9a94)).ball({side * 3.5f, -1.9f, 4.1f}, {1.1f, 0.75f, 0.5f}, 16);
  }
  on.paint(rgb(0xc8404c))
      .limb({{-1.2f, -2, 5, 0.35f}, {0, -2.6f, 5.1f, 0.4f}, {1.2f, -2, 5, 0.35f}}, 1, 14)
      .at();
}

// The opposite leans of -7 and 7 degrees tip the two heads towards each other.
void friends(Sculptor& on) {
  friendly(on, {-6, 0, 0}, -7, rgb(0xffd8b8), rgb(0x5a3a2a), rgb(0x4fb0f5), false);
  friendly(on, {6, -0.6f, 0.4f}, 7, rgb(0xe8b088), rgb(0xf0a03c), rgb(0xff7fae), true);
}

void boot(Sculptor& on) {
  const Color leather = rgb(0xb06a34), sole = rgb(0xf2c05a);
  on.paint(leather).sleeve({{4.2f, -3, 0, 4.4f}, {5, 2, 0, 4.1f}, {5, 9.6f, 0, 4.2f}}, 0.95f, 32);
  on.paint(rgb(0x5a3018)).ball({5, 9.6f, 0}, {3.8f, 0.6f, 3.6f}, 28);
  on.paint(leather).limb({{4.6f, -3.4f, 0, 4.2f}, {0, -3.6f, 0, 4}, {-6, -4.8f, 0, 3.6f}}, 1, 32);
  on.paint(rgb(0x8a4c24)).ball({-7, -4.8f, 0}, {3.6f, 3.3f, 3.9f}, 28);
  on.paint(rgb(0xd9945a)).at({5, 9.6f, 0});
  hoop(on, 3.7f, 1.3f);
  on.at().paint(sole).block({-0.6f, -8.2f, 0}, {10, 1.5f, 4.6f}, 3, 40);
  // Six treads at x -8 to 7 in steps of 3. Their tops reach y -9 and the sole ends at -9.7, so
  // they are sunk into it and leave no gap.
  for (int i = 0; i < 6; ++i) on.box({-8 + 3 * float(i), -9.8f, 0}, {0.9f, 0.8f, 4.2f}, 0.3f);
  on.paint(rgb(0xf2495c));
  // Each lace sits 2.4 higher and 0.75 further along x than the last, to follow the front of the
  // shaft, and bends round from z 3.3 to z -1.8.
  for (int i = 0; i < 4; ++i) {
    const float x = -1 + 0.75f * float(i), y = -0.4f + 2.4f * float(i);
    on.limb({{x + 1.6f, y, 3.3f, 0.5f},
             {x - 0.4f, y + 0.4f, 1.8f, 0.6f},
             {x - 1, y + 0.9f, 0, 0.6f},
             {x - 0.4f, y + 0.4f, -1.8f, 0.6f}},
            1, 24);
  }
}

// Makes a closed triangular prism with its base at the height of the given place and its tip
// half.y above it. One surface covers front, sides and back: u runs round the triangle, v from
// front to back.
void gable(Sculptor& on, Vec3 at, Vec3 half, Color color) {
  on.paint(color).surface(3, 12, [=](float u, float v) {
    static constexpr Vec2 kCorners[] = {{-1, 0}, {0, 1}, {1, 0}};
    const Vec2 rim = onEdge(kCorners, u), middle{0, 0.35f};
    // Zero at both ends of v and one from v 1/12 to 11/12. The first and last of the 12 rows thus
    // shrink to the middle point and close the ends.
    const float in = std::min({v * 12, (1 - v) * 12, 1.f});
    const Vec2 place = middle + (rim - middle) * in;
    // Depth changes only between the two end rows: v 1/12 gives z 1 and v 11/12 gives z -1, so the
    // end faces stay flat.
    return at + half * Vec3(place.x, place.y, 1 - 2 * std::clamp((v - 1 / 12.f) * 1.2f, 0.f, 1.f));
  });
}

// Lays two slabs from the ridge at height high down to height low at a distance of wide on either
// side. For the home, a rise of 7.6 over 9 gives a slope of about 40 degrees and a slab 11.8 long.
// The extra 0.7 at each end makes the slabs cross at the ridge and overhang at the eaves.
void roof(Sculptor& on, float wide, float low, float high, float deep, Color color) {
  const float slope = glm::degrees(std::atan2(high - low, wide)), half = std::hypot(high - low, wide) / 2;
  for (const float side : {-1.f, 1.f})
    on.at({side * wide / 2, (low + high) / 2, 0}, {0, 0, -side * slope})
        .paint(color)
        .box({0, 0.4f, 0}, {half + 0.7f, 0.9f, deep}, 0.6f);
  on.at();
}

void home(Sculptor& on) {
  on.paint(rgb(0x8fd66a)).ball({0, -9, 0}, {14, 1.4f, 10}, 40);
  on.paint(rgb(0xfff0d4)).box({0, -4.4f, 0}, {7.4f, 4.6f, 6}, 0.3f);
  // The walls end at y 0.2 and the gable begins at 0, so they overlap. Its tip at 6.4 must stay
  // below the ridge at 7, or it would poke through the roof.
  gable(on, {0, 0, 0}, {7.4f, 6.4f, 6}, rgb(0xfff0d4));
  roof(on, 9, -0.6f, 7, 7.2f, rgb(0xf2605c));
  on.paint(rgb(0xd9825a)).box({-4.6f, 7, -1}, {1.3f, 2.8f, 1.3f}, 0.3f);
  on.paint(rgb(0x9a5c34)).box({0, -5.6f, 6}, {1.9f, 3.4f, 0.4f}, 0.3f);
  on.paint(rgb(0x6fc3f5));
  for (const float x : {-4.7f, 4.7f}) on.box({x, -3.6f, 6}, {1.5f, 1.6f, 0.4f}, 0.3f);
  on.ball({0, 2.4f, 6}, {1.5f, 1.5f, 0.4f}, 20);
  on.paint(rgb(0x9a6a40)).limb({{10.4f, -9, 2, 0.8f}, {10.4f, -4, 2, 0.7f}}, 1, 12);
  on.paint(kLeaf).ball({10.4f, -1.6f, 2}, {3.4f, 4, 3.4f}, 24);
  on.ball({-8.6f, -7.4f, 5.4f}, {2.4f, 2, 2}, 20).ball({6.4f, -7.8f, 7}, {2, 1.6f, 1.6f}, 20);
}

void sheaf(Sculptor& on) {
  for (int i = 0; i < 17; ++i) {
    const Vec3 at = sown(i, 17, 1.9f);
    // Ears further out hang lower, by 0.09 times x squared, and the sine makes neighbours uneven.
    const float x = at.x * 3.6f, z = at.z * 2, top = 9.6f - 0.09f * x * x + 0.8f * std::sin(float(i) * 2);
    on.paint(rgb(i % 2 ? 0xf2c24a : 0xe0a83a))
        .limb({{at.x * 2.3f, -12, at.z * 2, 0.5f}, {at.x, -3, at.z, 0.5f}, {x, top - 3, z, 0.45f}}, 1, 12);
    // The stalk bends at y -3 and its head is at top - 3, so the rise between them is exactly top.
    // This is the direction of the upper stalk, along which the grains are set.
    const Vec3 way = normalized(Vec3(x - at.x, top, z - at.z));
    on.paint(rgb(i % 2 ? 0xffcf4a : 0xf5b52e));
    for (int grain = 0; grain < 4; ++grain)
      for (const float side : {-1.f, 1.f}) {
        const Vec3 place = Vec3(x, top - 3, z) + way * (1.5f * float(grain));
        // The arctangent turns an upright grain to the lean of its stalk, and the 24 degrees
        // spread the pair to both sides.
        on.at(place, {0, 0, -glm::degrees(std::atan2(way.x, way.y)) - side * 24})
            .ball({side * 0.8f, 0, 0}, {0.75f, 1.35f, 0.7f}, 10);
      }
    // The next stalk is given in plain coordinates and would otherwise be laid in the frame of the
    // last grain.
    on.at();
  }
  on.paint(rgb(0xee4a5c)).at({0, -3, 0});
  hoop(on, 2.4f, 0.9f);
  on.at({1.6f, -4.6f, 2.6f}, {0, 0, 30})
      .ball({}, {0.8f, 2.2f, 0.5f}, 16)
      .at({-1.6f, -4.6f, 2.6f}, {0, 0, -30})
      .ball({}, {0.8f, 2.2f, 0.5f}, 16)
      .at();
}

void barn(Sculptor& on) {
  const Color red = rgb(0xe0443e), white = rgb(0xfffaf0);
  on.paint(red).box({0, -4, 0}, {9, 5, 7}, 0.3f);
  gable(on, {0, 0.8f, 0}, {9, 6.6f, 7}, red);
  roof(on, 10.4f, 0.4f, 8, 8, rgb(0x6a5a78));
  // Frame, door and cross lie at z 7, 7.2 and 7.5, so each stands out from the one behind it.
  on.paint(white).box({0, -4.4f, 7}, {4.4f, 4.6f, 0.3f}, 0.2f);
  on.paint(rgb(0xc43430)).box({0, -4.6f, 7.2f}, {3.6f, 3.9f, 0.3f}, 0.2f);
  on.paint(white);
  for (const float side : {-1.f, 1.f})
    on.rod({-3.5f * side, -8.4f, 7.5f}, {3.5f * side, -0.8f, 7.5f}, 0.5f, 10);
  on.paint(white)
      .ball({0, 3, 7}, {2.2f, 2.2f, 0.5f}, 24)
      .paint(rgb(0xf5c042))
      .ball({0, 2.8f, 7.3f}, {1.5f, 1.4f, 0.5f}, 20);
  on.paint(rgb(0xf5c042))
      .block({8.4f, -7, 8.6f}, {3, 2.1f, 2.2f}, 3, 24)
      .paint(rgb(0xd0503a))
      .block({8.4f, -7, 8.6f}, {0.4f, 2.25f, 2.35f}, 4, 24);
}

void ten(Sculptor& on) {
  on.at({}, {0, 0, 6}, Vec3(12)).paint(rgb(0xffa91e));
  cutOut(on, 0.16f, star);
  on.at({0, 0, 0.9f}, {0, 0, 6}, Vec3(10.4f)).paint(rgb(0xffd74a));
  cutOut(on, 0.16f, star);
  // With x growing to the viewer's left, the one comes before the nought and its flick points
  // back, as in print.
  on.at({0, -0.4f, 2.8f}, {0, 0, 6}).paint(rgb(0xe8364e));
  on.limb({{2.8f, -2.9f, 0, 0.85f}, {2.8f, 2.9f, 0, 0.85f}}, 1, 16)
      .limb({{2.8f, 2.9f, 0, 0.8f}, {4.4f, 1.6f, 0, 0.75f}}, 1, 16);
  // A ring stretched to be taller than wide. Its centre is 0.2 lower than that of the one because
  // the line of digits is tilted: 1.9 times the sine of 6 degrees is 0.2.
  on.at({-1.9f, -0.6f, 2.8f}, {0, 0, 6}, {0.78f, 1.12f, 1}).surface(14, 40, [](float u, float v) {
    const float a = u * kTurn, b = v * kTurn, away = 2.6f + 0.85f * std::cos(a);
    return Vec3(away * std::sin(b), away * std::cos(b), 0.85f * std::sin(a));
  });
  on.at();
}

void record(Sculptor& on) {
  on.at({}, {76, 0, 0})
      .paint(rgb(0x35304e))
      .lathe({{0, 0.5f}, {9.6f, 0.5f}, {10, 0}, {9.6f, -0.5f}, {0, -0.5f}}, 56);
  on.paint(rgb(0x6a628e));
  for (const float away : {5.4f, 6.8f, 8.2f})
    on.at(fromEuler({76, 0, 0}) * Vec3(0, 0.45f, 0), {76, 0, 0}), hoop(on, away, 0.14f, 56);
  on.at({}, {76, 0, 0}).paint(rgb(0xff6f9c)).lathe({{0, 0.9f}, {3.7f, 0.8f}, {3.9f, 0.4f}}, 40);
  on.paint(Color(1)).ball({0, 0.9f, 0}, {0.8f, 0.3f, 0.8f}, 16).at();
  note(on, {-6.6f, 5, 3}, 1.5f, kGold);
}

void flag(Sculptor& on) {
  on.at({}, {0, 0, -12}).paint(rgb(0xc88a4e)).limb({{8, 11, 0, 0.8f}, {8, -13, 0, 0.8f}}, 1, 16);
  on.paint(kGold).ball({8, 12, 0}, Vec3(1.4f), 20);
  constexpr int kWide = 6, kHigh = 4;
  // Maps 0 to 1 across and down the cloth to its waving place. Neighbouring squares ask for the
  // same point on their shared border, so they meet however the cloth is bent.
  const auto at = [](float x, float y) {
    return Vec3(7.4f - 17 * x, 10.4f - 11 * y + 0.9f * std::sin(x * 6), 1.1f * std::sin(x * 6.5f));
  };
  for (int x = 0; x < kWide; ++x)
    for (int y = 0; y < kHigh; ++y)
      on.paint((x + y) % 2 ? rgb(0x35304e) : rgb(0xffffff)).surface(4, 6, [&](float u, float v) {
        const Vec2 edge = onEdge(kSquare, u);
        // One direction round the edge covers the height of the square, the other gives the cloth
        // a thickness of 0.25 to each side.
        return at((float(x) + 1 - v) / kWide, (float(y) + (edge.x + 1) / 2) / kHigh) -
               Vec3(0, 0, edge.y * 0.25f);
      });
  on.at();
}

void toolbox(Sculptor& on) {
  on.paint(rgb(0xe83c46)).box({0, -4, 0}, {10, 4.4f, 5.4f}, 0.8f);
  on.paint(rgb(0xf5565e)).box({0, 2.6f, 0}, {10.4f, 2.3f, 5.8f}, 0.8f);
  on.paint(rgb(0x4a4668))
      .limb(
          {{-4.4f, 4.4f, 0, 0.9f}, {-4, 8, 0, 0.9f}, {0, 8.8f, 0, 1}, {4, 8, 0, 0.9f}, {4.4f, 4.4f, 0, 0.9f}},
          1, 32);
  on.paint(kGold);
  // The clasps reach from y -1.8 to 2.2, across the seam between box and lid near 0.3, and stand
  // out beyond the lid.
  for (const float x : {-5.6f, 5.6f}) on.box({x, 0.2f, 5.7f}, {1.3f, 2, 0.5f}, 0.4f);
}

void coffee(Sculptor& on) {
  on.paint(rgb(0xffffff)).lathe({{0, -7}, {8, -7}, {12, -5.6f}, {12, -6.4f}, {7, -8.2f}, {0, -8.2f}}, 48);
  on.paint(rgb(0x7a5cf0)).lathe({{6.9f, 4.6f}, {7.6f, 4.6f}, {7, -1}, {4.6f, -6}, {0, -6.8f}}, 48);
  on.limb({{-6.6f, 2.6f, 0, 1}, {-10.6f, 2.4f, 0, 1}, {-10, -2, 0, 1}, {-5.8f, -2.6f, 0, 1}}, 1, 32);
  // The surface lies 1 below the rim, and its edge at 7.2 ends within the wall of the cup, so no
  // gap shows.
  on.paint(rgb(0x8a5230)).lathe({{0, 3.6f}, {7.2f, 3.6f}}, 48);
  on.at({0, 3.7f, 0}, {-90, 0, 0}, Vec3(4)).paint(rgb(0xfff0d8));
  cutOut(on, 0.05f, heart);
  on.at();
}

// A hoop lies flat by itself, hence the turn by 90 degrees to stand it up. The setting and the
// height of the stone grow with size: 1.2 puts the stone at y 8.24, 1.35 at 8.57.
void ring(Sculptor& on, Color band, Color stone, float size) {
  on.at({0, -3, 0}, {90, 0, 0}).paint(band);
  hoop(on, 7, 1.3f, 56);
  on.at({0, 4.8f, 0}).lathe({{2.6f * size, 1.6f}, {2.9f * size, 1.2f}, {1.2f, -1}, {0, -1}}, 24);
  gem(on, {0, 5.6f + 2.2f * size, 0}, {}, size, stone);
}

void goldRing(Sculptor& on) { ring(on, kGold, rgb(0xff6f9c), 1.2f); }
void diamondRing(Sculptor& on) { ring(on, rgb(0xd4d8ea), rgb(0x6fc8ff), 1.35f); }

}  // namespace

// The list is built on the first call and lives until the program ends, so the reference stays
// valid. Settings left out, such as the yaw of the toolbox, take their defaults, and those given
// must keep the order in which they are declared.
const Goods& deeds() {
  static const Goods all{{"greeting", {greeting, {.yaw = 10, .gloss = 0.25f}}},
                         {"friends", {friends, {.yaw = 0, .pitch = 4, .gloss = 0.05f}}},
                         {"boot", {boot, {.yaw = -24, .gloss = 0.2f}}},
                         {"home", {home, {.yaw = 24, .pitch = 16, .gloss = 0}}},
                         {"sheaf", {sheaf, {.yaw = 0, .pitch = 4, .gloss = 0}}},
                         {"barn", {barn, {.yaw = 26, .pitch = 14, .gloss = 0}}},
                         {"ten", {ten, {.yaw = 0, .pitch = 4, .gloss = 0.25f}}},
                         {"record", {record, {.yaw = 0, .pitch = 6, .gloss = 0.25f}}},
                         {"flag", {flag, {.yaw = 0, .pitch = 4, .gloss = 0.1f}}},
                         {"toolbox", {toolbox, {.pitch = 18, .gloss = 0.25f}}},
                         {"coffee", {coffee, {.yaw = 20, .pitch = 28, .gloss = 0.3f}}},
                         {"goldRing", {goldRing, {.yaw = 24, .pitch = 10, .gloss = 0.35f}}},
                         {"diamondRing", {diamondRing, {.yaw = 24, .pitch = 10, .gloss = 0.35f}}}};
  return all;
}

}  // namespace content
