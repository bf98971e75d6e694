#pragma once
#include <cstdint>
#include <vector>

#include "server/Kept.h"

namespace server {

class Reply;
class World;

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
  Owned* find(Good kind, int id);

  int64_t count(Good kind, int id) const;
  // What is already there becomes more, and lasts as long as the longer of both.
  void give(Good kind, int id, int64_t count = 1, int64_t until = kForEver);
  bool take(Good kind, int id, int64_t count = 1);  // all of them or, if there are fewer, none
};

// What a part has been upgraded with, as every list of parts tells it.
void writeMarks(Reply& reply, const Player& player, int part);

// Without what has expired. After a change: world.changed().
Goods& goodsOf(World& world, Player& player);

}  // namespace server
