// How tracks look in lists.
#include <algorithm>
#include <cmath>
#include <functional>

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

// Makes the small square picture of a course. While a course is built, show() collects large
// things and the room they take; photo() then joins land, a simplified road, trees and these
// things into one model, photographs it from above and fills the background. drawAround() reads
// what show() noted, so everything has to be shown before the photo. addCourse() makes a new track
// for each result, so that none carries over what another has done.
static constexpr int kSize = 320;
static constexpr Vec2 kReach{3600, 2400};  // what is shown, from the middle

static void setPixel(Image& image, int x, int y, Vec3 color) {
  // Four bytes for each pixel, row after row. Nothing checks x and y, so the caller has to stay
  // inside the image.
  uint8_t* const pixel = &image.rgba[size_t(y * image.width + x) * 4];
  // Clamped first, since a float outside the range of a byte has no defined result. Fractions are
  // cut off: 0.5 becomes 127.
  for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(std::clamp(color[i], 0.f, 1.f) * 255);
  pixel[3] = 255;
}

void Track::show(const Mesh& thing, Vec2 at, float scale, float yaw) {
  // The third number is a radius: half the diagonal of the ground that the thing covers, so it
  // holds for any yaw. A thing of 300 by 400 at scale 2 gets 500.
  shownAt_.emplace_back(at.x, at.y, glm::length(thing.bounds.size() * Vec3(1, 0, 1)) / 2 * scale);
  Mesh solid = thing;
  for (Color& each : solid.colors) each.a = 1;  // else it says how much something shines
  shown_.at({at.x, 0, at.y}, {0, yaw, 0}, Vec3(scale)).paint(Color(1)).add(solid);
}

// A thick line with bright kerbs on plain ground, and a few large things beside it: it is small in lists.
void Track::drawRoad(Sculptor& to) const {
  constexpr float kWide = 1.4f * kHalf, kEdge = kWide + 110, kDash = 30;
  const bool isNight = look_.isNight;
  const Color edge = isNight ? Color(1, 0.78f, 0.36f, 1) : kWhite,
              other = isNight ? Color(1, 0.56f, 0.5f, 1) : Color(0.95f, 0.36f, 0.34f, 1),
              road = isNight ? Color(0.7f, 0.62f, 0.98f, 1) : Color(0.44f, 0.44f, 0.54f, 1);
  struct Layer {
    float half, high;
    std::function<Color(int row)> color;
  };
  const auto add = [&](const Line& of, const Layer& layer) {
    Mesh mesh;
    sweep(mesh, of, {0, of.length()}, {{-layer.half, layer.high}, {layer.half, layer.high}},
          [&](const Cell& cell) { return layer.color(cell.row); });
    to.add(*finished(std::move(mesh)));
  };
  // Layer by layer over all ways, with wide steps in height: at a fork, the road of one way at 30
  // covers the kerbs of the other at 10. Kerbs change colour every eight rows; dashes fill rows 0
  // to 6 of twelve.
  for (const Layer& layer : {Layer{kEdge, 10, [&](int row) { return row / 8 % 2 ? edge : other; }},
                             {kWide, 30, [&](int) { return road; }},
                             {kDash, 50, [&](int row) { return row % 12 > 6 ? Color(0) : kWhite; }}}) {
    add(line, layer);
    for (const Fork& fork : forks_) add(fork.line, layer);
  }
  constexpr int kAcross = 6;
  constexpr float kCheck = 2 * kWide / kAcross;
  Mesh start;
  for (int i = 0; i < 3 * kAcross; ++i) {
    const float left = kCheck * float(i % kAcross) - kWide, way = kCheck * float(i / kAcross);
    const Line::Spot near = line.spot(way), far = line.spot(way + kCheck);
    addQuad(start,
            {near.beside(left, 60), far.beside(left, 60), far.beside(left + kCheck, 60),
             near.beside(left + kCheck, 60)},
            (i + i / kAcross) % 2 ? kDark : kWhite);
  }
  to.add(*finished(std::move(start)));
}

