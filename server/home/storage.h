#pragma once

namespace server {

class World;
struct Player;

// What lies in the storage of the yard, with food for the animals.
void tellStorage(World& world, Player& owner);

}  // namespace server
