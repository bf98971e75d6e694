/*
 * Runs a character's clip from step to step and queues or drops what it does next. UpdateAnim
 * starts a clip when its name differs from the one playing, and otherwise waits for its end to
 * close a waiting action. The other methods mostly set flags and actions that later steps read.
 */
#include "client/characters/Base.h"

#include "client/characters/Mirel.h"
#include "client/characters/rest.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/net/ParkService.h"
#include "engine/animation/Animation.h"

using namespace engine;

// Whoever began the current clip goes on with it here, each step.
void Base::UpdateAnim(const std::string& aname, int nAnim, const std::string& animPart, bool isLoop) {
  const auto play = [&] {
    clips.PlayAnim(aname, nAnim);
    if (!animPart.empty()) clips.PlayAnimPart(animPart);
  };
  if (clips.animPlaying != aname) {
    clips.animPlaying = aname;
    play();
    return;
  }
  const Animation* const animation = clips.GetAnimation();
  if (!animation || animation->isPlaying()) return;
  play();  // again, until something else begins
  if (!isLoop) isWaitAnim = false;
  // The end of a standing or moving clip closes no waiting action.
  if (!isWaitAction || action == moveAction || action == standAction) return;
  EndAction(action);
  isWaitAction = false;
  toPlayer = nullptr;
}

// What two do on a seat leaves them beside it.
void Base::EndAction(int16_t act) {
  const auto info = GameData::gI().actions->getActionInfo(act);
  if (!info || (info->type != ActionInfo::Type_TT_Ghe1 && info->type != ActionInfo::Type_TT_Ghe2)) return;
  // At its usual parent there is nothing to undo.
  if (gameObj->parent() == &hold()) return;
  if (IDChair != -1)
    gameObj->setLocalPosition(Vec3(0));
  else
    SetParentObj(nullptr);
}

void Base::SetNextAction(int16_t act, int angle) {
  endTogether();
  nextAction = act;
  nextAngle = angle;
}

void Base::Stand() {
  isWaitAction = isPlayer2 = false;
  actionFollow = -1;
  action = standAction;
}

void Base::CancelAction() {
  isWaitAnim = isWaitAction = false;
  // Asked before isWaitMove is cleared: restAction answers standing for one who walks, even if a
  // seat is already reserved.
  nextAction = restAction(*this);
  if (isWaitMove) action = standAction;
  isWaitMove = false;
}

void Base::CancelWaitAction() { isWaitAnim = isWaitAction = isWaitMove = false; }

void Base::removeAction() {
  nextAction = action;
  moveToJoin.clear();
}
