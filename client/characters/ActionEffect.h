#pragma once
#include <cstdint>

#include "engine/core/Object.h"

class ActionParticleAudio;
class Base;

// What shines, rings or is held while a character plays an action.
class ActionEffect {
 public:
  explicit ActionEffect(Base& who) : who_(who) {}

  // Each step while the action plays. Ids above 20000 are worn, those above 10000 are furniture's models.
  void loadParticleAciton(int16_t action, int16_t IDpar, float time);
  // One that the caller has made, none to take the old one away.
  void setParticleAction(int16_t IDpar, engine::Object* parObj, bool deleteOldObj);
  void playParticleActionAnim(int16_t action, float time);
  void hideParticleAction();
  void deleteParticleAction();

  int16_t currentParticleActionID() const { return currentParticleActionID_; }

 private:
  Base& who_;
  engine::Ref<engine::Object> currentParticleAction_;
  engine::Ref<ActionParticleAudio> actParAu_;
  int16_t currentParticleActionID_ = -1;
};
