#pragma once
#include <vector>

#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

// A finger on the screen.
struct MyTouch {
  enum State { STATE_DONE, STATE_DOWN, STATE_DRAG, STATE_UP };  // what is new about it in this frame
  int pointerId = 0;
  engine::Vec2 position{0};  // in pixels, y up
  engine::Vec2 lastPos{0};   // where it went down
  engine::Vec2 delta{0};     // since the drag event before
  State state = STATE_DONE;
  float distance = 0;  // from lastPos; -1 once lifted
};

// The screen behind every widget: what no widget takes is for the world. It keeps the fingers, which the
// camera and the dance read, and the canvas's pointer flags for the older screens.
class TouchPad : public engine::Widget,
                 public engine::PressTarget,
                 public engine::DragTarget,
                 public engine::WheelTarget {
 public:
  static constexpr engine::Turn turn = engine::Turn::Last;  // ends the frame's input

  static std::vector<MyTouch>& touches();
  static MyTouch* GetTouch(int id);
  static engine::Vec2& rightDrag();  // how far the mouse's right button has dragged the world in this frame
  static float& notches();           // and the wheel has been turned over it

  void pointerDown(const engine::Pointer& pointer) override;
  void dragged(const engine::Pointer& pointer) override;
  void pointerUp(const engine::Pointer& pointer) override;
  void click(const engine::Pointer& pointer) override;
  void turned(engine::Vec2 by) override { rightDrag() += by; }
  bool wheel(float by) override {
    notches() += by;
    return false;  // others may read it too
  }
  bool dragsAtOnce() const override { return multiTouch; }  // one finger may tap, and trembles then
  Touch touch(engine::Vec2) const override { return Touch::Taken; }
  void late() override;

 private:
  bool multiTouch = false;  // a second finger came down since all were lifted: together they tap nothing
};
