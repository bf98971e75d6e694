// Behind the list of rooms to dance in: a small open-air floor in town, and one at the beach. One sees them
// from the same side as the stage on which characters are dressed, with the own character in the middle.
#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/details.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kYaw = 155;  // of the view

// From places in the world to those on the map, which the client moves and turns.
struct Lobby {
  const char* name;
  Vec2 at;
  float yaw;
  bool isBeach;
  // Right and away are as the viewer has them; the result is the world's x and z. With kYaw 155,
  // one step away is about (0.42, -0.91).
  static Vec2 inWorld(float right, float away) {
    const float a = glm::radians(kYaw);
    return right * Vec2(std::cos(a), -std::sin(a)) + away * Vec2(std::sin(a), std::cos(a));
  }
  // Undoes what the client does to the map: first takes off where it is put, then its turn. The
  // middle of the dance floor, (0, 0), becomes (-90, 80) on map 18, which isn't turned, and about
  // (-92, 21) on map 18B.
  Vec2 place(float right, float away) const {
    const float turned = glm::radians(yaw);
    const Vec2 way = inWorld(right, away) - at;
    return {way.x * std::cos(turned) - way.y * std::sin(turned),
            way.x * std::sin(turned) + way.y * std::cos(turned)};
  }
};

void floor(Grounds& ground, const Lobby& lobby) {
  const Color colors[] = {kCoral, kSun, kSky, kLilac, kMint};
  const Vec2 middle = lobby.place(0, 0);
  ground.disc(middle, 62, kDark, 0.8f);  // players stand 1 above the ground
  for (int ring = 3; ring > 0; --ring)
    for (int i = 0; i < ring * 6; ++i) {
      // Ring n has 6n discs at 17n from the middle, so neighbours in a ring stand about 17.8
      // apart. Being 15.2 wide, they don't touch, and the outermost end at 58.6, within the dark
      // disc of 62.
      const float a = float(i) / float(ring * 6) * kTurn;
      ground.disc(middle + Vec2(std::sin(a), std::cos(a)) * (float(ring) * 17), 7.6f,
                  colors[(i * 2 + ring) % 5], 0.9f);
    }
  ground.disc(middle, 8, kWhite, 0.9f);
}

void speakers(Grounds& ground, const Lobby& lobby) {
  const MeshPtr speaker = details::loudspeaker({1, 0.84f, 0.5f, 1});
  for (const float right : {-25.f, 26.f}) {
    const Vec2 at = lobby.place(right, 44);
    // The client turns the map by its yaw, so that is taken off here; 180 more makes the
    // loudspeakers face the viewer.
    ground.shape.at({at.x, 0, at.y}, {0, kYaw + 180 - lobby.yaw, 0}).paint(Color(1)).add(*speaker);
  }
  // Without this, the lamps that lights() adds next would be placed from the second loudspeaker.
  ground.shape.at();
}

void lights(Grounds& ground, const Lobby& lobby) {
  const Color colors[] = {kSun, kCoral, kSky, kMint, kLilac};
  std::vector<Vec4> wire;
  for (int i = 0; i < 30; ++i) {
    const float way = float(i) / 29;
    const Vec2 at = lobby.place(-70 + 140 * way, 58);
    // 9.42 is three half turns, so the wire sags in three bows from 60 down to 50 and is back at
    // 60 at 0, 1/3, 2/3 and 1, where the four posts stand.
    const float high = 60 - 10 * std::abs(std::sin(way * 9.42f));
    wire.emplace_back(at.x, high, at.y, 0.35f);
    ground.shape.paint(kDark).ball({at.x, high - 0.8f, at.y}, {0.8f, 1, 0.8f}, 8);
    ground.shape.paint(shining(colors[i % 5])).ball({at.x, high - 3, at.y}, {1.5f, 2, 1.5f}, 12);
  }
  ground.shape.paint(kDark).limb(wire, 1, 5);
  for (int i = 0; i < 4; ++i) {  // where it is highest
    const Vec2 at = lobby.place(-70 + 140 * float(i) / 3, 58);
    ground.shape.paint(kWhite).rod({at.x, 0, at.y}, {at.x, 61, at.y}, 0.8f, 8);
  }
  for (const float right : {-70.f, 0.f, 70.f})  // their light doesn't turn with the map
    for (const float away : {0.f, 70.f})
      ground.light(Lobby::inWorld(right, away) - maps::of(maps::kDanceLobby).at, 120, {1, 0.76f, 0.45f, 1});
}

Bytes makeLobby(const Lobby& lobby) {
  Grounds ground(maps::kDanceLobby, {320, 320});
  ground.hasDays = true;
  ground.disc({0, 0}, 1400, lobby.isBeach ? Color{1, 0.9f, 0.72f, 1} : Color{0.5f, 0.72f, 0.5f, 1}, 0,
              lobby.isBeach ? Cover::Sand : Cover::Lawn);
  floor(ground, lobby);
  speakers(ground, lobby);
  lights(ground, lobby);
  ground.addModel("tree", things::tree({0.42f, 0.66f, 0.5f, 1}, 62));
  ground.addModel("blossom", things::tree({1, 0.66f, 0.8f, 1}, 54));
  ground.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, kCoral));
  const char* const trees[] = {"tree", "blossom", "tree"};
  for (int i = 0; i < 9; ++i)
    ground.put(lobby.isBeach ? "bush" : trees[i % 3],
               lobby.place(-110 + float(i) * 26, (lobby.isBeach ? 76 : 96) + 18 * std::sin(float(i) * 2)), 0,
               float(i * 50));
  if (lobby.isBeach) {
    // The middle is 620 away and the radius 500, so the shore runs 120 away, behind the bushes,
    // which stand 94 away at most.
    const Vec2 sea = lobby.place(0, 620);
    ground.disc(sea, 500, kWater, 0.3f);
  } else {
    // A hedge has its front on one side of its direction. From right to left that side is towards
    // the viewer; the other way round one would see its back.
    details::hedge(ground.shape, lobby.place(170, 140), lobby.place(-170, 140), 17);
    for (int i = -3; i < 4; ++i) {
      const Vec2 hill = lobby.place(float(i) * 230, 900);
      ground.shape.paint(i % 2 ? Color(0.5f, 0.76f, 0.5f, 1) : Color(0.56f, 0.8f, 0.52f, 1))
          .ball({hill.x, 0, hill.y}, {200, 66 + 16 * std::sin(float(i) * 2.2f), 200}, 12);
    }
  }
  return ground.write(lobby.name);
}

const Adds lobbies([](Workshop& shop) {
  // Static, because the functions given to the shop keep references to these entries after this
  // one has returned.
  static constexpr Lobby kLobbies[] = {{"18", {90, -80}, 0, false}, {"18B", {50, -80}, 45, true}};
  for (const Lobby& lobby : kLobbies)
    shop.addBuiltIn("Data/Android/ImgMap" + std::string(lobby.name) + ".bytes",
                    [&lobby] { return makeLobby(lobby); });
});

}  // namespace
}  // namespace content
