#pragma once
#include <numbers>

namespace engine {

// Once around, in radians: `u * kTurn` is the angle of a part from 0 to 1.
inline constexpr float kTurn = 2 * std::numbers::pi_v<float>;

}  // namespace engine
