// How tracks look in lists.
#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/races/Track.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/images.h"

using namespace engine;
using namespace content::paint;

namespace content {

static constexpr int kSize = 320;

static void setPixel(Image& image, int x, int y, Vec3 color) {
  uint8_t* const pixel = &image.rgba[size_t(y * image.width + x) * 4];
  for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(std::clamp(color[i], 0.f, 1.f) * 255);
  pixel[3] = 255;
}

// Without the horizon, which would make the track small.
Image Track::photo() {
  constexpr float kWide = 3600, kDeep = 2400;
  makeRoads();
  Sculptor all;
  all.add(land_).add(road_);
  for (auto& [cell, shapes] : things_) {
    const Vec2 middle = (Vec2(cell.first, cell.second) + 0.5f) * kCell;
    if (std::abs(middle.x) < kWide && std::abs(middle.y) < kDeep) all.add(*shapes.finish());
  }
  Image image = photograph(modelOf(all.finish()), {.yaw = 180, .pitch = 52, .size = kSize});
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const uint8_t* const pixel = &image.rgba[size_t(y * kSize + x) * 4];
      const Vec3 seen = Vec3(pixel[0], pixel[1], pixel[2]) / 255.f;
      const Vec3 clear = look_.isNight ? glm::pow(seen, Vec3(0.72f)) : seen;  // it is small in lists
      setPixel(image, x, y, glm::mix(Vec3(look_.around), clear, float(pixel[3]) / 255));
    }
  return image;
}

// Seen as on a map: north is up.
Image Track::plan() const {
  constexpr float kUnits = 7400.f / kSize, kRoad = 190, kEdge = 290;
  Image image(kSize, kSize);
  const Line::Spot start = line.spot(0);
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const Vec2 at = Vec2(float(x) - kSize / 2, kSize / 2 - float(y)) * kUnits;
      float out = line.distance(at);
      for (const Fork& fork : forks_) out = std::min(out, fork.line.distance(at));
      const auto cover = [&](float edge) { return std::clamp((edge - out) / kUnits + 0.5f, 0.f, 1.f); };
      const Vec2 from = at - flat(start.at), ahead = flat(start.ahead());
      const bool isStart = std::abs(glm::dot(from, ahead)) < 70 && glm::length(from) < 420;
      Vec3 color = glm::mix(Vec3(look_.around), Vec3(look_.border) * 0.7f, cover(kEdge));
      color = glm::mix(color, Vec3(kWhite), cover(kRoad));
      setPixel(image, x, y, isStart ? Vec3(kDark) : color);
    }
  return image;
}

void addCourse(Workshop& shop, const Course& course, Track (*make)()) {
  shop.addPack(AssetKind::Scene, course.scene, [make](AssetPack& pack) { make().write(pack); });
  shop.addFile(AssetKind::Picture, kRaceTracks + course.map * 10 + course.number,
               [make] { return encodePng(make().plan()); });
  if (course.isFirst)
    shop.addFile(AssetKind::Picture, kRaceMaps + course.map, [make] { return encodePng(make().photo()); });
}

}  // namespace content
