/*
 * Imitates a positioning service whose place and heading come from a track, and whose start
 * succeeds or fails as a script says.
 */
#include "engine/device/Location.h"

#include <cmath>

namespace engine {

void Location::start(float accuracy, float everyMeters) {
  note("start " + std::to_string(int(accuracy)) + " " + std::to_string(int(everyMeters)));
  if (status_ == Status::Running) return;
  status_ = Status::Starting;
  later([this] {
    // stop() may have come in the meantime, and must not be undone.
    if (status_ == Status::Starting) status_ = fails_ || !allowed_ ? Status::Failed : Status::Running;
  });
}

void Location::stop() {
  note("stop");
  status_ = Status::Stopped;
}

void Location::turnOnHeading(bool on) {
  note(on ? "heading on" : "heading off");
  heading_ = on;
}

float Location::trueHeading() const {
  if (!hasHeading()) return 0;
  // fmod keeps the sign: 725 gives 5, while -90 stays -90 and becomes 270 below.
  double angle = std::fmod(place_.now()[2], 360);
  return float(angle < 0 ? angle + 360 : angle);
}

void Location::prepare(const std::string& answer) {
  const bool isWithoutCompass = answer == "without compass";
  // These words leave the track as it was, so the last place still holds.
  if (answer != "off" && answer != "fails" && !isWithoutCompass) place_ = Track(answer, 2, 3);
  allowed_ = answer != "off";
  fails_ = answer == "fails";
  isWithoutCompass_ = isWithoutCompass;
}

}  // namespace engine
