#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Label;
class RecycledList;
}  // namespace engine

// Whom to visit: a friend, or one of the homes that the server shows as samples.
class HouseFriendPopup : public Popup {
 public:
  static HouseFriendPopup& gI() { return engine::single<HouseFriendPopup>(); }
  HouseFriendPopup() { SetNewUI(); }

  void start();
  void Next_Click();
  void SetNewUI() override;
  void InitUI() override;

  struct Owner {
    int32_t id = 0;
    std::string name;
  };
  std::vector<Owner> listAdminHouse;
  bool curTypeList = false;  // the samples are shown

 private:
  void visit(const Owner& owner);

 public:  // bound from the template
  engine::Ref<engine::Label> TxtTitle;
  engine::Ref<engine::RecycledList> Content;
  MyButton back, next;
};
