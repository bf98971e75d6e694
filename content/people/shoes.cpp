#include "content/people/Skeleton.h"
#include "content/people/looks.h"

using namespace engine;

namespace content {
namespace {

void foot(Sculptor& it, float side, const std::string& name, Color color, Color sole) {
  it.follow({name + "foot"})
      .paint(color)
      .ball(mirrored(Vec3(1.9f, 1.25f, 0.7f), side), {1.45f, 1.25f, 2.3f}, 20);
  it.paint(sole).block(mirrored(Vec3(1.9f, 0.35f, 0.7f), side), {1.5f, 0.35f, 2.4f}, 1.6f, 20);
}

void sneakers(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    foot(it, side, name, colors[0], colors[1]);
    it.paint(colors[2]);
    for (float at : {0.9f, 1.6f})
      it.limb({mirrored(Vec4(1.3f, 2.25f - (at - 0.9f) * 0.3f, at, 0.16f), side),
               mirrored(Vec4(2.5f, 2.25f - (at - 0.9f) * 0.3f, at, 0.16f), side)},
              1, 5);
  });
}

void boots(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    foot(it, side, name, colors[0], shade(colors[0], 0.6f));
    it.paint(colors[0]).follow({name + "Knee"});  // as the trousers in it
    it.limb(
        {mirrored(Vec4(1.85f, 1.6f, -0.1f, 1.66f), side), mirrored(Vec4(1.78f, 4.3f, -0.05f, 1.76f), side)},
        1, 16);
    it.paint(colors[1]).ball(mirrored(Vec3(1.78f, 4.5f, -0.05f), side), {1.93f, 0.5f, 1.93f}, 16);
  });
}

void flats(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "foot"})
        .paint(colors[0])
        .ball(mirrored(Vec3(1.9f, 0.95f, 0.7f), side), {1.3f, 0.9f, 2.15f}, 20);
    it.paint(colors[1]).ball(mirrored(Vec3(1.9f, 1.55f, 1.9f), side), {0.65f, 0.4f, 0.45f}, 8);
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
                           {"shoes.rollers", rollers}};
  return looks;
}

}  // namespace content
