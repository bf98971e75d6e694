#pragma once
#include <vector>

#include "engine/resources/Clip.h"

namespace stage {

// "idle", "walk" and the dances "sway", "wave", "twist", "jump" and "step": all loop, in a beat of half a
// second.
const std::vector<engine::ClipPtr>& allMoves();
engine::ClipPtr blink();  // for a face

inline constexpr float kWalkSpeed = 18;  // at which the feet of "walk" do not slide

}  // namespace stage
