#include "engine/audio/Playhead.h"

#include <algorithm>

namespace engine {

static constexpr double kWindow = 0.5;  // seconds

double Playhead::at(double now, double said, double speed) {
  // The device is never further than it is: of its words in the last moments, the one that was furthest ahead
  // of an even run came right after a jump and is true.
  double lead = said - speed * now;
  if (speed != speed_ || now >= windowEnd_) {
    leadBefore_ = speed == speed_ ? lead_ : kNone;
    lead_ = lead;
    speed_ = speed;
    windowEnd_ = now + kWindow;
  }
  lead_ = std::max(lead_, lead);
  return last_ = std::max(last_, speed * now + std::max(lead_, leadBefore_));
}

}  // namespace engine
