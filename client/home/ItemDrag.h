#pragma once
#include <vector>

#include "engine/core/Object.h"

class HouseItem;

// A finger on the things of a home: it takes one and drags it over the cells, while the camera stands still.
class ItemDrag {
 public:
  HouseItem* press(const std::vector<HouseItem*>& things);  // the one that it has taken; none: something else
  void move(HouseItem& item);                               // to the cell below the finger
  bool release();                                           // true: it only tapped the thing
  bool isHeld() const { return isHeld_; }

 private:
  void showPlane(bool isShown);
  bool isHeld_ = false;
  engine::Vec2 lastMousePos_{0};
  engine::Ref<engine::Object> mousePlaneWall_;
};
