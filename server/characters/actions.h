#pragma once

namespace server {

class World;
struct Player;

// What goes on between two ends for both when one of them does something else.
void endTogether(World& world, Player& player);
// Whether another one, whom a stranger has just drawn into something, is to have his rest from `player` now.
// Else it begins with this.
bool isLeftAlone(const World& world, const Player& player, Player& other);
// What his own client has begun by itself, or ended: then he stands.
void showToOthers(World& world, Player& player, int action);

}  // namespace server
