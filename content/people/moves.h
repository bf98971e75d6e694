#pragma once
#include <vector>

#include "engine/resources/Clip.h"

namespace content {

struct Pose;

// What people can do, by the names that tables/actions.xml uses.
const std::vector<engine::ClipPtr>& allMoves();

void drive(Pose& pose, float part);  // at the wheel of a car

}  // namespace content
