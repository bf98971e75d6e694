#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/base/Bytes.h"
#include "engine/core/Object.h"

// A developer's editor for walk grids: shows the cells over the ground of their map, and paints them where
// the pointer is held. What it saves takes the place of the built-in grid on this device.
class MapEdit : public engine::Behaviour {
 public:
  std::string mapName = "9923";                     // a number, with "WD" in front for a waiting room
  uint8_t type = 0;                                 // of cell to paint, as in MapPath
  int size = 10, w = 10, h = 10, dx = 10, dy = 10;  // of a cell; columns, rows; where they begin

  void load();  // the map too
  void save();
  void openSizeMap();          // makes room for w and h; all cells are free again
  void cmd(std::string_view);  // "left", "right", "up", "down": all cells move by one
  void convertMapItem();       // a text with a number for each cell: 1 where one can walk

  void paint(engine::Vec3 at);
  void frame() override;
  std::string overlay() const;  // where the pointer is

 private:
  Bytes write() const;
  void draw();
  uint8_t& cell(int row, int column) { return cells_.at(size_t(row * w + column)); }

  std::vector<uint8_t> cells_ = std::vector<uint8_t>(100);
  bool isChanged_ = true;
  engine::Ref<engine::Object> picture_;
  engine::Vec3 hit_{0};
};
