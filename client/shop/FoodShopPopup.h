#pragma once
#include <memory>
#include <vector>

#include "client/ui/Dialog.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class RecycledList;
}
struct ShopItemInfo;

// A menu card. The server says which, and whether what is tapped is asked about before it is bought.
class FoodShopPopup : public Dialog {
 public:
  static FoodShopPopup& gI() { return engine::single<FoodShopPopup>(); }

  enum Sell { STORE, SHOP };  // asks first, buys at once
  void start(int typeSell, std::vector<int8_t> tabs);

  void SetNewUI() override;
  void InitUI() override;
  void update() override;

 private:
  struct Dish {
    std::shared_ptr<ShopItemInfo> item;
    int8_t tab;  // under which it is sold
  };
  void fill(engine::Object& cell, const Dish& dish);
  void BuyFoodShop(const Dish& dish);
  void BtnBack_Click();

  int typeSell_ = STORE;
  int8_t idTab_ = 0;
  std::vector<Dish> food_;

 public:  // bound from the template
  MyButton btnBack;
  engine::Ref<engine::Label> txtTitle;
  engine::Ref<engine::RecycledList> content;
  engine::Ref<engine::Object> objMoney;
};
