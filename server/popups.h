#pragma once
#include <functional>
#include <string>

namespace server {

struct Player;
class World;

// A text that says why something isn't done.
void refuse(const Player& player, const std::string& why);

// A banner with a button, for a few seconds. `accepted` runs when the player taps it.
void ask(World& world, const Player& player, const std::string& question, const std::string& button,
         std::function<void()> accepted);

}  // namespace server
