#pragma once
#include "client/shell/Canvas.h"

// Requests that are written while one of these exists carry the server's touch value, as those of a player's
// own tap do. All others carry 0.
class TouchCheck {
 public:
  TouchCheck() {
    Canvas& canvas = Canvas::gI();
    canvas.valueTouchScr = canvas.valueTouchSV ? canvas.valueTouchSV : 1;
  }
  ~TouchCheck() { Canvas::gI().valueTouchScr = 0; }
  TouchCheck(const TouchCheck&) = delete;
};
