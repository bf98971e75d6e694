#pragma once
#include <string>

namespace server {

class World;
struct Player;

// None unless the password is right.
Player* ownerOf(World& world, const std::string& account, const std::string& password);

}  // namespace server
