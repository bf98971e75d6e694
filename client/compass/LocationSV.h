#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Singles.h"
#include "engine/core/math.h"

// Where the device is, as the server is told it, and as a quest works with it. Off quests the location
// service rests.
class LocationSV {
 public:
  static LocationSV& gI() { return engine::single<LocationSV>(); }

  engine::Vec2 currentLocation{0};  // the last reading: latitude and longitude in degrees
  bool isQuest = false;             // a compass is open

  void startLocation();
  void stopLocation();
  void updateCurrentLocation();  // each frame of a quest
  void update();                 // each frame

  void sendStatus() const;
  void sendQuest(int type, int quest, int step) const;

  static double checkDistance2Location(engine::Vec2 from, engine::Vec2 to);  // metres, to 0.1 m

 private:
  bool isStart_ = false, isSendLocation_ = false;
  int8_t mockLocation_ = 0;
  float timeUpdateLocation_ = 0;  // seconds since the last reading
  int countUpdateLocation_ = 0, tickLocation_ = 0;
  const std::string address_ = "0";  // nobody looks one up
};

// With a point in every language, and seven digits at most.
std::string decimalText(float number);
