// Weddings: the registrar in the garden, the hall behind it, and the ceremony that all in the hall see.
#include <algorithm>
#include <array>
#include <memory>
#include <set>
#include <utility>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "server/Asking.h"
#include "server/Feature.h"
#include "server/Things.h"
#include "server/World.h"
#include "server/family/family.h"
#include "server/people/residents.h"
#include "server/pets/pets.h"
#include "server/popups.h"
#include "server/shop/party.h"
#include "server/social/privacy.h"
#include "server/texts/characters.h"
#include "server/texts/wedding.h"
#include "server/wedding/ceremony.h"

namespace server {

namespace {

constexpr int kHall = maps::kFirstWedding;
constexpr engine::Vec3 kDoor{0, 0, 150};
enum State : int8_t { kWelcome = 1, kCeremony, kDance };

struct Party {
  int32_t groom = 0, bride = 0;
  int board = 0;  // 0: nobody has come yet
  State state = kWelcome;
  int step = -1;                     // that plays
  int arrivals = 0;                  // a newer one puts the beginning off
  std::vector<int32_t> guests = {};  // who have a seat
  std::vector<int32_t> late = {};    // came during the ceremony, and don't see it yet
  std::vector<int32_t> behind = {};  // came during the ceremony, and sit behind the guests

  bool isOf(const Player& player) const { return player.id == groom || player.id == bride; }
};

class Weddings {
 public:
  explicit Weddings(World& world) : world_(world) {
    world.on(Cmd::WEDDING, {0}, [this](Player& player, Request&) { enter(player); });
    world.on(Cmd::WEDDING, {2}, [this](Player& player, Request& in) { report(player, in.b("step")); });
    world.whenJoining.push_back([this](Player& player) { welcome(player); });
    world.whenLeaving.push_back([](Player& player) {
      if (player.place.room == kHall) player.send(petsShown(true));
    });
    world.whenMarried.push_back([this](Player& one, Player& other) { prepare(one, other); });
  }

  // The one who is a boy, if one is, stands on the left.
  void prepare(Player& one, Player& other) {
    constexpr int kGirl = 2;
    const bool isTurned = one.gender == kGirl && other.gender != kGirl;
    Player &groom = isTurned ? other : one, &bride = isTurned ? one : other;
    std::erase_if(parties_, [&](const Party& earlier) { return earlier.isOf(one) || earlier.isOf(other); });
    parties_.push_back({.groom = groom.id, .bride = bride.id});
  }

