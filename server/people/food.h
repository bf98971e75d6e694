#pragma once
#include "server/Text.h"

namespace server {

class World;
struct Player;

constexpr int kIceCream = 522, kGlass = 523, kPlate = 524;  // parts, as they are held
// Whoever sits waits until it is brought, and then holds it for a while. Else it answers why it can't be.
Text orderFood(World& world, Player& player, int picture, int part);

}  // namespace server
