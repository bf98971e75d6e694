#pragma once
#include "client/shop/StoreLook.h"
#include "engine/core/Object.h"

class StoreScreen;
namespace engine {
class Label;
class Picture;
class Rect;
}  // namespace engine

// A cell of the store's grid. The chosen one has a button, and a smaller picture.
class ShopItem : public engine::Behaviour {
 public:
  void SetInfo(StoreLook look, StoreScreen& store, int row);
  void Expand(bool isExpanded);

  void created() override;
  void frame() override;  // until its picture has come
  void Click();
  void BtnMua_Click();
  void BtnInfo_Click();

 private:
  void showUse();
  void showFoot(bool hasButton);
  void arrange(bool hasButton);
  void showRocks();
  StoreLook look_;
  StoreScreen* store_ = nullptr;
  int row_ = 0;
  bool hasPicture_ = false;
  float aboveFoot_ = 0;  // where the picture stands over a price or button; without, it is in the middle
  float price_ = 0;

 public:  // bound from the template
  engine::Ref<engine::Object> unfocus, focus, objPrice, objRocks, objLock, btnInfo, btnMua, btnSuDung;
  engine::Ref<engine::Picture> icon, rimgStatus, objToggle;
  engine::Ref<engine::Label> txtOld, txtBtnMua, txtBtnSuDung, txtNumItem, txtLevel;
};
