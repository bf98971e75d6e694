/*
 * Holds what a body needs beyond its shape. Mass, turning and being enabled take effect through
 * the colliders of the same object, which are told that they changed; velocities go straight to
 * Bullet's body if there is one, and otherwise wait in the fields.
 */
#include "engine/physics/RigidBody.h"

#include "engine/core/Object.h"
#include "engine/physics/World.h"
#include "engine/templates/Reader.h"

namespace engine {

static const Registered<RigidBody> registered("RigidBody",
                                              {field("mass", &RigidBody::mass, &RigidBody::setMass)});

void RigidBody::setMass(float mass) {
  mass_ = mass;
  reshape();
}

void RigidBody::setTurning(Vec3 part) {
  if (part == turning_) return;
  turning_ = part;
  reshape();
}

// Null without a collider, and also when the collider's copy is no rigid body.
btRigidBody* RigidBody::body() const {
  return collider_ ? btRigidBody::upcast(collider_->copy_.get()) : nullptr;
}

Vec3 RigidBody::velocity() const { return body() ? fromBullet(body()->getLinearVelocity()) : velocity_; }

Vec3 RigidBody::angularVelocity() const {
  return body() ? fromBullet(body()->getAngularVelocity()) : angularVelocity_;
}

void RigidBody::setVelocity(Vec3 velocity) {
  velocity_ = velocity;
  if (!body()) return;
  body()->setLinearVelocity(toBullet(velocity));
  // A sleeping body would stay where it is, whatever its velocity.
  body()->activate();
}

void RigidBody::setAngularVelocity(Vec3 velocity) {
  angularVelocity_ = velocity;
  if (!body()) return;
  body()->setAngularVelocity(toBullet(velocity));
  body()->activate();
}

void RigidBody::becameEnabled() { reshape(); }
void RigidBody::becameDisabled() { reshape(); }

void RigidBody::reshape() {
  for (auto& component : object().components())
    if (auto* collider = dynamic_cast<Collider*>(component.get())) collider->changed();
}

}  // namespace engine
