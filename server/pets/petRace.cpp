// The pet race: every two minutes, for those in the arena. The server decides all of it beforehand; the
// client only plays it.
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <set>
#include <utility>

#include "client/base/amounts.h"
#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/pets/kinds.h"
#include "content/places/petTrack.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/Single.h"
#include "server/money.h"
#include "server/news.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/texts/money.h"
#include "server/texts/pets.h"
#include "server/trade.h"

namespace server {

namespace petTrack = content::petTrack;
static constexpr size_t kRacers = petTrack::kLanes;
// Unless the console starts the race sooner, bets are open for 80 seconds, which leaves 40 for the
// race and the payment before the next round.
static constexpr int kRound = 120, kBetting = 80;  // seconds

struct PetRaces {
  int64_t won = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PetRaces, won)
static const Kept<PetRaces> races("petRaces");

namespace {

struct Racer {
  int kind;
  std::string_view name;
  int form = 50, health = 50, odds = 3, chance = 16;
};

// A round goes through next, start and payOut, driven by timers. next opens the bets, start takes
// the money and fixes the runs and the winner, and payOut pays from the same bets_ and winner_.
// wonBy has a meaning only after start, since until then winner_ is left over from the round
// before.
class Race {
 public:
  explicit Race(World& world) : world_(world) { next(); }
  void tell(Player& player);
  void bet(Player& player, Request& in);
  void tellTop(Player& player);
  void welcome(Player& player) { player.send(announcement(player, kBrings)); }
  void start(int wanted = 0);  // who has to win; 0: the fastest
  void payOut();               // once

 private:
  enum State { kOpens, kTellsTime, kBrings = 4 };
  using Bets = std::array<int32_t, kRacers>;
  static int64_t total(const Bets& bets) {
    int64_t sum = 0;
    for (const int32_t each : bets) sum += each;
    return sum;
  }
  struct Leg {
    float speed;
    int pause = 0;  // twentieths of a second before it, on the spot
  };
  using Run = std::vector<Leg>;

  int random(int from, int below) { return world_.network.clock.random(from, below); }
  int secondsLeft(int until) const { return int(std::max<int64_t>(begun_ + until - now(), 0)); }
  int64_t now() const { return world_.network.clock.milliseconds() / 1000; }
  std::vector<Player*> watching() const;
  Reply announcement(const Player& player, int state);
  void next();
  Run runOf(const Racer& racer);
  static float timeOf(const Run& run);
  int32_t wonBy(const Bets& bets) const;
  void writeRun(Reply& reply, size_t racer) const;

