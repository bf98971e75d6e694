#pragma once
#include <cstdint>

#include "engine/core/Singles.h"

// The server decides who reads the game connection next; whatever asked for that reader then goes on.
class GlobalLogicHandler {
 public:
  static GlobalLogicHandler& gI() { return engine::single<GlobalLogicHandler>(); }
  // Canvas::GLOBAL_TYPE, PARK_TYPE or HOUSE_TYPE; any other kind is only noted.
  void onHandler(int8_t handler);
};
