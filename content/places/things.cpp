#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content::things {

static Color lighter(Color color, float by) { return {glm::min(Vec3(color) * by, 1.f), 1}; }

MeshPtr tree(Color leaves, float high) {
  Sculptor it;
  it.paint({0.62f, 0.43f, 0.32f, 1})
      .limb({{0, 0, 0, 3.4f}, {0.6f, high * 0.3f, 0, 2.3f}, {0, high * 0.6f, 0, 1.8f}}, 1, 9);
  it.paint(leaves).ball({0, high * 0.72f, 0}, Vec3(high * 0.27f, high * 0.24f, high * 0.27f), 11);
  it.paint(lighter(leaves, 1.1f)).ball({high * 0.14f, high * 0.86f, high * 0.06f}, Vec3(high * 0.19f), 9);
  it.paint(lighter(leaves, 0.92f)).ball({-high * 0.17f, high * 0.66f, high * 0.1f}, Vec3(high * 0.17f), 9);
  it.paint(lighter(leaves, 1.05f)).ball({high * 0.15f, high * 0.62f, -high * 0.1f}, Vec3(high * 0.17f), 9);
  return it.finish();
}

MeshPtr pine(Color leaves) {
  Sculptor it;
  it.paint({0.55f, 0.38f, 0.3f, 1}).limb({{0, 0, 0, 2.6f}, {0, 16, 0, 2}}, 1, 8);
  for (int i = 0; i < 3; ++i) {
    const float foot = 12 + 15 * float(i), wide = 17 - 4 * float(i);
    it.paint(lighter(leaves, 0.92f + 0.1f * float(i)))
        .lathe({{0, foot + 24}, {2, foot + 22}, {wide, foot + 2}, {wide * 0.9f, foot}, {0, foot + 2}}, 12);
  }
  return it.finish();
}

MeshPtr bush(Color leaves, Color blossom) {
  Sculptor it;
  it.paint(leaves)
      .ball({0, 5, 0}, {9, 7, 8}, 9)
      .paint(lighter(leaves, 1.1f))
      .ball({6, 4, 2}, {6, 5.4f, 6}, 8);
  it.paint(blossom);
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, up = 0.35f + 0.07f * float(i);
    it.ball(Vec3(0, 5, 0) +
                Vec3(std::cos(a) * std::cos(up) * 9, std::sin(up) * 7.2f, std::sin(a) * std::cos(up) * 8),
            Vec3(1.1f), 5);
  }
  return it.finish();
}

MeshPtr bench(Color wood) {
  Sculptor it;
  it.paint(kDark);
  for (float x : {-11.f, 11.f})
    it.limb({{x, 0.5f, 4, 0.9f}, {x, 7, 3.6f, 0.8f}}, 1, 6)
        .limb({{x, 0.5f, -4.4f, 0.9f}, {x, 16.5f, -6, 0.8f}}, 1, 6);
  it.paint(wood);
  for (float z : {-2.6f, 0.6f, 3.8f}) it.box({0, 7.4f, z}, {13.5f, 0.7f, 1.4f}, 0.6f);
  for (float y : {11.f, 14.6f}) it.box({0, y, -5.4f - (y - 11) * 0.12f}, {13.5f, 1.4f, 0.6f}, 0.5f);
  return it.finish();
}

MeshPtr lamp() {
  Sculptor it;
  it.paint({0.32f, 0.36f, 0.5f, 1}).lathe({{0, 46}, {0.9f, 46}, {0.8f, 6}, {2.2f, 3}, {2.8f, 0}}, 10);
  it.paint(shining({1, 0.95f, 0.75f, 1})).ball({0, 50, 0}, {4, 4.6f, 4}, 12);
  it.paint({0.32f, 0.36f, 0.5f, 1}).lathe({{0, 57}, {1, 56}, {5.2f, 53.4f}, {5, 52.8f}, {0, 53.6f}}, 12);
  return it.finish();
}

MeshPtr flowers(Color color) {
  Sculptor it;
  for (int i = 0; i < 7; ++i) {
    const float a = float(i) * 2.4f, r = 1.6f * std::sqrt(float(i));
    const Vec3 foot{std::cos(a) * r, 0, std::sin(a) * r};
    const float high = 3.4f + float(i % 3) * 0.8f;
    it.paint(kLeaf).limb({Vec4(foot, 0.3f), Vec4(foot + Vec3(0, high, 0), 0.25f)}, 1, 3);
    it.paint(color).ball(foot + Vec3(0, high, 0), {1.3f, 0.7f, 1.3f}, 7);
    it.paint(kSun).ball(foot + Vec3(0, high + 0.5f, 0), Vec3(0.5f), 5);
  }
  return it.finish();
}

