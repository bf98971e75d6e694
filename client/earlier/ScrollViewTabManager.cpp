/*
 * Switches cells on and off by their distance from the window and asks the owner for rows that are
 * still lacking. CheckItemInRange does this after InitUI and on each scroll, and gives askForMore
 * the lowest and highest index among the cells. Only InitUI changes items_, so cells that the
 * owner adds count once it has been called again.
 */
#include "client/earlier/ScrollViewTabManager.h"

#include <algorithm>
#include <cmath>

#include "client/ui/BaseScr.h"
#include "engine/templates/Reader.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Registered<ScrollViewTabManager> registered("ScrollViewTabManager", {});

void ScrollViewTabManager::started() {
  object().need<ScrollView>().addOnScroll([this] { CheckItemInRange(); });
}

void ScrollViewTabManager::InitUI(std::vector<Ref<ScrollItem>> items, int count, BaseScr* owner) {
  items_ = std::move(items);
  nItem_ = count;
  baseScr_ = owner;
  CheckItemInRange();
}

void ScrollViewTabManager::CheckItemInRange() {
  constexpr float kMargin = 260;
  const auto& list = object().need<ScrollView>();
  const float top = list.content().anchored().y, bottom = top + list.window().height();
  // Starting values beyond both ends, so that the first cell replaces them.
  int lowest = nItem_, highest = -1;
  for (auto& item : items_) {
    if (!item) continue;
    const float y = std::abs(item->object().rect()->anchored().y);
    // With a window from 0 to 600, a cell at 800 is active, as 800 - 260 is within it, and one at
    // 900 is not.
    item->object().setActive(y + kMargin >= top && y - kMargin <= bottom);
    lowest = std::min(lowest, item->index);
    highest = std::max(highest, item->index);
  }
  if (baseScr_) askForMore(lowest, highest);
}

// At most one row at a time.
void ScrollViewTabManager::askForMore(int lowest, int highest) {
  constexpr int kBelow = 0, kAbove = 1;
  const size_t count = items_.size();
  for (size_t i = 0; i < count; ++i) {
    if (!items_[i] || !items_[i]->object().activeSelf()) continue;
    // Here i is the place in items_, not the index in the whole list. Of nine cells, an active one
    // at 7 or 8 asks for the next row and one at 0 to 2 for the previous. The loop starts at the
    // front, so the previous row goes first when both are due.
    if (i > 2 * count / 3 && highest + 1 < nItem_)
      return baseScr_->AddItemListScrollView(highest + 1, kBelow);
    if (i < count / 3 && lowest > 0) return baseScr_->AddItemListScrollView(lowest - 1, kAbove);
  }
}
