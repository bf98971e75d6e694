#pragma once
#include "server/Reply.h"

namespace server {

class World;
struct Player;

// What players get better at.
enum class Skill { Dancing = 1, Farming };

// By so many percent of a level. A new one is celebrated before all.
void learn(World& world, Player& player, Skill skill, int percent);
// The same in two steps, for what is to be seen later: how many levels it has brought, and what is seen of
// that.
int grow(World& world, Player& player, Skill skill, int percent);
void celebrate(World& world, Player& player, Skill skill, int levels);

// Besides, clients show by themselves how much the percent have grown.
Reply levelsOf(const Player& player, int experience);

}  // namespace server
