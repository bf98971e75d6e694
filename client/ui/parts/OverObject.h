#pragma once
#include "engine/core/Object.h"
#include "engine/ui/Area.h"

namespace engine {
class Rect;
}

// Keeps a widget over something of the world, wherever the camera looks.
class OverObject : public engine::Behaviour {
 public:
  static constexpr engine::Turn turn = engine::Turn::Last;  // the camera has moved
  void late() override { place(); }
  void place();
  // Where what has to stay on the screen may be, as the layer measures in which it lies.
  static engine::Area inside(const engine::Rect& layer);

  engine::Ref<engine::Object> target;
  float raise = 0;  // above it, in the world
  // What has to stay on the screen, about the widget; empty: it may leave it.
  engine::Area reach;
};
