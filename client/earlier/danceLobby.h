#pragma once
#include "engine/core/Object.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"

// What drives the list of rooms and the window for a new one in scenes of the earlier layout, which bring
// these objects along. The layout of today has FindRoomScreen and CreateRoomPopUp.

struct FindRoomCotroller : engine::Behaviour {
  void created() override;
  void frame() override;

  void back_Click();  // to the square
  void CREATEROOM();
  void QUICKPLAY();
  void end();

  int indexMode = 0, indexType = 0;  // the filter
  engine::Ref<engine::Label> quickPlay, createRoom, acceptSearch, acceptLogin;
  engine::Ref<engine::InputField> number, password;
};

struct CreateRoomSrc : engine::Behaviour {
  void created() override;
  void end();
};
