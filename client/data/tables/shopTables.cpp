/*
 * Builds the catalogue's shops from the nested rows of their files, laying all items in one flat
 * list while each tab keeps its way to its own: an ID in ShopTable, what add() returned in
 * SuportShopTable.
 */
#include "client/data/GameData.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SuportShopTable.h"

std::shared_ptr<ShopItemTab> ShopTable::getShopItemTab(int32_t ID) const {
  const int16_t id = int16_t(ID);
  // Tabs are found by one byte. Without the check an ID of 300 would wrap and find tab 44.
  return id == int8_t(id) ? listShopTabInfo.find(int8_t(id)) : nullptr;
}

void ShopTable::File::publish() {
  ShopTable& table = *GameData::gI().shops;
  table.listShopTabInfo = {};
  table.listShopInfo = {};
  for (Tab& tab : tabs) {
    for (ShopItemInfo& item : tab.items) {
      // The ID is taken before the item is moved away. The moved items still count in
      // tab.items.size() below.
      tab.info.listItem.push_back(item.ID);
      table.listShopInfo.add(std::move(item));
    }
    tab.info.countItem = int16_t(tab.items.size());
    table.listShopTabInfo.add(std::move(tab.info));
  }
}

void SuportShopTable::File::publish() {
  SuportShopTable& table = *GameData::gI().suportShops;
  table.listSuportShopInfo = {};
  table.listAllSuportItem = {};
  for (Shop& row : shops) {
    SuportShop shop{row.ID, std::move(row.nameButton), {}};
    for (Tab& tab : row.tabs) {
      for (SuportItem& item : tab.items)
        tab.info.listItem.push_back(table.listAllSuportItem.add(std::move(item)));
      shop.listTab.push_back(std::move(tab.info));
    }
    table.listSuportShopInfo.add(std::move(shop));
  }
}
