#pragma once
#include <cstdint>

#include "engine/core/math.h"

// Where a character goes. Points of the map are (x, z) of the world.
struct Position {
  Position() = default;
  explicit Position(engine::Vec2 pos) : pos(pos) {}

  int32_t direct = -1;
  int16_t action = 0;  // what it changes to there: 0 walking, 1 swimming; pets have their own
  engine::Vec2 pos{0};
  engine::Vec2 posExactly{0};  // what the server is told
  engine::Quat angle{1, 0, 0, 0};
};