// Trees, where nothing else stands.
void Track::drawAround(Sculptor& to) const {
  constexpr Vec2 kApart{620, 520};
  constexpr float kFromRoad = 640;
  constexpr Vec2 kUpwards{0, 260};  // a tree covers what is behind it
  const MeshPtr trees[] = {
      scenery::tree(look_.isNight ? Color(0.34f, 0.62f, 0.6f, 1) : Color(0.36f, 0.66f, 0.4f, 1)),
      scenery::tree(look_.isNight ? Color(0.5f, 0.56f, 0.82f, 1) : Color(0.46f, 0.74f, 0.4f, 1))};
  // Twelve columns by nine rows around the middle, each tree moved by up to 0.3 of a step. Sine
  // and cosine of i stand in for chance, so the picture comes out the same each time.
  for (int i = 0; i < 108; ++i) {
    const Vec2 at = kApart * (Vec2(float(i % 12) - 5.5f, float(i / 12) - 4) +
                              0.3f * Vec2(std::sin(float(i) * 5), std::cos(float(i) * 3)));
    const auto isAway = [&](const Line& road) { return road.distance(at + kUpwards) > kFromRoad; };
    const Line::Spot spot = line.spot(line.nearest(at));
    const Vec3 place{at.x, high(at), at.y};
    // Inside is where beside() takes negative values, judged at the nearest spot of the main line.
    // The line has to run round the course in the direction that fits this.
    const bool isInside = glm::dot(place - spot.at, spot.beside(1) - spot.at) < 0;  // the sea may lie outside
    if (!isInside || !isAway(line) || !std::ranges::all_of(forks_, isAway, &Fork::line) ||
        std::ranges::any_of(shownAt_,
                            [&](Vec3 each) { return glm::distance(at, Vec2(each)) < each.z + 150; }))
      continue;
    to.at(place, Vec3(0), Vec3(3.4f + 0.5f * float(i % 3))).add(*trees[i % 2]);
  }
  to.at();
}

// Without the horizon, which would make the track small.
Image Track::photo() {
  Sculptor all;
  if (land_.positions.empty())  // a town has an edge only here
    all.paint(look_.isNight ? Color(0.25f, 0.27f, 0.5f, 1) : look_.ground)
        .surface(64, 1, [](float u, float v) {
          const float a = u * kTurn;
          // The root pushes the edge out towards the corners, since the picture is square. At 45
          // degrees it gives 0.84 instead of 0.71.
          const auto wide = [v](float part) { return v * std::copysign(std::sqrt(std::abs(part)), part); };
          return Vec3(kReach.x * 1.1f * wide(std::sin(a)), -6, kReach.y * 1.12f * wide(std::cos(a)));
        });
  all.paint(Color(1)).add(land_);
  drawRoad(all);
  drawAround(all);
  all.add(*shown_.finish());
  Image image = photograph(modelOf(all.finish()), {.yaw = 180, .pitch = 52, .size = kSize});
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      const uint8_t* const pixel = &image.rgba[size_t(y * kSize + x) * 4];
      const Vec3 seen = Vec3(pixel[0], pixel[1], pixel[2]) / 255.f;
      // Where nothing was photographed, alpha is 0 and the colour around the track remains; at
      // soft edges both mix. The colour is read before setPixel() overwrites the same pixel and
      // makes it opaque.
      setPixel(image, x, y, glm::mix(Vec3(look_.around), seen, float(pixel[3]) / 255));
    }
  return image;
}

void addCourse(Workshop& shop, const Course& course, Track (*make)()) {
  shop.addPack(AssetKind::Scene, course.scene, [make](AssetPack& pack) { make().write(pack); });
  const auto picture = [make] { return encodePng(make().photo()); };
  // Ten numbers for each map: map 1 with number 2 gives 12. A number above 9 would run into those
  // of the next map.
  shop.addFile(AssetKind::Picture, kRaceTracks + course.map * 10 + course.number, picture);
  // The map as a whole is shown by the picture of its first course.
  if (course.isFirst) shop.addFile(AssetKind::Picture, kRaceMaps + course.map, picture);
}

}  // namespace content
