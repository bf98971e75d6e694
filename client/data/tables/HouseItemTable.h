#pragma once
#include <optional>

#include "client/base/Price.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// Furniture of the house or the yard, or food for the stables.
struct HouseItemInfo {
  static constexpr int8_t KIND_INSIDE = 1, KIND_OUTSIDE = 2;
  // Tabs of the shops.
  static constexpr int8_t ALL = 0, GHE = 1, BAN = 2, GIUONG = 3, DEN = 4, DO_DIEN = 5, TU = 6, TRANG_TRI = 7,
                          NHA_VESINH = 8, NHA_BEP = 9, TUONG = 10, GACH = 11, STABLE = 100, STABLE_FOOD = 101,
                          STABLE_ITEM = 102;

  int16_t IDInfo = 0;
  int8_t KindInOut = 0;
  std::string name, info;
  int32_t price = 0, price2 = 0;  // coins, gems
  int32_t priceSale = 0;          // 0: none
  int8_t typeInfo = 0;            // its label
  int8_t moneyType = 0;
  int16_t IDIcon = 0, IDModel = 0;
  int8_t w = 0, h = 0;  // cells
  int8_t type = 0, tab = 0;
  int16_t action = 0;
  bool isNew = true;

  // In gems if it has a price in them, also on sale. Without a price it is not sold.
  Price cost() const {
    const Money money = price2 > 0 ? Money::Gems : price > 0 ? Money::Coins : Money::None;
    return {money, priceSale > 0 ? priceSale : std::max(price, price2)};
  }

  // What its owner gets for it, where the server has this rule: half of what it costs, in coins.
  Price resale() const {
    constexpr int kGem = 100;  // coins
    return {Money::Coins, cost().amount * (cost().money == Money::Gems ? kGem : 1) / 2};
  }

  static void columns(auto& file, auto& item) {
    file(item.IDInfo, trimmed(item.name), item.price, item.price2, item.IDIcon, item.IDModel, item.w, item.h,
         item.type, item.tab, as<int8_t>(item.action));
  }
};

// The animals of one kind of stable.
struct StableInfo {
  static constexpr int16_t kYoung = 200;  // is added to its picture for that of a young one

  int16_t IDinfo = 0;  // the stable's among the furniture
  std::string namePet;
  int8_t typeMoney = 0;
  int32_t money = 0;
  int16_t IDimagePet = 0, IDmodel = 0;
  int8_t maxSize = 0;                  // how many a stable holds
  float vPet = 0;                      // a physics step
  float distanceMove = 0;              // from the middle of the stable
  int8_t timeEatGrow = 0;              // feedings until it is grown up
  float timeHarvest = 0, timeExp = 0;  // seconds: to eat, to live
  int16_t IDproduct = 0, IDfood = 0, lvUnlock = 0, exp = 0;

  Price cost() const { return {typeMoney == 0 ? Money::Coins : Money::Gems, money}; }

  static void columns(auto& file, auto& animal) {
    file(animal.IDinfo, animal.namePet, animal.typeMoney, animal.money, animal.IDimagePet, animal.IDmodel,
         animal.maxSize, as<int8_t>(animal.vPet, 20), as<int8_t>(animal.distanceMove), animal.timeEatGrow,
         as<int32_t>(animal.timeHarvest), as<int32_t>(animal.timeExp), animal.IDproduct, animal.IDfood,
         animal.lvUnlock, animal.exp);
  }
};

class HouseItemTable {
 public:
  std::shared_ptr<HouseItemInfo> getHouseItemInfo(int32_t IDInfo, int32_t kindInOut) const;

  Records<&HouseItemInfo::IDInfo> houseItemList, houseItemListOutSide;
  Records<&StableInfo::IDinfo> listStableInfo;
  Records<&HouseItemInfo::IDInfo> listStableFoodInfo;
  bool ownerCanHeal = false, ownerCanBuff = false;  // animals

  struct File {
    struct Sale {
      int16_t IDInfo = 0;
      int8_t typeInfo = 0;
      int32_t priceSale = 0;
      static void columns(auto& file, auto& sale) { file(sale.IDInfo, sale.typeInfo, sale.priceSale); }
    };
    struct Sales {
      std::vector<Sale> outside, inside;
      static void columns(auto& file, auto& sales) { file(sales.outside, sales.inside); }
    };
    struct Stables {
      std::vector<StableInfo> animals;
      std::vector<HouseItemInfo> foods;
      static void columns(auto& file, auto& stables) {
        file(stables.animals, counted<int16_t>(stables.foods, [](auto& file, auto& food) {
               file(food.IDInfo, trimmed(food.name), trimmed(food.info), food.moneyType, food.price,
                    food.IDIcon);
             }));
      }
    };
    struct Owner {
      bool canHeal, canBuff;
      static void columns(auto& file, auto& owner) { file(owner.canHeal, owner.canBuff); }
    };
    std::vector<HouseItemInfo> outside, inside;
    std::optional<Sales> sales;
    std::optional<Stables> stables;  // without them, and without the owner's, the old ones stay
    std::optional<Owner> owner;

    static void columns(auto& file, auto& table) {
      file(table.outside, table.inside, table.sales, table.stables, table.owner);
    }
    void publish();
  };
};