  // Also before all are there.
  std::string beginNow(engine::Arguments& in) {
    const Player* const partner = world_.findByName(in.rest());
    for (Party& each : parties_)
      if (partner && each.isOf(*partner)) return begin(each), "";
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

  // The hall opens to the first who comes, and closes behind the last.
  void open(Party& party, const Player& opener) {
    const int board = world_.openRoomToDance(opener, kHall, {party.groom, party.bride});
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

  // Also after the server was away, or when both have lost their connection during the ceremony.
  void prepareAgain(Player& player) {
    Player* const spouse = spouseOf(world_, player);
    if (!spouse || marriages(player).hasCelebrated) return;
    if (std::ranges::none_of(parties_, [&](const Party& each) { return each.isOf(player); }))
      prepare(player, *spouse);
  }

  // They have celebrated once both are there while all dance.
  void remember(const Party& party) {
    if (party.state != kDance || !isThere(party, party.groom) || !isThere(party, party.bride)) return;
    for (const int32_t id : {party.groom, party.bride}) marriages(*world_.find(id)).hasCelebrated = true;
  }

  // One's own wedding, else the latest. While the partner is away, that of friends comes first.
  void enter(Player& player) {
    std::erase_if(parties_, [this](const Party& each) { return isOver(each); });
    prepareAgain(player);
    Party* party = nullptr;
    for (Party& each : parties_)
      if (isOpen(each)) party = &each;
    for (Party& each : parties_)
      if (each.isOf(player) && (isOpen(each) || !party)) party = &each;
    if (!party) return player.send(Reply(Cmd::ME_JOIN_PARK).s(kHall).s(-1).t(words::nobodyMarriesNow));
    if (guestsOf(*party).empty()) open(*party, player);
    player.send(Reply(Cmd::WEDDING).b(0).i(party->groom).i(party->bride).s(kHallMap).b(party->state));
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

  // Clients build one body after the other: the script comes when all are there.
  void welcome(Player& player) {
    constexpr int kPatience = 10'000;
    Party* const party = partyAt(player.place);
    if (party) remember(*party);
    if (!party || party->state == kDance) return;
    if (party->state == kWelcome) tellWhoIsMissing(*party, player);
    if (party->state == kCeremony) {
      party->late.push_back(player.id);
      if (player.position != kDoor) sitDownSoon(player);
    }
    world_.network.after(kPatience, [this, id = player.id, board = party->board, count = ++party->arrivals] {
      Party* const now = partyAt({kHall, board});
      if (!now) return;
      if (now->state == kCeremony) return show(*now, id);
      if (now->arrivals == count && isThere(*now, now->groom) && isThere(*now, now->bride)) begin(*now);
    });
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
    for (const int32_t id : std::vector(party.late)) show(party, id);
    if (party.state != kWelcome) return;
    party.state = kCeremony;
    party.step = 0;
    for (Player* each : guestsOf(party)) {
      const bool isGuest = !party.isOf(*each);
      const auto seat = int(party.guests.size());
      if (isGuest) party.guests.push_back(each->id);
      const engine::Vec3 beside{each->id == party.groom ? -7 : 7, 0, 0};
      each->position = !isGuest ? kAltar + beside : seat < kSeatsInHall ? placeOnBench(seat) : kDoor;
      each->angle = isGuest ? kToAltar : 0;
      if (isGuest && seat < kSeatsInHall) each->loop = kSit;  // for those who come late
    }
    for (const Player* each : guestsOf(party)) play(party, *each, 0);
  }

  // Whoever comes late sees what is still to come.
  void show(Party& party, int32_t id) {
    if (std::erase(party.late, id) == 0) return;
    const Player* const guest = world_.find(id);
    if (guest && isThere(party, id)) play(party, *guest, party.step + 1);
  }

  // Pets would stand in the picture.
  void play(const Party& party, const Player& guest, int step) {
    guest.send(petsShown(false));
    guest.send(ceremonyOf(coupleOf(party), step));
  }

  void report(Player& player, int step) {
    constexpr int kOver = 99;
    if (step == kOver) {
      player.send(petsShown(true));
      player.sitting = {};
      player.loop = -1;
    }
    Party* const party = partyAt(player.place);
    if (!party) return;
    if (step != kOver) {
      if (party->isOf(player)) party->step = std::max(party->step, step);
      return;
    }
    if (std::exchange(party->state, kDance) != kDance) decorate(player.place);
    remember(*party);
    world_.tellOfDance(player);
  }

  void decorate(const Place& hall) {
    constexpr int kBalloons = 15123, kCake = 15124, kHour = 60 * 60;
    putFor(world_, hall, kCake, {0, 0, -92}, kHour);
    for (const float side : {-1.f, 1.f})
      for (const float z : {-128.f, -14.f}) putFor(world_, hall, kBalloons, {side * 64, 0, z}, kHour);
  }

  World& world_;
  std::vector<Party> parties_;
};

// --- The registrar

Player* whoStandsBeside(World& world, const Player& player) {
  constexpr float kBeside = 80;
  Player* nearest = nullptr;
  for (Player* each : world.at(player.place)) {
    const float distance = glm::distance(each->position, player.position);
    if (each == &player || !each->online() || distance > kBeside) continue;
    if (!nearest || distance < glm::distance(nearest->position, player.position)) nearest = each;
  }
  return nearest;
}

// Who is asked, and who has said yes.
struct Proposal {
  std::array<int32_t, 2> couple;
  std::set<int32_t> vows = {};
};
using ProposalPtr = std::shared_ptr<Proposal>;

void tellBoth(World& world, const Proposal& proposal, const Text& text) {
  for (const int32_t id : proposal.couple)
    if (const Player* const each = world.find(id); each && each->peer) tellAbove(*each, text);
}

// Both step before the arch and do something together.
void actBeforeArch(World& world, Player& one, Player& other, int action, engine::Vec3 apart,
                   std::array<int, 2> angles) {
  constexpr engine::Vec3 kBeforeArch{0, 0, -46};
  constexpr int kWalkThere = 2;
  one.position = kBeforeArch - apart, other.position = kBeforeArch + apart;
  one.angle = angles[0], other.angle = angles[1];
  Reply reply(Cmd::NPC_INTERACT);
  reply.b(kWalkThere).i(one.id).i(other.id).s(action).s3(one.position).s3(other.position);
  reply.s(one.angle).s(other.angle).s(0).s(0).s(0).s(0).z(false).z(false).s(0);
  world.tellAll(one, reply);
}

// What couples do turns them, so that everybody sees both from the side.
void embrace(World& world, Player& one, Player& other, int action) {
  actBeforeArch(world, one, other, action, {0, 0, 5}, {0, 180});
}

// Then they turn to those who have watched.
void kiss(World& world, Player& one, Player& other) {
  constexpr int kKiss = 144, kCheer = 103, kLong = 4500;
  embrace(world, one, other, kKiss);
  world.network.after(kLong, [&world, ids = std::pair(one.id, other.id), place = one.place] {
    Player *const first = world.find(ids.first), *const second = world.find(ids.second);
    if (first && second && first->place == place && second->place == place)
      actBeforeArch(world, *first, *second, kCheer, {7, 0, 0}, {30, 330});
  });
}

// All around hear it.
void sayAloud(World& world, const Player& near, int32_t speaker, const Text& text) {
  world.tellAll(near, Reply(Cmd::CHAT_PARK).i(speaker).t(text).t(text));
}

void letBlossomFall(World& world, const Player& near, int seconds) {
  constexpr int kWholeMap = 0, kBlossom = 903, kAsUsual = -1;
  world.tellAll(near, Reply(Cmd::WEATHER_EFFECT_MAP).b(kWholeMap).s(kBlossom).s(kAsUsual).s(seconds));
}

// The whole town knows, and where the party is.
void celebrate(World& world, Player& one, Player& other) {
  constexpr int kSeconds = 15;
  const Text couple = words::coupleNames(one.name, other.name);
  sayAloud(world, one, kRegistrar, words::coupleFromToday(couple));
  letBlossomFall(world, one, kSeconds);
  kiss(world, one, other);
  for (const Player* const each : world.connected())
    each->send(Reply(Cmd::MESSAGE_SERVER).t(words::justMarried(couple)));
}

void accept(World& world, int32_t id, Proposal& proposal) {
  Player *const one = world.find(proposal.couple[0]), *const other = world.find(proposal.couple[1]);
  if (!one || !other) return;
  const Player &speaker = id == one->id ? *one : *other, &partner = id == one->id ? *other : *one;
  if (!world.asking->take(partner, speaker, Asking::Marriage) || !proposal.vows.insert(id).second) return;
  const bool isFirst = proposal.vows.size() == 1;
  sayAloud(world, speaker, speaker.id, isFirst ? words::yesIDo : words::yesWithAllMyHeart);
  if (isFirst) return tellAbove(speaker, words::nowItIsUpTo(partner.name));
  if (spouseOf(world, *one) || spouseOf(world, *other)) return;
  marry(world, *one, *other);
  tellBoth(world, proposal, words::youAreMarried);
  celebrate(world, *one, *other);
}

constexpr int kAskedTimes = 4;

// The question is seen for a few seconds only: whoever has missed it is asked again.
void propose(World& world, const ProposalPtr& proposal, int times = kAskedTimes) {
  constexpr int kUntilNext = 8000;
  const Player *const one = world.find(proposal->couple[0]), *const other = world.find(proposal->couple[1]);
  if (!one || !other || spouseOf(world, *one) || spouseOf(world, *other)) return;
  if (times == 0 || one->place != other->place) {
    for (const auto& [asked, partner] : {std::pair(one, other), {other, one}})
      world.asking->take(*partner, *asked, Asking::Marriage);
    return tellBoth(world, *proposal, words::notToday);
  }
  for (const auto& [asked, partner] : {std::pair(one, other), {other, one}}) {
    if (proposal->vows.contains(asked->id)) continue;
    world.asking->ask(*partner, *asked, Asking::Marriage);
    ask(world, *asked, words::willYouMarry(partner->name), words::yesIWill,
        [&world, proposal, id = asked->id] { accept(world, id, *proposal); });
  }
  world.network.after(kUntilNext, [=, &world] { propose(world, proposal, times - 1); });
}

// Both are asked, and both have to say yes.
void askBoth(World& world, Player& player, int32_t) {
  Player* const other = whoStandsBeside(world, player);
  if (!other) return refuse(player, words::comeWithYourLove);
  for (const Player* each : {static_cast<const Player*>(&player), static_cast<const Player*>(other)})
    if (spouseOf(world, *each)) return refuse(player, words::isMarriedAlready(each->name));
  if (refusesToActWith(*other, player)) return refuse(player, words::notToBeDisturbed(other->name));
  const Asking& asking = *world.asking;
  if (asking.isOpen(player, *other, Asking::Marriage) || asking.isOpen(*other, player, Asking::Marriage))
    return;                                          // a second tap
  constexpr int kHoldHands = 141, kForAnswers = 32;  // seconds
  embrace(world, player, *other, kHoldHands);
  sayAloud(world, player, kRegistrar, words::lookAtEachOther(words::coupleNames(player.name, other->name)));
  letBlossomFall(world, player, kForAnswers);
  propose(world, std::make_shared<Proposal>(Proposal{{player.id, other->id}}));
}

void offerBaby(World& world, Player& player, int32_t) {
  constexpr size_t kWholeFamily = 6;
  if (!spouseOf(world, player)) return refuse(player, words::babiesNeedCouple);
  if (countChildren(world, player) >= kWholeFamily) return refuse(player, words::familyIsComplete);
  ask(world, player, words::shallABabyCome, words::yesIWill, [&world, id = player.id] {
    constexpr int kBoy = 22, kGirl = 23;
    Player* const parent = world.find(id);
    if (!parent || !spouseOf(world, *parent) || countChildren(world, *parent) >= kWholeFamily) return;
    const std::string name = adopt(world, *parent, world.network.clock.random(0, 2) == 0 ? kBoy : kGirl);
    tellAbove(*parent, words::sayHelloToBaby(name));
  });
}

constexpr int16_t kMarryPicture = 5971, kBabyPicture = 5972;
const Residents people{{.id = kRegistrar,
                        .name = words::registrarHoa,
                        .gender = 2,
                        .parts = {10, 260, 432, 451, 108},
                        .room = maps::kWeddingGarden,
                        .position = {0, 0, -78},
                        .angle = 0,
                        .lines = {words::twoHearts, words::comeWithYourLove}},
                       {.id = kMasterOfCeremonies,
                        .name = words::masterAn,
                        .gender = 1,
                        .parts = {23, 404, 421, 441, 8},
                        .room = kHall,
                        .position = kMasterStands,
                        .angle = kMasterLooks},
                       {.id = kPianist,
                        .name = words::pianistVinh,
                        .gender = 1,
                        .parts = {22, 351, 421, 441, 8},
                        .room = kHall,
                        .position = {96, 0, -40},
                        .angle = 180}};
const MenuEntries menu{{MenuOf::Person, kRegistrar, kMarryPicture, words::marry, askBoth},
                       {MenuOf::Person, kRegistrar, kBabyPicture, words::aBaby, offerBaby}};

const Thing piano{.record = {.ID = kPianoOfHall,
                             .type = DynamicRecord::Type_ActionInteractOffline,
                             .IDmodel = 3973,
                             .position = {96, 0, -66},
                             .actionInteract = 9},
                  .asks = words::wouldYouLikeToPlay};

const Feature feature([](World& world) {
  const auto weddings = std::make_shared<Weddings>(world);
  world.add(PlaceRow{.room = maps::kWeddingGarden});
  world.things->add(kHall, piano);
  world.console("wedding", "NAME (the ceremony of that player begins, also for those who came late)",
                [weddings](engine::Arguments& in) { return weddings->beginNow(in); });
});

}  // namespace

}  // namespace server
