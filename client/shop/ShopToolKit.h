#pragma once
#include <memory>
#include <vector>

#include "client/shop/SpotScreen.h"
#include "client/shop/WayBack.h"
#include "client/ui/Coverable.h"

class Figure;

// Useful things, sold where the player stands.
class ShopToolKit : public SpotScreen {
 public:
  static ShopToolKit& gI() { return engine::single<ShopToolKit>(); }
  ShopToolKit();

  int idShop = 0;  // as the server says
  static constexpr int kTownHouses = 100;
  int slot = 0;  // where a town house is to stand: the sign that was tapped

  void show() override;
  void takeAgain() override;

 private:
  void accepted() const;
  std::vector<int8_t> tabs_;
};

// The same in the room that shops have of their own.
class ShopHouseItemKit : public MyScreen, public Coverable {
 public:
  static ShopHouseItemKit& gI() { return engine::single<ShopHouseItemKit>(); }
  ShopHouseItemKit();
  ~ShopHouseItemKit() override;

  void show() override;
  void takeAgain() override;
  bool goesOn();  // with other goods, if it is open
  bool isLeaving() const { return IsCurrent() && wayBack_.isAsked(); }
  void exit();  // the server agrees
  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  void doBack();
  void sell(bool isAgain);
  std::vector<int8_t> tabs_;
  std::unique_ptr<Figure> defaultMirel_;
  WayBack wayBack_;
};
