#pragma once
#include <optional>
#include <vector>

#include "engine/core/math.h"

class Base;

// The way that a character is on. It keeps to the ground, and slows down in sharp turns and before the end.
class Walk {
 public:
  explicit Walk(Base& who) : who_(who) {}

  void begin(std::vector<engine::Vec3> wayPoints);  // the first one is where it stands
  void clear();
  bool hasArrived() const { return curWayPoint_ >= wayPoints_.size(); }
  // One physics step along the way. When another leg begins, it answers where that ends.
  std::optional<engine::Vec3> step();

  const std::vector<engine::Vec3>& wayPoints() const { return wayPoints_; }

 private:
  Base& who_;
  std::vector<engine::Vec3> wayPoints_;
  size_t curWayPoint_ = 0;
};
