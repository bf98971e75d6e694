// Stalls, at which players sell each other things. What lies there still belongs to its owner: it changes
// hands with the money, or not at all.
#include "server/stalls/stalls.h"

#include <algorithm>
#include <utility>

#include "client/base/amounts.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/stalls/fee.h"
#include "client/stalls/kinds.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/Wardrobe.h"
#include "server/chat/letters.h"
#include "server/goods.h"
#include "server/money.h"
#include "server/names.h"
#include "server/popups.h"
#include "server/texts/inventory.h"
#include "server/texts/stalls.h"
#include "server/trade.h"

namespace server {

static constexpr Good kKinds[]{Good::Part, Good::Item, Good::Rock};  // as they are numbered here
static constexpr int kCoins = 0, kFeeRate = 5'000;                   // see fee.h
static constexpr int32_t kLeast = 10, kMost = 100'000, kUsual = 200;
static constexpr size_t kMostPlaces = 100;  // each change of a stall writes all of it

struct Slot {
  int slot = 0, kind = 0, id = 0;
  int32_t count = 0, price = 0;
  int32_t fee = 0;  // that was paid before the stall has opened
};
struct Stall {
  std::vector<Slot> slots = {};
  std::string slogan = {};  // empty: the usual one
  int lastSlot = 0;         // no number comes twice, so that nobody gets something else for another price
  bool isOpen = false;      // not kept: its owner opens it again when he has come back
  bool isSeen = false;      // it has been open for longer than a moment
  Timer moment = {};        // until then
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Slot, slot, kind, id, count, price, fee)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Stall, slots, slogan, lastSlot)
static const Kept<Stall> stall("stall");

static Reply about(int kind) { return std::move(Reply(Cmd::SHOP_TRADE).b(kind)); }

// --- What can be put there

int64_t countOnStall(const Player& player, Good kind, int id) {
  int64_t count = 0;
  for (const Slot& each : stall(player).slots)
    if (kKinds[each.kind] == kind && each.id == id) count += each.count;
  return count;
}

// What the seller may begin with: half of what it costs new, where that is known.
static int32_t usualPrice(const World& world, int kind, int id) {
  constexpr int kForEver = 3;  // its place in the table
  const Wardrobe::Part* const part = kKinds[kind] == Good::Part ? world.wardrobe->find(id) : nullptr;
  const bool isForCoins = part && part->moneytype == 0 && part->price[kForEver] > 0;
  return isForCoins ? std::clamp(part->price[kForEver] / 2, kLeast, kMost) : kUsual;
}

static void tellSellable(World& world, Player& player) {
  std::vector<Slot> all;
  for (const auto& each : goodsOf(world, player).all) {
    const int kind = int(std::ranges::find(kKinds, each.kind) - kKinds);
    const auto count = int32_t(spare(world, player, each.kind, each.id));
    if (count > 0) all.push_back({0, kind, each.id, count});
  }
  Reply reply = about(stallKinds::Sellable);
  reply.s(int(all.size()));
  for (const Slot& each : all) {
    reply.b(each.kind).s(each.id).i(kLeast).i(kMost).i(usualPrice(world, each.kind, each.id));
    reply.b(0).b(kCoins).b(kCoins).i(kFeeRate).u();
  }
  for (const int kind : {1, 2}) {
    reply.s(int(std::ranges::count(all, kind, &Slot::kind)));
    for (const Slot& each : all)
      if (each.kind == kind) reply.s(each.id).i(each.count);
  }
  player.send(reply);
}

static Text sloganOf(const Stall& stall) {
  return stall.slogan.empty() ? words::comeAndLook : Text::plain(stall.slogan);
}

