// What players do in front of each other: walking, acting, sitting, driving.
#include "server/characters/actions.h"

#include <algorithm>
#include <map>

#include "client/base/maps.h"
#include "client/characters/kinds.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/Single.h"
#include "server/Things.h"
#include "server/Timer.h"
#include "server/World.h"
#include "server/characters/actionIds.h"
#include "server/family/family.h"
#include "server/home/furniture.h"
#include "server/idols/idols.h"
#include "server/inventory/giving.h"
#include "server/people/residents.h"
#include "server/people/throwing.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/characters.h"
#include "server/texts/social.h"
#include "server/texts/things.h"

namespace server {

// Whoever is sent on while a place still loads says where he stands in that one, too, before he knows of the
// next. Others would see him there and walk a long way, so they hear a moment later of what may be such a
// place.
struct Comings {
  explicit Comings(World&) {}
  struct Coming {
    int before = 0;  // places that he may still tell of
    Timer end;
  };
  // An entry lives from joining a place until tellPlace() has told of him, or until its timer
  // ends.
  std::map<int32_t, Coming> players;  // who haven't said yet where they stand
};
static const Single<Comings> comings;

// An entry that is still there means that he never said where he stood in the last place, so one
// more late message may come. Somebody sent through three places in a row gets 0, then 1, then 2.
static void come(World& world, const Player& player) {
  constexpr int kLoads = 5'000;  // milliseconds
  auto& players = comings(world).players;
  const auto last = players.find(player.id);
  const int before = last == players.end() ? 0 : last->second.before + 1;
  players[player.id] = {before,
                        world.network.timer(kLoads, [&players, id = player.id] { players.erase(id); })};
}

// Erasing the entry marks him as arrived, so his next steps are told at once.
static void tellPlace(World& world, const Player& player, int kind) {
  comings(world).players.erase(player.id);
  world.tellOthers(player, Reply(Cmd::MOVE_PARK).i(player.id).s3(player.position).b(kind).s(player.angle));
}

// Whoever carries another one takes him along.
static void walk(World& world, Player& player, Request& in) {
  // Only the one who carries keeps the pair while walking; for all others a step ends it. So the
  // partner found further down is one who is carried, and he moves along without a message of his
  // own.
  if (!player.together.leads) endTogether(world, player);
  player.position = in.s3("to");
  player.sitting = {};
  player.loop = -1;
  const int kind = in.b("kind");
  player.angle = in.s("angle");
  if (Player* const carried = world.find(player.together.partner)) carried->position = player.position;
  constexpr int kMoment = 1'000;
  auto& players = comings(world).players;
  const auto coming = players.find(player.id);
  // Without an entry, or with no earlier place open, the message can only mean this place.
  // Otherwise it may belong to an earlier one and is held back for a moment. With before at 1, the
  // first message waits; a second one within that second is told at once and removes the entry
  // together with the waiting timer.
  if (coming == players.end() || coming->second.before == 0) return tellPlace(world, player, kind);
  --coming->second.before;
  // The player is looked up again by id, since he may be gone by then. What is told is his
  // position at that later time, with the kind of the message that waited.
  coming->second.end = world.network.timer(kMoment, [&world, id = player.id, kind] {
    if (const Player* const there = world.find(id)) tellPlace(world, *there, kind);
  });
}

static Reply actionOf(const Player& player, int action, int angle) {
  return std::move(Reply(Cmd::MIREL_FEEL).i(player.id).b(0).s(angle).s(action));
}

// --- Actions that were given away some times. Those in the tables without a price everybody has anyway.

using Uses = std::map<int, int>;
// How many times are left, by action. use() erases an entry when it reaches 0, so what is listed
// can still be done.
static const Kept<Uses> uses("actions");

// The list goes out as its size and then pairs of action and count. Depending on the kind the
// counts mean what is left, what was added or what was used.
static void sendUses(const Player& player, int kind, const Uses& list) {
  Reply reply(Cmd::MY_ACTION_INFO);
  reply.b(kind).s(int(list.size()));
  for (const auto& [action, count] : list) reply.s(action).s(count);
  player.send(reply);
}

// An action without an entry isn't counted, and nothing happens. Otherwise the client hears that
// one was used, not how many are left: from 3 it is told 1 and 2 remain.
static void use(Player& player, int action) {
  const auto left = uses(player).find(action);
  if (left == uses(player).end()) return;
  sendUses(player, ownActionKinds::Used, {{action, 1}});
  if (--left->second <= 0) uses(player).erase(left);
}

// Without a count each gets one. It is added to what he still has, but the client is told only the
// addition. Who isn't connected at that moment gets nothing.
static void give(World& world, engine::Arguments& in) {
  constexpr int kMore = 3;
  const int action = int(in.number()), count = in.empty() ? 1 : int(in.number());
  for (Player* const each : world.connected()) {
    uses(*each)[action] += count;
    sendUses(*each, kMore, {{action, count}});
  }
}

// For actions that the server begins. The player himself isn't told, so his client has to know
// already. Standing ends a loop instead of being one, hence the -1.
void showToOthers(World& world, Player& player, int action) {
  player.loop = action == kStand ? -1 : action;
  world.tellOthers(player, actionOf(player, action, -1));
}

// Whoever sits has another pose for a selfie.
static int poseOf(const Player& player, int action) {
  return action == kSelfie && player.sitting.chair != -1 ? kSelfieOnSeat : action;
}

// A face goes on top of whatever he does, so it leaves the pair and the loop alone. Any other
// action ends both, and one that isn't in the table counts as such without a loop. An angle of -1
// keeps the direction he has.
static void act(World& world, Player& player, int action, int angle, const ActionTable::File& table) {
  use(player, action);
  if (angle != -1) player.angle = angle;
  const auto info = std::ranges::find(table.actions, action, &ActionInfo::ID);
  const bool isFace = info != table.actions.end() && info->type == ActionInfo::Type_Face;
  if (!isFace) {
    endTogether(world, player);
    player.loop = info != table.actions.end() && info->loop ? action : -1;
  }
  world.tellAll(player, actionOf(player, action, angle));
}

// The bubble over somebody offers it.
static void actAsOffered(World& world, Player& player, Request& in, const ActionTable::File& table) {
  // Fields must be read in the order in which they were sent, so also those that aren't needed are
  // read here.
  in.i("person"), in.b("choice"), in.b("kind");
  const int action = in.s("action");
  in.s("index"), in.touch();
  act(world, player, action, -1, table);
}

// --- Seats

static Reply seatOf(const Player& player) {
  // With chair -1, for somebody who has got up, seat, angle and position are left out and only the
  // object follows. sit() reads by the same chair number whether more is to come.
  const auto& [chair, seat, angle, position, object] = player.sitting;
  Reply reply(Cmd::SET_ACTION);
  reply.i(player.id).s(chair);
  if (chair != -1) reply.s(seat).s(angle).s2(position);
  return std::move(reply.i(object));
}

// The seats of things have other numbers on each client.
static bool isSame(const Player::Sitting& one, const Player::Sitting& other) {
  // For a thing the object and the seat decide and the chair numbers may differ: object 70, seat 1
  // is the same seat as chair 200 here and chair 204 there. Without an object the chair numbers
  // must agree as well.
  constexpr int kPoint = 100, kPointToo = 101;  // places to stand at, for as many as like
  if (one.chair == -1 || other.chair == -1 || one.object != other.object) return false;
  if (one.chair == kPoint || one.chair == kPointToo) return false;
  return (one.object != -1 || one.chair == other.chair) && one.seat == other.seat;
}

static const Player* whoSits(World& world, const Player& player, const Player::Sitting& wanted) {
  const auto others = world.others(player);
  const auto found =
      std::ranges::find_if(others, [&](const Player* each) { return isSame(each->sitting, wanted); });
  return found == others.end() ? nullptr : *found;
}

// A thing knows its own number of seats. Otherwise the chair number tells whether it is a seat of
// the map, below kFirstSeatOfFurniture, or one of the furniture.
static int countSeats(World& world, const Player& player, const Player::Sitting& wanted) {
  if (const Thing* const thing = world.things->find(player.place, wanted.object)) return thing->seats;
  return wanted.chair < kFirstSeatOfFurniture ? maps::of(player.place.room).placesOnSeat
                                              : seatsOfFurniture(world, player, wanted.chair);
}

// Two who tap a bench at once both tap the same seat: the second one gets the place beside, and keeps it
// when he taps again before he knows.
static void findFreeSeat(World& world, const Player& player, Player::Sitting& wanted) {
  // The inner max keeps the upper bound at 0 for a thing without seats, as std::clamp needs a
  // lower bound that isn't above the upper one.
  if (const Thing* const thing = world.things->find(player.place, wanted.object))
    wanted.seat = std::clamp(wanted.seat, 0, std::max(thing->seats - 1, 0));
  if (!whoSits(world, player, wanted)) return;
  const int seats = countSeats(world, player, wanted);
  // Goes round the bench at most once. With three seats and 2 wished for, it tries 0 and then 1.
  // If all are taken it ends where it began, and refusal() names who sits there. With no seats the
  // loop never runs, so nothing is divided by 0.
  for (int i = 0; i < seats && whoSits(world, player, wanted); ++i) wanted.seat = (wanted.seat + 1) % seats;
}

// An empty text means that he may sit. What can be collected returns before the question of who
// sits there, so several may try for it. A chair of -1 matches nobody in whoSits(), so no taken
// seat keeps anyone from getting up.
static Text refusal(World& world, const Player& player, const Player::Sitting& wanted) {
  if (wanted.object != -1) {
    const Thing* const thing = world.things->find(player.place, wanted.object);
    if (thing && thing->record.type == DynamicRecord::Type_CollectItem) return {};  // the first one gets it
    if (const Text why = world.things->refusal(player, wanted.object); !why.empty()) return why;
  } else if (wanted.chair >= kFirstSeatOfFurniture && countSeats(world, player, wanted) == 0) {
    return words::itIsGone;  // its owner has just put it away
  }
  const Player* const other = whoSits(world, player, wanted);
  return other ? words::sitsThereAlready(other->name) : Text();
}

static void sit(World& world, Player& player, Request& in) {
  Player::Sitting wanted;
  // These names refer to the fields of wanted, so the seat that findFreeSeat() changes is also the
  // one stored and told below.
  auto& [chair, seat, angle, position, object] = wanted;
  chair = in.s("chair");
  if (chair != -1) {
    seat = in.s("seat"), angle = in.s("angle"), position = in.s2("position"), object = in.i("object");
    in.i("inviter"), in.touch();
    player.loop = -1;
    findFreeSeat(world, player, wanted);
  }
  if (const Text why = refusal(world, player, wanted); !why.empty())
    return player.send(Reply(Cmd::SERVER_POPUP).t(why));
  // Only sitting down ends a pair, getting up doesn't.
  if (chair != -1) endTogether(world, player);
  player.sitting = wanted;
  world.tellAll(player, seatOf(player));
  // sits() is handed nothing but the player, so his seat must have been stored before.
  if (object != -1) world.things->sits(player);
  // The seat's position is flat: its y is the z of the map, and the height stays as it was.
  if (chair != -1) player.position = {position.x, player.position.y, position.y};
}

// --- Two together

void endTogether(World& world, Player& player) {
  if (Player* const partner = world.find(player.together.partner)) partner->together = {};
  player.together = {};
}

// The first is the one who began it. His position goes last, after that of the second.
static Reply togetherOf(const Player& first, const Player& second, int action) {
  Reply reply(Cmd::SET_INTERACT);
  reply.b(1).i(first.id).i(second.id).b(0).s3(second.position).s(second.angle).b(0).s(action).s(0);
  return std::move(reply.s3(first.position).s(first.angle));
}

// Who sits, whose dance has no end, and who carries whom is told to those who come later.
static void tellWhatOthersDo(World& world, Player& player) {
  for (const Player* other : world.others(player)) {
    if (other->sitting.chair != -1) player.send(seatOf(*other));
    if (other->loop != -1) player.send(actionOf(*other, other->loop, other->angle));
    // Only the first of a pair leads to a message, otherwise the newcomer would be told of the
    // same pair twice.
    const Player* const partner = other->together.isFirst ? world.find(other->together.partner) : nullptr;
    if (partner) player.send(togetherOf(*other, *partner, other->together.action));
  }
}

// Where somebody is, by the eyes of whoever wants something of him: he may be on his way, or sit. From
// farther off nobody is moved there; nowhere: as each client sees it.
static engine::Vec3 placeOf(const Player& player, engine::Vec3 seen) {
  // If the client sees him 20 away from where he is known to be, its view is taken; at 50 the
  // known position is.
  constexpr float kNear = 30;
  return glm::distance(seen, player.position) < kNear ? seen : player.position;
}

// Whoever is hugged again and again can go nowhere, and so he has a rest after each stranger.
static bool isLeftAlone(const World& world, const Player& player, Player& other) {
  // Asking has an effect: a yes to a stranger starts the pause for the other one. So it has to be
  // the last check before the action itself. Being turned away doesn't prolong the pause, and
  // friends and the spouse neither wait for it nor start it.
  constexpr int64_t kPause = 15'000;
  if (areFriends(player, other) || marriages(player).spouse == other.id) return false;
  const int64_t now = world.network.clock.milliseconds();
  if (now < other.ownMasterUntil) return true;
  // The pause shrinks with the haste of the network: at a haste of 3 it lasts 5'000 milliseconds.
  other.ownMasterUntil = now + kPause / world.network.haste;
  return false;
}

static void stayAlone(World& world, Player& player, Request& in) {
  const int32_t partner = in.i("partner");
  in.touch();
  // Frees the partner too, so he needs no request of his own.
  endTogether(world, player);
  world.tellAll(player, Reply(Cmd::SET_INTERACT).b(togetherKinds::End).i(player.id).i(partner));
}

// None: the player is told why.
static Player* reachOrTell(World& world, const Player& player, int32_t id) {
  // Whoever names himself gets none without a word. For others the reason is found step by step:
  // not known at all, in the same place but not free, or somewhere else by now.
  Player* const other = world.reach(player, id);
  if (other || id == player.id) return other;
  const Player* const known = world.find(id);
  if (!known)
    tellWhoIsGone(world, player, id);
  else
    tellAside(player, known->place == player.place ? words::notToBeDisturbed(known->name)
                                                   : words::hasJustLeft(known->name));
  return other;
}

// The request may turn out to be a present or a throw, which givePresent(), offerPresents() and
// throwAt() take over by returning true. Only what passes all the refusals after them becomes an
// action of two, and only then are the players changed.
static void actTogether(World& world, Player& player, Request& in, const ActionTable::File& table) {
  const int32_t partner = in.i("partner");
  const int action = in.s("action");
  const engine::Vec3 partnerPosition = in.s3("partner's position");
  const int partnerAngle = in.s("partner's angle");
  in.b("time"), in.s("current action"), in.touch();
  const engine::Vec3 position = in.s3("position");
  const int angle = in.s("angle");
  if (givePresent(world, player, partner, action)) return use(player, action);
  Player* const other = reachOrTell(world, player, partner);
  if (!other) return;
  if (offerPresents(world, player, *other, action)) return;
  if (!player.isNear(other->position) && !other->isNear(player.position))
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::tooFarAway(other->name)));
  if (refusesToActWith(*other, player))
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::notToBeDisturbed(other->name)));
  const engine::Vec3 there = placeOf(*other, partnerPosition), nowhere{0};
  if (throwAt(world, player, *other, there, action)) return use(player, action);
  // Asked before isLeftAlone(), so that a try at somebody in a car doesn't start his pause.
  if (other->riding.owner != -1) return tellAside(player, words::isInCar(other->name));
  if (isLeftAlone(world, player, *other)) return tellAside(player, words::wantsToBeAlone(other->name));
  // Spent only now, when nothing can refuse any more.
  use(player, action);
  // Both must be free of earlier partners and loops before the new pair is written, or an earlier
  // partner would go on pointing at one of them.
  for (Player* const each : {&player, other}) {
    endTogether(world, *each);
    each->loop = -1;
  }
  // placeOf() returns the client's view unchanged when it accepts it, so comparing exactly is
  // right here. If it was not accepted, the player's own position from the same request isn't used
  // either, and zero goes out instead.
  player.position = there == partnerPosition ? position : nowhere;
  player.angle = angle;
  other->position = there, other->angle = partnerAngle;
  world.tellAll(player, togetherOf(player, *other, action));
  const auto info = std::ranges::find(table.actions, action, &ActionInfo::ID);
  // An action without a loop is over once it has been told. Only a lasting one is remembered, for
  // newcomers and for walk().
  if (info == table.actions.end() || !info->loop) return;
  const bool isLedBySecond = info->isLedBySecond(player.gender, other->gender);
  // At most one of the two leads, and only in a ride. walk() goes by that: the one who leads takes
  // the other along, while a step of the other one ends the pair.
  player.together = {other->id, action, true, info->isRide() && !isLedBySecond};
  other->together = {player.id, action, false, info->isRide() && isLedBySecond};
}

