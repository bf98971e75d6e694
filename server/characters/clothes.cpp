// Clothes: who may wear what.
#include "server/characters/clothes.h"

#include <algorithm>
#include <set>

#include "client/data/tables/PartTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/social/deeds.h"

namespace server {

std::set<int> partsOfCreation(const World& world) {
  constexpr int kEverybody = 99;
  std::set<int> parts;
  // Either is enough: the shop number that stands for everybody, or the DAU layer, whatever shop
  // the part has.
  for (const auto& part : readTable<PartTable::File>(world.content.table(TableId::Parts)).parts)
    if (part.shop == kEverybody || part.zOrder == ItemPart::DAU) parts.insert(part.ID);
  return parts;
}

void tellClothes(World& world, const Player& player) {
  Reply reply(Cmd::CHANGE_CLOTH_MIREL);
  reply.i(player.id).s(int(player.parts.size()));
  for (const int16_t part : player.parts) reply.s(part);
  reply.b(0).s(0);  // no look at what is new
  // The same parts once more, now each with its marks. No count goes before this second run, so it
  // has to walk the very list whose size was sent above.
  for (const int16_t part : player.parts) {
    reply.s(part);
    writeMarks(reply, player, part);
  }
  writeCar(reply, player);
  world.tellAll(player, reply);
}

static const Feature clothes([](World& world) {
  world.on(Cmd::CHANGE_CLOTH_MIREL, [](World& world, Player& player, Request& in) {
    // A copy, to see afterwards what has come of the request: a deed counts when the list differs,
    // whatever answer wear gave. The same parts in another order differ too.
    const std::vector<int16_t> before = player.parts;
    if (const Text why = wear(world, player, readParts(in)); !why.empty()) refuse(player, why);
    if (player.parts != before) ++deeds(player).changes;
    // Goes out after a refusal as well, with what he has on then.
    tellClothes(world, player);
  });
});

}  // namespace server
