#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Singles.h"

// The wedding in whose hall the player is.
struct Wedding {
  static Wedding& gI() { return engine::single<Wedding>(); }

  static constexpr int8_t STATE_WELCOME = 1, STATE_WEDDING = 2, STATE_DANCE = 3;
  bool isOnWedding = false;  // false: what follows is that of an earlier one
  int8_t stateWedding = STATE_WELCOME;
  int32_t idGroom = 0, idBride = 0;
  std::string names;  // as far as the two have been seen there: some guests come before them, and some after
  int16_t MapID = 0;

  bool isOfCouple(int32_t id) const { return isOnWedding && (id == idGroom || id == idBride); }
};
