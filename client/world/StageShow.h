#pragma once
#include "engine/core/Singles.h"

// What the lights and speakers of a stage follow.
struct StageShow {
  static StageShow& gI() { return engine::single<StageShow>(); }
  bool isShowTime = false;  // the part of a dance in which they play along; the dance sets it
  bool isDanced = false;    // a match goes on: it moves the people, and nobody does anything else
  bool hasEffects = true;   // a setting of the player
};
