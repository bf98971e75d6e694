// Who is whose friend.
#include <algorithm>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "engine/text/letters.h"
#include "server/Asking.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/names.h"
#include "server/news.h"
#include "server/people/inhabitants.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/social.h"

namespace server {

static void sendFriends(World& world, Player& player) {
  std::vector<const Player*> friends;
  for (int32_t id : player.friends)
    if (const Player* each = world.find(id)) friends.push_back(each);
  std::ranges::stable_partition(friends, &Player::online);  // one looks for them first
  Reply reply(Cmd::REQUEST_FRIENDLIST);
  // Counts those found, since player.friends may hold more ids than entries follow.
  reply.s(int(friends.size()));
  for (const Player* each : friends)
    reply.i(each->id).u(each->name).b(each->gender).z(each->online()).s(each->status);
  player.send(reply);
}

// Whoever looks at his list sees who comes and goes.
static void showToFriends(World& world, const Player& player) {
  for (const int32_t id : player.friends)
    if (Player* const each = world.find(id); each && each->peer) sendFriends(world, *each);
}

static void tellOfNewFriend(const Player& player, const Player& other) {
  player.send(Reply(Cmd::ADD_FRIEND).i(other.id).u(other.name));
}

// Looks at one before other, so if both are full the first is named. At 49 friends there is room
// for one more, at 50 there is none.
static const Player* whoIsFull(const Player& one, const Player& other) {
  for (const Player* each : {&one, &other})
    if (each->friends.size() >= kMostFriends) return each;
  return nullptr;
}

// --- Who has asked, until he is answered: friends are seldom there at the same time

struct Asker {
  int32_t id = 0;
  // The number of the asked player's connection then, or 0 while the question hasn't been brought.
  // It isn't kept, so after loading it is 0 again.
  int64_t line = 0;  // on which the question was brought last
};
static void to_json(nlohmann::json& json, const Asker& asker) { json = asker.id; }
static void from_json(const nlohmann::json& json, Asker& asker) { asker.id = json.get<int32_t>(); }
static const Kept<std::vector<Asker>> askers("askers");

// The question lies in the list of the one who is asked, so the order of the arguments matters.
static bool hasAsked(const Player& asker, const Player& asked) {
  return std::ranges::count(askers(asked), asker.id, &Asker::id) > 0;
}

static void settle(const Player& asker, Player& asked) {
  if (hasAsked(asker, asked))
    std::erase_if(askers(asked), [&](const Asker& each) { return each.id == asker.id; });
}

// Each once at every login.
static void bringQuestions(World& world, Player& asked) {
  // Needs a connection: ask calls this once it has seen that the player is online, the hooks when
  // he joins or is back.
  const int64_t line = asked.peer->number;
  const auto isBrought = [line](const Asker& each) { return each.line == line; };
  // True for an empty list as well, so whoever has no new questions leaves here, before the list
  // is opened for writing.
  if (std::ranges::all_of(askers(std::as_const(asked)), isBrought)) return;
  auto& all = askers(asked);
  // Whoever no longer exists goes first, since the loop below takes the name from world.find
  // without asking whether it found somebody.
  std::erase_if(all, [&](const Asker& each) { return !world.find(each.id); });
  for (Asker& each : all) {
    if (isBrought(each)) continue;
    each.line = line;
    asked.send(Reply(Cmd::MIREL_REQUEST_ADD_FRIEND).i(each.id).u(world.find(each.id)->name));
  }
}

// Clears the questions in both directions and writes both lists, without doubling an entry. It
// checks no limit, so callers look at whoIsFull before. The asker hears of it here; telling the
// player beyond his new list is left to the caller.
static void befriend(World& world, Player& player, Player& asker) {
  settle(asker, player);
  settle(player, asker);
  if (!areFriends(player, asker)) player.friends.push_back(asker.id);
  if (!areFriends(asker, player)) asker.friends.push_back(player.id);
  world.changed(player);
  world.changed(asker);
  tellOfNewFriend(asker, player);
  tellUnlessHeard(asker, words::friendsNow(player.name));
  sendFriends(world, player);
}

// They are glad about everybody, however many ask.
static void befriendInhabitant(World& world, Player& player, const Player& asked) {
  // One-sided: the inhabitant's own list stays as it is, so it doesn't fill up to kMostFriends
  // here. request has ruled out that they are friends already, so no id is doubled.
  player.friends.push_back(asked.id);
  world.changed(player);
  tellOfNewFriend(player, asked);
  sendFriends(world, player);
}

// Empty: he can be asked, or has asked himself.
static Text whyNotAsked(const World& world, const Player& player, const Player& asked) {
  constexpr size_t kMost = 10;
  if (refuses(asked, Refused::FriendRequests)) return words::takesNoFriendRequests(asked.name);
  if (const Player* const full = whoIsFull(player, asked)) return words::hasTooManyFriends(full->name);
  // These two become friends at once in request and leave no question waiting, so what follows
  // about asking doesn't concern them.
  if (hasAsked(asked, player) || isInhabitant(asked)) return {};
  if (asked.online())
    if (Text why = world.asking->refusal(player, asked, Asking::Friendship); !why.empty()) return why;
  // Whoever waits in the list already may ask again, since ask replaces his entry. With ten
  // waiting, an eleventh player is turned away.
  const bool isAskedByMany = !hasAsked(player, asked) && askers(asked).size() >= kMost;
  return isAskedByMany ? words::isAskedByMany(asked.name) : Text();
}

static void ask(World& world, const Player& player, Player& asked) {
  settle(player, asked);  // he asks once more
  askers(asked).push_back({player.id});
  if (!asked.online()) return tellAside(player, words::isAskedLater(asked.name));
  world.asking->ask(player, asked, Asking::Friendship);
  bringQuestions(world, asked);
  tellAside(player, words::hasBeenAsked(asked.name));
}

static void request(World& world, Player& player, int32_t id) {
  Player* const asked = world.find(id);
  if (!asked) return tellWhoIsGone(world, player, id);
  if (asked == &player) return;
  if (areFriends(player, *asked)) return tellAside(player, words::friendsAlready);
  if (const Text why = whyNotAsked(world, player, *asked); !why.empty()) return tellAside(player, why);
  // His waiting question counts as his consent, so nobody has to answer. befriend doesn't send
  // ADD_FRIEND to the player, hence the line before it.
  if (hasAsked(*asked, player)) {  // both have asked
    world.asking->take(*asked, player, Asking::Friendship);
    tellOfNewFriend(player, *asked);
    return befriend(world, player, *asked);
  }
  if (isInhabitant(*asked)) return befriendInhabitant(world, player, *asked);
  ask(world, player, *asked);
}

static void answer(World& world, Player& player, Request& in) {
  Player* const asker = world.find(in.i("player"));
  const bool agrees = in.z("agrees");
  if (!asker || !hasAsked(*asker, player)) return;
  if (!agrees) {
    settle(*asker, player);
    world.asking->refuse(*asker, player, Asking::Friendship);
    return tellAside(*asker, words::ratherNoFriends(player.name));
  }
  world.asking->take(*asker, player, Asking::Friendship);
  // Lists may have filled up since the question was asked. It stays in the list then, as settle is
  // called in befriend.
  if (const Player* const full = whoIsFull(player, *asker))
    return tellAside(player, words::hasTooManyFriends(full->name));
  befriend(world, player, *asker);
  tellAside(player, words::friendsNow(asker->name));
}

static void remove(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  std::erase(player.friends, id);
  world.changed(player);
  sendFriends(world, player);
  Player* const other = world.find(id);
  // Inhabitants don't get the player into their list, so erase returns 0 and there is nothing to
  // write or send for them.
  if (!other || std::erase(other->friends, player.id) == 0) return;
  world.changed(*other);
  sendFriends(world, *other);
}

// How well a name or id fits what somebody has typed: just so, in other capitals, or without its accents.
static int likeness(const Player& player, const std::string& wanted) {
  if (player.name == wanted || std::to_string(player.id) == wanted) return 3;
  if (engine::toLower(player.name) == engine::toLower(wanted)) return 2;
  return engine::plain(player.name) == engine::plain(wanted) ? 1 : 0;
}

static void search(World& world, Player& player, Request& in) {
  const std::string wanted = visible(in.u("name or id", Most::Name));
  const Player* found = nullptr;
  int best = 0;
  for (auto& [id, each] : world.players()) {
    if (id == player.id || each.name.empty()) continue;
    // Only a better likeness replaces the one found, so among equals the first in world.players()
    // stays, and a likeness of 0 is never taken.
    if (const int like = likeness(each, wanted); like > best) found = &each, best = like;
  }
  if (!found) return refuse(player, words::nobodyHasThisName);
  // A client asks whom it hears of here, and says so at once.
  if (!areFriends(player, *found))
    if (const Text why = whyNotAsked(world, player, *found); !why.empty()) return refuse(player, why);
  player.send(Reply(Cmd::SEARCH_FRIEND).i(found->id).u(found->name));
}

static const Feature friends([](World& world) {
  world.on(Cmd::MIREL_REQUEST_ADD_FRIEND,
           [](World& world, Player& player, Request& in) { request(world, player, in.i("player")); });
  world.on(Cmd::ADD_FRIEND, answer);
  world.on(Cmd::REMOVE_FRIEND, remove);
  world.on(Cmd::SEARCH_FRIEND, search);
  for (auto* when : {&world.whenJoining, &world.whenBack})
    when->push_back([&](Player& player) { bringQuestions(world, player); });
  for (auto* when : {&world.whenBeginning, &world.whenAway, &world.whenBack})
    when->push_back([&](const Player& player) { showToFriends(world, player); });
  world.on(Cmd::REQUEST_FRIENDLIST, [&](Player& player, Request&) { sendFriends(world, player); });
});

}  // namespace server
