#pragma once
#include <functional>
#include <vector>

#include "content/races/Line.h"
#include "engine/resources/Mesh.h"

namespace content {

// Surfaces along a line, in rows of quads: an edge, drawn from left to right over what is seen, is carried
// along it.
struct Stretch {
  float from, to;  // of the way
  bool has(float way) const { return way >= from && way <= to; }
};
inline constexpr float kRowLength = 40;  // unless another one is given
struct Cell {
  int row;
  size_t part;  // of the edge
  engine::Vec3 middle;
};
using Paint = std::function<engine::Color(const Cell& cell)>;  // one that can't be seen is left out
using Edge = std::function<engine::Vec3(const Line::Spot& spot, size_t point)>;
void sweep(engine::Mesh& to, const Line& line, Stretch stretch, size_t points, const Edge& edge,
           const Paint& paint, float rowLength = kRowLength);
// The same edge everywhere: to the right and up.
void sweep(engine::Mesh& to, const Line& line, Stretch stretch, const std::vector<engine::Vec2>& edge,
           const Paint& paint, float rowLength = kRowLength);

}  // namespace content
