#pragma once
#include <vector>

namespace server {

struct Player;
class World;

// Around the player, where all can see them, for an hour. The models of the catalogue, one for each thing.
void setUp(World& world, const Player& player, const std::vector<int>& models);
void lightFirework(World& world, const Player& player);

}  // namespace server
