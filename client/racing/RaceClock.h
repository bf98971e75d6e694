#pragma once
#include <string>

// The time before a race and in it. It knows no screen and no car.
struct RaceClock {
  float timeWait = -1;          // seconds until the start; -1: nothing is counted
  bool isRun = false;           // the race goes on
  float timeRun = 0;            // seconds since the start
  bool perfectBoosted = false;  // the only chance is used

  bool step(float seconds);  // true: this is the start

  int shown() const;            // the whole seconds that are still to go
  bool beginCountDown() const;  // the last three of them
  bool perfectBoost() const;    // whoever presses now starts perfectly
};

std::string timeCount(float seconds);  // 01:23:45, with hundredths
