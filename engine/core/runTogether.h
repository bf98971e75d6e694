#pragma once
#include <functional>
#include <vector>

namespace engine {

// Shares jobs among the pool's workers and the caller, and comes back when all have ended.
void runTogether(std::vector<std::function<void()>> jobs);

}  // namespace engine
