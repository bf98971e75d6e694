#pragma once

namespace server {

struct Player;
class Reply;
class World;

// Boxes that open after some time.
void giveBox(Player& player, int kind);
void writeBoxes(const World& world, Reply& reply, Player& player);  // as the inventory lists them

}  // namespace server
