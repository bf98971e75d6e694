#pragma once
#include <cstdint>

// An effect: which one, and how it looks where it is worn.
struct ParticalInfo {
  int16_t version = 0, versionNew = 0;
  int16_t ID = 0;
  int16_t IDImg = 0;  // its texture
  int8_t style = 0, color = 0, rotation = 0, size = 0, count = 0;
  int8_t typePar = 0;  // how it is placed on the character; only 0 has a texture and what follows it
};
