#pragma once
#include <array>

#include "content/music/voices.h"

namespace content {

// How loud both sides together sound, in LUFS: what stays far below the rest does not count. A short sound
// counts as if silence followed it.
float loudnessOf(const std::array<Samples, 2>& stereo);

}  // namespace content
