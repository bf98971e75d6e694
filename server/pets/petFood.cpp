// What pets and babies are given, and what it does to them.
#include <algorithm>

#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/kinds.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/pets/pets.h"
#include "server/texts/pets.h"

namespace server {

// Large until then, also for those who come later. The clock may be set meanwhile.
static void growUntil(World& world, int32_t owner, int id, bool isTimeOver = false) {
  // Waits are cut into pieces of an hour at most, so a changed clock is noticed then. With 7,200
  // seconds left it looks again after 3,600, waits another 3,600, and then finds nothing left.
  constexpr int64_t kLongest = 60 * 60;
  // Timers carry ids instead of pointers: by the time one fires the player or the pet may not be
  // found, and then it ends here.
  Player* const player = world.find(owner);
  OwnPet* const pet = player ? pets(*player).find(id) : nullptr;
  if (!pet) return;
  // The timer that called is spent, so the next may be started below. Calls from elsewhere leave
  // the flag alone, which keeps it at one timer for a pet.
  if (isTimeOver) pet->isWatched = false;
  const int64_t left = pet->grownUntil - world.time.open();
  if (std::exchange(pet->isGrown, left > 0) != pet->isGrown && player->peer) {
    Reply news(Cmd::PET);
    writeLook(news.b(petKinds::NewLook).i(owner).s(id), sizeOf(*pet));
    world.tellAll(*player, news);
  }
  if (pet->isGrown && !std::exchange(pet->isWatched, true))  // each login looks again
    world.network.after(std::min(left, kLongest) * 1000,
                        [&world, owner, id] { growUntil(world, owner, id, true); });
}

static constexpr int kBall = 4, kBrush = 5, kCake = 6;
static constexpr int kEats = 7;  // an action

// What it does with it, while whoever gives it holds out a hand.
static int answerTo(const PetItemInfo& thing) {
  constexpr int kSpins = 2, kCheers = 3, kIsStroked = 5;
  if (thing.isForBabies()) return kCheers;
  return thing.IDinfo == kBall ? kSpins : thing.IDinfo == kBrush ? kIsStroked : kEats;
}

// After the last stroke.
static void shine(World& world, const Player& player, OwnPet& pet) {
  constexpr int64_t kDay = 24 * 3600;
  constexpr int kStrokes = 3'000;
  pet.shinesUntil = world.time.open() + kDay;
  // A brush used while it shines only moves the end; nobody is told again.
  if (std::exchange(pet.isShiny, true)) return;
  // Three seconds later the pet is sent as the replacement of itself, with one id for the old and
  // the new, because writePet carries the glints.
  world.network.after(kStrokes, [&world, owner = player.id, id = pet.id] {
    Player* const player = world.find(owner);
    const OwnPet* const pet = player && player->peer ? pets(*player).find(id) : nullptr;
    if (!pet) return;
    Reply news(Cmd::PET);
    writePet(news.b(petKinds::Replaced).i(owner), *pet);
    world.tellAll(*player, news.s(id));
  });
}

static Text refusal(const PetItemInfo& thing, const OwnPet* pet) {
  const bool isForBabies = thing.isForBabies();
  // Comes first, so a thing that is thrown is refused whether or not a pet is out. An empty text
  // means that it may be given; feed relies on a missing pet being refused here before it uses the
  // pointer.
  if (thing.isThrown()) return words::forWildPets;
  if (!pet || !pet->isOut) return isForBabies ? words::noBabyIsOut : words::noPetIsOut;
  return {};
}

static void feed(World& world, Player& player, Request& in, const PetTable::File& table) {
  constexpr int kHour = 3600;
  const int id = in.s("thing"), count = in.s("count");
  Pets& own = pets(player);
  const auto food = std::ranges::find(own.food, id, &Pets::Food::id);
  if (food == own.food.end() || count < 1 || food->count < count) return;
  const auto thing = std::ranges::find(table.items, food->kind, &PetItemInfo::IDinfo);
  if (thing == table.items.end()) return;
  OwnPet* const pet = own.find(thing->isForBabies() ? own.mainBaby : own.main);
  if (const Text why = refusal(*thing, pet); !why.empty())
    return player.send(Reply(Cmd::SERVER_POPUP).t(why));

  const bool isUsedUp = thing->useMulti != 0;  // nobody needs two balls
  if (isUsedUp) food->count -= count;
  if (answerTo(*thing) == kEats) pet->meals += count;
  // The row is told before it is erased, since food is no longer valid afterwards: giving 5 of 5
  // sends a count of 0, then removes the row.
  player.send(Reply(Cmd::PET).b(petKinds::Food).s(id).s(food->kind).s(food->count).u());
  if (food->count == 0) own.food.erase(food);
  pet->busy = {player.id, OwnPet::Busy::kPerson};
  pet->place =
      player.position + engine::fromEuler({0, float(player.angle), 0}) * engine::kForward * kPetApart;
  world.tellAll(player, Reply(Cmd::PET)
                            .b(petKinds::HasActed)
                            .i(player.id)
                            .s(pet->id)
                            .s(answerTo(*thing))
                            .s((player.angle + 180) % 360)
                            .s3(pet->place)
                            .i(player.id)
                            .s(OwnPet::Busy::kPerson));
  if (thing->IDinfo == kBrush) shine(world, player, *pet);
  if (thing->IDinfo == kCake) {
    const int64_t now = world.time.open();
    // Cakes add up: with now at 10,000 and the end at 11,800, two of them give 19,000. If the end
    // is already past, the hours count from now. It has to be set before growUntil, which works
    // from it.
    pet->grownUntil = std::max(pet->grownUntil, now) + int64_t(count) * kHour;
    growUntil(world, player.id, pet->id);
  }
}

static const Feature feature([](World& world) {
  world.whenBeginning.push_back([&](Player& player) {
    // Starts the timers again for pets that are still large, and makes those small whose time has
    // passed meanwhile.
    for (const OwnPet& each : pets(player).all) growUntil(world, player.id, each.id);
  });
  world.on(Cmd::PET, {petKinds::Food},
           [table = readTable<PetTable::File>(world.content.table(TableId::Pets))](
               World& world, Player& player, Request& in) { feed(world, player, in, table); });
});

}  // namespace server
