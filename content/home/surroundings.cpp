// What one sees beyond the walls and the fence: meadows, trees and the hills far away. Near a house all is
// low, since the viewer looks over it from any side.
#include <cmath>
#include <map>

#include "content/home/Furniture.h"
#include "content/home/HouseMap.h"
#include "content/models.h"
#include "content/places/streetThings.h"
#include "content/places/things.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kMeadow{0.6f, 0.83f, 0.47f, 1};

// Gives 0 up to 1 and depends on nothing but the two numbers, so a garden comes out the same every
// time it is built.
float chance(int x, int y) {
  const float value = std::sin(float(x) * 12.9898f + float(y) * 78.233f) * 43758.5453f;
  return value - std::floor(value);
}

// All sizes follow from `high`. The trunk stops at 0.6 of it, close to the centre of the lower
// bough at 0.68, so that the crown hides its end.
void smallTree(Sculptor& it, Color leaves, float high, int leavesOfEach = 0) {
  it.paint(kWood).limb({{0, 0, 0, 1.8f}, {0, high * 0.6f, 0, 1.2f}}, 1, 6);
  const std::vector<things::Bough> boughs{{{0, high * 0.68f, 0}, high * 0.32f, 9},
                                          {{high * 0.15f, high * 0.84f, high * 0.06f}, high * 0.21f, 8}};
  it.paint(Color(1)).add(*things::crown(boughs, leaves, high * 0.05f, leavesOfEach));
}

void shrub(Sculptor& it, Color blossom) {
  it.paint({0.47f, 0.74f, 0.42f, 1})
      .ball({0, 3.4f, 0}, {7.4f, 5.4f, 6.4f}, 8)
      .ball({5, 2.6f, 2}, {5, 4, 5}, 6);
  for (int i = 0; i < 6; ++i) {
    const float a = float(i) * 2.4f, up = 0.45f + 0.09f * float(i);
    // A direction of length 1, rising from 0.45 to 0.9 radians. Scaled by slightly more than the
    // ball's half sizes, it puts the blossoms on the surface instead of inside.
    const Vec3 out{std::cos(a) * std::cos(up), std::sin(up), std::sin(a) * std::cos(up)};
    street::blossom(it, Vec3(0, 3.4f, 0) + out * Vec3(7.5f, 5.5f, 6.5f), out, 1.6f, blossom);
  }
}

void blooms(Sculptor& it, Color petals) {
  for (int i = 0; i < 6; ++i) {
    // The square root spreads the flowers evenly over the area, from 0 to about 4.9, and the
    // height falls with r * r to form a dome.
    const float a = float(i) * 2.4f, r = 2.2f * std::sqrt(float(i));
    street::blossom(it, {std::cos(a) * r, 2.8f - 0.06f * r * r, std::sin(a) * r},
                    {std::cos(a) * r, 3, std::sin(a) * r}, 1.8f, petals);
  }
  it.paint(kLeaf).lathe({{0, 2.4f}, {4.4f, 1.7f}, {6, 0}}, 9);
}

// What stands in one part of the garden gives way together.
struct Patches {
  float wide;
  std::map<std::pair<int, int>, Sculptor> all{};
  // Returns the Sculptor of the square that holds `place`, creating it at first use. Rounding down
  // matters for negative coordinates: with a width of 75, -10 belongs to patch -1 and not to patch
  // 0. The reference stays valid while other patches are added, as std::map does not move its
  // elements.
  Sculptor& at(Vec2 place) {
    const Vec2 patch = glm::floor(place / wide);
    return all[{int(patch.x), int(patch.y)}];
  }
};

