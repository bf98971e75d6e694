#pragma once
#include <string>
#include <vector>

#include "engine/resources/Model.h"

namespace content {

struct View {
  engine::Vec3 eye, at;
};

// Mounts that fly for so many seconds, each through its own views. The client hangs its camera on one of
// them: they are called "1", "2" and so on, behind the prefix, and look away from what it sees.
engine::Model rigOf(const std::vector<std::vector<View>>& mounts, float seconds,
                    const std::string& prefix = "");

}  // namespace content
