#pragma once
#include <vector>

#include "engine/core/Object.h"

// A point of a track's line, and the segment from it to the next one. Some have a branch as well.
class WayPoint : public engine::Behaviour {
 public:
  // --- Set by the track's template
  engine::Ref<engine::Object> next, next2;
};
