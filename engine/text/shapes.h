#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// How far a point lies outside a shape, in pixels; inside it is below 0. Rows count down.
using Distance = std::function<float(Vec2 point)>;

// A shape that fills the place around `center`: box, pill, circle, ring, diamond, gem, hexagon, star, sun,
// burst, shield, heart, ribbon, bubble, puff, left, right, up, down. `radius` rounds its corners. None for
// another name.
Distance shapeNamed(std::string_view name, Vec2 center, Vec2 half, float radius);

// Its corners without rounding, from -1 to 1, clockwise. None for one without corners.
std::vector<Vec2> cornersOf(std::string_view name);
Distance polygon(std::vector<Vec2> corners);  // in pixels

}  // namespace engine
