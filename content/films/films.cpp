// Two short clips: a ball that sings when it lands, and an advertisement for lemonade.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "content/Workshop.h"
#include "content/films/Film.h"
#include "engine/resources/Pictures.h"

using namespace engine;

namespace content {
namespace {

constexpr int kBall = 7901, kLemonade = 7902;

Image sky(int width, int height, Color top, Color bottom, Color ground) {
  Image image(width, height);
  uint8_t* pixel = image.rgba.data();
  for (int y = 0; y < height; ++y) {
    const float down = float(y) / float(height);
    const Color color = down > 0.8f ? ground : glm::mix(top, bottom, down / 0.8f);
    for (int x = 0; x < width; ++x, pixel += 4) {
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(color[i] * 255);
      pixel[3] = 255;
    }
  }
  return image;
}

// With its middle there.
void put(Image& on, const Image& what, int x, int y) {
  x -= what.width / 2, y -= what.height / 2;
  for (int row = std::max(0, -y); row < std::min(what.height, on.height - y); ++row)
    for (int column = std::max(0, -x); column < std::min(what.width, on.width - x); ++column) {
      const uint8_t* const from = &what.rgba[size_t(row * what.width + column) * 4];
      uint8_t* const to = &on.rgba[size_t((y + row) * on.width + x + column) * 4];
      for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * from[3] + to[i] * (255 - from[3])) / 255);
    }
}

Image drawn(int width, int height, std::map<std::string, std::string, std::less<>> look) {
  PictureRow row;
  row.width = width;
  row.height = height;
  row.look = std::move(look);
  return draw(row);
}

// A soft bell that has rung for so many seconds.
float bell(double tone, double since) {
  const double phase = 2 * std::numbers::pi * tone * since;
  return float(0.4 * std::exp(-6 * since) * (std::sin(phase) + 0.3 * std::sin(2 * phase)));
}

// It lands once a second. The ground is white for as long as the bell is loud.
Bytes makeBall() {
  constexpr int kWide = 1280, kHigh = 720;
  const Image ball = drawn(200, 200, {{"emoji", "⚽"}});
  const Image day = sky(kWide, kHigh, {0.3f, 0.6f, 1, 1}, {0.8f, 0.95f, 1, 1}, {0.3f, 0.7f, 0.35f, 1});
  const Image flash = sky(kWide, kHigh, {0.3f, 0.6f, 1, 1}, {0.8f, 0.95f, 1, 1}, {1, 1, 1, 1});
  const auto picture = [=](double time) {
    const double part = std::fmod(time, 1);
    Image image = part < 0.12 ? flash : day;
    const double high = 4 * part * (1 - part);
    put(image, ball, int(200 + 880 * std::fabs(std::fmod(time / 4, 2) - 1)), int(500 - 340 * high));
    return image;
  };
  const auto sound = [](double time) {
    constexpr double kTones[] = {523.25, 587.33, 659.26, 783.99};
    return bell(kTones[int(time) % 4], std::fmod(time, 1));
  };
  return encodeMp4({kWide, kHigh, 6, picture, sound});
}

Bytes makeLemonade() {
  constexpr int kWide = 1280, kHigh = 720;
  const Image cup = drawn(270, 270, {{"emoji", "🥤"}}), lemon = drawn(84, 84, {{"emoji", "🍋"}});
  const Image words = drawn(840, 140, {{"text", "Lemonade!"}, {"ink", "#ffffff"}, {"outline", "#2a7a3a"}});
  const Image table = sky(kWide, kHigh, {1, 0.86f, 0.3f, 1}, {1, 0.95f, 0.7f, 1}, {0.95f, 0.6f, 0.3f, 1});
  const auto picture = [=](double time) {
    Image image = table;
    for (int i = 0; i < 6; ++i) {
      const int side = i % 2 ? 1 : -1, row = i / 2;  // they hop beside the cup
      const double hop = 24 * std::fabs(std::sin(time * 4 + i));
      put(image, lemon, 640 + side * (row == 1 ? 460 : 340), int(270 + 135 * row - hop));
    }
    put(image, cup, 640, int(400 - 28 * std::fabs(std::sin(time * 4))));
    put(image, words, 640, 95);
    return image;
  };
  const auto sound = [](double time) {
    constexpr double kTones[] = {392, 493.88, 587.33, 783.99, 587.33, 493.88};
    return bell(kTones[int(time * 4) % 6], std::fmod(time, 0.25));
  };
  return encodeWebm({kWide, kHigh, 5, picture, sound});
}

const Adds films([](Workshop& shop) {
  shop.addFile(AssetKind::Scene, kBall, makeBall);
  shop.addFile(AssetKind::Scene, kLemonade, makeLemonade);
  shop.addBuiltIn("Videos/ad.bytes", makeLemonade);
});

}  // namespace
}  // namespace content
