#pragma once
#include <functional>
#include <vector>

#include "client/ui/Popup.h"

class OverObject;

// What can be done with a thing of the home: a fan of buttons around it.
class EditGoodsPopup : public Popup {
 public:
  static EditGoodsPopup& gI() { return engine::single<EditGoodsPopup>(); }

  struct HouseAction {
    const char* img;
    std::function<void()> perform;
    bool staysOpen = false;  // for more of it
  };
  void start(engine::Object& around, std::vector<HouseAction> actions, float raise = 0);
  void end();
  void update() override;
  void SetNewUI() override;
  void InitUI() override;

  engine::Ref<engine::Object> Fan;  // bound from the template

 private:
  void perform(size_t index);
  std::vector<HouseAction> actions_;
  engine::Ref<OverObject> place_;
};
