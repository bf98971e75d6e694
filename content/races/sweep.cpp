/*
 * Turns an edge and a stretch of a line into rows of quads. Each row joins the edge at one spot to
 * the edge at the next, and the fixed edge is a special case of the one that is computed.
 */
#include "content/races/sweep.h"

#include "content/models.h"

using namespace engine;

namespace content {

void sweep(Mesh& to, const Line& line, Stretch stretch, size_t points, const Edge& edge, const Paint& paint,
           float rowLength) {
  // Rounded down, so rows get longer rather than shorter: 100 at a length of 40 gives 2 rows of
  // 50. A short stretch still has one.
  const int rows = std::max(int((stretch.to - stretch.from) / rowLength), 1);
  std::vector<Vec3> near(points), far(points);
  for (int row = 0; row <= rows; ++row) {
    const Line::Spot spot = line.spot(glm::mix(stretch.from, stretch.to, float(row) / float(rows)));
    for (size_t i = 0; i < points; ++i) far[i] = edge(spot, i);
    // Row 0 only fills the first edge, so cells count rows from 1. Fewer than two points give no
    // quads.
    for (size_t i = 0; row > 0 && i + 1 < points; ++i) {
      const Vec3 corners[4]{near[i], far[i], far[i + 1], near[i + 1]};
      const Color color = paint({row, i, (corners[0] + corners[2]) / 2.f});
      if (color.a > 0) addQuad(to, corners, color);
    }
    // The far edge becomes the near one of the next row, so neighbouring rows meet exactly and
    // each edge is computed once.
    std::swap(near, far);
  }
}

void sweep(Mesh& to, const Line& line, Stretch stretch, const std::vector<Vec2>& edge, const Paint& paint,
           float rowLength) {
  const auto point = [&](const Line::Spot& spot, size_t i) { return spot.beside(edge[i].x, edge[i].y); };
  sweep(to, line, stretch, edge.size(), point, paint, rowLength);
}

}  // namespace content
