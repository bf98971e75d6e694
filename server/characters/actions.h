#pragma once

namespace server {

class World;
struct Player;

// What goes on between two ends for both when one of them does something else.
void endTogether(World& world, Player& player);
// What his own client has begun by itself, or ended: then he stands.
void showToOthers(World& world, Player& player, int action);

}  // namespace server
