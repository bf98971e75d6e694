#pragma once
#include "engine/resources/Mesh.h"

namespace content::things {

// Leaves around one or three blossoms, as they climb up a wall: within 1 of their middle, for whoever looks
// from +z.
const engine::MeshPtr& roses(int blossoms);

}  // namespace content::things
