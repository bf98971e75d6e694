/*
 * Finds what a ray meets first. `rayCast` applies pending changes, lets Bullet's broadphase pick
 * colliders by their boxes, and measures each one in its own space, where the nearest entry so far
 * wins. `distanceTo` leaves Bullet's world aside and asks the triangle tree of a drawn mesh.
 */
#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Object.h"
#include "engine/physics/MeshTree.h"
#include "engine/physics/World.h"
#include "engine/render/MeshRenderer.h"

namespace engine {
namespace {

// Where a ray of unit length enters a shape, both in the shape's own space.
struct Entry {
  float distance = kUnlimited;
  Vec3 normal{0};

  // Entries behind the origin are refused, which is how a ray that starts inside a box or sphere
  // misses it. Of two equal ones the first stays.
  void offer(float at, Vec3 facing) {
    if (at >= 0 && at < distance) distance = at, normal = facing;
  }
};

// The part of the ray inside a box; the first is the larger one when it misses.
std::pair<float, float> span(const Ray& ray, Vec3 low, Vec3 high, int* side = nullptr) {
  // Cuts the ray with the pair of planes of each axis and keeps the common part. From (-3, 0, 0)
  // along x, a box from -1 to 1 gives 2 and 4.
  float enter = -kUnlimited, leave = kUnlimited;
  for (int axis = 0; axis < 3; ++axis) {
    float way = ray.direction[axis], from = low[axis] - ray.origin[axis], to = high[axis] - ray.origin[axis];
    if (way == 0) {
      // Parallel to these planes and outside them: no part is left, and dividing by zero is
      // avoided.
      if (from > 0 || to < 0) return {1, 0};
      continue;
    }
    float near = from / way, far = to / way;
    if (near > far) std::swap(near, far);
    if (near > enter) {
      enter = near;
      // The axis entered last is the side where the ray comes in.
      if (side) *side = axis;
    }
    leave = std::min(leave, far);
  }
  return {enter, leave};
}

Entry enterBox(const Ray& ray, Vec3 half) {
  Entry entry;
  int side = 0;
  auto [enter, leave] = span(ray, -half, half, &side);
  if (enter > leave) return entry;
  Vec3 normal{0};
  normal[side] = ray.direction[side] > 0 ? -1.f : 1.f;
  entry.offer(enter, normal);
  return entry;
}

void enterSphere(Entry& entry, const Ray& ray, Vec3 center, float radius) {
  Vec3 origin = ray.origin - center;
  // Distance along the ray to its point nearest the center. Half the chord goes back from there:
  // with radius 5 and a ray passing 3 beside the center, `way` is 4.
  float nearest = -glm::dot(origin, ray.direction);
  // From the nearest point and not from the origin: that may be far away.
  Vec3 middle = origin + ray.direction * nearest;
  float square = radius * radius - glm::dot(middle, middle);
  if (square < 0) return;
  float way = std::sqrt(square);
  entry.offer(nearest - way, (middle - ray.direction * way) / radius);
}

Entry enterCapsule(const Ray& ray, float radius, float half) {
  Entry entry;
  Vec3 onAxis{0, std::clamp(ray.origin.y, -half, half), 0};
  // Has to be asked first: from the middle of a long capsule, a ray along the axis would otherwise
  // enter the sphere at its end.
  if (glm::distance(ray.origin, onAxis) < radius) return entry;
  enterSphere(entry, ray, {0, half, 0}, radius);
  enterSphere(entry, ray, {0, -half, 0}, radius);

  // The side is a circle when seen along the axis. Distances there are shorter than along the ray,
  // so they are divided by `speed`: 2 at a speed of 0.5 are 4.
  Vec3 flat{ray.direction.x, 0, ray.direction.z};
  float speed = glm::length(flat);
  if (speed < 1e-6f) return entry;
  Vec3 direction = flat / speed, origin{ray.origin.x, 0, ray.origin.z};
  float nearest = -glm::dot(origin, direction);
  Vec3 middle = origin + direction * nearest;
  float square = radius * radius - glm::dot(middle, middle);
  if (square < 0) return entry;
  float way = std::sqrt(square), distance = (nearest - way) / speed;
  // Beyond `half` the tube has ended and the spheres count.
  if (std::abs(ray.at(distance).y) <= half) entry.offer(distance, (middle - direction * way) / radius);
  return entry;
}

// Triangles are not scaled, so the ray is.
Entry enterMesh(const Ray& ray, float length, Vec3 scale, const MeshTree& tree) {
  // The direction is not brought back to unit length, so distances stay those of the world: at
  // scale 2 a triangle 3 away has a direction of length 0.5, which gives 6.
  auto [distance, normal] = tree.hit({ray.origin / scale, ray.direction / scale}, length);
  return {distance, normalized(normal / scale)};
}

Entry enterShape(const Ray& ray, float length, const Collider& collider, btCollisionShape& shape) {
  switch (shape.getShapeType()) {
    case BOX_SHAPE_PROXYTYPE:
      return enterBox(ray, fromBullet(static_cast<btBoxShape&>(shape).getHalfExtentsWithMargin()));
    case SPHERE_SHAPE_PROXYTYPE: {
      Entry entry;
      enterSphere(entry, ray, Vec3(0), static_cast<btSphereShape&>(shape).getRadius());
      return entry;
    }
    case CAPSULE_SHAPE_PROXYTYPE: {
      auto& capsule = static_cast<btCapsuleShape&>(shape);
      return enterCapsule(ray, capsule.getRadius(), capsule.getHalfHeight());
    }
    // Whatever is not named above is taken for a mesh, so a new kind of collider needs a case of
    // its own.
    default:
      return enterMesh(ray, length, fromBullet(shape.getLocalScaling()),
                       *static_cast<const MeshCollider&>(collider).tree());
  }
}

struct Search : btBroadphaseRayCallback {
  Ray ray;
  uint32_t layers;
  Entry best;
  const btCollisionObject* hit = nullptr;

