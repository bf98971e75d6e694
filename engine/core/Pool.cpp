/*
 * Runs jobs on worker threads and brings their results back through the frame loop. run() queues a
 * job, serve() takes the oldest and puts its `done` into finished_, and deliver() calls those at
 * FrameTasks. One mutex guards both queues, unfinished_ and ending_.
 */
#include "engine/core/Pool.h"

#include <algorithm>
#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/log.h"

namespace engine {

Pool::Pool() {
  // Always 1 to 7 workers: 4 processors give 3, 16 give 7, and an unknown number, reported as 0,
  // gives 1.
  unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
  for (unsigned i = 0; i < count; ++i) workers_.emplace_back([this] { serve(); });
  loop().on(Phase::FrameTasks, [this] { deliver(); });
}

Pool::~Pool() {
  {
    std::lock_guard guard(lock_);
    ending_ = true;
    jobs_.clear();
  }
  wake_.notify_all();
  for (auto& worker : workers_) worker.join();
}

void Pool::run(std::function<void()> job, std::function<void()> done) {
  {
    std::lock_guard guard(lock_);
    jobs_.push_back({std::move(job), std::move(done)});
    ++unfinished_;
  }
  wake_.notify_one();
}

void Pool::serve() {
  std::unique_lock guard(lock_);
  while (true) {
    wake_.wait(guard, [this] { return ending_ || !jobs_.empty(); });
    if (ending_) return;
    Job job = std::move(jobs_.front());
    jobs_.pop_front();
    guard.unlock();
    guarded("a background job", job.work);
    job.work = {};  // what it held goes before the result is handed over
    guard.lock();
    // Before the count falls, so that after waitForAll() each `done` is already there for
    // deliver() to take.
    if (job.done) finished_.push_back(std::move(job.done));
    if (--unfinished_ == 0) idle_.notify_all();
  }
}

void Pool::deliver() {
  if (waitEachFrame_) waitForAll();
  std::vector<std::function<void()>> ready;
  {
    std::lock_guard guard(lock_);
    // Swapped out so that a `done` runs without the lock and may call run() itself.
    ready.swap(finished_);
  }
  for (auto& done : ready) guarded("a background result", done);
}

void Pool::waitForAll() {
  std::unique_lock guard(lock_);
  idle_.wait(guard, [this] { return unfinished_ == 0; });
}

size_t Pool::pending() {
  std::lock_guard guard(lock_);
  return unfinished_ + finished_.size();
}

}  // namespace engine
