// What crafts are made of, and the pinch of something that helps them.
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

void cotton(Sculptor& on) {
  on.paint(rgb(0x8a6238)).limb({{0, -5, 0, 0.8f}, {1.4f, -11, 0, 0.7f}}, 1, 10);
  for (int i = 0; i < 5; ++i) {
    // Turned a quarter step, 18 degrees, from the puffs below, or each leaf would sit right under
    // the middle of one.
    const float a = (float(i) + 0.25f) * glm::pi<float>() * 0.4f, x = std::cos(a), z = std::sin(a);
    on.paint(rgb(0xa87a48))
        .limb({{0, -5, 0, 1.2f}, {x * 5, -3.4f, z * 5, 2}, {x * 8.4f, 1.4f, z * 8.4f, 0.3f}}, 0.6f, 12);
  }
  on.paint(rgb(0xfffdf6));
  for (int i = 0; i < 5; ++i) {
    const float a = float(i) * glm::pi<float>() * 0.4f;
    on.ball({std::cos(a) * 4, 0.6f + 0.8f * float(i % 2), std::sin(a) * 4}, {4, 4.2f, 4}, 24);
  }
  on.ball({0, 4, 0}, {4.2f, 3.6f, 4.2f}, 24);
}

void thread(Sculptor& on) {
  on.at({}, {0, 0, -14});
  const Color wood = rgb(0xe8b070);
  for (const float y : {-7.6f, 7.6f}) {
    on.paint(wood).lathe({{0, y + 1.3f}, {5.6f, y + 1.3f}, {6.3f, y}, {5.6f, y - 1.3f}, {0, y - 1.3f}}, 32);
  }
  on.paint(rgb(0x8a5a30)).ball({0, 8.8f, 0}, {1.7f, 0.3f, 1.7f}, 16);
  on.paint(rgb(0x2f8df0)).lathe({{4.4f, 6.4f}, {4.9f, 0}, {4.4f, -6.4f}}, 24);
  for (int i = 0; i < 9; ++i) {
    on.at(Vec3(0), {0, 0, -14}).paint(rgb(i % 2 ? 0x3f9dff : 0x2c86ea));
    // at() does not add to the tilt set before, so each ring is moved along the tilted axis by
    // hand: (sin 14, cos 14) is up, turned by -14 degrees. The rings go from -5.8 to 5.8, between
    // the two ends at 7.6.
    on.at(Vec3(std::sin(glm::radians(14.f)), std::cos(glm::radians(14.f)), 0) * (float(i - 4) * 1.45f),
          {0, 0, -14});
    hoop(on, 4.7f, 0.82f);
  }
  on.at().paint(rgb(0x3f9dff));
  on.limb({{4, -5.6f, 3, 0.55f}, {7.4f, -8, 3, 0.55f}, {8, -11, 3, 0.55f}, {11.4f, -10.6f, 3, 0.5f}}, 1, 32);
}

void wool(Sculptor& on) {
  on.paint(rgb(0xe8508f)).ball({}, Vec3(7.8f), 32);
  const Vec3 turns[] = {{20, 0, 30}, {80, 0, 35}, {30, 0, -60}};
  for (int way = 0; way < 3; ++way)
    for (int i = way < 2 ? -3 : -1; i <= (way < 2 ? 3 : 1); ++i) {
      const float off = float(i) * 1.6f + 0.4f;
      const Vec3 up = fromEuler(turns[way]) * kUp;
      on.at(up * off, turns[way]).paint(rgb((i + way) % 2 ? 0xff78ad : 0xf56aa2));
      // A ring at off from the middle takes the ball's radius there: for 5.2 the root is 5.95.
      // Each way lies 0.15 further out than the last, so that crossing rings do not coincide. off
      // has to stay under 7.9.
      hoop(on, std::sqrt(7.9f * 7.9f - off * off) + 0.15f * float(way), 0.8f, 48);
    }
  on.at().paint(rgb(0xff78ad));
  on.limb({{-3, -7.6f, -3, 0.8f}, {-7, -8.2f, -5, 0.8f}, {-10.5f, -7, -5, 0.8f}, {-12.4f, -8.6f, -5, 0.7f}},
          1, 32);
}

