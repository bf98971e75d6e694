// What players own, as the inventory shows it, and what using it does.
#include "server/texts/inventory.h"

#include <algorithm>

#include "client/data/tables/ItemTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/chat/chat.h"
#include "server/goods.h"
#include "server/inventory/giftBoxes.h"
#include "server/luck/wheel.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/shop/party.h"
#include "server/texts/money.h"
#include "server/texts/shop.h"
#include "server/trade.h"

namespace server {

// Among what a player owns, things have other numbers than in the catalogue.
static constexpr int kOwnItems = 1000, kOwnRocks = 2000;

// Called once for what is worn and once for the rest, so that each owned piece is in one of the
// two lists. The number goes first, which is why the pieces are gathered before anything is
// written.
static void writeClothes(World& world, Reply& reply, Player& player, bool worn) {
  const auto isWorn = [&](int id) { return std::ranges::count(player.parts, id) > 0; };
  std::vector<Goods::Owned> parts;
  for (const auto& each : goodsOf(world, player).all)
    if (each.kind == Good::Part && isWorn(each.id) == worn) parts.push_back(each);
  // Some of what is worn is everybody's.
  if (worn)
    for (const int16_t id : player.parts)
      if (std::ranges::count(parts, id, &Goods::Owned::id) == 0) parts.push_back({Good::Part, id, 1});
  reply.s(int(parts.size()));
  for (const auto& each : parts) {
    reply.s(each.id).t(timeLeft(world, each));
    writeMarks(reply, player, each.id);
  }
}

// The first id keeps items and rocks apart in the client: item 3 is sent as 1003 and rock 3 as
// 2003, each followed by its number in the catalogue.
static void writeThings(World& world, Reply& reply, Player& player, Good kind, int firstId) {
  std::vector<Goods::Owned> things;
  for (const auto& each : goodsOf(world, player).all)
    if (each.kind == kind) things.push_back(each);
  // Only the number shown is cut: 40,000 pieces appear as 32,767, and the player still owns them.
  constexpr int64_t kMost = 32'767;  // that clients count
  reply.s(int(things.size()));
  for (const auto& each : things)
    reply.s(firstId + each.id).s(each.id).s(int(std::min(each.count, kMost))).t(timeLeft(world, each));
}

Reply inventoryOf(World& world, Player& player) {
  Reply reply(Cmd::OPEN_CONTAINER);
  // The order of these five parts is the format of the message: worn clothes, other clothes,
  // items, rocks, boxes.
  writeClothes(world, reply, player, true);
  writeClothes(world, reply, player, false);
  writeThings(world, reply, player, Good::Item, kOwnItems);
  writeThings(world, reply, player, Good::Rock, kOwnRocks);
  writeBoxes(world, reply, player);
  return reply;
}

// --- Using things

// What a cook makes.
static bool isCooked(int item) { return (item >= 301 && item <= 308) || (item >= 351 && item <= 357); }

static Text eat(World& world, Player& player, int item) {
  // Whoever sits or rides isn't shown eating to the others, but the meal is used up and answered
  // all the same.
  if (player.sitting.chair == -1 && player.riding.owner == -1)
    world.tellAll(player, Reply(Cmd::MIREL_FEEL).i(player.id).b(0).s(player.angle).s(kEat));
  return words::enjoyIt(nameOf(world, Good::Item, item));
}

// What becomes of so many that are used at once, in words for all of them.
static constexpr int kMegaphone = 1, kClover = 3, kFirework = 4, kBagOfCoins = 7;
static constexpr int kInBag = 250;  // coins

// Runs inside the trade, after use has made its checks, so nothing is refused here any more.
static Text useAll(World& world, Player& player, int item, int count) {
  switch (item) {
    case kMegaphone:
      raiseVoice(player);
      // The trade takes the whole count, and a single megaphone is spent: of 5 used at once, 4
      // come back.
      goodsOf(world, player).give(Good::Item, item, count - 1);  // one is enough for the next line
      return words::wholeTownHears;
    case kClover:
      for (int k = 0; k < count; ++k) giveSpin(player);
      return words::oneMoreTurn;
    case kFirework:
      for (int k = 0; k < count; ++k) lightFirework(world, player);
      tellAside(player, words::lookUp);  // nothing hides the sky
      return {};
    case kBagOfCoins:
      // Three bags make 750 coins. The room for them was checked in use before this.
      earn(world, player, {Money::Coins, kInBag * count});
      return words::coinsInIt(kInBag * count);
    default:
      // Only cooked things get here, because use has turned away whatever isUseful doesn't know.
      // Several at once make one meal and one answer.
      return eat(world, player, item);
  }
}

// Has to name every item with a case in useAll; one missing here would be refused before it gets
// there.
static bool isUseful(int item) {
  return item == kMegaphone || item == kClover || item == kFirework || item == kBagOfCoins || isCooked(item);
}

// Each one is answered, the last one in words: the client counts.
static void use(World& world, Player& player, Request& in) {
  // The kind isn't needed, but it has to be read to get to the fields behind it.
  in.b("kind");
  // Turns the player's number back into that of the catalogue: 1003 becomes item 3. A rock sent as
  // 2003 becomes 1003, which isUseful doesn't know.
  const int own = in.s("thing"), count = in.s("count"), item = own - kOwnItems;
  // The items are the price. Each check returns its reason before useAll has any effect, and the
  // text at the end marks success.
  trade(world, player, {.things = {{Good::Item, item, count}}}, [&]() -> Text {
    if (!isUseful(item)) return words::cannotBeUsedHere;
    if (const Text why = item == kMegaphone ? whyNotLoud(world, player) : Text(); !why.empty()) return why;
    // Widened before multiplying, so that a large count can't overflow and look as if it fitted.
    if (item == kBagOfCoins && !hasRoomFor(player, int64_t(kInBag) * count)) return words::purseIsFull;
    if (item == kFirework && !isRoomForFireworks(world, player, count)) return words::skyIsFull;
    const Text said = useAll(world, player, item, count);
    // Three pieces used give three answers, two with an empty text and then the one with words.
    for (int left = count - 1; left >= 0; --left)
      player.send(Reply(Cmd::USE_ITEM_INVENTORY).s(own).t(left == 0 ? said : Text()));
    return given;
  });
}

static Reply give(World& world, Player& player, engine::Arguments& in) {
  static const std::map<std::string, Good> kinds{
      {"part", Good::Part}, {"item", Good::Item}, {"rock", Good::Rock}};
  const std::string what = in.word();
  const int id = int(in.number()), count = in.empty() ? 1 : int(in.number());
  // A box has no count: one is added, whatever number follows. For the others an unknown word
  // makes the lookup throw before anything is given.
  if (what == "box")
    giveBox(player, id);
  else
    goodsOf(world, player).give(kinds.at(what), id, count);
  return inventoryOf(world, player);
}

static const Feature inventory([](World& world) {
  world.on(Cmd::OPEN_CONTAINER, [](World& world, Player& player, Request& in) {
    in.b("kind");
    player.send(inventoryOf(world, player));
  });
  world.push("give", "part|item|rock|box ID [COUNT]",
             [&world](Player& player, engine::Arguments& in) { return give(world, player, in); });
  world.push("lend", "PART SECONDS", [&world](Player& player, engine::Arguments& in) {
    const int part = int(in.number());
    goodsOf(world, player).lend(part, world.time.open(), int64_t(in.number()));
    return inventoryOf(world, player);
  });
  world.on(Cmd::USE_ITEM_INVENTORY, use);
});

}  // namespace server
