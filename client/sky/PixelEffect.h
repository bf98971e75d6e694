#pragma once
#include "engine/core/Object.h"
#include "engine/render/Material.h"

// While it is on, its camera sees the world in large pixels.
class PixelEffect : public engine::Behaviour {
 public:
  float PixelCountU = 200, PixelCountV = 200;  // across the picture

  void becameEnabled() override;
  void becameDisabled() override;
};
