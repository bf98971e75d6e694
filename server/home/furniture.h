#pragma once
#include "client/data/tables/HouseItemTable.h"

namespace server {

class World;
struct Player;

// How much a side of a home holds, with what is put away there.
struct Space {
  static constexpr int kMostStables = 3;
  static constexpr int mostThings(bool isPresent) { return isPresent ? 50 : 60; }  // presents never fill it
  int things = 0, stables = 0;
};

// What homes can be furnished with, at the prices of today.
class Catalogue {
 public:
  explicit Catalogue(const World& world);
  const HouseItemInfo* find(bool isInside, int item) const;  // none if there is none
  const StableInfo* animalsOf(int stable) const;
  const HouseItemInfo* food(int id) const;
  Space spaceOf(const Player& owner, bool isInside) const;

  bool ownerCanHeal = false, ownerCanBuff = false;  // animals

 private:
  HouseItemTable::File file_;
};

// For how many there is room on the thing of a home to which clients give that number; 0: it isn't there.
constexpr int kFirstSeatOfFurniture = 1000;
int seatsOfFurniture(World& world, const Player& player, int chair);

}  // namespace server
