#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/math.h"

class Base;

// The way that a character is on. It turns at most 6 degrees and goes its speed in each physics step, keeps
// to the ground, and slows down in sharp turns and before the end.
class Walk {
 public:
  explicit Walk(Base& who) : who_(who) {}

  // The first point is where it stands. With `isSendMove` the server is told of each leg when it begins.
  void begin(std::vector<engine::Vec3> wayPoints, bool isSendMove);
  void clear();
  bool hasArrived() const { return curWayPoint_ >= wayPoints_.size(); }
  void step();  // one physics step along the way

  const std::vector<engine::Vec3>& wayPoints() const { return wayPoints_; }
  size_t curWayPoint() const { return curWayPoint_; }

 private:
  Base& who_;
  std::vector<engine::Vec3> wayPoints_;
  size_t curWayPoint_ = 0;
  bool isSendMove_ = false;
};
