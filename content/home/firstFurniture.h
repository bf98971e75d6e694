#pragma once
#include <cstdint>
#include <vector>

namespace content {

struct FirstPiece {
  int16_t id;  // in the catalogue of furniture
  int16_t x, y, direction;
};

// What stands in an area of a house when somebody moves in.
std::vector<FirstPiece> firstFurniture(int houseType, int area);

// Its plots, six of them.
struct FirstPlot {
  int16_t x, y;
};
std::vector<FirstPlot> firstPlots(int houseType);

}  // namespace content
