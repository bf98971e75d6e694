// Weddings: who is led to which, and the ceremony that all in the hall see.
#include "server/wedding/weddings.h"

#include <algorithm>
#include <list>
#include <map>
#include <set>
#include <tuple>
#include <utility>

#include "client/base/genders.h"
#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/wedding/kinds.h"
#include "content/places/weddingHall.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/Single.h"
#include "server/Things.h"
#include "server/characters/actionIds.h"
#include "server/dance/danceRooms.h"
#include "server/family/family.h"
#include "server/people/residents.h"
#include "server/pets/pets.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/wedding.h"
#include "server/wedding/ceremony.h"

namespace server {

namespace {

constexpr int kHall = maps::kFirstWedding;
constexpr engine::Vec3 kDoor{0, 0, 150};
enum State : int8_t { kWelcome = 1, kCeremony, kDance };
constexpr int kOver = 99;  // the step after the last one

struct Party {
  int32_t groom = 0, bride = 0;
  int board = 0;  // 0: nobody has come yet
  State state = kWelcome;
  int64_t since = 0;                   // milliseconds: of the ceremony
  Timer dance = {};                    // until the ceremony can be over
  int step = -1;                       // that plays
  Timer quiet = {};                    // until it begins: each who is new puts that off
  Timer longest = {};                  // the couple waits only so long after both are there
  std::set<int32_t> visitors = {};     // whom the gate leads back here
  std::vector<int32_t> guests = {};    // who have a seat
  std::map<int32_t, Timer> late = {};  // their clients still build the hall, and don't show the ceremony yet
  std::vector<int32_t> behind = {};    // came during the ceremony, and sit behind the guests

  bool isOf(const Player& player) const { return player.id == groom || player.id == bride; }
};

// For the dance. The cake stands behind all dancers, beside the arch.
std::vector<Thing> decoration() {
  int32_t id = kPianoOfHall;
  const auto at = [&id](int16_t model, engine::Vec2 place) {
    return Thing{.record = {.ID = ++id, .IDmodel = model, .position = {place.x, 0, place.y}}};
  };
  std::vector<Thing> all{at(content::kPartyCake, content::kCakeAt)};
  for (const engine::Vec2 place : content::kBalloonsAt) all.push_back(at(content::kPartyBalloons, place));
  return all;
}

class Weddings {
 public:
  explicit Weddings(World& world) : world_(world) {
    world.on(Cmd::WEDDING, {weddingKinds::Hall}, [this](Player& player, Request&) { enter(player); });
    world.on(Cmd::WEDDING, {weddingKinds::Reached},
             [this](Player& player, Request& in) { report(player, in.b("step")); });
    world.whenJoining.push_back([this](Player& player) { welcome(player); });
    world.whenLeaving.push_back([this](Player& player) {
      if (player.place.room == kHall) player.send(petsShown(true));
      Party* const party = partyAt(player.place);
      if (!party || player.comesAgain) return;
      tellOfMissing(*party, player, words::ceremonyWaitsFor(player.name));
      if (player.online()) goOnWithout(*party, player);
    });
    world.whenAway.push_back([this](Player& player) {
      for (const Party& each : parties_) tellOfMissing(each, player, words::noCeremonyWithout(player.name));
      if (Party* const party = partyAt(player.place)) goOnWithout(*party, player);
    });
    // A phone that has slept would play it from the beginning, and all others would wait to dance.
    world.whenBack.push_back([this](Player& player) {
      const Party* const party = partyAt(player.place);
      if (party && player.takesPart == Event::Ceremony) show(*party, player.id);
    });
  }

  // The one who is a boy, if one is, stands on the left.
  void prepare(Player& one, Player& other) {
    const bool isTurned = one.gender == genders::Girl && other.gender != genders::Girl;
    Player &groom = isTurned ? other : one, &bride = isTurned ? one : other;
    std::erase_if(parties_, [&](const Party& earlier) { return earlier.isOf(one) || earlier.isOf(other); });
    parties_.push_back({.groom = groom.id, .bride = bride.id});
  }

  // They are no couple any more, and nobody waits for them.
  void callOff(const Player& player) {
    for (const Party& each : parties_) {
      const auto guests = guestsOf(each);
      if (!each.isOf(player) || guests.empty()) continue;
      if (each.state == kDance) tellOfDance(world_, *guests.front());  // one of them is the host now
      if (each.state != kWelcome) continue;
      for (const Player* const guest : guests)
        if (!each.isOf(*guest)) tellAside(*guest, words::noWeddingOf(coupleOf(each).names));
    }
  }

  // Also before all are there.
  std::string beginNow(engine::Arguments& in) {
    const Player* const partner = world_.findByName(in.rest());
    for (Party& each : parties_) {
      if (!partner || !each.isOf(*partner)) continue;
      const auto late = std::exchange(each.late, {});
      if (each.state == kWelcome) return begin(each), "";
      for (const auto& [id, timer] : late) show(each, id);
      return "";
    }
    return "marries nobody";
  }

