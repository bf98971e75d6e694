#pragma once
#include <cstdint>

namespace server {

class World;
struct Player;

// In the hall, what somebody does with an idol is shown on the stage. False: it is nothing of that kind.
bool givePresent(World& world, Player& player, int32_t idol, int action);

}  // namespace server
