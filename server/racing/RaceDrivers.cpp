#include "server/racing/RaceDrivers.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace server {

static constexpr float kScale = 20;              // units in a metre
static constexpr float kTenth = 0.1f;            // of a second, that each step takes
static constexpr float kSideways = 60 * kTenth;  // units

// As the track sets them up: in two rows, from the right to the left.
int32_t RaceDrivers::add(int place, float fastest) {
  constexpr float kRow = 90, kLane = 50, kFirstLane = 150, kLeast = 0.85f, kMost = 0.94f;
  constexpr int kFirstId = 10'000, kEndOfIds = 100'000;
  Car car{.id = -clock_.random(kFirstId, kEndOfIds)};
  while (std::ranges::count(cars, car.id, &Car::id) > 0) --car.id;
  car.done = -kRow * float(1 + place % 2);
  car.beside = car.lane = kFirstLane - kLane * float(place);
  car.fastest = fastest * clock_.random(kLeast, kMost);
  return cars.emplace_back(car).id;
}

void RaceDrivers::drive(const std::vector<Other>& players) {
  for (Car& car : cars) {
    if (car.isThere) continue;
    std::vector<Other> others = players;
    for (const Car& each : cars)
      if (each.id != car.id && !each.isThere) others.push_back({distance(each), each.beside, each.speed});
    drive(car, others);
  }
}

// It goes round who is slower, on the side where there is more room, and stays behind him until it is there.
void RaceDrivers::drive(Car& car, const std::vector<Other>& others) {
  constexpr float kSpeedsUp = 3.4f, kBrakes = 3, kLong = 70, kWide = 50, kRound = 96, kOut = 165,
                  kSeconds = 1.2f;
  const float length = course_.length(), here = distance(car);
  const auto isClose = [&](const Other& other, float beside) {
    return std::abs(other.beside - beside) < kWide;
  };
  float most = car.fastest;
  for (const Other& other : others) {
    const float ahead = std::remainder(other.done - here, length),
                looks = 2 * kLong + std::max(car.speed - other.speed, 0.f) * kScale * kSeconds;
    if (ahead < -kLong || ahead > looks || !isClose(other, car.beside)) continue;
    if (other.speed >= car.speed && ahead > kLong) continue;
    const float side = car.beside < other.beside ? -kRound : kRound, lane = other.beside + side;
    const bool isCrossing = std::abs(lane) > kOut && ahead > kLong;  // there is no room on this side
    car.lane = isCrossing ? other.beside - side : std::clamp(lane, -kOut, kOut);
    if (ahead <= 0) continue;
    const float room = std::max(ahead - kLong, 0.f) / kScale;  // to brake in
    most = std::min(most, other.speed * 0.95f + std::sqrt(2 * kBrakes / kTenth * room));
  }
  car.speed += std::clamp(most - car.speed, -kSpeedsUp, kSpeedsUp * (1 - car.speed / car.fastest) + 0.1f);
  const float beside = car.beside + std::clamp(car.lane - car.beside, -kSideways, kSideways);
  const bool isTaken = std::ranges::any_of(others, [&](const Other& other) {
    return std::abs(std::remainder(other.done - here, length)) < kLong && isClose(other, beside) &&
           !isClose(other, car.beside);
  });
  if (!isTaken) car.beside = beside;
  car.done += car.speed * kScale * kTenth;

  constexpr float kCounts = 200;  // before the line, as for players
  if (car.done < length - kCounts) return;
  ++car.lap;
  car.done -= length;
}

// --- Where they are

float RaceDrivers::distance(const Car& car) const { return float(car.lap) * course_.length() + car.done; }

RaceDrivers::Pose RaceDrivers::pose(const Car& car) const {
  const Course::Spot spot = course_.spot(car.done);
  const float aside = std::clamp(car.lane - car.beside, -kSideways, kSideways) / kTenth / kScale;
  const Vec3 velocity = spot.ahead * car.speed + (spot.beside(1) - spot.at) * aside;
  const float level = glm::length(Vec2(velocity.x, velocity.z));
  Vec3 angles{-glm::degrees(std::atan2(velocity.y, level)), glm::degrees(std::atan2(velocity.x, velocity.z)),
              0};
  if (car.speed < 1) angles = {0, glm::degrees(std::atan2(spot.ahead.x, spot.ahead.z)), 0};
  for (int axis = 0; axis < 2; ++axis)
    if (angles[axis] < 0) angles[axis] += 360;
  return {spot.beside(car.beside), angles, velocity};
}

RaceDrivers::Other RaceDrivers::whereIs(Vec3 position, float distance, float speed) const {
  const Course::Spot spot = course_.spot(distance);
  return {distance, glm::dot(position - spot.at, spot.beside(1) - spot.at), speed};
}

}  // namespace server
