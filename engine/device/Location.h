#pragma once
#include "engine/device/Service.h"
#include "engine/device/Track.h"

namespace engine {

// Where on earth the phone is, and where its top points.
class Location : public Service {
 public:
  enum class Status { Starting = 1, Running, Stopped, Failed };

  bool allowed() const { return allowed_; }  // the user has it turned on
  void start(float accuracy, float everyMeters);
  void stop();
  Status status() const { return status_; }
  double latitude() const { return place_.now()[0]; }
  double longitude() const { return place_.now()[1]; }

  void turnOnHeading(bool on);
  bool hasHeading() const { return heading_ && !isWithoutCompass_; }
  float trueHeading() const;  // 0..360, clockwise from north; 0 while it is off

  // "LATITUDE LONGITUDE [HEADING]", a file, "off", "fails" or "without compass"
  void prepare(const std::string& answer) override;

 private:
  Track place_{"10.7769 106.7009 0", 2, 3};
  Status status_ = Status::Stopped;
  bool allowed_ = true, fails_ = false, heading_ = false, isWithoutCompass_ = false;
};

inline Location& location() { return single<Location>(); }

}  // namespace engine
