#pragma once
#include <string>

#include "client/racing/RaceRoomInfo.h"
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class RecycledList;
}  // namespace engine

// A new room to race in. On the first page one chooses its map, on the second one its name, a password if it
// shall have one, and whether teams race.
class RaceCreateRoomPopUp : public Popup {
 public:
  static RaceCreateRoomPopUp& gI() { return engine::single<RaceCreateRoomPopUp>(); }

  void SetNewUI() override;
  void InitUI() override;

  std::string rememPass;      // of the last room that was opened
  int32_t IdRoomSelect = -1;  // the chosen map, also for the next time: the first one to begin with
  int32_t indexMode = RaceRoomInfo::SOLO_RACE;

 private:
  void fill(engine::Object& card, const RacingRoute& map);
  void acceptMap();
  void changeMode();
  void showMode();
  void create();

 public:  // bound from the template
  MyButton btnConfirmMap, btnAccept, btnMode;
  engine::Ref<engine::Object> mapSelectPU, roomInfoPU;
  engine::Ref<engine::RecycledList> contentSelectPU;
  engine::Ref<engine::InputField> ipNameRoom, ipPass;
  engine::Ref<engine::Label> txtMap, txtInfo, txtMode;
};
