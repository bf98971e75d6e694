// What the fields and the stables give, and what the animals eat.
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {
namespace {

const Color kLeaf = rgb(0x55b84c), kLightLeaf = rgb(0x7fd45e);

// Fans leaves out around the y axis from the origin, in two greens by turns. It sets no place of
// its own, so the caller has to call at() first.
void tuft(Sculptor& on, int count, float high, float wide, float thick) {
  for (int i = 0; i < count; ++i) {
    const float a = kTurn * float(i) / float(count) + 0.3f, x = std::cos(a) * wide, z = std::sin(a) * wide;
    on.paint(i % 2 ? kLeaf : kLightLeaf)
        .limb({{0, 0, 0, thick * 0.6f}, {x * 0.5f, high * 0.6f, z * 0.5f, thick}, {x, high, z, thick * 0.5f}},
              0.7f, 14);
  }
}

void carrot(Sculptor& on) {
  on.at({}, {0, 0, 34})
      .paint(rgb(0xff8a2a))
      .limb({{0, 5, 0, 3.3f}, {0, 0, 0, 3.1f}, {0, -6, 0, 1.9f}, {0, -12, 0, 0.2f}}, 1, 28);
  on.paint(rgb(0xe06a14));
  for (const Vec3 at : {Vec3(1.4f, 4, 3), {-1.2f, 1, 3}, {1, -2.4f, 2.5f}, {-0.6f, -5.4f, 1.9f}})
    on.limb({{at.x - 1.1f, at.y, at.z - 0.2f, 0.3f}, {at.x + 1.1f, at.y, at.z - 0.2f, 0.3f}}, 1, 10);
  // at() does not go along the tilted root, so the point 7.4 up the root is turned by the same 34
  // degrees first: about 4.1 to the side and 6.1 up.
  on.at(fromEuler({0, 0, 34}) * Vec3(0, 7.4f, 0), {0, 0, 34});
  tuft(on, 6, 7.6f, 3.6f, 1.2f);
  on.at();
}

void tomato(Sculptor& on) {
  on.paint(rgb(0xf23c34)).surface(48, 28, [](float u, float v) {
    const float a = u * kTurn, b = v * glm::pi<float>();
    // Five ribs: the radius swings by 3.5% around 8, from 7.72 to 8.28 at the widest.
    const float away = 8 * std::sin(b) * (1 + 0.035f * std::cos(5 * a));
    // The exponential presses a hollow into the top: at v 0 the height is 6.8 - 1.4 = 5.4. Below
    // the middle it is left out, or it would push the bottom down; at the switch it is about
    // 0.0003, so no step shows.
    return Vec3(away * std::cos(a),
                6.8f * std::cos(b) - 1.4f * std::exp(-away * away / 8) * (b < 1.6f ? 1.f : 0.f),
                away * std::sin(a));
  });
  on.at({0, 5.6f, 0}).paint(kLeaf);
  for (int i = 0; i < 6; ++i) {
    const float a = kTurn * float(i) / 6, x = std::cos(a), z = std::sin(a);
    on.limb({{0, 0.4f, 0, 0.8f}, {x * 2.8f, 1.3f, z * 2.8f, 1.1f}, {x * 5.6f, 0.2f, z * 5.6f, 0.2f}}, 0.7f,
            12);
  }
  on.limb({{0, 0, 0, 0.8f}, {0.8f, 3.4f, 0, 0.7f}}, 1, 12).at();
}

void cabbage(Sculptor& on) {
  on.paint(rgb(0xc8f09a)).ball({0, 0.6f, 0}, {6.4f, 6.4f, 6.4f}, 32);
  for (int i = 0; i < 7; ++i) {
    const float yaw = 360.f * float(i) / 7 + 12;
    // Even leaves are the outer ones, further away, lower and leaning more. As 7 is odd, leaves 6
    // and 0 are neighbours and both outer.
    const bool isOuter = i % 2 == 0;
    const Vec3 out = fromEuler({0, yaw, 0}) * kForward;
    const float away = isOuter ? 4.6f : 3.2f;
    on.at(out * away + Vec3(0, isOuter ? -1.6f : -0.2f, 0), {isOuter ? 24.f : 8.f, yaw, 0});
    on.paint(rgb(isOuter ? 0x6cc850 : 0x93dd68)).surface(40, 16, [](float u, float v) {
      // A flattened ball, its edge waved nine times by 5%. v runs from the back at z -2.6 to the
      // front at 2.6, where the ribs below lie.
      const float a = u * kTurn, b = v * glm::pi<float>(), ruffle = 1 + 0.05f * std::cos(9 * a);
      return Vec3(5.6f * std::sin(b) * std::cos(a) * ruffle, 6.4f * std::sin(b) * std::sin(a) * ruffle,
                  -2.6f * std::cos(b));
    });
    on.paint(rgb(0xdcf6b8)).limb({{0, -5, 1.9f, 0.7f}, {0, 0, 2.6f, 0.5f}, {0, 4.4f, 1.9f, 0.25f}}, 1, 14);
    for (const float side : {-1.f, 1.f})
      on.limb({{0, -1.6f, 2.4f, 0.35f}, {side * 2.8f, 1.4f, 2.2f, 0.2f}}, 1, 10);
  }
  on.at();
}

void sunflower(Sculptor& on) {
  on.paint(kLeaf).limb({{0, 0, -1, 0.9f}, {0.4f, -8, -1, 0.9f}, {0, -16, -1, 0.9f}}, 1, 16);
  for (const float side : {-1.f, 1.f})
    on.limb({{0, -13, -1, 0.6f}, {side * 3.6f, -11, -0.6f, 1.8f}, {side * 7.4f, -8.6f, -1, 0.2f}}, 0.4f, 16);
  for (int i = 0; i < 26; ++i) {
    // Even petals are shorter and lie 0.6 in front of the odd ones. The count has to stay even, or
    // two alike would meet where the ring closes.
    const float a = kTurn * float(i) / 26, from = 3.8f, to = i % 2 ? 9.4f : 8.6f, z = i % 2 ? 0 : 0.6f;
    const Vec3 way{std::sin(a), std::cos(a), 0};
    on.paint(rgb(i % 2 ? 0xffb81e : 0xffd23e))
        .limb(
            {Vec4(way * from, 1) + Vec4(0, 0, z, 0), Vec4(way * (from + to) / 2.f, 1.35f) + Vec4(0, 0, z, 0),
             Vec4(way * to, 0.2f) + Vec4(0, 0, z, 0)},
            0.5f, 12);
  }
  on.paint(rgb(0x6e4124)).ball({0, 0, 0.6f}, {4.9f, 4.9f, 1.6f}, 32).paint(rgb(0x9a6236));
  for (int i = 0; i < 30; ++i) {
    const Vec3 at = sown(i, 30, 4.3f);
    // sown() gives places in x and z, which are stood up here. z falls outwards as the brown disc
    // does: 2.2 in the middle, about 1.3 at 4.3.
    on.ball({at.x, at.z, 2.2f - 0.05f * (at.x * at.x + at.z * at.z)}, {0.42f, 0.42f, 0.35f}, 8);
  }
}

void pumpkin(Sculptor& on) {
  constexpr int kRibs = 10;
  for (int i = 0; i < kRibs; ++i) {
    const float a = kTurn * float(i) / kRibs;
    on.at({std::cos(a) * 4.4f, 0, std::sin(a) * 4.4f})
        .paint(rgb(i % 2 ? 0xff9a2e : 0xf98a20))
        .ball({}, {3.9f, 6.2f, 3.9f}, 28);
  }
  on.at().paint(rgb(0x6a9a3e)).limb({{0, 4, 0, 1.9f}, {0.2f, 7.4f, 0, 1.2f}, {1.8f, 9.8f, 0, 1.3f}}, 1, 20);
  on.at({-3.6f, 6.4f, 2.4f}, {20, 0, 50}).paint(kLeaf).ball({}, {1.8f, 3.4f, 0.7f}, 20).at();
}

void beetroot(Sculptor& on) {
  on.paint(rgb(0xb5306e)).surface(40, 28, [](float u, float v) {
    const float a = u * kTurn, b = v * glm::pi<float>();
    // The tail starts at v 0.72 and is 1 at the bottom. Cubed below, it begins without a bend and
    // draws the tip from -5.8 down to -11.2.
    const float tail = std::max(v - 0.72f, 0.f) / 0.28f;
    return Vec3(6.6f * std::sin(b) * (1 - 0.35f * tail) * std::cos(a),
                5.8f * std::cos(b) - 5.4f * tail * tail * tail,
                6.6f * std::sin(b) * (1 - 0.35f * tail) * std::sin(a));
  });
  on.paint(rgb(0xd85a92));
  // 33.6 is about 5.8 squared: a ring takes the beetroot's own radius at y, about 5.5 at 3.2, and
  // a trace more to lie on it. The comma keeps at() and hoop() in one loop body.
  for (const float y : {1.6f, 3.2f}) on.at({0, y, 0}), hoop(on, 6.62f * std::sqrt(1 - y * y / 33.6f), 0.16f);
  for (int i = 0; i < 5; ++i) {
    const float a = kTurn * float(i) / 5 + 0.4f, x = std::cos(a), z = std::sin(a);
    on.at()
        .paint(rgb(0xd04a80))
        .limb({{0, 5, 0, 0.8f}, {x * 1.4f, 8, z * 1.4f, 0.7f}, {x * 2.8f, 10.6f, z * 2.8f, 0.6f}}, 1, 14);
    on.paint(i % 2 ? kLeaf : kLightLeaf)
        .limb({{x * 2.2f, 9, z * 2.2f, 0.8f},
               {x * 3.8f, 12.4f, z * 3.8f, 2.2f},
               {x * 5.6f, 15.4f, z * 5.6f, 0.4f}},
              0.5f, 16);
  }
}

void blueberries(Sculptor& on) {
  const Vec3 berries[] = {{-4.4f, -2.4f, 0}, {4.4f, -2.2f, 0}, {0, 3.8f, -1.6f}, {0, -2.6f, 5}};
  for (int i = 0; i < 4; ++i) {
    on.at(berries[i], {i == 3 ? 36.f : 22.f, i == 0 ? 20.f : -14.f, 0})
        .paint(rgb(i % 2 ? 0x4c66dc : 0x5a78ee))
        .ball({}, Vec3(4.6f), 28);
    on.paint(rgb(0x33429c)).ball({0, 4.3f, 0}, {1.5f, 0.6f, 1.5f}, 16);
    for (int k = 0; k < 5; ++k) {
      const float a = kTurn * float(k) / 5;
      on.ball({std::cos(a) * 1.6f, 4.5f, std::sin(a) * 1.6f}, {0.75f, 0.6f, 0.75f}, 10);
    }
  }
  on.at({-4, 6.6f, -2}, {0, 0, 62}).paint(kLeaf).ball({}, {2.1f, 4, 0.7f}, 20);
  on.at({5, 5.8f, -3}, {0, 0, -52}).paint(kLightLeaf).ball({}, {2, 3.8f, 0.7f}, 20).at();
}

void onion(Sculptor& on) {
  const auto skin = [](float u, float v) {
    const float a = u * kTurn, b = v * glm::pi<float>(), up = std::max(std::cos(b), 0.f);
    const float away = 7.4f * std::sin(b) * (1 - 0.3f * up * up);
    // up is 0 in the lower half, which stays a plain flattened ball. The eighth power lifts just
    // the very top: by 4.4 at v 0, but only 0.28 at v 0.25.
    return Vec3(away * std::cos(a), 6.2f * std::cos(b) + 4.4f * std::pow(up, 8.f), away * std::sin(a));
  };
  on.paint(rgb(0xe9a04a)).surface(40, 40, skin);
  on.paint(rgb(0xc4742c));
  for (int i = 0; i < 14; ++i) {
    std::vector<Vec4> line;
    // Steps 1 to 8 of 9 leave out both ends, where all 14 lines would meet. As the points come
    // from skin(), the lines follow its shape.
    for (int step = 1; step < 9; ++step) line.emplace_back(skin(float(i) / 14, float(step) / 9), 0.17f);
    for (size_t step = 0; step + 1 < line.size(); ++step)
      on.rod(Vec3(line[step]), Vec3(line[step + 1]), 0.17f, 6);
  }
  on.paint(rgb(0xf6dcae));
  for (int i = 0; i < 5; ++i) {
    const float a = kTurn * float(i) / 5;
    on.limb({{0, -5.6f, 0, 0.5f}, {std::cos(a) * 1.6f, -7.8f, std::sin(a) * 1.6f, 0.3f}}, 1, 10);
  }
  on.paint(kLightLeaf).limb({{0, 9.6f, 0, 1}, {1, 12.6f, 0, 0.8f}, {2.6f, 14.4f, 0, 0.2f}}, 1, 14);
}

void watermelon(Sculptor& on) {
  on.at({}, {0, 0, -14});
  const auto half = [&](float size, float thick, Color color) {
    on.paint(color).surface(60, 12, [=](float u, float v) {
      // The first 0.7 of u goes along the round rind, the rest straight back along the cut: at
      // 0.85 back is 0.5 and x is 0.
      const float a = (u < 0.7f ? u / 0.7f : 1) * glm::pi<float>(), back = u < 0.7f ? 0 : (u - 0.7f) / 0.3f;
      // Over v the outline opens from a point to the rim by 0.2, stays there while the depth goes
      // from front to back, and closes again from 0.8: face, edge, face.
      const float in = std::min({v * 5, (1 - v) * 5, 1.f});
      const Vec2 rim{-size * std::cos(a) * (1 - 2 * back), -size * std::sin(a)}, middle{0, -size * 0.4f};
      return Vec3(middle + (rim - middle) * in, thick * (1 - 2 * std::clamp((v - 0.2f) / 0.6f, 0.f, 1.f)));
    });
  };
  // Each layer is smaller but thicker than the one before, so it shows on both faces with the
  // outer one as its border.
  half(11.4f, 2.5f, rgb(0x3a9e4e));
  half(10.3f, 2.7f, rgb(0xe6f7c4));
  half(9.5f, 2.9f, rgb(0xf4485a));
  on.paint(rgb(0x3a2430));
  for (const Vec2 at : {Vec2(-5, -2.4f), {0, -2.6f}, {5, -2.4f}, {-2.6f, -5.2f}, {2.6f, -5.2f}})
    on.ball({at.x, at.y, 2.9f}, {0.6f, 0.95f, 0.35f}, 14);
  on.at();
}

void aubergine(Sculptor& on) {
  on.paint(rgb(0x7a3fa8))
      .limb({{3.4f, 5, 0, 2.6f}, {1.4f, 0, 0, 3.6f}, {-2.4f, -5, 0, 5}, {-3.6f, -6.6f, 0, 4.8f}}, 1, 32);
  on.at({4.3f, 7.4f, 0}, {0, 0, -22}).paint(kLeaf).ball({}, {3, 1.9f, 3}, 24);
  for (int i = 0; i < 6; ++i) {
    const float a = kTurn * float(i) / 6, x = std::cos(a), z = std::sin(a);
    on.limb({{x * 1.6f, 0.6f, z * 1.6f, 1.1f},
             {x * 3.2f, -1.6f, z * 3.2f, 0.9f},
             {x * 3.4f, -4.4f, z * 3.4f, 0.2f}},
            0.8f, 12);
  }
  on.limb({{0, 1, 0, 0.9f}, {0.4f, 5, 0, 1}}, 1, 14).at();
}

void hay(Sculptor& on) {
  on.paint(rgb(0xf0c04a)).block({}, {9.6f, 6, 6.4f}, 4, 40);
  for (int i = 0; i < 150; ++i) {
    // Sines of different steps scatter the straws, the same way in every run. Odd ones lie on the
    // front and even ones on top, where up serves as depth; the other sides stay bare.
    const float x = 9 * std::sin(float(i) * 2.3f), up = 5.4f * std::sin(float(i) * 1.7f),
                tilt = 0.6f * std::sin(float(i) * 5.1f);
    on.paint(rgb(i % 3 ? 0xffdc74 : 0xdca232));
    if (i % 2)
      on.rod({x - 1.8f, up - tilt, 6.4f}, {x + 1.8f, up + tilt, 6.5f}, 0.24f, 6);
    else
      on.rod({x - 1.8f, 6.05f, up - tilt}, {x + 1.8f, 6.15f, up + tilt}, 0.24f, 6);
  }
  on.paint(rgb(0xd0503a));
  for (const float x : {-4.6f, 4.6f}) on.block({x, 0, 0}, {0.6f, 6.3f, 6.75f}, 5, 36);
}

}  // namespace

const Goods& harvest() {
  // A view given here replaces the whole default in Good: the carrot names only yaw, so its gloss
  // is Viewpoint's own and not 0.3. The beetroot and the onion name no view and keep the 0.3.
  static const Goods all{{"carrot", {carrot, {.yaw = 0}}},
                         {"tomato", {tomato, {.pitch = 22, .gloss = 0.4f}}},
                         {"cabbage", {cabbage, {.yaw = 0, .pitch = 16, .gloss = 0.05f}}},
                         {"sunflower", {sunflower, {.yaw = 14, .pitch = 4, .gloss = 0}}},
                         {"pumpkin", {pumpkin, {.pitch = 18, .gloss = 0.2f}}},
                         {"beetroot", {beetroot}},
                         {"blueberries", {blueberries, {.yaw = 0, .pitch = 20, .gloss = 0.3f}}},
                         {"onion", {onion}},
                         {"watermelon", {watermelon, {.yaw = 16, .pitch = 8, .gloss = 0.1f}}},
                         {"aubergine", {aubergine, {.yaw = 0, .gloss = 0.45f}}},
                         {"hay", {hay, {.yaw = 28, .pitch = 20, .gloss = 0}}}};
  return all;
}

}  // namespace content
