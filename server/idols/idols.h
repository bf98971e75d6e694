#pragma once
#include <cstdint>
#include <string>

namespace server {

class World;
struct Player;

// In the hall, what somebody does with an idol is shown on the stage. False: it is nothing of that kind.
bool givePresent(World& world, Player& player, int32_t idol, int action);
// Guests of the hall don't see each other, and so each line says whose it is. False: the player isn't there.
bool sayInHall(World& world, const Player& player, const std::string& text);

}  // namespace server
