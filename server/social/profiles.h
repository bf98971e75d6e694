#pragma once
#include <vector>

#include "server/Kept.h"

namespace server {

constexpr size_t kLongestAboutOneself = 160;  // letters, alone or as a couple

// What players tell about themselves, and may carry.
struct About {
  int day = 1, month = 1, year = 2000;  // of birth
  int trophies = 0;
  std::vector<int> titles{1, 7, 11};  // those of a new player
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(About, day, month, year, trophies, titles)
extern const Kept<About> about;

std::vector<int> titlesOf(const Player& player);  // with those that he has earned
void sendMayUse(const Player& player);            // tabs of emoticons, and titles

}  // namespace server
