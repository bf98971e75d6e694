#pragma once

namespace server {

struct Player;
class World;

void prepareWedding(World& world, Player& one, Player& other);  // who have just married
void callOffWedding(World& world, const Player& player);        // who is married no more

}  // namespace server
