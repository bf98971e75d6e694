// Videos that pay five gems to whoever sees them to their end.
#include "server/media/ads.h"

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/money.h"

namespace server {

namespace {

enum : int8_t { kIds = 22, kVideo, kBanner, kMessage };

struct Offered {
  bool isOpen = false;  // a video that has not been paid for
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Offered, isOpen)
const Kept<Offered> offered("video");

Reply offer(Player& player) {
  offered(player).isOpen = true;
  return std::move(Reply(Cmd::GOOGLE_ADMOD).b(kVideo));
}

void hear(World& world, Player& player, Request& in) {
  constexpr int kWatched = 2;
  constexpr Price kReward{Money::Gems, 5};
  bool& isOpen = offered(player).isOpen;
  if (in.b("step") == kWatched && isOpen) isOpen = !earn(world, player, kReward);
}

const Feature ads([](World& world) {
  world.on(Cmd::GOOGLE_ADMOD, {kIds}, [](Player& player, Request&) {
    player.send(Reply(Cmd::GOOGLE_ADMOD).b(kIds).u("world3d"sv).u("rewarded"sv).u("below"sv));
  });
  world.on(Cmd::GOOGLE_ADMOD, {kVideo}, hear);
  world.push("video", "(one that pays gems)",
             [](Player& player, engine::Arguments&) { return offer(player); });
  world.push("banner", "",
             [](Player&, engine::Arguments&) { return std::move(Reply(Cmd::GOOGLE_ADMOD).b(kBanner)); });
  world.push("videoend", "TEXT", [](Player&, engine::Arguments& in) {
    return std::move(Reply(Cmd::GOOGLE_ADMOD).b(kMessage).u(in.rest()));
  });
});

}  // namespace

void offerVideo(Player& player) { player.send(offer(player)); }

}  // namespace server
