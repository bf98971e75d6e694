/*
 * Sells the table's priced upgrade goods in the store grid. Opening sorts them into tabs and one
 * full list, which `start` hands to the grid; the grid then calls back for the look of an entry
 * and for a purchase. Both callbacks look the good up again by its id, so the lists carry ids and
 * no prices.
 */
#include "client/upgrades/RockShop.h"

#include "client/data/GameData.h"
#include "client/data/pictures.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/inventory/Inventory.h"
#include "client/net/GlobalService.h"
#include "client/shop/BuyManyPopup.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/upgrades/kinds.h"

using namespace engine;

RockShop::RockShop() { IDscreen = 32; }

// Few goods need no tabs.
static CastStore::Lists goods(CastStore::List& all) {
  constexpr size_t kFew = 19;
  constexpr int8_t kLastRock = 2, kOther = 5;
  CastStore::Lists lists;
  // Goods with neither price above 0 are left out. Types up to 2 go to rocks and type 5 to
  // materials; what fits no tab is dropped from the full list too.
  for (const auto& each : GameData::gI().upgrades->listDataUpdate) {
    if (each->priceXu <= 0 && each->priceGem <= 0) continue;
    const auto tab = each->type <= kLastRock ? CastStore::ROCKS
                     : each->type == kOther  ? CastStore::MATERIALS
                     : each->isExtra()       ? CastStore::EXTRAS
                                             : CastStore::TabCount;
    if (tab != CastStore::TabCount)
      lists[tab].push_back(CastType::of(CastType::BUY_ROCK, each->ID, each->ID));
  }
  for (const auto tab : {CastStore::ROCKS, CastStore::MATERIALS, CastStore::EXTRAS})
    all.insert(all.end(), lists[tab].begin(), lists[tab].end());
  // `all` follows the order of the tabs. With 19 goods the lists come back empty and only `all` is
  // used; with 20 the tabs are filled.
  return all.size() <= kFew ? CastStore::Lists() : lists;
}

void RockShop::show() {
  // Opened again while it shows, the shop keeps its tab; otherwise it begins with everything.
  const int tab = IsCurrent() ? typeTab() : ALL;
  if (borrowed.isAny() || !showOnSpot(this)) return;
  Inventory::gI().ask();
  List all;
  Lists lists = goods(all);
  start(std::move(lists), std::move(all), tab);
}

// The grid has room for one price: a rock for 500 coins or 5 gems shows 500 coins. `confirm`
// offers both.
static Price priceOf(const materialUpdateInfo& rock) {
  return rock.priceXu > 0 ? Price{Money::Coins, rock.priceXu} : Price{Money::Gems, rock.priceGem};
}

void RockShop::adjust(const CastType& entry, StoreLook& look) const {
  const auto rock = GameData::gI().upgrades->getMaterialUpdateInfo(entry.idInfo);
  if (rock) look.cost(priceOf(*rock));
  look.buy = MyTT::buy;
}

void RockShop::confirm(const CastType& entry) {
  const auto rock = GameData::gI().upgrades->getMaterialUpdateInfo(entry.idInfo);
  if (!rock) return;
  std::vector<Price> prices;
  if (rock->priceXu > 0) prices.push_back({Money::Coins, rock->priceXu});
  if (rock->priceGem > 0) prices.push_back({Money::Gems, rock->priceGem});
  // The callback copies the id, as it runs after this method has returned. The server is told 1
  // for coins and 2 for gems.
  BuyManyPopup::gI().start(rock->name, pictureOfMaterial(rock->ID), std::move(prices),
                           [id = rock->ID](int32_t count, Money money) {
                             GlobalService::gI().doBuyRock(upgradeKinds::BuyRock, id, count,
                                                           money == Money::Coins ? 1 : 2);
                           });
}

static const Showcase showcase("RockShop", [] { RockShop::gI().show(); });
