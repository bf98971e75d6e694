#pragma once
#include "engine/core/Object.h"

namespace engine {

// A copy whose components have not been told yet: `wake` it, unless it becomes part of a prototype.
Object& copyAsleep(const Object& original, Object* parent);

}  // namespace engine
