#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Singles.h"
#include "engine/core/math.h"

// The room that was joined last, and the way home after every login.
class ReconnectInfo {
 public:
  static ReconnectInfo& gI() { return engine::single<ReconnectInfo>(); }

  int JoinHandler = 0, JoinParkRoom = 0, JoinParkBoard = 0;
  std::string JoinParkPass;
  engine::Vec3 JoinParkPos{0};

  void checkReconnect(int32_t IDUser);  // of the own character
  void ReJoinHome(int32_t IDUser);
};
