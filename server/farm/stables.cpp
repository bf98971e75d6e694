// Animals of the yard: bought, fed, cared for, and what they give.
#include <algorithm>

#include "client/farm/kinds.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/levels.h"
#include "server/farm/farm.h"
#include "server/home/furniture.h"
#include "server/home/homes.h"
#include "server/home/storage.h"
#include "server/popups.h"
#include "server/texts/farm.h"
#include "server/texts/pets.h"
#include "server/trade.h"

namespace server {

// Answers what players do with animals: buying, feeding, harvesting, healing and buying their
// food. A bought animal is hungry; feed makes it eat, farmOf lets the meal run down, and harvest
// makes a grown one hungry again. Handlers for the owner start at ownStable, while heal looks up
// the host's farm so that visitors can use it. meant picks the animals and returns pointers into
// the farm's list, so nothing may add or remove animals while they are in use.
static Reply about(int action) { return std::move(Reply(Cmd::SUB_FARM).b(Cmd::STABLE).b(action)); }

static Reply& write(Reply& reply, const Animal& animal) {
  // Time left can fall below zero, as farmOf takes off whatever has passed: 10 seconds to eat less
  // 25 gives -15, which is sent as 0.
  const auto seconds = [](int64_t time) { return int32_t(std::max<int64_t>(time, 0)); };
  return reply.s(animal.stable)
      .s(animal.id)
      .b(animal.meals)
      .b(animal.state)
      .b(animal.health)
      .i(seconds(animal.toEat))
      .i(seconds(animal.toLive));
}

static Reply stateOf(const Animal& animal) {
  // The message for a bought animal carries its whole state, so tellOfAnimals uses it for known
  // animals too.
  Reply reply = about(stableKinds::Buy);
  write(reply, animal);
  return reply;
}

class Stables {
 public:
  explicit Stables(World& world) : world_(world), catalogue_(world) {}

  void buy(Player& player, Request& in) {
    const int stable = in.s("stable");
    const StableInfo* const info = ownStable(player, stable);
    if (!info) return;
    Farm& farm = farmOf(world_, player);
    if (std::ranges::count(farm.animals, stable, &Animal::stable) >= info->maxSize)
      return refuse(player, words::stableIsFull);
    trade(world_, player, {info->cost()}, [&] {
      int id = 1;
      // Ids are unique within the whole farm and not just within one stable, so the highest of all
      // animals counts.
      for (const Animal& each : farm.animals) id = std::max(id, each.id + 1);
      farm.animals.push_back(
          {.id = id, .stable = stable, .needs = info->timeEatGrow, .toLive = int64_t(info->timeExp)});
      world_.tellAll(player, stateOf(farm.animals.back()));
      return given;
    });
  }

  void feed(Player& player, Request& in) {
    const int stable = in.s("stable"), animal = in.s("animal");
    const StableInfo* const info = ownStable(player, stable);
    if (!info) return;
    Farm& farm = farmOf(world_, player);
    std::vector<int> fed;
    for (Animal* each : meant(farm, stable, animal)) {
      if (each->state != Animal::Hungry) continue;
      // Each animal takes one unit. When the food runs out, those fed before stay fed and the rest
      // stay hungry. Asking for a kind the farm doesn't have adds it with 0.
      if (farm.food[info->IDfood] < 1) break;
      --farm.food[info->IDfood];
      eat(*each, *info);
      fed.push_back(each->id);
    }
    const HouseItemInfo* const food = catalogue_.food(info->IDfood);
    // A player with no food left is told so when nobody was fed. If some got their share, or food
    // is there but no animal is hungry, no refusal is sent.
    if (fed.empty() && farm.food[info->IDfood] < 1 && food)
      refuse(player, words::noneLeft(world_.named(food->name)));
    if (fed.empty()) return;
    Reply reply = about(stableKinds::Feed);
    reply.s(stable).b(int(fed.size()));
    for (int each : fed) reply.s(each);
    world_.tellAll(player, reply);
    tellStorage(world_, player);
  }

