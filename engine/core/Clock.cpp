/*
 * Takes time from the system clocks or, in virtual time, from the loop's frame count at 60 frames
 * a second. The offsets are added on reading: skipped_ to all clocks, slept_ to withSleep and the
 * calendar, ahead_ to the calendar alone. The calendar's parts and the day's number are worked out
 * from wallSeconds.
 */
#include "engine/core/Clock.h"

#include "engine/core/Loop.h"

namespace engine {

static constexpr int64_t kStartMilliseconds = 1'000'000;
// A fixed day in virtual time: noon, so that nothing that depends on the hour changes in a short run.
static constexpr int64_t kVirtualStart = 1'767'268'800;  // 2026-01-01 12:00 UTC

static int64_t read(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
}

Clock::Clock() : random_(std::random_device{}()) {}

void Clock::useVirtualTime() {
  virtual_ = true;
  loop();  // made here, and not by another thread that asks for the time
}

int64_t Clock::milliseconds() const {
  const int64_t from = kStartMilliseconds + skipped_;
  // Multiplied before it is divided, so that rounding does not add up: frame 1 gives 16 ms, frame
  // 3 exactly 50.
  if (virtual_) return from + loop().frames() * 1000 / 60;
  static const int64_t start = read(CLOCK_MONOTONIC);
  return from + read(CLOCK_MONOTONIC) - start;
}

int64_t Clock::withSleep() const {
  if (virtual_) return milliseconds() + slept_;
  return skipped_ + slept_ + read(CLOCK_BOOTTIME);
}

int64_t Clock::wallSeconds() const {
  const int64_t later = ahead_ + (skipped_ + slept_) / 1000;
  return later + (virtual_ ? kVirtualStart + loop().frames() / 60 : std::time(nullptr));
}

std::tm Clock::localTime() const {
  std::time_t now = wallSeconds();
  std::tm result{};
  virtual_ ? gmtime_r(&now, &result) : localtime_r(&now, &result);
  return result;
}

std::tm Clock::utcTime() const {
  const std::time_t now = wallSeconds();
  std::tm result{};
  gmtime_r(&now, &result);
  return result;
}

int Clock::today() const {
  const std::tm now = localTime();
  return now.tm_year * 1000 + now.tm_yday;
}

int Clock::random(int from, int below) {
  // The distribution includes both ends, hence the - 1: (0, 3) gives 0, 1 or 2, while (5, 5) gives
  // 5 and leaves the generator untouched.
  const int last = below > from ? below - 1 : from;
  return last > from ? std::uniform_int_distribution<int>(from, last)(random_) : from;
}

float Clock::random(float from, float to) {
  return to > from ? std::uniform_real_distribution<float>(from, to)(random_) : from;
}

}  // namespace engine
