#include "engine/device/DeviceCamera.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/core/log.h"
#include "engine/resources/Library.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"

namespace engine {

// --- The pictures

namespace {

// A sky above a lawn, where there is no photograph or not yet one.
Image plainPark(int width, int height) {
  constexpr Vec3 kSky(150, 200, 250), kLawn(140, 200, 110);
  Image image(width, height);
  for (int row = 0; row < height; ++row) {
    const Vec3 color = lerp(kSky, kLawn, glm::smoothstep(0.2f, 0.45f, float(row) / float(height)));
    const std::array<uint8_t, 4> pixel{uint8_t(color.x), uint8_t(color.y), uint8_t(color.z), 255};
    for (int column = 0; column < width; ++column)
      std::ranges::copy(pixel, &image.rgba[size_t(row * width + column) * 4]);
  }
  return image;
}

// As much of its middle as fits. Whoever is drawn over it stands in it: its horizon is a third of the way
// down, as high as somebody's eyes, the ground before one is free, and what is far away is out of focus.
Image photograph(const std::optional<Bytes>& file, int width, int height) {
  Image photo;
  if (file) guarded("the picture of a lens", [&] { photo = decodeImage(*file); });
  if (photo.empty()) return plainPark(width, height);
  const float scale = std::min(float(photo.width) / float(width), float(photo.height) / float(height));
  Image part(std::max(int(float(width) * scale), 1), std::max(int(float(height) * scale), 1));
  const int left = (photo.width - part.width) / 2, top = (photo.height - part.height) / 2;
  for (int row = 0; row < part.height; ++row)
    std::copy_n(&photo.rgba[size_t((top + row) * photo.width + left) * 4], part.width * 4,
                &part.rgba[size_t(row * part.width) * 4]);
  return scaled(part, width, height);
}

// Long and turned, and out of focus: without an edge.
void addPetal(Image& to, Vec2 at, float length, float angle) {
  constexpr float kPink[]{255, 214, 226}, kSlim = 1.8f;
  const Vec2 along(std::cos(angle), std::sin(angle)), across(-along.y, along.x);
  const glm::ivec2 from = glm::max(glm::ivec2(at - length), glm::ivec2(0)),
                   end = glm::min(glm::ivec2(at + length) + 1, glm::ivec2(to.width, to.height));
  for (int row = from.y; row < end.y; ++row)
    for (int column = from.x; column < end.x; ++column) {
      const Vec2 way = (Vec2(column, row) - at) / length;
      const Vec2 inside(glm::dot(way, along), kSlim * glm::dot(way, across));
      const float part = std::clamp(1 - glm::dot(inside, inside), 0.f, 0.8f);
      uint8_t* const pixel = &to.rgba[size_t(row * to.width + column) * 4];
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(float(pixel[i]) + (kPink[i] - float(pixel[i])) * part);
    }
}

// The wind carries them from tree to tree.
Image withPetals(Image picture, float time) {
  constexpr int kPetals = 10;
  const Vec2 size(picture.width, picture.height);
  for (int i = 0; i < kPetals; ++i) {
    const float each = float(i), near = 0.4f + 0.6f * glm::fract(each * 0.38f);
    const Vec2 at(glm::fract(each * 0.618f + time * 0.05f * near),
                  glm::fract(each * 0.271f + time * 0.07f * near));
    addPetal(picture, at * size, near * size.y * 0.017f, each + time * near);
  }
  return picture;
}

}  // namespace

// --- The feed

CameraFeed::CameraFeed(bool front, int width, int height) : front_(front) {
  // Like a real one it has its own sizes and takes the nearest.
  constexpr int kLongest = 1280;
  const float scale = std::min(1.f, float(kLongest) / float(std::max({width, height, 1})));
  texture_ = std::make_shared<Texture>(
      plainPark(std::max(1, int(float(width) * scale)), std::max(1, int(float(height) * scale))), "camera");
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
  const int width = texture->width(), height = texture->height();
  const auto file = resources().file(feed.lock()->front_ ? "lenses/front.jpg" : "lenses/back.jpg");
  auto develop = [=] { return photograph(file, width, height); };
  const auto still = std::make_shared<const Image>(co_await inBackground(develop));
  while (runs()) {
    const auto time = float(loop().seconds());
    auto paint = [=] { return withPetals(*still, time); };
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
