#include "client/racing/RaceClock.h"

#include <cmath>

#include "client/base/mSystem.h"

int RaceClock::shown() const { return timeWait > 0 ? int(std::lround(std::fmod(timeWait, 60.f))) : 0; }

bool RaceClock::step(float seconds) {
  constexpr int kFrom = 3;
  constexpr float kChance = 1.5f;  // after the start
  if (isRun && (timeRun += seconds) >= kChance) perfectBoost = false;
  if (timeWait == -1) return false;
  timeWait -= seconds;
  beginCountDown = shown() <= kFrom;
  if (shown() == 0 && !startRace) startRace = perfectBoost = true;
  if (timeWait > 0) return false;
  timeWait = -1;
  beginCountDown = false;
  return isRun = true;
}

std::string timeCount(float seconds) {
  const int hundredths = int(seconds * 100) % 100;
  return mSystem::convertTimeToString(int64_t(seconds * 1000), "mm':'ss") + (hundredths < 10 ? ":0" : ":") +
         std::to_string(hundredths);
}
