#pragma once
#include <vector>

#include "engine/core/Object.h"

class BaseScr;

namespace engine {
class ScrollView;
}

// A cell of a long list that is filled bit by bit.
class ScrollItem : public engine::Behaviour {
 public:
  int index = -1;  // in the whole list
};

// Beside a ScrollView with some cells of a longer list: only those near its window are active, and its owner
// is asked for the next or previous row when the player comes near the end of what there is.
class ScrollViewTabManager : public engine::Behaviour {
 public:
  // `count` is that of the whole list. The owner's AddItemListScrollView is asked.
  void InitUI(std::vector<engine::Ref<ScrollItem>> items, int count, BaseScr* owner);

  void started() override;

 private:
  void CheckItemInRange();
  void askForMore(int lowest, int highest);

  std::vector<engine::Ref<ScrollItem>> items_;
  int nItem_ = 0;
  BaseScr* baseScr_ = nullptr;
};
