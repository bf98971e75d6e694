#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Shares jobs among the pool's workers and the caller, and comes back when all have ended.
void runTogether(std::vector<std::function<void()>> jobs);

// So does this with many small ones: `work` is called with each number below `count`.
void forEachTogether(size_t count, const std::function<void(size_t)>& work);

// Work that the pool does while its owner does something else. It has ended when this has: if no worker was
// free, the owner does it then.
class Meanwhile {
 public:
  explicit Meanwhile(std::function<void()> work);
  ~Meanwhile();
  Meanwhile(const Meanwhile&) = delete;
  Meanwhile& operator=(const Meanwhile&) = delete;

 private:
  struct Work;
  std::shared_ptr<Work> work_;
};

}  // namespace engine
