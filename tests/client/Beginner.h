#pragma once
#include <cmath>

#include "client/racing/RaceCarObj.h"
#include "engine/core/Loop.h"

// Somebody at the wheel who only steers, with the two buttons and not at once.
struct Beginner {
  RaceCarObj& car;
  engine::Ref<WayPoint> at;  // whose way he is on
  double next = 0;           // when he looks again

  void look() {
    constexpr double kReaction = 0.2;  // seconds
    constexpr float kAhead = 350, kNoticed = 6;
    if (engine::loop().seconds() < next) return;
    next = engine::loop().seconds() + kReaction;
    const engine::Vec3 here = car.object().position();
    if (at->main.DisToNext(here) < kAhead) at = at->main.end;
    const engine::Vec3 aim = at->main.GetPos(0, std::max(at->main.DisToNext(here) - kAhead, 0.f));
    const engine::Vec3 way = car.object().directionToLocal(aim - here);
    const float angle = glm::degrees(std::atan2(way.x, way.z));
    angle < -kNoticed ? car.InputLeft() : car.StopInputLeft();
    angle > kNoticed ? car.InputRight() : car.StopInputRight();
  }
};
