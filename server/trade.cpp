/*
 * Charges a player in a fixed order: what he needs is checked, then the giver hands over what he
 * gets, and only then money and things are taken. A refusal in the first two steps comes back as a
 * text before anything is taken from him; an empty text means that it is done. A giver may run a
 * trade of its own for somebody else.
 */
#include "server/trade.h"

#include <algorithm>
#include <map>
#include <utility>

#include "server/Player.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/texts/inventory.h"
#include "server/texts/money.h"

namespace server {

static Text whatIsMissing(World& world, Player& player, const Cost& cost) {
  const Purse purse{player.coins, player.gems, player.lockedGems};
  // Each price is held against the whole purse, so the two must be in different money. A negative
  // total would pay the player.
  for (const auto& [price, times] : {std::pair(cost.price, cost.times), {cost.more, 1}})
    if (price.total(times) < 0 || !price.canPay(purse, times, !cost.isPresent))
      return price.money == Money::Gems ? words::notEnoughGems : words::notEnoughCoins;
  const Text missing = cost.missing.empty() ? words::notThatMany : cost.missing;
  std::map<std::pair<Good, int>, int64_t> needed;
  for (const auto* const all : {&cost.things, &cost.with})
    for (const auto& each : *all) {
      // Adds up over both lists: one rock here and two of the same there need three.
      int64_t& count = needed[{each.kind, each.id}] += each.count;
      if (each.count < 1) return missing;
      if (Text why = whyNotUsable(world, player, each.kind, each.id, count, missing); !why.empty())
        return why;
    }
  return {};
}

// Locked gems go first.
static Paid take(World& world, Player& player, Money money, int64_t amount, const Cost& cost) {
  Paid paid;
  if (money == Money::Coins) paid.coins = int32_t(amount);
  if (money == Money::Gems) {
    // Of 30 gems with 20 locked ones, 20 locked and 10 others are taken.
    paid.lockedGems = cost.isPresent ? 0 : int32_t(std::min<int64_t>(amount, player.lockedGems));
    paid.gems = int32_t(amount - paid.lockedGems);
  }
  player.coins -= paid.coins, player.gems -= paid.gems, player.lockedGems -= paid.lockedGems;
  if (amount > 0) balancesFollow(world, player, money, cost.isSeenAlready ? 0 : -amount);
  return paid;
}

Text tryTrade(World& world, Player& player, const Cost& cost, const Giver& give) {
  if (Text why = whatIsMissing(world, player, cost); !why.empty()) return why;
  if (Text why = give(); !why.empty()) return why;
  const Paid paid = take(world, player, cost.price.money, cost.price.total(cost.times), cost);
  take(world, player, cost.more.money, cost.more.total(), cost);
  for (const auto& each : cost.things) goodsOf(world, player).take(each.kind, each.id, each.count);
  payWhatWasKept(world, player);
  if (cost.later != Later::Nothing && cost.price.total() > 0) owe(player, cost.later, paid);
  return given;
}

bool trade(World& world, Player& player, const Cost& cost, const Giver& give) {
  const Text why = tryTrade(world, player, cost, give);
  if (!why.empty()) refuse(player, why);
  return why.empty();
}

}  // namespace server
