#pragma once
#include <string>
#include <vector>

#include "engine/modelling/Sculptor.h"

namespace content {

// The bones of all people, 30 units high and facing +z. The client looks up some of their names.
const std::vector<engine::Sculptor::Bone>& skeleton();
std::string pathOf(const std::string& bone);    // below a person
engine::Vec3 placeOf(const std::string& bone);  // at rest

// Calls each with -1 and "Left_", then 1 and "Right_"; x grows to the person's right.
template <class F>
void onBothSides(F each) {
  each(-1.f, std::string("Left_"));
  each(1.f, std::string("Right_"));
}

}  // namespace content
