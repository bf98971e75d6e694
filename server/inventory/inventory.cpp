// What players own, as the inventory shows it, and what using it does.
#include "server/texts/inventory.h"

#include <algorithm>

#include "client/data/tables/ItemTable.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/inventory/giftBoxes.h"
#include "server/money.h"

namespace server {

// Among what a player owns, things have other numbers than in the catalogue.
static constexpr int kOwnItems = 1000, kOwnRocks = 2000;

static Text expiry(const World& world, const Goods::Owned& owned) {
  if (owned.until == Goods::kForEver) return {};
  constexpr int64_t kHour = 60 * 60, kDay = 24 * kHour;
  const int64_t left = owned.until - world.network.clock.wallSeconds();
  return left >= kDay ? words::days(left / kDay) : words::hours(left / kHour + 1);
}

static void writeClothes(World& world, Reply& reply, Player& player, bool worn) {
  const auto isWorn = [&](int id) { return std::ranges::count(player.parts, id) > 0; };
  std::vector<Goods::Owned> parts;
  for (const auto& each : goodsOf(world, player).all)
    if (each.kind == Good::Part && isWorn(each.id) == worn) parts.push_back(each);
  // Some of what is worn is everybody's.
  if (worn)
    for (const int16_t id : player.parts)
      if (std::ranges::count(parts, id, &Goods::Owned::id) == 0) parts.push_back({Good::Part, id, 1});
  reply.s(int(parts.size()));
  for (const auto& each : parts) {
    reply.s(each.id).t(expiry(world, each));
    writeMarks(reply, player, each.id);
  }
}

static void writeThings(World& world, Reply& reply, Player& player, Good kind, int firstId) {
  std::vector<Goods::Owned> things;
  for (const auto& each : goodsOf(world, player).all)
    if (each.kind == kind) things.push_back(each);
  reply.s(int(things.size()));
  for (const auto& each : things)
    reply.s(firstId + each.id).s(each.id).s(int(each.count)).t(expiry(world, each));
}

static Reply containerOf(World& world, Player& player) {
  Reply reply(Cmd::OPEN_CONTAINER);
  writeClothes(world, reply, player, true);
  writeClothes(world, reply, player, false);
  writeThings(world, reply, player, Good::Item, kOwnItems);
  writeThings(world, reply, player, Good::Rock, kOwnRocks);
  writeBoxes(world, reply, player);
  return reply;
}

// --- Using things

static Text effectOf(World& world, Player& player, const ItemInventory& item) {
  constexpr int kBagOfCoins = 7, kCoins = 250;
  if (item.IDInfo != kBagOfCoins) return Text::named(item.info);
  earn(world, player, {Money::Coins, kCoins});
  return words::coinsInIt(kCoins);
}

// Each one is answered: the client counts.
static void use(World& world, Player& player, Request& in, const ItemTable::File& table) {
  in.b("kind");
  const int own = in.s("thing"), count = in.s("count");
  const auto item = std::ranges::find(table.items, own - kOwnItems, &ItemInventory::IDInfo);
  const bool isUseful = item != table.items.end() && item->type == ItemInventory::ITEM &&
                        item->IDInfo != kTenPercentOff && item->IDInfo != kQuarterOff;
  if (!isUseful || !goodsOf(world, player).take(Good::Item, item->IDInfo, count))
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::cannotBeUsedHere));
  world.changed();
  for (int k = 0; k < count; ++k)
    player.send(Reply(Cmd::USE_ITEM_INVENTORY).s(own).t(effectOf(world, player, *item)));
}

static Reply give(World& world, Player& player, engine::Arguments& in) {
  static const std::map<std::string, Good> kinds{
      {"part", Good::Part}, {"item", Good::Item}, {"rock", Good::Rock}};
  const std::string what = in.word();
  const int id = int(in.number()), count = in.empty() ? 1 : int(in.number());
  if (what == "box")
    giveBox(world, player, id);
  else
    goodsOf(world, player).give(kinds.at(what), id, count);
  return containerOf(world, player);
}

static const Feature inventory([](World& world) {
  const auto table = std::make_shared<const ItemTable::File>(
      readTable<ItemTable::File>(world.content.table(TableId::Items)));
  world.on(Cmd::OPEN_CONTAINER, [](World& world, Player& player, Request& in) {
    in.b("kind");
    player.send(containerOf(world, player));
  });
  world.push("give", "part|item|rock|box ID [COUNT]",
             [&world](Player& player, engine::Arguments& in) { return give(world, player, in); });
  world.on(Cmd::USE_ITEM_INVENTORY,
           [table](World& world, Player& player, Request& in) { use(world, player, in, *table); });
});

}  // namespace server
