#pragma once
#include <string>

// The time before a race and in it. It knows no screen and no car.
struct RaceClock {
  float timeWait = -1;          // seconds until the start; -1: nothing is counted
  bool beginCountDown = false;  // the last three seconds
  bool startRace = false;       // the start is reached, or all but
  bool perfectBoost = false;    // whoever presses now starts perfectly
  bool perfectBoosted = false;  // it was pressed
  bool isRun = false;           // the race goes on
  float timeRun = 0;            // seconds since the start

  int shown() const;         // the whole seconds that are still to go
  bool step(float seconds);  // true: this is the start
};

std::string timeCount(float seconds);  // 01:23:45, with hundredths
