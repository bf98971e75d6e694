#pragma once
#include "engine/ui/Picture.h"
#include "engine/ui/Pointer.h"

// Steers cars and flyers: a finger that goes down on it pulls the knob, and so do the arrow keys.
class JoyStick : public engine::Widget, public engine::PressTarget, public engine::DragTarget {
 public:
  enum State { STATE_DONE, STATE_DOWN, STATE_DRAG, STATE_UP };  // the last event; readers may set it back
  static constexpr int NO_ID = -100;

  void SetActive(bool active);  // lets go of it first

  engine::Vec2 delta{0};     // how far it is pulled: of length 1 at the most
  engine::Vec3 way() const;  // the same on the ground, up being away from the camera
  engine::Vec2 position{0};  // where the finger went down, in pixels
  State state = STATE_DONE;
  float moveRange = 0.8f;  // how far the knob goes, in its own heights

  void created() override;
  void frame() override;
  void pointerDown(const engine::Pointer& pointer) override;
  void dragged(const engine::Pointer& pointer) override;
  void pointerUp(const engine::Pointer& pointer) override;
  bool dragsAtOnce() const override { return true; }
  Touch touch(engine::Vec2) const override { return Touch::Taken; }

 private:
  void pull(engine::Vec2 way);
  void release();
  int pointerId_ = NO_ID;
  engine::Vec2 keys_{0};  // that are held

 public:  // bound from the template
  engine::Ref<engine::Picture> imgBg, imgButton;
};