 private:
  std::vector<Player*> guestsOf(const Party& party) const { return world_.at({kHall, party.board}); }
  bool isThere(const Party& party, int32_t id) const {
    const auto guests = guestsOf(party);
    return std::ranges::find(guests, id, &Player::id) != guests.end();
  }
  Party* partyAt(const Place& place) {
    const auto found = std::ranges::find(parties_, place.board, &Party::board);
    return place.room != kHall || found == parties_.end() ? nullptr : &*found;
  }

  Couple coupleOf(const Party& party) const {
    const auto nameOf = [this](int32_t id) {
      const Player* const player = world_.find(id);
      return player ? player->name : "";
    };
    return {party.groom, party.bride, words::coupleNames(nameOf(party.groom), nameOf(party.bride)),
            party.guests};
  }

  bool hasToCelebrate(int32_t groom, int32_t bride) const {
    const Player* const one = world_.find(groom);
    return one && marriages(*one).spouse == bride && !marriages(*one).hasCelebrated;
  }

  // The hall opens to the first who comes, and closes behind the last. Then it is as it was.
  void open(Party& party, const Player& opener) {
    const auto isTheirs = [this, groom = party.groom, bride = party.bride] {
      return hasToCelebrate(groom, bride);
    };
    const int board = openRoomToDance(world_, opener, kHall, {{party.groom, party.bride}, isTheirs});
    for (const Thing& each : decoration()) world_.things->remove({kHall, board}, each.record.ID);
    for (Party& each : parties_)
      if (each.board == board) each.board = 0;
    party.board = board;
  }

  bool isOver(const Party& party) const {
    const Player* const groom = world_.find(party.groom);
    return party.state == kWelcome ? !groom || marriages(*groom).spouse != party.bride
                                   : guestsOf(party).empty();
  }
  // Guests would wait in vain for a couple that sleeps.
  bool isOpen(const Party& party) const {
    const auto isOnline = [this](int32_t id) { return world_.find(id) && world_.find(id)->online(); };
    return party.state != kWelcome || (isOnline(party.groom) && isOnline(party.bride));
  }

  // After the server was away, or when both have lost their connection during the ceremony. A guest may come
  // before them.
  void prepareAgain() {
    for (Player* const each : world_.online()) {
      Player* const spouse = spouseOf(world_, *each);
      if (!spouse || marriages(std::as_const(*each)).hasCelebrated) continue;
      if (std::ranges::none_of(parties_, [&](const Party& party) { return party.isOf(*each); }))
        prepare(*each, *spouse);
    }
  }

  // They have celebrated once both are there while all dance.
  void remember(const Party& party) {
    if (party.state != kDance || !isThere(party, party.groom) || !isThere(party, party.bride)) return;
    for (const int32_t id : {party.groom, party.bride}) marriages(*world_.find(id)).hasCelebrated = true;
  }

  // Its hall may be full, or the couple has put him out.
  bool letsIn(const Party& party, const Player& player) const {
    return guestsOf(party).empty() || world_.place(kHall)->gate(player, party.board, "").empty();
  }

  // One's own wedding, then that where one was, then the one whose couple is there, then that of friends,
  // then the latest. While the partner is away, others come before one's own.
  Party* partyFor(const Player& player) {
    const auto rank = [&](const Party& party) {
      const Player *const groom = world_.find(party.groom), *const bride = world_.find(party.bride);
      const bool isFriend = (groom && areFriends(player, *groom)) || (bride && areFriends(player, *bride));
      const bool isOwn = party.isOf(player) && (!isLeft(party) || hasToCelebrate(party.groom, party.bride));
      return std::tuple(isOpen(party), letsIn(party, player), isOwn, wasAt(party, player),
                        isThere(party, party.groom) + isThere(party, party.bride), isFriend);
    };
    Party* best = nullptr;
    for (Party& each : parties_)
      if ((isOpen(each) || each.isOf(player)) && (!best || rank(each) >= rank(*best))) best = &each;
    return best;
  }

  // An empty hall holds nobody, nor does a party whose couple has gone home.
  bool wasAt(const Party& party, const Player& player) const {
    return party.visitors.contains(player.id) && !guestsOf(party).empty() && !isLeft(party);
  }
  bool isLeft(const Party& party) const {
    return party.state == kDance && !isThere(party, party.groom) && !isThere(party, party.bride);
  }

