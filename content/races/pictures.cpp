// How tracks look in lists.
#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/races/Track.h"
#include "content/races/scenery.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/images.h"

using namespace engine;
using namespace content::paint;

namespace content {

static constexpr int kSize = 320;
static constexpr Vec2 kReach{3600, 2400};  // what is shown, from the middle

static void setPixel(Image& image, int x, int y, Vec3 color) {
  uint8_t* const pixel = &image.rgba[size_t(y * image.width + x) * 4];
  for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(std::clamp(color[i], 0.f, 1.f) * 255);
  pixel[3] = 255;
}

// A thick line on plain ground, with a few large things beside it: it is small in lists.
void Track::drawRoad(Sculptor& to) const {
  constexpr float kWide = 1.5f * kHalf, kEdge = kWide + 90, kDash = 34;
  const Color edge = look_.isNight ? Color(1, 0.9f, 0.62f, 1) : kWhite,
              road = look_.isNight ? Color(1, 0.68f, 0.36f, 1) : Color(0.42f, 0.42f, 0.52f, 1);
  struct Layer {
    float half, high;
    Color color;
    bool isBroken = false;
  };
  const auto add = [&](const Line& of, const Layer& layer) {
    Mesh mesh;
    sweep(mesh, of, {0, of.length()}, {{-layer.half, layer.high}, {layer.half, layer.high}},
          [&](const Cell& cell) { return layer.isBroken && cell.row % 12 > 6 ? Color(0) : layer.color; });
    to.add(*finished(std::move(mesh)));
  };
  for (const Layer& layer : {Layer{kEdge, 10, edge}, {kWide, 30, road}, {kDash, 50, edge, true}}) {
    add(line, layer);
    for (const Fork& fork : forks_) add(fork.line, layer);
  }
}

void Track::drawAround(Sculptor& to) const {
  constexpr Vec2 kApart{1100, 860};
  constexpr float kFromRoad = 760;
  const float lower = look_.isNight ? -300 : 0;  // houses are high, and seen from above their feet
  const Color roofs[] = {kCoral, kSun, kSky, kMint, kLilac};
  const MeshPtr tree = scenery::tree({0.36f, 0.66f, 0.4f, 1});
  for (int i = 0; i < 63; ++i) {
    const int row = i / 9;
    const Vec2 at = kApart * Vec2(float(i % 9) - (row % 2 ? 3.5f : 4.f), float(row) - 3) + Vec2(0, lower);
    const auto isAway = [&](const Line& road) { return road.distance(at - Vec2(0, lower)) > kFromRoad; };
    const bool isInside =
        std::pow(std::abs(at.x) / kReach.x, 4.f) + std::pow(std::abs(at.y) / kReach.y, 4.f) < 0.8f;
    if (!isInside || !isAway(line) || !std::ranges::all_of(forks_, isAway, &Fork::line)) continue;
    const Vec3 place{at.x, high(at), at.y};
    if (look_.isNight)
      to.at(place, {0, 145, 0}).add(*scenery::house({1, 0.86f, 0.6f, 1}, roofs[i * 2 % 5], 520, 360));
    else if (const Line::Spot spot = line.spot(line.nearest(at));  // the sea may lie to its right
             glm::dot(place - spot.at, spot.beside(1) - spot.at) < 0)
      to.at(place + 160.f * Vec3(std::sin(float(i) * 5), 0, std::cos(float(i) * 3)), Vec3(0), Vec3(5.2f))
          .add(*tree);
  }
  to.at();
}

// Without the horizon, which would make the track small.
Image Track::photo() {
  Sculptor all;
  if (land_.positions.empty())  // a town has an edge only here
    all.paint(look_.isNight ? Color(0.25f, 0.27f, 0.5f, 1) : look_.ground)
        .surface(64, 1, [](float u, float v) {
          const float a = u * 2 * glm::pi<float>();
          const auto wide = [v](float part) { return v * std::copysign(std::sqrt(std::abs(part)), part); };
          return Vec3(kReach.x * 1.1f * wide(std::sin(a)), -6, kReach.y * 1.12f * wide(std::cos(a)));
        });
  all.paint(Color(1)).add(land_);
  drawRoad(all);
  drawAround(all);
  Image image = photograph(modelOf(all.finish()), {.yaw = 180, .pitch = 52, .size = kSize});
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const uint8_t* const pixel = &image.rgba[size_t(y * kSize + x) * 4];
      const Vec3 seen = Vec3(pixel[0], pixel[1], pixel[2]) / 255.f;
      setPixel(image, x, y, glm::mix(Vec3(look_.around), seen, float(pixel[3]) / 255));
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
