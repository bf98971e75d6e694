// The furniture shop.
#include <algorithm>

#include "client/data/HouseItemTable.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/homes.h"
#include "server/money.h"

namespace server {

using Table = HouseItemTable::File;

// None for what is not sold, or not to be put anywhere.
static Price priceOf(const Table& table, int side, int item) {
  const bool isInside = side == Cmd::ITEM_INSIDE_MSG;
  const auto& rows = isInside ? table.inside : table.outside;
  const auto found = std::ranges::find(rows, item, &HouseItemInfo::IDInfo);
  // An unknown item and the two tabs left out here get the empty price, by which `buy` knows that
  // it has to refuse.
  if (found == rows.end() || found->tab == HouseItemInfo::TUONG || found->tab == HouseItemInfo::GACH)
    return {};
  // The table is shared and const, so the sale price is written into a copy, and cost() is then
  // asked of that copy.
  HouseItemInfo info = *found;
  if (table.sales)
    for (const auto& sale : isInside ? table.sales->inside : table.sales->outside)
      if (sale.IDInfo == item) info.priceSale = sale.priceSale;
  return info.cost();
}

static void buy(World& world, Player& player, Request& in, const Table& table, int side) {
  const int item = in.s("item"), x = in.s("x"), y = in.s("y"), direction = in.s("direction");
  const int area = ownArea(player);
  // Area 0 takes only what belongs outside, areas above 0 only what belongs inside, and below 0
  // nothing can be bought.
  const bool isThere = area == 0 ? side == Cmd::ITEM_OUTSIDE_MSG : area > 0 && side == Cmd::ITEM_INSIDE_MSG;
  const Price price = priceOf(table, side, item);
  if (!isThere || price.money == Money::None)
    return player.send(Reply(Cmd::SERVER_POPUP).u("This can't be bought here."));
  // Paying comes before anything is put down; if it fails, the things stay as they were.
  if (!pay(world, player, price, {.isSeenAlready = true})) return;
  auto& all = things(player);
  // One more than the highest id there is, so gaps aren't filled: after 1, 2 and 5 comes 6.
  const int id = all.empty() ? 1 : std::ranges::max(all, {}, &Thing::id).id + 1;
  all.push_back({id, item, area, x, y, direction});
  world.tellAll(
      player,
      Reply(Cmd::SUB_FARM).b(side).b(Cmd::SUB_ITEM_BUY).s(item).s(x).s(y).s(direction).s(id).i(player.id));
}

static const Feature furniture([](World& world) {
  // Shared by the handlers of both sides, which keep it alive after this setup has ended.
  const auto table =
      std::make_shared<const Table>(readTable<Table>(world.content.table(TableId::HouseItems)));
  for (int side : {Cmd::ITEM_OUTSIDE_MSG, Cmd::ITEM_INSIDE_MSG})
    world.on(Cmd::SUB_FARM, {side, Cmd::SUB_ITEM_BUY},
             [&world, table, side](Player& player, Request& in) { buy(world, player, in, *table, side); });
});

}  // namespace server
