#pragma once
#include "client/racing/RaceCarObj.h"

// The podium of a place for races ("buc_item" in its map).
class UIBucNhanGiai : public engine::Behaviour {
 public:
  void setTop(RaceCarObj& car, int place);  // from 1. There are steps for three
  void showBucNhanGiai(bool isShow);
};
