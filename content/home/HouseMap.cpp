/*
 * Turns the drawn plan of a house map into a model, a walk grid and a template. The plan's cells
 * are first read as walls and letter groups, which tell where things stand. Each mesh then goes
 * through seen, which keeps it as a node of one shared model and returns the text that shows it;
 * that text is collected under the object last chosen with in. Lamps and night air have to be set
 * before the things they light, and write comes last, as it puts all that was collected into the
 * pack.
 */
#include "content/home/HouseMap.h"

#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "content/models.h"
#include "content/places/Lamplight.h"
#include "content/tapBoxes.h"
#include "content/xml.h"

using namespace engine;

namespace content {

static constexpr float kCell = AreaPlan::kCell;
static constexpr const char* kSeats = "seats";  // the client looks for them by the tag of what holds them

// --- What the plan says

namespace {
struct Side {
  int column, row;  // towards the neighbour
  float yaw;        // of who stands with the back to it
};
constexpr Side kSides[]{{0, -1, 0}, {1, 0, 90}, {0, 1, 180}, {-1, 0, 270}};
}  // namespace

// Outside the plan the room is 0, so a room's cell at the edge is divided from it. Two '.' cells
// of different rooms are a doorway and stay open.
static bool isDivided(const AreaPlan& plan, int column, int row, const Side& side) {
  const int other = plan.room(column + side.column, row + side.row);
  const bool isPassage = plan.at(column, row) == '.' && plan.at(column + side.column, row + side.row) == '.';
  return other != plan.room(column, row) && !isPassage;
}

// Joins neighbouring cells of one room along a side into one wall. A wall between two rooms comes
// out twice, once for each room, with opposite yaw.
std::vector<HouseMap::Wall> HouseMap::walls() const {
  std::vector<Wall> found;
  for (const Side& side : kSides) {
    const bool isAcross = side.column == 0;  // it runs along a row
    const int lines = isAcross ? plan.rows() : plan.columns(),
              length = isAcross ? plan.columns() : plan.rows();
    for (int line = 0; line < lines; ++line)
      for (int from = 0, to = 0; from < length; from = std::max(to, from + 1)) {
        const auto column = [&](int along) { return isAcross ? along : line; };
        const auto row = [&](int along) { return isAcross ? line : along; };
        const int room = plan.room(column(from), row(from));
        for (to = from; to < length && plan.room(column(to), row(to)) == room &&
                        isDivided(plan, column(to), row(to), side);)
          ++to;
        if (to == from) continue;
        // The middle in cells: a run over cells 0 to 3 has from 0 and to 4, which gives 1.5.
        const float middle = float(from + to - 1) / 2;
        const Vec2 cell = isAcross ? Vec2(middle, float(line)) : Vec2(float(line), middle);
        const Vec3 edge(-float(side.column) * kCell / 2, 0, float(side.row) * kCell / 2);
        found.push_back({room,
                         {AreaPlan::middle(cell.x, cell.y) + edge, side.yaw},
                         float(to - from) * kCell,
                         plan.room(column(from) + side.column, row(from) + side.row) == 0});
      }
  }
  return found;
}

// A group is found at its back left cell, whose left and back neighbours have another letter.
// Width is read along that row and depth along that column, so a group must be a full rectangle.
// `letters` must not hold a space: outside the plan all cells are spaces, and the counting would
// not end.
std::vector<HouseMap::Group> HouseMap::groups(std::string_view letters) const {
  std::vector<Group> found;
  for (int row = 0; row < plan.rows(); ++row)
    for (int column = 0; column < plan.columns(); ++column) {
      const char letter = plan.at(column, row);
      if (letters.find(letter) == letters.npos || plan.at(column - 1, row) == letter ||
          plan.at(column, row - 1) == letter)
        continue;
      int wide = 1, deep = 1;
      while (plan.at(column + wide, row) == letter) ++wide;
      while (plan.at(column, row + deep) == letter) ++deep;
      Group group{letter, {}, Vec2(float(wide), float(deep)) * kCell};
      group.place.at =
          AreaPlan::middle(float(column) + float(wide - 1) / 2, float(row) + float(deep - 1) / 2);
      // A single column at the right edge turns to face into the room, also when it starts in the
      // back row. Its size is then told along the wall: 1 by 2 cells, 16 by 32, becomes 32 by 16.
      if (column + wide == plan.columns() && wide == 1) {
        group.place.yaw = 90;
        group.place.at.x -= kCell / 2;
        std::swap(group.size.x, group.size.y);
      } else if (row == 0) {
        group.place.at.z -= group.size.y / 2;
      }
      found.push_back(group);
    }
  return found;
}

// --- What stands there

std::string HouseMap::words(const Place& place) {
  return xml(R"( position="{}" rotation="0 {} 0")", place.at, place.yaw);
}

// This also leaves the map's own top level as the target, so call in again before adding to a
// group.
void HouseMap::addNightAir() {
  in().add(R"(<Object name="night"><Air color="#e2def0"/></Object>)");
  hasNightAir_ = true;
}

// What takes light has it from a picture of them, the rest in its own colours.
void HouseMap::addLamplight() {
  const Vec2 half = Vec2(float(plan.columns()), float(plan.rows())) * kCell / 2.f, middle{-half.x, half.y};
  Lamplight lights(128, 8);
  for (const Vec3& lamp : lamps_) lights.add(Vec2(lamp.x, lamp.z) - middle, 84, {1, 0.72f, 0.38f, 1});
  pack_.add(lights.picture(), "lights");
  pack_.setTemplate(lights.look(R"(color="#ffffffff")", 1, maps::kHomeAt + middle), "lamplit");
}

void HouseMap::lightByLamps(Mesh& mesh, const Place& place) const {
  constexpr float kFar = 105;
  constexpr Vec3 kWarm{2.2f, 1.3f, 0.2f};
  const Quat turn = fromEuler({0, place.yaw, 0});
  for (size_t i = 0; i < mesh.positions.size(); ++i) {
    Vec3 light(1);
    for (const Vec3& lamp : lamps_) {
      // Both the position and the normal are turned into the map's space, where the lamps are
      // given.
      const Vec3 way = lamp - place.at - turn * mesh.positions[i];
      if (glm::dot(turn * mesh.normals[i], way) < 0) continue;  // it looks away, as roofs do
      const float near = std::max(1 - glm::length(way) / kFar, 0.f);
      // Fades with the square: at half of kFar near is 0.5, so a quarter of kWarm is added. Out of
      // reach the light stays 1 and the colour is kept.
      light += kWarm * near * near;
    }
    mesh.colors[i] *= Color(glm::min(light, Vec3(2.5f, 1.9f, 1.2f)), 1);
  }
}

void HouseMap::add(const std::string& name, MeshPtr mesh, const Place& place, const Look& look) {
  if (!mesh->positions.empty()) add(seen(name, std::move(mesh), place, look, words(place)));
}

// Changes the mesh in place, so each call needs one of its own. `place` must be its true place on
// the map even if `where` says nothing of it, as the lamplight is reckoned from there.
std::string HouseMap::seen(const std::string& name, MeshPtr mesh, const Place& place, const Look& look,
                           const std::string& where) {
  Model::Node node;
  node.name = "part" + std::to_string(model_.nodes.size());
  node.materials.assign(mesh->parts.size(), -1);
  mesh->findBounds();
  // These get their light from the lamplit material; darkening their colours as well would count
  // the night twice.
  const bool isLamplit = isNight && look.isOutdoors && hasNightAir_ && look.shader == "Diffuse";
  if (isNight && look.isOutdoors && !isLamplit) {
    darken(*mesh);
    lightByLamps(*mesh, place);
  }
  if (look.texture.empty() && look.shader == Look().shader) lightUp(*mesh);
  node.mesh = std::move(mesh);
  const std::string texture = look.texture.empty() ? "" : xml(R"( texture="{}")", look.texture);
  const std::string part = node.name;
  model_.nodes.push_back(std::move(node));
  return xml(
      R"(<MeshRenderer name="{}" mesh="parts#{}"{} shadows="{}"{}{}</MeshRenderer>)", name, part, where,
      look.shadows ? "true" : "false",
      isLamplit ? R"( material="lamplit">)" : xml(R"(><material shader="{}"{}/>)", look.shader, texture),
      look.hides      ? "<AutoHideWall/>"
      : look.givesWay ? "<AutoTransparent/>"
                      : "");
}

void HouseMap::addWay(const Group& way, const std::string& name, float arrival, MeshPtr thing,
                      const Look& look, const std::string& more) {
  // Taken before the mesh is moved away below. The boxes lie on the tagged object, while the mesh
  // itself is kept out of tapping.
  const std::string boxes = tapBoxes(*thing);
  in().add(xml(
      R"(<Object name="{}" tag="shop" layer="Thing"{}>{}{}{}<Object name="posJoin" position="0 0 {}"/></Object>)",
      name, words(way.place), boxes, seen("way", std::move(thing), way.place, look, kNotTapped), more,
      arrival));
}

void HouseMap::write() {
  if (!lamps_.empty() && isNight) addLamplight();
  pack_.add(model_, "parts");
  pack_.addGrid(std::stoi(pack_.id()), plan.walkGrid(blocked_));
  const float wide = float(plan.columns()) * kCell, deep = float(plan.rows()) * kCell;
  // Things without a group or part name get no object around them and lie directly in the one
  // above.
  const auto within = [](const std::string& name, const std::string& things) {
    if (name.empty()) return things;
    return xml("<Object name=\"{}\"{}>\n{}</Object>\n", name, name == kSeats ? R"( tag="chairForward")" : "",
               things);
  };
  std::string all;
  for (auto& [group, parts] : groups_) {
    std::string inGroup;
    for (auto& [part, things] : parts) inGroup += within(part, things);
    all += within(group, inGroup);
  }
  const char* const sky =
      isNight
          ? R"(<Object name="sky"><SkyBox sang="0 0.12" vang="0 0" lightMap="0 1" moon="0.235 0.032"/></Object>)"
          : "";
  // The ground box is 10 high with its middle at -5, so its top is at height 0. Its x is negative
  // because columns run towards -x.
  pack_.setTemplate(xml(R"(<Object name="{}">
<Object name="ground" layer="Ground" tag="floor"><BoxCollider center="{} -5 {}" size="{} 10 {}"/></Object>
{}{}</Object>
)",
                        pack_.id(), -wide / 2, deep / 2, wide, deep, sky, all));
}

}  // namespace content
