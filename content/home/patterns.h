#pragma once
#include "engine/resources/Texture.h"

namespace content {

// What walls and floors are covered with, by the numbers of furniture.xml. A wall shows its pattern once from
// the floor to the top; a floor repeats it every four cells.
engine::Image pattern(int id);

}  // namespace content
