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
// for example, is kept by its feature. Kinds are kept as numbers, which stay.
enum class Good { Part, Item, Rock };
enum : int { kTenPercentOff = 9, kQuarterOff };  // items: vouchers for clothes

class Goods {
 public:
  static constexpr int64_t kForEver = 0;
  struct Owned {
    Good kind = Good::Part;
    int id = 0;
    int64_t count = 0;
    int64_t until = kForEver;     // seconds, by the time that the town is open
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
// Rented clothes can be worn, and nothing else. What lies on the stall has to be taken off it before anything
// can be done with it. Whatever refuses them says so.

// So many can be used up, worked with, or become something else.
int64_t usable(World& world, Player& player, Good kind, int id);
// Why not so many; empty: they can. `missing` says that there aren't that many. `trade` asks for all that it
// takes.
Text whyNotUsable(World& world, Player& player, Good kind, int id, int64_t count, const Text& missing);
// So many can be sold or given away: not what is worn or has rocks in it, and no heads. What everybody may
// wear isn't needed for that.
int64_t spare(World& world, Player& player, Good kind, int id);
Text whyNotSpare(World& world, Player& player, Good kind, int id, int64_t count, const Text& missing);
// Why neither the player nor his baby can put it on. What one of them wears already stays on.
Text whyNotWorn(const World& world, const Player& player, int part, const Text& missing);

// Puts on what of it can be worn and goes together; nothing that has to be covered stays bare. Answers why
// something can't be.
Text wear(World& world, Player& player, const std::vector<int16_t>& wanted);

Text nameOf(const World& world, Good kind, int id, int64_t count = 1);
// How long it is still there, in words; empty: for ever.
Text timeLeft(const World& world, const Goods::Owned& owned);
// What a part has been upgraded with, as every list of parts tells it.
void writeMarks(Reply& reply, const Player& player, int part);

}  // namespace server