static void invite(World& world, Player& player, Request& in) {
  // When there is no guest, reachOrTell() has already told the player why, so the return below
  // needs no words.
  const Player* const guest = reachOrTell(world, player, in.i("player"));
  const int32_t object = in.i("object"), chair = in.i("chair");
  const int seat = in.s("seat");
  if (!guest) return;
  if (refusesToActWith(*guest, player)) return refuse(player, words::notToBeDisturbed(guest->name));
  // Object, chair and seat are passed on as they came. If the guest then asks for the seat, sit()
  // decides whether he gets it.
  guest->send(Reply(Cmd::INVITE_PLAY_ACTION)
                  .b(playKinds::Invite)
                  .i(player.id)
                  .i(object)
                  .i(chair)
                  .s(seat)
                  .t(words::invitesYouToJoin(player.name)));
  tellAside(player, words::hasBeenAsked(guest->name));
}

// Between walking and swimming.
static void changeWayToMove(World& world, Player& player, Request& in) {
  constexpr int kSetOfOne = 1;
  // Remembered as well as told, in a set that holds just this one player.
  player.motion = in.b("motion");
  world.tellOthers(player, Reply(Cmd::GET_MUSIC_DATA)
                               .b(Cmd::DATA_TYPE_DEFAULT_ACTION)
                               .b(kSetOfOne)
                               .i(player.id)
                               .b(0)
                               .s(player.motion));
}