  World& world_;
  int id_ = 0;
  int64_t begun_ = 0;  // seconds
  bool isRunning_ = false;
  size_t winner_ = 0;
  std::array<Racer, kRacers> racers_{
      {{1, "Biscuit"}, {2, "Mochi"}, {3, "Clover"}, {4, "Maple"}, {5, "Bao"}, {7, "Aurora"}}};
  std::array<Run, kRacers> runs_;
  std::map<int32_t, Bets> bets_;       // by the player's id
  std::set<int32_t> curious_;          // who have opened the board or bet, and want to see it
  std::map<int32_t, int64_t> seeing_;  // who were there at the start, and on which line: they are told by it
};

// --- What they run

constexpr int kLegs = 6, kBegs = 1003;  // kBegs: an action
// timeOf needs it positive, so kStart must be larger than kFinish. writeRun subtracts it leg by
// leg and so arrives at kFinish.
constexpr float kLegLength = (petTrack::kStart - petTrack::kFinish) / kLegs;

// --- A round

std::vector<Player*> Race::watching() const {
  std::vector<Player*> all;
  for (Player* each : world_.connected())
    if (each->place.room == maps::kPetArena) all.push_back(each);
  return all;
}

void Race::next() {
  ++id_;
  // Set before welcome is called below, since the announcement counts its seconds from here.
  begun_ = now();
  isRunning_ = false;
  bets_.clear();
  curious_.clear();
  int all = 0;
  for (Racer& each : racers_) {
    each.form = random(40, 100);
    each.health = random(60, 100);
    all += each.form;
  }
  // A second pass, because a share needs the sum of the forms. With a form of 70 out of 420 the
  // chance is 16 and the odds are 90 / 16, so 5; a form of 40 gives 9, then 10, which is cut to 9.
  for (Racer& each : racers_) {
    each.chance = each.form * 100 / all;
    each.odds = std::clamp(90 / std::max(each.chance, 1), 2, 9);
  }
  for (Player* each : watching()) welcome(*each);
  // The two timers are set together. If the console has started the race already, start finds it
  // running and returns.
  world_.network.after(kBetting * 1000, [this] { start(); });
  world_.network.after(kRound * 1000, [this] { next(); });
}

Reply Race::announcement(const Player& player, int state) {
  constexpr int kSize = 20, kCoins = 1;
  constexpr int32_t kAmounts[] = {100, 500, 1'000};
  Reply reply(Cmd::PET_ARENA);
  reply.b(petRaceKinds::Round).b(state).s(secondsLeft(kBetting)).s(id_).b(int(kRacers));
  const Bets own = bets_.contains(player.id) ? bets_.at(player.id) : Bets{};
  for (size_t i = 0; i < kRacers; ++i) {
    const Racer& each = racers_[i];
    reply.i(0).s(int(i) + 1).s(each.kind).u(each.name).s(0).s(0).b(kSize);
    reply.b(each.chance).b(each.odds).b(each.form).b(each.health).i(own[i]).b(0);
  }
  reply.b(kCoins).b(int(std::size(kAmounts)));
  for (const int32_t amount : kAmounts) reply.i(amount);
  return reply;
}

void Race::tell(Player& player) {
  if (player.place.room != maps::kPetArena) return;
  // Opening the board while bets are taken counts as interest in the race. During the race the
  // player gets the time until the next round and is not noted.
  if (!isRunning_) {
    curious_.insert(player.id);
    return player.send(announcement(player, kOpens));
  }
  player.send(Reply(Cmd::PET_ARENA).b(petRaceKinds::Round).b(kTellsTime).s(secondsLeft(kRound)));
}

// --- Bets: taken when the race starts

constexpr int kAll = -1;
Reply noBets() { return std::move(Reply(Cmd::PET_ARENA).b(petRaceKinds::Bet).s(kAll).i(0)); }

void Race::bet(Player& player, Request& in) {
  const int pet = in.s("pet");
  const int32_t amount = in.i("amount");
  if (isRunning_ || player.place.room != maps::kPetArena) return;
  curious_.insert(player.id);
  Bets& own = bets_[player.id];
  if (pet == kAll) {
    own = {};
    return player.send(noBets());
  }
  if (pet < 1 || size_t(pet) > kRacers || amount < 0) return;
  int32_t& now = own[size_t(pet) - 1];
  // The new amount replaces the one on the same pet, so that is taken out of the sum first. With
  // 1,000 coins and bets of 300 and 500, the 500 may become 700: 800 - 500 + 700 is just 1,000.
  // Nothing is taken from the purse yet.
  if (total(own) - now + amount > player.coins)
    refuse(player, words::notEnoughCoins);
  else if (!hasRoomFor(player, int64_t(amount) * racers_[size_t(pet) - 1].odds))
    refuse(player, words::purseIsFull);
  else
    now = amount;
  player.send(Reply(Cmd::PET_ARENA).b(petRaceKinds::Bet).s(pet).i(now));
}

// --- The race

Race::Run Race::runOf(const Racer& racer) {
  constexpr float kUsual = 1;  // units a physics step
  Run run;
  // Luck weighs far more than form: a form of 50 gives 1.05, which is then multiplied by 0.75 up
  // to about 1.3, drawn anew for each leg.
  for (int leg = 0; leg < kLegs; ++leg)
    run.push_back({(kUsual + float(racer.form) / 1000) * float(random(75, 130)) / 100});
  // Needs the upper bound of random to be left out: legs 1 to 5 can have the pause, and the first,
  // leg 0, has none.
  if (random(0, 3) == 0) run[size_t(random(1, kLegs))].pause = 20;  // it has seen a butterfly
  return run;
}

float Race::timeOf(const Run& run) {  // in physics steps
  float time = 0;
  // A twentieth of a second is 2.5 steps, at 50 steps a second: a pause of 20 adds 50 steps, which
  // is one second.
  for (const Leg& leg : run) time += kLegLength / leg.speed + float(leg.pause) * 2.5f;
  return time;
}

void Race::writeRun(Reply& reply, size_t racer) const {
  constexpr int kRuns = 2, kMostSeconds = 126;  // in twentieths
  constexpr float kBehind = 40;
  const float lane = petTrack::middleOf(int(racer));
  const Run& run = runs_[racer];
  // A pause is written as an entry of its own before its leg, so 6 legs with one pause make a
  // count of 7. The count has to match what the loop writes.
  const auto pauses = std::ranges::count_if(run, [](const Leg& leg) { return leg.pause > 0; });
  reply.s(int(racer) + 1).s2({petTrack::kStart + kBehind, lane}).s2({petTrack::kStart, lane});
  reply.s2({petTrack::kFinish, lane}).s(80).b(int(run.size()) + int(pauses));
  float x = petTrack::kStart;
  for (const Leg& leg : run) {
    if (leg.pause > 0) reply.s(0).s(kBegs).b(leg.pause).s(0).s2({x, lane}).s(0);
    x -= kLegLength;
    reply.s(int(std::lround(leg.speed * 100))).s(kRuns).b(kMostSeconds).s(0).s2({x, lane});
    reply.s(&leg == &run.back() ? 0 : int(racer % 2 ? 6 : -6));
  }
}

int32_t Race::wonBy(const Bets& bets) const {
  return int32_t(std::min<int64_t>(int64_t(bets[winner_]) * racers_[winner_].odds, INT32_MAX));
}

// Rounded down: of 255 the fee is 25 and 230 are left, and below 10 there is none.
constexpr int32_t feeOf(int32_t won) { return won / 10; }  // the arena keeps a tenth

void Race::start(int wanted) {
  if (isRunning_) return;
  constexpr int kCoins = 1;
  const engine::Vec3 besideTheCup{-62, 10, 108};
  isRunning_ = true;
  for (size_t i = 0; i < kRacers; ++i) runs_[i] = runOf(racers_[i]);
  // The fastest run is found first, and then changes places with that of the wanted pet. With 3
  // wanted and the first pet fastest, runs 0 and 2 are swapped; without a wish the winner swaps
  // with itself and nothing changes.
  const auto first = std::ranges::min_element(runs_, {}, timeOf);
  winner_ = size_t(wanted > 0 ? wanted - 1 : first - runs_.begin());
  std::swap(*first, runs_[winner_]);

  for (auto& [id, bets] : bets_) {
    Player* const player = world_.find(id);
    if (!player || total(bets) == 0) continue;
    const Price staked{Money::Coins, int32_t(total(bets))};
    // The stakes are taken only here, so the coins may be gone since the bet was made. Then the
    // bets are set to zeros, which keeps the player out of payOut, and he is told.
    const Text why = tryTrade(world_, *player, {.price = staked, .isSeenAlready = true, .later = Later::Bet},
                              [] { return given; });
    if (why.empty()) continue;
    bets = {};
    player->send(noBets());
    tellSurely(*player, words::betsAreOff);
  }
  // It takes the whole screen: from nobody who has come to the arena for something else.
  seeing_.clear();
  for (Player* each : watching()) {
    if (!curious_.contains(each->id)) continue;
    seeing_[each->id] = each->peer->number;
    const Bets bets = bets_.contains(each->id) ? bets_.at(each->id) : Bets{};
    // What is shown is already the final sum: 500 on the winner at odds of 5 and 100 on another
    // pet are 600 staked, 2,500 won, a fee of 250 and 2,250 received.
    const int32_t won = wonBy(bets), fee = feeOf(won);
    Reply reply(Cmd::PET_ARENA);
    reply.b(petRaceKinds::Race).b(int(kRacers));
    for (size_t i = 0; i < kRacers; ++i) writeRun(reply, i);
    reply.s2({petTrack::kStart, 0}).s(int(winner_) + 1).s(kBegs).s(0).s3(besideTheCup);
    reply.i(int32_t(total(bets))).i(won).i(fee).i(won - fee).b(kCoins);
    each->send(reply);
  }
  constexpr int kBeforeTheStart = 5;
  // Five seconds before the start, then the winner's steps at 50 a second. The timer has to fire
  // before next, which clears the bets.
  const int seconds = kBeforeTheStart + int(timeOf(runs_[winner_]) / 50);
  world_.network.after(seconds * 1000, [this] { payOut(); });
}

void Race::payOut() {
  if (!isRunning_) return;
  for (auto& [id, bets] : bets_) {
    Player* const player = world_.find(id);
    const int32_t won = wonBy(bets), received = won - feeOf(won);
    if (!player || total(bets) == 0) continue;
    // His client goes on with it wherever he goes, but forgets it with its line.
    const auto seen = seeing_.find(id);
    // True only if he is connected on the very line on which the race was sent to him. Who was not
    // shown it, or has come back on another line, is told with tellSurely instead.
    const bool isWatching = seen != seeing_.end() && player->peer && player->peer->number == seen->second;
    win(world_, *player, {Money::Coins, received}, {.isSeenAlready = isWatching});
    hasCome(*player, Later::Bet);
    if (received > 0) races(*player).won += received;
    const Text winner = Text::plain(std::string(racers_[winner_].name));
    (isWatching ? tellUnlessHeard : tellSurely)(
        *player, received > 0 ? words::betIsWon(winner, amountInFull(received)) : words::betIsLost(winner));
  }
  // Makes a second call in the same round pay nothing, be it from the console or from the timer.
  bets_.clear();
}

void Race::tellTop(Player& player) {
  constexpr size_t kShown = 10;
  std::vector<const Player*> best;
  for (auto& [id, each] : world_.players())
    if (races(each).won > 0) best.push_back(&each);
  std::ranges::stable_sort(best, std::greater(), [](const Player* each) { return races(*each).won; });
  if (best.size() > kShown) best.resize(kShown);
  Reply reply(Cmd::PET_ARENA);
  reply.b(petRaceKinds::Best).t(words::mostWinnings);
  // An empty list still gets one line, with the count of 1 that belongs to it.
  if (best.empty()) return player.send(reply.b(1).t(words::nobodyHasWon));
  reply.b(int(best.size()));
  for (const Player* each : best) reply.u(each->name + "  " + amountInFull(races(*each).won));
  player.send(reply);
}

constexpr int32_t kBookmaker = 2'000'000'103;
const Residents people{{.id = kBookmaker,
                        .name = words::auntieHoa,
                        .gender = genders::Girl,
                        .parts = {31, 260, 213, 218, 219},
                        .room = maps::kPetArena,
                        .position = {50, 0, 104},
                        .angle = 0,
                        .lines = {words::betsPlease, words::neverBetLastCoin}}};

const Single<Race> petRace;
const MenuEntries bets{{MenuOf::Person, kBookmaker, content::kMenuBet, words::bet,
                        [](World& world, Player& player, int32_t) { petRace(world).tell(player); }}};

const Feature feature([](World& world) {
  world.add(PlaceRow{.room = maps::kPetArena});
  Race& race = petRace(world);
  world.whenJoining.push_back([&race](Player& player) {
    if (player.place.room == maps::kPetArena) race.welcome(player);
  });
  world.on(Cmd::PET_ARENA, {petRaceKinds::Round}, [&race](Player& player, Request& in) {
    in.s("race");
    race.tell(player);
  });
  world.on(Cmd::PET_ARENA, {petRaceKinds::Bet},
           [&race](Player& player, Request& in) { race.bet(player, in); });
  world.console("race", "[WINNER] (of the pets, now)", [&race](engine::Arguments& in) {
    const double winner = in.empty() ? 0 : in.number();
    // 0 passes and leaves the win to the fastest. Fractions are cut afterwards, so 2.5 means pet
    // 2.
    if (winner < 0 || winner > kRacers) throw std::invalid_argument("there is no such pet");
    race.start(int(winner));
    return "they run";
  });
  world.console("raceEnds", "(the winnings are paid now)", [&race](engine::Arguments&) {
    race.payOut();
    return "paid";
  });
  world.on(Cmd::PET_ARENA, {petRaceKinds::Best}, [&race](Player& player, Request&) { race.tellTop(player); });
});

}  // namespace
}  // namespace server
