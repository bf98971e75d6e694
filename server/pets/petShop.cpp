// The shops of pets, and of what they and babies need.
#include <algorithm>

#include "client/data/tables/PetTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/kinds.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/pets/pets.h"
#include "server/popups.h"
#include "server/texts/pets.h"
#include "server/texts/shop.h"
#include "server/trade.h"

namespace server {

// Answers the player itself when something is not sold, so callers just return. A kind missing
// from the table and one without a kind of money are treated alike; the first test keeps the end
// iterator from being read.
static bool isSold(const Player& player, const auto& rows, const auto& found) {
  const bool isThere = found != rows.end() && found->typeMoney > 0;
  if (!isThere) player.send(Reply(Cmd::SERVER_POPUP).t(words::notForSale));
  return isThere;
}

// It comes along at once, in the place of the one that was out.
static void buyPet(World& world, Player& player, Request& in, const PetTable::File& table) {
  const int kind = in.s("kind");
  // Read and dropped: one pet is sold at a time.
  in.s("count");
  const auto info = std::ranges::find(table.pets, kind, &PetInfo::IDInfo);
  if (!isSold(player, table.pets, info)) return;
  // Room is checked inside the trade, before the pet is given. The lambda holds references to
  // locals, so trade has to run it before it returns.
  trade(world, player, {info->cost()}, [&]() -> Text {
    if (!hasRoomForPet(player)) return words::enoughPets;
    comeOut(world, player, givePet(player, kind, info->name).id);
    player.send(Reply(Cmd::SERVER_POPUP).t(words::comesAlong(world.named(info->name))));
    return given;
  });
}

static void buyThing(World& world, Player& player, Request& in, const PetTable::File& table) {
  // A count of 0 or less buys one.
  const int kind = in.s("kind"), count = std::max(in.s("count"), 1);
  const auto info = std::ranges::find(table.items, kind, &PetItemInfo::IDinfo);
  if (!isSold(player, table.items, info)) return;
  auto& own = pets(player).food;
  auto thing = std::ranges::find(own, kind, &Pets::Food::kind);
  constexpr int kMost = 32'767;
  // With 32,000 there, 800 more are refused, since 32,800 is above the limit.
  if (thing != own.end() && thing->count + count > kMost)
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::cannotCarryMore));
  trade(world, player, {.price = info->cost(), .times = count}, [&] {
    if (thing == own.end()) {
      // One above the highest id, so rows 1, 2, 3, 7 and 8 are followed by 9. An empty list is set
      // apart because max needs at least one element. insert may move the rows, so thing takes the
      // position that it returns.
      const int id = own.empty() ? 1 : std::ranges::max(own, {}, &Pets::Food::id).id + 1;
      thing = own.insert(own.end(), {id, kind, 0});
    }
    thing->count += count;
    player.send(Reply(Cmd::PET).b(petKinds::Food).s(thing->id).s(kind).s(thing->count).u());
    say(player, words::itIsYours(world.named(info->name)));
    return given;
  });
}

static const Feature petShop([](World& world) {
  // Read once and shared by the two handlers.
  const auto table =
      std::make_shared<const PetTable::File>(readTable<PetTable::File>(world.content.table(TableId::Pets)));
  world.on(Cmd::PET, {petKinds::Buy, petGoods::Pet},
           [table](World& world, Player& player, Request& in) { buyPet(world, player, in, *table); });
  world.on(Cmd::PET, {petKinds::Buy, petGoods::Thing},
           [table](World& world, Player& player, Request& in) { buyThing(world, player, in, *table); });
});

}  // namespace server
