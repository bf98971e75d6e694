/*
 * Reports the attitude from a scripted track while turned on, and the last one held otherwise.
 */
#include "engine/device/Gyroscope.h"

namespace engine {

void Gyroscope::turnOn(bool on) {
  note(on ? "on" : "off");
  // Must come before on_ changes: when turning off, attitude() still reads the track, and that
  // value is kept.
  last_ = attitude();
  on_ = on;
}

Quat Gyroscope::attitude() const {
  if (!on_ || !angles_) return last_;
  auto angles = angles_->now();
  return fromEuler({angles[0], angles[1], angles[2]});
}

void Gyroscope::prepare(const std::string& answer) {
  if (answer == "none")
    angles_.reset();
  else
    angles_.emplace(answer, 3, 3);
}

}  // namespace engine
