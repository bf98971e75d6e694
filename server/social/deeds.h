#pragma once
#include "server/Kept.h"

namespace server {

// How often a player has done what quests and achievements ask about. It is counted where it happens:
// ++deeds(player).harvests;
struct Deeds {
  int walks = 0;    // outside
  int changes = 0;  // of clothes
  int moved = 0;    // things at home
  int harvests = 0, fullBarns = 0;
  int crafted = 0;
  int dances = 0, bestRun = 0;  // bestRun: perfect steps in a row
  int races = 0, finishes = 0;  // won, and driven to their end
  int orders = 0;               // of food
  friend bool operator==(const Deeds&, const Deeds&) = default;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Deeds, walks, changes, moved, harvests, fullBarns, crafted,
                                                dances, bestRun, races, finishes, orders)
extern const Kept<Deeds> deeds;

}  // namespace server
