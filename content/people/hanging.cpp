// Hats, wings and other things that hang on one bone. Their (0, 0, 0) is that bone.
#include "content/people/Skeleton.h"
#include "content/people/looks.h"

using namespace engine;

namespace content {
namespace {

const Vec3 kSkull = kHead - Vec3(0, 18.4f, 0);  // from the bone at the chin

void dome(Sculptor& it, float thick, float reach, Vec3 at = Vec3(0)) {
  it.surface(24, 10, [=](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), b = v * reach;
    return kSkull + at + Vec3(0, 0.9f, -0.3f) +
           Vec3(std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)) *
               (kHeadSize + Vec3(thick));
  });
}

void capHat(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  dome(it, 1.1f, 1.45f);
  // The peak leaves the eyes free, also for whoever looks down at them, and a badge marks the front.
  it.paint(shade(colors[0], 0.82f)).at(kSkull + Vec3(0, 2.6f, 5.2f), {-8, 0, 0});
  it.ball({0, 0, 0}, {4.2f, 0.45f, 3.1f}, 16);
  it.at().paint(colors[1]).ball(kSkull + Vec3(0, 4.8f, 4.9f), {1.4f, 1.2f, 0.5f}, 12);
  it.ball(kSkull + Vec3(0, 6.9f, -0.3f), {0.7f, 0.35f, 0.7f}, 8);
}

void beanie(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  dome(it, 0.8f, 1.4f, {0, 0.4f, 0});
  it.paint(colors[1]).ball(kSkull + Vec3(0, 7.7f, -0.4f), Vec3(1.4f), 12);
  it.surface(26, 8, [](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>();
    const float out = 1 + 0.05f * std::sin(b);
    return kSkull +
           Vec3(std::cos(a) * 6.1f * out, 2.3f + 0.9f * std::cos(b), -0.3f + std::sin(a) * 5.8f * out);
  });
}

void strawHat(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]);
  dome(it, 0.7f, 1.5f, {0, 0.6f, 0});
  it.ball(kSkull + Vec3(0, 2.9f, -0.6f), {9.4f, 0.45f, 8.6f}, 24);
  it.paint(colors[1]).ball(kSkull + Vec3(0, 3.5f, -0.3f), {6.4f, 0.75f, 6.1f}, 20);
}

void crown(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).surface(20, 6, [](float u, float v) {
    const float a = u * 2 * glm::pi<float>(), b = v * 2 * glm::pi<float>(), out = 3.3f + 0.25f * std::sin(b);
    return kSkull + Vec3(std::cos(a) * out, 5 + 0.7f * std::cos(b), std::sin(a) * out);
  });
  for (int i = 0; i < 7; ++i) {
    const float a = 2 * glm::pi<float>() * float(i) / 7 + glm::pi<float>() / 2;
    const Vec3 foot = kSkull + Vec3(std::cos(a) * 3.4f, 5.2f, std::sin(a) * 3.4f);
    it.paint(colors[0]).limb(
        {Vec4(foot, 0.8f), Vec4(foot + Vec3(std::cos(a) * 0.5f, 2.2f, std::sin(a) * 0.5f), 0.2f)}, 0.6f, 6);
    it.paint(colors[1]).ball(foot + Vec3(std::cos(a) * 0.6f, 2.5f, std::sin(a) * 0.6f), Vec3(0.42f), 6);
  }
}

void bunnyEars(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string&) {
    const Vec3 foot = kSkull + mirrored(Vec3(1.9f, 4.8f, -0.4f), side);
    it.paint(colors[0]).limb({Vec4(foot, 0.8f), Vec4(foot + mirrored(Vec3(0.7f, 3, 0), side), 1.35f),
                              Vec4(foot + mirrored(Vec3(1.5f, 6.6f, -0.4f), side), 0.6f)},
                             0.55f, 12);
    it.paint(colors[1]).limb(
        {Vec4(foot + Vec3(0, 1, 0.45f), 0.4f), Vec4(foot + mirrored(Vec3(0.7f, 3, 0.62f), side), 0.8f),
         Vec4(foot + mirrored(Vec3(1.35f, 5.6f, 0.1f), side), 0.3f)},
        0.4f, 8);
  });
}

