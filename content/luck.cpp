// The wheel of the roulette, and pictures of what one can win and do there.
#include <algorithm>
#include <cmath>

#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {

// A wheel of this size in pixels: how far its rim and its slots reach.
constexpr int kWheel = 880;
constexpr float kRim = 438, kSlots = 408;

static void write(uint8_t* pixel, const Color& color) {
  for (int i = 0; i < 4; ++i) pixel[i] = uint8_t(std::clamp(color[i], 0.f, 1.f) * 255);
}

// Twelve slots in turn, the first one at the top, with a rim of lamps. As it turns, it is lit evenly all
// around.
static Bytes makeWheel() {
  constexpr float kMiddle = kWheel / 2.f, kAngle = 30;
  const Color pale{0.74f, 0.94f, 0.84f, 1};  // many prizes are golden, or white
  const Color colors[] = {{0.76f, 0.65f, 1, 1},     pale, {0.98f, 0.52f, 0.55f, 1}, pale,
                          {0.45f, 0.76f, 0.98f, 1}, pale};
  const Color rim{0.49f, 0.3f, 0.85f, 1}, lamp{1, 0.97f, 0.75f, 1}, line{1, 1, 1, 1};
  Image image(kWheel, kWheel);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < kWheel; ++y)
    for (int x = 0; x < kWheel; ++x, pixel += 4) {
      const Vec2 at{float(x) + 0.5f - kMiddle, kMiddle - float(y) - 0.5f};
      const float away = glm::length(at);
      const float turned = std::fmod(glm::degrees(std::atan2(at.x, at.y)) + 360 + kAngle / 2, 360.f);
      const float inSlot = std::fmod(turned, kAngle);
      const float toLine = std::min(inSlot, kAngle - inSlot) * glm::radians(1.f) * away;
      const float toLamp = glm::length(
          Vec2((std::fmod(turned, 15.f) - 7.5f) * glm::radians(1.f) * away, away - (kRim + kSlots) / 2));
      const float bright = glm::mix(0.9f, 1.04f, glm::smoothstep(90.f, 340.f, away));
      Color color = colors[int(turned / kAngle) % 6] * Color(Vec3(bright), 1);
      color = glm::mix(color, line, std::clamp(3 - toLine, 0.f, 1.f));
      // The rim is round: bright along its middle.
      const float across = std::abs(away - (kRim + kSlots) / 2) / (kRim - kSlots) * 2;
      const Color round = rim * Color(Vec3(glm::mix(1.22f, 0.8f, across * across)), 1);
      color = glm::mix(color, round, std::clamp(away - kSlots, 0.f, 1.f));
      color = glm::mix(color, lamp, 0.5f * std::clamp(1 - toLamp / 16, 0.f, 1.f));
      color = glm::mix(color, lamp, std::clamp(8 - toLamp, 0.f, 1.f));
      write(pixel, {Vec3(color), std::clamp(kRim - away, 0.f, 1.f)});
    }
  return encodePng(image);
}

// Lies over the wheel and doesn't turn: light from above on its rim, and the shadows that the rim and the
// button in the middle throw on its slots.
static Bytes makeWheelLight() {
  constexpr int kSize = kWheel / 2;  // half as large as it is shown
  constexpr float kMiddle = kSize / 2.f, kButton = 120;
  Image image(kSize, kSize);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x, pixel += 4) {
      const Vec2 at = Vec2(float(x) + 0.5f - kMiddle, kMiddle - float(y) - 0.5f) * 2.f;
      const float away = glm::length(at), up = at.y / std::max(away, 1.f);
      const float onRim =
          glm::smoothstep(kSlots - 1, kSlots + 1, away) * std::clamp((kRim - away) / 2, 0.f, 1.f);
      const float belowRim = glm::smoothstep(kSlots - 34, kSlots, glm::length(at + Vec2(0, 10)));
      const float belowButton =
          1 - glm::smoothstep(kButton - 10, kButton + 34, glm::length(at + Vec2(0, 16)));
      const float shade = std::max(belowRim * 0.3f, belowButton * 0.28f) * (1 - onRim);
      const Color slots{0.2f, 0.1f, 0.45f, shade * std::clamp(kRim - away, 0.f, 1.f)};
      const Color rim = up > 0 ? Color(1, 1, 1, 0.34f * up) : Color(0.16f, 0.05f, 0.4f, -0.28f * up);
      write(pixel, glm::mix(slots, rim, onRim));
    }
  return encodePng(image);
}

// What doesn't turn with it: the lower edge of its rim, and its shadow on what is behind.
static Bytes makeWheelShadow() {
  constexpr int kSize = 500;  // half as large as it is shown
  constexpr float kMiddle = kSize / 2.f, kHalf = kRim / 2, kThick = 8, kSoft = 30;
  const Color edge{0.31f, 0.17f, 0.6f, 1}, shadow{0.2f, 0.1f, 0.45f, 0.4f};
  Image image(kSize, kSize);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x, pixel += 4) {
      const Vec2 at{float(x) + 0.5f - kMiddle, float(y) + 0.5f - kMiddle};
      const float rim = std::clamp(kHalf - glm::length(at + Vec2(0, kThick)) + 0.5f, 0.f, 1.f);
      const float soft = 1 - glm::smoothstep(kHalf - kSoft, kHalf + kSoft, glm::length(at));
      const Color color = glm::mix(Color(Vec3(shadow), shadow.a * soft), edge, rim);
      write(pixel, color);
    }
  return encodePng(image);
}

static const Adds luck([](Workshop& shop) {
  shop.addBuiltIn("Luck/Wheel.png", makeWheel);
  shop.addBuiltIn("Luck/WheelLight.png", makeWheelLight);
  shop.addBuiltIn("Luck/WheelShadow.png", makeWheelShadow);
  using Look = decltype(PictureRow::look);
  const auto key = [](const char* color, const char* emoji) {
    return Look{{"shape", "circle"}, {"color", color}, {"emoji", emoji}};
  };
  const Look coin{{"shape", "circle"},
                  {"color", "gold"},
                  {"rim", "#fff1b8 #ffc84a"},
                  {"symbol", "star"},
                  {"ink", "#fff6d6 #ffe38a"}},
      gem{{"shape", "gem"}, {"color", "green"}},
      locked{{"shape", "gem"}, {"color", "green"}, {"symbol", "lock"}, {"ink", "#0c4a2c"}, {"scale", "62"}};
  int id = kPrizeCoins;  // and those that follow it there
  for (const Look& each : {coin, gem, locked, key("purple", "🎡"), key("pink", "🎰"), key("blue", "🎬")}) {
    PictureRow picture;
    // A prize is told of at one and a half times its size.
    picture.width = picture.height = each.contains("emoji") ? 96 : 66;
    picture.look = each;
    shop.addPicture(AssetKind::HouseIcon, id++, picture);
  }
});

}  // namespace content
