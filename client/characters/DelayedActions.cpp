/*
 * Holds back actions for a while and replays them later. startActionDelay() opens the wait, add()
 * stores a replay, and updateActionDelay(), called once per step, counts the time and lets go.
 * Leaving the place or restarting drops everything, and a player who goes takes along what
 * concerns them.
 */
#include "client/characters/DelayedActions.h"

#include "client/characters/Place.h"
#include "client/shell/Moment.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

static constexpr float kDelay = 3;

static const At placeLeft(Moment::PlaceLeft, [] { DelayedActions::gI().clearActionDelay(); });
static const At gone(Moment::PlayerGone, [](int32_t id) { DelayedActions::gI().forget(id); });
static const At restart(Moment::RestartScreens, [] { DelayedActions::gI().clearActionDelay(); });

void DelayedActions::startActionDelay() {
  // A second start begins again from 0 and drops what was held.
  clearActionDelay();
  isStartActionDelay_ = true;
}

void DelayedActions::clearActionDelay() {
  isStartActionDelay_ = false;
  timeActionDelay_ = 0;
  listDelayAction_.clear();
}

void DelayedActions::add(Kind kind, int32_t ID, std::function<void()> replay, int32_t partner) {
  // The newest action of a kind replaces the older one of the same ID and goes to the end.
  std::erase_if(listDelayAction_, [&](const auto& held) { return held.kind == kind && held.ID == ID; });
  listDelayAction_.addElement({kind, ID, partner, std::move(replay)});
}

bool DelayedActions::holds(int32_t ID) const {
  return std::ranges::any_of(listDelayAction_, [ID](const auto& held) { return held.isOf(ID); });
}

bool DelayedActions::holdsTogether(int32_t ID) const {
  // A partner of 0 means that the action concerns one character.
  return std::ranges::any_of(listDelayAction_,
                             [ID](const auto& held) { return held.partner != 0 && held.isOf(ID); });
}

void DelayedActions::forget(int32_t ID) {
  std::erase_if(listDelayAction_, [ID](const auto& held) { return held.isOf(ID); });
}

void DelayedActions::updateActionDelay() {
  if (isStartActionDelay_) timeActionDelay_ += engine::kStepSeconds;
  // Outside a wait this does not return, so whatever is held is tried at each call.
  if (isStartActionDelay_ && timeActionDelay_ <= kDelay) return;
  isStartActionDelay_ = false;  // so that what is replayed does not come back
  // The list is taken out first, since entries are added to it during the loop. Those whose
  // character is still coming wait for the next call.
  for (auto& each : std::exchange(listDelayAction_, {}))
    if (Place::gI().isComing(each.ID))
      listDelayAction_.addElement(std::move(each));
    else
      engine::guarded("a held action", each.replay);
}
