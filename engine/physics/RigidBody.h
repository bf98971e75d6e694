#pragma once
#include "engine/core/Component.h"
#include "engine/core/math.h"

class btRigidBody;

namespace engine {

class Collider;

// Lets its object fall, slide and bounce, in the shape of the first solid collider beside it.
class RigidBody : public Component {
 public:
  explicit RigidBody(float mass = 1) : mass_(mass) {}

  float mass() const { return mass_; }
  void setMass(float mass);
  void setTurning(Vec3 part);    // how far hits turn it about each of the world's axes, 0 to 1
  Vec3 velocity() const;         // of its middle, a second
  Vec3 angularVelocity() const;  // radians a second about the world's axes
  // Both wake it.
  void setVelocity(Vec3 velocity);
  void setAngularVelocity(Vec3 velocity);

  void becameEnabled() override;
  void becameDisabled() override;

 private:
  friend class Collider;
  btRigidBody* body() const;
  void reshape();

  float mass_;
  Vec3 turning_{1};
  Vec3 velocity_{0}, angularVelocity_{0};  // while it has no collider
  Ref<Collider> collider_;
};

}  // namespace engine
