#pragma once
#include <cstdint>

#include "engine/core/math.h"

// What somebody does with another when the server says so: a gardener shakes hands, a seller serves.
struct Interaction {
  struct Role {
    int32_t id = 0;            // 0: nobody
    engine::Vec3 position{0};  // zero: where it stands
    int16_t angle = -1;        // -1: as it looks
    int16_t endAction = 0;     // what it does then; 0: it stands
    bool isKept = false;       // it returns to what and where it was
  };
  Role first, second;
  int16_t action = 0;
  int16_t IDFlyObj = 0;  // what flies from the first to the second; 0: nothing
};
void onSetInteractNPC(const Interaction& what);      // both go to their places first
void onActionInterractNPC(const Interaction& what);  // at once

// A place to stand at, in place of a seat: walk there, turn, act.
constexpr int16_t kStandsThere = 100, kStandsThereToo = 101;
void actAtPoint(int32_t id, int16_t action, int16_t angle, engine::Vec2 point);
