#pragma once
#include "client/earlier/danceLobby.h"

// The same for the rooms to race in. Today's layout has RaceFindRoomScreen and RaceCreateRoomPopUp.

struct RaceFindRoomController : FindRoomCotroller {
  void created() override;

  void QUICKPLAY();
  void PRACTICE();

  engine::Ref<engine::Label> practice;

 private:
  void opens(const char* button, const char* panel);
};

struct RaceCreateRoomSrc : CreateRoomSrc {};
