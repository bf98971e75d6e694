#pragma once
#include <functional>

#include "client/shop/Basket.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class RecycledList;
}

// What is in the basket, and what it costs.
class SuportShopPopup : public Popup {
 public:
  static SuportShopPopup& gI() { return engine::single<SuportShopPopup>(); }
  SuportShopPopup() { SetNewUI(); }

  // `changed` hears that something was taken out, `accepted` that all of it is to be bought.
  void start(Basket& basket, std::function<void()> changed, std::function<void()> accepted);
  void SetNewUI() override;

 private:
  void setInfo();
  void fill(engine::Object& cell, const Basket::Entry& entry);
  void RemoveItem(int16_t id);
  Basket* basket_ = nullptr;
  std::function<void()> changed_, accepted_;

 public:  // bound from the template
  engine::Ref<engine::RecycledList> content;
  engine::Ref<engine::Label> txtTitle, txtCoin, txtGem;
  MyButton btnLeft, btnRight;
};
