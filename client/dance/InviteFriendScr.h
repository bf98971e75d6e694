#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class RecycledList;
}

// Whom the host asks into the room: players who look at the list of rooms.
class InviteFriendScr : public Popup {
 public:
  static InviteFriendScr& gI() { return engine::single<InviteFriendScr>(); }

  struct PlayerRequest {
    int32_t ID = 0;
    std::string name;
    int16_t lv = 0;
    int8_t gender = 0;
    bool isSelected = false;
  };
  void MakeListInvite(std::vector<PlayerRequest> players);  // the server's answer
  void CheckAll();                                          // each changes
  void AcceptInvite_Click();

  void SetNewUI() override;
  void InitUI() override;

 private:
  void fill(engine::Object& row, const PlayerRequest& player);
  void showPlayers();

  std::vector<PlayerRequest> players_;
  bool isAllChecked_ = false;

 public:  // bound from the template
  engine::Ref<engine::RecycledList> Content;
  engine::Ref<engine::Label> NameUI, LevelUI, GioiTinhUI;
  MyButton btnInvite, ticker;
};