void wings(Sculptor& it, const Colors& colors) {
  onBothSides([&](float side, const std::string&) {
    for (int i = 0; i < 4; ++i) {
      const float spread = float(i);
      it.paint(i % 2 ? colors[1] : colors[0])
          .limb({mirrored(Vec4(0.8f, 1.2f, -2.6f, 0.7f), side),
                 mirrored(Vec4(5 + spread * 0.3f, 4.6f - spread * 2.2f, -4, 1.5f - spread * 0.1f), side),
                 mirrored(Vec4(9.2f - spread * 1.3f, 6.2f - spread * 3.4f, -4.6f, 0.4f), side)},
                0.35f, 10);
    }
  });
}

void rucksack(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).block({0, -1.4f, -3.3f}, {2.6f, 3, 1.4f}, 2.4f, 14);
  it.paint(colors[1]).block({0, -2.3f, -4.6f}, {1.8f, 1.4f, 0.6f}, 2.4f, 10);
  it.limb({{-0.8f, 1.3f, -3.6f, 0.25f}, {0, 2.4f, -3.6f, 0.25f}, {0.8f, 1.3f, -3.6f, 0.25f}}, 1, 6);
  onBothSides([&](float side, const std::string&) {
    it.limb({mirrored(Vec4(1.5f, 0.9f, -2.4f, 0.3f), side), mirrored(Vec4(1.6f, 1.55f, 0, 0.3f), side),
             mirrored(Vec4(1.9f, -1, 2.2f, 0.3f), side), mirrored(Vec4(2.2f, -3.4f, -0.6f, 0.3f), side)},
            1, 6);
  });
}

void tail(Sculptor& it, const Colors& colors) {
  it.paint(colors[0]).limb({{0, -0.4f, -2, 0.7f}, {0.8f, 0.6f, -5, 1.3f}, {1.6f, 4, -6.6f, 1.6f}}, 1, 12);
  it.paint(colors[1]).limb({{1.65f, 4.6f, -6.65f, 1.8f}, {1.4f, 7.2f, -6, 0.4f}}, 1, 12);
}

void balloon(Sculptor& it, const Colors& colors) {
  const Vec3 hand{4.2f, -3.5f, 0.3f};
  it.paint({0.95f, 0.95f, 0.95f, 1}).limb({Vec4(hand, 0.12f), Vec4(hand + Vec3(2, 17, -2), 0.12f)}, 1, 5);
  it.paint(colors[0]).ball(hand + Vec3(2.1f, 21, -2.1f), {3.4f, 4, 3.4f}, 18);
  it.paint({1, 1, 1, 1}).ball(hand + Vec3(1, 22.4f, 0.7f), {0.6f, 0.9f, 0.4f}, 8);
}

void bracelet(Sculptor& it, const Colors& colors) {
  for (int i = 0; i < 10; ++i) {
    const float a = 2 * glm::pi<float>() * float(i) / 10;
    it.paint(colors[size_t(i % 2)]).ball({std::cos(a) * 1.05f, 0.4f, std::sin(a) * 1.05f}, Vec3(0.4f), 6);
  }
}

}  // namespace

const Looks& hangingLooks() {
  static const Looks looks{{"head.cap", capHat},
                           {"head.beanie", beanie},
                           {"head.straw", strawHat},
                           {"head.crown", crown},
                           {"head.bunny", bunnyEars},
                           {"spine3.wings", wings},
                           {"spine3.rucksack", rucksack},
                           {"hip.tail", tail},
                           {"spine3.balloon", balloon},
                           {"Left_Hand.bracelet", bracelet},
                           {"Right_foot.bracelet", bracelet}};
  return looks;
}

}  // namespace content
