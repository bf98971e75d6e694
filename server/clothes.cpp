// Clothes: who may wear what.
#include <algorithm>
#include <set>

#include "client/data/PartTable.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/records.h"

namespace server {

// Runs once, when the feature is registered: the handler keeps the set by value, so a later change
// of the parts table doesn't reach it.
static std::set<int> partsOfEverybody(const World& world) {
  constexpr int kEverybody = 99;
  std::set<int> parts;
  for (const auto& part : readTable<PartTable::File>(world.content.table(TableId::Parts)).parts)
    if (part.shop == kEverybody) parts.insert(part.ID);
  return parts;
}

// Foreign parts are dropped and the rest is still put on. Asked for 5, 6 and 7 while 6 is neither
// everybody's nor among his goods, he reads the popup and wears 5 and 7.
static void wear(World& world, Player& player, Request& in, const std::set<int>& everybodys) {
  std::vector<int16_t> parts = readParts(in);
  const Goods& goods = goodsOf(world, player);
  const auto isForeign = [&](int part) {
    return !everybodys.contains(part) && !goods.count(Good::Part, part);
  };
  if (std::erase_if(parts, isForeign) > 0)
    player.send(Reply(Cmd::SERVER_POPUP).u("You can only wear what you own."));
  player.parts = parts;
  world.changed();
  Reply reply(Cmd::CHANGE_CLOTH_MIREL);
  reply.i(player.id).s(int(parts.size()));
  for (int16_t part : parts) reply.s(part);
  reply.b(0).s(0);  // no look at what is new
  // The parts go out twice: first as a bare list after their count, then each followed by a zero.
  for (int16_t part : parts) reply.s(part).b(0);
  writeCar(reply, player);
  world.tellAll(player, reply);
}

static void give(World& world, Player& player, Request& in) {
  const Player* receiver = world.find(in.i("to"));
  std::vector<std::pair<int, int>> parts(in.count("parts"));
  // The comma fixes the order of reading: the part comes before its days, as they stand in the
  // request.
  for (auto& [part, days] : parts) part = in.s("part"), days = in.b("days");
  if (!receiver) return;
  Reply reply(Cmd::GIFT_CLOTH);
  reply.i(player.id).u(player.name).i(receiver->id).u(receiver->name).i(0).i(0).b(int(parts.size()));
  for (auto& [part, days] : parts) reply.s(part).s(days);
  player.send(reply);
  receiver->send(reply);
}

static const Feature clothes([](World& world) {
  world.on(Cmd::GIFT_CLOTH, give);
  world.on(Cmd::CHANGE_CLOTH_MIREL,
           [everybodys = partsOfEverybody(world)](World& world, Player& player, Request& in) {
             wear(world, player, in, everybodys);
           });
});

}  // namespace server
