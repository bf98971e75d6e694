#pragma once
#include <cstdint>

#include "engine/core/Object.h"

// An action or a move that waits until a character is free for it.
struct PointMove {
  PointMove() = default;
  explicit PointMove(engine::Vec3 point) : pos(point) {}

  engine::Vec3 pos{-1};
  float angle = -1;
  int16_t action = -1, IDpet = -1;
  engine::Vec2 posExactly{0};  // of a seat, on the map
  engine::Ref<engine::Object> parent;

  // Of something that two do together.
  int32_t IDuser2 = -1;
  engine::Vec3 Pos_Interact{0}, Pos_Interact2{0};
  int16_t angle_interact = -1, angle_interact2 = -1;
  int16_t endActionFrom = 0, endActionTo = 0;
  int16_t IDFlyObj = 0;
  int16_t typeMove = 0;
  bool isNPCInteract = false;
};
