#pragma once
#include <functional>

#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

namespace engine {

// A value on a line, set with a finger, or a bar that only shows it.
class Slider : public Widget, public PressTarget, public DragTarget {
 public:
  float value() const { return value_; }
  void setValue(float value);  // raises no event
  void setRange(float from, float to, bool wholeNumbers = false);
  void setOnChange(std::function<void(float)> action) { changed_ = std::move(action); }
  void setInteractable(bool interactable);
  bool interactable() const { return interactable_; }

  void setKnob(bool knob);  // without one it is a bar that shows progress
  bool knob() const { return knob_; }

  float from() const { return from_; }
  float to() const { return to_; }
  bool wholeNumbers() const { return whole_; }
  void setFrom(float from) { setRange(from, to_, whole_); }
  void setTo(float to) { setRange(from_, to, whole_); }
  void setWholeNumbers(bool whole) { setRange(from_, to_, whole); }

  void draw(Painter& painter) override;
  bool dragsAtOnce() const override { return true; }
  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer& pointer) override;
  void dragged(const Pointer& pointer) override;

 private:
  void follow(const Pointer& pointer);
  std::function<void(float)> changed_;
  float value_ = 0, from_ = 0, to_ = 1;
  bool knob_ = true, whole_ = false, interactable_ = true, held_ = false;
};

}  // namespace engine
