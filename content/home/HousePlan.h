#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/math.h"

namespace content {

inline constexpr int kAtNight = 10;  // added to the number of a map for the same one by night

// One map of a house, drawn as one sees it: the first row is the back, the first column the left.
//
//   1 to 9   floor of that room, where things can be put
//   .        floor that stays free, before doors and between rooms
//   W K B P  built in, and nobody stands there: a seat at a window, a kitchen, a washbasin, a pond
//   a to d   floor before the way to the house's area 0 to 3
//   x, h     floor before the way to the world, and to one's own home
struct AreaPlan {
  AreaPlan(int map, std::string_view drawing);

  int map;  // its number by day; that of a yard ends with 1, and only there it rains
  std::vector<std::string> cells;

  static constexpr float kCell = 16;

  int columns() const { return int(cells.front().size()); }
  int rows() const { return int(cells.size()); }
  char at(int column, int row) const;  // ' ' outside
  // Also of floor that stays free; 0 outside.
  int room(int column, int row) const;
  int rooms() const;

  // In the map's own space, whose origin is the back left corner; columns run towards -x, rows towards +z.
  static engine::Vec3 middle(float column, float row) {
    return {-kCell * (column + 0.5f), 0, kCell * (row + 0.5f)};
  }

  // Where one can walk, as the client reads it for its walk grid: not through small things that stand there.
  engine::Bytes walkGrid(const std::vector<engine::Vec3>& things = {}) const;
};

// A house of its kind: the yard, the living room and two more.
struct HousePlan {
  int outside;  // the number of what lies around all of its maps, by day
  std::array<AreaPlan, 4> areas;
};

const std::vector<HousePlan>& housePlans();  // by house type

}  // namespace content
