/*
 * Sorts the player's things into the tabs of the inventory and picks out the clothes that a search
 * wants. These are plain functions on the lists they are given and touch no screen, so a search
 * can run them in the background and pass its finds through tabsOf again.
 */
#include "client/inventory/InventoryTabs.h"

#include <algorithm>

#include "client/shop/ShopGoods.h"
#include "engine/text/letters.h"

// What no shop has a tab for lies with the accessories, cars too.
static CastStore::Tab tabOfSlot(int8_t zOrder) {
  const CastStore::Tab tab = ShopGoods::tabOf(zOrder);
  return tab == CastStore::ITEM_PHU ? CastStore::PHUKIEN : tab;
}

static int8_t entryKind(int8_t typeItem) {
  switch (typeItem) {
    case ItemInventory::ROCK:
      return CastType::UPDATE_ROCK;
    case ItemInventory::GIFT_OPEN:
      return CastType::GIFTOPEN;
    default:
      return CastType::ITEMKIT;
  }
}

InventoryTabs tabsOf(const std::vector<Inventory::Piece>& clothes, const MyVector<ItemInventory>& things) {
  InventoryTabs tabs;
  // Upgrades and rocks go into the entry, so that the character can wear the piece as it is owned.
  for (const auto& each : clothes)
    tabs.lists[tabOfSlot(each.zOrder)].push_back(
        CastType(each.id, CastType::CLOTH, each.particleUpgrade, each.listRock));
  auto& others = tabs.lists[CastStore::OTHER];
  for (const auto& each : things)
    others.push_back(CastType::of(entryKind(each.typeItem), each.ID, each.IDInfo));
  // Copied before the clothes are added, which puts things first; the loop therefore has to skip
  // OTHER, or they would appear twice.
  tabs.all = others;
  for (int tab = 0; tab < CastStore::BABY_CHUNG; ++tab)
    if (tab != CastStore::OTHER)
      tabs.all.insert(tabs.all.end(), tabs.lists[size_t(tab)].begin(), tabs.lists[size_t(tab)].end());
  return tabs;
}

std::vector<Inventory::Piece> searchPieces(const std::vector<Inventory::Piece>& clothes,
                                           const std::string& text, const std::vector<int16_t>& tagged) {
  std::vector<Inventory::Piece> found;
  // Both sides are put in lower case. An empty text is contained in every name and so finds all
  // clothes.
  const std::string wanted = engine::toLower(text);
  for (const auto& each : clothes)
    if (engine::toLower(each.name).find(wanted) != std::string::npos) found.push_back(each);
  // Goes by tag ID first, so these finds follow the order of the tag and not that of the wardrobe.
  for (const int16_t id : tagged)
    std::ranges::copy_if(clothes, std::back_inserter(found),
                         [id](const auto& each) { return each.id == id; });
  return found;
}

std::vector<Inventory::Piece> piecesWithRock(const std::vector<Inventory::Piece>& clothes, int16_t rock) {
  std::vector<Inventory::Piece> found;
  for (const auto& each : clothes)
    for (auto count = std::ranges::count(each.listRock, rock); count > 0; --count) found.push_back(each);
  return found;
}
