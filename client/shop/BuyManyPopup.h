#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/base/Price.h"
#include "client/data/pictures.h"
#include "client/ui/Popup.h"

namespace engine {
class InputField;
class Label;
}  // namespace engine
class LatePicture;

// Asks how many of a thing are to be bought, and for which money.
class BuyManyPopup : public Popup {
 public:
  static BuyManyPopup& gI() { return engine::single<BuyManyPopup>(); }
  BuyManyPopup() { SetNewUI(); }

  using Buy = std::function<void(int32_t count, Money money)>;
  void start(const std::string& name, PictureOf picture, std::vector<Price> prices, Buy buy);

  void SetNewUI() override;

 private:
  void setCountBuy();  // as it is typed
  void paintPrices();
  std::vector<Price> prices_;
  Buy buy_;
  int32_t countBuy_ = 1;

 public:  // bound from the template
  engine::Ref<engine::Label> nameItem;
  engine::Ref<LatePicture> icon;
  engine::Ref<engine::InputField> tf;
  engine::Ref<engine::Object> objXu, objLuong;
};
