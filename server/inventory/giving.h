#pragma once

namespace server {

class World;
struct Player;

constexpr int kGiveAPresent = 53;  // among the actions around a person
bool hasPresents(World& world, Player& player);
// What he can give, to choose from. False: the action is another one.
bool offerPresents(World& world, Player& player, const Player& receiver, int action);

}  // namespace server
