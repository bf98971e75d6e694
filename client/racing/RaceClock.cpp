/*
 * Counts down to the start and then times the race; step() returns true only when the wait runs
 * out, and timeRun grows from the next call.
 */
#include "client/racing/RaceClock.h"

#include <cmath>

#include "client/base/mSystem.h"

bool RaceClock::step(float seconds) {
  if (isRun) timeRun += seconds;
  if (timeWait == -1) return false;
  timeWait -= seconds;
  if (timeWait > 0) return false;
  timeWait = -1;
  return isRun = true;
}

int RaceClock::shown() const { return int(std::lround(timeWait)); }

bool RaceClock::beginCountDown() const {
  constexpr int kFrom = 3;
  return timeWait > 0 && shown() <= kFrom;
}

bool RaceClock::perfectBoost() const {
  constexpr float kAfterTheStart = 1.5f;
  if (perfectBoosted) return false;
  // Before the start, shown() is 0 only in the last half second.
  return isRun ? timeRun < kAfterTheStart : beginCountDown() && shown() == 0;
}

std::string timeCount(float seconds) {
  const int hundredths = int(seconds * 100) % 100;
  return mSystem::convertTimeToString(int64_t(seconds * 1000), "mm':'ss") + (hundredths < 10 ? ":0" : ":") +
         std::to_string(hundredths);
}
