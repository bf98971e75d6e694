// Clothes: who may wear what.
#include "server/characters/clothes.h"

#include <algorithm>

#include "client/data/tables/PartTable.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/records.h"
#include "server/social/deeds.h"
#include "server/texts/characters.h"

namespace server {

std::set<int> partsOfEverybody(const World& world, bool withHeads) {
  constexpr int kEverybody = 99;
  std::set<int> parts;
  for (const auto& part : readTable<PartTable::File>(world.content.table(TableId::Parts)).parts)
    if (part.shop == kEverybody || (withHeads && part.zOrder == ItemPart::DAU)) parts.insert(part.ID);
  return parts;
}

void tellClothes(World& world, const Player& player) {
  Reply reply(Cmd::CHANGE_CLOTH_MIREL);
  reply.i(player.id).s(int(player.parts.size()));
  for (const int16_t part : player.parts) reply.s(part);
  reply.b(0).s(0);  // no look at what is new
  for (const int16_t part : player.parts) {
    reply.s(part);
    writeMarks(reply, player, part);
  }
  writeCar(reply, player);
  world.tellAll(player, reply);
}

static void wear(World& world, Player& player, Request& in, const std::set<int>& everybodys) {
  std::vector<int16_t> parts = readParts(in);
  const Goods& goods = goodsOf(world, player);
  const auto isForeign = [&](int part) {
    return !everybodys.contains(part) && !goods.count(Good::Part, part);
  };
  if (std::erase_if(parts, isForeign) > 0) player.send(Reply(Cmd::SERVER_POPUP).t(words::wearOwnedOnly));
  if (std::exchange(player.parts, parts) != parts) ++deeds(player).changes;
  world.changed();
  tellClothes(world, player);
}

static const Feature clothes([](World& world) {
  world.on(Cmd::CHANGE_CLOTH_MIREL,
           [everybodys = partsOfEverybody(world)](World& world, Player& player, Request& in) {
             wear(world, player, in, everybodys);
           });
});

}  // namespace server
