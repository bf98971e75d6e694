#include "engine/core/log.h"

#include <cstdio>
#include <deque>
#include <mutex>

namespace engine {

static constexpr size_t kKept = 200;

struct RecentLines {
  std::mutex lock;
  std::deque<std::string> lines;
};

static RecentLines& recent() {
  static RecentLines lines;
  return lines;
}

void log(std::string_view line) {
  auto& kept = recent();
  std::lock_guard guard(kept.lock);
  std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
  kept.lines.emplace_back(line);
  if (kept.lines.size() > kKept) kept.lines.pop_front();
}

std::vector<std::string> recentLog() {
  auto& kept = recent();
  std::lock_guard guard(kept.lock);
  return {kept.lines.begin(), kept.lines.end()};
}

}  // namespace engine
