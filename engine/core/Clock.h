#pragma once
#include <cstdint>
#include <ctime>
#include <random>

#include "engine/core/Singles.h"

namespace engine {

// All time and chance of the client comes from here. In virtual time both clocks follow the frame count, so
// that two runs with one seed agree.
class Clock {
 public:
  Clock();
  // Monotonic, and stands still while the computer sleeps: games, questions, lines and what was paid for are
  // then found as they were left. It starts well above 0, since many callers keep 0 for "never".
  int64_t milliseconds() const;
  // The same, but goes on while it sleeps: only for what grows without anybody.
  int64_t withSleep() const;
  // What the calendar says. It may be years ahead until somebody puts it right: only for what one reads of
  // it, and never for how long something lasts.
  int64_t wallSeconds() const;  // since 1970
  std::tm localTime() const;
  std::tm utcTime() const;  // the same everywhere
  int today() const;        // another number after each midnight

  void forward(int64_t seconds) { ahead_ += seconds; }  // by the calendar; the milliseconds go on as before
  void skip(int64_t milliseconds) { skipped_ += milliseconds; }  // all time is later now
  void sleep(int64_t milliseconds) { slept_ += milliseconds; }   // as if the computer had
  void useVirtualTime();
  void seed(uint64_t seed) { random_.seed(seed); }

  int random(int from, int below);  // `from` when the range is empty
  float random(float from, float to);

 private:
  bool virtual_ = false;
  int64_t ahead_ = 0;                // seconds
  int64_t skipped_ = 0, slept_ = 0;  // milliseconds
  std::mt19937_64 random_;
};

inline Clock& gameClock() { return single<Clock>(); }

}  // namespace engine