  void enter(Player& player) {
    std::erase_if(parties_, [this](const Party& each) { return isOver(each); });
    prepareAgain();
    Party* const party = partyFor(player);
    if (!party) return player.send(Reply(Cmd::ME_JOIN_PARK).s(kHall).s(-1).t(words::nobodyMarriesNow));
    if (guestsOf(*party).empty()) open(*party, player);
    player.send(Reply(Cmd::WEDDING)
                    .b(weddingKinds::Hall)
                    .i(party->groom)
                    .i(party->bride)
                    .s(maps::kWeddingHall)
                    .b(party->state));
    join(world_, player, kHall, party->board, placeFor(*party, player));
  }

  static engine::Vec3 placeFor(Party& party, const Player& player) {
    if (party.state != kCeremony || party.isOf(player)) return kDoor;
    const auto indexIn = [&](const std::vector<int32_t>& all) {
      return int(std::ranges::find(all, player.id) - all.begin());
    };
    const int guests = int(party.guests.size());
    int number = indexIn(party.guests);
    if (number == guests) {
      number += indexIn(party.behind);
      if (number == guests + int(party.behind.size())) party.behind.push_back(player.id);
    }
    return number < kSeatsInHall ? placeOnBench(number) : kDoor;
  }

  // Clients build one body after the other: the script comes when all are there. Whoever goes out and in puts
  // nothing off, and for new guests the couple waits only so long.
  void welcome(Player& player) {
    constexpr int kPatience = 10'000, kLongest = 30'000;
    Party* const party = partyAt(player.place);
    if (!party) return;
    remember(*party);
    const bool isNew = !party->visitors.contains(player.id);
    for (Party& each : parties_) each.visitors.erase(player.id);
    party->visitors.insert(player.id);
    party->late.erase(player.id);
    if (party->state == kDance) return tellWhomPartyLacks(*party, player);
    if (party->state == kWelcome) tellWhoIsMissing(*party, player);
    party->late[player.id] = world_.network.timer(kPatience, [this, party, id = player.id] {
      party->late.erase(id);
      if (party->state != kWelcome) show(*party, id);
    });
    if (party->state == kCeremony && player.position != kDoor) sitDownSoon(player);
    const auto begins = [this, party] { beginIfBothAreThere(*party); };
    if (isNew || party->isOf(player)) party->quiet = world_.network.timer(kPatience, begins);
    if (party->isOf(player)) party->longest = world_.network.timer(kLongest, begins);
  }

  void beginIfBothAreThere(Party& party) {
    if (party.state == kWelcome && !isOver(party) && isThere(party, party.groom) &&
        isThere(party, party.bride))
      begin(party);
  }

  // Whoever waits knows for whom, and so does the partner who lets the other one wait.
  void tellWhoIsMissing(const Party& party, const Player& player) const {
    const bool hasGroom = isThere(party, party.groom), hasBride = isThere(party, party.bride);
    if (hasGroom && hasBride) return;
    if (hasGroom == hasBride) return tellAside(player, words::ceremonyWaitsFor(coupleOf(party).names));
    const Player* const late = world_.find(hasGroom ? party.bride : party.groom);
    if (!late) return;
    tellAside(player, words::ceremonyWaitsFor(late->name));
    if (party.isOf(player) && late->peer) tellAside(*late, words::waitsForYouInHall(player.name));
  }

  // To those who would wait in vain.
  void tellOfMissing(const Party& party, const Player& player, const Text& text) const {
    if (party.state != kWelcome || !party.isOf(player)) return;
    for (const Player* const each : guestsOf(party))
      if (each != &player) tellAside(*each, text);
  }

  // Only the couple begins its first dance.
  bool lacksCouple(const Party& party, const Player* leaves = nullptr) const {
    const auto isHere = [&](int32_t id) {
      const Player* const one = world_.find(id);
      return one != leaves && isThere(party, id) && one->online();
    };
    return hasToCelebrate(party.groom, party.bride) && !isHere(party.groom) && !isHere(party.bride);
  }
  void tellWhomPartyLacks(const Party& party, const Player& guest) const {
    if (lacksCouple(party)) tellAside(guest, words::partyWaitsFor(coupleOf(party).names));
  }

  bool isWatched(const Party& party, const Player* leaves = nullptr) const {
    return std::ranges::any_of(guestsOf(party), [&](const Player* each) {
      return each != leaves && each->online() && each->takesPart == Event::Ceremony;
    });
  }

  // Whoever still watches the ceremony reads afterwards that the couple has gone.
  void goOnWithout(Party& party, const Player& player) {
    const bool isWatchedOn = isWatched(party, &player);
    if (party.state == kCeremony && guestsOf(party).size() > 1 && !isWatchedOn) beginDance(party);
    if (party.state == kWelcome || !party.isOf(player) || !lacksCouple(party, &player)) return;
    for (const Player* const each : guestsOf(party))
      if (each != &player && each->takesPart != Event::Ceremony)
        tellAside(*each, words::partyWaitsFor(coupleOf(party).names));
  }

