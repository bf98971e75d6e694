#pragma once
#include <string>

#include "client/racing/RaceRoomInfo.h"
#include "client/ui/MyScreen.h"

// A room to race in: who is there and ready, and which track the host has chosen.
class RaceWaitingRoomScr : public MyScreen {
 public:
  static RaceWaitingRoomScr& gI() { return engine::single<RaceWaitingRoomScr>(); }

  RaceRoomInfo InfoCurRoom;  // where the player is, or is going
  // Asks the server for a place in it, and remembers both for a new connection.
  void join(const RaceRoomInfo& room, const std::string& pass);
  bool isThere() const;  // also while another screen covers it
};
