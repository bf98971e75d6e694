#include "client/characters/DelayedActions.h"

#include "client/shell/Moment.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

static constexpr float kDelay = 3;

static const At shown(Moment::ScreenCharacter, [] { DelayedActions::gI().clearActionDelay(); });
static const At restart(Moment::RestartScreens, [] { DelayedActions::gI().clearActionDelay(); });

void DelayedActions::startActionDelay() {
  clearActionDelay();
  isStartActionDelay_ = true;
}

void DelayedActions::clearActionDelay() {
  isStartActionDelay_ = false;
  timeActionDelay_ = 0;
  listDelayAction_.clear();
}

void DelayedActions::add(Kind kind, int32_t ID, std::function<void()> replay) {
  std::erase_if(listDelayAction_, [&](const auto& held) { return held.kind == kind && held.ID == ID; });
  listDelayAction_.addElement({kind, ID, std::move(replay)});
}

void DelayedActions::updateActionDelay() {
  if (!isStartActionDelay_) return;
  timeActionDelay_ += engine::kStepSeconds;
  if (timeActionDelay_ <= kDelay) return;
  // From here on nothing is held, so that what is replayed does not come back.
  const auto held = std::move(listDelayAction_);
  clearActionDelay();
  for (const auto& each : held) engine::guarded("a held action", each.replay);
}
