#pragma once

namespace server {

class World;
struct Player;

// What goes on between two ends for both when one of them does something else.
void endTogether(World& world, Player& player);

}  // namespace server