static void show(const Player& viewer, const Player& seller) {
  const Stall& shown = stall(seller);
  Reply reply = about(stallKinds::Show);
  reply.i(seller.id).s(int(shown.slots.size()));
  for (const Slot& each : shown.slots)
    reply.s(each.slot).b(each.kind).s(each.id).i(each.count).i(each.price).b(kCoins).u();
  // Who writes one begins with an empty field.
  viewer.send(reply.t(&viewer == &seller ? Text::plain(shown.slogan) : sloganOf(shown)));
}

static void offer(World& world, Player& player, Request& in) {
  Slot slot{0, in.b("kind"), in.s("thing"), in.i("count"), in.i("price"), 0};
  const bool isKind = slot.kind >= 0 && slot.kind < int(std::size(kKinds));
  if (!isKind || slot.count < 1 || slot.price < kLeast || slot.price > kMost)
    return refuse(player, words::cannotBeSold);
  const Text why = whyNotSpare(world, player, kKinds[slot.kind], slot.id, slot.count, words::cannotBeSold);
  if (!why.empty()) return refuse(player, why);
  if (stall(std::as_const(player)).slots.size() >= kMostPlaces) return refuse(player, words::stallIsFull);
  const auto fee = int32_t(stallFee(kFeeRate, int64_t(slot.price) * slot.count));
  trade(world, player, {.price = {Money::Coins, fee}, .isSeenAlready = true}, [&] {
    constexpr int kMostSlots = 32'767;
    Stall& own = stall(player);
    slot.slot = own.lastSlot = own.lastSlot % kMostSlots + 1;
    if (!own.isSeen) slot.fee = fee;
    own.slots.push_back(slot);
    player.send(
        about(stallKinds::Offer).b(slot.kind).s(slot.id).i(slot.count).i(slot.price).s(slot.slot).i(fee));
    return given;
  });
}

// What was never offered to anybody has cost nothing.
static void takeBack(World& world, Player& player, Request& in) {
  const int wanted = in.s("slot");
  in.s("thing"), in.b("kind");
  auto& slots = stall(player).slots;
  const auto slot = std::ranges::find(slots, wanted, &Slot::slot);
  if (slot == slots.end() || !earn(world, player, {Money::Coins, slot->fee})) return;
  slots.erase(slot);
  player.send(about(stallKinds::TakeBack).s(wanted));
}

// --- Opening and closing

static Reply closed(const Player& player, const Text& text) {
  return std::move(about(stallKinds::OpenOrClose).i(player.id).z(false).t(text));
}

// Whoever looks at it reads why it has gone. When its owner had to leave, all still lies there.
static void close(World& world, Player& player) {
  if (!stall(std::as_const(player)).isOpen) return;
  Stall& own = stall(player);
  own.isOpen = own.isSeen = false;
  own.moment = {};
  world.tellOthers(player, closed(player, words::thisStallIsClosed));
}

// Who goes back before he has seen it open finds all on it as it was. On a slow line his wish to close it
// comes some seconds later.
static void openOrClose(World& world, Player& player) {
  constexpr int kMoment = 10'000;
  Stall& own = stall(player);
  if (own.isOpen) {
    const bool wasSeen = own.isSeen;
    close(world, player);
    if (wasSeen) own = {.lastSlot = own.lastSlot};
    return player.send(closed(player, own.slots.empty() ? words::stallIsClosed : words::stallIsClosedAgain));
  }
  if (own.slots.empty()) return refuse(player, words::nothingOnStallYet);
  own.isOpen = true;
  own.moment = world.network.timer(kMoment, [&player] {
    stall(player).isSeen = true;
    for (Slot& each : stall(player).slots) each.fee = 0;
  });
  Reply reply = about(stallKinds::OpenOrClose);
  reply.i(player.id).z(true).t(sloganOf(own));
  world.tellOthers(player, Reply(reply).u());
  player.send(reply.t(words::stallIsOpen));
}

void writeStalls(World& world, Reply& reply, const Place& place) {
  std::vector<const Player*> sellers;
  for (const Player* each : world.at(place))
    if (stall(*each).isOpen) sellers.push_back(each);
  reply.s(int(sellers.size()));
  for (const Player* each : sellers) reply.i(each->id).t(sloganOf(stall(*each)));
}

