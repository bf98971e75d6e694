#include "engine/core/runTogether.h"

#include <algorithm>
#include <atomic>
#include <memory>

#include "engine/core/Pool.h"
#include "engine/core/log.h"

namespace engine {

void runTogether(std::vector<std::function<void()>> jobs) {
  // A worker that is busy until then comes after the end, and finds nothing left.
  struct Work {
    std::vector<std::function<void()>> jobs;
    std::atomic<size_t> next = 0, done = 0;
  };
  const auto work = std::make_shared<Work>();
  work->jobs = std::move(jobs);
  const size_t count = work->jobs.size();
  const auto help = [work, count] {
    for (size_t i; (i = work->next++) < count;) {
      guarded("a background job", work->jobs[i]);
      if (++work->done == count) work->done.notify_all();
    }
  };
  constexpr size_t kMostHelpers = 7;
  for (size_t i = 1; i < std::min(count, kMostHelpers + 1); ++i) pool().run(help);
  help();
  for (size_t done; (done = work->done) < count;) work->done.wait(done);
}

}  // namespace engine
