#pragma once
#include "client/home/HouseItem.h"
#include "client/ui/Popup.h"

// What can be done with a thing of the home: a fan of buttons around it.
class EditGoodsPopup : public Popup {
 public:
  static EditGoodsPopup& gI() { return engine::single<EditGoodsPopup>(); }
  EditGoodsPopup() { SetNewUI(); }

  void start(HouseItem& item);
  void end();
  void update() override;
  void SetNewUI() override;

  engine::Ref<engine::Object> Fan;  // bound from the template

 private:
  engine::Ref<HouseItem> item_;
};
