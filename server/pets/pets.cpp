// Pets and babies: who has which, where they are, and who is busy with whom.
#include "server/pets/pets.h"

#include <algorithm>
#include <array>

#include "client/data/tables/PetTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/kinds.h"
#include "content/Built.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/pets.h"
#include "server/trade.h"

namespace server {

static constexpr int kStand = 1, kMove = 2;
static constexpr int kNod = 4, kWave = 8;  // how pets and babies answer a call

// --- Who has which

// Not all have the same one.
static Pets firstPets(const Player& player) {
  constexpr std::array<std::pair<int, const char*>, 4> kFirst{
      {{3, "Clover"}, {1, "Biscuit"}, {4, "Maple"}, {2, "Mochi"}}};
  // The id picks by remainder: 6 % 4 is 2, so player 6 starts with Maple, whenever this is asked.
  const auto& [kind, name] = kFirst[size_t(player.id) % kFirst.size()];
  Pets pets;
  pets.all.push_back({.id = 1, .kind = kind, .name = name, .isOut = true});
  pets.main = 1;
  for (int food : {1, 2, 3, 7, 8}) pets.food.push_back({food, food, 5});
  return pets;
}
const Kept<Pets> pets("pets", firstPets);

// Pets are searched before babies, so a baby is found only if no pet has its id. The pointer goes
// into a vector and is good until that list changes.
OwnPet* Pets::find(int id) {
  for (auto* each : {&all, &babies})
    if (const auto found = std::ranges::find(*each, id, &OwnPet::id); found != each->end()) return &*found;
  return nullptr;
}

bool hasRoomForPet(const Player& player) {
  constexpr size_t kMost = 100;
  return pets(player).all.size() < kMost;
}

// Ids begin at 1, so 0 is free to mean no pet. The new id is above the highest that is there: 1
// and 4 are followed by 5. The reference holds until the list grows again.
OwnPet& givePet(Player& player, int kind, const std::string& name) {
  auto& all = pets(player).all;
  int id = 1;
  for (const OwnPet& each : all) id = std::max(id, each.id + 1);
  return all.emplace_back(OwnPet{.id = id, .kind = kind, .name = name});
}

// The id comes from the caller, unlike with pets. The new baby becomes the main one and is out at
// once; the others stay as they are.
OwnPet& giveBaby(Player& player, int id, int kind, const std::string& name) {
  Pets& own = pets(player);
  own.mainBaby = id;
  return own.babies.emplace_back(OwnPet{.id = id, .kind = kind, .name = name, .isOut = true});
}

// Leaves the pet with this id out and brings the others in; 0 fits none, so then no pet is out.
// Babies are not touched. The id is not looked up, so callers have to pass 0 or one that the
// player has.
void takeOut(Player& player, int id) {
  Pets& own = pets(player);
  for (OwnPet& each : own.all) each.isOut = each.id == id;
  own.main = id;
}

// Clears places and partners for pets and babies alike, in or out, so an act under way is
// forgotten and an EndAct for it finds nothing.
void callBack(Player& player) {
  for (auto* each : {&pets(player).all, &pets(player).babies})
    for (OwnPet& pet : *each) pet.place = {}, pet.busy = {};
}

// The reference points into the table, which must outlive it.
const PetInfo& kindOf(const PetTable::File& table, int kind) {
  const auto found = std::ranges::find(table.pets, kind, &PetInfo::IDInfo);
  if (found == table.pets.end()) throw std::invalid_argument("there is no such kind");
  return *found;
}

// --- What others see

int sizeOf(const OwnPet& pet) {
  constexpr int kUsual = 20, kMost = 30, kCake = 10;
  // Level 1 gives 20, level 4 gives 26, and from level 6 on it stays at 30. The cake is added
  // after that limit, so 40 is the largest.
  return std::min(kUsual + 2 * (pet.level - 1), kMost) + (pet.isGrown ? kCake : 0);
}

void writeLook(Reply& reply, int size, int speed) {
  constexpr int kStrolls = 2;
  reply.b(size).b(speed).b(kStrolls).s(kStand).s(kMove);
}

static int effectOf(const OwnPet& pet) { return pet.isShiny ? content::kGlints : 0; }

void writePetOnShow(Reply& reply, const Player& owner) {
  const auto& all = pets(owner).all;
  const auto pet = std::ranges::find(all, true, &OwnPet::isOut);
  // With none out a single 0 is written, in the place of the id, and no further values.
  if (pet == all.end())
    reply.s(0);
  else
    reply.s(pet->id).s(pet->kind).u(pet->name).s(0).s(effectOf(*pet)).b(sizeOf(*pet)).s(kStand);
}

void writePet(Reply& reply, const OwnPet& pet) {
  reply.s(pet.id).s(pet.kind).u(pet.name).s(0).s(effectOf(pet));
  writeLook(reply, sizeOf(pet));
  reply.z(pet.isOut).s3(pet.place);
}

Reply petsReply(const Player& owner) {
  const Pets& own = pets(owner);
  Reply reply(Cmd::PET);
  reply.b(petKinds::All).i(owner.id).s(int(own.all.size()));
  for (const OwnPet& each : own.all) writePet(reply, each);
  return std::move(reply.s(own.main));
}

static Reply babiesReply(const Player& owner) {
  const Pets& own = pets(owner);
  Reply reply(Cmd::PET);
  reply.b(petKinds::AllBabies).i(owner.id).s(int(own.babies.size()));
  for (const OwnPet& each : own.babies) {
    reply.s(each.id).s(each.kind).u(each.name);
    writeLook(reply, sizeOf(each));
    reply.z(each.isOut).s3(each.place).b(int(each.parts.size()));
    for (int16_t part : each.parts) reply.s(part).i(owner.id);
  }
  if (!own.babies.empty()) reply.s(own.mainBaby);
  return reply;
}

void tellOfPets(World& world, Player& player) {
  world.tellAll(player, petsReply(player));
  world.tellAll(player, babiesReply(player));
}

static bool shines(const World& world, const OwnPet& pet) { return pet.shinesUntil > world.time.open(); }

static void meetPets(World& world, Player& player) {
  callBack(player);
  // Drops a shine whose time is over. It has to happen before the replies are made, as effectOf
  // reads isShiny and not the time.
  for (OwnPet& each : pets(player).all) each.isShiny = shines(world, each);
  for (const Player* other : world.at(player.place)) {
    if (other == &player) continue;
    player.send(petsReply(*other));
    player.send(babiesReply(*other));
  }
  tellOfPets(world, player);
}

static void sendSettings(Player& player) {
  constexpr int kAtHome = 10, kOut = 1, kFollowsFrom = 40, kStopsAt = 20;
  const Pets& own = pets(player);
  Reply reply(Cmd::PET);
  reply.b(petKinds::Settings)
      .b(kAtHome)
      .b(kOut)
      .b(kFollowsFrom)
      .b(kStopsAt)
      .b(int(kPetApart))
      .s(int(own.food.size()));
  // The same four values as in the reply that feed and buyThing send for one row.
  for (const auto& each : own.food) reply.s(each.id).s(each.kind).s(each.count).u();
  player.send(reply);
}

// --- Requests

static OwnPet* petNear(World& world, const Player& player, int32_t owner, int pet) {
  // Null if the owner is not found, is at another place, or has no such pet or baby. The player's
  // own pass as well, since his place equals itself.
  Player* const other = world.find(owner);
  return other && other->place == player.place ? pets(*other).find(pet) : nullptr;
}

static void tellCondition(World& world, Player& player, Request& in, const PetTable::File& table) {
  const int32_t owner = in.i("owner");
  const int id = in.s("pet");
  const OwnPet* const pet = petNear(world, player, owner, id);
  if (!pet) return;
  std::vector<Text> lines{words::belongsTo(world.find(owner)->name)};
  const auto kind = std::ranges::find(table.pets, pet->kind, &PetInfo::IDInfo);
  // A kind missing from the table costs one line and no more; the count sent is that of the lines
  // made.
  if (kind != table.pets.end()) lines.push_back(world.named(kind->info));
  lines.push_back(pet->meals == 0 ? Text(words::wantsASnack) : words::mealsSoFar(pet->meals));
  Reply reply(Cmd::PET);
  reply.b(petKinds::Condition).i(owner).s(id).b(int(lines.size()));
  for (const Text& each : lines) reply.t(each);
  player.send(reply);
}

// Others forget the one that it replaces, and so they are told all of whichever comes next.
void comeOut(World& world, Player& player, int id) {
  // Read before takeOut overwrites main; it goes last in the reply, to tell which pet is replaced.
  // The id must be one that the player has, as the result of find is used unchecked below.
  const int before = pets(player).main;
  takeOut(player, id);
  callBack(player);
  Reply reply(Cmd::PET);
  reply.b(petKinds::Replaced).i(player.id);
  writePet(reply, *pets(player).find(id));
  world.tellAll(player, reply.s(before));
}

static void change(World& world, Player& player, Request& in) {
  const bool isOut = in.b("on") != 0;
  const int id = in.s("pet");
  // Looks through the pets alone, so neither 0 nor an id that only a baby has gets to comeOut.
  if (isOut && std::ranges::count(pets(player).all, id, &OwnPet::id) == 0) return;
  if (isOut) return comeOut(world, player, id);
  takeOut(player, 0);
  callBack(player);
  world.tellAll(player, Reply(Cmd::PET).b(petKinds::TakenOut).i(player.id).b(0).s(0));
}

// Gives true when the answer is no, and has told the player by then, so callers just return. Own
// pets are not refused here; an owner who is out of reach counts as a refusal.
static bool isLeftInPeace(World& world, Player& player, int32_t owner) {
  const Player* const other = world.reach(player, owner);
  const bool is = owner != player.id && (!other || refuses(*other, Refused::ActionsWithPets));
  if (is) refuse(player, words::petWantsPeace);
  return is;
}

static void act(World& world, Player& player, Request& in, const PetTable::File& table) {
  constexpr int8_t kWithPet = 5, kWithBaby = 55;
  const int32_t owner = in.i("owner");
  const int id = in.s("pet"), action = in.s("action"), angle = in.s("angle");
  const engine::Vec3 position = in.s3("position");
  const auto info = std::ranges::find(table.actions, action, &ActionInfo::ID);
  OwnPet* const pet = petNear(world, player, owner, id);
  if (info == table.actions.end() || !pet || !pet->isOut) return;
  if (isLeftInPeace(world, player, owner)) return;
  const bool isTogether = info->type == kWithPet || info->type == kWithBaby;
  const int own = info->type == kWithBaby ? pets(player).mainBaby : pets(player).main;
  // Acts of two need somebody else's pet and a partner of the player's own; 0 stands for none.
  if (isTogether && (owner == player.id || own == 0)) return;
  trade(world, player, {Price::fromOne(info->typeMoney, info->Price)}, [&] {
    pet->busy = {player.id, isTogether ? own : OwnPet::Busy::kPerson, info->isLoop};
    ++pet->played;
    world.tellAll(player, Reply(Cmd::PET)
                              .b(petKinds::HasActed)
                              .i(owner)
                              .s(id)
                              .s(action)
                              .s(angle)
                              .s3(position)
                              .i(player.id)
                              .s(own));
    return given;
  });
}

static bool isBusyWith(const OwnPet* pet, int32_t partner, int partnerPet) {
  // A missing pet counts as not busy, so the result of a lookup can be passed on unchecked.
  return pet && pet->busy.partner == partner && pet->busy.partnerPet == partnerPet;
}

// It comes from the client of each who took part, and is told once.
static void endAct(World& world, Player& player, Request& in) {
  const int32_t partner = in.i("partner");
  const int partnerPet = in.s("partner's pet"), own = in.s("own pet");
  const Player* owner = &player;
  OwnPet* pet = pets(player).find(own);
  // The act is noted on the pet that was asked, so its owner finds it among his own, and the other
  // player finds it at the partner's. Say pet 2 of player 9 is busy with pet 1 of player 7: 9
  // names partner 7 and skips this block, 7 names partner 9 and comes in here.
  if (!isBusyWith(pet, partner, partnerPet)) {
    owner = world.find(partner);
    pet = petNear(world, player, partner, partnerPet);
    const bool isPerson = isBusyWith(pet, player.id, OwnPet::Busy::kPerson);
    // Covers a partner who is not found, too: pet is null then, and owner is not used.
    if (!isPerson && !isBusyWith(pet, player.id, own)) return;
    if (isPerson && pet->busy.hasNoEnd) return;  // the pet goes on alone
  }
  // Emptied at the first report, so the second finds nobody busy and ends above.
  const auto with = std::exchange(pet->busy, {});
  world.tellAll(
      player, Reply(Cmd::PET).b(petKinds::EndAct).i(owner->id).s(pet->id).i(with.partner).s(with.partnerPet));
}

static void walk(World& world, Player& player, Request& in) {
  const int id = in.s("pet"), way = in.b("way"), angle = in.s("angle");
  const engine::Vec3 to = in.s3("to");
  OwnPet* const pet = pets(player).find(id);
  if (!pet) return;
  // Kept so that writePet gives those who come later the last place.
  pet->place = to;
  world.tellOthers(player, Reply(Cmd::PET).b(petKinds::Move).i(player.id).s(id).b(way).s(angle).s3(to));
}

static void endFollowing(World& world, Player& player, Request& in) {
  const int32_t followed = in.i("followed");
  const int itsPet = in.s("its pet"), own = in.s("own pet");
  world.tellOthers(player,
                   Reply(Cmd::PET).b(petKinds::EndFollowing).i(player.id).s(own).i(followed).s(itsPet));
}

static void call(World& world, Player& player, Request& in) {
  const int32_t owner = in.i("owner");
  const int id = in.s("pet"), angle = in.s("angle");
  const engine::Vec3 to = in.s3("to");
  OwnPet* const pet = petNear(world, player, owner, id);
  // The test that answers the player stands last, so a call from too far off or for a missing pet
  // is dropped in silence.
  if (!pet || !player.isNear(to) || isLeftInPeace(world, player, owner)) return;
  // A call breaks off what the pet was doing, and a later EndAct for that finds nothing.
  pet->busy = {};
  pet->place = to;
  const auto& babies = pets(*world.find(owner)).babies;
  const bool isBaby = std::ranges::count(babies, id, &OwnPet::id) > 0;
  world.tellAll(player,
                Reply(Cmd::PET).b(petKinds::Call).i(owner).s(id).s(isBaby ? kWave : kNod).s(angle).s3(to));
}

Reply petsShown(bool areShown) {
  constexpr int kNobody = 21, kEverybody = 22;
  return std::move(Reply(Cmd::PET).b(petKinds::Shown).b(areShown ? kEverybody : kNobody));
}

static const Feature feature([](World& world) {
  // Shared by the two handlers that need the table, and kept by them after this function has
  // ended.
  const auto table =
      std::make_shared<const PetTable::File>(readTable<PetTable::File>(world.content.table(TableId::Pets)));
  world.whenBeginning.push_back(sendSettings);
  world.whenJoining.push_back([&](Player& player) { meetPets(world, player); });
  world.on(Cmd::PET, {petKinds::Condition},
           [table](World& world, Player& player, Request& in) { tellCondition(world, player, in, *table); });
  world.on(Cmd::PET, {petKinds::TakenOut}, change);
  world.reachesOthers(Cmd::PET, {petKinds::Act});
  world.on(Cmd::PET, {petKinds::Act},
           [table](World& world, Player& player, Request& in) { act(world, player, in, *table); });
  world.on(Cmd::PET, {petKinds::EndAct}, endAct);
  world.on(Cmd::PET, {petKinds::Move}, walk);
  world.on(Cmd::PET, {petKinds::EndFollowing}, endFollowing);
  world.reachesOthers(Cmd::PET, {petKinds::Call});
  world.on(Cmd::PET, {petKinds::Call}, call);
});

}  // namespace server
