#pragma once
#include "content/places/Grounds.h"

// What stands on the pavement, at the size of people.
namespace content::street {

engine::MeshPtr smallCar(engine::Color paint);                // 44 long, with a roof; it looks along +z
void planter(Grounds& place, float from, float to, float z);  // a hedge in a trough, with a string of lights
engine::MeshPtr pigeon();
engine::MeshPtr flowerTub(engine::Color blossom);
void hopscotch(Grounds& place, engine::Vec2 at, float yaw);  // in chalk; one begins at its nearer end

}  // namespace content::street
