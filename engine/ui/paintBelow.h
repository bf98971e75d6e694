#pragma once
#include <optional>

#include "engine/core/math.h"

namespace engine {

class Object;

// The colour of what an object lies on, at a point of the screen: none where one sees through it.
std::optional<Color> paintBelow(const Object& object, Vec2 pixel);

}  // namespace engine
