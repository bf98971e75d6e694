/*
 * Shows lists of CastType entries as tabs of the store's grid and turns taps into trying on or
 * confirming. start() keeps the lists that hold something and opens the grid. The grid's rows then
 * refer to the tab that openTab() was last given, so that call must come before any row is asked
 * for. What a shop does with an entry is left to tryOn, confirm and adjust.
 */
#include "client/shop/CastStore.h"

#include <algorithm>

#include "client/shop/StoreKinds.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/shop.h"
#include "engine/resources/Pictures.h"

static TabRow::Tab pictureOf(int typeTab) {
  // The pictures are numbered two above the tabs: PET is 9 and has icn_Tab_11. The endings 0 and 1
  // name the two pictures of a tab.
  const std::string path =
      "NewUI/VX2/image/MenuLog/" +
      (typeTab == CastStore::ALL ? std::string("icn_All") : "icn_Tab_" + std::to_string(typeTab + 2));
  return {"", engine::loadSprite(path + "0"), engine::loadSprite(path + "1")};
}

StoreScreen& CastStore::store() const { return StoreScreen::gI(); }

const std::string& CastStore::title() const { return MyTT::cuahang; }

bool CastStore::start(Lists lists, std::optional<List> listAll, int first) {
  tabs_.clear();
  last_.reset();
  if (listAll) tabs_.push_back({ALL, std::move(*listAll)});
  // A tab keeps its list's number, because its place in tabs_ shifts when empty lists are left
  // out.
  for (size_t i = 0; i < lists.size(); ++i)
    if (!lists[i].empty()) tabs_.push_back({int(i), std::move(lists[i])});
  std::vector<TabRow::Tab> pictures;
  for (const TabItemControl& each : tabs_) pictures.push_back(pictureOf(each.typeTab));
  // The tabs are in rising order, with ALL as -1 in front. With tabs 0, 2 and 5, a `first` of 3
  // opens 5, and a `first` of 6 finds none and opens the first tab.
  const auto found = std::ranges::find_if(tabs_, [=](const auto& tab) { return tab.typeTab >= first; });
  store().open(*this, title(), pictures, found == tabs_.end() ? 0 : size_t(found - tabs_.begin()), cell());
  return !tabs_.empty();
}

void CastStore::chooseNothing() {
  last_.reset();
  store().chooseNothing();
}

int CastStore::openTab(size_t tab) {
  open_ = tab;
  // With no tabs at all the grid may still ask for tab 0, and gets no rows.
  return tab < tabs_.size() ? int(tabs_[tab].listItem.size()) : 0;
}

size_t CastStore::id(int row) const {
  const CastType& each = entry(row);
  // Packs kind, id and place into separate bits: 1, 2 and 3 give 4295098371. The unsigned casts
  // keep a negative value from filling the bits above its own. The shift by 32 needs a 64-bit
  // size_t.
  return size_t(uint8_t(each.type)) << 32 | size_t(uint16_t(each.idItem)) << 16 | uint16_t(each.index);
}

StoreLook CastStore::look(int row) const {
  StoreLook look = StoreKinds::lookOf(entry(row));
  adjust(entry(row), look);
  return look;
}

bool CastStore::use(int row) {
  const CastType& chosen = entry(row);
  const Key key(chosen.type, chosen.idItem, chosen.index);
  // The second choice of the same entry in a row confirms it. The key isn't cleared by a change of
  // tab, so the second choice may come from another list.
  if (last_ == key) {
    confirm(chosen);
    return true;
  }
  const bool isChosen = tryOn(chosen);
  // A refused entry isn't remembered, so choosing it again tries it on again instead of confirming
  // it.
  if (isChosen) last_ = key;
  return isChosen;
}

void CastStore::showDetails(int row) { StoreKinds::showDetails(entry(row)); }
