#pragma once
#include <cstdint>

#include "engine/core/math.h"

namespace engine {

// What a finger does. The mouse is finger 0.
struct Pointer {
  int finger = 0;
  Vec2 position{0};  // on the screen, in pixels, y up
  Vec2 delta{0};     // since this finger's last event
  Vec2 start{0};     // where it went down
  int64_t time = 0;  // of the event itself, in milliseconds: a release may be told a frame later
};

enum class PointerEvent : uint8_t { Down, Up, Click, Enter, Exit, Drag };

// Components and behaviours implement these to be told. A finger belongs to the first of them found from what
// it touches upwards: that one gets the rest of the press, wherever the finger goes.
class PressTarget {
 public:
  virtual void pointerDown(const Pointer& /*pointer*/) {}
  virtual void pointerUp(const Pointer& /*pointer*/) {}  // also after a drag that others have taken
  virtual void click(const Pointer& /*pointer*/) {}      // released inside, and nobody dragged meanwhile
  virtual void pointerInside(bool /*inside*/) {}         // while it is held: it left, or came back

 protected:
  ~PressTarget() = default;
};

// A finger that has moved a little drags. A list drags with a finger that went down on a button in it: the
// button then gets no click.
class DragTarget {
 public:
  virtual void touched(const Pointer& /*pointer*/) {}  // a finger went down on it, or on something in it
  virtual bool takesDrag(const Pointer& /*pointer*/) { return true; }  // else it goes to one further up
  virtual bool dragsAtOnce() const { return false; }                   // from the first pixel
  virtual void dragBegan(const Pointer& /*pointer*/) {}
  virtual void dragged(const Pointer& /*pointer*/) {}
  virtual void dragEnded(const Pointer& /*pointer*/) {}
  virtual void turned(Vec2 /*by*/) {}  // dragged with the mouse's right button, which presses nothing

 protected:
  ~DragTarget() = default;
};

class WheelTarget {
 public:
  virtual bool wheel(float /*notches*/) { return false; }  // whether it was of use

 protected:
  ~WheelTarget() = default;
};

}  // namespace engine
