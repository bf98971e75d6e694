/*
 * Makes the small shapes that the goods share, by mapping u and v from 0 to 1 onto points of a
 * surface or by putting together balls, limbs and lathes. hoop and cutOut draw in the frame and
 * paint the caller has set and leave both alone. The shapes that take a place set their own frame
 * and end with a bare at(), so a caller's tilt is gone after them. egg and spot bring no paint, so
 * the colour has to be set first. heart and star are outlines to hand to cutOut.
 */
#include <algorithm>
#include <cmath>

#include "content/goods/goods.h"

using namespace engine;

namespace content {

// Walks the closed outline, giving each side an equal share of part whatever its length: with four
// corners, 0.375 becomes place 1.5, halfway from corner 1 to corner 2. Whole turns are dropped.
// For a part just below zero the subtraction can round to 1, and min then keeps the index in
// range. There must be at least one corner.
Vec2 onEdge(std::span<const Vec2> corners, float part) {
  const float place = (part - std::floor(part)) * float(corners.size());
  const size_t i = std::min(size_t(place), corners.size() - 1);
  return glm::mix(corners[i], corners[(i + 1) % corners.size()], place - float(i));
}

void hoop(Sculptor& on, float radius, float thickness, int around) {
  on.surface(10, around, [=](float u, float v) {
    const float a = u * kTurn, b = v * kTurn;
    const float away = radius + thickness * std::cos(a);
    return Vec3(away * std::cos(b), thickness * std::sin(a), away * std::sin(b));
  });
}

// Angle 0 is up and grows towards +x; depth is half the thickness. The power of 0.4 swells the
// sides, so halfway to the rim in v the shape already has 87% of its width. max stops a sine
// rounded below zero from turning pow into NaN. radius must give the same at 0 and at a full turn,
// or the outline has a step.
void cutOut(Sculptor& on, float depth, const std::function<float(float angle)>& radius) {
  on.surface(72, 16, [&](float u, float v) {
    const float a = u * kTurn, b = v * glm::pi<float>();
    const float away = radius(a) * std::pow(std::max(std::sin(b), 0.f), 0.4f);
    return Vec3(away * std::sin(a), away * std::cos(a), depth * std::cos(b));
  });
}

// Both halves share one table, from the notch at the top (0.5) to the point at the bottom (1.12).
// Straight down a * 8 is 8, so min holds i at 7 and the blend of 1 still reaches the last entry.
float heart(float angle) {
  const float a = std::abs(std::remainder(angle, kTurn)) / glm::pi<float>();
  constexpr float kAway[] = {0.5f, 0.86f, 1.02f, 0.98f, 0.9f, 0.82f, 0.82f, 0.9f, 1.12f};
  const int i = std::min(int(a * 8), 7);
  return glm::mix(kAway[i], kAway[i + 1], a * 8 - float(i));
}

// part is 0 at a tip and 1 midway between two tips, so the radius falls from 1 to 1 / 1.75 = 0.57.
// Blending the reciprocal keeps the edges nearly straight.
float star(float angle) {
  const float part = std::abs(std::remainder(angle, kTurn / 5)) / (kTurn / 10);
  return 1 / glm::mix(1.f, 1.75f, part);
}

void flower(Sculptor& on, Vec3 at, float size, Color color) {
  on.at(at, {-14, 0, 0}, Vec3(size)).paint(color);
  for (int i = 0; i < 6; ++i) {
    const float a = kTurn * float(i) / 6;
    on.ball({std::sin(a) * 2.5f, std::cos(a) * 2.5f, 0}, {1.75f, 1.75f, 0.9f}, 16);
  }
  on.paint(rgb(0xffd23e)).ball({0, 0, 0.7f}, {1.6f, 1.6f, 0.9f}, 16).at();
}

// way must have length 1, since asin gives NaN beyond that. The two angles turn the flat side of
// the ball from +z towards way.
void spot(Sculptor& on, Vec3 at, Vec3 way, Vec2 size) {
  on.at(at, {-glm::degrees(std::asin(way.y)), glm::degrees(std::atan2(way.x, way.z)), 0});
  on.ball({}, {size.x, size.y, 0.3f}, 20).at();
}

void bubble(Sculptor& on, Vec3 at, float size) {
  on.at(at, {}, Vec3(size)).paint(rgb(0x9ad8f7)).ball({}, Vec3(1), 32);
  // The paler ball pokes out in front, to 1.15, and leaves the darker one showing as a rim.
  on.paint(rgb(0xd2f0fe)).ball({0, 0, 0.35f}, Vec3(0.8f), 32);
  const Vec3 way = normalized(Vec3(0.4f, 0.5f, 0.8f));
  on.paint(Color(1));
  spot(on, at + way * size, way, Vec2(0.2f, 0.14f) * size);
}

void note(Sculptor& on, Vec3 at, float size, Color color) {
  on.at(at, {0, 0, 10}, Vec3(size)).paint(color);
  for (const float side : {-1.f, 1.f}) {
    on.ball({side * 2.6f + 0.9f, -3, 0}, {1.7f, 1.3f, 0.9f}, 16);
    on.limb({{side * 2.6f - 0.4f, -3, 0, 0.5f}, {side * 2.6f - 0.4f, 3.4f, 0, 0.5f}}, 1, 12);
  }
  on.limb({{-3, 3.2f, 0, 1}, {2.2f, 3.2f, 0, 1}}, 0.7f, 12).at();
}

void coin(Sculptor& on, Vec3 at, Vec3 euler, float size) {
  on.at(at, euler, Vec3(size))
      .paint(rgb(0xffb31e))
      .lathe({{0, 0.7f}, {2.6f, 0.7f}, {2.8f, 0.9f}, {3.4f, 0.9f}, {3.6f, 0.5f}, {3.6f, -0.7f}, {0, -0.7f}},
             36);
  // The star is cut facing +z while the coin's face looks along +y, hence the extra -90. It lies
  // at 0.75, just above the face at 0.7.
  on.at(at + fromEuler(euler) * Vec3(0, 0.75f, 0) * size, euler + Vec3(-90, 0, 0), Vec3(2.3f * size))
      .paint(rgb(0xffe48a));
  cutOut(on, 0.12f, star);
  on.at();
}

void gem(Sculptor& on, Vec3 at, Vec3 euler, float size, Color color) {
  on.at(at, euler, Vec3(size));
  constexpr int kSides = 8;  // with flat facets
  const Vec2 rows[] = {{0, 2}, {2.6f, 2}, {4, 0.2f}, {0, -3.4f}};
  for (int row = 0; row < 3; ++row)
    for (int i = 0; i < kSides; ++i) {
      on.paint({glm::mix(Vec3(color), Vec3(1), 0.16f * float((i * 3 + row) % 4)), 1});
      on.surface(1, 1, [&](float u, float v) {
        // Each facet is a surface of its own with its own tint. The clamp keeps it within its
        // eighth of the turn should u stray outside 0 to 1.
        const float a = kTurn * (float(i) + std::clamp(u, 0.f, 1.f)) / kSides;
        const Vec2 away = glm::mix(rows[row], rows[row + 1], v);
        return Vec3(away.x * std::cos(a), away.y, away.x * std::sin(a));
      });
    }
  on.at();
}

void plate(Sculptor& on, float radius, float y, Color color) {
  on.paint(color).lathe({{0, y},
                         {radius * 0.62f, y},
                         {radius * 0.95f, y + 1},
                         {radius, y + 0.8f},
                         {radius * 0.6f, y - 1},
                         {0, y - 1}},
                        48);
}

// Steps of 2.4 radians, about 137.5 degrees, never line up into spokes, and the square root
// spreads the places evenly over the area. count must be above 0.
Vec3 sown(int i, int count, float radius) {
  const float a = float(i) * 2.4f, away = radius * std::sqrt((float(i) + 0.5f) / float(count));
  return {away * std::cos(a), 0, away * std::sin(a)};
}

void strawberry(Sculptor& on, Vec3 at, float size, Vec3 euler) {
  const Vec3 scale(size);
  // Skin and seeds both use this, so the seeds stay on the skin when the shape changes.
  const auto radius = [](float y) { return 4.4f * std::sqrt(std::max(1 - y * y, 0.f)) * (1 + 0.3f * y); };
  on.at(at, euler, scale).paint(rgb(0xf0324a)).surface(24, 16, [&](float u, float v) {
    const float a = u * kTurn, y = std::cos(v * glm::pi<float>());
    return Vec3(radius(y) * std::cos(a), 5 * y, radius(y) * std::sin(a));
  });
  on.paint(rgb(0xffd98a));
  for (int row = 0; row < 4; ++row)
    for (int i = 0; i < 8; ++i) {
      const float a = (float(i) + 0.5f * float(row % 2)) * glm::pi<float>() / 4,
                  y = 0.5f - 0.34f * float(row);
      on.ball({radius(y) * std::cos(a), 5 * y, radius(y) * std::sin(a)}, {0.3f, 0.48f, 0.3f}, 6);
    }
  on.paint(rgb(0x4fb84a));
  for (int i = 0; i < 6; ++i) {
    const float a = float(i) * glm::pi<float>() / 3;
    on.limb({{0, 5.2f, 0, 0.9f},
             {2 * std::cos(a), 5.2f, 2 * std::sin(a), 1.2f},
             {4 * std::cos(a), 4.1f, 4 * std::sin(a), 0.3f}},
            0.6f, 8);
  }
  on.limb({{0, 5, 0, 0.5f}, {0.6f, 7.4f, 0, 0.5f}}, 1, 8).at();
}

void egg(Sculptor& on, Vec3 at, float size, Vec3 euler) {
  on.at(at, euler, Vec3(size)).surface(32, 24, [](float u, float v) {
    const float a = u * kTurn, y = std::cos(v * glm::pi<float>());
    const float away = 4.2f * std::sqrt(std::max(1 - y * y, 0.f)) * (1 - 0.2f * y);
    return Vec3(away * std::cos(a), 5.4f * y, away * std::sin(a));
  });
  on.at();
}

}  // namespace content