// On the viewer's side all is low: a bed along the wall, a path, a fence and the lane behind it.
void frontGarden(Sculptor& ground, Patches& patches, float wide, float deep) {
  const Color sand{0.96f, 0.88f, 0.72f, 1}, stone{0.93f, 0.87f, 0.78f, 1},
      petals[]{kCoral, kWhite, kSun, kLilac};
  constexpr float kReach = 150;
  // The map covers x from 0 to -wide and z from 0 to deep; a strip runs kReach past both ends, and
  // its bounds are distances in front of the map.
  const auto strip = [&](float from, float to, Color color, float high) {
    ground.at().paint(color).surface(1, 1, [=](float u, float v) {
      return Vec3(glm::mix(kReach, -wide - kReach, u), high, glm::mix(deep + to, deep + from, v));
    });
  };
  strip(74, 118, sand, 0.3f);
  strip(70, 74, {0.86f, 0.75f, 0.58f, 1}, 0.4f);
  for (int i = 0; float(i) * 13 < wide + 2 * kReach; ++i) {
    const float x = kReach - float(i) * 13, turn = chance(i, 11);
    ground.at({x, 0, deep + 31 + 5 * std::sin(float(i) * 0.7f)}, {0, turn * 90, 0});
    ground.paint(stone).box({0, 0.3f, 0}, {5, 0.5f, 4.4f}, 0.4f, 1);
    // Fence and flower bed both use the patch at z deep, although they stand 60 and 11 before it,
    // so that one stretch of them gives way as a whole.
    Sculptor& it = patches.at({x, deep});
    it.at({x, 0, deep + 60}).paint(kWhite).box({0, 4.4f, 0}, {1.4f, 4.4f, 0.6f}, 0.4f, 1);
    // Each rail is 13 long and reaches from this post to the next, so it must change with the step
    // of the loop.
    it.box({-6.5f, 5.6f, 0}, {6.5f, 0.8f, 0.3f}, 0.2f, 1).box({-6.5f, 2.6f, 0}, {6.5f, 0.8f, 0.3f}, 0.2f, 1);
    if (x > 4 || x < -wide - 4) continue;
    it.at({x, 0, deep + 11}, {0, turn * 360, 0}, Vec3(0.8f));
    // Shrubs come only where i % 4 is 2, so i % 4 would give them all one colour; i / 4 moves on
    // to the next petal each time.
    if (i % 4 == 2)
      shrub(it, petals[i / 4 % 4]);
    else
      blooms(it, petals[i % 4]);
  }
  for (int i = 0; float(i) * 34 < wide + 2 * kReach; ++i) {
    const float x = kReach - float(i) * 34;
    Sculptor& it = patches.at({x, deep});
    it.at({x, 0, deep + 50 + 6 * chance(i, 2)}, {0, chance(i, 3) * 360, 0}, Vec3(0.8f));
    i % 3 ? blooms(it, petals[(i + 1) % 4]) : shrub(it, petals[i % 4]);
  }
}

// The neighbours live behind the trees. Whoever looks back from a wall may stand in their houses.
void addNeighbours(HouseMap& map, float wide) {
  Sculptor it;
  it.paint(Color(1)).at({}, {}, Vec3(1.3f)).add(*things::cottage());
  const MeshPtr house = it.finish();
  for (const HouseMap::Place& place :
       {HouseMap::Place{{60, 0, -150}, 12}, {{-wide * 0.45f, 0, -190}, -8}, {{-wide - 120, 0, -120}, -24}})
    map.in("around").add("<Object name=\"neighbour\"><AutoHideHouse/>" +
                         map.seen("house", std::make_shared<Mesh>(*house), place,
                                  {.shader = "Diffuse", .shadows = true, .isOutdoors = true},
                                  HouseMap::words(place)) +
                         "</Object>");
}

}  // namespace

// Multiplies the colours in place, so a second call darkens the mesh again.
void darken(Mesh& mesh) {
  for (Color& each : mesh.colors) each *= kNight;
}

// Equal corners mean that the map is a room: then no rectangle is kept free for a house, and the
// front garden and the neighbours are added.
void plantAround(HouseMap& map, Vec2 houseFrom, Vec2 houseTo) {
  constexpr float kStep = 25, kFar = 190;
  const float wide = float(map.plan.columns()) * AreaPlan::kCell,
              deep = float(map.plan.rows()) * AreaPlan::kCell;
  const Color leaves[]{{0.45f, 0.74f, 0.42f, 1}, {0.55f, 0.79f, 0.39f, 1}, {1, 0.75f, 0.82f, 1}};
  const Color petals[]{kCoral, kWhite, kSun, kLilac};
  const bool isRoom = houseFrom == houseTo;
  // A tree is an object of its own and gives way alone, unlike shrubs and blooms, which share the
  // mesh of their patch.
  const auto tree = [&](const HouseMap::Place& place, Vec3 size, Color color) {
    Sculptor it;
    smallTree(it.at({}, {}, size), color, 33, 24);
    map.in("around").add("tree", it.finish(), place,
                         {.shader = "Diffuse", .givesWay = true, .shadows = true, .isOutdoors = true});
  };
  const Vec2 lane{deep + 60, deep + 130};  // with its fence; a garden has none
  Patches patches{isRoom ? 125.f : 75.f};
  for (int i = isRoom ? -11 : -3; float(i) * kStep < wide + kFar; ++i)
    for (int k = -7; float(k) * kStep < (isRoom ? lane.y + 180 : lane.x); ++k) {
      const float what = chance(i, k), which = chance(k + 9, i);
      // Each cell of the grid gets one spot, moved by up to 0.7 of a step. Column 4 with `which`
      // at 0.5 lies at x -(4 + 0.35) * 25 = -108.75.
      const Vec2 at{-(float(i) + 0.7f * which) * kStep, (float(k) + 0.7f * chance(i + 5, k)) * kStep};
      const bool isBeside = isRoom && at.x > 22 && at.y < deep;  // there the viewer looks over it
      // From where he usually stands, and behind the lane, over the walls.
      const bool isSeen = at.y < -20 || at.x < -wide - 20 || isBeside || at.y > lane.y;
      const bool isBuilt = at.x > houseFrom.x && at.x < houseTo.x && at.y > houseFrom.y && at.y < houseTo.y;
      const bool isOnLane = at.y > lane.x && at.y < lane.y;
      if (!isSeen || isBuilt || isOnLane) continue;
      const Vec3 size(0.85f + 0.3f * which);
      Sculptor& it = patches.at(at);
      it.at({at.x, 0, at.y}, {0, which * 360, 0}, size);
      // About a fifth of the spots get trees, 22 percent shrubs, a fifth blooms, and the rest stay
      // bare. Where a tree would block the view beside a room, the test falls through and a shrub
      // grows instead.
      if (what < 0.2f && !(isBeside && at.y > -20))
        tree({{at.x, 0, at.y}, which * 360}, size, leaves[int(which * 40) % 3]);
      else if (what < 0.42f)
        shrub(it, petals[int(which * 40) % 4]);
      else if (what < 0.62f)
        blooms(it, petals[int(which * 50) % 4]);
    }
  // Must come before the loop over the patches, since frontGarden adds its plants and fence to
  // them.
  if (isRoom) {  // from there one looks out on all sides
    Sculptor ground;
    frontGarden(ground, patches, wide, deep);
    map.in("around").add("ground", ground.finish(), {},
                         {.shader = "Diffuse", .shadows = true, .isOutdoors = true});
    addNeighbours(map, wide);
  }
  // The shapes already carry map coordinates, so every patch is placed at the origin.
  for (auto& [place, plants] : patches.all)
    map.in("around").add("plants", plants.finish(), {},
                         {.shader = "Diffuse", .givesWay = true, .shadows = true, .isOutdoors = true});
}

