/*
 * Repeats an action while a button is held. pointerDown notes the time; once more than 500
 * milliseconds have passed, frame runs the action with at least 100 between two runs, until the
 * release or until it is disabled.
 */
#include "client/ui/parts/UIEventTriger.h"

#include "client/base/mSystem.h"
#include "engine/templates/Reader.h"

static const engine::Registered<UIEventTriger> registered("UIEventTriger", {}, {"Rect"});

void UIEventTriger::pointerDown(const engine::Pointer&) {
  isClick_ = true;
  timeClick_ = mSystem::currentTimeMillis();
}

void UIEventTriger::pointerUp(const engine::Pointer&) { isClick_ = false; }

void UIEventTriger::frame() {
  constexpr int64_t kBefore = 500, kBetween = 100;  // milliseconds
  if (!isClick_) return;
  const int64_t now = mSystem::currentTimeMillis();
  if (now - timeClick_ <= kBefore || now - timeRotate_ < kBetween) return;
  timeRotate_ = now;
  if (actionDown) actionDown();
}
