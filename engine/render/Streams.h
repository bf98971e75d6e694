#pragma once
#include <vector>

#include "engine/render/BentStream.h"
#include "engine/render/Sight.h"
#include "engine/render/StillStream.h"

namespace engine {

// What the driver gets anew for each picture, and what helps to find it. Its memory is kept.
struct Streams {
  Sight sight;
  std::vector<std::vector<uint32_t>> triangles;  // of each thing: the places of their first indices
  StillStream still;
  BentStream bent;
};

}  // namespace engine