static void makeOutside(AssetPack& pack, bool isVilla, bool isNight) {
  constexpr Color kAir{0.87f, 0.99f, 0.765f, 1};  // as it leaves the lawn in the yard
  Sculptor it;
  const Vec3 middle(-180, -0.5f, 130);
  // A disc of radius 2200 just below the floor's height: u goes round and v outwards.
  it.paint(kMeadow).surface(40, 1, [&](float u, float v) {
    const float a = u * kTurn, r = v * 2200;
    return middle + Vec3(std::cos(a) * r, 0, std::sin(a) * r);
  });
  // Their tops reach 0.2 to 0.4 above the meadow but stay below 0. Five different heights keep
  // overlapping patches from lying in one plane.
  for (int i = 0; i < 30; ++i) {  // lighter patches
    const float a = float(i) * 2.4f, r = 170 + 20 * float(i), size = 40 + 60 * chance(i, 1);
    it.paint(i % 2 ? Color(0.64f, 0.86f, 0.49f, 1) : Color(0.57f, 0.81f, 0.46f, 1));
    it.ball(middle + Vec3(std::sin(a) * r, -0.2f, std::cos(a) * r),
            {size, 0.4f + 0.05f * float(i % 5), size * 0.7f}, 16);
  }
  // Centres sunk by 40 leave only caps, which rise to between 53 and 111.
  for (int i = 0; i < 22; ++i) {  // hills
    const float a = float(i) / 22 * kTurn, size = 260 + 160 * chance(i, 3);
    it.paint(i % 2 ? Color(0.5f, 0.77f, 0.5f, 1) : Color(0.56f, 0.81f, 0.56f, 1));
    it.ball(middle + Vec3(std::sin(a) * 1800, -40, std::cos(a) * 1800), {size * 1.5f, size * 0.36f, size},
            14);
  }
  // Height grows with distance, from at least 37 at 520 to at least 59 at the outer edge, so the
  // far trees show above the near ones. They get no single leaves, unlike those of plantAround.
  for (int i = 0; i < 130; ++i) {  // a wood, whose nearest trees one sees above the house
    const float a = float(i) * 2.4f, r = 520 + 5 * float(i);
    it.at(middle + Vec3(std::sin(a) * r, 0, std::cos(a) * r));
    smallTree(
        it,
        isVilla && i % 4 == 0 ? Color(1, 0.75f, 0.82f, 1) : Color(0.42f, 0.7f + 0.1f * chance(i, 5), 0.4f, 1),
        20 + 0.034f * r + 10 * chance(i, 7));
  }
  const MeshPtr mesh = it.finish();
  // By night another shader draws the mesh, so its vertex colours are prepared here before it is
  // packed.
  if (isNight) {  // the same from a lit room and from the yard
    lightUp(*mesh);
    darken(*mesh);
    for (Color& each : mesh->colors) each *= kAir;
  }
  pack.add(modelOf(mesh, "mesh", {.name = "meadow", .shader = isNight ? "Mirel/DefaultNoLight" : "Diffuse"}));
}

// The ids match the outside maps that the house plans send, by day and with kAtNight added.
static const Adds outsides([](Workshop& shop) {
  for (int house = 0; house < int(housePlans().size()); ++house)
    for (int isNight : {0, 1})
      shop.addPack(AssetKind::HouseModel, housePlans()[size_t(house)].outside + isNight * kAtNight,
                   [=](AssetPack& pack) { makeOutside(pack, house == 1, isNight); });
});

}  // namespace content
