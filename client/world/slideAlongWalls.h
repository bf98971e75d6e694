#pragma once
#include "engine/core/math.h"

namespace engine {
class Object;
}

// For what the player drives or flies: along a wall it goes on more slowly, in a corner it stops. Both are
// its speed in a step, `local` in its own axes.
void slideAlongWalls(const engine::Object& vehicle, engine::Vec3& velocity, engine::Vec3& local);
