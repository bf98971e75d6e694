#pragma once
#include <deque>

#include "engine/core/math.h"

// How the car of somebody else gets to where the server says: ten times a second it hears of a new place.
class RemoteMove {
 public:
  struct Pose {
    engine::Vec3 position, angles;
  };

  // The velocity is in metres a second: it is ahead of what was told by then.
  void add(const Pose& told, engine::Vec3 velocity);
  // Each physics step: where it is next.
  Pose next(const Pose& now);

  // Through one state after the other, five steps each, and it waits where none has come.
  bool isQueue = false;

 private:
  Pose ease(const Pose& now);
  Pose walk(const Pose& now);

  Pose to_{};
  bool isTold_ = false;
  engine::Vec3 speed_{0};
  float smoothTime_ = 1;  // seconds: the first state is far away

  std::deque<Pose> states_;
  Pose by_{};  // a step
  int steps_ = 0;
};
