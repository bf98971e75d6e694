/*
 * Lists what the owner has stored, in three tabs, and lets one set it out or sell it. openTab()
 * copies the entries of a tab into curList_, and the rows of id(), look() and use() are indices
 * into that copy. use() remembers the entry in placed_ and hands a new thing to place(); agree()
 * then asks the server to bring it out. Neither that nor selling changes the lists here: forget()
 * removes an entry, and refresh() shows the tab again.
 */
#include "client/home/StorageScr.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/IconTables.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/homeGoods.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/home.h"
#include "client/ui/Showcase.h"

enum { Things, Stables, Food };

// Asked anew each time, because an IDInfo is looked up together with the side of the home.
static int8_t side() {
  return HouseScr::gI().isInside() ? HouseItemInfo::KIND_INSIDE : HouseItemInfo::KIND_OUTSIDE;
}

void StorageScr::startInventory() {
  GGAnalyticsManager::LogScreen("FARMSHOP SCREEN");
  open(MyTT::KhoNongTrai, {pictureOf("icn_TabOut_0"), pictureOf("icn_TabOut_1"), pictureOf("icn_TabOut_2")});
}

void StorageScr::refresh() {
  // The StoreScreen is a single shared one, so its tab is touched only while this screen is
  // current.
  if (IsCurrent()) StoreScreen::gI().SetTabSelect(tab_);
}

// What visitors see come out lay in the storage of somebody else.
void StorageScr::forget(int16_t ID, bool isPlot) {
  if (!HouseScr::gI().isOwner()) return;
  std::erase_if(isPlot ? listStoreTree : listStoreItem, [ID](const Stored& each) { return each.ID == ID; });
  refresh();
}

// --- What is there

int StorageScr::openTab(size_t tab) {
  tab_ = tab;
  curList_.clear();
  if (tab == Food) curList_ = listStableFood;
  // Plots lie among the things, before them, and only in the yard.
  if (tab == Things && !HouseScr::gI().isInside()) curList_ = listStoreTree;
  for (const Stored& each : listStoreItem) {
    const bool isStable = HouseItem(each.ID, each.IDInfo, side()).tab == HouseItemInfo::STABLE;
    // An entry belongs to Stables or to Things, never to Food, so that tab gets nothing from this
    // loop.
    if (tab == (isStable ? Stables : Things)) curList_.push_back(each);
  }
  return int(curList_.size());
}

const std::string& StorageScr::ifEmpty() const {
  return tab_ == Food ? HomeShop::ifEmpty() : MyTT::emptyStorage;
}

size_t StorageScr::id(int row) const {
  const Stored& stored = curList_.at(size_t(row));
  // Both numbers in one: ID 3 with IDInfo 22 gives 3 * 65536 + 22 = 196630. The casts to unsigned
  // keep a negative number from filling the upper bits.
  return size_t(uint16_t(stored.ID)) << 16 | uint16_t(stored.IDInfo);
}

StoreLook StorageScr::look(int row) const {
  const Stored& stored = curList_.at(size_t(row));
  StoreLook look;
  int16_t icon = HouseItem(stored.ID, stored.IDInfo, side()).IDIcon;
  if (tab_ == Food) {
    const auto food = GameData::gI().houseItems->listStableFoodInfo.find(stored.IDInfo);
    // Food has its own table; what is not found there gets -1 as its icon.
    icon = food ? food->IDIcon : int16_t(-1);
    look.text = std::to_string(stored.count);
  }
  look.picture = [icon] { return IconTables::getTextureIconHouse(icon); };
  return look;
}

// --- Out of it

void StorageScr::use(int row) {
  // A copy, since the list may be rebuilt while the thing is being placed.
  const Stored chosen = curList_.at(size_t(row));
  if (tab_ == Food) {
    // Food cannot be set out, so a tap only shows its details.
    const auto food = GameData::gI().houseItems->listStableFoodInfo.find(chosen.IDInfo);
    if (food) ::showDetails(*food);
    return;
  }
  // The thing carries -1 for now; its ID in the storage is kept in placed_.
  auto item = std::make_unique<HouseItem>(-1, chosen.IDInfo, side());
  // Without a free spot nothing starts.
  if (!HouseScr::gI().getPosPutItem(*item)) return;
  placed_ = chosen;
  const auto sell = [this, id = chosen.ID] {
    FarmService::gI().SellItem(id, side(), true);
    browse();
  };
  std::function<void()> ask;
  // For a plot `ask` stays empty, so it comes without a way to sell it.
  if (!item->isPlot()) ask = [this, sell, id = chosen.ID] { askToSell(*placed(), id, sell); };
  place(std::move(item), std::move(ask));
}

// Meanwhile it may have become another list.
void StorageScr::browse() {
  HomeShop::browse();
  refresh();
}

void StorageScr::agree(const HouseItem& item) {
  FarmService& service = FarmService::gI();
  // The ID comes from placed_, because the thing itself only has -1.
  const int id = placed_.ID, x = item.x, y = item.y, direction = item.direction;
  if (HouseScr::gI().isInside())
    service.getItemInStoreInSide(id, x, y, direction);
  else
    service.getItemInStoreOutSide(item.isPlot() ? FarmService::PLOT : FarmService::ITEM, id, x, y, direction);
  browse();
}

static const Showcase showcase("StorageScr", [] {
  StorageScr& storage = StorageScr::gI();
  storage.listStoreTree = {{6, HouseItem::PLOT}};
  storage.listStoreItem.clear();
  for (const int16_t thing : {3, 22, 43, 31, 61, 64, 12, 63})
    if (side() == HouseItemInfo::KIND_INSIDE) storage.listStoreItem.push_back({thing, thing});
  StorageScr::gI().startInventory();
});
