#include "engine/device/DeviceCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Task.h"

namespace engine {

// --- The drawings. x goes from -1 to 1, y (upwards) by as much as fits, `time` is in seconds.

static float disc(float x, float y, float radius) {
  return std::clamp((radius - std::sqrt(x * x + y * y)) * 60, 0.f, 1.f);  // its edge is soft
}

// A sun over hills that drift by.
static Vec3 landscape(float x, float y, float time) {
  Vec3 color = lerp(Vec3(1, 0.93f, 0.8f), Vec3(0.35f, 0.65f, 0.95f), y * 1.2f + 0.5f);
  color = lerp(color, Vec3(1, 0.95f, 0.6f), disc(x - 0.45f, y - 0.25f - 0.03f * std::sin(time), 0.13f));
  for (int hill = 0; hill < 3; ++hill) {
    float speed = 0.08f * float(hill + 1), wide = 2.5f - 0.4f * float(hill);
    float top =
        -0.05f - 0.16f * float(hill) + 0.1f * std::sin((x + time * speed) * wide * 2 + float(hill) * 2);
    Vec3 green = lerp(Vec3(0.5f, 0.75f, 0.6f), Vec3(0.2f, 0.5f, 0.25f), float(hill) / 2);
    color = lerp(color, green, (top - y) * 80);
  }
  return color;
}

// Somebody who looks at the phone and blinks.
static Vec3 face(float x, float y, float time) {
  x -= 0.05f * std::sin(time), y -= 0.02f * std::sin(time * 2);
  Vec3 color = lerp(Vec3(0.95f, 0.8f, 0.7f), Vec3(0.75f, 0.65f, 0.85f), y + 0.5f);
  color = lerp(color, Vec3(0.3f, 0.45f, 0.75f), disc(x, (y + 0.75f) * 0.9f, 0.42f));
  color = lerp(color, Vec3(0.25f, 0.17f, 0.12f), disc(x, y - 0.07f, 0.34f));
  color = lerp(color, Vec3(0.98f, 0.82f, 0.68f), disc(x, y * 0.95f, 0.29f));
  float open = std::fmod(time, 3.f) < 0.15f ? 8.f : 1.f;
  for (float side : {-0.11f, 0.11f})
    color = lerp(color, Vec3(0.15f, 0.1f, 0.1f), disc(x - side, (y - 0.04f) * open, 0.035f));
  float smile = disc(x, y + 0.07f, 0.11f) * std::clamp((-0.09f - y) * 60, 0.f, 1.f);
  return lerp(color, Vec3(0.8f, 0.3f, 0.3f), smile);
}

static Image draw(int width, int height, bool front, float time) {
  Image image(width, height);
  uint8_t* pixel = image.rgba.data();
  for (int row = 0; row < height; ++row)
    for (int column = 0; column < width; ++column, pixel += 4) {
      float x = (2 * (float(column) + 0.5f) - float(width)) / float(width);
      float y = (float(height) - 2 * (float(row) + 0.5f)) / float(width);
      Vec3 color = front ? face(x, y, time) : landscape(x, y, time);
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(color[i] * 255);
      pixel[3] = 255;
    }
  return image;
}

// --- The feed

CameraFeed::CameraFeed(bool front, int width, int height) : front_(front) {
  // Like a real one it has its own sizes and takes the nearest.
  constexpr int kLongest = 320;
  float scale = std::min(1.f, float(kLongest) / float(std::max({width, height, 1})));
  Image black(std::max(1, int(float(width) * scale)), std::max(1, int(float(height) * scale)));
  for (size_t i = 3; i < black.rgba.size(); i += 4) black.rgba[i] = 255;
  texture_ = std::make_shared<Texture>(std::move(black), "camera");
}

void CameraFeed::play() {
  if (playing_) return;
  playing_ = true;
  run(film(weak_from_this(), ++turn_));
}

// It keeps the texture, but not the feed: that ends it.
Task CameraFeed::film(std::weak_ptr<CameraFeed> feed, int turn) {
  constexpr float kPicturesASecond = 15;
  auto runs = [=] {
    auto shown = feed.lock();
    return shown && shown->turn_ == turn;
  };
  TexturePtr texture = feed.lock()->texture_;
  bool front = feed.lock()->front_;
  int width = texture->width(), height = texture->height();
  while (runs()) {
    float time = float(loop().seconds());
    auto paint = [=] { return draw(width, height, front, time); };
    Image picture = co_await inBackground(paint);
    if (runs()) texture->setImage(std::move(picture));
    co_await seconds(1 / kPicturesASecond);
  }
}

int CameraFeed::rotation() const { return deviceCamera().rotation(); }

// --- The camera

std::shared_ptr<CameraFeed> DeviceCamera::open(const Lens& lens, int width, int height) {
  note("open " + lens.name + " " + std::to_string(width) + " " + std::to_string(height));
  return std::make_shared<CameraFeed>(lens.front, width, height);
}

void DeviceCamera::prepare(const std::string& answer) {
  auto [word, angle] = splitWord(answer);
  const Lens back{"Back", false}, front{"Front", true};
  if (word == "rotation")
    rotation_ = choose<int>(angle, {{"0", 0}, {"90", 90}, {"180", 180}, {"270", 270}});
  else
    lenses_ = choose<std::vector<Lens>>(
        word, {{"back", {back}}, {"front", {front}}, {"both", {back, front}}, {"none", {}}});
}

}  // namespace engine
