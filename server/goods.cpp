/*
 * Keeps what each player owns as rows of kind, id, count and end, and decides what of it can be
 * worn, used up or given away. goodsOf first removes the rows whose time is over and then hands
 * out the record; a round every second does the same for connected players in a room. What has run
 * out is taken off and noted in `ended`, and that round tells the player. Functions that the
 * removal itself runs through, such as wear and whyNotWorn, read `kept` directly, or they would
 * start it again from within.
 */
#include "server/goods.h"

#include <algorithm>
#include <utility>

#include "client/base/genders.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/Wardrobe.h"
#include "server/pets/pets.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/stalls/stalls.h"
#include "server/texts/characters.h"
#include "server/texts/inventory.h"

namespace server {

// The names of the fields are the keys in the stored JSON. A key that isn't there leaves the field
// at its default, so a renamed field would lose its stored value without an error.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Goods::Owned, kind, id, count, until, rocks)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Goods, all, ended)

// Something to try everything out with. What can be won is left to be won.
static Goods firstGoods(const Player& player) {
  constexpr int kStrawHat = 503;
  static constexpr int kBoys[]{424, 443, 463, 184}, kGirls[]{432, 453, 473, 142};
  constexpr int kFirework = 4, kFlowers = 5, kBagOfCoins = 7;
  constexpr int kLittleStarStone = 1, kPolish = 101, kLuckyCoin = 102, kStardust = 103;
  Goods goods;
  for (int part : player.parts) goods.give(Good::Part, part);
  // Both lists must have the same length: arrays of different types would turn into pointers in
  // this choice, and a loop can't run over those.
  for (int part : player.gender == genders::Boy ? kBoys : kGirls) goods.give(Good::Part, part);
  goods.give(Good::Part, kStrawHat);
  for (int voucher : {kTenPercentOff, kQuarterOff}) goods.give(Good::Item, voucher);
  for (auto [item, count] : {std::pair(kFirework, 3), {kFlowers, 2}, {kBagOfCoins, 3}})
    goods.give(Good::Item, item, count);
  for (auto [rock, count] : {std::pair(kLittleStarStone, 30), {kPolish, 5}, {kLuckyCoin, 3}, {kStardust, 20}})
    goods.give(Good::Rock, rock, count);
  return goods;
}
static const Kept<Goods> kept("goods", firstGoods);

static auto find(auto& all, Good kind, int id) {
  return std::ranges::find_if(all, [=](const auto& each) { return each.kind == kind && each.id == id; });
}

// Points into the vector, so it must not be kept across anything that adds or removes rows.
// goodsOf counts among these, and so does all that calls it.
Goods::Owned* Goods::find(Good kind, int id) {
  // The prefix is needed, because the member of the same name hides the function above.
  const auto found = server::find(all, kind, id);
  return found == all.end() ? nullptr : &*found;
}

int64_t Goods::count(Good kind, int id) const {
  const auto found = server::find(all, kind, id);
  return found == all.end() ? 0 : found->count;
}

bool Goods::hasForEver(Good kind, int id) const {
  const auto found = server::find(all, kind, id);
  return found != all.end() && found->until == kForEver;
}

void Goods::give(Good kind, int id, int64_t count) {
  if (count <= 0) return;
  Owned* const owned = find(kind, id);
  if (!owned) return void(all.push_back({kind, id, count}));
  // A rented one isn't counted in: one rented and one given make one for ever, while 2 owned and 3
  // given make 5. This has to look at `until` before the next line overwrites it.
  owned->count = owned->until == kForEver ? owned->count + count : count;
  owned->until = kForEver;
}

void Goods::lend(int part, int64_t now, int64_t seconds) {
  Owned* const owned = find(Good::Part, part);
  if (!owned) return void(all.push_back({Good::Part, part, 1, now + seconds}));
  // With an end at 1500, 600 more seconds at 1000 lead to 2100. If the end was at 800 and is past,
  // they count from now and lead to 1600.
  if (owned->until != kForEver) owned->until = std::max(owned->until, now) + seconds;
}

void Goods::take(Good kind, int id, int64_t count) {
  const auto found = server::find(all, kind, id);
  // A row that comes down to 0 goes altogether, along with the rocks noted in it.
  if (found != all.end() && (found->count -= count) <= 0) all.erase(found);
}

void writeMarks(Reply& reply, const Player& player, int part) {
  constexpr int kRock = 0;
  const auto& all = kept(player).all;
  const auto owned = find(all, Good::Part, part);
  // A part that the player doesn't own is written like one without rocks, as a count of 0.
  const std::vector<int> rocks = owned == all.end() ? std::vector<int>() : owned->rocks;
  reply.b(int(rocks.size()));
  for (const int rock : rocks) reply.b(kRock).s(rock);
}

// --- What has expired

static bool isCar(const World& world, int id) {
  const Wardrobe::Part* const part = world.wardrobe->find(id);
  return part && part->zOrder == ItemPart::XE_HOI;
}

// Whoever sits at the wheel may go on until he gets out.
static bool isDriven(const World& world, const Player& player, int part) {
  return isCar(world, part) && player.riding.owner == player.id && std::ranges::count(player.parts, part) > 0;
}

static void undress(World& world, Player& player, int part) {
  // A baby that wears the part loses all its clothes, not just this one.
  for (OwnPet& baby : pets(player).babies)
    if (std::ranges::count(baby.parts, part) > 0) baby.parts.clear();
  // If the player himself didn't wear it, his clothes needn't be put together again.
  if (std::erase(player.parts, part) == 0) return;
  std::vector<int16_t> rest = player.parts;
  const auto& own = kept(player).all;
  const auto other = std::ranges::find_if(own, [&](const auto& each) {
    return each.kind == Good::Part && isCar(world, each.id) &&
           whyNotWorn(world, player, each.id, words::wearOwnedOnly).empty();
  });
  // For a car that is gone, another one that he may use is put on, if there is any.
  if (isCar(world, part) && other != own.end()) rest.push_back(int16_t(other->id));
  wear(world, player, rest);
}

static void tellOfEnds(World& world, Player& player) {
  if (kept(std::as_const(player)).ended.empty()) return;
  // The list is emptied as it is read, so that each end is told once.
  const std::vector<int> ended = std::exchange(kept(player).ended, {});
  Text names;
  for (const int part : ended)
    if (const Wardrobe::Part* const known = world.wardrobe->find(part)) {
      const Text name = world.named(known->name);
      names = names.empty() ? name : words::oneAndMore(names, name);
    }
  tellClothes(world, player);
  player.send(inventoryOf(world, player));
  say(player, words::timeIsOver(names));
}

static void takeWhatHasExpired(World& world, Player& player) {
  const int64_t now = world.time.open();
  const auto hasExpired = [&](const auto& each) {
    // The end itself no longer belongs to the time: what lasts until 1500 is gone at 1500.
    return each.until != Goods::kForEver && each.until <= now && !isDriven(world, player, each.id);
  };
  if (std::ranges::none_of(kept(std::as_const(player)).all, hasExpired)) return;
  Goods& goods = kept(player);
  std::vector<int> ended, rocks;  // those in it are the player's own
  // The rows have to go before anything is undressed, since wear would otherwise find the part
  // still owned and keep it on. The rocks are only collected here, because giving them back adds
  // rows to the vector that is being gone through.
  std::erase_if(goods.all, [&](const auto& each) {
    if (!hasExpired(each)) return false;
    ended.push_back(each.id);
    rocks.insert(rocks.end(), each.rocks.begin(), each.rocks.end());
    return true;
  });
  for (const int rock : rocks) goods.give(Good::Rock, rock);
  for (const int part : ended) undress(world, player, part);
  // Appended, as earlier ends may not have been told yet.
  goods.ended.insert(goods.ended.end(), ended.begin(), ended.end());
}

Goods& goodsOf(World& world, Player& player) {
  takeWhatHasExpired(world, player);
  return kept(player);
}

static void lookAtTheClock(World& world) {
  constexpr int kSecond = 1000;
  for (Player* const each : world.connected())
    if (each->place.room >= 0) {
      takeWhatHasExpired(world, *each);
      tellOfEnds(world, *each);
    }
  // Orders the next round only when this one is done; the call at the start sets off the chain.
  world.network.after(kSecond, [&world] { lookAtTheClock(world); });
}
static const Feature goods([](World& world) { lookAtTheClock(world); });

// --- What becomes of things

bool ownsForEver(World& world, Player& player, int part) {
  return goodsOf(world, player).hasForEver(Good::Part, part);
}

void give(World& world, Player& player, int part, int days) {
  // 64 bits wide, so that the product with the days is too: 30000 days are 2592000000 seconds,
  // more than an int holds.
  constexpr int64_t kDay = 24 * 60 * 60;
  Goods& goods = goodsOf(world, player);
  if (days == kForEverDays)
    goods.give(Good::Part, part);
  else
    goods.lend(part, world.time.open(), days * kDay);
}

int64_t usable(World& world, Player& player, Good kind, int id) {
  const Goods& goods = goodsOf(world, player);
  // Of 5 owned with 2 on the stall, 3 are usable. Rented things count as 0 below, however many
  // there are.
  const int64_t there = goods.count(kind, id) - countOnStall(player, kind, id);
  return goods.hasForEver(kind, id) ? std::max<int64_t>(there, 0) : 0;
}

Text whyNotUsable(World& world, Player& player, Good kind, int id, int64_t count, const Text& missing) {
  if (count <= usable(world, player, kind, id)) return {};
  // usable has just removed what has expired, so the record can be read directly. The order of the
  // answers matters: with 5 owned and 2 on the stall, asking for 6 says that they are missing,
  // asking for 4 that they lie on the stall.
  const Goods& goods = kept(std::as_const(player));
  if (count > goods.count(kind, id)) return missing;
  const Text name = nameOf(world, kind, id);
  return goods.hasForEver(kind, id) ? words::liesOnYourStall(name) : words::isOnlyRented(name);
}

static bool isWorn(const Player& player, int part) {
  const auto wears = [part](const auto& who) { return std::ranges::count(who.parts, part) > 0; };
  return wears(player) || std::ranges::any_of(pets(player).babies, wears);
}

int64_t spare(World& world, Player& player, Good kind, int id) {
  const int64_t all = usable(world, player, kind, id);
  if (kind != Good::Part || all == 0) return all;
  const Wardrobe::Part* const part = world.wardrobe->find(id);
  if (part && part->zOrder == ItemPart::DAU) return 0;
  const bool isNeeded = isWorn(player, id) && !world.wardrobe->isEverybodys(id);
  // At most one is held back, even if it is both worn and inlaid: of 3, 2 can go. The pointer
  // can't be null, as `all` above 0 means that the row is there.
  return all - (isNeeded || !kept(player).find(kind, id)->rocks.empty());
}

Text whyNotSpare(World& world, Player& player, Good kind, int id, int64_t count, const Text& missing) {
  const Text why = whyNotUsable(world, player, kind, id, count, missing);
  return why.empty() && count > spare(world, player, kind, id) ? missing : why;
}

Text whyNotWorn(const World& world, const Player& player, int part, const Text& missing) {
  const int64_t count = kept(player).count(Good::Part, part);
  // What is owned and worn passes before the stall is looked at, so it stays on even if all of
  // them lie there.
  if (world.wardrobe->isEverybodys(part) || (count > 0 && isWorn(player, part))) return {};
  if (count == 0) return missing;
  const bool isThere = count > countOnStall(player, Good::Part, part);
  return isThere ? Text() : words::liesOnYourStall(nameOf(world, Good::Part, part));
}

Text wear(World& world, Player& player, const std::vector<int16_t>& wanted) {
  std::vector<int> own;
  for (const auto& each : kept(std::as_const(player)).all)
    if (each.kind == Good::Part && whyNotWorn(world, player, each.id, words::wearOwnedOnly).empty())
      own.push_back(each.id);
  Text why;
  std::vector<int16_t> worn;
  for (const int16_t part : wanted) {
    Text whyNot = whyNotWorn(world, player, part, words::wearOwnedOnly);
    if (whyNot.empty()) world.wardrobe->putOn(worn, part);
    // Only the first reason is kept; the parts after it are still tried.
    if (why.empty()) why = std::move(whyNot);
  }
  world.wardrobe->fillIn(worn, player.gender, own);
  // Replaced only at the end, because whyNotWorn asks above what the player wears now.
  player.parts = std::move(worn);
  world.changed(player);
  return why;
}

Text nameOf(const World& world, Good kind, int id, int64_t count) {
  const auto called = [&](const auto& rows, auto number) {
    const auto found = std::ranges::find(rows, id, number);
    return found == rows.end() ? Text() : world.named(found->name);
  };
  const auto nameOfOne = [&] {
    if (kind == Good::Item)
      return called(readTable<ItemTable::File>(world.content.table(TableId::Items)).items,
                    &ItemInventory::IDInfo);
    if (kind == Good::Rock)
      return called(readTable<UpgradeTable::File>(world.content.table(TableId::Upgrades)).materials,
                    &materialUpdateInfo::ID);
    const Wardrobe::Part* const part = world.wardrobe->find(id);
    return part ? world.named(part->name) : Text();
  };
  return count > 1 ? words::several(nameOfOne(), count) : nameOfOne();
}

Text timeLeft(const World& world, const Goods::Owned& owned) {
  if (owned.until == Goods::kForEver) return {};
  constexpr int64_t kHour = 60 * 60, kDay = 24 * kHour;
  const int64_t left = owned.until - world.time.open();
  // Rounds up, so that the last second still counts as an hour. 90000 seconds are 2 days, and
  // exactly one day is told as 24 hours.
  const auto count = [left](int64_t unit) { return (left + unit - 1) / unit; };
  return left > kDay ? words::days(count(kDay)) : words::hours(count(kHour));
}

}  // namespace server