static const Feature actions([](World& world) {
  world.whenJoining.push_back([&world](Player& player) { come(world, player); });
  world.on(Cmd::MOVE_PARK, walk);
  world.console("action", "ID [COUNT] (everybody who is online can do it so often)",
                [&](engine::Arguments& in) {
                  give(world, in);
                  return "";
                });
  // Shared, so that the answers below use one table between them and it lives on after this
  // function ends.
  const auto table = std::make_shared<const ActionTable::File>(
      readTable<ActionTable::File>(world.content.table(TableId::Actions)));
  world.reachesOthers(Cmd::MIREL_FEEL);
  world.on(Cmd::MIREL_FEEL, [table](World& world, Player& player, Request& in) {
    const int action = in.s("action"), angle = in.s("angle");
    in.touch();
    // The pose is chosen before act(), so the use, the loop and the message all go by the selfie
    // on a seat when he sits.
    act(world, player, poseOf(player, action), angle, *table);
  });
  world.reachesOthers(Cmd::SUB_MENU_CHAR);
  world.on(Cmd::SUB_MENU_CHAR,
           [table](World& world, Player& player, Request& in) { actAsOffered(world, player, in, *table); });
  world.whenJoining.push_back([&](Player& player) { tellWhatOthersDo(world, player); });
  world.on(Cmd::CHANGE_MOVE_OTHER, changeWayToMove);
  world.on(Cmd::SET_ACTION, sit);
  world.on(Cmd::SET_INTERACT, {togetherKinds::End}, stayAlone);
  // Both kinds of beginning have the same answer; the table decides whether the action lasts. End
  // is not among them, so a pair can be ended while its players aren't free.
  for (const int kind : {togetherKinds::Once, togetherKinds::ForLong}) {
    world.reachesOthers(Cmd::SET_INTERACT, {kind});
    world.countsWhenFree(Cmd::SET_INTERACT, {kind});
    world.on(Cmd::SET_INTERACT, {kind},
             [table](World& world, Player& player, Request& in) { actTogether(world, player, in, *table); });
  }
  world.whenLeaving.push_back([&](Player& player) { endTogether(world, player); });
  world.reachesOthers(Cmd::INVITE_PLAY_ACTION);
  world.on(Cmd::INVITE_PLAY_ACTION, {playKinds::Invite}, invite);
  // The fields are read and nothing else follows: no state changes and nobody is told.
  world.on(Cmd::ACTION_INTERACT, [](Player&, Request& in) {
    in.i("at"), in.s("action"), in.s3("position"), in.s("angle"), in.touch();
  });
  world.on(Cmd::MY_ACTION_INFO, [](World& world, Player& player, Request& in) {
    const int kind = in.b("kind");
    // Other kinds are answered with the list of what he has left, under the kind that was asked
    // for.
    if (kind != ownActionKinds::WithSomebody) return sendUses(player, kind, uses(player));
    constexpr int kUnlimited = -99;
    Reply reply(Cmd::MY_ACTION_INFO);
    // The list holds a single entry or none, in the same form as in sendUses(), and is followed by
    // the player id from the request.
    if (hasPresents(world, player))
      reply.b(kind).s(1).s(kGiveAPresent).s(kUnlimited);
    else
      reply.b(kind).s(0);
    player.send(reply.i(in.i("player")));
  });
});

}  // namespace server
