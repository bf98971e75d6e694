#pragma once
#include "engine/core/Object.h"

namespace engine {
class Camera;
}

// Stands as the camera does, so that a text or picture can always be read.
class LookAtCamera : public engine::Behaviour {
 public:
  engine::Ref<engine::Camera> myCamera;
  float sizeFrom = 0;  // it looks as large from anywhere as from there; 0: smaller the farther away it is
  void late() override;
};
