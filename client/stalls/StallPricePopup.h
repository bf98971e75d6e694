#pragma once
#include <array>
#include <functional>

#include "client/data/pictures.h"
#include "client/stalls/ItemShopSell.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
}  // namespace engine
class LatePicture;

// For how much, and how many of a thing are to be sold at the stall. It tells the fee.
class StallPricePopup : public Popup {
 public:
  static StallPricePopup& gI() { return engine::single<StallPricePopup>(); }
  StallPricePopup() { SetNewUI(); }

  using Offer = std::function<void(const ItemShopSell&)>;
  void start(const ItemShopSell& item, const std::string& name, PictureOf picture, Offer offer);

  void update() override;
  void SetNewUI() override;

 private:
  // A number that is typed, or changed by two buttons, the faster the longer they are held.
  struct Number {
    int32_t value = 1, least = 1, most = 1;
    int step = 0;   // -1 or 1 while a button is held
    int held = -1;  // steps
  };
  void bind(size_t which, const char* path);
  void change(size_t which, int64_t to);
  void paint();
  void paintNumbers();

  std::array<Number, 2> numbers_;  // the price, the count
  ItemShopSell item_;
  Offer offer_;

 public:  // bound from the template
  engine::Ref<LatePicture> icon;
  engine::Ref<engine::Label> txtName;
  std::array<engine::Ref<engine::InputField>, 2> fields;
  engine::Ref<engine::Object> objTotal, objFee;
  MyButton btnLeft, btnRight;
};
