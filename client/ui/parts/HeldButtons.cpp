/*
 * Turns a held finger into changes of a number: press only arms the state, update counts steps and
 * reports changes, and release catches taps too short for a step.
 */
#include "client/ui/parts/HeldButtons.h"

#include <utility>

#include "engine/ui/Button.h"

void HeldButtons::bind(MyButton& less, MyButton& more, std::function<void(int32_t)> change) {
  using Kind = engine::PointerEvents::Kind;
  change_ = std::move(change);
  less.SetActionOnPointer([this](auto&) { press(-1); }, Kind::Down);
  more.SetActionOnPointer([this](auto&) { press(1); }, Kind::Down);
  for (MyButton* each : {&less, &more}) each->SetActionOnPointer([this](auto&) { release(); }, Kind::Up);
}

void HeldButtons::press(int sign) {
  sign_ = sign;
  isFirst_ = true;
  steps_ = 0;
}

// A short tap may pass between two steps.
void HeldButtons::release() {
  if (steps_ >= 0 && isFirst_) change_(sign_);
  letGo();
}

void HeldButtons::update() {
  if (steps_ < 0) return;
  ++steps_;
  const bool isFirst = std::exchange(isFirst_, false);
  // Step 1 gives 1, steps 2 to 9 nothing, then 5 each, from 100 on 10, from 1000 on 100.
  const int32_t by = steps_ < 10 ? isFirst : steps_ < 100 ? 5 : steps_ < 1000 ? 10 : 100;
  if (by > 0) change_(sign_ * by);
}
