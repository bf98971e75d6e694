// The wheel of the roulette, and pictures of what one can win and do there.
#include <algorithm>
#include <cmath>

#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"
#include "engine/resources/images.h"

using namespace engine;

namespace content {

// Twelve slots in turn, the first one at the top, with a rim of lamps.
static Bytes makeWheel() {
  constexpr int kSize = 880;
  constexpr float kMiddle = kSize / 2.f, kRim = 438, kSlots = 408, kAngle = 30;
  const Color pale{0.74f, 0.94f, 0.84f, 1};  // many prizes are golden, or white
  const Color colors[] = {{0.76f, 0.65f, 1, 1},     pale, {0.98f, 0.52f, 0.55f, 1}, pale,
                          {0.45f, 0.76f, 0.98f, 1}, pale};
  const Color rim{0.49f, 0.3f, 0.85f, 1}, lamp{1, 0.97f, 0.75f, 1}, line{1, 1, 1, 1};
  Image image(kSize, kSize);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x, pixel += 4) {
      const Vec2 at{float(x) + 0.5f - kMiddle, kMiddle - float(y) - 0.5f};
      const float away = glm::length(at);
      const float turned = std::fmod(glm::degrees(std::atan2(at.x, at.y)) + 360 + kAngle / 2, 360.f);
      const float inSlot = std::fmod(turned, kAngle);
      const float toLine = std::min(inSlot, kAngle - inSlot) * glm::radians(1.f) * away;
      const float toLamp = glm::length(
          Vec2((std::fmod(turned, 15.f) - 7.5f) * glm::radians(1.f) * away, away - (kRim + kSlots) / 2));
      Color color = colors[int(turned / kAngle) % 6];
      color = glm::mix(color, line, std::clamp(3 - toLine, 0.f, 1.f));
      color = glm::mix(color, rim, std::clamp(away - kSlots, 0.f, 1.f));
      color = glm::mix(color, lamp, std::clamp(8 - toLamp, 0.f, 1.f));
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(color[i] * 255);
      pixel[3] = uint8_t(std::clamp(kRim - away, 0.f, 1.f) * 255);
    }
  return encodePng(image);
}

// What doesn't turn with it: the lower edge of its rim, and its shadow on what is behind.
static Bytes makeWheelShadow() {
  constexpr int kSize = 500;  // half as large as it is shown
  constexpr float kMiddle = kSize / 2.f, kRim = 219, kThick = 8, kSoft = 30;
  const Color edge{0.31f, 0.17f, 0.6f, 1}, shadow{0.2f, 0.1f, 0.45f, 0.4f};
  Image image(kSize, kSize);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x, pixel += 4) {
      const Vec2 at{float(x) + 0.5f - kMiddle, float(y) + 0.5f - kMiddle};
      const float rim = std::clamp(kRim - glm::length(at + Vec2(0, kThick)) + 0.5f, 0.f, 1.f);
      const float soft = 1 - glm::smoothstep(kRim - kSoft, kRim + kSoft, glm::length(at));
      const Color color = glm::mix(Color(Vec3(shadow), shadow.a * soft), edge, rim);
      for (int i = 0; i < 4; ++i) pixel[i] = uint8_t(color[i] * 255);
    }
  return encodePng(image);
}

static const Adds luck([](Workshop& shop) {
  shop.addBuiltIn("Luck/Wheel.png", makeWheel);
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
