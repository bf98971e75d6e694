#pragma once
#include <cstdint>

#include "engine/core/Singles.h"

// What the server defines, and how far the client has come with fetching it.
class GameData {
 public:
  static GameData& gI() { return engine::single<GameData>(); }

  static constexpr int32_t STEP_GETIP = 1, STEP_CONNECT = 2, STEP_CHECK_DATA = 3, STEP_DOWN_DATA = 4,
                           STEP_LOAD_DATA = 5, STEP_SELECT_SV = 6, STEP_LOGIN = 7, STEP_RECONNECT = 8;
  static constexpr const char* SK = "0";  // goes along with device and installation

  int32_t currentStepLogin = 0;
  bool isStart = true;  // the next answer "global reader" starts the check of the tables
};