// A sheet, half of it rolled up: the way of its cross-section from the loose
// end in front to the middle.
Vec2 rolled(float part) {
  constexpr float kLoose = 0.3f, kRadius = 5.2f, kTurns = 2.6f;
  // Runs from 12 to 0 with a low arch. At its end sin 3 leaves it 0.07 above -5.2, where the roll
  // begins, so the two join almost without a step.
  if (part < kLoose) return {12 * (1 - part / kLoose), -kRadius + 0.5f * std::sin(part / kLoose * 3)};
  const float in = (part - kLoose) / (1 - kLoose), a = in * kTurns * kTurn;
  // The radius falls from 5.2 to 1.3 over 2.6 turns, 1.5 a turn, which leaves room between the
  // layers of a sheet 1 thick.
  const float away = kRadius * (1 - 0.75f * in);
  return {-away * std::sin(a), -away * std::cos(a)};
}

void leather(Sculptor& on) {
  constexpr float kHalf = 8.6f, kThick = 0.5f;
  on.paint(rgb(0xb5692f)).surface(4, 160, [](float u, float v) {
    // u goes around the sheet's edge, x across its width and y through its thickness, while v
    // follows rolled().
    const Vec2 edge = onEdge(kSquare, u);
    // The sheet's direction, from two points close by. The later one stops at 1, the roll's end;
    // the earlier may fall below 0, where the loose part simply runs on. A quarter turn of it,
    // below, is the way the thickness goes.
    const Vec2 way = glm::normalize(rolled(std::min(v + 0.002f, 1.f)) - rolled(v - 0.002f));
    const Vec2 place = rolled(v) + Vec2(-way.y, way.x) * edge.y * kThick;
    return Vec3(edge.x * kHalf, place.y, place.x);
  });
  on.paint(rgb(0xffdfae));
  for (const float side : {-1.f, 1.f})
    for (int i = 0; i < 5; ++i) on.ball({side * 7.4f, -4.2f, 5 + 1.6f * float(i)}, {0.25f, 0.3f, 0.5f}, 8);
}

void oneButton(Sculptor& on, Vec3 at, float size, Vec3 euler, Color color) {
  on.at(at, euler, Vec3(size)).paint(color);
  on.lathe({{0, 0.5f}, {5.2f, 0.5f}, {6, 1.6f}, {7.4f, 1.6f}, {8, 0.6f}, {7.6f, -0.8f}, {0, -0.8f}}, 40);
  // These are not cut out but are balls in the button's colour at 42%, standing 0.3 over the
  // sunken middle.
  on.paint({Vec3(color) * 0.42f, 1});
  for (const float x : {-1.7f, 1.7f})
    for (const float z : {-1.7f, 1.7f}) on.ball({x, 0.45f, z}, {1, 0.35f, 1}, 14);
  on.at();
}

void button(Sculptor& on) {
  oneButton(on, {-2, 2, 0}, 1, {72, 0, 0}, rgb(0x3fa7f5));
  oneButton(on, {6.4f, -5, 4}, 0.62f, {72, 0, 0}, rgb(0xffb92e));
}

void flour(Sculptor& on) {
  on.paint(rgb(0xd9a468)).block({0, -3, 0}, {7, 8, 5.2f}, 2.4f, 32);
  on.paint(rgb(0xf0c48c)).at({0, 4.6f, 0}, {}, {1, 1, 0.76f});
  hoop(on, 6.2f, 1.3f);
  on.at()
      .paint(rgb(0xffffff))
      .ball({0, 5, 0}, {5.8f, 3.8f, 4.2f}, 24)
      .ball({1.8f, 7, 0}, {2.8f, 2.4f, 2.6f}, 20);
  on.paint(rgb(0xfff3d6)).ball({0, -3, 4.4f}, {4.2f, 4.2f, 1.2f}, 24);
  on.paint(rgb(0xe39a1e)).limb({{0, -6.2f, 5.6f, 0.3f}, {0, -0.6f, 5.6f, 0.3f}}, 1, 8);
  for (int i = 0; i < 3; ++i)
    for (const float side : {-1.f, 1.f})
      on.at({side * 1, -3.4f + 1.3f * float(i), 5.6f}, {0, 0, -side * 35}).ball({}, {0.6f, 1.1f, 0.4f}, 10);
  on.at({0, 0.3f, 5.6f}).ball({}, {0.6f, 1.1f, 0.4f}, 10).at();
}

void eggs(Sculptor& on) {
  // The colour is set first, as egg() takes none.
  on.paint(rgb(0xfff4e2));
  egg(on, {4.4f, 0.4f, -4}, 1.05f, {0, 0, -16});
  on.paint(rgb(0xf2b27c));
  egg(on, {-3, -0.6f, 2}, 1.15f, {0, 0, 10});
}

