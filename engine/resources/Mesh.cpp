/*
 * Builds the ready-made meshes and derives bounds and normals from the arrays of a mesh. The
 * makers fill positions, normals, uvs and indices, then pass the mesh to finished(), which must
 * come last because it takes the single part and the bounds from the filled arrays. Triangles run
 * clockwise as seen from outside, the order that findNormals() needs for normals that point
 * outwards.
 */
#include "engine/resources/Mesh.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Mesh::findBounds() {
  bounds = positions.empty() ? Bounds() : Bounds{positions[0], positions[0]};
  for (Vec3 each : positions) bounds.add(each);
}

void Mesh::findNormals() {
  normals.assign(positions.size(), Vec3(0));
  // A shared vertex collects the normals of its triangles; one or two indices left over at the end
  // are ignored.
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
    // Not normalized: larger triangles count for more.
    Vec3 normal = glm::cross(positions[b] - positions[a], positions[c] - positions[a]);
    for (uint32_t each : {a, b, c}) normals[each] += normal;
  }
  for (Vec3& each : normals) each = normalized(each);
}

static MeshPtr finished(MeshPtr mesh, const char* name) {
  mesh->name = name;
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  mesh->findBounds();
  return mesh;
}

// A square of size 1 in front of the origin, seen from the side that `normal` points to.
static void addSquare(Mesh& mesh, Vec3 normal, Vec3 up, float distance) {
  Vec3 right = glm::cross(normal, up);  // as the viewer sees it
  auto first = uint32_t(mesh.positions.size());
  // Bottom left, top left, top right, bottom right: clockwise for the viewer.
  for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
    mesh.positions.push_back(normal * distance + right * (corner.x - 0.5f) + up * (corner.y - 0.5f));
    mesh.normals.push_back(normal);
    mesh.uvs.push_back(corner);
  }
  for (uint32_t each : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + each);
}

MeshPtr quadMesh() {
  auto mesh = std::make_shared<Mesh>();
  addSquare(*mesh, -kForward, kUp, 0);
  return finished(mesh, "quad");
}

MeshPtr boxMesh() {
  auto mesh = std::make_shared<Mesh>();
  for (Vec3 side : {kForward, -kForward, kRight, -kRight}) addSquare(*mesh, side, kUp, 0.5f);
  // With kUp along the normal the cross product would be zero, so these two take kForward as up.
  addSquare(*mesh, kUp, kForward, 0.5f);
  addSquare(*mesh, -kUp, kForward, 0.5f);
  return finished(mesh, "box");
}

// Two half balls, moved apart by `straight`.
static MeshPtr roundMesh(float radius, float straight, const char* name) {
  constexpr uint32_t kAround = 24, kHalf = 8;  // a half ball has so many rings
  std::vector<Vec2> rings;                     // angle, height of the half ball's centre
  for (uint32_t i = 0; i <= 2 * kHalf; ++i) {
    float angle = glm::half_pi<float>() * (float(i) / float(kHalf) - 1);
    if (i <= kHalf) rings.push_back({angle, -straight / 2});
    // The equator comes twice when there is a straight part, and the wall spans the gap: 17 rings
    // without one, 18 with it.
    if (i > kHalf || (i == kHalf && straight > 0)) rings.push_back({angle, straight / 2});
  }
  auto mesh = std::make_shared<Mesh>();
  float arc = glm::pi<float>() * radius;
  for (Vec2 ring : rings) {
    // The way from the bottom pole along the surface, as a share of the whole. With radius 0.5 and
    // straight 1 the lower equator is at 0.785 of 2.571, so v is 0.31.
    float v = (radius * ring.x + ring.y + (arc + straight) / 2) / (arc + straight);
    // One vertex more than sides: the seam needs both u = 0 and u = 1 at the same place.
    for (uint32_t i = 0; i <= kAround; ++i) {
      float u = float(i) / float(kAround), turn = glm::two_pi<float>() * u;
      Vec3 normal{std::cos(ring.x) * std::cos(turn), std::sin(ring.x), std::cos(ring.x) * std::sin(turn)};
      mesh->normals.push_back(normal);
      mesh->positions.push_back(normal * radius + kUp * ring.y);
      mesh->uvs.push_back({u, v});
    }
  }
  constexpr uint32_t kRow = kAround + 1;
  for (uint32_t ring = 0; ring + 1 < rings.size(); ++ring)
    for (uint32_t i = ring * kRow; i < ring * kRow + kAround; ++i)
      for (uint32_t each : {i, i + kRow, i + 1, i + 1, i + kRow, i + kRow + 1}) mesh->indices.push_back(each);
  return finished(mesh, name);
}

MeshPtr sphereMesh() { return roundMesh(0.5f, 0, "sphere"); }
MeshPtr capsuleMesh(float radius, float height) {
  return roundMesh(radius, std::max(0.f, height - 2 * radius), "capsule");
}

}  // namespace engine
