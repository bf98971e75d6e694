/*
 * Shapes a balloon and a loudspeaker from surfaces given by formulas and turned profiles.
 * `balloon()` adds to the sculptor of its caller, while `loudspeaker()` makes a mesh of its own,
 * into which it puts two cones.
 */
#include "content/places/festive.h"

#include <cmath>

#include "content/home/Furniture.h"

using namespace engine;
using namespace content::paint;

namespace content::details {

void balloon(Sculptor& it, Vec3 at, float size, Color color, Vec3 gleam, Vec3 top, int around) {
  const auto place = [=](Vec3 up, float away, float high, float a) {
    // A second axis is taken when `up` is close to z, since the cross product of parallel vectors
    // is zero and has no direction.
    const Vec3 side = normalized(glm::cross(up, std::abs(up.z) < 0.9f ? kForward : kRight));
    return at + size * (up * high + away * (side * std::cos(a) + glm::cross(side, up) * std::sin(a)));
  };
  // Distance from the axis and height along it, for `b` from 0 at the top to pi at the knot. The
  // cosine makes the upper half fuller: 0.905 at 60 degrees, 0.827 at 120.
  const auto skin = [](float b) {
    return Vec2(std::sin(b) * (1 + 0.09f * std::cos(b)), 1.14f * std::cos(b));
  };
  top = normalized(top);
  const size_t first = it.size();
  it.paint(color).surface(around, around * 3 / 5, [&](float u, float v) {
    const Vec2 out = skin(v * glm::pi<float>());
    return place(top, out.x, out.y, u * kTurn);
  });
  // The knot starts at -1.1, inside the skin that ends at -1.14, so no gap shows.
  it.surface(around / 3, 1,
             [&](float u, float v) { return place(top, 0.03f + 0.15f * v, -1.1f - 0.22f * v, u * kTurn); });
  // Done before the gleam is added, which therefore keeps its colour.
  it.tint(first, [=](Vec3 p) {  // light comes through it
    return 1 + 0.2f * glm::smoothstep(0.3f, -1.f, (p.y - at.y) / size);
  });
  gleam = normalized(gleam);
  // Slightly outside the skin in that direction: 1.04 when the gleam is square to `top`.
  const float above = 1.04f * glm::length(skin(std::acos(glm::dot(gleam, top))));
  it.paint(glm::mix(color, Color(1), 0.72f)).surface(10, 2, [&](float u, float v) {
    const float a = u * kTurn, b = v * 0.24f;
    return place(gleam, above * std::sin(b), above * std::cos(b), a);
  });
}

// A round rim, a funnel that gets darker inwards, and a dome in its middle. It looks along +z.
static MeshPtr cone(Vec3 at, float radius) {
  constexpr int kAround = 32, kRings = 6;
  constexpr float kDome = 0.34f, kFunnel = 0.8f, kOut = 2.2f;
  const Color deep{0.2f, 0.17f, 0.34f, 1}, light{0.62f, 0.54f, 0.86f, 1};
  Sculptor it;
  // The scale spares the depth, so the profiles give radii as parts of `radius` but depths in real
  // units.
  it.at(at, {90, 0, 0}, {radius, 1, radius});
  it.paint(kSun).lathe({{0, 1.5f}, {kDome * 0.7f, 1.1f}, {kDome, 0.2f}}, kAround);
  // Each ring is turned by itself to have its own colour. They run from the dome's edge at 0.2 to
  // 1.8, where the dark rim begins.
  for (int i = 0; i < kRings; ++i) {
    const auto edge = [](int ring) {
      const float part = float(ring) / kRings;
      return Vec2(glm::mix(kDome, kFunnel, part), 0.2f + (kOut - 0.6f) * part);
    };
    it.paint(glm::mix(deep, light, (float(i) + 0.5f) / kRings)).lathe({edge(i), edge(i + 1)}, kAround, 1);
  }
  it.paint(kDark).lathe({{kFunnel, kOut - 0.4f}, {0.86f, kOut}, {0.91f, kOut - 0.4f}}, kAround);
  it.paint(kWhite).lathe({{0.9f, kOut - 0.4f}, {0.95f, kOut - 0.3f}, {1, kOut - 1}, {1, 0}}, kAround);
  return it.finish();
}

MeshPtr loudspeaker(Color cabinet) {
  Sculptor it;
  it.paint(cabinet).box({0, 20, 0}, {9, 20, 8}, 2);
  it.paint({0.3f, 0.27f, 0.44f, 1}).box({0, 20, 7.4f}, {7.8f, 18.6f, 1.2f}, 1);
  // The cones end at 19 and begin again at 23.2, which leaves room for the middle screws at 20.8.
  for (const auto& [y, radius] : {std::pair(12.4f, 6.6f), {28.4f, 5.2f}})
    it.paint(Color(1)).add(*cone({0, y, 8.6f}, radius));
  for (const float x : {-6.2f, 6.2f})  // screws
    for (const float y : {3.f, 20.8f, 37.f}) it.paint(kSun).ball({x, y, 8.6f}, {0.6f, 0.6f, 0.4f}, 10);
  it.paint(kDark).box({0, 36, 8.6f}, {4, 0.7f, 0.3f}, 0.2f);  // where the air comes out
  return it.finish();
}

}  // namespace content::details
