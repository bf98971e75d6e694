#pragma once
#include <string>

#include "engine/resources/Mesh.h"

namespace content {

// What a tap hits of something that is seen there: boxes around its slices, from the top down to just above
// the ground. They belong into the object that the tap means.
std::string tapBoxes(const engine::Mesh& seen, engine::Vec3 at = engine::Vec3(0), float yaw = 0);

}  // namespace content