// --- Buying: a whole slot

static void buy(World& world, Player& player, Request& in) {
  Player* const seller = world.find(in.i("seller"));
  const int wanted = in.s("slot"), id = in.s("thing"), kind = in.b("kind");
  const bool isHere = seller && seller != &player && seller->place == player.place && stall(*seller).isOpen;
  if (!isHere) return refuse(player, words::thisStallIsClosed);
  auto& slots = stall(*seller).slots;
  const auto slot = std::ranges::find(slots, wanted, &Slot::slot);
  if (slot == slots.end() || slot->id != id || slot->kind != kind) {
    show(player, *seller);  // what is still there
    return refuse(player, words::somebodyWasFaster);
  }
  const Slot sold = *slot;
  const Good good = kKinds[sold.kind];
  if (good == Good::Part && ownsForEver(world, player, sold.id)) return refuse(player, words::yoursAlready);
  const int64_t total = int64_t(sold.price) * sold.count;
  if (!hasRoomFor(*seller, total)) {
    tellAside(*seller, words::cannotSellThat(player.name));
    return refuse(player, words::sellerHasNoRoom(seller->name));
  }
  const Cost cost{.price = {Money::Coins, sold.price}, .times = sold.count};
  const bool isSold = trade(world, player, cost, [&]() -> Text {
    slots.erase(slot);  // what lies there can't be taken
    // It lies there since a time when it could still be worn and used up.
    if (spare(world, *seller, good, sold.id) < sold.count) {
      seller->send(about(stallKinds::TakeBack).s(sold.slot));
      return words::noLongerThere;
    }
    return tryTrade(world, *seller, {.things = {{good, sold.id, sold.count}}}, [&] {
      goodsOf(world, player).give(good, sold.id, sold.count);
      earn(world, *seller, {Money::Coins, int32_t(total)});
      return given;
    });
  });
  if (!isSold) return;
  const auto tell = [&](const Player& whom, const Text& text) {
    whom.send(about(stallKinds::Buy).i(player.id).s(sold.id).b(sold.kind).i(sold.count).t(text).s(sold.slot));
  };
  const Text news = (slots.empty() ? words::hasBoughtTheLast : words::hasBoughtFromYou)(
      player.name, nameOf(world, good, sold.id, sold.count), amountInFull(total));
  tell(*seller, news);
  writeUnlessTold(world, player, *seller, news);
  tell(player, words::itIsYoursNow);
}

static const Feature stalls([](World& world) {
  world.on(Cmd::SHOP_TRADE, {stallKinds::Sellable},
           [](World& world, Player& player, Request&) { tellSellable(world, player); });
  world.on(Cmd::SHOP_TRADE, {stallKinds::Show}, [](World& world, Player& player, Request& in) {
    const Player* const seller = world.find(in.i("seller"));
    if (seller && (seller == &player || stall(*seller).isOpen)) show(player, *seller);
  });
  world.on(Cmd::SHOP_TRADE, {stallKinds::Slogan}, [](Player& player, Request& in) {
    constexpr size_t kLongest = 60;
    stall(player).slogan = onOneLine(in.u("slogan", Most::Line), kLongest);
  });
  world.on(Cmd::SHOP_TRADE, {stallKinds::Offer}, offer);
  world.on(Cmd::SHOP_TRADE, {stallKinds::TakeBack}, takeBack);
  world.reachesOthers(Cmd::SHOP_TRADE, {stallKinds::OpenOrClose});
  world.on(Cmd::SHOP_TRADE, {stallKinds::OpenOrClose},
           [](World& world, Player& player, Request&) { openOrClose(world, player); });
  world.on(Cmd::SHOP_TRADE, {stallKinds::Buy}, buy);
  world.whenLeaving.push_back([&world](Player& player) { close(world, player); });
});

}  // namespace server
