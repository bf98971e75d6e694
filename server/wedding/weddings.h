#pragma once

namespace server {

struct Player;
class World;

void prepareWedding(World& world, Player& one, Player& other);  // who have just married

}  // namespace server
