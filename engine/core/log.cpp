/*
 * Writes lines to standard error up to a limit per minute and keeps the last 200 for recentLog(),
 * all under one lock, as pool workers log too.
 */
#include "engine/core/log.h"

#include <cstdio>
#include <ctime>
#include <deque>
#include <mutex>
#include <utility>

namespace engine {

static constexpr size_t kKept = 200;
static constexpr int kMostAMinute = 1000;  // or whoever causes a line fills the disk with it

struct RecentLines {
  std::mutex lock;
  std::deque<std::string> lines;
  std::time_t minute = 0;
  int written = 0;  // in it
};

static RecentLines& recent() {
  static RecentLines lines;
  return lines;
}

void log(std::string_view line) {
  auto& kept = recent();
  std::lock_guard guard(kept.lock);
  // With 1250 lines in one minute, 1000 are written, and the first line of a later minute reports
  // the other 250 before itself.
  if (const std::time_t now = std::time(nullptr) / 60; std::exchange(kept.minute, now) != now) {
    if (kept.written > kMostAMinute)
      std::fprintf(stderr, "and %d more lines in a minute\n", kept.written - kMostAMinute);
    kept.written = 0;
  }
  if (++kept.written <= kMostAMinute) std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  // Lines over the limit are kept here all the same.
  kept.lines.emplace_back(line);
  if (kept.lines.size() > kKept) kept.lines.pop_front();
}

std::vector<std::string> recentLog() {
  auto& kept = recent();
  std::lock_guard guard(kept.lock);
  return {kept.lines.begin(), kept.lines.end()};
}

}  // namespace engine
