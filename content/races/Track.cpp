/*
 * Gathers what stands around a race road, and packs it together with the road as one template.
 * Things collect in a sculptor for each cell and shadow setting, while putBeside also notes the
 * circle that it fills. Both scatter and addLamps ask isFree, which reads these circles and the
 * forks, so forks and fixed things have to come before them. Bridges come early too, as they
 * change the height of the ground. Call write last and once, since it moves the finished meshes
 * out.
 */
#include "content/races/Track.h"

#include <algorithm>
#include <cmath>

#include "content/models.h"
#include "content/xml.h"

using namespace engine;

namespace content {

// --- What stands still

void Track::put(const Mesh& thing, Vec3 at, float yaw, float scale, bool throwsShadow) {
  // Rounded down and not towards 0, so that -100 and 100 fall into different cells. The shadow is
  // part of the key because write gives each group a single setting for it.
  things_[{int(std::floor(at.x / kCell)), int(std::floor(at.z / kCell)), throwsShadow}]
      .paint(Color(1))
      .at(at, {0, yaw, 0}, Vec3(scale))
      .add(thing);
}

void Track::putBeside(const Mesh& thing, float way, float out, float scale, bool throwsShadow) {
  const Line::Spot spot = line.spot(way);
  const Vec3 at = spot.beside(out);
  // Half the diagonal of the footprint, without the height: 60 by 80 at scale 1 takes a radius of
  // 50.
  taken_.emplace_back(at.x, at.z, glm::length(thing.bounds.size() * Vec3(1, 0, 1)) / 2 * scale);
  put(thing, {at.x, high(flat(at)), at.z}, spot.yaw + (out > 0 ? -90.f : 90.f), scale, throwsShadow);
}

bool Track::isFree(Vec2 at, float radius) const {
  // The radius counts against roads only. For the circles in taken_, just the point itself is
  // tested.
  const auto isBeside = [&](const Line& road) { return road.distance(at) > kHalf + radius; };
  return isBeside(line) && std::ranges::all_of(forks_, isBeside, &Fork::line) &&
         std::ranges::none_of(taken_, [&](Vec3 each) { return glm::distance(at, Vec2(each)) < each.z; });
}

float Track::high(Vec2 at) const {
  constexpr float kStep = 60;
  float highest = 0;
  for (float way = 0; way < line.length(); way += kStep) {
    const Line::Spot road = line.spot(way);
    const Vec3 there = Vec3(at.x, road.at.y, at.y) - road.at;
    // Only pieces of the main line that are raised, not on a bridge and about level with the place
    // have a slope here.
    if (road.at.y < 1 || isOnBridge(way) || std::abs(glm::dot(there, road.ahead())) > kStep) continue;
    const float out = glm::length(there) - kHalf;
    // Beside a road 100 high, a place 330 from its middle is 110 beyond the edge and so 50 high.
    // On the road itself the outer min keeps the ground from rising above it.
    highest = std::max(highest, std::min(road.at.y, road.at.y - out / kFlat));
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
  // Makes the two sides of the same stretch choose different things.
  const float side = out.x < 0 ? -1 : 1;
  for (float way = from; way < to; way += every) {
    // Moves each on by up to 0.6 of the spacing. The numbers added to way draw a separate chance
    // for each choice, so that place, kind and size do not go together.
    const Vec3 at =
        line.spot(way + every * 0.6f * chance(way)).beside(glm::mix(out.x, out.y, chance(way + 7)));
    // With a nearest out of 400 this asks for 370 from every road. The 30 less lets a thing pass
    // beside its own road, and one too close to a fork or another stretch is left out.
    if (!isFree(flat(at), std::abs(out.x) - kHalf - 30)) continue;
    const auto which = size_t(chance(way + side) * float(things.size()));
    put(*things[which], {at.x, high(flat(at)), at.z}, way, scale * (0.8f + 0.4f * chance(way + 3)));
  }
}

void Track::addLamps(const Mesh& lamp, float every, Color color) {
  constexpr float kOut = kHalf + 24, kReach = 440;
  const auto add = [&](const Line& of) {
    for (const float side : {-kOut, kOut})
      for (float way = side < 0 ? 0 : every / 2; way < of.length(); way += every) {
        const Line::Spot spot = of.spot(way);
        const Vec3 at = spot.beside(side);
        if (!isFree(flat(at), 10)) continue;
        put(lamp, at, spot.yaw + (side > 0 ? -90.f : 90.f));
        light(spot.beside(side * 0.75f), kReach, color);
      }
  };
  add(line);
  for (const Fork& fork : forks_) add(fork.line);
}

void Track::sky(float light, float gold, const std::string& color) {
  add(xml(R"(<SkyBox sang="0 {}" vang="0 {}" lightMap="0 {}" colors="{}, {}" tColors="0, 2"/>)", light, gold,
          look_.isNight, color, color));
}

// --- The ground and the sky

void Track::lay(const std::vector<Vec2>& edges, const std::vector<Color>& colors) {
  const auto place = [&](const Line::Spot& spot, size_t i) {
    // The first point is the origin at every spot, so the first band closes over the inside; the
    // origin has to lie within the line. Taking off the road's height makes edges count from 0,
    // whatever the hills do.
    return i == 0 ? Vec3(0) : spot.beside(edges[i - 1].x, edges[i - 1].y - spot.at.y);
  };
  sweep(land_, line, {0, line.length()}, edges.size() + 1, place,
        [&](const Cell& cell) { return colors[cell.part]; });
}

// --- The archive

// Signs and lanterns may hang above cars and cameras.
void Track::checkTheRoadIsFree(const Mesh& things) const {
  // Nothing may have a corner between 3 and 130 above the road, within 212 of its middle. The 8 at
  // the edge spare what touches the border.
  constexpr float kFree = 130, kNear = 8;
  const auto isBelow = [](const Line& road, Vec3 at) {
    const Line::Spot spot = road.spot(road.nearest(flat(at)));
    return at.y > spot.at.y + kSurface && at.y < spot.at.y + kFree &&
           glm::distance(flat(spot.at), flat(at)) < kHalf - kNear;
  };
  for (const Vec3& at : things.positions)
    if (isBelow(line, at) || std::ranges::any_of(forks_, [&](auto& fork) { return isBelow(fork.line, at); }))
      throw std::logic_error("something stands on the road at " + std::to_string(at.x) + ", " +
                             std::to_string(at.z));
}

void Track::write(AssetPack& pack) {
  makeRoads();
  Sculptor land;
  // Without any bands laid, the land is a flat disc of radius 9000.
  if (land_.positions.empty())
    land.paint(look_.ground).lathe({{0, 0}, {9000, 0}}, 40);
  else
    land.add(*finished(std::move(land_)));
  pack.add(modelOf(land.finish()), "land");
  constexpr float kPicture = 150;           // wide: one sees how fast it goes by
  for (const Vec3& each : road_.positions)  // with the height: borders stand upright
    road_.uvs.push_back(Vec2(each.x + each.y, each.y - each.z) / kPicture);
  pack.add(modelOf(finished(std::move(road_))), "road");
  pack.add(modelOf(finished(std::move(floor_))), "floor");
  pack.add(modelOf(finished(std::move(walls_))), "walls");
  std::string things;
  // The same name goes to the mesh and to the model that loads it, so both have to change
  // together.
  for (int count = 0; auto& [group, shapes] : things_) {
    const std::string name = "things" + std::to_string(count++);
    const MeshPtr mesh = shapes.finish();
    checkTheRoadIsFree(*mesh);
    pack.add(modelOf(mesh), name);
    things += xml(R"(<Model file="{}" node="mesh" material="look" name="things" shadows="{}"/>)", name,
                  group.throwsShadows ? "true" : "false");
  }
  for (const auto& [file, mesh] : files_) pack.add(modelOf(mesh), file);
  if (look_.isNight) pack.add(lights_.picture(), "lights");
  const auto look = [this](const std::string& more) {
    return look_.isNight ? lights_.look(more + R"(color="#ffffffff")")
                         : xml(R"(<material shader="Diffuse" {}/>)", more);
  };
  pack.setTemplate(look(""), "look");
  // The space at the end is needed: at night the colour is joined on right behind it.
  pack.setTemplate(look(R"(texture="Data/ground/asphalt" )"), "roadLook");
  // Filled in the order of the arguments below. The ground's box is 100 thick with its middle at
  // -50, so its top lies at 0.
  pack.setTemplate(xml(R"(<Object name="{}">
    <Model file="land" node="mesh" material="look" name="land" shadows="false"/>
    <Model file="road" node="mesh" material="roadLook" name="road" layer="Solid" shadows="false"/>
    <Object name="floor" layer="Ground" tag="floor"><MeshCollider mesh="floor#mesh" friction="0"/></Object>
    <Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -50 0" size="20000 100 20000" friction="0"/></Object>
    <Object name="borders" layer="Border"><MeshCollider mesh="walls#mesh" friction="1"/></Object>
    {}{}<Object name="Waypoints">
{}</Object>
<Object name="StartPostions">
{}</Object></Object>)",
                       pack.id(), things, more_, wayPoints(), startPlaces()));
}

}  // namespace content
