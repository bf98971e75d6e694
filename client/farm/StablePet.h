#pragma once
#include <memory>
#include <string>

#include "client/farm/PetLife.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/templates/Template.h"

class HouseItem;
class MyAsset;

// An animal that lives around the middle of its stable. While that is put away, time stands still for it.
class StablePet {
 public:
  StablePet(int16_t IDparent, int16_t ID, const PetLife& life) : IDparent(IDparent), ID(ID), life(life) {}
  ~StablePet();

  const int16_t IDparent, ID;  // of its stable, and there
  PetLife life;
  const StableInfo* info();  // none for a stable that isn't there or isn't known

  void update();  // each physics step
  bool isDead() const { return life.timeExpiration < 0; }
  void addFood();
  void harvest();
  void showFood(bool isShown);  // of the whole stable

 private:
  HouseItem* stable();
  void loadModel();
  void showLook();
  void showHeal();

  enum Act { ACT_IDLE, ACT_MOVE, ACT_HUNGRY, ACT_HARVEST };
  Act wanted() const;
  void act();
  void playAnim(Act action);
  void rest();
  void walk();
  void rise();
  float roomAt(const engine::Vec3& place) const;
  engine::Vec3 besideFood(const engine::Vec3& food, const engine::Vec3& way) const;
  engine::Vec3 somewhere() const;
  float speed() const;

  engine::Ref<HouseItem> stable_;
  std::shared_ptr<const StableInfo> info_;
  std::shared_ptr<MyAsset> asset_;
  engine::Ref<engine::Object> obj_;
  engine::Ref<engine::Object> gift_;  // rises after a harvest
  int shownState_ = -1, shownHeal_ = -1;
  bool isShownGrown_ = false;
  Act action_ = ACT_IDLE;
  float timeState_ = 0, timeRandom_ = 0;  // it rests so long
  int64_t livedUntil_ = engine::gameClock().withSleep(), awakeUntil_ = engine::gameClock().milliseconds();
  engine::Vec3 newPos_{0};
};
