#pragma once
#include <string>
#include <vector>

#include "server/Kept.h"

namespace server {

class Reply;
class World;

// Both partners keep the same, but for who the other one is.
struct Marriage {
  int32_t spouse = 0;  // 0: not married
  std::string since;
  std::string text = {};
  int title = 0;
  int love = 0;               // grows with what they do for their family
  bool hasCelebrated = true;  // in the hall; also those couples of whom it isn't known
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Marriage, spouse, since, text, title, love, hasCelebrated)
extern const Kept<Marriage> marriages;

Player* spouseOf(World& world, const Player& player);                  // none: not married
void marry(World& world, Player& one, Player& other);                  // throws when they can't
std::string adopt(World& world, Player& player, int kind);             // of a baby; gives its name
size_t countChildren(World& world, const Player& player);              // of both
void writeMarriage(World& world, Reply& reply, const Player& player);  // as a profile tells it
int ringOf(const Player& player);                                      // the picture at the name; -1: none
std::vector<int> coupleTitles(const Player& player);                   // which they can carry

}  // namespace server
