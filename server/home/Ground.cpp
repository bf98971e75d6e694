/*
 * Decides whether a piece of furniture or a plot fits at its cell in a home. Each question builds
 * a fresh grid: the bare map of the owner's house and area first, then the footprints of what
 * stands there, without the piece in question, and the grid judges the new footprint against that.
 * Clearing an area takes the bare map alone, so it puts away what the map refuses and leaves
 * pieces that only crowd each other.
 */
#include "server/home/Ground.h"

#include <algorithm>

#include "client/base/myReader.h"
#include "content/Built.h"
#include "server/World.h"
#include "server/farm/farm.h"

namespace server {

static constexpr int kNone = -1;

static Footprint footprintOf(const Plot& plot) {
  return {.x = plot.x, .y = plot.y, .direction = plot.direction};
}

static bool isFree(const HouseGrid& grid, const Footprint& piece) {
  // The direction may come straight from a client's message, so it has to be 0 to 3 before the
  // grid gets it.
  return piece.direction >= 0 && piece.direction < 4 && grid.checkCanPutItem(piece, {piece.x, piece.y});
}

Ground::Ground(const World& world) : catalogue_(world) {
  const Bytes types = world.content.houseTypes();
  myReader in{BytesView(types)};
  houses_ = HouseInfo::read(in);
}

Footprint Ground::footprintOf(const HomeThing& thing) const {
  const HouseItemInfo* const info = catalogue_.find(thing.isInside(), thing.item);
  Footprint piece = info ? ::footprintOf(*info) : Footprint();
  piece.x = thing.x, piece.y = thing.y, piece.direction = thing.direction;
  return piece;
}

HouseGrid Ground::emptyGridOf(const Player& owner, int area) const {
  HouseGrid grid;
  const auto house = std::ranges::find(houses_, houseOf(owner), &HouseInfo::type);
  const AreaInfo* const map = house == houses_.end() ? nullptr : house->getAreaInfo(area);
  if (map) grid.setData(*map, area > 0);
  return grid;  // without a cell where there is no such house
}

HouseGrid Ground::gridOf(World& world, Player& owner, int area, int butThing, int butPlot) const {
  HouseGrid grid = emptyGridOf(owner, area);
  // Plots stand in the yard only, which is area 0.
  if (area == 0)
    for (const Plot& each : farmOf(world, owner).plots)
      if (!each.isStored && each.id != butPlot) grid.setPosItemToMap(server::footprintOf(each));
  for (const HomeThing& each : things(owner))
    if (!each.isStored && each.area == area && each.id != butThing) grid.setPosItemToMap(footprintOf(each));
  return grid;
}

bool Ground::isFreeFor(World& world, Player& owner, const HomeThing& thing) const {
  return isFree(gridOf(world, owner, thing.area, thing.id, kNone), footprintOf(thing));
}

bool Ground::isFreeFor(World& world, Player& owner, const Plot& plot) const {
  return isFree(gridOf(world, owner, 0, kNone, plot.id), server::footprintOf(plot));
}

void Ground::clear(World& world, Player& owner, int area) const {
  const HouseGrid grid = emptyGridOf(owner, area);
  // Without a map no cell can be judged, and nothing must go to the storage for that.
  if (grid.numHcell() == 0) return;
  for (HomeThing& each : things(owner))
    if (!each.isStored && each.area == area && !isFree(grid, footprintOf(each))) each.isStored = true;
  if (area != 0) return;
  for (Plot& each : farmOf(world, owner).plots)
    if (!each.isStored && !isFree(grid, server::footprintOf(each))) each.isStored = true;
}

}  // namespace server
