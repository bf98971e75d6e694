#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "client/base/Bytes.h"
#include "engine/core/Singles.h"
#include "engine/core/math.h"

namespace engine {
class BoxCollider;
}

// The walk grid of the current map: square cells on the ground plane, rows along z and columns along x. It
// tells what is at a place and finds ways around what blocks.
class MapPath {
 public:
  static MapPath& gI() { return engine::single<MapPath>(); }

  // Kinds of cells. Up to DO_BOI one can walk on them.
  static constexpr uint8_t TRONG = 0, XE = 1, BOI = 2, DO_BOI = 3;  // ground, road, water
  static constexpr uint8_t DO_VAT = 4, TUONG = 5;                   // things, walls
  static constexpr uint8_t OUT = 128;                               // no cell is there

  // False without usable data: one then walks straight, though GetType still answers from the last grid.
  bool Init(int mapIndex);  // the file of that map
  bool Init(const std::optional<Bytes>& data);
  bool ready = false;

  uint8_t GetType(engine::Vec3 pos) const;
  // Nothing blocks the straight line: no kind of cell above that one.
  bool CheckClear(engine::Vec3 from, engine::Vec3 to, uint8_t most = DO_BOI) const;

  // `to`, or where that is closed or cut off, as near to it as one gets.
  engine::Vec3 nearestFree(engine::Vec3 from, engine::Vec3 to) const;

  // Who stands in a thing, as at a table, sets out from the nearest open cell around it. Who goes to such a
  // place comes from there.
  struct Way {
    std::vector<engine::Vec3> points;  // none: there is no way. One that was searched leaves out `from`
    bool reaches = true;               // false: the goal itself is blocked, or there is no way
  };
  Way FindIEnum(engine::Vec3 from, engine::Vec3 to) const;

  void clearItems();  // as the map came
  // Furniture at a place of the house's own grid, and how many of its cells it takes. Nobody grazes it: the
  // cells along its edges are closed, too.
  void SetItem(int x, int y, int dirW, int dirH);
  void setItemMap(const engine::BoxCollider& box, engine::Vec3 position);

 private:
  int column(float x) const;  // -1: outside
  int row(float z) const;
  int cell(engine::Vec3 pos) const;
  uint8_t at(int cell) const { return cell < 0 ? OUT : map_[size_t(cell)]; }
  void block(int row, int column);
  engine::Vec3 centre(int cell) const;
  int beside(int cell) const;  // -1: nothing is open there
  struct Search {
    std::vector<int> cells;      // that are reached, the nearest first
    std::vector<uint8_t> steps;  // the last one to each of these
    bool reaches = false;
  };
  Search search(int start, int goal) const;  // all that is reached, where the goal isn't
  std::array<int, 9> allSteps() const;       // to the neighbours of a cell
  std::vector<engine::Vec3> thin(const Search& found, int start, engine::Vec3 to) const;

  std::vector<uint8_t> map_, bare_;  // the second one without things
  int width_ = 0, height_ = 0;
  float offset_x_ = 0, offset_y_ = 0, size_ = 1;
};