  void harvest(Player& player, Request& in) {
    const int stable = in.s("stable"), animal = in.s("animal");
    const StableInfo* const info = ownStable(player, stable);
    if (!info) return;
    struct Given {
      int animal, count;
    };
    std::vector<Given> given;
    Farm& farm = farmOf(world_, player);
    for (Animal* each : meant(farm, stable, animal)) {
      if (!isReady(*each)) continue;
      const int count = each->health == Animal::Strengthened ? 2 : 1;
      // The state changes after storing has worked. Once the warehouse is full the loop ends: this
      // animal keeps its product, and those before it are still reported.
      if (!store(player, farm, info->IDproduct, count)) break;
      // A strengthened animal falls back to healthy, so the double product has to be earned anew.
      // An ill one stays ill, and still gives one.
      each->health = std::min<int>(each->health, Animal::Healthy);
      each->state = Animal::Hungry;
      given.push_back({each->id, count});
    }
    if (given.empty()) return;
    // Experience goes by animals and not by products: three animals, two of them strengthened,
    // give 5 products but 3 times `exp`.
    learn(world_, player, Skill::Farming, int(given.size()) * info->exp);
    Reply reply = about(stableKinds::Harvest);
    reply.s(stable).b(int(given.size()));
    for (const Given& each : given) reply.s(each.animal).s(each.count);
    world_.tellAll(player, reply);
  }

  // Visitors may help. The ill are cured at once; whoever strengthens a healthy one is asked first.
  void heal(Player& player, Request& in) {
    const bool agrees = in.b("step") != 0;
    const int stable = in.s("stable"), id = in.s("animal");
    Player* const host = areaOf(player) == 0 ? hostOf(world_, player) : nullptr;
    // meant takes -1 for the whole stable, so negative ids must be kept out where a single animal
    // is healed.
    if (!host || id < 0) return;
    const auto animals = meant(farmOf(world_, *host), stable, id);
    if (animals.empty()) return;
    Animal& animal = *animals[0];
    if (animal.health == Animal::Strengthened || !mayHeal(player, animal)) return;
    // The ill never lead to a question, whatever the step says. From Healthy the first request
    // asks, and one with agreement goes on to Strengthened.
    const bool asks = animal.health == Animal::Healthy && !agrees;
    if (!asks) ++animal.health;
    Reply reply = about(stableKinds::Heal);
    reply.b(asks).s(stable).s(id).b(animal.health);
    // The question goes to the helper alone, while a change goes out through tellAll. Either way
    // the reply shows the health as it is now.
    if (asks) return player.send(reply.t(words::useVitamins));
    world_.tellAll(player, reply);
  }

  void buyFood(Player& player, Request& in) {
    const int id = in.s("food"), count = in.s("count");
    const HouseItemInfo* const food = catalogue_.food(id);
    if (!food || count < 1 || ownArea(player) != 0) return;
    constexpr int kMost = 32'767;  // as clients count them
    // Checked before anything is paid. With 20 in store, 32,747 more can be bought but not 32,748.
    if (farmOf(world_, player).food[id] + count > kMost) return refuse(player, words::cannotCarryMore);
    const Cost cost{.price = Price::fromZero(food->moneyType, food->price), .times = count};
    trade(world_, player, cost, [&] {
      farmOf(world_, player).food[id] += count;
      player.send(about(stableKinds::BuyFood).s(id).s(count));
      tellStorage(world_, player);
      return given;
    });
  }

  // Clients that join have cleared all animals.
  void tellAll(Player& player) const {
    Player* const host = areaOf(player) == 0 ? hostOf(world_, player) : nullptr;
    if (!host) return;
    const Farm& farm = farmOf(world_, *host);
    Reply reply = about(stableKinds::All);
    // The count must match the entries that follow, so animals whose stable lies in the storage
    // are sent too.
    reply.s(int(farm.animals.size()));
    for (const Animal& each : farm.animals) write(reply, each);
    player.send(reply);
  }

