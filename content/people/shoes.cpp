#include "content/people/Skeleton.h"
#include "content/people/tailor.h"

using namespace engine;

namespace content {
namespace {

void foot(Sculptor& it, float side, const std::string& name, Color color, Color sole) {
  it.follow({name + "foot"})
      .paint(color)
      .block(mirrored(Vec3(1.9f, 1.25f, 0.7f), side), {1.42f, 1.2f, 2.3f}, 1.3f, 14);
  it.paint(sole).block(mirrored(Vec3(1.9f, 0.38f, 0.7f), side), {1.44f, 0.38f, 2.34f}, 1.5f, 14);
}

// With a toe cap of the sole's colour, laces and a stripe on each side.
void sneakers(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    const auto at = [&](float x, float y, float z) { return mirrored(Vec3(1.9f + x, y, z), side); };
    foot(it, side, name, colors[0], colors[1]);
    it.ball(at(0, 0.95f, 2.15f), {1.1f, 0.75f, 1}, 10);
    it.paint(colors[2]);
    for (const float z : {1.25f, 1.8f})
      it.rod(at(-0.65f, 2.92f - 0.5f * z, z), at(0.65f, 2.92f - 0.5f * z, z), 0.18f);
    for (const float out : {-1.38f, 1.38f}) it.rod(at(out, 0.8f, 1), at(out * 0.9f, 1.9f, -0.15f), 0.22f);
  });
}

void boots(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    foot(it, side, name, colors[0], shade(colors[0], 0.6f));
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
    foot(it, side, name, colors[0], shade(colors[0], 0.6f));
    it.paint(shade(colors[0], 0.6f)).block(at(0, 0.35f, -0.7f), {1.2f, 0.45f, 0.85f}, 2, 10);
    it.paint(colors[1]).ball(at(-0.3f, 1.55f, 2.35f), {0.5f, 0.35f, 0.35f}, 8);
    for (const float z : {1.2f, 1.7f})
      it.rod(at(-0.5f, 2.65f - 0.25f * z, z), at(0.5f, 2.65f - 0.25f * z, z), 0.15f);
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
