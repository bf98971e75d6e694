// What players give each other of their own things.
#include "server/inventory/giving.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/chat/letters.h"
#include "server/goods.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/inventory.h"
#include "server/texts/social.h"
#include "server/trade.h"

namespace server {

// As they are numbered there: clothes, items, rocks.
static constexpr Good kKinds[]{Good::Part, Good::Item, Good::Rock};

// Works on copies: the count becomes what can be spared, and the player's goods stay as they are.
// With 5 owned and 2 to spare, 2 are offered; with none to spare, the thing is left out.
static std::vector<Goods::Owned> presentsOf(World& world, Player& player) {
  std::vector<Goods::Owned> all;
  for (Goods::Owned each : goodsOf(world, player).all) {
    each.count = spare(world, player, each.kind, each.id);
    if (each.count > 0) all.push_back(each);
  }
  return all;
}

static Reply offerReply(World& world, Player& player) {
  const std::vector<Goods::Owned> all = presentsOf(world, player);
  Reply reply(Cmd::CUSTOM_SHOP_GIFT);
  reply.i(0).s(int(all.size()));
  for (const auto& each : all) {
    // The position in kKinds is the number that giveAway gets back and uses as an index, so both
    // have to use this one list.
    reply.b(int(std::ranges::find(kKinds, each.kind) - kKinds)).s(each.id);
    reply.t(each.kind == Good::Part ? words::giveThisAway : words::howManyToGive);
    if (each.kind != Good::Part) reply.i(int32_t(each.count));
  }
  return reply;
}

bool hasPresents(World& world, Player& player) { return !presentsOf(world, player).empty(); }

// True means that the action was this one, even if the answer is a refusal, so the caller has
// nothing more to do.
bool offerPresents(World& world, Player& player, const Player& receiver, int action) {
  if (action != kGiveAPresent) return false;
  if (refusesToHear(receiver, player))
    refuse(player, words::wantsNoPresents(receiver.name));
  else if (hasPresents(world, player))
    player.send(offerReply(world, player));
  else
    refuse(player, words::nothingToGive);
  return true;
}

static void giveAway(World& world, Player& player, Request& in) {
  Player* const receiver = world.find(in.i("to"));
  const int kind = in.b("kind"), id = in.s("thing");
  // Clothes are offered without a count, so a request may end before it. Four bytes have to be
  // left to read one; otherwise it is one piece.
  const int32_t count = in.left() >= 4 ? in.i("count") : 1;
  const bool isKind = kind >= 0 && kind < int(std::size(kKinds));
  if (receiver && refusesToHear(*receiver, player))
    return refuse(player, words::wantsNoPresents(receiver->name));
  // Clothes that the receiver has only for a time can still be given.
  if (receiver && isKind && kKinds[kind] == Good::Part && ownsForEver(world, *receiver, id))
    return refuse(player, words::hasThisAlready(receiver->name));
  // This answer stands if the receiver isn't found, is the player himself, or the kind is unknown.
  // Only past those tests is it safe to use the kind as an index; then whyNotSpare decides, and an
  // empty text means yes.
  Text why = words::cannotBeGiven;
  if (receiver && receiver != &player && isKind)
    why = whyNotSpare(world, player, kKinds[kind], id, count, words::cannotBeGiven);
  // The things are the price of the trade, and the receiver gets them in the step inside it.
  if (why.empty())
    why = tryTrade(world, player, {.things = {{kKinds[kind], id, count}}}, [&] {
      goodsOf(world, *receiver).give(kKinds[kind], id, count);
      return given;
    });
  // Sent after a failed try as well, so that the client's list shows what can be given now.
  player.send(offerReply(world, player));  // what is left
  if (!why.empty()) return refuse(player, why);
  const Text what = nameOf(world, kKinds[kind], id, count);
  player.send(Reply(Cmd::SERVER_POPUP).t(words::hasYourPresent(receiver->name)));
  tellAside(*receiver, words::hasGivenYouSomething(player.name, what));
  writeOfPresent(world, player, *receiver, what);
}

static const Feature giving([](World& world) {
  world.reachesOthers(Cmd::CUSTOM_SHOP_GIFT);
  world.on(Cmd::CUSTOM_SHOP_GIFT, giveAway);
  world.push("presentsFor", "(what the player can give to whoever was tapped last)",
             [&world](Player& player, engine::Arguments&) { return offerReply(world, player); });
});

}  // namespace server
