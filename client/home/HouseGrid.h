#pragma once
#include <optional>
#include <vector>

#include "client/home/HouseInfo.h"
#include "engine/core/math.h"

struct Cell {
  int x = 0, y = 0;  // column and row
  friend bool operator==(const Cell&, const Cell&) = default;
};

// The cells that an object of a home covers: a rectangle from its anchor, which has the lowest column and
// row.
struct Footprint {
  int x = 0, y = 0;
  int w = 1, h = 1;                              // as it looks at direction 0
  int direction = 0;                             // quarter turns
  enum { Stands, Hangs, Covers } kind = Stands;  // on the floor, at a wall; a covering of a whole room

  int dirW() const { return direction % 2 == 0 ? w : h; }
  int dirH() const { return direction % 2 == 0 ? h : w; }
  // The model turns about the cell that was its first one at direction 0.
  Cell pivot() const { return pivot({x, y}); }
  Cell pivot(Cell anchor) const;
  std::vector<Cell> getListPosItem(Cell anchor) const;
};

struct HouseItemInfo;
Footprint footprintOf(const HouseItemInfo& item);  // at no cell yet

// Where things may stand in an area of a home. Columns run towards -x, rows towards +z, from a corner that is
// the same in all homes.
//
// A cell is 0 where nothing may stand, else the number of its room from 1 on, and 10 more under an object.
class HouseGrid {
 public:
  static constexpr int wCell = 16, hCell = 16;     // world units
  static constexpr float xMap = 100, yMap = -400;  // the corner
  static engine::Vec3 toWorld(Cell cell);          // its middle
  static Cell toCell(engine::Vec3 point);

  void setData(const AreaInfo& area, bool isInside);  // only rooms have walls to hang something at
  int numWcell() const { return MapData.empty() ? 0 : int(MapData[0].size()); }
  int numHcell() const { return int(MapData.size()); }
  bool isInside(Cell cell) const;
  int checkCurrentRoomSelect(Cell cell) const;  // from 0; -1: none
  bool isTaken(Cell cell) const;                // by an object

  // --- What is taken
  void setPosItemToMap(const Footprint& item) { mark(item, true); }
  void clearPosItemOnMap(const Footprint& item) { mark(item, false); }
  bool checkCanPutItem(const Footprint& item, Cell anchor) const;

  // --- A free place near a cell, in the same direction or else turned
  struct Spot {
    Cell cell;
    int direction = -1;  // -1: as it is
  };
  std::optional<Spot> findNearFreePos(const Footprint& item, Cell near, bool findFullMap) const;
  std::optional<Spot> findNearFreeDir(Footprint item, int dir, Cell near, bool findFullMap) const;

 private:
  // A wall of a cell: 1 + the direction in which something hangs there, and 10 more when it does; 0: none.
  struct Walls {
    int x = 0, y = 0;
  };
  Walls wallsAt(int row, int column) const;
  void mark(const Footprint& item, bool isTaken);
  bool isFree(const Footprint& item, Cell cell) const;
  bool fits(const Footprint& item, Cell anchor) const;
  // The anchor `near` itself if it will do, else the free one that is nearest to `to`.
  std::optional<Cell> nearest(const Footprint& item, Cell near, Cell to, bool findFullMap) const;

  std::vector<std::vector<int8_t>> MapData;
  std::vector<std::vector<Walls>> MapWallData;  // none outside the rooms
};
