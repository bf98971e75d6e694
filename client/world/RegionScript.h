#pragma once
#include "engine/core/Object.h"

// A sign with the number of the board that the player is on.
class RegionScript : public engine::Behaviour {
 public:
  void frame() override;

 private:
  int oldRegion_ = -1;
};
