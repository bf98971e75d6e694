// Where the harvest lies until it is sold.
#include <algorithm>

#include "client/data/tables/ProductTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/farm/farm.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/social/deeds.h"
#include "server/texts/farm.h"
#include "server/texts/money.h"
#include "server/trade.h"

namespace server {

// Starts each answer with the two bytes under which the requests are registered below; the callers
// append the rest.
static Reply about(int action) { return std::move(Reply(Cmd::SUB_FARM).b(Cmd::STORE_OUTSIDE_MSG).b(action)); }

// --- Storing

bool store(Player& owner, Farm& farm, int product, int count) {
  // Counts a barn that this harvest just fills as well as one that is too small for it. With room
  // for 100 and 95 used, 5 counts and is stored, 6 counts and is refused, 4 doesn't count.
  if (farm.used() + count >= farm.room()) ++deeds(owner).fullBarns;
  if (farm.used() + count > farm.room()) {
    refuse(owner, words::warehouseIsFull);
    return false;
  }
  farm.products[product] += count;
  ++deeds(owner).harvests;
  return true;
}

static void tellProducts(World& world, Player& player) {
  const Farm& farm = farmOf(world, player);
  Reply reply = about(Cmd::SUB_GET_STORE_PRODUCT);
  reply.s(int(farm.products.size()));
  for (const auto& [product, count] : farm.products) reply.s(product).i(count);
  player.send(reply.i(farm.room() - farm.used()).i(farm.room()).s(farm.level));
}

// --- Selling

struct Sold {
  int product, count;
};

// Below 0: there isn't as much.
static int64_t sell(Farm& farm, const std::vector<Sold>& all, const std::vector<ProductInfo>& products) {
  // Works on a copy, so that a refusal halfway leaves the farm as it was. The copy also adds up
  // lines that name the same product: of 10, a line of 6 leaves 4, and a second line of 5 is
  // refused.
  auto left = farm.products;
  int64_t coins = 0;
  for (const Sold& each : all) {
    const auto info = std::ranges::find(products, each.product, &ProductInfo::IDProduct);
    // A count below 1 has to be refused, as a negative one would add to the stock and lower the
    // coins.
    if (info == products.end() || each.count < 1 || left[each.product] < each.count) return -1;
    left[each.product] -= each.count;
    coins += int64_t(info->price) * each.count;
  }
  // What is sold out loses its entry, or tellProducts would go on listing it with 0.
  std::erase_if(left, [](const auto& each) { return each.second == 0; });
  farm.products = std::move(left);
  return coins;
}

static void sell(World& world, Player& player, Request& in, const std::vector<ProductInfo>& products) {
  std::vector<Sold> all(in.count("products"));
  for (Sold& each : all) each.product = in.s("product"), each.count = in.i("count");
  Farm& farm = farmOf(world, player);
  // The products are already taken when the purse is looked at, so they are put back from here if
  // the coins don't fit.
  const auto before = farm.products;
  const int64_t coins = sell(farm, all, products);
  Reply reply = about(Cmd::SUB_SELL_PRODUCT);
  if (coins < 0) return player.send(reply.b(0).i(0));
  if (!hasRoomFor(player, coins)) {
    farm.products = before;
    return refuse(player, words::purseIsFull);
  }
  reply.b(int(all.size()));
  for (const Sold& each : all) reply.s(each.product).i(each.count);
  player.send(reply.i(int32_t(coins)));
  earn(world, player, {Money::Coins, int32_t(coins)});
}

// --- More room

static void enlarge(World& world, Player& player, Request& in) {
  constexpr int kCoins = 1;
  const bool buys = in.b("step") != 0;
  Farm& farm = farmOf(world, player);
  const Price price{Money::Coins, 1000 * farm.level};
  // Serves only to ask how much room the next level has; the player's own farm stays untouched by
  // it.
  Farm larger;
  larger.level = farm.level + 1;
  // Step 0 only asks: the price handed over is an empty one and the level stays, but the answer
  // names the real price, at level 3 for example 3000.
  trade(world, player, {buys ? price : Price()}, [&] {
    if (buys) farm.level = larger.level;
    player.send(about(Cmd::SUB_FARM_CAPACITY).b(buys).b(kCoins).i(price.amount).i(larger.room()));
    return given;
  });
}

static const Feature warehouse([](World& world) {
  const auto products = readTable<ProductTable::File>(world.content.table(TableId::Products)).products;
  const auto on = [&](int action, auto answer) {
    world.on(Cmd::SUB_FARM, {Cmd::STORE_OUTSIDE_MSG, action}, answer);
  };
  on(Cmd::SUB_GET_STORE_PRODUCT, [&world](Player& player, Request&) { tellProducts(world, player); });
  // The table is copied into the handler, because the local one ends with this setup.
  on(Cmd::SUB_SELL_PRODUCT,
     [&world, products](Player& player, Request& in) { sell(world, player, in, products); });
  on(Cmd::SUB_FARM_CAPACITY, enlarge);
});

}  // namespace server
