#pragma once
#include <array>
#include <vector>

#include "server/Kept.h"

namespace server {

class World;

// A piece of furniture at its cell in an area of a home, or in the storage of that side.
struct HomeThing {
  int id = 0, item = 0;  // `item`: in the catalogue of its side
  int area = 0, x = 0, y = 0, direction = 0;
  bool isStored = false;

  bool isInside() const { return area > 0; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(HomeThing, id, item, area, x, y, direction, isStored)
extern const Kept<std::vector<HomeThing>> things;
int broughtBy(const Player& owner);           // how many more there are than the house came with
HomeThing* findThing(Player& owner, int id);  // none if there is none
// Only what the owner can reach from where he is at home: what stands there, or lies in the storage of that
// side. Who is there sees what becomes of it.
HomeThing* thingInReach(Player& owner, int id, bool isInside, bool isStored);

// The patterns of walls and floors, by area and room; 0: as the house came.
constexpr int kAreas = 4, kRooms = 2;
struct Coverings {
  std::array<std::array<std::array<int, 2>, kRooms>, kAreas> all{};  // the wall's, then the floor's
  int& at(int area, int room, bool isFloor) { return all[size_t(area)][size_t(room)][isFloor]; }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Coverings, all)
extern const Kept<Coverings> coverings;

// The area of a home that a player is in: 0 the yard, then the rooms; -1 elsewhere.
int areaOf(const Player& player);
int ownArea(const Player& player);                   // of the own home only
Player* hostOf(World& world, const Player& player);  // whose home that is; none elsewhere

int houseOf(const Player& owner);  // its type

}  // namespace server
