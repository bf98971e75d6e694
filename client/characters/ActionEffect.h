#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Template;
}
class ActionParticleAudio;
class Base;
enum class AssetKind : int8_t;

// What shines, sounds or is held while a character plays an action.
class ActionEffect {
 public:
  explicit ActionEffect(Base& who) : who_(who) {}

  // Ids above 20000 are worn like clothes, those above 10000 are models of furniture.
  struct Model {
    AssetKind kind;
    int id;
  };
  static Model modelOf(int16_t IDpar);

  // Each step while the action plays; it is fetched when it is first needed.
  void loadParticleAciton(int16_t action, int16_t IDpar, float time);
  // One that the caller has made; none ends the old one.
  void setParticleAction(int16_t IDpar, engine::Object* parObj, bool deleteOldObj);
  void hideParticleAction();
  void deleteParticleAction();

  int16_t currentParticleActionID() const { return currentParticleActionID_; }

 private:
  void take(engine::Object& object);
  void put(bool isWorn);
  bool isForThisSide() const;
  std::shared_ptr<engine::Template> modelOfOther(int16_t IDpar) const;
  bool changeToOther(int16_t IDpar);
  void playParticleActionAnim(int16_t action, float time);

  Base& who_;
  engine::Ref<engine::Object> currentParticleAction_;
  engine::Ref<ActionParticleAudio> actParAu_;
  int16_t currentParticleActionID_ = -1;
  int16_t playedFor_ = -1;                          // the action whose clip it plays
  std::vector<engine::Ref<engine::Object>> moved_;  // what of it hangs in the skeleton
};
