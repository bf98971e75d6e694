#pragma once
#include <string>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class InputField;
class Picture;
}  // namespace engine

// A new room: its name, a password if it shall have one, how it looks, and the mode of its dances.
class CreateRoomPopUp : public Popup {
 public:
  static CreateRoomPopUp& gI() { return engine::single<CreateRoomPopUp>(); }

  void start() { show(); }
  void SetNewUI() override;
  void InitUI() override;

  std::string rememPass;  // of the last room that was opened
  int indexWaitRoom = 0, indexMode = 0;

 private:
  void create();
  void showChoices();
  void step(int by);
  void stepMode(int by);

 public:  // bound from the template
  MyButton btnAccept, btnMode, btnModeBefore, btnLeft, btnRight;
  engine::Ref<engine::InputField> ipNameRoom, ipPass;
  engine::Ref<engine::Picture> rimgPhongCho;
  engine::Ref<engine::Label> txtInfo, txtMode, txtRoom;
};
