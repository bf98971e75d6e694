/*
 * Appends coloured quads to a mesh under construction, then closes it as one part with bounds in a
 * shared pointer; finished comes after the last addQuad.
 */
#include "content/races/quads.h"

using namespace engine;

namespace content {

void addQuad(Mesh& mesh, const Vec3 (&corners)[4], Color color) {
  const auto first = uint32_t(mesh.positions.size());
  // Crossed diagonals still give a normal where two neighbouring corners coincide, as in a
  // triangle.
  const Vec3 normal = normalized(glm::cross(corners[2] - corners[0], corners[3] - corners[1]));
  mesh.positions.insert(mesh.positions.end(), std::begin(corners), std::end(corners));
  // resize fills just the new entries, so normals and colors must be as long as positions before
  // the call.
  mesh.normals.resize(mesh.positions.size(), normal);
  mesh.colors.resize(mesh.positions.size(), color);
  for (const uint32_t each : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + each);
}

MeshPtr finished(Mesh mesh) {
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
  mesh.findBounds();
  return std::make_shared<Mesh>(std::move(mesh));
}

}  // namespace content
