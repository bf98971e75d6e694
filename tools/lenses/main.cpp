// The photographs that the stand-in camera shows: the park, sharp near by, and softer the farther away.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <vector>

#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/ui/Borrowed.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "client/world/borrow.h"
#include "engine/driver/Driver.h"
#include "engine/files/files.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/resources/images.h"
#include "tools/Traveller.h"
#include "tools/hour.h"

using namespace engine;

namespace {

// Photographs the park from two places and blurs each picture by distance. The view is shot
// several times with a growing far plane, the differences between these shots give slices of
// depth, and each slice is softened and laid over the ones behind it. All layers have the size of
// the window, which therefore has to be resized before the first shot.
constexpr const char* kUsage =
    "lenses FOLDER\n"
    "Takes the photographs for assets/lenses anew, as the park is now.\n";

struct Photo {
  const char* name;
  Vec2 at;  // in the park
  float yaw;
};
constexpr Photo kPhotos[]{{"back", {13, -134}, 180}, {"front", {60, 150}, 200}};

constexpr int kWidth = 1920, kHeight = 864;
using Layer = std::vector<Vec4>;  // colours, times how much of them there is

// A Gaussian blur in two passes, along the rows and then down the columns. The weights end at
// three radii: a radius of 3.3 reaches 10 pixels each way, which makes 21 weights. Dividing by
// their sum keeps the brightness. The radius must be above 0, as it is divided by.
Layer softened(const Layer& from, float radius) {
  const int reach = int(std::ceil(3 * radius));
  std::vector<float> parts;
  float sum = 0;
  for (int i = -reach; i <= reach; ++i)
    sum += parts.emplace_back(std::exp(-0.5f * float(i * i) / (radius * radius)));
  Layer rows(from.size()), all(from.size());
  // Places beyond the border count as the nearest pixel on it, so the edges don't darken.
  const auto index = [](int x, int y) {
    return size_t(std::clamp(y, 0, kHeight - 1) * kWidth + std::clamp(x, 0, kWidth - 1));
  };
  // The direction is the outermost loop because the second pass needs all rows finished.
  for (const bool isAcross : {true, false})
    for (int y = 0; y < kHeight; ++y)
      for (int x = 0; x < kWidth; ++x)
        for (int i = -reach; i <= reach; ++i) {
          const float part = parts[size_t(i + reach)] / sum;
          isAcross ? rows[index(x, y)] += part * from[index(x + i, y)]
                   : all[index(x, y)] += part * rows[index(x, y + i)];
        }
  return all;
}

Layer layerOf(const Image& picture) {
  Layer layer(size_t(kWidth * kHeight));
  for (size_t i = 0; i < layer.size(); ++i)
    for (int c = 0; c < 4; ++c) layer[i][c] = float(picture.rgba[i * 4 + size_t(c)]) / 255;
  return layer;
}

// All that is nearer than this. Where there is nothing, black stays black and white white.
Layer upTo(Camera& camera, float far) {
  camera.far = far;
  camera.clear = Camera::Clear::Color;
  camera.background = Color(0, 0, 0, 1);
  Layer layer = layerOf(window().shot());
  camera.background = Color(1);
  const Layer onWhite = layerOf(window().shot());
  // What covers a pixel looks the same on both backgrounds, and what lets them through differs.
  // Green of 0.3 on black and 0.8 on white gives 1 - 0.8 + 0.3 = 0.5, half covered; an empty pixel
  // gives 1 - 1 + 0 = 0.
  for (size_t i = 0; i < layer.size(); ++i) layer[i].w = std::clamp(1 - onWhite[i].y + layer[i].y, 0.f, 1.f);
  return layer;
}

Image photograph(Camera& camera) {
  constexpr float kEnds[]{60, 85, 120, 170, 240, 340, 480, 700}, kSky = 2000, kSharp = 55, kSoftest = 3.4f;
  std::vector<Layer> upToEach{Layer(size_t(kWidth * kHeight))};
  // The whole view comes first, because upTo() leaves the camera with a nearer end and a plain
  // background.
  Layer all = layerOf(window().shot());
  for (const float end : kEnds) upToEach.push_back(upTo(camera, end));
  upToEach.push_back(all);
  for (size_t i = std::size(kEnds) + 1; i > 0; --i) {  // from the sky to what is near
    // Grows with distance: 3.4 * (1 - 55 / 60) = 0.28 for the nearest slice, 1.2 for the one that
    // ends at 85, and 3.3 for the sky. kSharp has to stay below the first end, or the radius would
    // not be above 0.
    const float radius = kSoftest * (1 - kSharp / (i > std::size(kEnds) ? kSky : kEnds[i - 1]));
    // What lies behind something nearer isn't known: it looks like what is beside it.
    Layer slice = upToEach[i], known = upToEach[i - 1];
    for (size_t at = 0; at < all.size(); ++at) {
      // The slice keeps only what the nearer layer lacks, and known becomes the share of each
      // pixel that nothing nearer covers.
      slice[at] -= known[at];
      known[at] = Vec4(1 - known[at].w);
    }
    slice = softened(slice, radius);
    known = softened(known, radius);
    // Dividing by the softened share makes up for the hidden pixels, which added nothing to the
    // blur: a cover of 0.5 where 0.5 is known counts as 1. Where almost nothing is known the slice
    // is left out, as the quotient would be mostly noise.
    for (size_t at = 0; at < all.size(); ++at)
      if (constexpr float kEnough = 0.004f; known[at].w > kEnough) {
        const Vec4 part = slice[at] / known[at].w;
        all[at] = all[at] * (1 - std::clamp(part.w, 0.f, 1.f)) + part;
      }
  }
  Image picture(kWidth, kHeight);
  for (size_t i = 0; i < all.size(); ++i)
    for (int c = 0; c < 4; ++c)
      picture.rgba[i * 4 + size_t(c)] = uint8_t(std::lround(std::clamp(all[i][c], 0.f, 1.f) * 255));
  return picture;
}

// As high as the eyes of whoever is drawn over it, and with the sun that shines on him.
Image take(const Photo& photo) {
  constexpr float kHigh = 20.5f, kSunBeside = 35;
  Borrowed borrowed;
  Object& eye = Object::make("Photographer");
  // The y of a photo's place is the z of the world, counted from the map's origin.
  eye.setPosition(Load::gI().mapObject->position() + Vec3(photo.at.x, kHigh, photo.at.y));
  eye.setEuler({0, photo.yaw, 0});
  borrowView(borrowed, eye);
  turnSun(borrowed, photo.yaw + kSunBeside);
  hidePeople(borrowed);
  hideThings(borrowed);
  Mirel::own()->gameObj->setActive(false);
  driver().runFrames(20);
  scene().findByName("Canvas")->setActive(false);
  auto& camera = CameraPlayer::gI()->object().need<Camera>();
  camera.fieldOfView = 68;
  camera.lift = 0.37f;
  camera.near = 2;
  camera.far = 4000;
  const Image picture = photograph(camera);
  // The next photo begins with a shot of the whole view, which needs the sky again. The far end
  // needs no such care, since it is set anew for each photo.
  camera.clear = Camera::Clear::Sky;
  scene().findByName("Canvas")->setActive(true);
  Mirel::own()->gameObj->setActive(true);
  return picture;
}

void takeAll(const std::filesystem::path& folder) {
  Traveller traveller(folder / "data");
  setHour(12);
  traveller.server.command("sky 1 0");
  traveller.goTo(maps::kPark);
  driver().runFrames(200);
  window().resize(kWidth, kHeight);
  for (const Photo& photo : kPhotos)
    replaceFile(folder / (std::string(photo.name) + ".jpg"), encodeJpeg(take(photo)));
}

}  // namespace

// Returns 2 for wrong words, 1 when taking the photographs fails and 0 otherwise. The singles are
// ended after a failure too.
int main(int count, char** words) {
  if (count != 2 || words[1][0] == '-') return std::puts(kUsage), 2;
  int result = 0;
  try {
    takeAll(words[1]);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    result = 1;
  }
  endSingles();
  return result;
}
