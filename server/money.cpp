/*
 * Puts coins, gems and locked gems into a player's purse and tells his client the new balances.
 * Both ways of earning look for room first, so a gain that doesn't fit changes nothing and gives
 * false. The message about a change is put off with a delay of 0, and reads the balances only when
 * it is sent.
 */
#include "server/money.h"

#include <algorithm>
#include <limits>

#include "client/net/Cmd_Message.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/texts/money.h"

namespace server {

static constexpr int64_t kMost = std::numeric_limits<int32_t>::max();

Reply balancesOf(const Player& player, int kind, int32_t amount) {
  Reply reply(Cmd::ON_MONEY);
  reply.b(kind).i(amount).s(0);  // no gesture
  return std::move(reply.i(player.coins).i(player.gems).i(player.lockedGems));
}

static int kindOf(Money money) { return money == Money::Coins ? 1 : 2; }

// Clients take some costs off by themselves when they read the answer, so it has to go out first.
static void tellAfterTheAnswer(World& world, const Player& player, int kind, int64_t amount) {
  world.changed(player);
  // Only the id is kept, since the player may be gone when this runs; he is looked up again.
  world.network.after(0, [&world, id = player.id, kind, amount] {
    const Player* const owner = world.find(id);
    if (owner) owner->send(balancesOf(*owner, kind, int32_t(amount)));
  });
}

void balancesFollow(World& world, const Player& player, Money money, int64_t change) {
  tellAfterTheAnswer(world, player, kindOf(money), change);
}

bool hasRoomFor(const Player& player, int64_t amount, Money money) {
  // Added in 64 bits: 2,147,483,600 and 100 more is above kMost and refused, where 32 bits would
  // overflow.
  return (money == Money::Gems ? player.gems : player.coins) + amount <= kMost;
}

bool hasRoomForLockedGems(const Player& player, int64_t amount) {
  return player.lockedGems + amount <= kMost;
}

bool earn(World& world, Player& player, Price amount, const Gain& gain) {
  const int64_t total = amount.total();
  if (!hasRoomFor(player, total, amount.money)) {
    tellAside(player, words::purseIsFull);
    return false;
  }
  // Nothing to add counts as success, without a message.
  if (total <= 0) return true;
  (amount.money == Money::Gems ? player.gems : player.coins) += int32_t(total);
  // A gain seen already is told as 0, but the balances still go out.
  tellAfterTheAnswer(world, player, kindOf(amount.money), gain.isSeenAlready ? 0 : total);
  return true;
}

bool earnLockedGems(World& world, Player& player, int32_t amount) {
  constexpr int kLocked = 3;
  if (!hasRoomForLockedGems(player, amount)) {
    tellAside(player, words::purseIsFull);
    return false;
  }
  if (amount <= 0) return true;
  player.lockedGems += amount;
  tellAfterTheAnswer(world, player, kLocked, amount);
  return true;
}

}  // namespace server
