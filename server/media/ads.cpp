// Videos that pay five gems to whoever sees them to their end, so many a day.
#include "server/media/ads.h"

#include "client/media/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/owed.h"
#include "server/texts/media.h"

namespace server {

namespace {

// Keeps one open offer for a player and turns it into gems. offer() opens it while the day's count
// is below the limit, and hear() pays for it when the client reports the video as watched, then
// closes it. So each payment needs an offer before it, and several offers in a row still pay once.
struct Offered {
  bool isOpen = false;  // a video that has not been paid for
  int day = 0, paid = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Offered, isOpen, day, paid)
const Kept<Offered> offered("video");

Reply offer(const World& world, Player& player) {
  constexpr int kMostADay = 20;
  Offered& own = offered(player);
  // The exchange stores today and hands back the day kept until now, so the first offer of a new
  // day starts the count at 0. With 19 paid one more video opens; with 20 the popup comes instead.
  if (const int today = world.network.clock.today(); std::exchange(own.day, today) != today) own.paid = 0;
  own.isOpen = own.paid < kMostADay;
  return std::move(own.isOpen ? Reply(Cmd::GOOGLE_ADMOD).b(adKinds::Video)
                              : Reply(Cmd::SERVER_POPUP).t(words::noMoreVideosToday));
}

void hear(World& world, Player& player, Request& in) {
  constexpr int kWatched = 2;
  constexpr Price kReward{Money::Gems, 5};
  Offered& own = offered(player);
  // Other steps leave the offer open, and a report without an open offer pays nothing.
  if (in.b("step") != kWatched || !own.isOpen) return;
  own.isOpen = false;
  ++own.paid;
  win(world, player, kReward);
}

const Feature ads([](World& world) {
  world.on(Cmd::GOOGLE_ADMOD, {adKinds::Ids}, [](Player& player, Request&) {
    player.send(Reply(Cmd::GOOGLE_ADMOD).b(adKinds::Ids).u("world3d"sv).u("rewarded"sv).u("below"sv));
  });
  world.on(Cmd::GOOGLE_ADMOD, {adKinds::Video}, hear);
  world.push("video", "(one that pays gems)",
             [&world](Player& player, engine::Arguments&) { return offer(world, player); });
  world.push("banner", "", [](Player&, engine::Arguments&) {
    return std::move(Reply(Cmd::GOOGLE_ADMOD).b(adKinds::Banner));
  });
  world.push("videoend", "TEXT", [](Player&, engine::Arguments& in) {
    return std::move(Reply(Cmd::GOOGLE_ADMOD).b(adKinds::Close).u(in.rest()));
  });
});

}  // namespace

void offerVideo(World& world, Player& player) { player.send(offer(world, player)); }

}  // namespace server
