// A woman in the street who lets players try their luck on two wheels, or pays for watching a video.
#include "server/texts/luck.h"

#include <algorithm>
#include <array>
#include <utility>

#include "client/base/maps.h"
#include "client/luck/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/tables/pictureIds.h"
#include "engine/text/richText.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/luck/wheel.h"
#include "server/media/ads.h"
#include "server/money.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/texts/money.h"
#include "server/trade.h"

namespace server {

namespace {

// --- What both wheels give

using enum prizeKinds::Kind;
// What amount and id mean depends on the kind. give() reads amount for coins, gems and locked
// gems, while for clothes and items it goes by the id alone.
struct LuckyPrize {
  prizeKinds::Kind kind;
  int16_t id;  // of its picture; of the part or the item itself
  int32_t amount;
  Text name;
  bool isMoney() const { return kind == Coins || kind == Gems; }
  // Clothes, items and locked gems come out as 0 coins, so one may ask for the money of any prize
  // without looking at its kind first.
  Price money() const { return {kind == Gems ? Money::Gems : Money::Coins, isMoney() ? amount : 0}; }
};
using Prizes = std::array<LuckyPrize, 12>;
// The place in this list is the number of the slot: clients get the prizes in this order, and
// later only the number where the wheel stops. Moving a line moves what that slot gives.
const Prizes kOnRoulette{{{Coins, content::kPrizeCoins, 500, words::coins500},
                          {Clothes, 421, 1, words::campusJacket},
                          {Gems, content::kPrizeGems, 10, words::gems10},
                          {Clothes, 433, 1, words::skyCardigan},
                          {Item, 3, 1, words::luckyClover},
                          {Clothes, 502, 1, words::pompomHat},
                          {Coins, content::kPrizeCoins, 2'000, words::coins2000},
                          {Clothes, 505, 1, words::littleCrown},
                          {LockedGems, content::kPrizeLockedGems, 20, words::lockedGems20},
                          {Clothes, 515, 1, words::angelWings},
                          {Item, 4, 1, words::firework},
                          {Clothes, 518, 1, words::schoolBag}}};
// There are more clothes, among which one chooses before.
const Prizes kOnWheel = [] {
  // A copy of the list above, which has to be defined first in this file, or it would be copied
  // while still empty. Slots 4, 8 and 10 held a clover, locked gems and a firework; with clothes
  // there instead, nine of the twelve prizes are clothes and the other three are coins or gems.
  Prizes all = kOnRoulette;
  all[4] = {Clothes, 504, 1, words::bunnyEars};
  all[8] = {Clothes, 514, 1, words::starWand};
  all[10] = {Clothes, 519, 1, words::foxTail};
  return all;
}();

// Nobody turns for what he couldn't take.
bool canTakeAll(const Player& player, const Prizes& prizes) {
  // All twelve prizes are looked at, not the one that will be drawn, because the slot is chosen
  // only afterwards. One prize too many for the purse is enough to refuse. Clothes and items ask
  // for room for 0 coins.
  return std::ranges::all_of(prizes, [&](const LuckyPrize& each) {
    return each.kind == LockedGems ? hasRoomForLockedGems(player, each.amount)
                                   : hasRoomFor(player, each.money().amount, each.money().money);
  });
}

// Gives what was won, and tells it. Who has it for ever already gets coins in its place.
Text give(World& world, Player& player, const LuckyPrize& prize) {
  // The text that comes back names what the player really got, so it may differ from the name of
  // the prize: a number of days may be added, or coins named in its place. Callers show this text
  // to the winner.
  constexpr Price kInstead{Money::Coins, 500};
  const Text& name = prize.name;
  if (prize.isMoney()) {
    earn(world, player, prize.money());
  } else if (prize.kind == LockedGems) {
    earnLockedGems(world, player, prize.amount);
  } else if (prize.kind == Item) {
    goodsOf(world, player).give(Good::Item, prize.id);
  } else if (ownsForEver(world, player, prize.id)) {
    earn(world, player, kInstead);
    return words::coinsInPlaceOf(kInstead.amount, name);
  } else {
    // Part 421 is odd and lasts 7 days, so the text tells the days; part 502 is even, stays for
    // ever, and its bare name is returned.
    const int days = daysOf(prize.id);
    give(world, player, prize.id, days);
    if (days != kForEverDays) return words::forDays(name, days);
  }
  return name;
}

// The state of one player for both wheels. Turns of the day and those by clovers are counted
// apart, because a new day sets the first back to 5 and leaves the second alone.
struct Luck {
  int spins = 5, day = 0;
  int extra = 0;  // by clovers, whatever the day
  // Not kept
  bool isWatching = false;  // the roulette, and so what others win
  Timer looksAgain = {};    // while he watches
  // Set by the console command "slot" and read for both wheels. It isn't used up by a turn.
  int nextSlot = -1;        // of the next turns; -1: by chance
};
// Only the three fields named here are written and read. One that is missing in what was kept
// takes its default from Luck.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Luck, spins, day, extra)
const Kept<Luck> luck("luck");

int chooseSlot(World& world, const Player& player) {
  const int next = luck(player).nextSlot;
  // The upper bound is exclusive, so this gives 0 to 11. The size of the one list serves for the
  // other too, as both are arrays of twelve.
  return next < 0 ? world.network.clock.random(0, int(kOnWheel.size())) : next;
}

// --- The spin wheel, which costs gems

void turnWheel(World& world, Player& player, Request& in) {
  // The list of chosen prizes is read to its end, but it has no influence on the draw: what is won
  // comes from kOnWheel.
  for (size_t count = in.count("prizes"); count > 0; --count) in.b("kind"), in.s("id");
  // Asked before the trade, so that whoever lacks gems reads what a turn costs. Locked gems are
  // handed over with the rest of the purse.
  if (!kTurn.canPay({player.coins, player.gems, player.lockedGems}))
    return player.send(Reply(Cmd::GET_INFO_ROTATE_GIFT).b(wheelKinds::Refused).t(words::turnCostsGems));
  // The work is done inside the trade: a reason returned before anything is given refuses the
  // turn, and only the end returns given. Room is checked before the slot is drawn, so a refusal
  // tells nothing about the draw.
  const Text why = tryTrade(world, player, {kTurn}, [&]() -> Text {
    if (!canTakeAll(player, kOnWheel)) return words::purseIsFull;
    const int slot = chooseSlot(world, player);
    const LuckyPrize& prize = kOnWheel[size_t(slot)];
    Reply reply(Cmd::GET_INFO_ROTATE_GIFT);
    // The prize is given while the answer is being written, since its text depends on what give()
    // did. Kind and id are still those of the slot, even when coins were given in place of a piece
    // of clothing.
    reply.b(wheelKinds::Won).b(slot).t(words::youHaveWon(give(world, player, prize)));
    player.send(reply.b(prize.kind).s(prize.id));
    return given;
  });
  if (!why.empty()) player.send(Reply(Cmd::GET_INFO_ROTATE_GIFT).b(wheelKinds::Refused).t(why));
}

// --- The roulette, which turns a few times a day

Reply spinsLeft(const Player& player) {
  return std::move(
      Reply(Cmd::ROULET).b(0).b(rouletteKinds::SpinsLeft).s(luck(player).spins + luck(player).extra));
}

// Each day has turns of its own, also for who watches while it begins. Only the calendar knows when.
void countDays(World& world, Player& player) {
  constexpr int kMinute = 60'000;
  const int today = world.network.clock.today();
  Luck& own = luck(player);
  // The new day is stored and the old one compared in one step. Turns left over aren't added:
  // whoever has 2 left at midnight has 5 afterwards, not 7. Extra turns stay as they are.
  if (std::exchange(own.day, today) != today) own.spins = Luck().spins;
  // The timer runs once, and countDays() sets the next one, so the chain goes on by itself. It
  // holds the id and not the player, who may be gone within the minute; then the chain ends.
  own.looksAgain = world.network.timer(kMinute, [&world, id = player.id, today] {
    Player* const watcher = world.find(id);
    if (!watcher) return;
    countDays(world, *watcher);
    // Here today is still the day when the timer was set. It differs from the stored day only if
    // the call above has just begun a new one, so the count is sent at that change and not every
    // minute.
    if (luck(*watcher).day != today) watcher->send(spinsLeft(*watcher));
  });
}

void openRoulette(World& world, Player& player) {
  // Must come before spinsLeft() below, or a player who opens the roulette on a new day would see
  // what was left of the day before.
  countDays(world, player);
  luck(player).isWatching = true;
  Reply reply(Cmd::ROULET);
  reply.b(0).b(0).t(words::luckyRoulette).b(int(kOnRoulette.size()));
  for (const LuckyPrize& each : kOnRoulette) reply.b(each.kind).s(each.id).i(each.amount);
  player.send(reply);
  player.send(spinsLeft(player));
}

void turnRoulette(World& world, Player& player, Request&) {
  Luck& own = luck(player);
  // This way out and the others all send the number of turns, so the client's count agrees with
  // the server's whether it turned or not.
  if (own.spins + own.extra <= 0) return player.send(spinsLeft(player));
  if (!canTakeAll(player, kOnRoulette)) {
    refuse(player, words::purseIsFull);
    return player.send(spinsLeft(player));  // it hasn't turned
  }
  // Turns of the day go first, because they lapse with it. With 0 of the day and 2 by clovers, the
  // second number falls to 1. At least one of them is positive here, so neither becomes negative.
  --(own.spins > 0 ? own.spins : own.extra);
  const int slot = chooseSlot(world, player);
  const LuckyPrize& prize = kOnRoulette[size_t(slot)];
  const Text won = give(world, player, prize);
  player.send(Reply(Cmd::ROULET).b(0).b(rouletteKinds::Won).b(slot).t(words::youHaveWon(won)));
  player.send(spinsLeft(player));
  // Others read the name of the prize in the slot, not what give() returned: that a winner already
  // had the piece and got coins is told to him alone.
  const Reply news = std::move(Reply(Cmd::ROULET)
                                   .b(0)
                                   .b(rouletteKinds::Notice)
                                   .t(words::hasWon(engine::harmless(player.name), prize.name)));
  // The winner gets the news as well if he has the roulette open.
  for (const Player* each : world.connected())
    if (luck(*each).isWatching) each->send(news);
}

const Feature wheels([](World& world) {
  // What isn't kept has to be reset here. Otherwise a player who comes back might count as
  // watching before he has opened the roulette.
  world.whenLeaving.push_back([](Player& player) {
    luck(player).isWatching = false;
    luck(player).looksAgain = {};
  });
  // The same command also brings the choice of a prize, which prizes.cpp answers. The kinds in
  // braces keep the two apart.
  world.on(Cmd::GET_INFO_ROTATE_GIFT, {wheelKinds::Turn}, turnWheel);
  world.on(Cmd::ROULET, {rouletteKinds::Ask, rouletteKinds::Turn}, turnRoulette);
  world.push("wheel", "(the wheel that costs gems)",
             [](Player&, engine::Arguments&) { return wheelReply(); });
  world.push("wheelends", "TEXT (nobody may turn it any more)", [](Player&, engine::Arguments& in) {
    return std::move(Reply(Cmd::GET_INFO_ROTATE_GIFT).b(wheelKinds::Turn).u(in.rest()));
  });
  world.push("roulette", "[SPINS] (the wheel with news)", [&world](Player& player, engine::Arguments& in) {
    openRoulette(world, player);
    // After openRoulette(), whose countDays() could set the turns back to 5. The extra ones are
    // dropped so that the number shown is exactly the one given.
    if (!in.empty()) luck(player).spins = int(in.number()), luck(player).extra = 0;
    return spinsLeft(player);
  });
  world.console("slot", "NUMBER (where the wheels stop from now on, 0 to 11; -1: by chance)",
                [&world](engine::Arguments& in) {
                  // Numbers outside are drawn to the nearest end: 40 becomes 11, and -7 becomes
                  // -1, which means by chance.
                  const int slot = std::clamp(int(in.number()), -1, int(kOnWheel.size()) - 1);
                  // It applies to those connected at this moment. The slot isn't kept, so a new
                  // Luck starts by chance.
                  for (Player* each : world.connected()) luck(*each).nextSlot = slot;
                  return "from now on";
                });
});

// --- Who offers all this

constexpr int32_t kFortuneTeller = 2'000'000'021;

const Residents people{{.id = kFortuneTeller,
                        .name = words::luckyLinh,
                        .gender = genders::Girl,
                        .parts = {10, 101, 431, 174, 108},
                        .room = maps::kStreet,
                        .position = {389, 0, -376},
                        .angle = 0,
                        .lines = {words::whoTriesLuck, words::roundAndRound}}};

// The first entry doesn't open the wheel yet: it sends the clothes to choose from, and the wheel
// follows once the client has answered with one. The roulette opens directly.
const MenuEntries entries{{MenuOf::Person, kFortuneTeller, content::kMenuWheel, words::wheel,
                           [](World&, Player& player, int32_t) { player.send(prizesReply()); }},
                          {MenuOf::Person, kFortuneTeller, content::kMenuRoulette, words::roulette,
                           [](World& world, Player& player, int32_t) { openRoulette(world, player); }},
                          {MenuOf::Person, kFortuneTeller, content::kMenuVideo, words::video,
                           [](World& world, Player& player, int32_t) { offerVideo(world, player); }}};

}  // namespace

// Raises the extra turns and not those of the day, so an unused one is still there tomorrow.
void giveSpin(Player& player) { ++luck(player).extra; }

// Taken from the wheel itself, so what players try on can't differ from what can be won. Slot
// order is kept; coins and gems are left out.
std::vector<int> partsOnWheel() {
  std::vector<int> parts;
  for (const LuckyPrize& each : kOnWheel)
    if (each.kind == Clothes) parts.push_back(each.id);
  return parts;
}

// Carries kind and id of each slot but no amount, unlike the message for the roulette.
Reply wheelReply() {
  Reply reply(Cmd::GET_INFO_ROTATE_GIFT);
  reply.b(wheelKinds::Opening).b(int(kOnWheel.size()));
  for (const LuckyPrize& each : kOnWheel) reply.b(each.kind).s(each.id);
  reply.t(words::gemsATurn(kTurn.amount));
  return reply;
}

}  // namespace server
