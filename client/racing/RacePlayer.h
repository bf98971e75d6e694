#pragma once
#include <cstdint>
#include <string>

// A racer in the list of places.
struct RacePlayer {
  int32_t idPlayer = 0;
  std::string namePlayer;
  int8_t rank = 0;  // from 0
  bool isMe = false;
  int32_t team = -1;  // 0 red, 1 blue
};
