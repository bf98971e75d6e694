// Wild pets: the gardener knows where one is, and the player throws things until it is caught or gone.
#include <algorithm>

#include "client/data/tables/PetTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/kinds.h"
#include "content/Built.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/people/residents.h"
#include "server/pets/pets.h"
#include "server/popups.h"
#include "server/texts/media.h"
#include "server/texts/pets.h"

namespace server {

namespace {

// Plays a game whose outcome is settled before the first throw. The gardener's menu entry calls
// lead(), which draws the results; offer() stores them in the player's Wild and makes the message
// that shows the pet. The command "wildpet" does the same with results given by hand. Each throw
// arrives in hit(), which uses up one thing and takes the front result, and on a catch takeHome()
// gives the player the pet. An empty list of results means that no pet is there to be hit.
enum Result : int8_t { kMissed, kCaught, kGone };  // kept as numbers, which stay

struct Wild {
  int32_t id = 0;  // 0: there is none
  int kind = 0;
  std::vector<int> results;  // of the next throws; the last one stays
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Wild, id, kind, results)
const Kept<Wild> wild("wildPet");

PetTable::File tableOf(const World& world) {
  return readTable<PetTable::File>(world.content.table(TableId::Pets));
}

Reply offer(World& world, Player& player, int kind, std::vector<int> results) {
  constexpr int kSize = 20, kStand = 1, kAway = 25, kAngle = 0;
  const auto table = tableOf(world);
  const auto info = std::ranges::find(table.pets, kind, &PetInfo::IDInfo);
  // This has to come before anything is stored: hit() looks the kind up again and uses what it
  // finds without a check.
  if (info == table.pets.end()) throw std::invalid_argument("there is no such kind");
  Wild& own = wild(player);
  // The new pet replaces one that was still there. Its number is one higher, so a late throw at
  // the former pet is recognized and answered with kGone.
  own = {own.id + 1, kind, std::move(results)};
  Reply reply(Cmd::PET);
  reply.b(petKinds::WildOne).i(own.id).s(kind).u(info->name).s(0).s(0).b(kSize).s(kStand).s(kAway).s(kAngle);
  return reply;
}

// A kind that the table doesn't have counts as not to be thrown.
bool isToThrow(const PetTable::File& table, const Pets::Food& thing) {
  const auto info = std::ranges::find(table.items, thing.kind, &PetItemInfo::IDinfo);
  return info != table.items.end() && info->isThrown();
}

bool hasThings(const World& world, const Player& player) {
  return std::ranges::any_of(pets(player).food,
                             [table = tableOf(world)](auto& each) { return isToThrow(table, each); });
}

void lead(World& world, Player& player, int32_t) {
  if (!hasRoomForPet(player)) return say(player, words::enoughPets);
  if (!hasThings(world, player)) return say(player, words::nothingToThrow);
  constexpr int kKinds = 8;
  const auto chance = [&world](int below) { return world.network.clock.random(0, below); };
  std::vector<int> results{chance(3) == 0 ? kGone : kCaught};
  // The list is {kCaught}, {kGone}, or one of these after a kMissed. So the second valid throw
  // ends the game at the latest.
  if (chance(2) == 0) results.insert(results.begin(), kMissed);
  player.send(offer(world, player, 1 + chance(kKinds), std::move(results)));
  tellAside(player, words::dragToThrow);
}

// Null both for what the player doesn't have and for food that isn't thrown. The pointer leads
// into his list and is good only until something is erased there.
Pets::Food* thingToThrow(const World& world, Player& player, int id) {
  auto& own = pets(player).food;
  const auto thing = std::ranges::find(own, id, &Pets::Food::id);
  return thing != own.end() && isToThrow(tableOf(world), *thing) ? &*thing : nullptr;
}

// It comes home, and nobody else's place is taken.
int takeHome(World& world, Player& player, const std::string& name) {
  // The kind is still known here, since hit() has cleared only the results.
  const int id = givePet(player, wild(player).kind, name).id;
  Reply reply(Cmd::PET);
  reply.b(petKinds::Replaced).i(player.id);
  writePet(reply, *pets(player).find(id));
  world.tellAll(player, reply.s(id));
  return id;
}

// The client waits for the end of each throw, and counts the thing as gone.
void tell(Player& player, Reply& reply, int thrown) {
  player.send(reply);
  const auto& own = pets(player).food;
  const auto rest = std::ranges::find(own, thrown, &Pets::Food::id);
  // A thing that is used up, or that he never had, is reported with kind 0 and count 0.
  const auto [kind, count] = rest == own.end() ? std::pair(0, 0) : std::pair(rest->kind, rest->count);
  player.send(Reply(Cmd::PET).b(petKinds::Food).s(thrown).s(kind).s(count).u());
}

void hit(World& world, Player& player, Request& in) {
  constexpr int kSpin = 1002, kNod = 1004;  // how it answers
  const int32_t id = in.i("wild pet");
  const int thrown = in.s("thing");
  in.z("through the camera"), in.s("angle");
  Wild& own = wild(player);
  Pets::Food* const thing = thingToThrow(world, player, thrown);
  const bool isThere = id == own.id && !own.results.empty();
  // Such a throw costs nothing: the count stays as it is, and tell() sends it so that the client's
  // own count is put right.
  if (!isThere || !thing) {
    Reply reply(Cmd::PET);
    reply.b(petKinds::Throw)
        .b(isThere ? kMissed : kGone)
        .s(0)
        .s(0)
        .t(isThere ? words::missed : words::goneAlready)
        .s(thrown);
    return tell(player, reply, thrown);
  }
  // From here on thing may point to an erased entry and must not be used.
  if (--thing->count == 0) std::erase_if(pets(player).food, [=](auto& each) { return each.id == thrown; });
  const int result = own.results.front();
  // With {kMissed, kCaught} the first throw leaves {kCaught} and the second empties the list. A
  // lone kMissed stays, so that pet is missed at every throw. After a catch or an escape, results
  // that were still to come are dropped too.
  if (own.results.size() > 1 || result != kMissed) own.results.erase(own.results.begin());
  if (result != kMissed) own.results.clear();

  const auto table = tableOf(world);
  const std::string name = std::ranges::find(table.pets, own.kind, &PetInfo::IDInfo)->name;
  const int pet = result == kCaught ? takeHome(world, player, name) : 0;
  // The thing is already taken off, so whoever misses with his last one reads that nothing is left
  // to throw.
  const Text text = result == kMissed   ? (hasThings(world, player) ? words::missed : words::nothingToThrow)
                    : result == kCaught ? words::likesYou(world.named(name))
                                        : words::runsAway(world.named(name));
  Reply reply(Cmd::PET);
  reply.b(petKinds::Throw)
      .b(result)
      .s(result == kMissed   ? kSpin
         : result == kCaught ? kNod
                             : 0)
      .s(result == kCaught);
  reply.t(text).s(thrown);
  if (result == kCaught) reply.s(pet).b(2).t(words::caughtBy(player.name)).t(words::wantsASnack);
  tell(player, reply, thrown);
}

const MenuEntries entries{{MenuOf::Person, kGardener, content::kMenuWildPet, words::wildPet, lead}};

const Feature wildPets([](World& world) {
  world.on(Cmd::PET, {petKinds::Throw}, hit);
  world.push("wildpet", "KIND [RESULT ...] (0 missed, 1 caught, 2 gone)",
             [&world](Player& player, engine::Arguments& in) {
               const int kind = int(in.number());
               std::vector<int> results;
               while (!in.empty()) results.push_back(int(in.number()));
               // Without results the pet would count as gone at the first throw, so a miss and
               // then a catch are put in.
               if (results.empty()) results = {kMissed, kCaught};
               return offer(world, player, kind, results);
             });
});

}  // namespace

}  // namespace server
