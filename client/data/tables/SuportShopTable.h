/*
 * Keeps shops made up of tabs, and an index of the items of all shops by id. Tabs and index point
 * to the same records, so a change made through one is seen through the other. The file's own Shop
 * and Tab hold plain items instead, which publish has to turn into shared ones.
 */
#pragma once
#include "client/base/Price.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// Shops in which several things are chosen and bought together.
struct SuportItem {
  int16_t ID = 0, IDimage = 0;
  std::string name, info;
  int8_t typeShop = 0;
  int16_t countItem = 0;
  std::string timeUse;
  int8_t typeInfo = 0, moneyType = 0;
  int32_t money = 0, SaleOffMoney = 0;  // only the first is paid; the details name both
  std::string utfBuyItem;
  bool isMultiBuy = false;
  Price cost() const { return Price::fromZero(moneyType, money); }

  static void columns(auto& file, auto& item) {
    file(item.ID, item.IDimage, item.name, item.info, item.typeShop, item.countItem, item.timeUse,
         item.typeInfo, item.moneyType, item.money, item.SaleOffMoney, item.utfBuyItem, item.isMultiBuy);
  }
};

struct SuportTabItem {
  int16_t idTab = 0, idImgTab = 0, idImgTabFocus = 0;
  bool isMultiSelect = false, isForceSelect = false;
  // Not filled by File::Tab::columns, which reads the items as plain values next to it.
  std::vector<std::shared_ptr<SuportItem>> listItem;
};

struct SuportShop {
  int8_t ID = 0;
  std::string nameButton;
  std::vector<SuportTabItem> listTab;
};

class SuportShopTable {
 public:
  // Shop ids must fit 8 bits: 257 would be looked up as 1.
  std::shared_ptr<SuportShop> getSuportShopInfo(int32_t idShop) const {
    return listSuportShopInfo.find(int8_t(idShop));
  }
  // Searches across all shops and tabs. Of several items with one id, the one added first is
  // found.
  std::shared_ptr<SuportItem> findSuportItem(int32_t id) const { return listAllSuportItem.find(int16_t(id)); }

  Records<&SuportShop::ID> listSuportShopInfo;
  Records<&SuportItem::ID> listAllSuportItem;  // the same records as in the tabs

  struct File {
    struct Tab {
      SuportTabItem info;
      std::vector<SuportItem> items;
      static void columns(auto& file, auto& tab) {
        file(tab.info.idTab, tab.info.idImgTab, tab.info.idImgTabFocus, tab.info.isMultiSelect,
             tab.info.isForceSelect, tab.items);
      }
    };
    // Mirrors SuportShop, with File::Tab in place of SuportTabItem.
    struct Shop {
      int8_t ID = 0;
      std::string nameButton;
      std::vector<Tab> tabs;
      static void columns(auto& file, auto& shop) {
        file(shop.ID, shop.nameButton, counted<int8_t>(shop.tabs));
      }
    };
    std::vector<Shop> shops;
    static void columns(auto& file, auto& table) { file(counted<int8_t>(table.shops)); }
    void publish();
  };
};
