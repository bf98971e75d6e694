/*
 * Looks 10 ahead with a ray from above the vehicle, and at a wall keeps only the part of the
 * velocity that runs level along it, times 0.8. A second ray that way finds the corner.
 */
#include "client/world/slideAlongWalls.h"

#include "client/base/layers.h"
#include "engine/core/Object.h"
#include "engine/physics/Physics.h"

using namespace engine;

void slideAlongWalls(const Object& vehicle, Vec3& velocity, Vec3& local) {
  constexpr float kAhead = 10, kAbove = 10, kLoss = 0.8f;
  constexpr uint32_t kWalls = layerMask(layers::Moving);
  const Vec3 from = vehicle.position() + vehicle.up() * kAbove;
  const auto wall = rayCast({from, normalized(velocity)}, kAhead, kWalls);
  if (!wall) return;
  const Vec3 along = normalized({-wall->normal.z, 0, wall->normal.x});
  velocity = kLoss * glm::dot(velocity, along) * along;
  local *= kLoss;
  // Straight at a wall nothing may be left, and zero has no direction for a ray.
  if (velocity != Vec3(0) && rayCast({from, normalized(velocity)}, kAhead, kWalls))
    velocity = local = Vec3(0);
}
