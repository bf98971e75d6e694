/*
 * Tells which furniture and garden plots a house has when somebody moves in. Furniture comes from
 * one constant table, indexed by house type and then by area, where 0 is the garden and 1 to 3 are
 * indoors. Plots are computed from a corner for each house type. Both functions return new
 * vectors, so a caller may change the result without touching the table.
 */
#include "content/home/firstFurniture.h"

#include <array>
#include <cstddef>

namespace content {

using Area = std::vector<FirstPiece>;

// Back, right, front, left: where a thing has its back when its direction is 0, 1, 2 or 3.
static const std::array<std::array<Area, 4>, 2> kHouses{{
    {{// A cottage. The garden:
      {{1001, 8, 1, 0},
       {1007, 0, 2, 0},
       {1002, 8, 7, 0},
       {1002, 3, 7, 0},
       {1003, 1, 6, 0},
       {1005, 3, 2, 0},
       {1005, 9, 2, 0},
       {1004, 20, 11, 0},
       {1006, 17, 5, 0},
       {1101, 10, 1, 0}},
      // the living room and the kitchen
      {{61, 0, 0, 0},
       {62, 3, 0, 0},
       {65, 7, 0, 0},
       {51, 10, 0, 1},
       {41, 10, 2, 1},
       {66, 10, 4, 0},
       {3, 5, 2, 3},
       {12, 6, 3, 0},
       {2, 7, 1, 0},
       {31, 5, 1, 0},
       {64, 1, 5, 0},
       {45, 0, 3, 0},
       {42, 11, 0, 0},
       {81, 12, 0, 0},
       {11, 12, 3, 0},
       {1, 11, 4, 3},
       {1, 14, 4, 1}},
      // the bedroom
      {{31, 0, 0, 0},
       {13, 3, 0, 0},
       {1, 3, 1, 2},
       {52, 8, 0, 0},
       {22, 8, 2, 2},
       {14, 9, 4, 1},
       {64, 6, 2, 0}},
      // the bathroom
      {{71, 3, 0, 0}, {73, 8, 0, 0}, {72, 8, 2, 1}, {44, 8, 4, 1}, {61, 0, 0, 0}}}},
    {{// A villa. The garden:
      {{1001, 9, 1, 0},
       {1001, 3, 1, 0},
       {1003, 3, 5, 0},
       {1007, 1, 3, 0},
       {1007, 20, 12, 0},
       {1002, 5, 6, 0},
       {1002, 13, 6, 0},
       {1005, 5, 3, 0},
       {1005, 11, 1, 0},
       {1004, 24, 9, 0},
       {1006, 2, 10, 0},
       {1006, 10, 10, 0},
       {1101, 12, 1, 0}},
      // the living room and the kitchen
      {{61, 0, 0, 0},  {62, 3, 0, 0},  {43, 8, 0, 0},  {51, 12, 0, 1}, {41, 12, 2, 1}, {66, 12, 4, 0},
       {5, 6, 2, 3},   {12, 9, 3, 0},  {31, 6, 1, 0},  {2, 9, 5, 2},   {45, 0, 5, 0},  {2, 2, 6, 3},
       {12, 3, 6, 0},  {2, 4, 6, 1},   {64, 11, 8, 0}, {61, 12, 9, 0}, {42, 13, 0, 0}, {81, 14, 0, 0},
       {63, 18, 0, 0}, {11, 15, 4, 0}, {1, 14, 5, 3},  {1, 17, 5, 1}},
      // the bedroom and the dressing room
      {{31, 0, 0, 0},
       {13, 3, 0, 0},
       {1, 3, 1, 2},
       {66, 9, 0, 0},
       {14, 9, 1, 1},
       {22, 8, 2, 2},
       {64, 1, 4, 0},
       {52, 10, 0, 0},
       {52, 12, 0, 0},
       {2, 13, 3, 1},
       {66, 14, 0, 0}},
      // the playroom
      {{51, 3, 0, 0},
       {63, 9, 0, 0},
       {61, 11, 0, 0},
       {41, 11, 2, 1},
       {5, 7, 2, 3},
       {64, 9, 5, 0},
       {21, 0, 4, 0}}}},
}};

// Both indices are checked: a value out of range throws std::out_of_range. A negative one does
// too, as the cast turns it into a huge number.
std::vector<FirstPiece> firstFurniture(int houseType, int area) {
  return kHouses.at(std::size_t(houseType)).at(std::size_t(area));
}

// Unlike the furniture, this accepts any house type: all but 0 get the villa's corner.
std::vector<FirstPlot> firstPlots(int houseType) {
  const FirstPlot corner = houseType == 0 ? FirstPlot{7, 3} : FirstPlot{9, 3};
  std::vector<FirstPlot> plots;
  // Goes through x first and then y, so for a cottage the order is 7,3, then 7,4 and 7,5, then 8,3
  // to 8,5. The casts are needed because the sums are int, which braces would refuse to narrow.
  for (int16_t x : {0, 1})
    for (int16_t y : {0, 1, 2}) plots.push_back({int16_t(corner.x + x), int16_t(corner.y + y)});
  return plots;
}

}  // namespace content