void milk(Sculptor& on) {
  on.paint(rgb(0xfdfdff)).box({0, -4, 0}, {4.8f, 6, 4.8f}, 0.6f);
  on.paint(rgb(0x3f9df2)).box({0, 1.8f, 0}, {4.85f, 1.6f, 4.85f}, 0.6f);
  on.box({0, -9.2f, 0}, {4.85f, 0.9f, 4.85f}, 0.6f);
  // The roof, folded together at its top.
  on.surface(4, 6, [](float u, float v) {
    const Vec2 at = onEdge(kSquare, -u) * 4.8f;
    // At v 0 the roof is 8% deep at y 7.6; at v 1 it is the full square at y 3, inside the blue
    // band. The box after it covers the fold, 0.5 against 0.38.
    return Vec3(at.x, 7.6f - 4.6f * v, at.y * (0.08f + 0.92f * v));
  });
  on.paint(rgb(0x2a7fd8)).box({0, 8.4f, 0}, {4.8f, 1.2f, 0.5f}, 0.3f);
  on.paint(rgb(0x4a4458));
  on.ball({-1.6f, -3, 4.7f}, {2, 1.7f, 0.25f}, 16).ball({2.4f, -6.2f, 4.7f}, {1.6f, 1.3f, 0.25f}, 16);
  on.ball({4.7f, -3.6f, -1}, {0.25f, 2, 1.8f}, 16);
}

void strawberries(Sculptor& on) {
  strawberry(on, {4.6f, 1.4f, -3}, 0.92f, {0, 30, -24});
  strawberry(on, {-2.6f, -1, 2}, 1.1f, {8, 0, 16});
}

void noodles(Sculptor& on) {
  on.at({}, {0, 0, -32});
  for (int i = 0; i < 44; ++i) {
    const Vec3 place = sown(i, 44, 2.9f);
    // 7i modulo 5 gives uneven lengths without chance: 11, 11.35, 11.7, 11.175 and 11.525, then
    // the same again.
    const float end = 11 + 0.7f * float(i * 7 % 5) / 4;
    on.paint(rgb(i % 3 ? 0xffd76e : 0xf4bd4a));
    // The bundle spreads 1.6 times towards its ends. In the middle it reaches 2.9 + 0.5 = 3.4, the
    // inside of the band below.
    on.limb({{place.x * 1.6f, -end, place.z * 1.6f, 0.5f},
             {place.x, 0, place.z, 0.5f},
             {place.x * 1.6f, end, place.z * 1.6f, 0.5f}},
            1, 8);
  }
  on.paint(rgb(0xee4658)).lathe({{3.4f, 1.5f}, {3.9f, 1.2f}, {3.9f, -1.2f}, {3.4f, -1.5f}}, 32);
  for (const float side : {-1.f, 1.f})
    on.limb({{0, 0, 4.2f, 0.7f}, {2.6f, side * 2, 4.8f, 1.3f}, {3.4f, side * 3.4f, 4.4f, 0.6f}}, 0.5f, 10);
  on.ball({0.2f, 0, 4.4f}, Vec3(1), 12).at();
}

void salt(Sculptor& on) {
  on.at({}, {0, 0, 16});
  on.paint(rgb(0x6fc3f5))
      .lathe({{4, 4}, {4.4f, 3.6f}, {5.4f, -6}, {5.4f, -7.6f}, {4.8f, -8.4f}, {0, -8.4f}}, 32);
  // The salt goes around the glass and not into it, a trace further out, so that it is seen: at y
  // 0.6 it has 4.75 and the glass 4.71.
  on.paint(rgb(0xffffff)).lathe({{4.75f, 0.6f}, {5.35f, -4.8f}, {5.5f, -5}, {4.9f, 0.6f}}, 32);
  on.paint(rgb(0xc9cedd)).lathe({{0, 8.6f}, {2.6f, 8}, {4.2f, 5.6f}, {4.7f, 4}, {4.7f, 3.2f}, {0, 3.2f}}, 32);
  on.paint(rgb(0x4a4e66));
  for (int i = 0; i < 5; ++i) {
    const float a = float(i) * glm::pi<float>() * 0.4f + 0.3f;
    on.ball({std::cos(a) * 2.1f, 8.1f, std::sin(a) * 2.1f}, {0.5f, 0.3f, 0.5f}, 10);
  }
  on.at();
}

