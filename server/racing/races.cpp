/*
 * Runs races as a chain of stages, moving on when no racer is awaited any more. A message,
 * someone's leaving or a timer each second ends in goOn, which asks isAwaited about the racers and
 * lets begin open the next stage. Reports of where a car is go through hearState, which limits
 * them, counts laps, passes them on and drives the computer's cars by the same tenths of a second.
 * Players and those cars draw places from one counter, and the standings are sent when the results
 * begin. Since goOn may destroy the race, nothing may touch it afterwards.
 */
#include "server/racing/races.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/data/AssetKind.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/inventory/RewardItemInfo.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/racing/kinds.h"
#include "content/Built.h"
#include "server/cars/cars.h"
#include "server/goods.h"
#include "server/owed.h"
#include "server/social/deeds.h"
#include "server/texts/racing.h"

namespace server {

// One report stands for this much time, so counts of reports serve as times: 900 reports are 90
// seconds.
static constexpr int kReportMilliseconds = 100;

Races::Races(World& world)
    : world_(world), table_(readTable<RaceCarTable::File>(world.content.table(TableId::RaceCars))) {
  on(Cmd::LOADED_DANCE, &Races::hearLoaded);
  on(Cmd::RACE_SCR, &Races::hearReady);
  on(Cmd::STATE_DANCE, &Races::hearState);
  world.on(Cmd::RACE_SCR, [](Player&, Request&) {});  // of those who practise
  world.whenLeaving.push_back([this](Player& player) { leave(player); });
}

// Wraps an answer so that it runs only for somebody who is listed in the race at his place.
// Commands from others in the room are dropped, and the answers needn't look up either again.
void Races::on(int8_t command, Answer answer) {
  world_.onIn(kRaceRoom, command, [this, answer](Player& player, Request& in) {
    Race* const race = of(player);
    if (!race) return;
    const auto racer = std::ranges::find(race->racers, player.id, &Racer::id);
    if (racer == race->racers.end()) return;
    (this->*answer)(*race, *racer, player, in);
  });
}

// A race is known by its place alone, so two at one place would hide the second. The pointer holds
// until the race is removed, as a list doesn't move its elements.
Races::Race* Races::of(const Player& player) {
  const auto found = std::ranges::find_if(all_, [&](Race& each) { return each.plan.place == player.place; });
  return found == all_.end() ? nullptr : &*found;
}

void Races::tell(const Race& race, const Reply& reply) {
  for (const Player* each : world_.at(race.plan.place)) each->send(reply);
}

const RacingRoute::Route* Races::findTrack(int map, int route) const {
  for (const auto& [track, on] : table_.tracks)
    if (on == map && track.indexRoute == route) return &track;
  return nullptr;
}

// --- From stage to stage

std::vector<int32_t> Races::start(const RacePlan& plan) {
  const RacingRoute::Route* const track = findTrack(plan.map, plan.route);
  // Thrown before anything is added, so a refused plan leaves no half-made race behind.
  if (!track) throw std::invalid_argument("a race on a track that doesn't exist");
  Race& race = all_.emplace_back();
  race.plan = plan;
  race.laps = track->lapRoute;
  race.since = world_.network.clock.milliseconds();
  for (const int32_t id : plan.racers) race.racers.push_back({.id = id});
  for (Player* const each : world_.at(plan.place)) each->takesPart = Event::Race;
  // The timer keeps a reference to the race, which is why the race must already be in the list
  // here and not be copied there later.
  watch(race);
  std::vector<int32_t> all = plan.racers;
  fillUp(race, *track);
  if (race.drivers)
    for (const auto& car : race.drivers->cars) all.push_back(car.id);
  return all;
}

// Fills the free places up to six: with four players, places 4 and 5 get cars. If the scene or the
// car's row is missing, race.drivers stays empty and the race goes on with players only, without a
// course to measure them by.
void Races::fillUp(Race& race, const RacingRoute::Route& track) {
  constexpr int kCars = 6;
  const std::string scene = std::to_string(track.idModelRoute);
  const auto archive = world_.content.file(AssetKind::Scene, scene);
  const auto car = std::ranges::find(table_.cars, kFirstCar, &RaceCarStat::ID);
  if (!archive || car == table_.cars.end()) return;
  race.drivers.emplace(Course(*archive, scene), world_.network.clock);
  // With six players or more no car is added, yet the drivers exist, because their course is still
  // needed for following the players.
  for (int place = int(race.racers.size()); place < kCars; ++place) race.drivers->add(place, car->maxSpeed);
}

bool Races::isAwaited(const Race& race, const Racer& racer) const {
  // Milliseconds in which he does nothing for the race, and in which nothing at all comes from him.
  constexpr std::array kPatience{55'000, 15'000, 15'000, 60'000}, kOfSilence{20'000, 15'000, 7'000, 7'000};
  constexpr int kOfNobody = 60'000, kAfterTheWinner = 30'000 / kReportMilliseconds, kOfAll = 300'000;
  // Whoever is further than the race has done his part, and whoever is behind it was given up in
  // an earlier stage.
  if (racer.hasLeft || racer.stage != race.stage) return false;
  const auto isFurther = [&](const Racer& each) { return !each.hasLeft && each.stage > race.stage; };
  // Patience is shorter once somebody is kept waiting: by one who is further before the start, by
  // the first finisher while driving, and in any case during the results.
  const bool doesOneWait = race.stage < Driving ? std::ranges::any_of(race.racers, isFurther)
                                                : race.stage > Driving || race.fastest != 0;
  // The first finish starts the patience afresh, so nobody is dropped for a pause that lay before
  // it.
  const int64_t now = world_.network.clock.milliseconds(), since = std::max(race.since, race.wonAt);
  const int patience = doesOneWait ? kPatience[race.stage] : kOfNobody, ofSilence = kOfSilence[race.stage];
  // Only reports from the track set heardAt. While loading it is 0, and the time runs from the
  // beginning of the stage.
  if (now - std::max(racer.heardAt, since) > patience) return false;
  // The line of whoever has won may have hung as well.
  if (doesOneWait && now - race.wonAt > ofSilence && !world_.isHeard(racer.id, ofSilence)) return false;
  // After the first finish the rest have 300 more reports: if he needed 900, they are awaited up
  // to 1,199. Five minutes by the clock end it as well, for phones that report slowly.
  return race.stage != Driving || race.fastest == 0 ||
         (racer.reports < race.fastest + kAfterTheWinner && now - race.wonAt < kOfAll);
}

// Somebody silent sends nothing that could call goOn, so a timer does. It is set again before
// goOn, because the race may be gone after that.
void Races::watch(Race& race) {
  constexpr int kEvery = 1'000;
  race.clock = world_.network.timer(kEvery, [this, &race] {
    watch(race);
    goOn(race);
  });
}

// Can pass several stages in one call: when all have left, none is awaited in any stage and the
// race runs through to its end at once.
void Races::goOn(Race& race) {
  while (std::ranges::none_of(race.racers, [&](const Racer& each) { return isAwaited(race, each); })) {
    begin(race, Stage(race.stage + 1));
    if (race.stage != Over) continue;
    // Copied, since the plan goes with the race. whenOver is called after the removal, so that of
    // finds no race at this place by then.
    const Place place = race.plan.place;
    all_.remove_if([&](const Race& each) { return &each == &race; });
    return whenOver(place);
  }
}

void Races::begin(Race& race, Stage stage) {
  constexpr int32_t kEverybody = -1;
  constexpr int kSeconds = 5;
  race.stage = stage;
  // Patience and the time of the race both count from here. For the driving stage this includes
  // the countdown.
  race.since = world_.network.clock.milliseconds();
  if (stage == Preparing) tell(race, Reply(Cmd::LOADED_DANCE).i(kEverybody));
  if (stage == Driving) tell(race, Reply(Cmd::RACE_SCR).b(raceKinds::CountDown).b(kSeconds));
  if (stage != Results) return;
  for (Player* const each : world_.at(race.plan.place)) each->takesPart = Event::None;
  sendStandings(race);
  // Whoever was still driving now counts as looking at the results. Left at Driving, he would not
  // be awaited, and the race could end before he had seen them. This comes after the standings,
  // which don't depend on it.
  for (Racer& each : race.racers)
    if (each.stage == Driving) each.stage = Results;
}

void Races::hearLoaded(Race& race, Racer& racer, Player&, Request& in) {
  // The larger stage wins, so a late or repeated message never takes a racer back. Any state but
  // Loaded means that he is done with the whole race.
  racer.stage = std::max(racer.stage, in.b("state") == loadedKinds::Loaded ? Preparing : Over);
  goOn(race);
}

void Races::hearReady(Race& race, Racer& racer, Player& player, Request& in) {
  const int type = in.b("type");
  if (type == raceKinds::Ready) racer.stage = std::max(racer.stage, Driving);
  if (type == raceKinds::Left) {
    // He gives up driving but stays in the room: hasLeft remains false, so the standings still
    // list him, as one who hasn't finished.
    racer.stage = std::max(racer.stage, Results);
    player.takesPart = Event::None;
    player.send(Reply(in.command).b(raceKinds::Left).t(words::youLeftTheRace));
  }
  goOn(race);
}

// Has to be called while player.place is still that of the race. The others may have been waiting
// for him alone, hence goOn.
void Races::leave(Player& player) {
  Race* const race = of(player);
  if (!race) return;
  for (Racer& each : race->racers)
    if (each.id == player.id) each.hasLeft = true;
  goOn(*race);
}

// --- On the track

namespace {

// Where a car is, as it is passed on.
struct State {
  // The fields must be read in the order in which they were sent. Positions are in tenths of a
  // unit, velocities in thousandths, the distance in hundredths and angles in degrees.
  explicit State(Request& in) : checkPoint(in.b("checkpoint")), lap(in.b("lap")) {
    for (int32_t& each : position) each = in.i("position");
    for (int32_t& each : angles) each = in.i("angle");
    for (int32_t& each : velocity) each = in.i("velocity");
    distance = in.i("distance");
  }
  State(const RaceDrivers::Pose& pose, int lap, float distance)
      : checkPoint(0), lap(lap), distance(int32_t(distance * 100)) {
    for (int axis = 0; axis < 3; ++axis) {
      angles[size_t(axis)] = int32_t(pose.angles[axis]);
      velocity[size_t(axis)] = int32_t(pose.velocity[axis] * 1'000);
    }
    setPlace(pose.position);
  }
  // Puts the racer's id in front and then keeps the order in which the request is read.
  Reply by(int32_t racer) const {
    Reply reply(Cmd::STATE_DANCE);
    reply.i(racer).b(checkPoint).b(lap);
    for (const auto* part : {&position, &angles, &velocity})
      for (const int32_t each : *part) reply.i(each);
    return std::move(reply.i(distance));
  }
  engine::Vec3 place() const { return engine::Vec3(position[0], position[1], position[2]) / 10.f; }
  void setPlace(engine::Vec3 place) {
    for (int axis = 0; axis < 3; ++axis) position[size_t(axis)] = int32_t(place[axis] * 10);
  }
  engine::Vec2 metresPerSecond() const { return engine::Vec2(velocity[0], velocity[2]) / 1'000.f; }
  // Measures the speed across the car's heading. At a yaw of 0 that is the x part alone, so 6,000
  // there is 6 and counts as sliding.
  bool isSliding() const {
    constexpr float kSideways = 5;
    const float yaw = glm::radians(float(angles[1]));
    return std::abs(glm::dot(metresPerSecond(), {std::cos(yaw), -std::sin(yaw)})) > kSideways;
  }
  bool isBoosted() const {
    constexpr float kWithoutNitro = 39;
    return glm::length(metresPerSecond()) > kWithoutNitro;
  }

  int checkPoint, lap;
  std::array<int32_t, 3> position, angles, velocity;
  int32_t distance;
};

// The first ones win more, and all win something who have driven.
std::vector<RewardItemInfo> prizesFor(int place, int millisecondsOfALap) {
  constexpr int16_t kClover = 3;
  constexpr int kLongestLap = 35'000;
  // An average lap above 35 seconds wins nothing, whatever the place.
  if (millisecondsOfALap > kLongestLap) return {};
  constexpr std::array kCoins{600, 400, 250}, kGems{5, 3, 1};
  if (place > int(kCoins.size())) return {{.type = RewardItemInfo::Coins, .numReward = 100}};
  // Places count from 1; a place of 0 would wrap around and read outside the arrays.
  const auto step = size_t(place - 1);
  std::vector<RewardItemInfo> prizes{{.type = RewardItemInfo::Coins, .numReward = kCoins[step]},
                                     {.type = RewardItemInfo::Gems, .numReward = kGems[step]}};
  if (place == 1) prizes.push_back({.type = RewardItemInfo::Item, .numReward = 1, .id = kClover, .time = 0});
  return prizes;
}

void give(World& world, Player& player, const RewardItemInfo& prize) {
  if (prize.type == RewardItemInfo::Coins) win(world, player, {Money::Coins, prize.numReward});
  if (prize.type == RewardItemInfo::Gems) win(world, player, {Money::Gems, prize.numReward});
  if (prize.type == RewardItemInfo::Item) goodsOf(world, player).give(Good::Item, prize.id, prize.numReward);
}

// Items alone carry an id before the number and a time after it, so a reader needs the type to
// know how long an entry is.
void write(Reply& reply, const std::vector<RewardItemInfo>& prizes) {
  reply.b(int(prizes.size()));
  for (const RewardItemInfo& each : prizes) {
    reply.b(each.type);
    if (each.type == RewardItemInfo::Item) reply.s(each.id);
    reply.i(each.numReward);
    if (each.type == RewardItemInfo::Item) reply.i(each.time);
  }
}

Reply& writeFinish(Reply& state, int place, const std::vector<RewardItemInfo>& prizes) {
  state.b(0).z(true).b(place);
  write(state, prizes);
  return state;
}

}  // namespace

// Haste makes the race's time run faster than the clock: at 10, one second counts as ten.
int64_t Races::milliseconds(const Race& race) const {
  return (world_.network.clock.milliseconds() - race.since + 1) * world_.network.haste;
}

// Farther than a car comes between two reports; pushed or falling too. Whoever is put back onto the road soon
// catches up.
static constexpr float kFarthest = 150;

void Races::drive(const Race& race, Racer& racer, engine::Vec3 to) const {
  constexpr float kToStart = 500;  // from the line
  const bool isFirst = racer.reports == 1;
  // Nothing is known of him before his first report, so he is measured from the start of the
  // course, with 500 units more allowed.
  if (isFirst && race.drivers) racer.at = race.drivers->course().spot(0).at;
  const engine::Vec3 way = to - racer.at;
  const float far = glm::length(way),
              most = kFarthest * float(world_.network.haste) + (isFirst ? kToStart : 0);
  // A jump is shortened, not refused: a report 600 units away, at a haste of 1, moves him 150
  // along the way there.
  racer.at = far > most ? racer.at + way * (most / far) : to;
  if (race.drivers) racer.driven = race.drivers->course().follow(racer.driven, racer.at);
}

// One after the other, once the car has been round. Clients count it a little before the line.
void Races::countLap(const Race& race, Racer& racer, int reported) const {
  constexpr float kBefore = 500;
  const auto laps = float(racer.lap + 1);
  const float reach = kBefore + kFarthest * float(world_.network.haste);
  // At a haste of 1 the reach is 650, so on a course of 3,000 units the first lap counts from
  // 2,350 driven.
  const bool isRound = !race.drivers || racer.driven + reach >= laps * race.drivers->course().length();
  // Adds one lap at most per report, however many are claimed. The second also needs 32 seconds
  // since the stage began.
  if (reported > racer.lap && isRound && milliseconds(race) >= int64_t(laps) * kShortestLap) ++racer.lap;
}

// Time is what a phone has driven, since it can be slower than the clock. Reports that come too fast aren't
// of one.
void Races::hearState(Race& race, Racer& racer, Player& player, Request& in) {
  constexpr int kPoints = 10;
  State state(in);
  if (race.stage != Driving || racer.stage != Driving) return;
  // After 50 accepted reports the next must wait until 5 seconds have passed. One that is dropped
  // doesn't renew heardAt either.
  if (int64_t(racer.reports) * kReportMilliseconds > milliseconds(race)) return;
  ++racer.reports;
  racer.heardAt = world_.network.clock.milliseconds();
  drive(race, racer, state.place());
  // The others are shown the place that was accepted, not the one that was sent.
  state.setPlace(racer.at);
  countLap(race, racer, state.lap);
  racer.distance = state.distance;
  racer.drift += state.isSliding() * kPoints;
  racer.boost += state.isBoosted() * kPoints;
  if (race.drivers)
    racer.where =
        race.drivers->whereIs(racer.at, float(state.distance) / 100, glm::length(state.metresPerSecond()));
  if (racer.lap < race.laps)
    world_.tellOthers(player, state.by(player.id));
  else
    finish(race, racer, player, state.by(player.id));
  driveOthers(race);
  goOn(race);
}

// They go on with whoever has driven for the longest time, but not faster than clocks do.
void Races::driveOthers(Race& race) {
  if (!race.drivers) return;
  // The cars follow the longest-driving player still on the track, so they stand still once none
  // is left there; sendStandings drives them the rest of the way.
  const int64_t passed = milliseconds(race) / kReportMilliseconds;
  int reports = 0;
  for (const Racer& each : race.racers)
    if (!each.hasLeft && each.stage == Driving) reports = std::max(reports, each.reports);
  while (race.driven < std::min<int64_t>(reports, passed)) driveOn(race, true);
}

void Races::driveOn(Race& race, bool isSeen) {
  std::vector<RaceDrivers::Other> players;
  for (const Racer& each : race.racers)
    if (!each.hasLeft && each.stage == Driving) players.push_back(each.where);
  race.drivers->drive(players);
  ++race.driven;
  for (RaceDrivers::Car& car : race.drivers->cars) {
    // A car at the finish has had its last message and keeps its place.
    if (car.isThere) continue;
    Reply state = State(race.drivers->pose(car), car.lap, race.drivers->distance(car)).by(car.id);
    car.isThere = car.lap >= race.laps;
    if (car.isThere) {
      race.arrived.push_back(
          {.id = car.id, .reports = timeAtFinish(race, race.driven), .place = ++race.finished});
      writeFinish(state, race.finished, {});
    }
    if (isSeen) tell(race, state);
  }
}

// --- The end

// Never less than the laps need, nor than whoever was there before has needed.
int Races::timeAtFinish(Race& race, int reports) const {
  // In reports: three laps at a haste of 1 give 480. Keeping the latest makes the times rise with
  // the places.
  const int least = race.laps * kShortestLap / kReportMilliseconds / world_.network.haste;
  return race.latest = std::max({race.latest, reports, least});
}

void Races::finish(Race& race, Racer& racer, Player& player, const Reply& state) {
  racer.stage = Results;
  racer.place = ++race.finished;
  racer.reports = timeAtFinish(race, racer.reports);
  // Set by the first player only, even if a car was there before him; isAwaited measures the
  // others by it.
  if (race.fastest == 0) race.fastest = racer.reports, race.wonAt = racer.heardAt;
  const auto told = [&](const std::vector<RewardItemInfo>& prizes) {
    Reply reply = state;
    return writeFinish(reply, racer.place, prizes);
  };
  const std::vector<RewardItemInfo> prizes =
      prizesFor(racer.place, racer.reports * kReportMilliseconds / race.laps);
  player.send(told(prizes));
  // The others learn of his place, but not of his prizes.
  world_.tellOthers(player, told({}));
  for (const RewardItemInfo& each : prizes) give(world_, player, each);
  ++deeds(player).finishes;
  if (racer.place == 1 && !prizes.empty()) ++deeds(player).races;
}

// Those who have finished, then the others as far as they have come. Nobody waits for the computer: how it
// would have ended is known.
void Races::sendStandings(Race& race) {
  // Ten minutes in tenths of a second, so that a car that never arrives can't keep the loop going.
  // Such a car is missing from the standings.
  constexpr int kLongest = 6'000;
  while (race.drivers && race.arrived.size() < race.drivers->cars.size() && race.driven < kLongest)
    driveOn(race, false);
  std::vector<Racer> standings = race.racers;
  standings.insert(standings.end(), race.arrived.begin(), race.arrived.end());
  // Whoever left after finishing keeps his line.
  std::erase_if(standings, [](const Racer& each) { return each.hasLeft && each.place == 0; });
  std::ranges::sort(standings, [](const Racer& a, const Racer& b) {
    // Finishers come first, by place. Among the rest more laps win, then the greater distance: lap
    // 1 with 500 stands before lap 1 with 300.
    if (a.place != 0 || b.place != 0) return a.place != 0 && (b.place == 0 || a.place < b.place);
    return std::tie(a.lap, a.distance) > std::tie(b.lap, b.distance);
  });
  Reply reply(Cmd::FINISH_INFO);
  reply.b(int(standings.size()));
  for (const Racer& each : standings) {
    const bool hasFinished = each.place != 0;
    reply.i(each.id).z(hasFinished).l(hasFinished ? int64_t(each.reports) * kReportMilliseconds : 0);
    reply.i(each.drift).i(each.boost).i(each.drift + each.boost);
  }
  tell(race, reply);
}

}  // namespace server
