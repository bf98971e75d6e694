#pragma once
#include <stdexcept>
#include <string>

#include "engine/core/Clock.h"

// The client's chance. All of it comes from one place, so that a seed repeats a run.
struct MyRandom {
  // 0 to below - 1; 0 when there is no room.
  static int nextInt(int below) {
    if (below < 0) throw std::invalid_argument("a random number below " + std::to_string(below));
    return engine::gameClock().random(0, below);
  }
};