  // Once the hall stands around the guest.
  void sitDownSoon(const Player& guest) {
    constexpr int kSoon = 3000, kAtPoint = 100;
    world_.network.after(kSoon, [this, id = guest.id, place = guest.place, at = guest.position] {
      Player* const player = world_.find(id);
      const Party* const party = partyAt(place);
      if (!player || player->place != place || !party || party->state != kCeremony) return;
      player->sitting = {kAtPoint, kSit, kToAltar, {at.x, at.z}};
      Reply reply(Cmd::SET_ACTION);
      reply.i(id).s(kAtPoint).s(kSit).s(kToAltar).s2(player->sitting.position).i(player->sitting.object);
      world_.tellAll(*player, reply);
    });
  }

  void begin(Party& party) {
    party.state = kCeremony;
    party.since = world_.network.clock.milliseconds();
    party.step = 0;
    for (Player* each : guestsOf(party)) {
      each->takesPart = Event::Ceremony;
      const bool isGuest = !party.isOf(*each);
      const auto seat = int(party.guests.size());
      if (isGuest) party.guests.push_back(each->id);
      const engine::Vec3 beside{each->id == party.groom ? -7 : 7, 0, 0};
      each->position = !isGuest ? kAltar + beside : seat < kSeatsInHall ? placeOnBench(seat) : kDoor;
      each->angle = isGuest ? kToAltar : 0;
      if (isGuest && seat < kSeatsInHall) each->loop = kSit;  // for those who come late
    }
    for (const Player* each : guestsOf(party))
      if (!party.late.contains(each->id)) play(party, *each, 0);
  }

  // Whoever comes late sees what is still to come, be it the party alone.
  void show(const Party& party, int32_t id) {
    Player* const guest = world_.find(id);
    if (!guest || !isThere(party, id)) return;
    guest->takesPart = Event::Ceremony;
    play(party, *guest, party.step + 1);
  }

  // Pets would stand in the picture.
  void play(const Party& party, const Player& guest, int step) {
    guest.send(petsShown(false));
    guest.send(ceremonyOf(coupleOf(party), step));
  }

  void report(Player& player, int step) {
    Party* const party = partyAt(player.place);
    if (!party || player.takesPart == Event::None) return;
    if (step != kOver) {
      if (party->isOf(player)) party->step = std::max(party->step, step);
      return;
    }
    player.send(petsShown(true));
    if (player.takesPart != Event::Ceremony) return;  // a dance has called her away from it
    player.sitting = {};
    player.loop = -1;
    player.takesPart = Event::None;
    if (party->isOf(player) || !isWatched(*party)) beginDance(*party);
    remember(*party);
    tellOfDance(world_, player);
    tellWhomPartyLacks(*party, player);
  }

  // A client that lacks one of the two says at once that all is over, and others still look at the altar.
  void beginDance(Party& party) {
    constexpr int64_t kShortest = 40'000;
    const int64_t passed = world_.network.clock.milliseconds() - party.since,
                  left = kShortest / world_.network.haste - passed;
    if (party.state != kCeremony) return;
    if (left > 0) {
      party.dance = world_.network.timer(left, [this, &party] { beginDance(party); });
      return;
    }
    party.state = kDance;
    party.step = kOver;
    for (const Thing& each : decoration()) world_.things->put({kHall, party.board}, each);
    remember(party);
  }

  World& world_;
  std::list<Party> parties_;  // which stay where they are, for their timers
};

const Single<Weddings> weddings;

const Residents people{{.id = kMasterOfCeremonies,
                        .name = words::masterAn,
                        .gender = genders::Boy,
                        .parts = {23, 404, 484, 465},
                        .room = kHall,
                        .position = kMasterStands,
                        .angle = kMasterLooks},
                       {.id = kPianist,
                        .name = words::pianistVinh,
                        .gender = genders::Boy,
                        .parts = {22, 351, 483, 465},
                        .room = kHall,
                        .position = {120, 0, -44}}};  // beside his piano, which others may play
const Thing piano{.record = {.ID = kPianoOfHall,
                             .type = DynamicRecord::Type_ActionInteractOffline,
                             .IDmodel = content::kWeddingPiano,
                             .position = {content::kPianoAt.x, 0, content::kPianoAt.y},
                             .actionInteract = kSit},
                  .asks = words::wouldYouLikeToPlay};

const Feature feature([](World& world) {
  Weddings& all = weddings(world);
  world.things->add(kHall, piano);
  world.console("wedding", "NAME (the ceremony of that player begins, also for those who came late)",
                [&all](engine::Arguments& in) { return all.beginNow(in); });
});

}  // namespace

void prepareWedding(World& world, Player& one, Player& other) { weddings(world).prepare(one, other); }
void callOffWedding(World& world, const Player& player) { weddings(world).callOff(player); }

}  // namespace server
