#pragma once
#include <vector>

#include "engine/resources/Clip.h"

namespace content {

// Each lasts four beats at 120 a minute; the client plays them at the song's pace.
const std::vector<engine::ClipPtr>& allDances();

}  // namespace content
