#pragma once
#include <vector>

#include "engine/core/Ref.h"

class Mirel;

// Each frame: of names that cover each other one reads the own one, else the nearest.
void makeRoomForNames(const std::vector<engine::Ref<Mirel>>& dancers);
