#include "content/races/Track.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "content/models.h"
#include "content/races/quads.h"

using namespace engine;

namespace content {

// --- What stands still

void Track::put(const Mesh& thing, Vec3 at, float yaw, float scale) {
  constexpr float kNeighbours = 1200;
  const std::pair place{int(std::floor(at.x / kNeighbours)), int(std::floor(at.z / kNeighbours))};
  things_[place].paint(Color(1)).at(at, {0, yaw, 0}, Vec3(scale)).add(thing);
}

void Track::putBeside(const Mesh& thing, float way, float out, float scale) {
  const Line::Spot spot = line.spot(way);
  const Vec3 at = spot.beside(out);
  put(thing, {at.x, high({at.x, at.z}), at.z}, spot.yaw + (out > 0 ? -90.f : 90.f), scale);
}

bool Track::isFree(Vec2 at, float radius) const {
  return line.distance(at) > kHalf + radius && std::ranges::all_of(forks_, [&](const Fork& each) {
           return each.line.distance(at) > kHalf + radius;
         });
}

float Track::high(Vec2 at) const {
  constexpr float kStep = 60;
  float highest = 0;
  for (float way = 0; way < line.length(); way += kStep) {
    const Vec3 road = line.spot(way).at;
    if (road.y < 1 || isOnBridge(way)) continue;
    const float out = glm::distance(at, {road.x, road.z}) - kHalf;
    highest = std::max(highest, std::min(road.y, road.y - out / kFlat));
  }
  return highest;
}

// Always the same for the same number.
static float chance(float number) {
  const float wave = std::sin(number * 12.9898f) * 43758.5453f;
  return wave - std::floor(wave);
}

void Track::scatter(const std::vector<MeshPtr>& things, float from, float to, float every, Vec2 out,
                    float scale) {
  const float side = out.x < 0 ? -1 : 1;
  for (float way = from; way < to; way += every) {
    const Vec3 at =
        line.spot(way + every * 0.6f * chance(way)).beside(glm::mix(out.x, out.y, chance(way + 7)));
    if (!isFree({at.x, at.z}, std::abs(out.x) - kHalf - 30)) continue;
    const auto which = size_t(chance(way + side) * float(things.size()));
    put(*things[which], {at.x, high({at.x, at.z}), at.z}, way, scale * (0.8f + 0.4f * chance(way + 3)));
  }
}

void Track::addLamps(const Mesh& lamp, float every, Color color) {
  constexpr float kOut = kHalf + 24, kReach = 300;
  const auto add = [&](const Line& of) {
    for (const float side : {-kOut, kOut})
      for (float way = side < 0 ? 0 : every / 2; way < of.length(); way += every) {
        const Line::Spot spot = of.spot(way);
        const Vec3 at = spot.beside(side);
        if (!isFree({at.x, at.z}, 10)) continue;
        put(lamp, at, spot.yaw + (side > 0 ? -90.f : 90.f));
        light(spot.beside(side * 0.75f), kReach, color);
      }
  };
  add(line);
  for (const Fork& fork : forks_) add(fork.line);
}

void Track::sky(float light, float gold, const std::string& color) {
  std::ostringstream text;
  text << "<SkyBox sang=\"0 " << light << "\" vang=\"0 " << gold << "\" lightMap=\"0 " << look_.isNight
       << "\" colors=\"" << color << ", " << color << "\" tColors=\"0, 2\"/>";
  add(text.str());
}

void Track::light(Vec3 at, float radius, Color color) { lights_.push_back({{at.x, at.z}, radius, color}); }

// --- Night: a picture of the light, seen from above

static constexpr int kPixels = 448;
static constexpr float kSide = 10000, kPixel = kSide / kPixels;

Image Track::lights() const {
  std::vector<Vec3> sums(size_t(kPixels * kPixels), Vec3(0));
  for (const Light& each : lights_) {
    const auto from = [&](float at) {
      return std::clamp(int((at - each.radius + kSide / 2) / kPixel), 0, kPixels);
    };
    const auto to = [&](float at) {
      return std::clamp(int((at + each.radius + kSide / 2) / kPixel) + 1, 0, kPixels);
    };
    for (int row = from(each.at.y); row < to(each.at.y); ++row)
      for (int column = from(each.at.x); column < to(each.at.x); ++column) {
        const Vec2 place = (Vec2(column, row) + 0.5f) * kPixel - kSide / 2;
        const float near = std::max(1 - glm::distance(place, each.at) / each.radius, 0.f);
        sums[size_t(row * kPixels + column)] += Vec3(each.color) * near;
      }
  }
  Image image(kPixels, kPixels);
  for (int i = 0; i < kPixels * kPixels; ++i) {
    const Vec3& sum = sums[size_t((kPixels - 1 - i / kPixels) * kPixels + i % kPixels)];
    for (int part = 0; part < 3; ++part)
      image.rgba[size_t(i * 4 + part)] = uint8_t(255 * (1 - std::exp(-1.4f * sum[part])));
    image.rgba[size_t(i * 4 + 3)] = 255;
  }
  return image;
}

static std::string nightLook() {
  std::ostringstream text;
  text << R"(<material shader="DayNight" color="#ffffffff"><set name="_MainTex2" texture="lights" tiling=")"
       << 1 / kSide << R"(" offset="0.5 0.5"/></material>)";
  return text.str();
}

