#pragma once
#include <cstdint>

namespace engine {
class Object;
}
class myReader;

// How a car is painted. -1: as it was made.
struct CarInfo {
  int16_t idCar = -1;
  int32_t color = -1;    // 0xAARRGGBB
  int16_t idDecal = -1;  // a picture

  static CarInfo read(myReader& in);  // without a car nothing changes

  // What is not -1 changes.
  void change(const CarInfo& to);

  // Colors the part of a car that has paint. False: the decal is still to come.
  bool paint(const engine::Object* painted) const;
};
