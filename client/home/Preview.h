#pragma once
#include <functional>
#include <memory>

#include "client/home/HouseItem.h"
#include "client/home/ItemDrag.h"
#include "client/ui/parts/MyButton.h"

class OverObject;

// A thing on its way into the home: one drags and turns it there, until its place is agreed on.
class Preview {
 public:
  struct Buttons {
    std::function<void()> ok, cancel, sell;  // without `sell` there is no such button
  };
  void start(std::unique_ptr<HouseItem> item, Buttons buttons);
  void end();
  HouseItem* item() const { return item_.get(); }

  void update();     // each physics step
  void updateKey();  // each frame
  bool isHeld() const { return drag_.isHeld(); }

 private:
  void build();
  void agree();
  void turn();

  std::unique_ptr<HouseItem> item_;
  Buttons does_;
  ItemDrag drag_;
  engine::Ref<engine::Object> group_;
  engine::Ref<OverObject> place_;

 public:  // bound from the template
  MyButton btnOK, btnRotate, btnCancel, btnSell;
};
