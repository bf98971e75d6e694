/*
 * Keeps what can be planted, found by an 8-bit id, with its price.
 */
#pragma once
#include "client/base/Price.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// What can be planted on the farm.
struct TreeIFarmnfo {
  int8_t IDTree = 0;
  std::string name;
  int32_t price = 0, price2 = 0;  // coins, gems
  int32_t lifeTime = 0;           // until it is ripe
  int16_t IDProduct = 0, productCount = 0;
  int16_t IDIcon = 0, IDModel = 0;
  int8_t LV = 0;
  int16_t XP = 0;

  // Gems go before coins: 100 and 5 cost 5 gems, 100 and 0 cost 100 coins, and 0 and 0 give
  // Money::None.
  Price cost() const {
    return price2 > 0 ? Price{Money::Gems, price2} : Price{price > 0 ? Money::Coins : Money::None, price};
  }

  // price2 comes last, not next to price.
  static void columns(auto& file, auto& tree) {
    file(tree.IDTree, trimmed(tree.name), tree.price, tree.lifeTime, tree.IDProduct, tree.productCount,
         tree.IDIcon, tree.IDModel, tree.LV, tree.XP, tree.price2);
  }
};

class TreeTable {
 public:
  // 258 would be looked up as 2.
  std::shared_ptr<TreeIFarmnfo> getTreeInfo(int32_t idTree) const { return treeList.find(int8_t(idTree)); }

  Records<&TreeIFarmnfo::IDTree> treeList;

  struct File {
    std::vector<TreeIFarmnfo> trees;
    static void columns(auto& file, auto& table) { file(counted<int8_t>(table.trees)); }
    void publish();
  };
};