  std::string makeIll(const std::string& name) const {
    Player* const owner = world_.findByName(name);
    if (!owner) return "there is no " + name;
    auto& animals = farmOf(world_, *owner).animals;
    // Takes the first animal that is exactly Healthy; strengthened ones are passed over.
    const auto found = std::ranges::find(animals, Animal::Healthy, &Animal::health);
    if (found == animals.end()) return "there is no healthy animal";
    found->health = Animal::Ill;
    // Written like a heal without a question: the leading 0 makes it a plain change of health.
    tellYard(world_, *owner, about(stableKinds::Heal).b(0).s(found->stable).s(found->id).b(found->health));
    return "animal " + std::to_string(found->id) + " of stable " + std::to_string(found->stable) + " is ill";
  }

 private:
  // None unless the player stands beside it.
  const StableInfo* ownStable(Player& player, int stable) const {
    const HomeThing* const thing = ownArea(player) == 0 ? findThing(player, stable) : nullptr;
    // A stable in the storage counts as none, as time stands still for its animals. Handlers end
    // silently on null.
    return thing && !thing->isStored ? catalogue_.animalsOf(thing->item) : nullptr;
  }
  // One animal, or all of the stable for -1.
  static std::vector<Animal*> meant(Farm& farm, int stable, int id) {
    std::vector<Animal*> all;
    for (Animal& each : farm.animals)
      if (each.stable == stable && (id == -1 || each.id == id)) all.push_back(&each);
    return all;
  }
  static void eat(Animal& animal, const StableInfo& info) {
    // Grown animals stay at kGrownUp, as the first test stops the counting. With timeEatGrow = 0
    // the first meal already makes an animal grown, so it ends with a product; otherwise farmOf
    // raises it at the end of the last meal needed.
    if (animal.meals < Animal::kGrownUp && ++animal.meals > info.timeEatGrow) animal.meals = Animal::kGrownUp;
    animal.state = Animal::Eating;
    animal.toEat = int64_t(info.timeHarvest);
  }
  // Clients count by themselves.
  static bool isReady(const Animal& animal) {
    constexpr int kEarly = 2;  // seconds
    // A grown animal with 2 seconds or less to eat counts as ready, though its state is still
    // Eating. A young one in the same position gives nothing.
    const bool isDone = animal.state == Animal::Eating && animal.toEat <= kEarly;
    return animal.state == Animal::Ready || (isDone && animal.meals >= Animal::kGrownUp);
  }
  bool mayHeal(const Player& player, const Animal& animal) const {
    // Care is for grown animals during their meal; hungry, ready and young ones are left as they
    // are.
    if (animal.state != Animal::Eating || animal.meals < Animal::kGrownUp) return false;
    if (ownArea(player) != 0) return true;
    // Owners depend on the catalogue, which has one switch for curing and another for
    // strengthening. Visitors have passed already.
    return animal.health == Animal::Ill ? catalogue_.ownerCanHeal : catalogue_.ownerCanBuff;
  }

  World& world_;
  const Catalogue catalogue_;
};

void tellOfAnimals(World& world, Player& owner) {
  // One message for each animal, sent to those in the yard. It replaces the times that their
  // clients have counted by themselves.
  for (const Animal& each : farmOf(world, owner).animals) tellYard(world, owner, stateOf(each));
}

static const Feature feature([](World& world) {
  // Shared by the handlers, the joining hook and the console command, which together keep it
  // alive.
  const auto stables = std::make_shared<Stables>(world);
  const auto on = [&](int action, void (Stables::*answer)(Player&, Request&)) {
    world.on(Cmd::SUB_FARM, {Cmd::STABLE, action},
             [stables, answer](Player& player, Request& in) { (*stables.*answer)(player, in); });
  };
  on(stableKinds::Buy, &Stables::buy);
  on(stableKinds::Feed, &Stables::feed);
  on(stableKinds::Harvest, &Stables::harvest);
  on(stableKinds::Heal, &Stables::heal);
  on(stableKinds::BuyFood, &Stables::buyFood);
  world.whenJoining.push_back([stables](Player& player) { stables->tellAll(player); });
  world.console("ill", "NAME (an animal of that player)",
                [stables](engine::Arguments& in) { return stables->makeIll(in.word()); });
});

}  // namespace server
