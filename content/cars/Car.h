#pragma once
#include "content/Workshop.h"

namespace content {

// An open car for people to sit in. All are 28 wide.
struct Car {
  float length = 50;
  int rows = 1;         // of two seats each
  bool hasPet = false;  // a place for one, at the back
  bool isFast = false;  // low, with a wing
  engine::Color paint{1};
};
void makeCar(AssetPack& pack, const Car& car);

}  // namespace content
