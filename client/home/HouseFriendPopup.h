#pragma once
#include <vector>

#include "client/social/FriendList.h"
#include "client/ui/MyButton.h"
#include "client/ui/Popup.h"

// Whom to visit: a friend, or one of the homes that the server shows as samples.
class HouseFriendPopup : public Popup {
 public:
  static HouseFriendPopup& gI() { return engine::single<HouseFriendPopup>(); }
  HouseFriendPopup() { SetNewUI(); }

  void start();
  void Next_Click();
  void SetNewUI() override;
  void InitUI() override;

  std::vector<Friend> listAdminHouse;
  bool curTypeList = false;  // the samples are shown

 private:
  void visit(const Friend& owner);

 public:  // bound from the template
  engine::Ref<engine::Object> Content;
  engine::Ref<engine::Label> TxtTitle;
  MyButton back, next;
};
