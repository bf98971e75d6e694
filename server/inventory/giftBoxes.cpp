/*
 * Keeps each player's gift boxes, lets them open after some time and hands out what is in them. A
 * box goes from closed to opening to ready, and is erased when it is unpacked. The state is
 * brought up to date whenever boxesOf is called, so the end time that is kept decides, and the
 * timers serve only to tell a connected player. Code that depends on the state should therefore go
 * through boxesOf and not read the kept list directly. Opening a closed box starts its time, and
 * opening it again unpacks it, for gems if the time isn't over.
 */
#include "server/inventory/giftBoxes.h"

#include <algorithm>
#include <utility>

#include "client/data/tables/GiftTable.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/inventory/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/texts/inventory.h"
#include "server/texts/money.h"
#include "server/trade.h"

namespace server {

static constexpr int kClosed = ItemInventory::NOT_OPEN, kOpening = ItemInventory::OPENING,
                     kReady = ItemInventory::OPENED;
static constexpr int64_t kMinute = 60;
static constexpr Price kAtOnce{Money::Gems, 5};
// These numbers are kept with the boxes and looked up as ids in the table of gifts, so their order
// must not change.
enum : int { kSmallBox = 1, kBirthdayPresent, kRedEnvelope, kTreasureChest, kGiantEgg, kPaperBag };

struct Box {
  int id = 0, kind = 0, state = kClosed;
  int64_t until = 0;       // seconds: it is ready; 0: it isn't opening, or the player knows
  bool isWatched = false;  // not kept: the time until then runs
};
// The last id only grows, so a new box never gets the number of one that was unpacked, for which a
// timer may still be waiting.
struct Boxes {
  std::vector<Box> all;
  int lastId = 0;
};
// The mark for a running timer is left out on purpose: timers end with the server, and a kept mark
// would stop tellLater from starting a new one.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Box, id, kind, state, until)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Boxes, all, lastId)

// The time of the second one begins when the player first looks.
static Boxes firstBoxes(const Player&) {
  // The second box is opening with no end time, which boxesOf takes as a sign to start it now. The
  // last id has to match the highest one here.
  return {{{1, kPaperBag, kClosed}, {2, kBirthdayPresent, kOpening}, {3, kSmallBox, kReady}}, 3};
}
static const Kept<Boxes> kept("boxes", firstBoxes);

static DataGiftInfo infoOf(const World& world, int kind) {
  const auto table = readTable<GiftTable::File>(world.content.table(TableId::Gifts));
  const auto gift = std::ranges::find(table.gifts, kind, &DataGiftInfo::ID);
  // An unknown kind gives an empty record instead of failing, and minutesOf then makes at least
  // one minute of it.
  return gift == table.gifts.end() ? DataGiftInfo() : *gift;
}
static int minutesOf(const World& world, int kind) { return std::max<int>(infoOf(world, kind).timeOpen, 1); }

static int minutesLeft(const World& world, const Box& box) {
  const int64_t left = box.until - world.time.now();
  // Rounded up, so that 0 means the time is really over: 61 seconds left give (61 + 59) / 60 = 2
  // minutes, 1 second gives 1. A time long past would come out negative and is raised to 0.
  return int(std::max<int64_t>(0, (left + kMinute - 1) / kMinute));
}

static void beginOpening(const World& world, Box& box) {
  box.state = kOpening;
  box.until = world.time.now() + minutesOf(world, box.kind) * kMinute;
}

// Also after the server was away. None waits for longer than it takes.
static Boxes& boxesOf(const World& world, Player& player) {
  Boxes& boxes = kept(player);
  for (Box& each : boxes.all) {
    if (each.state != kOpening) continue;
    // More time left than the kind takes can come from a clock that was set back or a table that
    // was changed. The box then starts anew with its full time.
    if (each.until == 0 || minutesLeft(world, each) > minutesOf(world, each.kind)) beginOpening(world, each);
    // The end time stays as it is: a ready box with one is a box whose player hasn't been told
    // yet.
    if (minutesLeft(world, each) == 0) each.state = kReady;
  }
  return boxes;
}

void giveBox(Player& player, int kind) {
  // A new box is closed and has no end time, so there is nothing to bring up to date here.
  Boxes& boxes = kept(player);
  boxes.all.push_back({++boxes.lastId, kind});
}

void writeBoxes(const World& world, Reply& reply, Player& player) {
  const Boxes& boxes = boxesOf(world, player);
  reply.s(int(boxes.all.size()));
  for (const Box& each : boxes.all) {
    // What follows the state depends on it: a closed box has a text and its full time, an opening
    // one the minutes left and the price, a ready one nothing more.
    reply.s(each.id).s(each.kind).b(each.state);
    if (each.state == kClosed) reply.u().i(minutesOf(world, each.kind));
    if (each.state == kOpening) reply.i(minutesLeft(world, each)).s(kAtOnce.amount);
  }
}

// --- Opening

// Once, however often the player has come back meanwhile.
static void tellReady(World& world, Player& player, int id) {
  Boxes& boxes = boxesOf(world, player);
  const auto box = std::ranges::find(boxes.all, id, &Box::id);
  // The end time is cleared last, after the other tests have passed, so a box that isn't ready
  // keeps it. A second call finds 0 and says nothing.
  if (box == boxes.all.end() || box->state != kReady || std::exchange(box->until, 0) == 0) return;
  player.send(Reply(Cmd::OPEN_GIFT).b(boxKinds::Open).s(id).b(boxStates::Ready));
  tellAside(player, words::canBeOpened(world.named(infoOf(world, box->kind).name)));
}

// It opens also while the computer sleeps, so each minute looks again.
static void tellLater(World& world, const Player& player, Box& box) {
  // With 150 seconds left it looks again after 60, 60 and 30 seconds.
  const int64_t wait = std::clamp<int64_t>(box.until - world.time.now(), 0, kMinute);
  // A box with time left has one timer at most. One whose time is over passes even if it is
  // watched, so that a player who comes back hears of it at once; tellReady prevents a second
  // message.
  if (wait > 0 && std::exchange(box.isWatched, true)) return;  // each login looks, too
  // Ids are captured, not references: by then the box may be unpacked, or the list may have moved
  // in memory.
  world.network.after(wait * 1000, [&world, id = player.id, box = box.id] {
    Player* const owner = world.find(id);
    if (!owner) return;
    auto& all = kept(*owner).all;
    const auto watched = std::ranges::find(all, box, &Box::id);
    if (watched == all.end()) return;
    // Cleared before anything else, or the next tellLater would take this finished timer for a
    // running one. If the player is away the chain ends here, and his next login starts it again.
    watched->isWatched = false;
    if (!owner->peer) return;
    minutesLeft(world, *watched) > 0 ? tellLater(world, *owner, *watched) : tellReady(world, *owner, box);
  });
}

static constexpr Price kInPaperBag{Money::Coins, 300};
static constexpr int kBunnyEars = 504;

// What one has already is no present.
static bool holdsCoins(World& world, Player& player, const Box& box) {
  // Somebody who owns the ears for ever gets coins instead. Both open and unpack ask this, so the
  // room in the purse is checked for the same boxes that pay coins.
  const bool hasEars = box.kind == kBirthdayPresent && ownsForEver(world, player, kBunnyEars);
  return box.kind == kPaperBag || box.kind == kRedEnvelope || hasEars;
}

static void unpack(World& world, Player& player, const Box& box) {
  constexpr int kCoins = 1, kPart = 4, kItem = 5, kMaterial = 6, kBox = 7;
  constexpr int kLuckyClover = 3, kStarStone = 2;
  Reply reply(Cmd::OPEN_GIFT);
  reply.b(boxKinds::Open).s(box.id).b(boxStates::Unpacked);
  // Gives the thing and writes it into the reply in one step. Clothes are written without a count.
  const auto add = [&](Good good, int kind, int id, int count) {
    goodsOf(world, player).give(good, id, count);
    reply.t(words::aPresentForYou).b(1).b(kind).s(id);
    if (kind != kPart) reply.s(count);
    reply.u();
  };
  // Coins are tested first, because a birthday present may hold them in place of the ears.
  if (holdsCoins(world, player, box)) {
    reply.t(words::coinsInIt(kInPaperBag.amount));
    reply.b(1).b(kCoins).i(kInPaperBag.amount);
    earn(world, player, kInPaperBag);
  } else if (box.kind == kSmallBox) {
    add(Good::Item, kItem, kLuckyClover, 2);
  } else if (box.kind == kBirthdayPresent) {
    add(Good::Part, kPart, kBunnyEars, 1);
  } else if (box.kind == kTreasureChest) {
    add(Good::Rock, kMaterial, kStarStone, 3);
  } else {
    // The giant egg ends here, as does any kind without a case of its own: there is another box
    // inside, closed, with its own time to wait.
    giveBox(player, kSmallBox);
    reply.t(words::somethingInside).b(1).b(kBox).s(kSmallBox).u();
  }
  player.send(reply);
}

static void open(World& world, Player& player, Request& in) {
  const int id = in.s("box");
  Boxes& boxes = boxesOf(world, player);
  const auto box = std::ranges::find(boxes.all, id, &Box::id);
  if (box == boxes.all.end()) return;
  if (box->state == kClosed) {
    beginOpening(world, *box);
    tellLater(world, player, *box);
    return player.send(Reply(Cmd::OPEN_GIFT)
                           .b(boxKinds::Open)
                           .s(id)
                           .b(boxStates::Begun)
                           .i(minutesLeft(world, *box))
                           .i(kAtOnce.amount));
  }
  // Since boxesOf has just turned finished boxes into ready ones, nobody pays gems for a box whose
  // time is over.
  trade(world, player, {box->state == kOpening ? kAtOnce : Price()}, [&]() -> Text {
    // A full purse is reported before anything changes, so the box stays.
    if (holdsCoins(world, player, *box) && !hasRoomFor(player, kInPaperBag.amount)) return words::purseIsFull;
    // Copied because erasing ends the box in the list. It is erased before unpacking, since unpack
    // may add a box to the same list and make the iterator invalid.
    const Box opened = *box;
    boxes.all.erase(box);
    unpack(world, player, opened);
    return given;
  });
}

static const Feature giftBoxes([](World& world) {
  world.on(Cmd::OPEN_GIFT, {boxKinds::Open}, open);
  world.push("boxReady", "BOX (the number among the player's)",
             [&world](Player& player, engine::Arguments& in) {
               auto& all = boxesOf(world, player).all;
               const auto box = std::ranges::find(all, int(in.number()), &Box::id);
               if (box == all.end()) throw std::invalid_argument("there is no such box");
               box->state = kReady;
               return std::move(Reply(Cmd::OPEN_GIFT).b(boxKinds::Open).s(box->id).b(boxStates::Ready));
             });
  world.whenBeginning.push_back([&world](Player& player) {
    // A box with an end time is either still opening or became ready while the player was away;
    // both need a look.
    for (Box& each : boxesOf(world, player).all)
      if (each.until != 0) tellLater(world, player, each);
  });
});

}  // namespace server
