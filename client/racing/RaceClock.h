#pragma once

// The time before a race and in it. It knows no screen and no car.
struct RaceClock {
  float timeWait = -1;          // seconds until the start; -1: nothing is counted
  bool beginCountDown = false;  // the last three seconds
  bool startRace = false;       // the start is reached, or all but
  bool perfectBoost = false;    // whoever presses now starts perfectly
  bool perfectBoosted = false;  // it was pressed
  bool isRun = false;           // the race goes on

  int shown() const;  // the whole seconds that are still to go
};
