#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/data/pictures.h"

namespace engine {
class Object;
}

// Something that the server has given as a prize.
struct RewardItemInfo {
  enum Type : int8_t { Coins, Gems, LockedGems, Experience, Part, Item, Rock };
  int8_t type = Coins;
  int32_t numReward = -1;  // -1: it isn't told
  int16_t id = 0;          // of the part, the item or the rock
  int32_t time = -1;       // for how long, as it was sent

  std::string name() const;    // empty for another type
  PictureOf iconItem() const;  // it may come later
};

// A card for each, in place of what `holder` has. Where they stand says its arrangement.
void showRewards(engine::Object& holder, const std::vector<RewardItemInfo>& rewards);
