#pragma once
#include <set>

namespace server {

class World;

// What a new character can have.
std::set<int> partsOfCreation(const World& world);

}  // namespace server
