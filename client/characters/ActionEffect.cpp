/*
 * Keeps one effect object at a time for a character's action, and brings it to the body or beside
 * it. loadParticleAciton runs each step: it fetches the model until it is there, changes to the
 * second player's model if there is one, places the object and starts the clip that fits the
 * action. setParticleAction does the same with an object that already exists. The object, its
 * ActionParticleAudio and the id belong together: take sets the first two, and
 * deleteParticleAction clears them all.
 */
#include "client/characters/ActionEffect.h"

#include "client/characters/Base.h"
#include "client/characters/closeHand.h"
#include "client/data/AssetManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/world/ActionParticleAudio.h"
#include "engine/animation/Animation.h"

using namespace engine;

static constexpr int16_t kWorn = 20000, kFurniture = 10000;

ActionEffect::Model ActionEffect::modelOf(int16_t IDpar) {
  // The higher bound is tested first, because worn ids lie above both. 20005 is part 5, 10005 is
  // furniture 5, and 10000 itself is still a scene.
  if (IDpar > kWorn) return {AssetKind::Part, IDpar - kWorn};
  if (IDpar > kFurniture) return {AssetKind::HouseModel, IDpar - kFurniture};
  return {AssetKind::Scene, IDpar};
}

static TemplatePtr load(int16_t IDpar) {
  const auto [kind, id] = ActionEffect::modelOf(IDpar);
  return AssetManager::gI().LoadAsset(kind, std::to_string(id), true);
}

bool ActionEffect::isForThisSide() const {
  // An effect without ActionParticleAudio is for both players.
  return !actParAu_ || (who_.isPlayer2 ? actParAu_->LoadPlayer2 : actParAu_->LoadPlayer1);
}

void ActionEffect::take(Object& object) {
  currentParticleAction_ = object;
  actParAu_ = object.getFirstBelow<ActionParticleAudio>();
}

// The second one of two may have another effect.
TemplatePtr ActionEffect::modelOfOther(int16_t IDpar) const {
  const bool wanted = actParAu_ && who_.isPlayer2 && actParAu_->LoadPlayer2 && who_.isLoadAllPart;
  const int16_t other = wanted ? int16_t(actParAu_->IDModelPlayer2) : 0;
  // Also null while the other model has not come, so a later step can ask again.
  return other > 0 && other != IDpar ? load(other) : nullptr;
}

bool ActionEffect::changeToOther(int16_t IDpar) {
  const TemplatePtr other = modelOfOther(IDpar);
  if (!other) return false;
  // Deleting sets the id to -1. The first model's id is put back, or the next step would see a
  // different one and load the first model again.
  const int16_t id = currentParticleActionID_;
  deleteParticleAction();
  currentParticleActionID_ = id;
  take(instantiate(*other));
  // With zero here modelOfOther finds nothing more, so the change is not repeated at each step.
  if (actParAu_) actParAu_->IDModelPlayer2 = 0;  // it is the other one
  return true;
}

void ActionEffect::loadParticleAciton(int16_t action, int16_t IDpar, float time) {
  // The id is noted before the model has come. The missing object leads back in here at each step
  // until it has.
  if (IDpar != currentParticleActionID_ || !currentParticleAction_) {
    deleteParticleAction();
    currentParticleActionID_ = IDpar;
    const TemplatePtr model = load(IDpar);
    if (!model) return;  // it may come yet
    take(instantiate(*model));
    changeToOther(IDpar);
    put(IDpar > kWorn);
  } else if (changeToOther(IDpar)) {  // it has come meanwhile
    put(IDpar > kWorn);
  }
  if (!isForThisSide()) {
    hideParticleAction();
  } else if (!currentParticleAction_->activeSelf() || playedFor_ != action) {
    // Reached when the effect was hidden or last played for another action. A running clip is thus
    // not set back to `time` at every step.
    currentParticleAction_->setActive(true);
    playedFor_ = action;
    playParticleActionAnim(action, time);
  }
}

void ActionEffect::setParticleAction(int16_t IDpar, Object* parObj, bool deleteOldObj) {
  if (deleteOldObj) deleteParticleAction();
  if (!parObj) return;
  take(*parObj);
  parObj->setActive(true);
  // The second player gets only effects marked LoadPlayer2; others are not put in place.
  if (who_.isPlayer2 && (!actParAu_ || !actParAu_->LoadPlayer2)) {
    if (deleteOldObj) deleteParticleAction();
    return;
  }
  // Comes before put, as it may replace the very object that is to be placed.
  changeToOther(IDpar);
  put(IDpar > kWorn);
}

void ActionEffect::put(bool isWorn) {
  Object& effect = *currentParticleAction_;
  if (isWorn || (actParAu_ && actParAu_->IsClothes)) {
    if (actParAu_) actParAu_->MirelID = who_.ID;
    // The pieces hung in the skeleton are remembered, because destroying the effect object alone
    // would not remove them.
    moved_ = who_.wearEffect(effect);
    effect.setParent(who_.gameObj.get());  // what is bound to no bone
    effect.setLocalPosition({0, 15, 0});
    if (who_.gameObj) closeHand(*who_.gameObj);
    return;
  }
  effect.setParent(who_.gameObj.get());
  effect.setPosition(who_.GetPosition());
  if (who_.gameObj) effect.setRotation(who_.gameObj->rotation());
}

// The effect has a clip for each of several actions.
void ActionEffect::playParticleActionAnim(int16_t action, float time) {
  const auto info = GameData::gI().actions->getActionInfo(action);
  Animation* const animation = currentParticleAction_->getFirstBelow<Animation>();
  // 0 leaves the animation as it is, -1 stops it, and other numbers choose a clip.
  if (!info || !animation || info->IDAnimParticle == 0) return;
  if (info->IDAnimParticle == -1) {
    animation->stop();
    return;
  }
  // For 3 the first clip with "3_" in its name is taken; without one nothing changes.
  const std::string number = std::to_string(info->IDAnimParticle) + "_";
  for (const auto& clip : animation->clips()) {
    if (clip->name.find(number) == std::string::npos) continue;
    // Set before the fade, so that the clip joins the action at its present moment.
    clip->setTime(time);
    animation->crossFade(clip->name, who_.clips.timeFadeAnim);
    return;
  }
}

void ActionEffect::hideParticleAction() {
  if (!currentParticleAction_) return;
  currentParticleAction_->setActive(false);
  if (who_.gameObj) closeHand(*who_.gameObj);
}

void ActionEffect::deleteParticleAction() {
  hideParticleAction();
  for (const auto& each : moved_)
    if (each) each->destroy();
  moved_.clear();
  if (currentParticleAction_) currentParticleAction_->destroy();
  currentParticleAction_ = nullptr;
  actParAu_ = nullptr;
  // With playedFor_ at -1 the next effect starts its clip even if the action is the same.
  currentParticleActionID_ = playedFor_ = -1;
}