MeshPtr gate(Color color) {
  Sculptor it;
  for (float x : {-23.f, 23.f}) {
    it.paint(kCream).box({x, 20, 0}, {3.2f, 20, 3.2f}, 1.2f);
    it.paint(shining(color)).ball({x, 42, 0}, Vec3(4), 12);
  }
  std::vector<Vec4> arch;
  for (int i = 0; i <= 14; ++i) {
    const float a = glm::pi<float>() * float(i) / 14;
    arch.emplace_back(std::cos(a) * 23, 38 + std::sin(a) * 12, 0, 2.2f);
  }
  it.paint(color).limb(arch, 1, 8);
  it.paint(shining(kWhite)).box({0, 58, 0}, {19, 6, 1}, 0.9f);
  return it.finish();
}

MeshPtr lowGate(Color color) {
  Sculptor it;
  for (const float x : {-kLowPost, kLowPost}) {
    it.paint(kCream).box({x, 3, 0}, {2, 3, 2}, 0.9f);
    it.paint(color).ball({x, kLowSign, 0}, {6.4f, 6.4f, 1.6f}, 24);
    it.paint(shining(kWhite)).ball({x, kLowSign, 0.6f}, {5.3f, 5.3f, 1.6f}, 24);
  }
  return it.finish();
}

MeshPtr busStop() {
  Sculptor it;
  it.paint({0.32f, 0.36f, 0.5f, 1});
  for (float x : {-19.f, 19.f}) it.limb({{x, 0, -5, 1}, {x, 40, -5, 1}}, 1, 7);
  it.paint({0.8f, 0.93f, 0.97f, 1}).box({0, 22, -5.6f}, {18, 13, 0.4f}, 0.3f);
  it.paint(kSky).box({0, 41, -1}, {23, 1.4f, 9}, 1.2f);
  it.paint(kWood).box({0, 8, -2}, {16, 0.9f, 3}, 0.7f);
  for (float x : {-12.f, 12.f}) it.limb({{x, 8, -2, 0.8f}, {x, 0, -2, 0.8f}}, 1, 6);
  return it.finish();
}

MeshPtr busSign() {
  Sculptor it;
  it.paint(shining(kWhite)).box({0, 51, 0}, {10, 8.4f, 0.8f}, 0.7f);
  return it.finish();
}

MeshPtr zoneSign() {
  Sculptor it;
  it.paint({0.32f, 0.36f, 0.5f, 1}).lathe({{0, 16}, {0.9f, 16}, {0.8f, 3}, {2.4f, 1.6f}, {2.8f, 0}}, 10);
  it.paint(kWhite).box({0, 24, 0}, {10.4f, 8.4f, 0.8f}, 0.7f);
  it.paint({0.45f, 0.35f, 0.9f, 1}).box({0, 24, 0}, {9.4f, 7.4f, 1}, 0.8f);
  return it.finish();
}

MeshPtr cottage() {
  Sculptor it;
  it.paint({1, 0.94f, 0.84f, 1}).box({0, 15, 0}, {27, 15, 20}, 1, 1);
  it.at({0, 30, 0}, {0, 0, 45}).box(Vec3(0), {18.6f, 18.6f, 19.4f}, 0.6f, 1);
  for (const float side : {-1.f, 1.f}) {
    it.paint(kCoral).at({side * 15.4f, 43.6f, 0}, {0, 0, side * -45}).box(Vec3(0), {22, 1.8f, 24}, 1, 1);
    it.at().paint(kWhite).box({side * 16, 16, 20}, {6.4f, 7.4f, 0.8f}, 0.5f, 1);
    it.paint(shining({0.66f, 0.9f, 1, 1})).box({side * 16, 16, 20.6f}, {5, 6, 0.7f}, 0.4f, 1);
    it.paint(kLeaf).ball({side * 16, 3, 24}, {10, 5, 5}, 8);
  }
  it.paint(kMint).box({0, 11, 20}, {5.4f, 11, 1}, 0.7f, 1).paint(kSun).ball({3.6f, 10, 21.4f}, Vec3(0.9f), 6);
  it.paint(shining({0.66f, 0.9f, 1, 1})).ball({0, 38, 19.6f}, {4.6f, 4.6f, 1}, 10);
  it.paint(kCream).box({14, 52, -8}, {4, 10, 4}, 0.6f, 1);
  return it.finish();
}

MeshPtr parasol(Color color) {
  Sculptor it;
  it.paint(kWhite).limb({{0, 0, 0, 0.8f}, {0, 44, 0, 0.7f}}, 1, 6);
  for (int i = 0; i < 8; ++i) {
    const float from = float(i) * 0.785f;
    it.paint(i % 2 ? kWhite : color).surface(4, 6, [from](float u, float v) {
      const float a = from + (1 - u) * 0.785f, out = 26 * std::sin(v * 1.45f);
      return Vec3(std::sin(a) * out, 34 + 13 * std::cos(v * 1.45f), std::cos(a) * out);
    });
  }
  return it.finish();
}

}  // namespace content::things
