#pragma once
#include <cstdint>
#include <functional>

#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

// Beside a button: while it is held, its action runs again and again.
class UIEventTriger : public engine::Widget, public engine::PressTarget {
 public:
  std::function<void()> actionDown;

  void pointerDown(const engine::Pointer& pointer) override;
  void pointerUp(const engine::Pointer& pointer) override;
  void frame() override;
  void becameDisabled() override { isClick_ = false; }

 private:
  bool isClick_ = false;  // held
  int64_t timeClick_ = 0, timeRotate_ = 0;
};
