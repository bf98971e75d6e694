#pragma once
#include "client/shop/StoreLook.h"
#include "engine/core/Object.h"

class StoreScreen;
namespace engine {
class Label;
class Picture;
class Rect;
}  // namespace engine

// A cell of the store's grid. The chosen one is longer and has a button.
class ShopItem : public engine::Behaviour {
 public:
  static constexpr float kHigh = 260, kLonger = 80;

  void SetInfo(StoreLook look, StoreScreen& store, int row);
  bool Expand(bool isExpanded);  // whether it is longer now: not without a button

  void created() override;
  void frame() override;  // until its picture has come
  void Click();
  void BtnMua_Click();
  void BtnInfo_Click();

 private:
  void showUse();
  void showFoot();
  void showRocks();
  StoreLook look_;
  StoreScreen* store_ = nullptr;
  int row_ = 0;
  bool hasPicture_ = false;
  float aboveFoot_ = 0;  // where the picture stands over a price or button; without, it is in the middle

 public:  // bound from the template
  engine::Ref<engine::Object> unfocus, focus, objPrice, objPriceSale, objRocks, objLock, btnInfo, btnMua,
      btnSuDung;
  engine::Ref<engine::Picture> icon, rimgStatus, objToggle;
  engine::Ref<engine::Label> txtPriceSale, txtBtnMua, txtBtnSuDung, txtNumItem, txtLevel;
};
