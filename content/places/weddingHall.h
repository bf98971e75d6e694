#pragma once
#include "engine/core/math.h"

namespace content {

inline constexpr engine::Vec2 kPianoAt{96, -66};  // the server puts it there, and nobody walks through it

}  // namespace content
