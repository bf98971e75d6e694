#pragma once
#include <set>

namespace server {

class World;

// What nobody has to buy; with the heads that a new character can have.
std::set<int> partsOfEverybody(const World& world, bool withHeads = false);

}  // namespace server
