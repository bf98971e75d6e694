#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/core/Singles.h"

namespace engine {

// A few workers for short jobs. A job gets copies of what it needs, never live objects, and never waits for
// another job. `done` runs on the main thread, in the frame after the job ended.
class Pool {
 public:
  Pool();
  ~Pool();
  void run(std::function<void()> job, std::function<void()> done = {});
  // Hands results over; the loop calls it each frame.
  void deliver();
  // Each frame then waits for the jobs begun before it, so that two runs of one script agree.
  void waitEachFrame(bool wait) { waitEachFrame_ = wait; }
  void waitForAll();
  size_t pending();

 private:
  struct Job {
    std::function<void()> work, done;
  };
  void serve();

  std::mutex lock_;
  std::condition_variable wake_, idle_;
  std::deque<Job> jobs_;
  std::vector<std::function<void()>> finished_;
  size_t unfinished_ = 0;
  bool ending_ = false, waitEachFrame_ = false;
  std::vector<std::thread> workers_;
};

inline Pool& pool() { return single<Pool>(); }

}  // namespace engine
