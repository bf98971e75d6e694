#pragma once
#include "engine/ui/Widget.h"

namespace engine {

// Makes all below its object fainter together.
class GroupOpacity : public Widget {
 public:
  float opacity() const { return opacity_; }
  void setOpacity(float opacity);
  void surround(PaintState& state) const override;

 private:
  float opacity_ = 1;
};

// Nothing below its object is seen while a window has put the world out of focus.
class StepsBack : public Widget {
 public:
  void surround(PaintState& state) const override;
};

// While its object is seen, windows leave the world in focus: one is driving in it, or dancing.
class KeepsFocus : public Widget {
 public:
  void draw(Painter& painter) override;
};

// Cuts off what lies outside its rectangle, for eyes and fingers.
class Mask : public Widget {
 public:
  float radius() const { return radius_; }
  void setRadius(float radius);  // of round corners; a large one gives a circle
  void surround(PaintState& state) const override;

 private:
  float radius_ = 0;
};

}  // namespace engine
