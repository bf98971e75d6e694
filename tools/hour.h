#pragma once
#include <cstdlib>
#include <ctime>
#include <string>

// At home it is as late as on this device.
inline void setHour(int hour) {
  constexpr int kHours = 24;
  const int behind = int(std::time(nullptr) / 3600 % kHours) - hour;
  setenv("TZ", ("HERE" + std::to_string(behind)).c_str(), 1);
  tzset();
}
