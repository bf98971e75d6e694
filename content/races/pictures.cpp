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
  if (look_.isNight) things_.clear();            // lit windows everywhere would hide the road
  constexpr float kLarger = 4.5f, kApart = 700;  // one would not see them else
  std::vector<Vec3> shown;
  for (const Small& each : small_) {
    const auto isNear = [&](Vec3 at) { return glm::distance(at, each.at) < kApart; };
    if (std::ranges::any_of(shown, isNear)) continue;
    shown.push_back(each.at);
    put(*each.thing, each.at, each.yaw, kLarger);
  }
  Sculptor all;
  if (land_.positions.empty())  // a town has an edge only here
    all.paint({0.17f, 0.21f, 0.42f, 1}).surface(64, 1, [](float u, float v) {
      const float a = u * 2 * glm::pi<float>();
      const auto wide = [v](float part) { return v * std::copysign(std::sqrt(std::abs(part)), part); };
      return Vec3(kWide * 1.1f * wide(std::sin(a)), -6, kDeep * 1.12f * wide(std::cos(a)));
    });
  all.paint(Color(1)).add(land_);
  all.paint(look_.isNight ? Color(1.5f, 1.12f, 0.6f, 1) : Color(1)).add(road_);  // below its lamps
  all.paint(Color(1));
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

void addCourse(Workshop& shop, const Course& course, Track (*make)()) {
  shop.addPack(AssetKind::Scene, course.scene, [make](AssetPack& pack) { make().write(pack); });
  const auto picture = [make] { return encodePng(make().photo()); };
  shop.addFile(AssetKind::Picture, kRaceTracks + course.map * 10 + course.number, picture);
  if (course.isFirst) shop.addFile(AssetKind::Picture, kRaceMaps + course.map, picture);
}

}  // namespace content
