#pragma once
#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// The phone turns the camera that has it.
class GyroCamera : public engine::Behaviour {
 public:
  struct Mode {
    bool isEnable = false, isDestroy = false;  // it is on; it is to end with the next frame
  };
  static Mode& mode() { return engine::single<Mode>(); }

  void created() override;
  void late() override;  // whatever else moved the camera
};