void needle(Sculptor& on) {
  on.at({}, {0, 0, -40}).paint(rgb(0xffbe2e));
  on.limb({{0, 4, 0, 1.3f}, {0, -4, 0, 1.2f}, {0, -12, 0, 0.15f}}, 1, 16);
  // The eye sits 7 up the tilted shaft. The scale makes its ring an oval, whose lower end at 7 -
  // 1.3 * 3.8 = 2.1 overlaps the shaft's top at 4.
  on.at(fromEuler({0, 0, -40}) * Vec3(0, 7, 0), Vec3(0, 0, -40), {0.72f, 1.3f, 1});
  on.surface(12, 40, [](float u, float v) {
    const float a = u * kTurn, b = v * kTurn, away = 2.7f + 1.1f * std::cos(a);
    return Vec3(away * std::sin(b), away * std::cos(b), 1.1f * std::sin(a));
  });
  on.at().paint(rgb(0xee4a86));
  // The first two points lead from z -2 to 1 through the eye, whose middle is at about (4.5, 5.4).
  on.limb({{3.6f, 5.6f, -2, 0.6f},
           {4.8f, 5.6f, 1, 0.6f},
           {8, 1.4f, 1.4f, 0.6f},
           {5, -4, 1, 0.6f},
           {8.6f, -8, 1, 0.6f},
           {4, -11, 1, 0.6f}},
          1, 40);
}

void dye(Sculptor& on) {
  const int colors[] = {0xf2495c, 0xff9a3c, 0xffd84a, 0x57cf6b, 0x3fa7f5, 0x9a66ee};
  // Seven borders for six colours: band i lies between high[i] and high[i + 1].
  const float high[] = {5.2f, 2.9f, 0.6f, -1.7f, -4, -6.3f, -8.6f};
  // The outline of a ball of radius 7.8 around y -1.8. At these heights the difference is at least
  // 11.8, so the 4 only keeps the root from a negative number should they change.
  const auto wide = [](float y) { return std::sqrt(std::max(7.8f * 7.8f - (y + 1.8f) * (y + 1.8f), 4.f)); };
  for (int i = 0; i < 6; ++i)
    on.paint(rgb(colors[i])).surface(36, 6, [&](float u, float v) {
      const float a = u * kTurn, y = glm::mix(high[i], high[i + 1], v);
      return Vec3(wide(y) * std::cos(a), y, wide(y) * std::sin(a));
    });
  on.paint(rgb(0xdff1ff)).lathe({{2.6f, 9.6f}, {2.8f, 8}, {2.8f, 5.4f}, {4.4f, 4.6f}}, 32);
  on.at({0, 9.2f, 0});
  hoop(on, 2.9f, 0.7f);
  on.at().paint(rgb(0xb97c46)).lathe({{0, 12}, {2.4f, 12}, {2.1f, 8.6f}, {0, 8.6f}}, 24);
}

void chilli(Sculptor& on) {
  on.paint(rgb(0xee2f3c))
      .limb({{5.4f, 6, 0, 2.4f},
             {4, 1.4f, 0, 2.9f},
             {0.4f, -3.6f, 0, 2.2f},
             {-5, -6.4f, 0, 1.1f},
             {-9, -6, 0, 0.15f}},
            1, 24);
  on.paint(rgb(0x46b04a)).ball({5.7f, 7.8f, 0}, {2.7f, 1.7f, 2.7f}, 20);
  on.limb({{5.8f, 8.4f, 0, 0.9f}, {6.4f, 11, 0, 0.7f}, {8.2f, 12.4f, 0, 0.7f}}, 1, 12);
}

}  // namespace

const Goods& materials() {
  // No gloss at all, for cotton, wool and flour; entries without a view keep the 0.3 of Good.
  static constexpr float kMatt = 0;
  static const Goods all{{"cotton", {cotton, {.gloss = kMatt}}},
                         {"thread", {thread}},
                         {"wool", {wool, {.gloss = kMatt}}},
                         {"leather", {leather, {.yaw = 30, .pitch = 24, .gloss = 0.12f}}},
                         {"button", {button}},
                         {"flour", {flour, {.gloss = kMatt}}},
                         {"eggs", {eggs}},
                         {"milk", {milk}},
                         {"strawberries", {strawberries}},
                         {"noodles", {noodles}},
                         {"salt", {salt}},
                         {"needle", {needle}},
                         {"dye", {dye}},
                         {"chilli", {chilli}}};
  return all;
}

}  // namespace content
