#pragma once

namespace server {

class World;
struct Player;

constexpr int kIceCream = 522, kGlass = 523, kPlate = 524;  // parts, as they are held
// Whoever sits waits until it is brought, and then holds it for a while.
void orderFood(World& world, Player& player, int picture, int part);

}  // namespace server
