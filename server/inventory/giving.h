#pragma once

namespace server {

class World;
struct Player;

// Now, or when he comes back.
void tellOfPresent(World& world, const Player& giver, Player& receiver, bool isAtHome = false);

}  // namespace server
