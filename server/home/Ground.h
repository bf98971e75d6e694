#pragma once
#include "client/home/HouseGrid.h"
#include "server/home/furniture.h"
#include "server/home/homes.h"

namespace server {

struct Plot;

// Where something may stand in a home: on free cells of that house, by the rules that clients show.
class Ground {
 public:
  explicit Ground(const World& world);
  // At the place that it names; it isn't in its own way.
  bool isFreeFor(World& world, Player& owner, const HomeThing& thing) const;
  bool isFreeFor(World& world, Player& owner, const Plot& plot) const;
  // What was put there before a pool or a wall came goes to the storage.
  void clear(World& world, Player& owner, int area) const;

 private:
  Footprint footprintOf(const HomeThing& thing) const;
  HouseGrid emptyGridOf(const Player& owner, int area) const;
  HouseGrid gridOf(World& world, Player& owner, int area, int butThing, int butPlot) const;

  const Catalogue catalogue_;
  std::vector<HouseInfo> houses_;
};

}  // namespace server
