#pragma once
#include <functional>
#include <optional>

#include "engine/core/math.h"

// The place nearest to a point that will do, first the point itself, then to its left and right, where nobody
// hides another. None: there is none so far around.
std::optional<engine::Vec3> nearestPlace(engine::Vec3 at, float far,
                                         const std::function<bool(engine::Vec3)>& willDo);
