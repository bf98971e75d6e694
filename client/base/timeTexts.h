#pragma once
#include <cstdint>
#include <string>

// How much time is left: "45 second", "01:30", "02h", "1d 01:01m". Below 0: nothing.
std::string getTimeFromSecond(int64_t seconds);

// How long something takes, with its units: "1 d 1 h  1 min ". Seconds stand alone, and only below an hour.
std::string getTimeFromSecondWithInfo(float seconds);
