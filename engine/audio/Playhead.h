#pragma once
#include <limits>

namespace engine {

// A sound device takes sound in portions, so the place where it says to be moves in jumps. This makes of them
// a position that runs evenly and never back.
class Playhead {
 public:
  explicit Playhead(double from) : last_(from) {}
  // `said` is the device's word, `now` the time in seconds, `speed` how many samples a second has.
  double at(double now, double said, double speed);
  // After a pause it counts anew.
  void forget() { speed_ = 0; }
  double last() const { return last_; }

 private:
  static constexpr double kNone = -std::numeric_limits<double>::infinity();
  double last_, speed_ = 0;
  double windowEnd_ = 0, lead_ = kNone, leadBefore_ = kNone;
};

}  // namespace engine
