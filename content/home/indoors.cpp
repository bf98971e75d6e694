// Rooms: what stands along their walls is built after the plan, and hides when it would be in the way.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/home/HouseMap.h"
#include "content/home/joinery.h"
#include "content/home/patterns.h"
#include "content/places/emblems.h"
#include "content/tapBoxes.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;
using namespace content::joinery;

namespace content {
namespace {

// The wall height is also the size of one repeat of the wallpaper, so changing it scales the
// pattern too.
constexpr float kHigh = 54, kCell = AreaPlan::kCell;

// Numbers of patterns, as pattern() takes them.
struct Look {
  int wall, floor;
};
// As one moves in, by house, area and room.
Look lookOf(int house, int area, int room) {
  // Areas and rooms count from 1, hence the subtraction below; the garden, area 0, must not come
  // here. House 1, area 2, room 1 gives wall 401 and floor 413.
  constexpr Look kCottage[3][2]{{{402, 411}, {403, 412}}, {{404, 414}, {404, 414}}, {{405, 415}, {405, 415}}};
  constexpr Look kVilla[3][2]{{{403, 414}, {402, 412}}, {{401, 413}, {404, 411}}, {{401, 411}, {401, 411}}};
  return (house ? kVilla : kCottage)[area - 1][room - 1];
}

// --- Floors and walls

// Darker towards walls, as daylight leaves them.
MeshPtr floorOf(const AreaPlan& plan, int room) {
  // One repeat of the floor's picture covers four cells, which is eight of the half cells used
  // below.
  constexpr float kTile = 4 * kCell;
  auto mesh = std::make_shared<Mesh>();
  const auto isRoom = [&](int column, int row) { return plan.room(column, row) == room; };
  // Adds one vertex, shaded by how many of the four half cells around it belong to any room. Half
  // cells keep the shadow narrow: it fades out within half a cell of the wall.
  const auto corner = [&](int x, int z) {  // in half cells
    int open = 0;
    // Adding 2 before halving and taking 1 off afterwards rounds down for -1 as well: it gives
    // cell -1, where plain division would give 0. So plan.room() is also asked about cells just
    // outside the plan.
    for (int dx : {-1, 0})
      for (int dz : {-1, 0}) open += plan.room((x + dx + 2) / 2 - 1, (z + dz + 2) / 2 - 1) != 0;
    mesh->positions.emplace_back(-float(x) * kCell / 2, 0, float(z) * kCell / 2);
    mesh->normals.push_back(kUp);
    mesh->uvs.push_back(Vec2(-float(x), -float(z)) * (kCell / 2 / kTile));
    // Four open neighbours give full light, 1. Along a straight wall two are left, for 0.91, and
    // in a corner one, for 0.865.
    const float light = 0.82f + 0.045f * float(open);
    mesh->colors.emplace_back(light, light, light, 1);
  };
  for (int row = 0; row < 2 * plan.rows(); ++row)
    for (int column = 0; column < 2 * plan.columns(); ++column) {
      if (!isRoom(column / 2, row / 2)) continue;
      const auto first = uint32_t(mesh->positions.size());
      // Each half cell gets four vertices of its own, in the order that the indices below rely on.
      for (auto [x, z] : {std::pair(0, 0), {1, 0}, {0, 1}, {1, 1}}) corner(column + x, row + z);
      mesh->indices.insert(mesh->indices.end(),
                           {first, first + 1, first + 2, first + 1, first + 3, first + 2});
    }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  return mesh;
}

// A wall as a grid of four by three points. The extra columns, 7 from each end, and the row at
// height 6 confine the darkening to the edges. The wall has to be wider than 14, or the columns
// would cross.
MeshPtr surfaceOf(float wide) {
  auto mesh = std::make_shared<Mesh>();
  const float xs[]{0, 7, wide - 7, wide}, ys[]{0, 6, kHigh};
  for (float y : ys)
    for (float x : xs) {
      mesh->positions.emplace_back(x - wide / 2, y, 0);
      mesh->normals.emplace_back(kForward);
      // Both directions are divided by the height, so the pattern keeps its proportions: a wall
      // 108 wide shows it twice.
      mesh->uvs.emplace_back(-x / kHigh, y / kHigh);
      // The two factors multiply, so the bottom corners are darkest, at about 0.84.
      const float light = (x > 0 && x < wide ? 1 : 0.9f) * (y > 0 ? 1 : 0.93f);
      mesh->colors.emplace_back(light, light, light * 1.01f, 1);
    }
  for (uint32_t row = 0; row < 2; ++row)
    for (uint32_t column = 0; column < 3; ++column) {
      const uint32_t a = row * 4 + column;
      mesh->indices.insert(mesh->indices.end(), {a, a + 1, a + 4, a + 1, a + 5, a + 4});
    }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  return mesh;
}

// Builds each wall's surface, its skirting and its edges. The surface and trim hide, while the rim
// of an outer wall stays. All pieces of a wall share one name, in different groups.
void addWalls(HouseMap& map) {
  int count = 0;
  for (const HouseMap::Wall& wall : map.walls()) {
    const std::string name = "wall" + std::to_string(count++), room = std::to_string(wall.room);
    // The texture's name has to match the picture that makeRooms() adds for this room.
    map.in("tuongObj", room)
        .add(name, surfaceOf(wall.wide), wall.place, {.texture = "wall" + room, .hides = true});
    const float half = wall.wide / 2;
    Sculptor it;
    it.paint(kTrim).box({0, 1.5f, 0.3f}, {half, 1.5f, 0.5f}, 0.3f, 1);
    if (wall.isOuter) {
      // The corner that one sees belongs to the wall at the back.
      const float corner = wall.place.yaw == 0 ? 2 : 0;
      for (float side : {-1.f, 1.f})  // behind the wall's own plane, or both flicker there
        it.box({side * (half - 0.2f), kHigh / 2, -2.1f}, {0.2f, kHigh / 2, 2}, 0.1f, 1);
      it.box({-corner, kHigh + 0.6f, -1.6f}, {half + corner, 0.9f, 2.4f}, 0.4f, 1);
      Sculptor rim;  // stays when the wall hides
      rim.paint(kTrim).box({0, 0.6f, -2}, {half + 4, 1.4f, 2}, 0.6f, 2);
      map.in("rim").add(name, rim.finish(), wall.place);
    } else if (wall.place.yaw < 180) {  // once for both rooms
      it.box({0, kHigh + 0.6f, 0}, {half, 0.9f, 0.9f}, 0.4f, 1);
      for (float side : {-1.f, 1.f}) it.box({side * half, kHigh / 2, 0}, {0.9f, kHigh / 2, 0.9f}, 0.3f, 1);
    }
    map.in("trim").add(name, it.finish(), wall.place, {.hides = true});
  }
}

// --- Doors
void addWays(HouseMap& map, int house) {
  for (const HouseMap::Group& way : map.groups("abcd")) {
    // The letter is the area that the way leads to: 'a' is 0, the garden, and 'd' is 3. It picks
    // the sign and colour, and becomes part of the way's name.
    const int to = way.letter - 'a';
    const Emblem signs[]{Emblem::Tree, Emblem::Sofa, Emblem::Moon, house ? Emblem::Bear : Emblem::Bath};
    const Color colors[]{kMint, kCoral, kLilac, kSky};
    Sculptor it;
    // Only the way to the garden has glass, so only that door depends on day or night.
    if (to == 0)
      glassDoor(it, bright(colors[to]), map.isNight ? kDarkGlass : kGlass);
    else
      door(it, bright(colors[to]));
    it.paint(Color(1))
        .at({0, kDoorHigh + 7.4f, 0.4f}, Vec3(0), Vec3(5.8f))
        .add(*roundSign(signs[to], bright(colors[to])));
    map.in("trim").addWay(way, "MapHouse" + std::to_string(to), 28, it.finish(), {.hides = true});
  }
}

// --- Built in

MeshPtr windowSeat(float wide, Color color) {
  const float half = wide / 2 - 1.4f;
  Sculptor it;
  it.paint(kTrim).box({0, 3.3f, 6.6f}, {half, 3.3f, 6.4f}, 0.5f, 2);
  // One drawer for each whole cell. With none the loop is skipped, so nothing is divided by zero.
  const int drawers = int(wide / kCell);
  for (int i = 0; i < drawers; ++i) {
    // The middle of each of the equal shares: with three drawers, x is -2/3, 0 and 2/3 of the half
    // width.
    const float x = -half + (float(i) + 0.5f) * 2 * half / float(drawers);
    it.paint({1.13f, 1.1f, 1.05f, 1}).box({x, 3.2f, 13}, {half / float(drawers) - 0.8f, 2.2f, 0.3f}, 0.2f, 1);
    it.paint(kSun).ball({x, 3.4f, 13.6f}, Vec3(0.5f), 6);
    it.paint(color).box({x, 7.6f, 7}, {half / float(drawers) - 0.15f, 1.3f, 6}, 1.1f, 3);
  }
  it.paint(kSun).at({-half + 4.4f, 11.6f, 3}, {-14, 8, 12}).box(Vec3(0), {3.4f, 3.4f, 1.2f}, 1.1f, 3);
  it.paint(kMint).at({half - 4.4f, 11.4f, 3.2f}, {-16, -10, -8}).box(Vec3(0), {3.2f, 3.2f, 1.2f}, 1.1f, 3);
  return it.finish();
}

void kitchen(Sculptor& it, float wide, bool isNight) {
  const float half = wide / 2 - 0.6f;
  it.paint(kMint).box({0, 7, 6.2f}, {half, 6.2f, 5.8f}, 0.4f, 1);
  it.paint(kLightWood).box({0, 13.9f, 6.6f}, {half + 0.4f, 0.8f, 6.6f}, 0.4f, 2);
  for (float side : {-1.f, 1.f}) {
    it.paint(kMint * Color(1.1f, 1.1f, 1.1f, 1))
        .box({side * half / 2, 7.2f, 12.1f}, {half / 2 - 0.7f, 5, 0.3f}, 0.2f, 1);
    it.paint(kSun).ball({side * 1.8f, 9, 12.8f}, Vec3(0.55f), 6);
  }
  it.paint(kStone);
  // The hob's profile is centred on z 6.4 and then the frame is reset, as the tap after it is
  // measured from the wall.
  it.at({0, 0, 6.4f}).lathe({{5, 15.2f}, {5.2f, 14.9f}, {4.2f, 14.85f}, {0, 14.8f}}, 20).at();
  it.paint({0.7f, 0.72f, 0.78f, 1})
      .limb({{0, 14.6f, 1.6f, 0.6f}, {0, 19, 1.6f, 0.55f}, {0, 20, 3.6f, 0.5f}, {0, 18.4f, 5.2f, 0.45f}}, 1,
            8);
  it.paint(kCoral)
      .at({half - 3.4f, 0, 4})
      .lathe({{1.4f, 19}, {1.7f, 18.4f}, {1.9f, 15}, {1.6f, 14.7f}, {0, 14.7f}}, 12)
      .at();
  it.paint(kLeaf).ball({half - 3.4f, 20.6f, 4}, {2.2f, 2, 2.2f}, 10);
  window(it, {wide / 2 - 7, 8.5f}, 33, kCoral, isNight);
}

void washbasin(Sculptor& it, float wide) {
  const float half = wide / 2 - 2;
  it.paint(kSky).box({0, 6, 6}, {half, 5.4f, 5.4f}, 0.6f, 2);
  for (float side : {-1.f, 1.f}) {
    it.paint(kWhite).box({side * half / 2, 6, 11.4f}, {half / 2 - 0.6f, 4.4f, 0.3f}, 0.2f, 1);
    it.paint(kSun).ball({side * 1.6f, 7.4f, 12}, Vec3(0.5f), 6);
  }
  it.paint(kWhite).box({0, 12.6f, 6.2f}, {half + 0.8f, 1.3f, 6.4f}, 1, 3);
  it.paint({0.8f, 0.9f, 0.95f, 1}).ball({0, 13.7f, 6.8f}, {half * 0.6f, 0.4f, 4}, 20);
  it.paint(kStone).limb({{0, 13.6f, 1.6f, 0.6f}, {0, 17, 1.8f, 0.55f}, {0, 17, 4.4f, 0.5f}}, 1, 8);
  it.paint(kLightWood).ball({0, 31, 0.5f}, {9.4f, 9.4f, 0.9f}, 28);
  // The glass is smaller than its frame but reaches z 1.7, against 1.4, so the frame shows only as
  // a ring.
  it.paint({0.86f, 0.95f, 1, 1}).ball({0, 31, 0.9f}, {8.3f, 8.3f, 0.8f}, 28);
  it.paint(kWhite).at({-2.4f, 33, 1.5f}, {0, 0, -35}).ball(Vec3(0), {0.7f, 4, 0.3f}, 10).at();
  it.paint(kSun).limb({{half - 1, 13.8f, 4, 1}, {half - 1, 17, 4, 0.9f}}, 1, 8);
}

// Two sit on it, side by side. One walks to a place in front of them, which has to be free.
void addSeat(HouseMap& map, const HouseMap::Place& bench, const Mesh& seen) {
  // The object stands 13 in front of the bench, where one walks to. The sitting points at z -5
  // therefore lie 8 from the bench's origin, and the tap boxes are moved back by the same 13 to
  // stay on the bench itself.
  constexpr Vec3 kBefore{0, 0, 13};
  map.in("seats").add(xml(
      R"(<Object name="seat" tag="chairForward" layer="Thing"{}>{}<Object name="posS0" position="-8 8 -5"/><Object name="posS1" position="8 8 -5"/></Object>)",
      HouseMap::words({bench.at + kBefore, bench.yaw}), tapBoxes(seen, -kBefore)));
}

void addBuiltIn(HouseMap& map, int house) {
  int count = 0;
  for (const HouseMap::Group& each : map.groups("WKB")) {
    Sculptor it;
    if (each.letter == 'W') {
      const Color color = house ? kLilac : kCoral;
      const MeshPtr seat = windowSeat(each.size.x, color);
      // Done with the bare seat, before the window joins the mesh, so that tapping the window does
      // not count as tapping the seat.
      addSeat(map, each.place, *seat);
      window(it.add(*seat), {each.size.x / 2 - 8, 11.5f}, 29, color, map.isNight);
    }
    if (each.letter == 'K') kitchen(it, each.size.x, map.isNight);
    if (each.letter == 'B') washbasin(it, each.size.x);
    map.in("trim").add("builtIn" + std::to_string(count++), it.finish(), each.place, {.hides = true});
  }
}

// Flat, so that whatever is put there stands on it. Its edge is that of a flower.
void addRug(HouseMap& map, int area, Vec3 at) {
  constexpr int kPetals = 18;
  constexpr float kRadius = 31;
  // Picks by area, which has to be 1 to 3 here.
  const Color colors[]{kMint, kLilac, kSky}, soft = glm::mix(colors[area - 1], kWhite, 0.4f);
  Sculptor it;
  for (int i = 0; i < kPetals; ++i) {
    // Petals are about 10.8 apart along the edge and 12 across, so they overlap and leave no
    // notches down to the floor.
    const float a = kTurn * float(i) / kPetals;
    it.at({std::sin(a) * kRadius, 0, std::cos(a) * kRadius});
    it.paint(soft).lathe({{0, 0.1f}, {6, 0.1f}}, 16, 1);
  }
  // Each layer is 0.04 higher than the last, from 0.1 to 0.22; at equal heights they would
  // flicker. This disc keeps the petals' colour, which joins them into one flower.
  it.at().lathe({{0, 0.14f}, {kRadius, 0.14f}}, 48, 1);
  it.paint(kCream).lathe({{0, 0.18f}, {kRadius - 2, 0.18f}}, 48, 1);
  it.paint(soft).lathe({{kRadius - 8, 0.22f}, {kRadius - 6.4f, 0.22f}}, 48, 1);
  map.in("trim").add("rug", it.finish(), {at}, {.shader = "Diffuse"});
}

}  // namespace

// Fills an indoor area, 1 to 3. Pictures are added under "wall" and "floor" with the room's
// number, the names that the floors here and addWalls() refer to.
void makeRooms(HouseMap& map, int house, int area) {
  for (int room = 1; room <= map.plan.rooms(); ++room) {
    const std::string number = std::to_string(room);
    const Look look = lookOf(house, area, room);
    map.addPicture("wall" + number, pattern(look.wall));
    map.addPicture("floor" + number, pattern(look.floor));
    map.in("sanObj").add(number, floorOf(map.plan, room), {},
                         {.shader = "Diffuse", .texture = "floor" + number});
  }
  addWalls(map);
  addWays(map, house);
  addBuiltIn(map, house);
  plantAround(map);
  // From here one sees all of the room: not from the door at its left end, through which one comes.
  const Vec3 middle = AreaPlan::middle(float(map.plan.columns()) / 3, float(map.plan.rows()) - 4);
  addRug(map, area, middle);
  // The same point goes in twice: once directly, and once inside an object named like a way,
  // MapHouse0 for area 1 and MapHouse1 for the others. Both have to stay where the rug is.
  const std::string point = xml(R"(<Object name="posJoin"{}/>)", HouseMap::words({middle, 0}));
  map.in().add(point);
  map.add(xml(R"(<Object name="MapHouse{}">{}</Object>)", area == 1 ? 0 : 1, point));
}

}  // namespace content
