/*
 * Keeps, for each player, a list of what he is still owed: the price of things that are on their
 * way, and prizes he had no room for. A debt on its way is either dropped when the thing has come,
 * or released when it comes no more. Released ones are paid when he arrives or shortly after
 * payWhatWasKept is called, if he is online and has room, and he is told of each.
 */
#include "server/owed.h"

#include <algorithm>
#include <utility>

#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/news.h"
#include "server/texts/money.h"
#include "server/texts/pets.h"

namespace server {

struct Debt {
  Later what = Later::Nothing;
  Paid paid = {};
  // It isn't among the fields written below, so a debt read from a file has false here and is
  // ready to be paid back.
  bool comes = false;       // not kept
  bool isPaidBack = false;  // in earlier files: he has it, but may not have read so
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Paid, coins, gems, lockedGems)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Debt, what, paid, isPaidBack)
static const Kept<std::vector<Debt>> debts("owed");

static bool payBack(World& world, Player& player, const Paid& paid) {
  const Price coins{Money::Coins, paid.coins}, gems{Money::Gems, paid.gems};
  // Room for all three is checked first: a debt paid only in part would stay on the list and be
  // paid again.
  const bool hasRoom = hasRoomFor(player, paid.coins) && hasRoomFor(player, paid.gems, Money::Gems) &&
                       hasRoomForLockedGems(player, paid.lockedGems);
  if (!hasRoom) return false;
  earn(world, player, coins), earn(world, player, gems);
  earnLockedGems(world, player, paid.lockedGems);
  return true;
}

static Text amountOf(const Paid& paid) {
  return paid.coins > 0 ? words::soManyCoins(paid.coins) : words::soManyGems(paid.gems + paid.lockedGems);
}

static Text newsOf(const Debt& debt) {
  if (debt.what == Later::Bet) return words::betIsBack(debt.paid.coins);
  return (debt.what == Later::Prize ? words::prizeHasCome : words::orderIsBack)(amountOf(debt.paid));
}

// Whoever is away has it back when he comes again, and who has no room for it when there is some.
static void payBack(World& world, Player& player) {
  if (debts(std::as_const(player)).empty() || !player.online()) return;
  std::erase_if(debts(player), [&](const Debt& each) {
    // What is on its way or finds no room stays, and the debts after it are still tried. One with
    // isPaidBack brings only the news, no money.
    if (each.comes || (!each.isPaidBack && !payBack(world, player, each.paid))) return false;
    tellSurely(player, newsOf(each));
    return true;
  });
}

// A moment later: his answer comes first, and then it is known whether he is only leaving the place.
void payWhatWasKept(World& world, const Player& player) {
  if (debts(player).empty()) return;
  world.network.after(0, [&world, id = player.id] {
    if (Player* const owner = world.find(id)) payBack(world, *owner);
  });
}

void owe(Player& player, Later what, const Paid& paid) { debts(player).push_back({what, paid, true}); }

static auto isComing(Later what) {
  return [what](const Debt& each) { return each.comes && each.what == what; };
}

// Debts of this kind that have stopped coming are left alone, as they still have to be paid back.
void hasCome(Player& player, Later what) { std::erase_if(debts(player), isComing(what)); }

void comesNoMore(World& world, Player& player, Later what) {
  const auto& all = debts(std::as_const(player));
  if (std::ranges::none_of(all, isComing(what))) return;
  for (Debt& each : debts(player))
    if (each.what == what) each.comes = false;
  payWhatWasKept(world, player);
}

bool win(World& world, Player& player, Price prize, const Gain& gain) {
  if (hasRoomFor(player, prize.total(), prize.money)) return earn(world, player, prize, gain);
  const bool isCoins = prize.money == Money::Coins;
  const Paid owed{.coins = isCoins ? prize.amount : 0, .gems = isCoins ? 0 : prize.amount};
  // Without the third value `comes` is false, so the prize can be paid as soon as there is room.
  debts(player).push_back({Later::Prize, owed});
  tellSurely(player, words::prizeComesLater(amountOf(owed)));
  return false;
}

static const Feature owed([](World& world) {
  whenArrived(world, [&world](Player& player) { payBack(world, player); });
});

}  // namespace server
