#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Singles.h"

// How one stands and moves on land, in water or in the air.
struct ActionDefault {
  int16_t actionMove_type = -1, actionIdle = -1;
  float v = 0.7f;  // world units a physics step
};

// What the server says about how characters behave by themselves.
class ActionManager {
 public:
  static ActionManager& gI() { return engine::single<ActionManager>(); }

  std::vector<ActionDefault> listActionDefault;  // by Base::TYPE_WALK, TYPE_SWIM, TYPE_FLY
};
