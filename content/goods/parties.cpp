// What makes a party. The things themselves stand in places/partyThings.cpp.
#include <cmath>

#include "content/goods/goods.h"
#include "content/places/festive.h"

using namespace engine;

namespace content {
namespace {

// Loops here pick colours modulo 5, so a change in the number of colours must be carried into
// those sums.
const Color kBright[] = {rgb(0xf2495c), rgb(0xffc42e), rgb(0x4fb0f5), rgb(0x62c85a), rgb(0xa070f0)};

// The string runs in the plain frame from 7.4 * size under the balloon's middle down to end. Its
// middle point lies halfway between at and end, pushed 0.8 sideways so that the string bows: for
// at {0, 5, 2} and end {0, -16, 0} it passes {0.8, -5.5, 1}.
void balloon(Sculptor& on, Vec3 at, float size, Color color, Vec3 end) {
  on.at()
      .paint(rgb(0xb9b4cc))
      .limb({Vec4(at - Vec3(0, 7.4f, 0) * size, 0.25f), Vec4((at + end) / 2.f + Vec3(0.8f, 0, 0), 0.25f),
             Vec4(end, 0.25f)},
            1, 16);
  details::balloon(on, at, 5.9f * size, color, {-0.4f, 0.6f, 0.7f}, kUp, 48);
}

void balloons(Sculptor& on) {
  const Vec3 end{0, -16, 0};
  balloon(on, {-5.4f, 2, -3}, 0.95f, kBright[2], end);
  balloon(on, {5.4f, 2.4f, -3}, 0.95f, kBright[1], end);
  balloon(on, {0, 5, 2}, 1.05f, kBright[0], end);
}

// The model is set 9 * size below at and shrunk to 0.45 * size: with size 0.95 and y -6 its origin
// lands at y -14.55. The last at() gives the caller the plain frame back.
void loudspeaker(Sculptor& on, Vec3 at, float size, Color color) {
  on.at(at - Vec3(0, 9 * size, 0), {}, Vec3(0.45f * size)).paint(Color(1));
  on.add(*details::loudspeaker(color)).at();
}

void smallParty(Sculptor& on) {
  loudspeaker(on, {0, -2, 0}, 1, rgb(0x8a66f0));
  note(on, {9.4f, 6, 1}, 0.95f, kBright[0]);
  note(on, {-9, 1.4f, 1}, 0.8f, kBright[2]);
}

void bigParty(Sculptor& on) {
  loudspeaker(on, {-7, -6, 0}, 0.95f, rgb(0x8a66f0));
  loudspeaker(on, {7, -6, 0}, 0.95f, rgb(0xf0609c));
  on.paint(rgb(0x8a84a8)).rod({0, 9, 0}, {0, 17, 0}, 0.4f, 10);
  on.paint(rgb(0x8f9ad0)).ball({0, 8, 1}, Vec3(5.8f), 28);  // a ball of mirrors
  // Rows run from 20 to 160 degrees in steps of 20, which leaves out the poles. The number of
  // tiles follows the girth of the ball at that height: row 1 gets int(17 * 0.34) = 5, row 4 gets
  // 16.
  for (int row = 1; row < 9; ++row) {
    const float b = glm::pi<float>() * float(row) / 9;
    const int count = std::max(int(17 * std::sin(b)), 4);
    for (int i = 0; i < count; ++i) {
      const float a = 360.f * float(i) / float(count);
      const int colors[] = {0xe8f0ff, 0xbfd0ff, 0xffffff, 0xffc8ec, 0xd0f4ff};
      // The same angles carry the tile out to the surface and turn it, so its thin side faces
      // outwards. Change them in one place and not the other and the tiles stand askew.
      on.at(Vec3(0, 8, 1) + fromEuler({glm::degrees(b) - 90, a, 0}) * Vec3(0, 0, 5.8f),
            {glm::degrees(b) - 90, a, 0});
      on.paint(rgb(uint32_t(colors[(i * 3 + row) % 5]))).box({}, {0.88f, 0.88f, 0.25f}, 0.15f);
    }
  }
  const std::pair<Vec3, float> lights[] = {{{-10, 11, 2}, 2.9f}, {{10, 9.6f, 2}, 2.3f}};
  for (const auto& [at, size] : lights)
    on.at(at, {0, 0, 12}, Vec3(size)).paint(kBright[1]), cutOut(on, 0.3f, star);
  on.at();
}

void confettiCannon(Sculptor& on) {
  const Vec3 turned{0, 0, 38};
  on.at({}, turned).paint(kBright[4]).lathe({{0, 2}, {5, 2}, {3.6f, -4}, {0.6f, -13}, {0, -13}}, 40);
  on.paint(kBright[1]).lathe({{4.9f, 2.7f}, {5.6f, 2.4f}, {5.4f, 0.9f}, {4.6f, 0.8f}}, 40);
  on.lathe({{3.15f, -5}, {3.25f, -5.6f}, {2.6f, -7.4f}, {2.3f, -7.6f}}, 40);
  for (int i = 0; i < 26; ++i) {
    // Sines of the index scatter the pieces the same way on each run. away stays between 4.6 and
    // 16.6; for i = 0 spread is 0 and away about 9.3, so the piece lies at {0, 10.9, 0} before the
    // turn.
    const float spread = std::sin(float(i) * 2.7f),
                away = 4.6f + 12 * std::abs(std::sin(float(i) * 1.3f + 0.4f));
    const Vec3 at =
        fromEuler(turned) *
        Vec3(spread * away * 0.75f, 1.6f + away * (1 - 0.2f * spread * spread), 2 * std::sin(float(i)));
    on.at(at, {float(i * 47 % 70 - 35), float(i * 31 % 70 - 35), float(i * 83 % 180)}).paint(kBright[i % 5]);
    i % 3 ? on.box({}, {1.25f, 0.85f, 0.25f}, 0.2f) : on.ball({}, {1, 1, 0.4f}, 14);
  }
  for (int i = 0; i < 3; ++i) {
    std::vector<Vec4> way;
    for (int step = 0; step < 9; ++step) {
      // Turned by hand, as the limb below is drawn after a bare at(). The factor i - 1 fans the
      // streamers out: at step 8 they are 6.6 to one side, in the middle and 6.6 to the other,
      // before the sway they share.
      const Vec3 at = fromEuler(turned) *
                      Vec3(float(i - 1) * (1 + 0.7f * float(step)) + 0.9f * std::sin(float(step) * 1.7f),
                           2 + 1.7f * float(step), 1);
      way.emplace_back(at, 0.55f);
    }
    on.at().paint(kBright[(i * 2 + 2) % 5]).limb(way, 1, 40);
  }
  on.at();
}

void photoWall(Sculptor& on) {
  // Strips 3.5 apart that reach 1.75 to either side touch without a gap. Odd ones are cream; even
  // ones take colours 0, 1, 2 and then 4, skipping 3 for i = 6.
  for (int i = 0; i < 7; ++i)
    on.paint(i % 2 ? rgb(0xfff3dc) : kBright[i / 2 == 3 ? 4 : i / 2])
        .box({-10.5f + 3.5f * float(i), 3, -4}, {1.75f, 9.6f, 0.6f}, 0.2f);
  for (int i = 0; i < 8; ++i)
    on.paint(kBright[(i + 2) % 5]).ball({-12 + 3.43f * float(i), 13, -3.4f}, Vec3(i % 2 ? 2 : 2.6f), 18);
  on.at({0, -5, 3}, {0, 0, 5}).paint(rgb(0x4a4668)).box({}, {8, 5.4f, 2.6f}, 1.2f);
  on.paint(rgb(0x6a6490)).box({2, 5.6f, 0}, {2.6f, 1.2f, 1.8f}, 0.6f);
  on.paint(kBright[0]).ball({-5.2f, 5.4f, 0}, {1.3f, 0.9f, 1.2f}, 16);
  // These discs get smaller and their fronts step forward, to z 3.8, 4.5, 4.8 and 5, so that none
  // is swallowed by the one before.
  on.paint(rgb(0xd8d6ec)).ball({0, 0, 2.6f}, {4.5f, 4.5f, 1.2f}, 32);
  on.paint(rgb(0x2c2752)).ball({0, 0, 3.3f}, {3.6f, 3.6f, 1.2f}, 32);
  on.paint(rgb(0x5aa8f8)).ball({0, 0, 3.9f}, {2.2f, 2.2f, 0.9f}, 24);
  on.paint(rgb(0xffffff)).ball({1, 1, 4.6f}, {0.7f, 0.7f, 0.4f}, 14);
  on.paint(rgb(0xffe27a)).box({5.8f, 3.4f, 2.4f}, {1.2f, 0.9f, 0.5f}, 0.3f).at();
}

void lemonadeStand(Sculptor& on) {
  on.paint(rgb(0xf0b468)).box({0, -7.4f, 0}, {10, 5, 4.6f}, 0.5f);
  on.paint(rgb(0xc47c3e)).box({0, -2, 0}, {11, 0.9f, 5.6f}, 0.5f);
  for (const float side : {-1.f, 1.f}) on.rod({side * 9.6f, -2, 3.6f}, {side * 9.6f, 9, 3.6f}, 0.7f, 12);
  for (int i = 0; i < 7; ++i) {
    const Color color = i % 2 ? rgb(0xffffff) : rgb(0xffcc2e);
    const float x = -10.5f + 3.5f * float(i);
    // The tilt of 30 degrees brings the front edge down to y 11 - 5.4 * 0.5 = 8.3 and out to z 1.6
    // + 5.4 * 0.87 = 6.3. The round flap below is placed there by plain numbers, so it has to be
    // moved along with the strip.
    on.at({x, 11, 1.6f}, {30, 0, 0}).paint(color).box({}, {1.75f, 0.5f, 5.4f}, 0.2f);
    on.at({x, 8, 6.3f}).ball({}, {1.75f, 1.7f, 0.5f}, 18);
  }
  on.at({0, 0, 1}).paint(rgb(0xffe04a)).lathe({{0, 4.6f}, {2.6f, 4.6f}, {3.1f, -1}, {0, -1}}, 32);
  on.paint(rgb(0xe4f3fc)).lathe({{2.5f, 6}, {2.9f, 6}, {2.7f, 4.5f}}, 32);
  on.at({5.6f, 0, 2}).paint(rgb(0xff9a5a)).lathe({{0, 2.4f}, {1.5f, 2.4f}, {1.2f, -1}, {0, -1}}, 24);
  on.at({-5.6f, 0.6f, 2}).paint(rgb(0xffd21e)).ball({}, {2.2f, 1.7f, 1.7f}, 20);
  on.at({0, -7.6f, 5})
      .paint(rgb(0xffd21e))
      .ball({}, {4.4f, 3.4f, 0.9f}, 28)
      .ball({4.2f, 0, 0}, {1.1f, 0.9f, 0.6f}, 14);
  on.paint(rgb(0x5cbc50)).at({-3.4f, -4.6f, 5.2f}, {0, 0, 60}).ball({}, {0.9f, 2, 0.5f}, 16).at();
}

void bubbleMachine(Sculptor& on) {
  on.paint(rgb(0x3fc0a4)).box({0, -7, 0}, {8, 5.4f, 5.6f}, 1.6f);
  on.paint(rgb(0xffffff)).ball({0, -7, 5.4f}, {3.9f, 3.9f, 0.7f}, 28);
  on.paint(rgb(0xff7fb0)).ball({0, -7, 5.9f}, {2.5f, 2.5f, 0.7f}, 24);
  on.paint(rgb(0x8a66f0)).lathe({{3.6f, 2.4f}, {4.2f, 2}, {2.6f, -1.4f}, {2.6f, -3}}, 32);
  on.paint(rgb(0x4a3a80)).lathe({{0, 1.6f}, {3.8f, 2}}, 32);
  const std::pair<Vec3, float> bubbles[] = {{{-0.6f, 6, 1}, 3.3f},
                                            {{-7, 8.4f, 0}, 4.1f},
                                            {{6.6f, 4.6f, 0}, 2.5f},
                                            {{4.6f, 11.4f, -1}, 3.6f},
                                            {{-2.4f, 14, -1}, 2.1f}};
  for (const auto& [at, size] : bubbles) bubble(on, at, size);
}

}  // namespace

const Goods& parties() {
  // Built on the first call and kept to the end of the program, so the reference stays valid. The
  // sculpting functions are local to this file and are reached from outside through their rows
  // here. Settings that a row leaves out keep their defaults.
  static const Goods all{{"balloons", {balloons, {.yaw = 0, .pitch = 4, .gloss = 0.6f}}},
                         {"smallParty", {smallParty, {.yaw = 16, .gloss = 0.2f}}},
                         {"bigParty", {bigParty, {.yaw = 0, .gloss = 0.2f}}},
                         {"confettiCannon", {confettiCannon, {.yaw = 0, .gloss = 0.2f}}},
                         {"photoWall", {photoWall, {.yaw = 12, .gloss = 0.15f}}},
                         {"lemonadeStand", {lemonadeStand, {.yaw = 18, .gloss = 0.1f}}},
                         {"bubbleMachine", {bubbleMachine, {.yaw = 14, .gloss = 0.15f}}}};
  return all;
}

}  // namespace content
