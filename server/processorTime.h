#pragma once
#include <ctime>

namespace server {

// Milliseconds of the processor that this thread has used: what others take from it costs nobody a turn.
inline double processorTime() {
  timespec used{};
  ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
  return double(used.tv_sec) * 1e3 + double(used.tv_nsec) * 1e-6;
}

}  // namespace server
