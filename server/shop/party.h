#pragma once
#include <vector>

#include "server/Player.h"

namespace server {

class World;

// How many more he can have around him now: he has some already, and so have others there.
size_t roomForThings(const World& world, const Player& player);
// Around the player, where all can see them, for an hour. The models of the catalogue, one for each thing.
void setUp(World& world, Player& player, const std::vector<int>& models);
// One of them, there.
void putFor(World& world, const Place& place, int model, engine::Vec3 position, int seconds);
void lightFirework(World& world, const Player& player);
bool isRoomForFireworks(const World& world, const Player& player, int count);

}  // namespace server
