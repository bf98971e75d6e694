#pragma once
#include <cstdint>
#include <vector>

// What the server has said of a race that begins.
struct RaceStart {
  int32_t idMap = 0;
  int16_t idRoute = 0;
  std::vector<int32_t> racers;  // their places at the start, in this order
  bool isTeam = false;          // two teams race, and the computer's drivers belong to none
};
