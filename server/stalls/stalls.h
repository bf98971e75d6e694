#pragma once
#include <cstdint>

namespace server {

struct Place;
struct Player;
class Reply;
class World;
enum class Good;

void writeStalls(World& world, Reply& reply, const Place& place);  // who sells there, and calls out what

int64_t countOnStall(const Player& player, Good kind, int id);  // which still belongs to the player

}  // namespace server
