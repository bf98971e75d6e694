// What players give each other of their own things.
#include <algorithm>

#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/texts/inventory.h"

namespace server {

// As they are numbered there: clothes, items, rocks.
static constexpr Good kKinds[]{Good::Part, Good::Item, Good::Rock};

// Neither what is rented nor what is worn.
static bool isOffered(const Player& player, const Goods::Owned& owned) {
  const bool isWorn = owned.kind == Good::Part && std::ranges::count(player.parts, owned.id) > 0;
  return owned.until == Goods::kForEver && !isWorn;
}

static Reply offerReply(World& world, Player& player) {
  std::vector<Goods::Owned> all;
  for (const auto& each : goodsOf(world, player).all)
    if (isOffered(player, each)) all.push_back(each);
  Reply reply(Cmd::CUSTOM_SHOP_GIFT);
  reply.i(0).s(int(all.size()));
  for (const auto& each : all) {
    reply.b(int(std::ranges::find(kKinds, each.kind) - kKinds)).s(each.id);
    reply.t(each.kind == Good::Part ? words::giveThisAway : words::howManyToGive);
    if (each.kind != Good::Part) reply.i(int32_t(each.count));
  }
  return reply;
}

static void give(World& world, Player& player, Request& in) {
  Player* const receiver = world.find(in.i("to"));
  const int kind = in.b("kind"), id = in.s("thing");
  const int32_t count = in.left() >= 4 ? in.i("count") : 1;
  const bool isKind = kind >= 0 && kind < int(std::size(kKinds));
  const Goods::Owned* const owned = isKind ? goodsOf(world, player).find(kKinds[kind], id) : nullptr;
  const bool canBeGiven = owned && isOffered(player, *owned) && receiver && receiver != &player;
  if (!canBeGiven || !goodsOf(world, player).take(kKinds[kind], id, count))
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::cannotBeGiven));
  goodsOf(world, *receiver).give(kKinds[kind], id, count);
  world.changed();
  player.send(Reply(Cmd::SERVER_POPUP).t(words::happyAboutPresent(receiver->name)));
  receiver->send(Reply(Cmd::SERVER_POPUP).t(words::hasGivenYouSomething(player.name)));
}

static const Feature giving([](World& world) {
  world.on(Cmd::CUSTOM_SHOP_GIFT, give);
  world.push("presentsFor", "(what the player can give to whoever was tapped last)",
             [&world](Player& player, engine::Arguments&) { return offerReply(world, player); });
});

}  // namespace server
