#pragma once
#include "client/home/HouseItem.h"

// A plot of the yard, with what grows there. It grows on by itself from what the server told last.
class CellFarm : public HouseItem {
 public:
  explicit CellFarm(int16_t ID);

  int8_t idTree = -1;  // what is planted; -1: nothing
  enum Stage { Ripe = 4 };
  int status = 1;  // its stage, from 1
  enum Care : int8_t { Thirsty, Watered, Fed };
  int8_t statusHeal = Watered;

  void plantTree(int8_t idTree, int8_t statusHeal);  // -1 clears it
  void harvestTree(int count);                       // rises and is gone
  void setTimeLive(int32_t seconds);
  int64_t timeLive() const;  // seconds that it has grown

  void AddTextTime();  // the time that is left stands over it
  void RemoveTextTime();

  void update() override;
  void destroy() override;

  // A growing time of 0 never ends.
  static int stageOf(int64_t grown, int32_t lifeTime);

 private:
  void grow();
  void rise();
  void makeTree();
  void showStage(int stage);
  void showMark();
  void showTime();
  void removeTree();

  int32_t lifeTime_ = 0;
  int64_t plantedAt_ = 0;  // by the client's clock
  int shownStage_ = -1, shownHeal_ = Watered;
  std::shared_ptr<MyAsset> treeAsset_;
  engine::Ref<engine::Object> treeObj_, healObj_, goTime_, goTreeText_;
  int timeUp_ = -1;  // steps of the harvest; -1: there is none
};
