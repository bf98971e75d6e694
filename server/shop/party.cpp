#include "server/shop/party.h"

#include <cmath>

#include "server/Things.h"
#include "server/World.h"

namespace server {

void putFor(World& world, const Place& place, int model, engine::Vec3 position, int seconds) {
  constexpr int32_t kFirst = 50'000, kMost = 10'000;  // above the numbers of what stands on the maps
  static int32_t last = 0;
  const int32_t id = kFirst + last++ % kMost;
  DynamicRecord record;
  record.ID = id;
  record.type = DynamicRecord::Type_MapItem;
  record.IDmodel = int16_t(model);
  record.sizeModel = 10;  // as it was made
  record.position = position;
  world.things->put(place, {record});
  world.network.after(seconds * 1000, [&world, place, id] { world.things->remove(place, id); });
}

void setUp(World& world, const Player& player, const std::vector<int>& models) {
  constexpr int kHour = 60 * 60, kInARing = 8;
  constexpr float kRing = 46, kNext = 28;
  for (size_t i = 0; i < models.size(); ++i) {
    const float radius = kRing + kNext * float(i / kInARing);
    const float angle = glm::two_pi<float>() * float(i % kInARing) / kInARing + float(i / kInARing) * 0.4f;
    const engine::Vec3 beside(std::sin(angle) * radius, 0, std::cos(angle) * radius);
    putFor(world, player.place, models[i], player.position + beside, kHour);
  }
}

void lightFirework(World& world, const Player& player) {
  constexpr int kFirework = 15'127, kSeconds = 6;
  putFor(world, player.place, kFirework, player.position, kSeconds);
}

}  // namespace server
