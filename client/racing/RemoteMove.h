#pragma once
#include <deque>
#include <optional>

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
  float silence() const { return time_; }  // seconds since the last state, or else the first step

  // Through one state after the other, five steps each, and it waits where none has come.
  bool isQueue = false;

 private:
  Pose ease(const Pose& now);
  Pose walk(const Pose& now);

  std::optional<Pose> to_;    // none: nothing was told yet
  engine::Vec3 velocity_{0};  // of that
  float time_ = 0;
  engine::Vec3 speed_{0};
  float smoothTime_ = 1;  // seconds: the first state is far away

  std::deque<Pose> states_;
  Pose by_{};  // a step
  int steps_ = 0;
};
