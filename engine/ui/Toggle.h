#pragma once
#include <functional>

#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

namespace engine {

// A switch with two positions. Shows its child "On" or "Off"; without these it draws a switch of its own.
class Toggle : public Widget, public PressTarget {
 public:
  bool on() const { return on_; }
  void setOn(bool on);  // raises no event
  void setOnChange(std::function<void(bool)> action) { changed_ = std::move(action); }
  void setInteractable(bool interactable);
  bool interactable() const { return interactable_; }

  void created() override;
  void frame() override;
  void draw(Painter& painter) override;
  void click(const Pointer& pointer) override;

 private:
  void show();
  std::function<void(bool)> changed_;
  bool on_ = false, interactable_ = true, drawn_ = true;
  float knob_ = 0;
};

}  // namespace engine
