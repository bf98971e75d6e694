/*
 * Spreads work over the pool while the caller takes part, so that it gets done even if no worker
 * is free. runTogether() hands out jobs through one counter, forEachTogether() builds on it for
 * index ranges, and Meanwhile runs one job beside its owner.
 */
#include "engine/core/runTogether.h"

#include <algorithm>
#include <atomic>
#include <memory>

#include "engine/core/Pool.h"
#include "engine/core/log.h"

namespace engine {

static constexpr size_t kMostHelpers = 7;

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
      // A job that throws a std::exception is logged and still counted, or the caller would wait
      // for ever.
      guarded("a background job", work->jobs[i]);
      if (++work->done == count) work->done.notify_all();
    }
  };
  for (size_t i = 1; i < std::min(count, kMostHelpers + 1); ++i) pool().run(help);
  help();
  for (size_t done; (done = work->done) < count;) work->done.wait(done);
}

void forEachTogether(size_t count, const std::function<void(size_t)>& work) {
  constexpr size_t kPortions = 64;  // small enough that all end at about the same time
  // 1000 items go in portions of 16; without the added 1, fewer than 64 items would give portions
  // of 0 and a loop without end.
  const size_t portion = count / kPortions + 1;
  std::atomic<size_t> next = 0;
  const auto job = [&] {
    for (size_t i; (i = next.fetch_add(portion)) < count;)
      for (const size_t end = std::min(i + portion, count); i < end; ++i) work(i);
  };
  runTogether(std::vector<std::function<void()>>(std::min(count, kMostHelpers + 1), job));
}

struct Meanwhile::Work {
  std::function<void()> work;
  std::atomic<bool> begun = false, done = false;
  void run() {
    // Worker and destructor both call this: the first does the work, and the destructor then waits
    // if that was the worker.
    if (begun.exchange(true)) return;
    guarded("a background job", work);
    done = true;
    done.notify_all();
  }
};

Meanwhile::Meanwhile(std::function<void()> work) : work_(std::make_shared<Work>()) {
  work_->work = std::move(work);
  pool().run([work = work_] { work->run(); });
}

Meanwhile::~Meanwhile() {
  work_->run();
  work_->done.wait(false);
}

}  // namespace engine
