/*
 * Keeps the shops' tabs and their items in two separate indexes, one by shop id and one by item
 * id. The file nests whole item records in each tab, whereas the ShopItemTab that stays in the
 * table has room for 16-bit numbers only.
 */
#pragma once
#include "client/base/Price.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// The shops of food and of useful things.
struct ShopItemInfo {
  int16_t ID = 0, IDimage = 0;
  std::string name, info;
  int8_t typeShop = 0;
  int16_t countItem = 0;  // where houses are sold: the house's model
  std::string timeUse;
  int8_t typeInfo = 0, moneyType = 0;
  int32_t money = 0;
  std::string utfBuyItem;  // asked before it is bought
  Price cost() const { return Price::fromZero(moneyType, money); }

  static void columns(auto& file, auto& item) {
    file(item.ID, item.IDimage, item.name, item.info, item.typeShop, item.countItem, item.timeUse,
         item.typeInfo, item.moneyType, item.money, item.utfBuyItem);
  }
};

struct ShopItemTab {
  int8_t IDshop = 0;
  int16_t IDimage = 0;
  std::string NameShop;
  int16_t countItem = 0;
  // Neither this nor countItem is read by File::Tab::columns, which fills just the three fields
  // above them.
  std::vector<int16_t> listItem;
};

class ShopTable {
 public:
  std::shared_ptr<ShopItemTab> getShopItemTab(int32_t ID) const;
  // Ids must fit 16 bits, since 65537 would be looked up as 1.
  std::shared_ptr<ShopItemInfo> getShopItemInfo(int32_t ID) const { return listShopInfo.find(int16_t(ID)); }

  Records<&ShopItemTab::IDshop> listShopTabInfo;
  Records<&ShopItemInfo::ID> listShopInfo;

  struct File {
    struct Tab {
      ShopItemTab info;
      std::vector<ShopItemInfo> items;
      static void columns(auto& file, auto& tab) {
        file(tab.info.IDshop, tab.info.IDimage, tab.info.NameShop, tab.items);
      }
    };
    std::vector<Tab> tabs;
    // The number of tabs is given as an int8_t; the items in a tab use the default form.
    static void columns(auto& file, auto& table) { file(counted<int8_t>(table.tabs)); }
    void publish();
  };
};
