// How fast different people drive each track, and with which car: three laps against five cars of the
// computer.
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <optional>

#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/raceGrid.h"
#include "client/data/GameData.h"
#include "engine/core/Clock.h"
#include "engine/files/files.h"
#include "tools/RaceDriver.h"

using namespace engine;

namespace {

constexpr int kFirstCar = 3898;  // which everybody owns
constexpr int kRaces = 3;        // of each, from the front, the middle and the back of the grid

struct Person {
  const char* name;
  std::optional<RaceDriver::Habits> habits;  // none: touches nothing
  int car = kFirstCar;
};

// kGood has the habits as RaceDriver sets them by default. The others name only what differs from
// that.
constexpr RaceDriver::Habits kBeginner{.late = 0.3f, .looks = 0.8f, .turns = 1.6f, .isAhead = false}, kGood{},
    kDrifts{.drifts = true}, kBoosts{.drifts = true, .boosts = true},
    kAll{.drifts = true, .boosts = true, .usesNitro = true};

// Cars by their price.
const Person kPeople[]{{"touches nothing", {}},
                       {"beginner", kBeginner},
                       {"good, only steers", kGood},
                       {"... and drifts", kDrifts},
                       {"... and boosts", kBoosts},
                       {"... and uses nitro", kAll},
                       {"steers Family Mint", kGood, 3899},
                       {"steers Dune Hopper", kGood, 3901},
                       {"steers Blue Bolt", kGood, 3900},
                       {"steers Silver Fox", kGood, 3902},
                       {"steers Thunder Pony", kGood, 3903},
                       {"steers Violet Comet", kGood, 3904},
                       {"all, Blue Bolt", kAll, 3900},
                       {"all, Violet Comet", kAll, 3904}};

struct Result {
  float seconds = 0;             // 0: he never came
  float behind = 0;              // laps, when the slowest car of the computer is there
  // Begin beyond what a race can give, which is over after 300 seconds, so that the first car to
  // arrive replaces both.
  float first = 1000, last = 0;  // seconds of the computer's
  int resets = 0;

  // Seconds and laps behind become means, as each race adds a third of its own. First and last
  // stay the extremes of all races, and resets are summed up.
  void add(const Result& race) {
    seconds += race.seconds / kRaces;
    behind += race.behind / kRaces;
    first = std::min(first, race.first);
    last = std::max(last, race.last);
    resets += race.resets;
  }
};

// Runs one race to its end and measures it. The place counts from 0 at the front to 5 at the back,
// behind all five cars of the computer.
Result race(int track, const Person& who, int place) {
  constexpr double kLimit = 300;
  std::vector<int> kinds{3899, 3900, 3901, 3902, 3903};
  // Place 2, for example, gives 3899, 3900, his car, 3901, 3902, 3903. The same number then finds
  // his car in the grid.
  kinds.insert(kinds.begin() + place, who.car);
  const RaceGrid grid(track, kinds);
  RaceCarObj& own = *grid.cars[size_t(place)];
  // From here on only the driver below steers this car. Without habits there is none, and nobody
  // touches it.
  own.autoDrive = false;
  own.isMe = own.canBoost = true;
  const WayPoint& line = grid.track->find("Waypoints")->child(0).need<WayPoint>();
  std::optional<RaceDriver> driver;
  if (who.habits) driver.emplace(own, line, *who.habits);

  Result result;
  std::vector<const RaceCarObj*> others;
  for (const auto& car : grid.cars)
    if (car.get() != &own) others.push_back(car.get());
  // Notes the time of a car that has done all its laps. As erase_if then takes that car off the
  // list, each is noted once.
  const auto isThere = [&](const RaceCarObj* car) {
    if (car->lap < own.totalLap) return false;
    result.first = std::min(result.first, car->raceTime);
    result.last = std::max(result.last, car->raceTime);
    return true;
  };
  const double end = loop().seconds() + kLimit;
  // Goes on after his own finish until the others are there too, since their times are wanted as
  // well. The limit ends a race in which somebody never arrives.
  while (loop().seconds() < end && !(own.isFinish && others.empty())) {
    if (driver && !own.isFinish) driver->frame();
    loop().runFrame(false);
    // True in one frame at most: when the last of the computer's cars comes in while he still
    // drives. If he has done 2.75 of 3 rounds by then, he is 0.25 behind. Whoever comes in earlier
    // keeps 0.
    if (std::erase_if(others, isThere) > 0 && others.empty() && !own.isFinish)
      result.behind = float(own.totalLap) - own.raceDis / line.round;
  }
  result.seconds = own.isFinish ? own.raceTime : 0;
  result.resets = own.resets;
  return result;
}

void measure(const RacingRoute::Route& track) {
  std::printf("%s\n%-20s %8s %14s %12s %7s\n", track.nameRoute.c_str(), "", "seconds", "the computer's",
              "laps behind", "resets");
  for (const Person& who : kPeople) {
    Result all;
    for (int i = 0; i < kRaces; ++i) {
      // Each person gets the same seeds, 0 to 2, so that the rows of the table differ by the
      // driving and the car and not by chance.
      gameClock().seed(unsigned(i));
      // i * 5 / 2 in whole numbers gives the places 0, 2 and 5: front, middle and back.
      all.add(race(track.idModelRoute, who, i * 5 / 2));
    }
    std::printf("%-20s %8.1f %6.1f to %4.1f %12.2f %7d\n", who.name, double(all.seconds), double(all.first),
                double(all.last), double(all.behind), all.resets);
    std::fflush(stdout);
  }
}

}  // namespace

// All tracks, or the one that is named.
int main(int count, char** arguments) {
  const auto folder = std::filesystem::temp_directory_path() / ("drives-" + std::to_string(getpid()));
  keepAllIn(folder);
  gameClock().useVirtualTime();
  useBuiltContent({});
  for (const RacingRoute& map : GameData::gI().raceCars->listRacingRouteMap)
    for (const RacingRoute::Route& track : map.listRoute)
      if (count < 2 || track.nameRoute == arguments[1]) measure(track);
  endSingles();
  // Last, when endSingles() has let go of what was kept there.
  std::filesystem::remove_all(folder);
}
