#pragma once
#include <memory>

#include "client/shop/CastStore.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/ui/Coverable.h"
#include "client/ui/MyScreen.h"

class Figure;

// Where the player has the own car painted. Decals and colours are tried on a copy of it, with the player at
// the wheel.
class CustomShopScr : public MyScreen, public Coverable, private CastStore {
 public:
  static CustomShopScr& gI() { return engine::single<CustomShopScr>(); }
  CustomShopScr();
  ~CustomShopScr() override;

  static SelectedTypeMoneyBuy::Offer offerOf(const ItemPart& style);
  void GetModCar();  // without a car on the road nothing opens
  void takeAgain() override;

  std::unique_ptr<Figure> preview;  // at the wheel, once its car has come

  void update() override;
  void updateKey() override;
  bool goBack() override;

 private:
  void ShowInventoryCarMod(int tab);
  bool tryOn(const CastType& entry) override;
  void confirm(const CastType& entry) override;
  void closeStore() override { goBack(); }
};
