#pragma once
#include <functional>
#include <string_view>

#include "engine/core/math.h"

namespace engine {

// How far a point lies outside a shape, in pixels; inside it is below 0. Rows count down.
using Distance = std::function<float(Vec2 point)>;

// A shape that fills the place around `center`: box, pill, circle, ring, diamond, gem, hexagon, star, burst,
// shield, heart, ribbon, bubble, left, right, up, down. `radius` rounds its corners. None for another name.
Distance shapeNamed(std::string_view name, Vec2 center, Vec2 half, float radius);

}  // namespace engine
