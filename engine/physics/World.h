#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/bullet.h"

namespace engine {

// Bullet's side. Only this folder's sources include it.
class Physics::World {
 public:
  World();

  void update();  // with what changed since the last query
  void step();
  void callTriggers();
  std::vector<Ref<Collider>> touching(Collider& collider);

  std::vector<Ref<Collider>> changed;
  std::vector<Ref<Collider>> bodies;

 private:
  btDefaultCollisionConfiguration configuration_;
  btCollisionDispatcher dispatcher_;
  btSequentialImpulseConstraintSolver solver_;
  float contactOffset_ = 0;

 public:
  btDbvtBroadphase broadphase;
  btDiscreteDynamicsWorld bullet;  // ends first
};

inline Collider& colliderOf(const btCollisionObject& copy) {
  return *static_cast<Collider*>(copy.getUserPointer());
}

}  // namespace engine
