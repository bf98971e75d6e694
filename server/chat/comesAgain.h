#pragma once
#include <string>

namespace server {

struct Player;
class World;

// What somebody has said to one or to the clan goes out again after a lost line, unless his client has heard
// that it came. True: it did, and nobody is to hear it twice. Asked just before it is passed on.
bool comesAgain(World& world, Player& speaker, const std::string& words);

}  // namespace server
