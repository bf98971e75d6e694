#pragma once
#include <string>
#include <vector>

#include "client/racing/RaceRoomInfo.h"
#include "client/ui/MyScreen.h"

// The lobby: the list of the rooms to race in, and practice alone.
class RaceFindRoomScreen : public MyScreen {
 public:
  static RaceFindRoomScreen& gI() { return engine::single<RaceFindRoomScreen>(); }

  void enter();                          // through the gate, or from the race store
  void ExitRaceFindRoomScreen();         // hides it: a practice run begins
  int32_t RaceMode = -1, typeMode = -1;  // the filter; -1: all
  std::string rememPass;                 // typed for the last search by number
};
