#pragma once
#include "engine/core/math.h"

namespace server {

class World;
struct Player;

// What flies to somebody who stands there is shown to all. False: this action throws nothing.
bool throwAt(World& world, const Player& player, const Player& other, engine::Vec3 place, int action);

}  // namespace server
