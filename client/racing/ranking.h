#pragma once
#include <vector>

#include "client/racing/RaceCarObj.h"

// Gives each car its place: more laps come first, then more of the way. Who was given one at the finish
// keeps it.
void UpdateRank(const std::vector<engine::Ref<RaceCarObj>>& cars);
