#pragma once
#include "engine/core/math.h"

namespace content {

// The server puts these there, and nobody walks through them.
inline constexpr engine::Vec2 kPianoAt{96, -66}, kCakeAt{46, -138},
    kBalloonsAt[]{{-64, -128}, {-64, -14}, {64, -128}, {64, -14}};

}  // namespace content
