/*
 * Offers the shop tabs listed in listIDTabSell in the shared store grid. start() copies that list
 * to tabs_, and from then on the grid's tab and row numbers refer to tabs_ and things_. Opening a
 * tab loads its things, so rows are valid only for the tab opened last. Buying goes through the
 * shared purchase, which is given the caller's `accepted` function.
 */
#include "client/shop/ItemKitDiag.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ShopTable.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/usefulThings.h"
#include "client/texts/captions.h"
#include "client/texts/inventory.h"
#include "client/texts/shop.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"

using namespace engine;

static bool isKnown(int8_t tab) { return GameData::gI().shops->getShopItemTab(tab) != nullptr; }

// Asks about listIDTabSell, not the tabs on show, so it can be used before start().
bool ItemKitDiag::hasAny() const { return std::ranges::any_of(listIDTabSell, isKnown); }

void ItemKitDiag::start(bool isAgain, std::function<void()> closed, std::function<void()> accepted) {
  // Must be compared before tabs_ is overwritten. The tab used last opens again only if the tabs
  // are the same; for others its number could mean something else or be out of range.
  const bool areSame = isAgain && tabs_ == listIDTabSell;
  tabs_ = listIDTabSell;
  closed_ = std::move(closed);
  accepted_ = std::move(accepted);
  StoreScreen& store = StoreScreen::gI();
  // The tabs open blank, one for each id, and get their pictures afterwards. An id without a table
  // keeps its blank tab, so the grid's numbers still match tabs_.
  store.open(*this, MyTT::cuahang, std::vector<TabRow::Tab>(tabs_.size()), areSame ? tab_ : 0, "/StoreItem");
  for (size_t i = 0; i < tabs_.size(); ++i) {
    const auto tab = GameData::gI().shops->getShopItemTab(tabs_[i]);
    if (tab) store.showTabPicture(i, [id = tab->IDimage] { return IconTables::getTexturePar(id); });
  }
  // The row is read when the button is pressed, not now, so it is the one chosen by then.
  store.showCommand(MyTT::selectt, [this] { buy(StoreScreen::gI().indexItem()); });
}

void ItemKitDiag::close() { StoreScreen::closeOf(*this); }

int ItemKitDiag::openTab(size_t tab) {
  tab_ = tab;
  things_ = thingsOf(tabs_.at(tab));
  return int(things_.size());
}

size_t ItemKitDiag::id(int row) const { return size_t(things_.at(size_t(row))->ID); }

StoreLook ItemKitDiag::look(int row) const {
  StoreLook look = lookOf(*things_.at(size_t(row)));
  look.buy = MyTT::buy;
  return look;
}

void ItemKitDiag::buy(int row) {
  // The cast turns a negative row into a huge number, so one comparison catches both no choice and
  // a row past the end. The player is then told to choose something.
  if (size_t(row) >= things_.size()) return addQuickMsg(MyTT::ChuaChonItemNangCap);
  const ShopItemInfo& thing = *things_[size_t(row)];
  // The tab's id is sent, not its place in the grid: with tabs 7 and 9, the second one sends 9.
  startBuySupItem(thing.utfBuyItem, thing.ID, tabs_.at(tab_), accepted_);
}

void ItemKitDiag::showDetails(int row) {
  const ShopItemInfo& thing = *things_.at(size_t(row));
  ::showDetails(thing, thing.timeUse);
}
