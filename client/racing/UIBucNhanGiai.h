#pragma once
#include <vector>

#include "client/racing/RaceCarObj.h"

// The podium of a place for races ("buc_item" in its map): three steps, and a plinth that turns.
class UIBucNhanGiai : public engine::Behaviour {
 public:
  // Its driver stands there, from place 1 on, and the winner's car on the plinth. Others are hidden.
  void setTop(RaceCarObj& car, int place);
  void showBucNhanGiai(bool isShow);

  void created() override;
  void frame() override;

  engine::Ref<engine::Object> PosTop, PosCar;  // bound from the map

 private:
  void cheer();
  std::vector<engine::Ref<Mirel>> winners_;
};
