// The arena where pets race: a straight track of six lanes, seats along it, a board, and a gate to the park.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/races/scenery.h"
#include "engine/resources/Pictures.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kLane = 20, kFirstLane = -50, kEnd = 480;

void track(Grounds& arena) {
  const Color sand{0.93f, 0.72f, 0.5f, 1}, dark{0.88f, 0.66f, 0.45f, 1};
  arena.disc({0, 0}, 1400, {0.58f, 0.82f, 0.48f, 1}, 0, Cover::Lawn);
  arena.path({{-kEnd - 20, 0}, {kEnd + 20, 0}}, 142, kWhite, 0.1f);
  for (int lane = 0; lane < 6; ++lane) {
    const float z = kFirstLane + kLane * float(lane);
    arena.path({{-kEnd, z}, {kEnd, z}}, kLane - 1.4f, lane % 2 ? sand : dark, 0.2f, Cover::Sand);
  }
  // Where people stand and look on, and the way there.
  arena.path({{-220, 170}, {-220, 112}}, 40, kCream, 0.1f);
  arena.path({{-kEnd - 20, 112}, {kEnd + 20, 112}}, 66, kCream, 0.12f);
  arena.path({{-kEnd - 20, 112}, {kEnd + 20, 112}}, 58, {0.95f, 0.86f, 0.72f, 1}, 0.14f, Cover::Gravel);
  for (int i = -11; i <= 11; ++i)
    arena.path({{40 * float(i), 83}, {40 * float(i), 141}}, 1.6f, kCream, 0.16f);
  for (const float x : {420.f, -420.f})  // start and finish
    for (int row = 0; row < 2; ++row)
      for (int i = 0; i < 24; ++i)
        arena.path(
            {{x + 5 * float(row), -57.5f + 5 * float(i)}, {x + 5 * float(row) + 5, -57.5f + 5 * float(i)}}, 5,
            (i + row) % 2 ? kWhite : Color(0.2f, 0.2f, 0.26f, 1), 0.3f);
}

void fences(Grounds& arena) {
  for (const float z : {-74.f, 74.f}) {
    for (float x = -kEnd; x <= kEnd; x += 40)
      arena.shape.paint(kWhite).limb({{x, 0, z, 1.2f}, {x, 11, z, 1.2f}}, 1, 7);
    arena.shape.paint(kCoral).limb({{-kEnd, 9, z, 1}, {kEnd, 9, z, 1}}, 1, 7);
    arena.blockBox({-kEnd - 4, z - 5}, {kEnd + 4, z + 5});
  }
  arena.blockBox({-kEnd - 10, -74}, {-kEnd, 74});
  arena.blockBox({kEnd, -74}, {kEnd + 10, 74});
}

// They are full of people. Benches stand before the track.
void stands(Grounds& arena) {
  const Color colors[] = {kSky, kSun, kCoral, kMint};
  for (int block = 0; block < 4; ++block) {
    const float x = -330 + 220 * float(block);
    const std::string name = "stand" + std::to_string(block), flag = "flag" + std::to_string(block);
    arena.addModel(name, scenery::stand(9, colors[block]));
    arena.put(name, {x, -112}, 0);
    arena.light({x, -140}, 150, {1, 0.78f, 0.5f, 1});  // on those who watch
    arena.blockBox({x - 96, -220}, {x + 96, -98});
    arena.addModel(flag, scenery::flag(colors[3 - block]));
    for (const float side : {-104.f, 104.f}) arena.put(flag, {x + side, -96}, 0, 0, 0.6f);
  }
  for (const float x : {-260.f, -140.f, 180.f, 300.f}) {
    arena.seatForTwo({x, 104}, 180);
    arena.blockBox({x - 13, 98}, {x + 13, 110});
  }
}

void board(Grounds& arena) {
  auto& it = arena.shape;
  for (const float x : {-44.f, 44.f}) it.paint(kDarkWood).limb({{x, 0, -90, 2.4f}, {x, 60, -90, 2.4f}}, 1, 8);
  it.paint({0.2f, 0.2f, 0.32f, 1}).box({0, 48, -90}, {50, 12, 2.4f}, 2);
  arena.add(
      R"(<WorldText name="boardText" position="0 48 -86.8" rotation="0 180 0" text="🐾 1 2 3 4 5 6" size="13" align="center"/>)");
  arena.light({60, 130}, 100, {1, 0.74f, 0.4f, 1});
  // Where bets are taken: low, since the camera looks at the race from above it.
  it.at({60, 0, 118}).paint(kWood).box({0, 7, 0}, {16, 7, 5}, 1.5f);
  it.paint(kCoral).box({0, 14.5f, 0}, {17, 0.8f, 6}, 0.8f).at();
  arena.add(
      R"(<Object name="petRace" layer="Thing" position="60 0 118"><BoxCollider center="0 7 0" size="32 14 10"/></Object>)");
  arena.blockBox({42, 110}, {78, 126});
}

Bytes makeArena(const std::string& name) {
  Grounds arena(maps::kPetArena, {1120, 480});
  arena.hasDays = true;
  arena.addModel("bench", things::bench(kWood));
  arena.addTall("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62));
  arena.addTall("lamp", things::lamp());
  arena.addModel("gate", things::gate(kMint));
  track(arena);
  fences(arena);
  stands(arena);
  board(arena);
  for (int i = 0; i < 13; ++i) {
    const float x = -540 + 90 * float(i);
    arena.put("tree", {x, -225 - 14 * std::sin(float(i) * 2)}, 9, x, 1.1f);
    arena.light({x, 0}, 150, {0.9f, 0.86f, 0.8f, 1});  // over the track
  }
  const Color warm{1, 0.74f, 0.4f, 1};
  // Lamps stand on the far side: the camera looks at the race from above the lawn.
  for (const float x : {-560.f, -320.f, -92.f, 92.f, 320.f, 560.f}) {
    arena.put("lamp", {x, -84}, 4, 0, 0.8f);
    arena.light({x, 92}, 120, warm);
  }
  arena.light({0, 104}, 110, warm);  // where one arrives
  arena.put("gate", {-220, 176}, 0, 180);
  arena.portal("mapsv13", {-220, 176}, 180, {0, 34}, "🌳");
  arena.addModel("roses", things::flowers(kCoral));
  arena.addModel("daisies", things::flowers(kWhite));
  for (int i = -18; i <= 18; ++i)
    if (std::abs(float(i) * 24 + 220) > 30)
      arena.put(i % 2 ? "roses" : "daisies", {24 * float(i), 152}, 0, float(i * 40));
  arena.add(R"(<Object name="posJoin" position="0 0 104"/>)");
  return arena.write(name);
}

// The second one is for those who come from the map of all places.
const Adds arena([](Workshop& shop) {
  for (const char* name : {"503", "603"})
    shop.addFile(AssetKind::Scene, name, [name = std::string(name)] { return makeArena(name); });
  engine::PictureRow bet;  // in the menu of who takes them
  bet.width = bet.height = 96;
  bet.look = {{"shape", "circle"}, {"color", "gold"}, {"emoji", "🐾"}};
  shop.addPicture(AssetKind::HouseIcon, 5960, bet);
});

}  // namespace
}  // namespace content
