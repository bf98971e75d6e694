#include "content/races/sweep.h"

using namespace engine;

namespace content {

void addQuad(Mesh& mesh, const Vec3 (&corners)[4], Color color) {
  const auto first = uint32_t(mesh.positions.size());
  const Vec3 normal = normalized(glm::cross(corners[2] - corners[0], corners[3] - corners[1]));
  mesh.positions.insert(mesh.positions.end(), std::begin(corners), std::end(corners));
  mesh.normals.resize(mesh.positions.size(), normal);
  mesh.colors.resize(mesh.positions.size(), color);
  for (const uint32_t each : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + each);
}

MeshPtr finished(Mesh mesh) {
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
  mesh.findBounds();
  return std::make_shared<Mesh>(std::move(mesh));
}

void sweep(Mesh& to, const Line& line, Stretch stretch, size_t points, const Edge& edge, const Paint& paint) {
  const int rows = std::max(int((stretch.to - stretch.from) / kRow), 1);
  std::vector<Vec3> near(points), far(points);
  for (int row = 0; row <= rows; ++row) {
    const Line::Spot spot = line.spot(glm::mix(stretch.from, stretch.to, float(row) / float(rows)));
    for (size_t i = 0; i < points; ++i) far[i] = edge(spot, i);
    for (size_t i = 0; row > 0 && i + 1 < points; ++i) {
      const Vec3 corners[4]{near[i], far[i], far[i + 1], near[i + 1]};
      const Color color = paint({row, i, (corners[0] + corners[2]) / 2.f});
      if (color.a > 0) addQuad(to, corners, color);
    }
    std::swap(near, far);
  }
}

void sweep(Mesh& to, const Line& line, Stretch stretch, const std::vector<Vec2>& edge, const Paint& paint) {
  const auto point = [&](const Line::Spot& spot, size_t i) { return spot.beside(edge[i].x, edge[i].y); };
  sweep(to, line, stretch, edge.size(), point, paint);
}

}  // namespace content
