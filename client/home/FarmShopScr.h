#pragma once
#include "client/home/HomeShop.h"

struct TreeIFarmnfo;

// Seeds. One is chosen; then each tap on a plot plants it, until the player goes back.
class FarmShopScr : public HomeShop {
 public:
  static FarmShopScr& gI() { return engine::single<FarmShopScr>(); }
  FarmShopScr() { IDscreen = 27; }

  void startShopTreeFarm();
  void updateKey() override;
  // The first planting of a choice is charged here; the server tells what the others cost.
  bool takeFirst() { return std::exchange(isFirst_, false); }

 private:
  int openTab(size_t tab) override;
  StoreLook look(int row) const override;
  void use(int row) override;
  void showDetails(int row) override;
  void browse() override;

  std::vector<std::shared_ptr<TreeIFarmnfo>> seeds_;
  int idTree_ = -1;  // that is planted; -1: none is chosen
  bool isFirst_ = false;
  ItemDrag finger_;
};
