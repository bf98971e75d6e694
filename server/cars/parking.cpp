/*
 * Finds where a car can stand: freeSpot() searches outward from the wished place for one that
 * isOnRoad() accepts and that areApart() finds clear of each car standing there. Away from the
 * street the wished place is returned as it is.
 */
#include "server/cars/parking.h"

#include <algorithm>
#include <cmath>

#include "client/base/maps.h"
#include "client/world/nearestPlace.h"
#include "content/places/driveway.h"
#include "server/World.h"

using namespace engine;

namespace server {

bool isOnRoad(const Player& player, Vec3 at) {
  const Vec2 middle = maps::of(maps::kStreet).at;
  return player.place.room == maps::kStreet && content::isDriveway(Vec2(at.x, at.z) - middle);
}

// With room for people between them.
static bool areApart(Vec3 one, int angle, const Player::Car& other) {
  // Measured along the other car's own axes; being clear on one of them is enough. Parallel cars
  // need more than 14 + 14 + 12 = 40 sideways or 25 + 25 + 12 = 62 lengthwise, crossed ones 51
  // either way.
  constexpr float kHalfWide = 14, kHalfLong = 25, kBetween = 12;
  const Vec3 away = fromEuler({0, -float(other.angle), 0}) * (one - other.position);
  const float turned = glm::radians(float(angle - other.angle)), along = std::abs(std::cos(turned)),
              across = std::abs(std::sin(turned));
  return std::abs(away.x) > kHalfWide * (1 + along) + kHalfLong * across + kBetween ||
         std::abs(away.z) > kHalfLong * (1 + along) + kHalfWide * across + kBetween;
}

Vec3 freeSpot(World& world, const Player& owner, Vec3 at, int angle) {
  constexpr float kFar = 400;
  if (!isOnRoad(owner, at)) return at;
  const std::vector<const Player*> others = world.others(owner);
  const auto isFree = [&](Vec3 place) {
    return isOnRoad(owner, place) && std::ranges::all_of(others, [&](const Player* other) {
             return !other->car.isThere() || areApart(place, angle, other->car);
           });
  };
  // If nothing is free within kFar, the car stands at the wished place all the same.
  return nearestPlace(at, kFar, isFree).value_or(at);
}

}  // namespace server
