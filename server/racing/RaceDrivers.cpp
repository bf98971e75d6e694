#include "server/racing/RaceDrivers.h"

#include <algorithm>
#include <cmath>

#include "client/racing/lanes.h"

using namespace engine;

namespace server {

static constexpr float kScale = 20;              // units in a metre
static constexpr float kTenth = 0.1f;            // of a second, that each step takes
static constexpr float kSideways = 60 * kTenth;  // units

// As the track sets them up.
int32_t RaceDrivers::add(int place, float fastest) {
  constexpr float kLeast = 0.85f, kMost = 0.94f;
  constexpr int kFirstId = 10'000, kEndOfIds = 100'000;
  Car car{.id = -clock_.random(kFirstId, kEndOfIds)};
  while (std::ranges::count(cars, car.id, &Car::id) > 0) --car.id;
  car.done = -lanes::kRow * float(1 + place % 2);
  car.beside = car.lane = lanes::beside(place);
  car.fastest = fastest * clock_.random(kLeast, kMost);
  return cars.emplace_back(car).id;
}

// All look before anybody moves.
void RaceDrivers::drive(const std::vector<Other>& players) {
  std::vector<std::vector<Near>> seen;
  for (const Car& car : cars) {
    std::vector<Other> others = players;
    for (const Car& each : cars)
      if (each.id != car.id && !each.isThere)
        others.push_back({distance(each), pose(each).position, each.speed, each.isAside});
    seen.push_back(seenFrom(car, others));
  }
  for (size_t i = 0; i < cars.size(); ++i)
    if (!cars[i].isThere) drive(cars[i], seen[i]);
}

// Who is on the other road is far beside the own one, until both become one: there he counts as being in the
// same lane, so that whoever is behind lets the other in. Ways along two roads can't tell who that is.
std::vector<RaceDrivers::Near> RaceDrivers::seenFrom(const Car& car, const std::vector<Other>& others) const {
  constexpr float kJoining = 2'400;
  const auto joins = [&](float done) {
    const auto left = course_.untilOneRoad(done);
    return left && *left < kJoining;
  };
  const Course::Spot own = course_.spot(car.done, car.isAside);
  std::vector<Near> all;
  for (const Other& other : others) {
    const bool isJoining = other.isAside != car.isAside && joins(car.done) && joins(other.done);
    if (isJoining) {
      const Vec3 ahead = glm::normalize(own.ahead + course_.spot(other.done, other.isAside).ahead);
      all.push_back({glm::dot(other.place - own.beside(car.beside), ahead), car.beside, other.speed,
                     other.isAside, isJoining});
    } else {
      const Course::Spot spot = course_.spot(other.done, car.isAside);
      all.push_back({std::remainder(other.done - distance(car), course_.length()),
                     glm::dot(other.place - spot.at, spot.beside(1) - spot.at), other.speed, other.isAside,
                     isJoining});
    }
  }
  return all;
}

// It goes round who is slower, on the side where there is more room, and stays behind him until it is there.
void RaceDrivers::drive(Car& car, const std::vector<Near>& others) {
  constexpr float kSpeedsUp = 3.4f, kBrakes = 3, kLong = 70, kWide = 50, kRound = 96, kOut = 165,
                  kSeconds = 1.2f;
  const auto isClose = [&](const Near& other, float beside) {
    return std::abs(other.beside - beside) < kWide;
  };
  float most = car.fastest;
  for (const Near& other : others) {
    const float ahead = other.ahead,
                looks = 2 * kLong + std::max(car.speed - other.speed, 0.f) * kScale * kSeconds;
    if (ahead < -kLong || ahead > looks || !isClose(other, car.beside)) continue;
    if (other.speed >= car.speed && ahead > kLong) continue;
    const float side = car.beside < other.beside ? -kRound : kRound, lane = other.beside + side;
    const bool isCrossing = std::abs(lane) > kOut && ahead > kLong;  // there is no room on this side
    if (!other.isJoining) car.lane = isCrossing ? other.beside - side : std::clamp(lane, -kOut, kOut);
    if (ahead <= 0) continue;
    const float room = std::max(ahead - kLong, 0.f) / kScale;  // to brake in
    most = std::min(most, other.speed * 0.95f + std::sqrt(2 * kBrakes / kTenth * room));
  }
  car.speed += std::clamp(most - car.speed, -kSpeedsUp, kSpeedsUp * (1 - car.speed / car.fastest) + 0.1f);
  const float beside = car.beside + std::clamp(car.lane - car.beside, -kSideways, kSideways);
  const bool isTaken = std::ranges::any_of(others, [&](const Near& other) {
    const float nears = std::max((car.speed - other.speed) * (other.ahead < 0 ? -1.f : 1.f), 0.f);
    const float room = kLong + nears * nears * kTenth / (2 * kBrakes) * kScale;  // for whoever has to brake
    return std::abs(other.ahead) < room && isClose(other, beside) &&
           std::abs(other.beside - beside) < std::abs(other.beside - car.beside);
  });
  if (!isTaken) car.beside = beside;
  goOn(car);
}

// Where the road parts, half of them take the side road; but nobody crosses the way of who is beside him.
void RaceDrivers::goOn(Car& car) {
  constexpr float kBeside = 250;
  const bool hadOneRoad = !course_.untilOneRoad(car.done);
  car.done += car.speed * kScale * kTenth / course_.stretch(car.done, car.isAside);
  if (hadOneRoad && course_.untilOneRoad(car.done)) {
    const auto first = std::ranges::find_if(cars, [&](const Car& each) {
      return each.id != car.id && !each.isThere && course_.untilOneRoad(each.done) &&
             std::abs(each.done - car.done) < kBeside;
    });
    car.isAside = first != cars.end() ? first->isAside : clock_.random(0.f, 1.f) > 0.5f;
  }

  constexpr float kCounts = 200;  // before the line, as for players
  if (car.done < course_.length() - kCounts) return;
  ++car.lap;
  car.done -= course_.length();
}

// --- Where they are

float RaceDrivers::distance(const Car& car) const { return float(car.lap) * course_.length() + car.done; }

RaceDrivers::Pose RaceDrivers::pose(const Car& car) const {
  const Course::Spot spot = course_.spot(car.done, car.isAside);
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
  const Course::Spot main = course_.spot(distance), aside = course_.spot(distance, true);
  const bool isAside = glm::distance(position, aside.at) < glm::distance(position, main.at);
  // Clients count along the side road, which may be longer.
  const Course::Spot& spot = isAside ? aside : main;
  return {distance + glm::dot(position - spot.at, spot.ahead), position, speed, isAside};
}

}  // namespace server
