// What of pets only the server starts.
#include <algorithm>
#include <stdexcept>

#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/kinds.h"
#include "content/Built.h"
#include "engine/driver/Driver.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/pets/pets.h"

namespace server {

using engine::Arguments;

// Tells the others, and hands the same reply back for the push to return.
static Reply toAll(World& world, const Player& player, Reply reply) {
  world.tellOthers(player, reply);
  return reply;
}

static const Feature feature([](World& world) {
  const auto table = readTable<PetTable::File>(world.content.table(TableId::Pets));
  world.push("pet", "KIND (comes out in the place of the one that is)",
             [&world, table](Player& player, Arguments& in) {
               // Throws for an unknown kind before anything is changed.
               const PetInfo& kind = kindOf(table, int(in.number()));
               const auto& all = pets(player).all;
               // A kind that the player has already is taken out again, not given twice.
               const auto known = std::ranges::find(all, kind.IDInfo, &OwnPet::kind);
               const int id = known != all.end() ? known->id : givePet(player, kind.IDInfo, kind.name).id;
               takeOut(player, id);
               // Places and partners are cleared before petsReply writes the list, so it goes out
               // with the fresh state.
               callBack(player);
               return toAll(world, player, petsReply(player));
             });
  world.push("dress", "PART ... (the baby that is out)", [&world](Player& player, Arguments& in) {
    OwnPet* const baby = pets(player).find(pets(player).mainBaby);
    if (!baby) throw std::invalid_argument("there is no baby");
    // The new parts replace the former ones; without arguments the baby is left with none, and a
    // count of 0 is sent.
    baby->parts.clear();
    while (!in.empty()) baby->parts.push_back(int16_t(in.number()));
    Reply reply(Cmd::PET);
    // The count goes first, since the parts follow without an end mark.
    reply.b(petKinds::BabyDressed).i(player.id).s(baby->id).b(int(baby->parts.size()));
    for (int16_t part : baby->parts) reply.s(part);
    return toAll(world, player, std::move(reply));
  });
  world.push("petfollows", "PLAYER [DISTANCE SECONDS] (0 both: until it is told otherwise)",
             [&world](Player& player, Arguments& in) {
               constexpr int kFollows = 1;
               const int32_t whom = int32_t(in.number());
               // The distance is taken from the arguments before the time, as the declarations are
               // carried out from left to right. With one number the time stays 0.
               const int distance = in.empty() ? 0 : int(in.number()),
                         time = in.empty() ? 0 : int(in.number());
               return toAll(world, player,
                            std::move(Reply(Cmd::PET)
                                          .b(petKinds::Follow)
                                          .i(player.id)
                                          .s(pets(player).main)
                                          .b(kFollows)
                                          .s(distance)
                                          .s(time)
                                          .i(whom)));
             });
  world.push("petsize", "SIZE SPEED (20: as usual)", [&world](Player& player, Arguments& in) {
    const int size = int(in.number()), speed = int(in.number());
    Reply reply(Cmd::PET);
    // Goes into the reply alone. The pet keeps its level and its cake, so the next reply made with
    // sizeOf has the worked-out size again.
    writeLook(reply.b(petKinds::NewLook).i(player.id).s(pets(player).main), size, speed);
    return toAll(world, player, std::move(reply));
  });
  // Does not go through toAll, so it does not tell the others itself.
  world.push("petsshown", "1|0 (all of them)",
             [](Player&, Arguments& in) { return petsShown(in.number() != 0); });
});

}  // namespace server
