#pragma once
#include <optional>

#include "engine/core/math.h"
#include "engine/device/Service.h"
#include "engine/device/Track.h"

namespace engine {

// How the phone is held. There is none here until a script gives its angles, see Track.
class Gyroscope : public Service {
 public:
  bool present() const { return angles_.has_value(); }
  void turnOn(bool on);
  Quat attitude() const;  // as it lay when it was turned off

  void prepare(const std::string& answer) override;  // "PITCH YAW ROLL", a file, or "none"

 private:
  std::optional<Track> angles_;
  bool on_ = false;
  Quat last_{1, 0, 0, 0};
};

inline Gyroscope& gyroscope() { return single<Gyroscope>(); }

}  // namespace engine
