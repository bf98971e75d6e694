#include "engine/device/DeviceCamera.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/core/Loop.h"
#include "engine/core/Task.h"

namespace engine {

// --- The drawings. Across the picture, x goes from -1 to 1; y grows upwards by as much as fits.

namespace {

class Drawing {
 public:
  Drawing(int width, int height) : image(width, height), half_(float(width) / 2, float(height) / 2) {}

  // From the upper to the lower edge.
  void fill(Vec3 top, Vec3 bottom) {
    for (int row = 0; row < image.height; ++row) {
      const Vec3 color = lerp(top, bottom, float(row) / float(image.height));
      for (int column = 0; column < image.width; ++column) put(column, row, color, 1);
    }
  }
  // An ellipse with a soft edge.
  void disc(Vec2 middle, Vec2 radius, Vec3 color) {
    const Vec2 at = half_ + Vec2(middle.x, -middle.y) * half_.x, size = radius * half_.x;
    const float edge = std::min(size.x, size.y);
    const int last = std::min(int(at.y + size.y) + 1, image.height - 1);
    for (int row = std::max(int(at.y - size.y), 0); row <= last; ++row) {
      const float y = (float(row) + 0.5f - at.y) / size.y, most = 1 + 1 / edge;
      if (std::abs(y) >= most) continue;
      const float reach = size.x * std::sqrt(most * most - y * y);
      const int end = std::min(int(at.x + reach) + 1, image.width - 1);
      for (int column = std::max(int(at.x - reach), 0); column <= end; ++column) {
        const float x = (float(column) + 0.5f - at.x) / size.x;
        put(column, row, color, (1 - std::sqrt(x * x + y * y)) * edge + 0.5f);
      }
    }
  }
  // All below a line.
  void ground(const std::function<float(float x)>& height, Vec3 top, Vec3 bottom) {
    for (int column = 0; column < image.width; ++column) {
      const float line = half_.y - height((float(column) + 0.5f) / half_.x - 1) * half_.x;
      for (int row = std::max(int(line), 0); row < image.height; ++row)
        put(column, row, lerp(top, bottom, (float(row) - line) / half_.y), float(row) + 1 - line);
    }
  }
  Image image;

 private:
  void put(int column, int row, Vec3 color, float part) {
    uint8_t* const pixel = &image.rgba[(size_t(row) * size_t(image.width) + size_t(column)) * 4];
    part = std::clamp(part, 0.f, 1.f);
    for (int i = 0; i < 3; ++i)
      pixel[i] = uint8_t(float(pixel[i]) + (color[i] * 255 - float(pixel[i])) * part);
    pixel[3] = 255;
  }
  Vec2 half_;
};

// A sun and clouds over hills that drift by.
void landscape(Drawing& to, float time) {
  to.fill({0.35f, 0.65f, 0.95f}, {0.95f, 0.98f, 1});
  const float high = 0.42f + 0.02f * std::sin(time);
  to.disc({0.5f, high}, Vec2(0.12f), {1, 0.93f, 0.65f});
  to.disc({0.5f, high}, Vec2(0.09f), {1, 0.97f, 0.8f});
  for (int cloud = 0; cloud < 3; ++cloud) {
    const float x = std::fmod(float(cloud) * 0.9f + time * 0.02f, 2.6f) - 1.3f,
                y = 0.48f - 0.06f * float(cloud);
    for (const Vec3 puff : {Vec3(-0.1f, 0, 0.07f), Vec3(0, 0.03f, 0.1f), Vec3(0.11f, 0, 0.075f)})
      to.disc({x + puff.x, y + puff.y}, {puff.z * 1.3f, puff.z}, {1, 1, 1});
  }
  for (int hill = 0; hill < 3; ++hill) {
    const float way = time * 0.05f * float(hill + 1), wide = 5 - 0.8f * float(hill);
    const Vec3 green = lerp(Vec3(0.55f, 0.8f, 0.65f), Vec3(0.25f, 0.58f, 0.3f), float(hill) / 2);
    to.ground(
        [=](float x) {
          return 0.2f - 0.17f * float(hill) + 0.08f * std::sin((x + way) * wide + float(hill) * 2);
        },
        green * 1.1f, green * 0.8f);
  }
}

// Somebody who looks at the phone and blinks.
void face(Drawing& to, float time) {
  const Vec3 hair(0.25f, 0.17f, 0.12f), skin(0.98f, 0.82f, 0.68f), dark(0.15f, 0.1f, 0.1f);
  const Vec2 at(0.05f * std::sin(time), 0.02f * std::sin(time * 2));
  to.fill({0.75f, 0.65f, 0.85f}, {0.95f, 0.8f, 0.7f});
  to.disc(at + Vec2(0, -0.75f), {0.42f, 0.45f}, {0.3f, 0.45f, 0.75f});
  to.disc(at + Vec2(0, 0.07f), Vec2(0.34f), hair);
  to.disc(at, {0.29f, 0.3f}, skin);
  to.disc(at + Vec2(-0.05f, 0.25f), {0.22f, 0.09f}, hair);
  const float open = std::fmod(time, 3.f) < 0.15f ? 0.12f : 1;
  for (const float side : {-0.11f, 0.11f}) {
    to.disc(at + Vec2(side, 0.04f), {0.035f, 0.045f * open}, dark);
    to.disc(at + Vec2(side * 1.5f, -0.06f), {0.045f, 0.03f}, {1, 0.66f, 0.6f});
  }
  to.disc(at + Vec2(0, -0.1f), {0.1f, 0.07f}, {0.8f, 0.3f, 0.3f});
  to.disc(at + Vec2(0, -0.065f), {0.12f, 0.06f}, skin);
}

Image draw(int width, int height, bool front, float time) {
  Drawing drawing(width, height);
  front ? face(drawing, time) : landscape(drawing, time);
  return std::move(drawing.image);
}

}  // namespace

// --- The feed

CameraFeed::CameraFeed(bool front, int width, int height) : front_(front) {
  // Like a real one it has its own sizes and takes the nearest.
  constexpr int kLongest = 1280;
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
