#pragma once
#include "engine/audio/Sound.h"

namespace stage {

inline constexpr float kBeat = 0.5f;  // seconds

engine::SoundPtr makeSong();  // 16 seconds that can repeat

}  // namespace stage
