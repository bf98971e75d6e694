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
    int lap = 0;           // laps that are done
    float done = 0;        // of this one, in units
    float beside = 0;      // the middle of the road, to the right
    float lane = 0;        // where it wants to be
    float fastest = 0;     // metres a second
    float speed = 0;       // the same
    bool isAside = false;  // where there are two roads, it takes the side road
    bool isThere = false;
  };
  // Somebody else who is on the way.
  struct Other {
    float done;
    engine::Vec3 place;
    float speed;
    bool isAside;
  };
  void drive(const std::vector<Other>& players);  // a tenth of a second
  std::vector<Car> cars;
  const Course& course() const { return course_; }

  struct Pose {
    engine::Vec3 position, angles, velocity;  // degrees; metres a second
  };
  Pose pose(const Car& car) const;
  float distance(const Car& car) const;  // as clients measure it
  Other whereIs(engine::Vec3 position, float distance, float speed) const;

 private:
  // The same as seen from a car's own road.
  struct Near {
    float ahead, beside, speed;
    bool isAside, isJoining;
  };
  std::vector<Near> seenFrom(const Car& car, const std::vector<Other>& others) const;
  void drive(Car& car, const std::vector<Near>& others);
  void goOn(Car& car);

  const Course course_;
  engine::Clock& clock_;
};

}  // namespace server