// --- The line for the client. Straight ways from one point to the next cut off bends. Half of that is made
// good by standing a little outside.

static std::string place(Vec3 at, float yaw) {
  std::ostringstream text;
  text << " position=\"" << at.x << ' ' << at.y << ' ' << at.z << "\" rotation=\"0 " << yaw << " 0\"";
  return text.str();
}

namespace {
struct Points {
  std::ostringstream text;
  int count = 0;

  void add(const Line& line, float way, float apart, const std::string& next) {
    constexpr float kHigh = 8;
    const Line::Spot spot = line.spot(way);
    text << "<Object name=\"" << count++ << '"'
         << place(spot.beside(-spot.bend * apart * apart / 16, kHigh), spot.yaw) << "><WayPoint " << next
         << "/></Object>\n";
  }
};
}  // namespace

static std::string link(const char* name, int to) {
  return std::string(name) + "=\"Waypoints/" + std::to_string(to) + "\" ";
}

// The points of a fork come before those that it goes around, so that these have the last word on how far the
// place is where both meet.
std::string Track::wayPoints() const {
  constexpr float kApart = 510, kParting = 750;  // until it is clear on which way somebody is
  Points points;
  const auto countOf = [](float from, float to) { return std::max(int((to - from) / kApart), 1); };
  const auto spread = [&](const Line& of, float from, float to, int last) {
    const int count = countOf(from, to);
    const float apart = (to - from) / float(count);
    for (int i = 0; i < count; ++i)
      points.add(of, from + apart * float(i), apart,
                 link("next", i + 1 == count && last >= 0 ? last : points.count + 1));
  };
  float done = 0;
  for (const Fork& fork : forks_) {
    const float parts = fork.from + kTogether, meets = fork.to - kTogether;
    const float main = parts + kParting, other = kTogether + kParting, end = fork.line.length() - kTogether;
    spread(line, done, parts, -1);
    const int first = points.count + 1, again = first + countOf(other, end);
    points.add(line, parts, 0, link("next", again) + link("next2", first));
    spread(fork.line, other, end, again + countOf(main, meets));
    spread(line, main, meets, -1);
    done = meets;
  }
  spread(line, done, line.length(), 0);
  return points.text.str();
}

// In two rows, each car in the lane that it keeps first.
Line::Spot Track::startPlace(int number) const {
  constexpr int kLanes = 6;
  constexpr float kLane = 50, kFirstLane = 150, kRow = 90, kHigh = 4;
  Line::Spot spot = line.spot(-kRow * float(1 + number % 2 + number / kLanes * 2));
  spot.at = spot.beside(kLane * float(number % kLanes) - kFirstLane, kHigh);
  return spot;
}

static constexpr int kPlaces = 10;

std::string Track::startPlaces() const {
  std::ostringstream text;
  for (int i = 0; i < kPlaces; ++i) {
    const Line::Spot spot = startPlace(i);
    text << "<Object name=\"Pos_" << i << '"' << place(spot.at, spot.yaw) << "/>\n";
  }
  return text.str();
}

// --- The archive

void Track::write(AssetPack& pack) {
  makeRoads();
  Sculptor land;
  if (land_.positions.empty())
    land.paint(look_.ground).lathe({{0, 0}, {9000, 0}}, 40);
  else
    land.add(*finished(std::move(land_)));
  pack.add(modelOf(land.finish()), "land");
  pack.add(modelOf(finished(std::move(road_))), "road");
  pack.add(modelOf(finished(std::move(floor_))), "floor");
  pack.add(modelOf(finished(std::move(walls_))), "walls");
  std::string things;
  for (int count = 0; auto& [place, shapes] : things_) {
    const std::string name = "things" + std::to_string(count++);
    pack.add(modelOf(shapes.finish()), name);
    things += "<Model file=\"" + name + "\" node=\"mesh\" material=\"look\" name=\"things\"/>\n";
  }
  for (const auto& [file, mesh] : files_) pack.add(modelOf(mesh), file);
  if (look_.isNight) pack.add(lights(), "lights");
  pack.setTemplate(look_.isNight ? nightLook() : R"(<material shader="Diffuse"/>)", "look");
  pack.setTemplate("<Object name=\"" + pack.id() + R"(">
    <Model file="land" node="mesh" material="look" name="land" shadows="false"/>
    <Model file="road" node="mesh" material="look" name="road" shadows="false"/>
    <Object name="floor" layer="11" tag="floor"><MeshCollider mesh="floor#mesh" friction="0"/></Object>
    <Object name="ground" layer="11" tag="floor"><BoxCollider center="0 -50 0" size="20000 100 20000" friction="0"/></Object>
    <Object name="borders"><MeshCollider mesh="walls#mesh" friction="0"/></Object>
    )" + things + more_ +
                   "<Object name=\"Waypoints\">\n" + wayPoints() +
                   "</Object>\n<Object name=\"StartPostions\">\n" + startPlaces() + "</Object></Object>");
}

}  // namespace content
