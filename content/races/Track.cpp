#include "content/races/Track.h"

#include <cmath>
#include <sstream>

#include "content/models.h"

using namespace engine;

namespace content {

static constexpr float kStep = 40;  // of the way, from row to row

// Its corners go clockwise for whoever sees it.
static void addQuad(Mesh& mesh, const Vec3 (&corners)[4], Color color) {
  const auto first = uint32_t(mesh.positions.size());
  const Vec3 normal = normalized(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
  for (const Vec3& each : corners) mesh.positions.push_back(each);
  mesh.normals.resize(mesh.positions.size(), normal);
  mesh.colors.resize(mesh.positions.size(), color);
  for (const uint32_t each : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + each);
}

static Model finished(Mesh mesh) {
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
  mesh.findBounds();
  return modelOf(std::make_shared<Mesh>(std::move(mesh)));
}

Track::Track(Line line, const Look& look) : line(std::move(line)), look_(look) {
  makeRoad();
  makeBorders();
}

void Track::extrude(Mesh& to, const Profile& profile, const Paint& paint) const {
  const int rows = int(line.length() / kStep);
  for (int row = 0; row < rows; ++row) {
    const Line::Spot near = line.spot(line.length() * float(row) / float(rows)),
                     far = line.spot(line.length() * float(row + 1) / float(rows));
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
      const Vec2 left = profile[i], right = profile[i + 1];
      addQuad(to,
              {near.beside(left.x, left.y), far.beside(left.x, left.y), far.beside(right.x, right.y),
               near.beside(right.x, right.y)},
              paint(row, int(i)));
    }
  }
}

void Track::makeRoad() {
  constexpr float kHigh = 2, kKerb = 30, kLine = 7;
  const float edge = kHalf - kKerb, inner = edge - kLine;
  const Profile profile{{-kHalf, kHigh}, {-edge, kHigh}, {-inner, kHigh}, {-3, kHigh},
                        {3, kHigh},      {inner, kHigh}, {edge, kHigh},   {kHalf, kHigh}};
  const Color white{0.96f, 0.96f, 0.94f, 1}, other{Vec3(look_.road) * 0.95f, 1};
  extrude(road_, profile, [&](int row, int part) {
    const Color road = row % 2 ? look_.road : other;  // one sees how fast it goes by
    if (part == 0 || part == 6) return row % 2 ? white : look_.kerb;
    if (part == 1 || part == 5) return white;
    return part == 3 && row % 4 < 2 ? white : road;
  });
  extrude(floor_, {{-kHalf - 20, kHigh}, {kHalf + 20, kHigh}}, [](int, int) { return Color(1); });
}

// A low rail to see, and a high wall to feel.
void Track::makeBorders() {
  constexpr float kThick = 9, kHigh = 18, kWall = 160;
  const auto paint = [&](int row, int) { return row / 3 % 2 ? look_.border : Color(0.97f, 0.96f, 0.93f, 1); };
  for (const float side : {-kHalf - kThick, kHalf})
    extrude(road_, {{side, -2}, {side, kHigh}, {side + kThick, kHigh}, {side + kThick, -2}}, paint);
  const auto plain = [](int, int) { return Color(1); };
  extrude(walls_, {{-kHalf, kWall}, {-kHalf, -20}}, plain);
  extrude(walls_, {{kHalf, -20}, {kHalf, kWall}}, plain);
}

void Track::put(const Mesh& thing, Vec3 at, float yaw, float scale) {
  constexpr float kNeighbours = 1200;
  const std::pair place{int(std::floor(at.x / kNeighbours)), int(std::floor(at.z / kNeighbours))};
  things_[place].paint(Color(1)).at(at, {0, yaw, 0}, Vec3(scale)).add(thing);
}

void Track::putBeside(const Mesh& thing, float way, float out, float scale) {
  const Line::Spot spot = line.spot(way);
  put(thing, spot.beside(out), spot.yaw + (out > 0 ? -90.f : 90.f), scale);
}

// --- What the client looks for

static std::string place(Vec3 at, float yaw) {
  std::ostringstream text;
  text << " position=\"" << at.x << ' ' << at.y << ' ' << at.z << "\" rotation=\"0 " << yaw << " 0\"";
  return text.str();
}

// Straight ways from one to the next cut off bends. Half of that is made good by standing a little outside.
std::string Track::wayPoints() const {
  constexpr float kApart = 560, kHigh = 8;
  const int count = int(line.length() / kApart);
  const float apart = line.length() / float(count);
  std::ostringstream text;
  for (int i = 0; i < count; ++i) {
    const Line::Spot spot = line.spot(apart * float(i));
    const Vec3 at = spot.beside(-spot.bend * apart * apart / 16, kHigh);
    text << "<Object name=\"" << i << '"' << place(at, spot.yaw) << "><WayPoint next=\"Waypoints/"
         << (i + 1) % count << "\"/></Object>\n";
  }
  return text.str();
}

// In two rows, each car in the lane that it keeps first.
std::string Track::startPlaces() const {
  constexpr int kPlaces = 10, kLanes = 6;
  constexpr float kLane = 50, kFirstLane = 150, kRow = 90, kHigh = 3;
  std::ostringstream text;
  for (int i = 0; i < kPlaces; ++i) {
    const float behind = kRow * float(1 + i % 2 + i / kLanes * 2);
    const Line::Spot spot = line.spot(-behind);
    text << "<Object name=\"Pos_" << i << '"'
         << place(spot.beside(kFirstLane - kLane * float(i % kLanes), kHigh), spot.yaw) << "/>\n";
  }
  return text.str();
}

void Track::write(AssetPack& pack) {
  pack.add(finished(std::move(road_)), "road");
  pack.add(finished(std::move(floor_)), "floor");
  pack.add(finished(std::move(walls_)), "walls");
  std::string things;
  for (auto& [place, shapes] : things_) {
    const std::string name = "things" + std::to_string(things.size());
    pack.add(modelOf(shapes.finish()), name);
    things += "<Model file=\"" + name + "\" node=\"mesh\" material=\"look\" name=\"things\"/>\n";
  }
  Sculptor ground;
  ground.paint(look_.ground).lathe({{0, 0}, {9000, 0}}, 40);
  pack.add(modelOf(ground.finish()), "ground");
  pack.setTemplate(R"(<material shader="Diffuse"/>)", "look");
  pack.setTemplate("<Object name=\"" + pack.id() + R"(">
    <Model file="ground" node="mesh" material="look" name="land"/>
    <Model file="road" node="mesh" material="look" name="road"/>
    <Object name="floor" layer="11" tag="floor"><MeshCollider mesh="floor#mesh" friction="0"/></Object>
    <Object name="ground" layer="11" tag="floor"><BoxCollider center="0 -50 0" size="20000 100 20000" friction="0"/></Object>
    <Object name="borders"><MeshCollider mesh="walls#mesh" friction="0"/></Object>
    )" + things + more_ +
                   "<Object name=\"Waypoints\">\n" + wayPoints() +
                   "</Object>\n<Object name=\"StartPostions\">\n" + startPlaces() + "</Object></Object>");
}

}  // namespace content
