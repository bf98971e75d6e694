// The registrar in the wedding garden: whom she marries, and how babies come.
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <utility>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/people/kinds.h"
#include "client/world/nearestPlace.h"
#include "content/tables/pictureIds.h"
#include "server/Decisions.h"
#include "server/Feature.h"
#include "server/Single.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/characters/actions.h"
#include "server/family/family.h"
#include "server/news.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/characters.h"
#include "server/texts/wedding.h"

namespace server {

// The nearest one; friends come before strangers.
static Player* whoStandsBeside(World& world, const Player& player) {
  // Exactly 80 away still counts.
  constexpr float kBeside = 80;
  Player* found = nullptr;
  std::pair<bool, float> least;
  for (Player* each : world.at(player.place)) {
    const float distance = glm::distance(each->position, player.position);
    if (each == &player || !each->online() || distance > kBeside) continue;
    // Pairs compare their first part first, and false comes before true: a friend 70 away wins
    // over a stranger 10 away. Distance decides only among friends or among strangers.
    const std::pair rank(!areFriends(player, *each), distance);
    if (!found || rank < least) found = each, least = rank;
  }
  return found;
}

// --- Before the arch

static constexpr engine::Vec3 kRegistrarStands{-20, 0, 14};  // below the arch, and beside the couple

// Guests who stand there already keep their places.
static engine::Vec3 placeBeforeArch(World& world, const Player& one, const Player& other) {
  // The couple stands 5 to either side of the place found, along z: here at z 25 and 35.
  constexpr engine::Vec3 kMiddle{5, 0, 30};
  constexpr float kFar = 60, kRoom = 18, kAside = 12;
  const std::vector<const Player*> others = world.others(one);
  const auto isFree = [&](engine::Vec3 place) {
    // Never nearer to the arch than the middle, and at most 12 from the axis. The partner's
    // present position doesn't count, as both are about to be moved. A guest at {5, 0, 40} is only
    // 10 from the middle, so another place is looked for.
    return std::abs(place.x) <= kAside && place.z >= kMiddle.z &&
           std::ranges::all_of(others, [&](const Player* each) {
             return each == &other || glm::distance(each->position, place) >= kRoom;
           });
  };
  // With no free place within reach they take the middle, even if guests stand there: the wedding
  // doesn't fail for lack of room.
  return nearestPlace(kMiddle, kFar, isFree).value_or(kMiddle);
}

// Both step to that place and do something together.
static void act(World& world, Player& one, Player& other, engine::Vec3 at, int action, engine::Vec3 apart,
                std::array<int, 2> angles) {
  for (Player* const each : {&one, &other}) {
    // What either did with somebody else ends before the new partner is entered below. A chair
    // left over from before would make isStill() say no, and nothing planned by later() would
    // happen.
    endTogether(world, *each);
    each->sitting = {};
    each->loop = -1;
  }
  // The server has them there at once, while their clients still walk. Whoever needs to know where
  // they came from has to ask before this.
  one.position = at - apart, other.position = at + apart;
  one.angle = angles[0], other.angle = angles[1];
  // Only holding hands lasts. A kiss or a cheer is sent once and leaves no partner behind.
  if (action == kHoldHands) {  // for those who come later
    one.together = {.partner = other.id, .action = action, .isFirst = true};
    other.together = {.partner = one.id, .action = action};
  }
  Reply reply(Cmd::NPC_INTERACT);
  reply.b(interactKinds::Staged).i(one.id).i(other.id).s(action).s3(one.position).s3(other.position);
  reply.s(one.angle).s(other.angle).s(0).s(0).s(0).s(0).z(false).z(false).s(0);
  world.tellAll(one, reply);
}

// What couples do turns them, so that everybody sees both from the side.
static void embrace(World& world, Player& one, Player& other, engine::Vec3 at, int action) {
  // The first stands 5 nearer to the arch and looks away from it, the second 5 farther and looks
  // back, so they face each other.
  act(world, one, other, at, action, {0, 0, 5}, {0, 180});
}

// Whoever walks away or sits down is left in peace.
static bool isStill(const Player& player, engine::Vec3 at) {
  // Wide enough for the 5 or 7 that act() puts between each of them and the place.
  constexpr float kNear = 20;
  return player.sitting.chair == -1 && glm::distance(player.position, at) < kNear;
}

// What comes next, if both are still there.
static void later(World& world, const Player& one, const Player& other, engine::Vec3 at, int milliseconds,
                  std::function<void(Player&, Player&)> next) {
  // Keeps ids and not the players, who may be gone when the time comes. For the same reason, next
  // has to use the two it is given and not those of the caller.
  world.network.after(milliseconds, [&world, ids = std::pair(one.id, other.id), place = one.place, at,
                                     next = std::move(next)] {
    Player *const first = world.find(ids.first), *const second = world.find(ids.second);
    // If anything is amiss this one event is dropped without a word. Others that are planned check
    // for themselves, so a couple that has come back in time still gets them.
    if (!first || !second || first->place != place || second->place != place) return;
    if (isStill(*first, at) && isStill(*second, at)) next(*first, *second);
  });
}

// All around hear it.
static void sayAloud(World& world, const Player& near, int32_t speaker, const Text& text) {
  // The speaker may be the registrar, who is no player; near tells where it is heard.
  world.tellAll(near, Reply(Cmd::CHAT_PARK).i(speaker).t(text).t(text));
}

// Takes seconds, unlike the other times here, which are milliseconds.
static void letBlossomFall(World& world, const Player& near, int seconds) {
  constexpr int kWholeMap = 0, kBlossom = 903, kAsUsual = -1;
  world.tellAll(near, Reply(Cmd::WEATHER_EFFECT_MAP).b(kWholeMap).s(kBlossom).s(kAsUsual).s(seconds));
}

// Used twice, and both have to agree: kiss() turns the couple to the guests after it, and wed()
// lets the town know at that same moment.
static constexpr int kKissLasts = 4500;

// Then they turn to those who have watched.
static void kiss(World& world, Player& one, Player& other, engine::Vec3 at) {
  sayAloud(world, one, kRegistrar, words::coupleFromToday(words::coupleNames(one.name, other.name)));
  // Through act() this also ends the holding of hands.
  embrace(world, one, other, at, kKiss);
  later(world, one, other, at, kKissLasts, [&world, at](Player& first, Player& second) {
    // Side by side now, 14 apart, each turned 30 degrees from the front toward the other.
    act(world, first, second, at, kCheer, {7, 0, 0}, {30, 330});
  });
}

// --- Marrying

// The whole town learns it, and where the party is; also when one of them has gone meanwhile.
static void announce(World& world, std::pair<int32_t, int32_t> couple) {
  Player *const one = world.find(couple.first), *const other = world.find(couple.second);
  // Neither place nor distance matters here, unlike in later(); only if one of them can't be found
  // does the town hear nothing.
  if (!one || !other) return;
  for (Player* const each : {one, other}) {
    tellAbove(*each, words::youAreMarried);
    tellUnlessHeard(*each, words::youAreMarried);
  }
  for (const Player* const each : world.connected())
    each->send(Reply(Cmd::MESSAGE_SERVER).t(words::justMarried(words::coupleNames(one->name, other->name))));
}

// So many milliseconds one walks there: they may have said yes at the other end of the garden.
static int timeTo(engine::Vec3 place, const Player& player) {
  constexpr float kWalked = 0.035f;  // in one
  // 70 away gives about 2000.
  return int(glm::distance(place, player.position) / kWalked);
}

// All times count from the arrival of the one who walks longer. If that takes 2000, the registrar
// speaks at 2000, the vows follow at 5000 and 7500, the kiss at 10000 and the news at 14500.
static void wed(World& world, Player& one, Player& other) {
  constexpr int kFirstVow = 3000, kSecondVow = 5500, kThenKiss = 8000;
  constexpr int kBlossom = 25;  // seconds
  // Asked again, although propose() has done so: between question and answer either may have
  // married somebody else.
  if (spouseOf(world, one) || spouseOf(world, other)) return;
  // Before all that is shown, so they are married even if they walk away from the arch.
  marry(world, one, other);
  const engine::Vec3 at = placeBeforeArch(world, one, other);
  // Must come before embrace(), which sets both positions: after it each would be 5 away, and the
  // registrar would speak after some 140 milliseconds, with the couple still on its way.
  const int come = std::max(timeTo(at, one), timeTo(at, other));
  embrace(world, one, other, at, kHoldHands);
  letBlossomFall(world, one, kBlossom);
  later(world, one, other, at, come, [&world](Player& first, Player& second) {
    const Text couple = words::coupleNames(first.name, second.name);
    sayAloud(world, first, kRegistrar, words::lookAtEachOther(couple));
  });
  later(world, one, other, at, come + kFirstVow,
        [&world](Player& first, Player&) { sayAloud(world, first, first.id, words::yesIDo); });
  later(world, one, other, at, come + kSecondVow,
        [&world](Player&, Player& second) { sayAloud(world, second, second.id, words::yesWithAllMyHeart); });
  later(world, one, other, at, come + kThenKiss,
        [&world, at](Player& first, Player& second) { kiss(world, first, second, at); });
  // Not by later(), as the news is due also when they haven't stood still for the kiss.
  world.network.after(come + kThenKiss + kKissLasts,
                      [&world, ids = std::pair(one.id, other.id)] { announce(world, ids); });
}

// Remembers for each player who has been asked, by id, who asked last and until when other
// strangers have to wait.
struct Proposals {
  explicit Proposals(World&) {}
  struct Last {
    int32_t by = 0;
    // 0 has long passed, so the first question to anybody goes through.
    int64_t calmUntil = 0;  // milliseconds
  };
  std::map<int32_t, Last> to;
};
static const Single<Proposals> proposals;

// Several strangers don't ask one right after the other. What else they have done with each other, as a hug,
// is no question.
static bool isCalm(World& world, const Player& player, const Player& other) {
  constexpr int64_t kPause = 15'000;
  const int64_t now = world.network.clock.milliseconds();
  // Creates an empty entry for whoever has never been asked.
  Proposals::Last& last = proposals(world).to[other.id];
  // Holds back only another stranger within the pause. If one asks at 0, a second is refused at
  // 10000 and may ask at 15000; the refusal leaves the entry as it was, so trying again doesn't
  // make the wait longer.
  if (last.by != player.id && !areFriends(player, other) && now < last.calmUntil) return false;
  // A yes is also a record: the pause starts anew, be it for a friend or for the same one again.
  // With a haste of 10 it is 1500 instead of 15000.
  last = {player.id, now + kPause / world.network.haste};
  return true;
}

// Nobody is moved before both have said yes.
static void propose(World& world, Player& player, int32_t) {
  Player* const other = whoStandsBeside(world, player);
  if (!other) return refuse(player, words::comeWithYourLove);
  // The one who asks is checked first, so if both are married it is that name which is read.
  for (const Player* each : {static_cast<const Player*>(&player), static_cast<const Player*>(other)})
    if (spouseOf(world, *each)) return refuse(player, words::isMarriedAlready(each->name));
  if (refusesToActWith(*other, player)) return refuse(player, words::notToBeDisturbed(other->name));
  if (world.asking->decisions->isOpen(player, *other)) return;  // a second tap
  // An empty text means that nothing speaks against it; otherwise it is the reason to show.
  if (const Text why = world.asking->decisions->refusal(player, *other, Asking::Marriage); !why.empty())
    return refuse(player, why);
  // Last of all checks, because it notes the question as asked. Earlier, a proposal refused for
  // another reason would make the next stranger wait.
  if (!isCalm(world, player, *other)) return refuse(player, words::wantsToBeAlone(other->name));
  // Ids and texts are in the same order, and each reads the name of the other.
  world.asking->decisions->ask({Asking::Marriage,
                                {player.id, other->id},
                                {words::willYouMarry(other->name), words::willYouMarry(player.name)},
                                [&world](Player& one, Player& two) { wed(world, one, two); }});
}

// --- Babies

static constexpr size_t kWholeFamily = 6;

static void welcomeBaby(World& world, Player& parent, Player& other) {
  constexpr int kBoy = 22, kGirl = 23;
  // The same checks as when they wished for it, since the answer may come much later: they may
  // have parted, or another child may have completed the family.
  if (spouseOf(world, parent) != &other || countChildren(world, parent) >= kWholeFamily) return;
  const std::string name = adopt(world, parent, world.network.clock.random(0, 2) == 0 ? kBoy : kGirl);
  for (const Player* const each : {&parent, &other}) tellAbove(*each, words::sayHelloToBaby(name));
}

// Unlike a proposal this needs no one close by: the spouse may be anywhere in the same place, and
// there is no pause between two wishes.
static void wishForBaby(World& world, Player& player, int32_t) {
  Player* const spouse = spouseOf(world, player);
  if (!spouse) return refuse(player, words::babiesNeedCouple);
  // Comes before the look at where the spouse is, so nobody is sent to fetch a partner in vain.
  if (countChildren(world, player) >= kWholeFamily) return refuse(player, words::familyIsComplete);
  if (!spouse->online() || spouse->place != player.place) return refuse(player, words::comeWithYourLove);
  if (world.asking->decisions->isOpen(player, *spouse)) return;  // a second tap
  if (const Text why = world.asking->decisions->refusal(player, *spouse, Asking::Baby); !why.empty())
    return refuse(player, why);
  world.asking->decisions->ask({Asking::Baby,
                                {player.id, spouse->id},
                                {words::shallABabyCome, words::shallABabyCome},
                                [&world](Player& one, Player& two) { welcomeBaby(world, one, two); }});
}

// The same id is used by the menu below and as the speaker in sayAloud(), so her words come from
// this body.
static const Residents people{{.id = kRegistrar,
                               .name = words::registrarHoa,
                               .gender = genders::Girl,
                               .parts = {10, 260, 491, 475},
                               .room = maps::kWeddingGarden,
                               .position = kRegistrarStands,
                               .angle = 30,
                               .lines = {words::twoHearts, words::comeWithYourLove}}};

// Neither function looks at its third argument: one finds the partner by distance, the other by
// marriage.
static const MenuEntries menu{{MenuOf::Person, kRegistrar, content::kMenuMarry, words::marry, propose},
                              {MenuOf::Person, kRegistrar, content::kMenuBaby, words::aBaby, wishForBaby}};

// All functions here are static; the world gets to them through the menu, and to the garden itself
// through this row.
static const Feature garden([](World& world) { world.add(PlaceRow{.room = maps::kWeddingGarden}); });

}  // namespace server
