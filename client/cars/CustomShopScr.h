#pragma once
#include <memory>

#include "client/shop/CastStore.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/ui/MyScreen.h"

class Figure;

// Where the player has the own car painted. Decals and colours are tried on a copy of it, with the player at
// the wheel.
class CustomShopScr : public MyScreen, private CastStore {
 public:
  static CustomShopScr& gI() { return engine::single<CustomShopScr>(); }
  CustomShopScr();
  ~CustomShopScr() override;

  static SelectedTypeMoneyBuy::Offer offerOf(const ItemPart& style);
  void GetModCar();  // without a car on the road nothing opens

  std::unique_ptr<Figure> preview;  // at the wheel, once its car has come

  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  void ShowInventoryCarMod();
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  void closeStore() override { goBack(); }
};
