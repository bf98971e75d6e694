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
  // An ellipse. Its edge is `soft` times as wide as the smaller radius, and a pixel at least.
  void disc(Vec2 middle, Vec2 radius, Vec3 color, float soft = 0, float opacity = 1) {
    const Vec2 at = half_ + Vec2(middle.x, -middle.y) * half_.x, size = radius * half_.x;
    const float edge = std::min(size.x, size.y) / (1 + soft * std::min(size.x, size.y));
    const float most = 1 + 0.5f / edge;
    const int last = std::min(int(at.y + size.y * most) + 1, image.height - 1);
    for (int row = std::max(int(at.y - size.y * most), 0); row <= last; ++row) {
      const float y = (float(row) + 0.5f - at.y) / size.y;
      if (std::abs(y) >= most) continue;
      const float reach = size.x * std::sqrt(most * most - y * y);
      const int end = std::min(int(at.x + reach) + 1, image.width - 1);
      for (int column = std::max(int(at.x - reach), 0); column <= end; ++column) {
        const float x = (float(column) + 0.5f - at.x) / size.x;
        const float inside = std::clamp((1 - std::sqrt(x * x + y * y)) * edge + 0.5f, 0.f, 1.f);
        put(column, row, color, inside * opacity);
      }
    }
  }
  // Its edges are `soft` wide.
  void box(Vec2 middle, Vec2 half, Vec3 color, float soft) {
    const Vec2 at = half_ + Vec2(middle.x, -middle.y) * half_.x, size = half * half_.x;
    const float edge = std::max(soft * half_.x, 1.f);
    const glm::ivec2 from = glm::max(glm::ivec2(at - size - edge), glm::ivec2(0));
    const glm::ivec2 to = glm::min(glm::ivec2(at + size + edge), glm::ivec2(image.width, image.height) - 1);
    for (int row = from.y; row <= to.y; ++row)
      for (int column = from.x; column <= to.x; ++column) {
        const Vec2 inside = size - glm::abs(Vec2(column, row) + 0.5f - at);
        put(column, row, color, std::min(inside.x, inside.y) / edge + 0.5f);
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

// A park on a warm day, a little out of focus. One looks down at somebody near, so that the horizon lies
// high.
constexpr float kHorizon = 0.2f;

void tree(Drawing& to, Vec2 foot, float size, Vec3 color) {
  to.box(foot + Vec2(0, size * 0.35f), {size * 0.07f, size * 0.4f}, {0.55f, 0.4f, 0.34f}, 0.012f);
  for (const Vec3 crown : {Vec3(0.3f, 0.9f, 0.36f), {-0.3f, 0.94f, 0.38f}, {0.02f, 1.22f, 0.42f}})
    to.disc(foot + Vec2(crown) * size, Vec2(crown.z * size), lerp(color, Vec3(1), 0.3f * crown.y - 0.24f),
            0.2f);
}

void street(Drawing& to) {
  const Vec3 walls[]{
      {0.98f, 0.86f, 0.72f}, {0.95f, 0.74f, 0.68f}, {0.8f, 0.88f, 0.95f}, {0.96f, 0.92f, 0.8f}},
      roofs[]{{0.88f, 0.5f, 0.42f}, {0.46f, 0.56f, 0.78f}, {0.42f, 0.66f, 0.62f}};
  for (int house = 0; house < 5; ++house) {
    const Vec2 middle{-0.92f + 0.2f * float(house), kHorizon + 0.08f + 0.015f * float(house % 3)};
    const float top = middle.y + 0.1f;
    to.box(middle, {0.1f, 0.1f}, walls[house % 4], 0.012f);
    to.box({middle.x, top}, {0.106f, 0.026f}, roofs[house % 3], 0.01f);
    for (int window = 0; window < 4; ++window)
      to.box(middle + Vec2(window % 2 ? 0.042f : -0.042f, window / 2 ? 0.035f : -0.03f), {0.02f, 0.018f},
             {0.62f, 0.82f, 0.95f}, 0.012f);
  }
}

void landscape(Drawing& to, float time) {
  const Vec3 green(0.6f, 0.82f, 0.48f), sand(0.95f, 0.88f, 0.7f), leaves(0.42f, 0.7f, 0.44f),
      blossoms(0.97f, 0.7f, 0.8f);
  const float sway = 0.004f * std::sin(time);
  to.fill({0.52f, 0.78f, 0.98f}, {1, 1, 1});
  to.disc({0.55f, 0.1f}, {0.8f, 0.22f}, {0.62f, 0.84f, 0.62f}, 0.06f);
  to.disc({-0.4f, 0.08f}, {0.9f, 0.2f}, {0.7f, 0.88f, 0.66f}, 0.06f);
  street(to);
  to.disc({0, kHorizon - 3}, {6, 3}, green, 0.002f);
  for (float near = 1; near > 0.03f; near *= 0.93f)  // the way to them
    to.disc({0.1f - 0.5f * (1 - near) * (1 - near), kHorizon - 0.02f - 0.74f * near},
            Vec2(0.5f, 0.14f) * near, sand, 0.06f);
  to.disc({0.62f, 0.05f}, {0.4f, 0.075f}, {0.84f, 0.84f, 0.86f}, 0.1f);
  to.disc({0.62f, 0.05f}, {0.375f, 0.062f}, {0.5f, 0.8f, 0.95f}, 0.1f);
  tree(to, {0.3f + sway, 0.17f}, 0.16f, blossoms);
  tree(to, {0.56f + sway, 0.18f}, 0.13f, leaves);
  tree(to, {0.8f + sway, 0.16f}, 0.2f, blossoms);
  tree(to, {-0.72f + sway, 0.08f}, 0.26f, leaves);
  const Vec3 tulips[]{{0.96f, 0.5f, 0.5f}, {1, 0.84f, 0.45f}, {0.74f, 0.62f, 0.95f}};
  for (int i = 0; i < 45; ++i) {
    const float row = float(i / 15), at = float(i % 15) / 14;
    const Vec2 place{-0.98f + 0.52f * at - 0.03f * row, -0.09f - 0.07f * row + 0.04f * at};
    to.disc(place - Vec2(0, 0.02f), Vec2(0.022f, 0.03f), leaves, 0.6f);
    to.disc(place, Vec2(0.016f, 0.02f), tulips[(i / 3) % 3], 0.5f);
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
