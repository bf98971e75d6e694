#pragma once
#include <string_view>

#include "engine/core/Object.h"

// The shapes of a head's mesh that make a fist of its hand. They come after all expressions of the face.
inline constexpr std::string_view kGrip = "grip";

// Around the handle of what somebody holds just now, if it has one; and opens it again.
void closeHand(engine::Object& person);
