#pragma once
#include <vector>

#include "server/Kept.h"

namespace server {

// A piece of furniture at its cell in an area of a home.
struct Thing {
  int id = 0, item = 0;  // `item`: in the catalogue of its side
  int area = 0, x = 0, y = 0, direction = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Thing, id, item, area, x, y, direction)
extern const Kept<std::vector<Thing>> things;

// The area of the own home that a player is in: 0 the yard, then the rooms; -1 elsewhere.
int ownArea(const Player& player);

}  // namespace server
