#include <array>

#include "content/people/Skeleton.h"
#include "content/people/tailor.h"

using namespace engine;

namespace content {
namespace {

constexpr Vec3 kFoot{1.9f, 0, 0.7f};
constexpr float kWide = 1.42f, kLong = 2.3f;  // half of it

// Of a wave, for a shape between a circle and a square.
float rounded(float wave) { return std::copysign(std::pow(std::abs(wave), 0.77f), wave); }

// Where leather lies: `around` from the top to the outside of a right foot, from the toe (0) to the heel (1),
// and how far above it. Toes are lower than the instep.
Vec3 leatherAt(float side, float around, float along, float lift) {
  constexpr float kUnder = 0.05f;
  const float b = along * glm::pi<float>(), ring = rounded(std::sin(b)),
              z = (kLong + lift) * rounded(std::cos(b));
  const float high = glm::mix(1.2f, 0.88f, glm::smoothstep(-0.4f, 2.2f, z)) + lift;
  return mirrored(kFoot, side) + Vec3((kWide + lift) * ring * rounded(std::sin(around)),
                                      kUnder - lift + high * (1 + ring * rounded(std::cos(around))), z);
}

// The cap is a part of the leather, so that nothing has to come through it.
void foot(Sculptor& it, float side, const std::string& name, Color color, Color sole, Color cap) {
  const auto leather = [&](int rows, bool isCap) {
    it.surface(16, rows, [=](float u, float v) {
      const float around = (u - 0.25f) * kTurn, edge = 0.32f - 0.035f * std::cos(around);
      return leatherAt(side, around, isCap ? v * edge : glm::mix(edge, 1.f, v), 0);
    });
  };
  it.follow({name + "foot"}).paint(cap);
  leather(4, true);
  it.paint(color);
  leather(7, false);
  it.paint(sole).surface(22, 5, [=](float u, float v) {
    constexpr std::array<Vec2, 7> kShape{
        {{0.9f, 0.74f}, {1.01f, 0.72f}, {1.05f, 0.55f}, {1.05f, 0.15f}, {0.96f, 0}, {0, 0}, {0, 0}}};
    const float place = std::clamp(v, 0.f, 1.f) * 5, a = u * kTurn;
    const Vec2 at = glm::mix(kShape[size_t(place)], kShape[size_t(place) + 1], glm::fract(place));
    return mirrored(kFoot, side) +
           Vec3(kWide * at.x * rounded(std::cos(a)), at.y, kLong * at.x * rounded(std::sin(a)));
  });
}

// Sewn onto the leather.
void laces(Sculptor& it, float side) {
  const auto on = [=](float around, float along, float lift) { return leatherAt(side, around, along, lift); };
  for (const float along : {0.355f, 0.41f})
    patch(it, on, 6, 3, 0.16f,
          [=](float across, float down) { return Vec2(0.62f * across, along + 0.013f * (1 - 2 * down)); });
}

// With a toe cap of the sole's colour.
void sneakers(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    foot(it, side, name, colors[0], colors[1], colors[1]);
    it.paint(colors[2]);
    laces(it, side);
  });
}

void boots(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    foot(it, side, name, colors[0], shade(colors[0], 0.6f), colors[0]);
    it.paint(colors[0]).follow({name + "Knee"});  // as the trousers in it
    it.sleeve(
        {mirrored(Vec4(1.85f, 1.6f, -0.1f, 1.6f), side), mirrored(Vec4(1.78f, 4.6f, -0.05f, 1.78f), side)}, 1,
        16);
    it.paint(colors[1]).ball(mirrored(Vec3(1.78f, 4.6f, -0.05f), side), {2.05f, 0.62f, 2.05f}, 16);
  });
}

// Open above, with a bow at the front.
void flats(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    const auto at = [&](float y, float z) { return mirrored(Vec3(1.9f, y, z), side); };
    it.follow({name + "foot"}).paint(colors[0]).block(at(0.95f, 0.7f), {1.3f, 0.85f, 2.15f}, 1.2f, 12);
    it.paint(shade(colors[0], 0.8f)).block(at(0.2f, 0.7f), {1.22f, 0.2f, 2.1f}, 1.4f, 10);
    it.paint(shade(colors[0], 0.5f)).ball(at(1.7f, 0.1f), {0.95f, 0.16f, 1.25f}, 10);
    it.paint(colors[1]);
    bow(it, at(1.72f, 1.75f), 0.6f);
  });
}

// For a suit: laced, with a heel, and a light on the toe.
void leatherShoes(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    const auto at = [&](float x, float y, float z) { return mirrored(Vec3(1.9f + x, y, z), side); };
    foot(it, side, name, colors[0], shade(colors[0], 0.6f), colors[0]);
    it.paint(shade(colors[0], 0.6f)).block(at(0, 0.35f, -0.7f), {1.2f, 0.45f, 0.85f}, 2, 10);
    it.paint(colors[1]).ball(at(-0.3f, 1.55f, 2.35f), {0.5f, 0.35f, 0.35f}, 8);
    laces(it, side);
  });
}

void rollers(Sculptor& it, const Colors& colors) {
  sneakers(it, colors);
  it.paint(colors[2]);
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "foot"});
    for (float at : {-0.9f, 0.7f, 2.3f}) it.ball(mirrored(Vec3(1.9f, 0, at), side), {0.35f, 0.6f, 0.6f}, 10);
  });
}

}  // namespace

const Looks& shoesLooks() {
  static const Looks looks{{"shoes.sneakers", sneakers},
                           {"shoes.boots", boots},
                           {"shoes.flats", flats},
                           {"shoes.leather", leatherShoes},
                           {"shoes.rollers", rollers}};
  return looks;
}

}  // namespace content
