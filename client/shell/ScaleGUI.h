#pragma once
#include "engine/core/Singles.h"

// The space of the older drawn interface: 640 units high. A window narrower than 4:3 is higher, as for
// widgets.
class ScaleGUI {
 public:
  static ScaleGUI& gI() { return engine::single<ScaleGUI>(); }

  void initScaleGUI();

  float WIDTH = 0, HEIGHT = 0;  // of the screen, in these units
  float scaleH = 1;             // pixels to a unit
};
