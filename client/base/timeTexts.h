#pragma once
#include <string>

// How long something takes, with its units: "1 d 1 h  1 min ". Seconds stand alone, and only below an hour.
std::string getTimeFromSecondWithInfo(float seconds);
