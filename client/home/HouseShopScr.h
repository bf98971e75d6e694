#pragma once
#include "client/base/Price.h"
#include "client/home/HomeShop.h"

struct HouseItemInfo;

// What one buys for the side of the home that shows: for oneself, or in others' homes as a present.
class HouseShopScr : public HomeShop {
 public:
  static HouseShopScr& gI() { return engine::single<HouseShopScr>(); }
  HouseShopScr() { IDscreen = 28; }

  void startHouse();
  void update() override;

  Price priceCellFarm;        // of the next plot
  bool isResaleTold = false;  // the server pays for what is sold as HouseItemInfo::resale() says
  void onPlotPrice(Price price);

  struct Space {  // how much of the side is used
    int16_t usedSpace = 0, subSpace = 0, usedSpaceStable = 0, subSpaceStable = 0;
  };
  Space space;
  static void askSpace();  // the server tells

 private:
  using Goods = std::vector<std::shared_ptr<const HouseItemInfo>>;
  void addInside();
  void addOutside();
  void showSpace();

  int openTab(size_t tab) override;
  StoreLook look(int row) const override;
  void use(int row) override;
  void showDetails(int row) override;
  void agree(const HouseItem& item) override;

  std::vector<Goods> storeList_;  // by their tabs
  size_t tab_ = 0;
  std::shared_ptr<const HouseItemInfo> chosen_;
};
