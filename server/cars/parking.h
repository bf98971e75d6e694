#pragma once
#include "engine/core/math.h"

namespace server {

class World;
struct Player;

// The nearest place for his car: on the road, beside the cars of others.
engine::Vec3 freeSpot(World& world, const Player& owner, engine::Vec3 at, int angle);
bool isOnRoad(const Player& player, engine::Vec3 at);

}  // namespace server
