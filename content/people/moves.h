#pragma once
#include <vector>

#include "engine/resources/Clip.h"

namespace content {

// What people can do, by the names that tables/actions.xml uses.
const std::vector<engine::ClipPtr>& allMoves();

}  // namespace content
