// Pictures of moving water. All of them go on at their other side.
#include <cmath>
#include <functional>

#include "content/Workshop.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {
namespace {

// One whole turn. Each sine below takes whole multiples of it in x and y, which lets the pictures
// repeat without a seam; a factor such as 1.5 would break that.
constexpr float kRound = 6.2831853f;

Bytes picture(int width, int height, const std::function<Color(float x, float y)>& colorAt) {
  Image image(width, height);
  for (int i = 0; i < width * height; ++i) {
    // x and y stop short of 1, so the first column is not doubled. Clamping comes before the cast
    // to a byte, as streaks() can give an alpha of -0.25.
    const Color color = glm::clamp(colorAt(float(i % width) / float(width), float(i / width) / float(height)),
                                   Color(0), Color(1));
    for (int part = 0; part < 4; ++part) image.rgba[size_t(i * 4 + part)] = uint8_t(color[part] * 255);
  }
  return encodePng(image);
}

// Bright lines where gentle waves meet.
Color sea(float x, float y) {
  const float bend = 0.6f * std::sin(kRound * (x + 2 * y)) + 0.5f * std::sin(kRound * (2 * x - y));
  const float line =
      std::abs(std::sin(kRound * (x * 2 + y) + bend) + std::sin(kRound * (y * 3 - x) - bend)) / 2;
  // The power narrows the lines: where line is 0.1 the light is 0.53, at 0.5 only 0.016.
  const float light = std::pow(1 - line, 6.f);
  return {0.29f + 0.2f * light, 0.74f + 0.14f * light, 0.9f + 0.08f * light, 1};
}

// Two crests, each thick in front and thin behind.
Color foam(float x, float y) {
  float white = 0;
  for (const float at : {0.2f, 0.68f}) {
    const float crest = at + 0.035f * std::sin(kRound * x + at * 20) + 0.012f * std::sin(kRound * 3 * x);
    // The way from the crest, wrapped round: y = 0.1 with a crest at 0.2 gives 0.9.
    const float behind = std::fmod(y - crest + 1, 1.f);
    const float front = glm::smoothstep(0.f, 0.02f, behind) * (1 - glm::smoothstep(0.03f, 0.07f, behind));
    const float holes = 0.6f + 0.4f * std::sin(kRound * 6 * x + 5 * std::sin(kRound * 2 * y));
    // The thin tail ends at 0.225, well before the other crest.
    white = std::max({white, 0.95f * front, std::max(0.f, 0.45f - behind * 2) * holes * (behind > 0.02f)});
  }
  return {1, 1, 1, white};
}

Color streaks(float x, float y) {
  const float thin =
      std::sin(kRound * 9 * x) + std::sin(kRound * (14 * x + y)) + std::sin(kRound * (5 * x - 2 * y));
  return {1, 1, 1, 0.35f + 0.2f * thin};
}

const Adds water([](Workshop& shop) {
  shop.addBuiltIn("Data/water/sea.png", [] { return picture(128, 128, sea); });
  shop.addBuiltIn("Data/water/foam.png", [] { return picture(256, 128, foam); });
  shop.addBuiltIn("Data/water/streaks.png", [] { return picture(128, 64, streaks); });
});

}  // namespace
}  // namespace content
