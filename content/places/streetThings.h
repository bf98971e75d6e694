#pragma once
#include "content/places/Grounds.h"

// What stands on the pavement, at the size of people.
namespace content::street {

engine::MeshPtr smallCar(engine::Color paint);  // 44 long, with a roof; it looks along +z
// Clipped ones side by side, half as wide as given, with a bunch of flowers on every other one.
void bushes(engine::Sculptor& it, engine::Vec3 middle, float half, const std::vector<engine::Color>& petals);
void planter(Grounds& place, float from, float to, float z);  // bushes in a trough, in blossom
engine::MeshPtr pigeon();
engine::MeshPtr flowerTub(engine::Color petals);
// Of five petals, looking outwards.
void blossom(engine::Sculptor& it, engine::Vec3 at, engine::Vec3 outwards, float radius,
             engine::Color petals);

}  // namespace content::street
