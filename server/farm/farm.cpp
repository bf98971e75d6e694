// What grows and lives in everybody's yard, and how time passes there.
#include "server/farm/farm.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "client/farm/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/home/firstFurniture.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/levels.h"
#include "server/home/homes.h"
#include "server/popups.h"
#include "server/texts/farm.h"

namespace server {

// Brings a player's farm up to date whenever farmOf is asked for it, with no timer of its own.
// farmOf measures the time since it was last asked and hands it to letPass, which makes plants
// grow, lets animals eat and age, and takes out those whose life is over. Because of that, a
// pointer to an animal taken before a call of farmOf may dangle after it. Plants and meals follow
// world.time.now(), the life of animals follows world.time.open(). What changes is sent through
// tellYard to the people in that yard.
int Farm::used() const {
  return std::accumulate(products.begin(), products.end(), 0,
                         [](int sum, const auto& each) { return sum + each.second; });
}

// --- What a new player finds there

static std::vector<Plot> firstPlots(int house) {
  std::vector<Plot> plots{{.crop = -1},
                          {.crop = -1},
                          {.crop = 2, .grown = 450},
                          {.crop = 3, .grown = 500},
                          {.crop = 4, .grown = 2000, .care = Plot::Thirsty},
                          {.crop = 1, .grown = 120},
                          {.isStored = true}};
  // Needs a place for each plot that isn't stored, six here. The stored one stands last, so
  // places[6] is not read.
  const auto& places = content::firstPlots(house);
  for (size_t i = 0; i < plots.size(); ++i) {
    plots[i].id = int(i) + 1;
    if (!plots[i].isStored) plots[i].x = places[i].x, plots[i].y = places[i].y;
  }
  return plots;
}

static std::vector<Animal> firstAnimals(const Player& owner) {
  constexpr int kCoop = 1101;
  constexpr int64_t kDay = 24 * 60 * 60;
  const auto& all = things(owner);
  const auto coop = std::ranges::find(all, kCoop, &HomeThing::item);
  // Animals refer to their stable by its id, so without a coop the farm begins with none.
  if (coop == all.end()) return {};
  std::vector<Animal> chickens{{.state = Animal::Hungry},
                               {.state = Animal::Eating, .health = Animal::Ill, .toEat = 600},
                               {.state = Animal::Ready}};
  int id = 0;
  for (Animal& each : chickens) {
    each.id = ++id;
    each.stable = coop->id;
    each.meals = Animal::kGrownUp;
    // Ids run from 1 to 3, which gives lives of 9, 10 and 11 days: the chickens don't die
    // together.
    each.toLive = (8 + id) * kDay;
  }
  return chickens;
}

static Farm firstFarm(const Player& owner) {
  constexpr int kCorn = 1;
  return {.plots = firstPlots(houseOf(owner)), .animals = firstAnimals(owner), .food = {{kCorn, 20}}};
}

static const Kept<Farm> farms("farm", firstFarm);

// --- Time

// Fed animals become hungry, grown up, or have something to give. Clients count the same by themselves.
static void live(Animal& animal, int64_t seconds, int64_t open) {
  // Age counts in whatever state the animal is, so this comes before the return for those that
  // don't eat.
  animal.toLive -= open;
  if (animal.state != Animal::Eating) return;
  animal.toEat -= seconds;
  if (animal.toEat > 0) return;
  // The state is chosen before `meals` is raised. With needs = 5, the end of the fifth meal leaves
  // the animal hungry but grown up, and the end of the next one makes it ready.
  animal.state = animal.meals >= Animal::kGrownUp ? Animal::Ready : Animal::Hungry;
  if (animal.meals >= animal.needs) animal.meals = Animal::kGrownUp;
}

static void letPass(World& world, Player& owner, Farm& farm, int64_t seconds, int64_t open) {
  for (Plot& plot : farm.plots)
    if (!plot.isStored && plot.crop != -1) plot.grown += seconds;
  for (Animal& animal : farm.animals)
    if (const HomeThing* const stable = findThing(owner, animal.stable); stable && !stable->isStored)
      live(animal, seconds, open);
  const size_t dead = std::erase_if(farm.animals, [&](const Animal& animal) {
    const bool isDead = animal.toLive <= 0;
    if (isDead)
      tellYard(world, owner,
               Reply(Cmd::SUB_FARM).b(Cmd::STABLE).b(stableKinds::Gone).s(animal.stable).s(animal.id));
    return isDead;
  });
  // Those in the yard have just been told of each death. For an owner who isn't there the number
  // is added up until tellOfDead reports it.
  if (!owner.peer || ownArea(owner) != 0) farm.died += int(dead);
}

// And goes on from now.
static int64_t since(int64_t& at, int64_t now) {
  // With at = 100 and now = 160 this gives 60 and leaves at = 160. An unset clock gives 0, and so
  // does one that went backwards.
  const int64_t before = std::exchange(at, now);
  return before == 0 ? 0 : std::max<int64_t>(now - before, 0);
}

Farm& farmOf(World& world, Player& owner) {
  Farm& farm = farms(owner);
  const int64_t seconds = since(farm.at, world.time.now()), open = since(farm.openAt, world.time.open());
  if (seconds > 0) letPass(world, owner, farm, seconds, open);
  return farm;
}

// --- Who is told

std::vector<Player*> peopleIn(World& world, const Player& yardOf) {
  std::vector<Player*> people;
  for (Player* each : world.connected())
    if (areaOf(*each) == 0 && hostOf(world, *each) == &yardOf) people.push_back(each);
  return people;
}

void tellYard(World& world, const Player& owner, const Reply& reply) {
  for (const Player* each : peopleIn(world, owner)) each->send(reply);
}

static void tellOfDead(World& world, Player& player) {
  if (ownArea(player) != 0 || farmOf(world, player).died == 0) return;
  // Taking the count also sets it to 0, so the same deaths are not reported at the next joining.
  tellAside(player, words::diedMeanwhile(std::exchange(farms(player).died, 0)));
}

static std::string minutes(World& world, engine::Arguments& in) {
  const auto seconds = int64_t(in.number()) * 60;
  for (auto& [id, each] : world.players()) {
    Player* const owner = each.name.empty() ? nullptr : world.find(id);
    if (!owner) continue;
    // farmOf first settles the real time, then the extra time comes on top and leaves the farm's
    // clocks alone. N = 10 adds 600 seconds to growth, meals and age alike.
    letPass(world, *owner, farmOf(world, *owner), seconds, seconds);
    tellOfPlots(world, *owner);
    tellOfAnimals(world, *owner);
  }
  return "on all farms";
}

static const Feature farm([](World& world) {
  world.whenJoining.push_back([&world](Player& player) { tellOfDead(world, player); });
  world.console("learn", "NAME EXPERIENCE (with the farm)", [&world](engine::Arguments& in) {
    const std::string name = in.word();
    Player* const owner = world.findByName(name);
    if (!owner) return "there is no " + name;
    learn(world, *owner, Skill::Farming, int(in.number()));
    return "level " + std::to_string(owner->homeLevel);
  });
  world.console("minutes", "N (pass on all farms)",
                [&world](engine::Arguments& in) { return minutes(world, in); });
});

}  // namespace server
