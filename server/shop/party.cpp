#include "server/shop/party.h"

#include <algorithm>

#include "client/base/maps.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/Things.h"
#include "server/World.h"

namespace server {

// What was paid for stands until its hour is over, also when the server is started anew.
struct Standing {
  int room = 0, board = 0, model = 0;
  float x = 0, y = 0, z = 0;
  int64_t until = 0;  // seconds, by the time that the town is open
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Standing, room, board, model, x, y, z, until)
static const Kept<std::vector<Standing>> party("party");

static constexpr int kFirework = 15'127;

// On a board, whoever's they are.
static size_t countThings(const World& world, const Place& place, bool areFireworks) {
  return world.things->count(place, [=](const DynamicRecord& each) {
    return Things::isPut(each.ID) && (each.IDmodel == kFirework) == areFireworks;
  });
}

void putFor(World& world, const Place& place, int model, engine::Vec3 position, int seconds) {
  const int32_t id = world.things->nextId();
  world.things->put(place, {{.ID = id, .IDmodel = int16_t(model), .position = position}});
  world.network.after(int64_t(seconds) * 1000, [&world, place, id] { world.things->remove(place, id); });
}

static constexpr size_t kMostInPlace = 80;

size_t roomForThings(const World& world, const Player& player) {
  constexpr size_t kMostOfOne = 40;
  const int64_t now = world.time.open();
  const auto own =
      size_t(std::ranges::count_if(party(player), [=](const Standing& each) { return each.until > now; }));
  const size_t all = countThings(world, player.place, false);
  return std::min(kMostOfOne - std::min(kMostOfOne, own), kMostInPlace - std::min(kMostInPlace, all));
}

bool isRoomForFireworks(const World& world, const Player& player, int count) {
  constexpr size_t kMostAtOnce = 12;
  return countThings(world, player.place, true) + size_t(count) <= kMostAtOnce;
}

// In rows behind the player, as the camera of the place sees him: nothing hides those who celebrate.
static engine::Vec3 placeBehind(const Player& player, size_t number) {
  constexpr int kInARow = 7;
  constexpr float kFirst = 50, kNext = 34, kBeside = 46;
  const engine::Vec3 view = maps::of(player.place.room).view;
  const engine::Vec3 away = -glm::normalize(engine::Vec3(view.x, 0, view.z)), right{away.z, 0, -away.x};
  const int row = int(number) / kInARow, place = int(number) % kInARow;
  const int beside = (place + 1) / 2 * (place % 2 == 0 ? 1 : -1);  // the middle comes first
  return player.position + away * (kFirst + kNext * float(row)) + right * (kBeside * float(beside));
}

void setUp(World& world, Player& player, const std::vector<int>& models) {
  constexpr int kHour = 60 * 60;
  const int64_t now = world.time.open();
  std::vector<Standing>& all = party(player);
  std::erase_if(all, [=](const Standing& each) { return each.until <= now; });
  for (size_t i = 0; i < models.size(); ++i) {
    const engine::Vec3 at = placeBehind(player, i);
    putFor(world, player.place, models[i], at, kHour);
    all.push_back({player.place.room, player.place.board, models[i], at.x, at.y, at.z, now + kHour});
  }
}

void lightFirework(World& world, const Player& player) {
  constexpr int kSeconds = 20;  // whoever lights it reads a message first
  putFor(world, player.place, kFirework, player.position, kSeconds);
}

static void goOn(World& world) {
  const int64_t now = world.time.open();
  for (const auto& [id, player] : world.players())
    for (const Standing& each : party(player)) {
      const Place place{each.room, each.board};
      if (each.until > now && countThings(world, place, false) < kMostInPlace)
        putFor(world, place, each.model, {each.x, each.y, each.z}, int(each.until - now));
    }
}

static const Feature parties([](World& world) {
  world.network.after(0, [&world] { goOn(world); });  // once all places have their own things
});

}  // namespace server
