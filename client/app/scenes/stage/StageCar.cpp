/*
 * Builds a toy car from sculpted meshes and drives it in a circle round the world's origin.
 * Physics carries a single box; the wheels are for show. At each step on the ground the velocity
 * is turned into the car's own axes, steer changes it and turns the wheels to match, and the
 * result goes back to the body.
 */
#include "client/app/scenes/stage/StageCar.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "engine/modelling/Sculptor.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Particles.h"

using namespace engine;

namespace stage {

static constexpr float kTopSpeed = 150, kWheel = 5.4f;

static MeshPtr bodyMesh() {
  Sculptor it;
  it.paint({1, 0.42f, 0.38f, 1}).block({0, 9.5f, 0}, {16.5f, 5.5f, 28}, 2.4f, 24);
  it.paint({0.97f, 0.95f, 0.9f, 1}).block({0, 16.5f, -3}, {13.2f, 6.5f, 15.5f}, 2.2f, 22);
  it.paint({0.25f, 0.33f, 0.45f, 1}).block({0, 16.6f, -3}, {13.6f, 3.9f, 13}, 2.6f, 20);
  it.block({0, 16.6f, -3}, {11, 3.9f, 15.9f}, 2.6f, 20);
  it.paint({0.85f, 0.85f, 0.88f, 1});
  it.block({0, 6, 26.5f}, {14.5f, 1.6f, 3}, 2, 14).block({0, 6, -26.5f}, {14.5f, 1.6f, 3}, 2, 14);
  for (float side : {-1.f, 1.f}) {
    it.paint({1, 0.97f, 0.75f, 1}).ball({10.5f * side, 10.6f, 26.3f}, {3, 2.6f, 1.8f}, 12);
    it.paint({0.85f, 0.12f, 0.15f, 1}).ball({11 * side, 10.6f, -26.6f}, {2.6f, 1.7f, 1.4f}, 10);
  }
  return it.finish();
}

static MeshPtr wheelMesh() {
  Sculptor it;
  it.paint({0.17f, 0.17f, 0.2f, 1}).surface(20, 12, [](float u, float v) {
    float a = -u * kTurn, b = v * kTurn;
    // The tyre's radius runs from 5.4 outside to 1.6 inside. The outer one equals kWheel, the
    // height at which make hangs the wheels, so they just touch the car's base plane.
    float ring = kWheel - 1.9f + 1.9f * std::cos(b);
    return Vec3(2.4f * std::sin(b), std::cos(a) * ring, std::sin(a) * ring);
  });
  it.paint({0.9f, 0.9f, 0.92f, 1}).ball(Vec3(0), {1.9f, 3.2f, 3.2f}, 16);
  return it.finish();
}

static MeshRenderer& show(Object& object, MeshPtr mesh) {
  auto& renderer = object.add<MeshRenderer>();
  renderer.setMesh(std::move(mesh));
  renderer.setMaterial(std::make_shared<Material>("Diffuse"));
  return renderer;
}

StageCar& StageCar::make(Vec3 position, float round) {
  Object& object = Object::make("car", nullptr, layers::Moving);
  object.setPosition(position);
  // Along the circle, in the sense in which steer's angle grows: at 0, 0, 200 the car faces +x. A
  // position on the vertical axis would give no direction.
  object.setForward(glm::cross(kUp, position));
  show(object, bodyMesh());
  auto& box = object.add<BoxCollider>(Vec3(0, 10.8f, 0), Vec3(34.8f, 21.76f, 57.1f));
  // The box slides over the ground as the wheels have no colliders; friction would work against
  // the speed that step sets.
  box.setFriction(0);
  object.add<RigidBody>();

  auto& car = object.add<StageCar>();
  car.round_ = round;
  MeshPtr wheel = wheelMesh();
  for (Vec3 place : {Vec3(-14.5f, kWheel, 17), Vec3(14.5f, kWheel, 17), Vec3(-14.5f, kWheel, -17),
                     Vec3(14.5f, kWheel, -17)}) {
    Object& made = Object::make("wheel", &object, layers::Moving);
    made.setLocalPosition(place);
    show(made, wheel);
    car.wheels_.emplace_back(made);
  }

  Object& dust = Object::make("dust", &object, layers::Moving);
  dust.setLocalPosition({0, 2, -24});
  auto& cloud = dust.add<Particles>();
  // Dust comes by distance and not by time, so a standing car raises none.
  cloud.rate = 0;
  cloud.rateOverDistance = 0.12f;
  cloud.shape = Particles::Shape::Box;
  cloud.extent = {14, 1, 1};
  cloud.lifetime = {0.8f, 1.4f};
  cloud.speed = {2, 6};
  cloud.size = {6, 11};
  cloud.color = {0.93f, 0.88f, 0.78f, 0.5f};
  cloud.colors = {Color(1), Color(1, 1, 1, 0)};
  return car;
}

// Looks a little ahead on its round.
void StageCar::steer(Vec3& velocity, float& turning) {
  constexpr float kAhead = 70;
  Vec3 here = object().position();
  // The target lies 70 units further along the circle: with a radius of 200 that is 0.35 radians,
  // or about 20 degrees. The radius must not be 0.
  float angle = std::atan2(here.x, here.z) + kAhead / round_;
  Vec3 way = object().directionToLocal(Vec3(std::sin(angle), 0, std::cos(angle)) * round_ - here);
  // A target 30 degrees or more to the side gives full steering, 15 degrees gives half.
  float steering = std::clamp(std::atan2(way.x, way.z) / glm::radians(30.f), -1.f, 1.f);

  // Stands in for the grip of tyres: sideways speed of 10 falls to 9.3 in one step, so the car
  // drifts a little and then follows its nose.
  velocity.x *= 0.93f;
  // Pushes less the faster it goes: 4 from a standstill, 2 at 75 and nothing at 150.
  velocity.z += 4 * (1 - velocity.z / kTopSpeed);
  // A standing car cannot turn, and one rolling backwards turns the other way. At speed 50 with
  // half steering this gives 0.5; beyond 100 speed adds no more.
  turning = std::clamp(velocity.z / 100, -1.f, 1.f) * 2 * steering;
  turnWheels(velocity.z, steering);
}

void StageCar::step() {
  auto& body = object().need<RigidBody>();
  Vec3 up = object().up();
  // The ray starts 20 above the car's origin and is 30 long, so ground up to 10 below still
  // counts. Without it the body is left to physics, and the wheels stop turning too.
  if (!rayCast({object().position() + up * 20.f, -up}, 30, layerMask(layers::Ground))) return;  // it flies
  // Only spin.y is replaced by steer; the other two parts go back as they came, so the car can
  // still tilt with the ground.
  Vec3 velocity = object().directionToLocal(body.velocity()), spin = body.angularVelocity();
  steer(velocity, spin.y);
  body.setVelocity(object().directionToWorld(velocity));
  body.setAngularVelocity(spin);
}

void StageCar::turnWheels(float speed, float steering) {
  // Arc divided by radius gives radians: at speed 150 that is 3 / 5.4, or about 32 degrees a step.
  // fmod keeps the sum small, so a long drive does not lose precision.
  rolled_ = std::fmod(rolled_ + glm::degrees(speed * 0.02f / kWheel), 360.f);
  // The first two wheels are the front ones, by the order in which make adds them, and these alone
  // steer by up to 25 degrees.
  for (size_t i = 0; i < wheels_.size(); ++i)
    wheels_[i]->setLocalEuler({rolled_, i < 2 ? steering * 25 : 0, 0});
}

}  // namespace stage
