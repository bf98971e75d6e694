#pragma once

#include "client/base/Price.h"
#include "server/Player.h"
#include "server/Reply.h"

namespace server {

class World;

// With what has come (or gone, below 0), which is seen over the head: 1 coins, 2 gems, 3 locked ones, 4
// experience.
Reply balancesOf(const Player& player, int kind, int32_t amount);

struct Gain {
  bool isSeenAlready = false;  // the client shows by itself what has come
};

// The true balances follow the answer, which clients take some costs off by themselves for.
void balancesFollow(World& world, const Player& player, Money money, int64_t change);

// Who can't hold as much is told so, and gets nothing: what he gives for it stays his.
bool earn(World& world, Player& player, Price amount, const Gain& gain = {});
bool hasRoomFor(const Player& player, int64_t amount, Money money = Money::Coins);
bool hasRoomForLockedGems(const Player& player, int64_t amount);
bool earnLockedGems(World& world, Player& player, int32_t amount);

}  // namespace server
