#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "server/Kept.h"
#include "server/Text.h"

namespace server {

class Reply;
class World;
struct Cost;

// What players own and can give away, sell or use up. What is more than a number of things, a pet with a name
// for example, is kept by its feature.
enum class Good { Part, Item, Rock };
enum : int { kTenPercentOff = 9, kQuarterOff };  // items: vouchers for clothes

class Goods {
 public:
  static constexpr int64_t kForEver = 0;
  struct Owned {
    Good kind = Good::Part;
    int id = 0;
    int64_t count = 0;
    int64_t until = kForEver;     // seconds since 1970
    std::vector<int> rocks = {};  // inlaid in a part
  };
  std::vector<Owned> all;
  std::vector<int> ended;  // parts whose time is over, until the player has been told
  Owned* find(Good kind, int id);

  int64_t count(Good kind, int id) const;
  bool hasForEver(Good kind, int id) const;
  // For ever. One that was there for a time stays.
  void give(Good kind, int id, int64_t count = 1);
  // For a time, which begins where that of before ends. What is there for ever stays as it is.
  void lend(int part, int64_t now, int64_t seconds);

 private:
  // What something costs is taken by `trade` alone, once that is given.
  friend Text tryTrade(World& world, Player& player, const Cost& cost, const std::function<Text()>& give);
  void take(Good kind, int id, int64_t count);  // which are there
};

// Without what has expired: that is taken off.
Goods& goodsOf(World& world, Player& player);

// --- What becomes of things

constexpr int kForEverDays = -1;

// Nobody pays for clothes that are somebody's for ever, be it for himself or as a present.
bool ownsForEver(World& world, Player& player, int part);
void give(World& world, Player& player, int part, int days);
// So many can be sold or given away: not what is there for a time, what is worn, what has rocks in it, or
// what lies on the stall. Below 0: something lies there that is worn now.
int64_t spare(World& world, Player& player, Good kind, int id);
// So many can become something else, which is then worn in their place.
int64_t changeable(World& world, Player& player, Good kind, int id);

// Puts on what of it is the player's own and goes together; nothing that has to be covered stays bare. False
// when something was not his.
bool wear(World& world, Player& player, const std::vector<int16_t>& wanted);

Text nameOf(const World& world, Good kind, int id, int64_t count = 1);
// How long it is still there, in words; empty: for ever.
Text timeLeft(const World& world, const Goods::Owned& owned);
// What a part has been upgraded with, as every list of parts tells it.
void writeMarks(Reply& reply, const Player& player, int part);

}  // namespace server
