#pragma once
#include <optional>

#include "engine/ui/Area.h"

namespace engine {

// What an object passes on to all below it while the UI is drawn or touched. In pixels of the screen.
struct PaintState {
  float opacity = 1;
  bool isBehind = false;  // a window has put the world out of focus
  Area clip;              // nothing outside is drawn or touched
  // Set by a widget whose children end at its border, though its own shadow lies around it.
  std::optional<Area> inside;
  // A round mask inside the clip; without a radius there is none.
  Area mask;
  float maskRadius = 0;
  // For the eye only, such as a button that gives way to the finger.
  float zoom = 1;
  Vec2 shift{0};

  void zoomAbout(Vec2 center, float by) {
    shift += center * zoom * (1 - by);
    zoom *= by;
  }
  Vec2 seen(Vec2 pixel) const { return pixel * zoom + shift; }
};

}  // namespace engine