  Search(const Ray& ray, float length, uint32_t layers) : ray(ray), layers(layers) {
    best.distance = std::nextafter(length, kUnlimited);  // a hit just at the end counts
    for (int axis = 0; axis < 3; ++axis) {
      float way = ray.direction[axis];
      m_rayDirectionInverse[axis] = way == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / way;
      m_signs[axis] = m_rayDirectionInverse[axis] < 0;
    }
    // Limited because infinity times a direction's zero would make the ray's end NaN.
    m_lambda_max = std::min(length, float(BT_LARGE_FLOAT));
  }

  bool process(const btBroadphaseProxy* proxy) override {
    auto& copy = *static_cast<btCollisionObject*>(proxy->m_clientObject);
    if (!(layers >> (colliderOf(copy).object().layer & 31) & 1)) return true;
    const btTransform& pose = copy.getWorldTransform();
    // A vector times the matrix turns by its inverse. Poses do not scale, so the length stays 1.
    btVector3 origin = pose.invXform(toBullet(ray.origin)), way = toBullet(ray.direction) * pose.getBasis();
    // The best distance so far goes along, and a mesh looks only for something nearer.
    Entry entry = enterShape({fromBullet(origin), fromBullet(way)}, best.distance, colliderOf(copy),
                             *copy.getCollisionShape());
    if (entry.distance < best.distance) {
      best = {entry.distance, fromBullet(pose.getBasis() * toBullet(entry.normal))};
      hit = &copy;
    }
    return true;
  }
};

}  // namespace

std::optional<RayHit> rayCast(const Ray& ray, float length, uint32_t layers) {
  Ray straight{ray.origin, normalized(ray.direction)};
  if (straight.direction == Vec3(0)) return std::nullopt;
  Physics::World& world = physics().world();
  // Must come before the search, or it would meet colliders where they were.
  world.update();
  Search search(straight, length, layers);
  world.broadphase.rayTest(toBullet(straight.origin), toBullet(straight.at(search.m_lambda_max)), search);
  if (!search.hit) return std::nullopt;
  Collider& collider = colliderOf(*search.hit);
  return RayHit{straight.at(search.best.distance), search.best.normal, search.best.distance, collider,
                collider.object()};
}

float distanceTo(const MeshRenderer& drawn, const Ray& ray) {
  const Bounds box = drawn.bounds();
  const Vec3 way = box.center() - ray.origin, half = box.size() / 2.f;
  // From the ray's line to the box's center, at a right angle; this needs a direction of unit
  // length.
  const Vec3 beside = way - ray.direction * glm::dot(way, ray.direction);
  // The sphere around the box is tried first, which saves building a tree for a mesh that the ray
  // passes. Half sizes of 1, 2 and 2 give a radius of 3.
  const auto tree = drawn.mesh() && glm::dot(beside, beside) <= glm::dot(half, half)
                        ? MeshTree::of(*drawn.mesh())
                        : nullptr;
  if (!tree) return kUnlimited;
  const Mat4 toLocal = glm::inverse(drawn.object().world());
  return tree->hit({Vec3(toLocal * Vec4(ray.origin, 1)), Vec3(toLocal * Vec4(ray.direction, 0))}, kUnlimited)
      .distance;
}

}  // namespace engine
