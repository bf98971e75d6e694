#pragma once
#include "engine/core/Singles.h"

// The space of the older drawn interface: always 640 units high.
class ScaleGUI {
 public:
  static ScaleGUI& gI() { return engine::single<ScaleGUI>(); }

  void initScaleGUI();

  float WIDTH = 0, HEIGHT = 0;  // of the screen, in these units
  float scaleH = 1;             // pixels to a unit
};
