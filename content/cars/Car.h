#pragma once
#include "content/Workshop.h"
#include "engine/resources/Mesh.h"

namespace content {

// An open car for people to sit in, which also races. All are 28 wide.
struct Car {
  enum Shape { Plain, Low, Buggy, Classic, Striped, Rocket };

  Shape shape = Plain;
  float length = 50;
  int rows = 1;         // of two seats each
  bool hasPet = false;  // a place for one, at the back
  float wheel = 5;      // its radius
  engine::Color paint{1};

  static constexpr float kSide = 6.4f;    // of a seat, from the middle
  static constexpr float kTrack = 12.8f;  // of a wheel
  float front() const { return length / 2; }
  float cockpitFront() const { return front() - 17; }
  float row(int number) const { return cockpitFront() - 9 - 13 * float(number); }
  float cockpitBack() const { return row(rows - 1) - 6; }
  float axle() const { return front() - 9; }
  bool hasNose() const { return shape == Classic || shape == Rocket; }  // round, in place of a flat bonnet
};

// --- Its parts
engine::MeshPtr paintedBody(const Car& car);
engine::MeshPtr fittings(const Car& car);
engine::MeshPtr headlamps(const Car& car);  // they shine at night
engine::MeshPtr wheelOf(const Car& car);

}  // namespace content
