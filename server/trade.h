#pragma once
#include <functional>

#include "client/base/Price.h"
#include "server/goods.h"
#include "server/owed.h"

namespace server {

// What somebody gives for something: money, things that he owns, or both.
struct Cost {
  Price price = {};
  int64_t times = 1;  // so many at this price
  Price more = {};    // in the other money
  std::vector<Goods::Owned> things = {};
  std::vector<Goods::Owned> with = {};  // has to be there too, and stays his
  Text missing = {};                    // says that things are missing, in place of the usual words
  bool isPresent = false;               // locked gems don't pay for those
  bool isSeenAlready = false;           // the client shows by itself what it has cost
  Later later = Later::Nothing;         // what it is for, if that only begins now
};

// Gives it, or answers why it can't be and changes nothing.
using Giver = std::function<Text()>;
inline const Text given;

// The one way to take money or things from a player: once he has what they are for. False: he has been told
// why not, and nothing has changed.
bool trade(World& world, Player& player, const Cost& cost, const Giver& give);
// For who tells it in a way of his own: why not. Empty: it is done.
[[nodiscard]] Text tryTrade(World& world, Player& player, const Cost& cost, const Giver& give);

}  // namespace server
