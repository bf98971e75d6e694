#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "client/home/HouseGrid.h"
#include "engine/core/Object.h"

class HouseItem;

// A finger on the things of a home: it takes one and drags it over the cells, while the camera stands still.
// What was gripped stays below the finger.
class ItemDrag {
 public:
  HouseItem* press(const std::vector<HouseItem*>& things);  // the one that it has taken; none: something else
  void pressOnly(HouseItem& item);  // takes it also behind a tree: nothing else can be meant
  void move(HouseItem& item);             // each frame
  bool release();                         // true: it only tapped the thing
  bool isHeld() const { return isHeld_; }

  // The view goes where the thing is, but not out of the house, and then stays there instead of returning to
  // the player.
  void follow(const HouseItem& item);
  void leave();

 private:
  HouseItem* take(const std::vector<HouseItem*>& things,
                  const std::function<bool(const engine::Object&)>& counts);
  void hold(const HouseItem& item, engine::Vec3 grip);
  void letGo();
  void moveOverFloor(HouseItem& item) const;

  bool isHeld_ = false;
  engine::Ref<engine::Object> seen_;  // what the camera follows
  engine::Vec2 lastMousePos_{0};
  engine::Vec3 grip_{0};      // where the finger went down on it
  engine::Vec3 gripInIt_{0};  // the same, as the thing at direction 0 sees it
  Cell from_;                 // its cell then
};

// The free place at a wall that faces the camera where that point of the thing is nearest to one of the
// picture.
std::optional<HouseGrid::Spot> nearestWall(const HouseGrid& grid, Footprint item, engine::Vec3 pointOfIt,
                                           engine::Vec2 pixel);
