#pragma once
#include <cstddef>
#include <functional>
#include <vector>

namespace engine {

// Shares jobs among the pool's workers and the caller, and comes back when all have ended.
void runTogether(std::vector<std::function<void()>> jobs);

// So does this with many small ones: `work` is called with each number below `count`.
void forEachTogether(size_t count, const std::function<void(size_t)>& work);

}  // namespace engine
