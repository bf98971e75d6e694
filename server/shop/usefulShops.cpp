// Food and useful things: what is sold where, and what players get.
#include <algorithm>

#include "client/base/maps.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/shop/kinds.h"
#include "content/Built.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/people/food.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/shop/party.h"
#include "server/social/deeds.h"
#include "server/texts/shop.h"
#include "server/trade.h"

namespace server {

// Sells the rows of the shop table over SHOP_SUPITEM and whole party baskets over SUPORT_SHOP.
// Opening a shop goes through openReply, which sends the tabs and stores them in openTabs; buy
// later searches those and the tab that the request names. What is paid for is handed over in a
// callback to trade, which returns given on success or a text that says why not. A basket is
// checked and added up in full before its single trade. The feature at the end reads both tables
// once and shares them with its handlers.
enum Action { kFood, kOnTheSpot, kOnTheStage, kWithRoom };
// These two tabs hold things that go into the inventory. buy takes every other tab for food, so a
// new tab of things must be added there too.
static constexpr int kHandyThings = 3, kForCrafts = 5;

static const Kept<std::vector<int>> openTabs("openTabs");  // where the player may buy

// Opening also changes state: the tabs sent replace those of the shop opened before. After the
// card with {1, 2}, opening {5, 3} takes the food tabs out of openTabs.
static Reply openReply(Player& player, Action action, int shop, const std::vector<int>& tabs) {
  openTabs(player) = tabs;
  Reply reply(Cmd::SHOP_SUPITEM);
  reply.b(usefulKinds::Open).b(0).b(action).b(shop).b(int(tabs.size()));
  for (const int tab : tabs) reply.b(tab);
  return reply;
}

// One dish is ordered at a time. With that the card is gone, and the waiter can be seen.
static void showCard(Player& player) {
  constexpr int kClosesWithOrder = 1;
  player.send(openReply(player, kFood, kClosesWithOrder, {1, 2}));
}

// Whoever has put it away asks the waiter.
static void askWaiter(World&, Player& player, int32_t) {
  // Chair -1 means that he is not sitting. Then no card is opened and openTabs stays as it was.
  player.sitting.chair == -1 ? say(player, words::cardIsAtTheTables) : showCard(player);
}

// Somebody has sat down at a table.
static void open(Player& player, Request& in) {
  const int shop = in.b("shop");
  if (shop == kForCrafts)  // from the place where things are made
    return player.send(openReply(player, kOnTheSpot, 0, {kForCrafts, kHandyThings}));
  // Any other number leads to the menu card, and only in the café; elsewhere the request gets no
  // answer.
  if (player.place.room == maps::kCafe) showCard(player);
}

// In the inventory it has the same name.
static Text keep(World& world, Player& player, const ShopItemInfo& bought) {
  const auto table = readTable<ItemTable::File>(world.content.table(TableId::Items));
  // The two tables are joined by name, so an item renamed in just one of them can no longer be
  // sold. The id given is the inventory's, the amount is the shop's.
  const auto item = std::ranges::find(table.items, bought.name, &ItemInventory::name);
  if (item == table.items.end()) return words::notForSale;
  goodsOf(world, player).give(Good::Item, item->IDInfo, bought.countItem);
  return given;
}

// Dishes 1, 2 and 7 come in a glass and 6 as ice cream; a dish with any other number, such as 5,
// gets a plate.
static int inHand(int dish) {
  constexpr int kCoffee = 1, kTea = 2, kSundae = 6, kWater = 7;
  const bool isDrink = dish == kCoffee || dish == kTea || dish == kWater;
  return isDrink ? kGlass : dish == kSundae ? kIceCream : kPlate;
}

static void buy(World& world, Player& player, Request& in, const ShopTable::File& table) {
  // A menu card shows the dishes of all its tabs in one list, and names the first.
  const int named = in.b("tab"), id = in.s("item");
  for (const auto& tab : table.tabs) {
    const auto item = std::ranges::find(tab.items, id, &ShopItemInfo::ID);
    const int shop = tab.info.IDshop;
    const bool isOpen = shop == named || std::ranges::count(openTabs(player), shop) > 0;
    // Passes over closed tabs and those without the item; the first that remains sells it. With
    // tabs {1, 2} open, tab 1 named and the item only in tab 2, the second round finds it.
    if (!isOpen || item == tab.items.end()) continue;
    const bool isKept = shop == kHandyThings || shop == kForCrafts;  // food is eaten at the table
    const Cost cost{.price = item->cost(), .later = isKept ? Later::Nothing : Later::Dish};
    const bool isGiven = trade(world, player, cost, [&] {
      return isKept ? keep(world, player, *item) : orderFood(world, player, item->IDimage, inHand(id));
    });
    // A failed trade ends the search too: no other tab is tried, and neither the order is counted
    // nor a message sent from here.
    if (!isGiven) return;
    const Text name = world.named(item->name);
    if (isKept)
      return player.send(
          Reply(Cmd::SHOP_SUPITEM).b(usefulKinds::Buy).b(0).s(0).u().t(words::itIsYours(name)));
    // Only food gets this far, as things that are kept have returned above.
    ++deeds(player).orders;
    return tellAside(player, words::isBeingBrought(name));  // nothing hides the café
  }
  // Reached when no open tab has the item, be it unknown or in a closed tab.
  refuse(player, words::notForSale);
}

// --- Baskets

static Reply basketReply() {
  // Thing 13 is the one of which buyTogether gives one away, so the two constants must stay alike.
  constexpr int kParty = 1, kConfetti = 13;
  return std::move(Reply(Cmd::SUPORT_SHOP).b(basketKinds::Open).b(kParty).b(1).s(kConfetti).s(1));
}

// The item must be in the shop asked for; the same number in another shop does not count. The
// result points into the table and is null if there is none.
static const SuportItem* find(const SuportShopTable::File& table, int shop, int id) {
  for (const auto& each : table.shops)
    for (const auto& tab : each.tabs)
      for (const auto& item : tab.items)
        if (each.ID == shop && item.ID == id) return &item;
  return nullptr;
}

// One confetti comes with every party that costs something.
static void buyTogether(World& world, Player& player, Request& in, const SuportShopTable::File& table) {
  constexpr int kConfetti = 13;
  const int shop = in.b("shop");
  // presents is the number of free confetti still to give in this basket.
  int64_t coins = 0, gems = 0, presents = 1;
  std::vector<int> models;
  const size_t room = roomForThings(world, player);
  for (size_t left = in.count("things"); left > 0; --left) {
    const int id = in.s("item");
    const int64_t count = in.i("count");
    const SuportItem* const item = find(table, shop, id);
    // A negative count would lower the sum, so it is refused before anything is added.
    if (!item || count < 1) return refuse(player, words::notForSale);
    // Checked before the models are added, so the subtraction cannot fall below zero and a huge
    // count takes no memory. With room for 10 and 7 taken, 4 more are refused.
    if (count > int64_t(room - models.size())) return refuse(player, words::roomForThings(room));
    models.insert(models.end(), size_t(count), item->countItem);
    const Price price = item->cost();
    // The exchange gives 1 the first time and 0 after that: a row of 3 confetti costs 2, and a
    // second such row costs all 3.
    const int64_t paid = id == kConfetti ? count - std::exchange(presents, 0) : count;
    (price.money == Money::Coins ? coins : gems) += price.total(paid);
  }
  in.touch();
  // An empty basket comes to 0, and so does one with a single confetti.
  if (coins + gems == 0) return refuse(player, words::confettiComesWithMore);
  // The coin sum goes in as one coin times the sum: 1000 coins are a price of 1 with times 1000.
  // Gems go beside it, so that one trade covers both.
  const Cost cost{.price = {Money::Coins, 1}, .times = coins, .more = {Money::Gems, int32_t(gems)}};
  trade(world, player, cost, [&] {
    setUp(world, player, models);
    tellAside(player, words::partyStandsAround);
    return given;
  });
}

// --- Who opens them

static const MenuEntries entries{{MenuOf::Person, kWaiter, content::kMenuFood, words::order, askWaiter},
                                 {MenuOf::Person, kSmith, content::kMenuTools, words::handyThings,
                                  [](World&, Player& player, int32_t) {
                                    // The same tabs as at the place for crafts, but with the handy
                                    // things first.
                                    player.send(openReply(player, kOnTheSpot, 0, {kHandyThings, kForCrafts}));
                                  }},
                                 {MenuOf::Person, kGardener, content::kMenuParty, words::planAParty,
                                  [](World&, Player& player, int32_t) { player.send(basketReply()); }}};

static const Feature usefulShops([](World& world) {
  const auto table =
      std::make_shared<const ShopTable::File>(readTable<ShopTable::File>(world.content.table(TableId::Shop)));
  const auto support = std::make_shared<const SuportShopTable::File>(
      readTable<SuportShopTable::File>(world.content.table(TableId::SupportShops)));
  world.add(PlaceRow{.room = maps::kCafe});
  world.on(Cmd::SHOP_SUPITEM, {usefulKinds::Open}, open);
  world.on(Cmd::SHOP_SUPITEM, {usefulKinds::Buy},
           [table](World& world, Player& player, Request& in) { buy(world, player, in, *table); });
  world.on(Cmd::SUPORT_SHOP, [support](World& world, Player& player, Request& in) {
    buyTogether(world, player, in, *support);
  });
  world.push("shop",
             "ACTION SHOP [TAB ...] (0 food, 1 things on the spot, 2 on a stage, 3 a shop with a room)",
             [](Player& player, engine::Arguments& in) {
               // Each number is read in a statement of its own, since C++ does not fix the order
               // in which arguments of a call are evaluated. "0 1 1 2" opens the same card as
               // showCard.
               const auto action = Action(int(in.number()));
               const int shop = int(in.number());
               std::vector<int> tabs;
               while (!in.empty()) tabs.push_back(int(in.number()));
               return openReply(player, action, shop, tabs);
             });
  world.push("basket", "(things that are bought together)",
             [](Player&, engine::Arguments&) { return basketReply(); });
});

}  // namespace server
