// What a pet does: tricks alone, with a person or with another pet.
#include "client/pets/Pet.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "engine/core/Loop.h"

using namespace engine;

static std::shared_ptr<ActionInfo> infoOf(int16_t act) {
  return GameData::gI().pets->listPetActionInfo.find(act);
}

// Sets the action at once, without passing through nextAction, and queues standing to follow it.
// The -1 in IDPetInteract tells mayBegin that people take part and no second pet.
void Pet::setActionWithChar(int16_t act, int32_t IDplayer) {
  clips.animPlaying.clear();  // it begins, also when it is the same as before
  action = act;
  nextAction = standAction;
  IDInteract = IDplayer;
  IDPetInteract = -1;
  isOnAction = isWaitAnim = true;
  isPlayer2 = false;
}

// The trick waits in nextAction until the walk is over; UpdateAction takes it from there, which is
// why isWaitAnim must be false.
void Pet::setActionWithPet(int16_t act, int32_t IDplayer, int16_t IDpetOther, bool isPet2, int angle) {
  clips.animPlaying.clear();
  nextAction = act;
  IDInteract = IDplayer;
  IDPetInteract = IDpetOther;
  isPlayer2 = isPet2;
  isOnAction = true;
  isWaitAnim = false;
  SetNextAngle(angle);
  if (!isWaitMove) SetLookAngle(angle);
}

void Pet::clearActionInteract() {
  // Makes a second call do nothing, so the server is not told twice.
  if (!isOnAction) return;
  // Only the owner's client reports, and it must do so before the ids are reset below.
  if (isMine() && IDInteract != -1) GlobalService::gI().clearInteractPet(IDInteract, IDPetInteract, IDpet);
  isOnAction = isControlByAction = isPlayer2 = isWaitAnim = false;
  IDInteract = -1;
  IDPetInteract = -1;
  nextAction = 0;
  waited_ = 0;
  // A pet on its way keeps its walking action.
  if (!isWaitMove) action = standAction;
}

// --- In the world

std::string Pet::clipNow() const {
  if (action == moveAction) return "walk";
  const auto info = isTrick() ? infoOf(action) : nullptr;
  return info ? info->GetAnimName(isPlayer2) : "idle";
}

// All who take part begin in the same step, once their clips are there.
bool Pet::mayBegin(const std::string& clip) {
  bool ready = clips.ReadyAnim(clip);
  if (IDPetInteract == -1)
    return ready && std::ranges::all_of(Load::gI().everybody(),
                                        [this](Mirel* person) { return person->beginWith(*this); });
  // A partner that is missing or has no body yet is not waited for.
  Pet* const partner = PetManager::gI().getPet(IDInteract, IDPetInteract);
  const auto info = infoOf(action);
  if (partner && partner != this && partner->gameObj && info)
    ready = partner->clips.ReadyAnim(info->GetAnimName(!isPlayer2)) && ready;
  return ready;
}

static constexpr float kPatience = 5;  // seconds for a clip

void Pet::UpdateAction() {
  if (!isWaitMove && !isWaitAnim && nextAction != 0) {
    // The angle is used up here, so the pet turns once for each trick.
    SetLookAngle(std::exchange(nextAngle, -1));
    if (nextAction == action)
      nextAction = 0;
    else if (isPlayer2 || isRotated())
      DoNextAction();
  }
  const std::string clip = clipNow();
  // Until all are ready the old clip goes on. After 5 seconds the trick is given up.
  if (isTrick() && clips.animPlaying != clip && !mayBegin(clip)) {
    waited_ += kStepSeconds;
    if (waited_ > kPatience) clearActionInteract();
    return;
  }
  waited_ = 0;
  if (clips.animPlaying != clip) showProps(clip);
  UpdateAnim(clip, 0, "", false);
}

// With the clip "pet_ball" the child of that name is shown and a "pet_bowl" is hidden. Children
// without the prefix are left alone.
void Pet::showProps(const std::string& clip) {
  for (const auto& part : gameObj->children())
    if (part->name.starts_with("pet_")) part->setActive(part->name == clip);
}

// Runs twice for a trick: first it takes the trick and queues standing, then it finds standing and
// ends the interaction.
void Pet::DoNextAction() {
  action = std::exchange(nextAction, 0);
  if (action == standAction) return clearActionInteract();
  nextAction = standAction;
  isWaitAnim = true;
}

// --- On a stage

void Pet::playAction(int16_t act) {
  // The -1 below differs from every action's clip state, so updateAction starts the clip even when
  // the same action is asked for again.
  action = act;
  curAction_ = -1;
}

void Pet::updateAction() {
  if (isWaitMove || !gameObj) return;
  paint();
  if (nextAction != 0 && nextAction != standAction) action = std::exchange(nextAction, standAction);
  const auto info = infoOf(action);
  const std::string clip = clipNow();
  if (curAction_ != action) {
    // Waits up to 5 seconds for the clip, then goes on without it; playAnim falls back to "idle".
    if (isTrick() && waited_ < kPatience && !clips.ReadyAnim(clip)) {
      waited_ += kStepSeconds;
      return;
    }
    waited_ = 0;
    playAnim(clip);
    curAction_ = action;
    return;
  }
  if (!isTrick() || !hasEnded(clip)) return;
  if (info && info->isLoop) return playAnim(clip);
  action = standAction;
  clearActionInteract();
}

void Pet::playAnim(std::string clip) {
  auto* const animation = gameObj->get<Animation>();
  if (!animation) return;
  if (!animation->clip(clip) && !fetchClip(clip)) clip = action == moveAction ? "walk" : "idle";
  ClipState* const state = animation->clip(clip);
  if (!state) return;
  showProps(clip);
  if (action == moveAction && v > 0) state->setSpeed(v);
  // Without this a clip that has played before might go on from where it stopped.
  animation->rewind(clip);
  animation->crossFade(clip, 0.5f);
}

bool Pet::hasEnded(const std::string& clip) const {
  constexpr float kEarlier = 0.5f;  // seconds: it goes over into the next one
  const auto* const animation = gameObj->get<Animation>();
  const ClipState* const state = animation ? animation->clip(clip) : nullptr;
  // A missing clip counts as ended, so it cannot hold the pet in a trick. One of 3 seconds ends at
  // 2.5, leaving the half second that playAnim fades.
  return !state || !animation->isPlaying(clip) || state->time() >= state->length() - kEarlier;
}

void Pet::updateRotateAround() {
  // Half a degree for a pixel, against the drag: 100 pixels to the right turn it by -50.
  constexpr float kDegreesAPixel = -0.5f;
  if (isBaby() && gameObj && Canvas::gI().isPointerDrag) Rotate(Canvas::gI().mouseDelta.x * kDegreesAPixel);
}
