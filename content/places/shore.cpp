// Where the beach ends and the sea begins, from above: what one sees beside the sand that one paints on.
#include <cmath>

#include "content/Workshop.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

constexpr int kWide = 480, kHigh = 720;

// A line of foam that is not everywhere as wide, and fades towards the sea.
float foam(float out, float along, float wide) {
  const float here = wide * (0.7f + 0.3f * std::sin(along * 23 + 2 * std::sin(along * 9)));
  return glm::smoothstep(-0.3f * here, 0.f, out) * (1 - glm::smoothstep(0.2f * here, here, out));
}

// The sea is at the right. Sand that is dry is not drawn.
Color shoreAt(float x, float y) {
  constexpr Color kWet{0.84f, 0.72f, 0.5f, 1}, kShallow{0.66f, 0.92f, 0.87f, 1}, kDeep{0.3f, 0.72f, 0.82f, 1};
  const auto wave = [y](float tempo, float from) { return std::sin(y * tempo + from); };
  const float edge = 0.34f + 0.2f * (2 * y - 1) * (2 * y - 1) + 0.018f * wave(11, 0) + 0.008f * wave(27, 1);
  const float out = x - edge;
  Color color = kWet;
  color.a = 0.75f * glm::smoothstep(-0.22f, -0.02f, out + 0.03f * wave(8, 2));
  if (out > -0.02f) {
    const float ripples = std::sin(out * 70 + 3 * wave(9, 4) + 2 * wave(21, 0)) * wave(13, out * 16);
    const Color water = glm::mix(kShallow, kDeep, glm::smoothstep(0.f, 0.6f, out)) + 0.018f * ripples;
    color = glm::mix(color, Color(Vec3(water), 1), glm::smoothstep(-0.005f, 0.005f, out));
  }
  const float white =
      std::max({foam(out + 0.008f, y, 0.05f), 0.65f * foam(out - 0.13f + 0.02f * wave(7, 3), y + 3, 0.035f),
                0.4f * foam(out - 0.29f + 0.02f * wave(6, 5), y + 7, 0.03f)});
  return glm::mix(color, Color(1), white);
}

const Adds shore([](Workshop& shop) {
  shop.addBuiltIn("Data/ground/shore.png", [] {
    Image image(kWide, kHigh);
    for (int i = 0; i < kWide * kHigh; ++i) {
      const Color color = shoreAt((float(i % kWide) + 0.5f) / kWide, (float(i / kWide) + 0.5f) / kHigh);
      for (int part = 0; part < 4; ++part)
        image.rgba[size_t(i * 4 + part)] = uint8_t(glm::clamp(color[part], 0.f, 1.f) * 255);
    }
    return encodePng(image);
  });
});

}  // namespace
}  // namespace content
