/*
 * Offers the seeds that are for sale and plants the chosen one with taps on plots. openTab fills
 * seeds_, and the rows given to look, showDetails and use are indexes into that list. use stores
 * the choice in idTree_ and hides the goods; from then on updateKey turns taps into requests,
 * until browse clears the choice.
 */
#include "client/home/FarmShopScr.h"

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ProductTable.h"
#include "client/data/tables/TreeTable.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/homeGoods.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shop/StoreLook.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/home.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"

void FarmShopScr::startShopTreeFarm() {
  GGAnalyticsManager::LogScreen("FARMSHOP SCREEN");
  // Cleared before the goods open, so that a tap on the list can't plant an earlier choice.
  idTree_ = -1;
  open(MyTT::cuahang, {pictureOf("icn_Tab_f0")});
}

int FarmShopScr::openTab(size_t) {
  seeds_.clear();
  for (const auto& each : GameData::gI().trees->treeList)
    if (each->price >= 0 && each->price2 >= 0) seeds_.push_back(each);
  return int(seeds_.size());
}

static InfoItemPopup::Icon iconOf(const TreeIFarmnfo& seed) {
  // Holds the icon's number by value and looks the picture up when called, so it doesn't depend on
  // the seed living on.
  return [icon = seed.IDIcon] { return IconTables::getTextureIconHouse(icon); };
}

// Reaching the level is enough: at level 5 a seed of LV 5 is open and one of LV 6 locked. Without
// an own character nothing is locked.
static bool isLocked(const TreeIFarmnfo& seed) { return Mirel::own() && Mirel::own()->myFarmLevel < seed.LV; }

StoreLook FarmShopScr::look(int row) const {
  const TreeIFarmnfo& seed = *seeds_.at(size_t(row));
  StoreLook look;
  look.picture = iconOf(seed);
  look.hasDetails = true;
  look.isLocked = isLocked(seed);
  look.level = std::to_string(seed.LV);
  return look.cost(seed.cost());
}

void FarmShopScr::showDetails(int row) {
  const TreeIFarmnfo& seed = *seeds_.at(size_t(row));
  // May be missing; the selling price is then shown as 0.
  const auto product = GameData::gI().products->getProductInfo(seed.IDProduct);
  InfoItemPopup::gI().StartTreeStableInfo(seed.name, iconOf(seed),
                                          {.time = float(seed.lifeTime),
                                           .level = seed.LV,
                                           .exp = seed.XP,
                                           .sellPrice = product ? product->price : 0});
}

// --- Planting

void FarmShopScr::use(int row) {
  const TreeIFarmnfo& seed = *seeds_.at(size_t(row));
  // Returns before idTree_ changes, so a locked seed is never in hand.
  if (isLocked(seed)) return tellLevel(seed.LV);
  idTree_ = seed.IDTree;
  isFirst_ = true;
  hideGoods();
  StoreScreen::gI().showInHand(look(row));
  addQuickMsgNow(MyTT::chamDatDeTrong);
}

void FarmShopScr::browse() {
  idTree_ = -1;
  HomeShop::browse();
}

void FarmShopScr::updateKey() {
  HomeShop::updateKey();
  const Canvas& canvas = Canvas::gI();
  // A click while a popup is open belongs to the popup and must not plant.
  if (idTree_ == -1 || !canvas.isPointerClick || canvas.currentPopup) return;
  std::vector<HouseItem*> plots;
  // Collected anew for each tap, as HouseScr owns the plots and these bare pointers are good only
  // for this call.
  for (const auto& plot : HouseScr::gI().listTree) plots.push_back(plot.get());
  const HouseItem* const tapped = finger_.press(plots);
  // Only the hit is wanted, so the press is let go at once and no drag begins.
  finger_.release();
  if (!tapped) return;
  const TouchCheck touch;
  FarmService::gI().plantTree(tapped->ID, idTree_);
}

static const Showcase showcase("FarmShopScr", [] { FarmShopScr::gI().startShopTreeFarm(); });
