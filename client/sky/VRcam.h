#pragma once
#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// The second eye: while it is there, the picture is split in two halves.
class VRcam : public engine::Behaviour {
 public:
  struct Mode {
    bool VRmode = false;
    engine::Ref<engine::Object> vrCamObj;
    float offset = 2;  // between the eyes
  };
  static Mode& mode() { return engine::single<Mode>(); }
  // Begins it, with 0 at the last distance; then another distance, or 0 to end it.
  static void changeVRmode(float newOffset);

  void created() override;
  void frame() override;
};
