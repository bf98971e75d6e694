#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Clock.h"
#include "server/racing/Course.h"

namespace server {

// Drivers of the computer, who fill up a race. All racers see them where they are here.
class RaceDrivers {
 public:
  RaceDrivers(Course course, engine::Clock& clock) : course_(std::move(course)), clock_(clock) {}
  int32_t add(int place, float fastest);  // at the start, counted from 0. Gives an id, which is below 0

  struct Car {
    int32_t id = 0;
    int lap = 0;        // laps that are done
    float done = 0;     // of this one, in units
    float beside = 0;   // the middle of the road, to the right
    float lane = 0;     // where it wants to be
    float fastest = 0;  // metres a second
    float speed = 0;    // the same
    bool isThere = false;
  };
  // Somebody else who is on the road.
  struct Other {
    float done, beside, speed;
  };
  void drive(const std::vector<Other>& players);  // a tenth of a second
  std::vector<Car> cars;

  struct Pose {
    engine::Vec3 position, angles, velocity;  // degrees; metres a second
  };
  Pose pose(const Car& car) const;
  float distance(const Car& car) const;  // as clients measure it
  Other whereIs(engine::Vec3 position, float distance, float speed) const;

 private:
  void drive(Car& car, const std::vector<Other>& others);

  const Course course_;
  engine::Clock& clock_;
};

}  // namespace server
