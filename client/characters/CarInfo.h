#pragma once
#include <cstdint>

class myReader;

// How a car is painted. -1: as it was made.
struct CarInfo {
  int16_t idCar = -1;
  int32_t color = -1;    // 0xAARRGGBB
  int16_t idDecal = -1;  // a picture

  static CarInfo read(myReader& in);  // without a car nothing changes

  // What is not -1 changes.
  void change(const CarInfo& to);
};
