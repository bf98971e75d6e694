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

static const Player* whoIsFull(const Player& one, const Player& other) {
  for (const Player* each : {&one, &other})
    if (each->friends.size() >= kMostFriends) return each;
  return nullptr;
}

static void befriend(World& world, Player& player, Player& asker) {
  if (!areFriends(player, asker)) player.friends.push_back(asker.id);
  if (!areFriends(asker, player)) asker.friends.push_back(player.id);
  world.changed(player);
  world.changed(asker);
  tellOfNewFriend(asker, player);
  sendFriends(world, player);
}

// Friends are seldom there at the same time.
static const Kept<std::vector<int32_t>> askedWhileAway("askers");

static void askLater(const Player& player, Player& asked) {
  constexpr size_t kMost = 10;  // the oldest are forgotten
  auto& all = askedWhileAway(asked);
  std::erase(all, player.id);
  all.push_back(player.id);
  if (all.size() > kMost) all.erase(all.begin());
  tellAside(player, words::isAskedLater(asked.name));
}

static void ask(World& world, const Player& player, Player& asked) {
  world.asking->ask(player, asked, Asking::Friendship);
  asked.send(Reply(Cmd::MIREL_REQUEST_ADD_FRIEND).i(player.id).u(player.name));
  world.whenCertain(asked, [&world, id = player.id](Player& asked, bool hasCome) {
    const Player* const asker = world.find(id);
    if (!hasCome && asker && world.asking->take(*asker, asked, Asking::Friendship)) askLater(*asker, asked);
  });
}

static void askNow(World& world, Player& player) {
  if (askedWhileAway(std::as_const(player)).empty()) return;
  for (const int32_t id : std::exchange(askedWhileAway(player), {}))
    if (const Player* const asker = world.find(id); asker && !areFriends(player, *asker))
      ask(world, *asker, player);
}

// They are glad about everybody, however many ask.
static void befriendInhabitant(World& world, Player& player, const Player& asked) {
  player.friends.push_back(asked.id);
  world.changed(player);
  tellOfNewFriend(player, asked);
  sendFriends(world, player);
}

static void request(World& world, Player& player, int32_t id) {
  Player* const asked = world.find(id);
  if (isAtWork(world, player, id) || !asked || asked == &player) return;
  if (areFriends(player, *asked)) return tellAside(player, words::friendsAlready);
  if (refuses(*asked, Refused::FriendRequests))
    return tellAside(player, words::takesNoFriendRequests(asked->name));
  if (const Player* const full = whoIsFull(player, *asked))
    return tellAside(player, words::hasTooManyFriends(full->name));
  if (world.asking->take(*asked, player, Asking::Friendship)) {  // both have asked
    tellOfNewFriend(player, *asked);
    return befriend(world, player, *asked);
  }
  if (isInhabitant(*asked)) return befriendInhabitant(world, player, *asked);
  if (!asked->online()) return askLater(player, *asked);
  if (const Text why = world.asking->refusal(player, *asked, Asking::Friendship); !why.empty())
    return tellAside(player, why);
  ask(world, player, *asked);
  tellAside(player, words::hasBeenAsked(asked->name));
}

static void answer(World& world, Player& player, Request& in) {
  Player* const asker = world.find(in.i("player"));
  const bool agrees = in.z("agrees");
  if (!asker) return;
  const bool isLate = world.asking->wasAsked(*asker, player, Asking::Friendship);
  if (isLate && agrees && !areFriends(player, *asker)) return request(world, player, asker->id);  // in turn
  if (!world.asking->take(*asker, player, Asking::Friendship, agrees)) return;
  if (!agrees) return tellAside(*asker, words::ratherNoFriends(player.name));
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
  if (!other || std::erase(other->friends, player.id) == 0) return;
  world.changed(*other);
  sendFriends(world, *other);
}

static void search(World& world, Player& player, Request& in) {
  const std::string wanted = visible(in.u("name or id", Most::Name)), alike = engine::toLower(wanted);
  const Player* found = nullptr;  // in small letters too, unless somebody is called just that
  for (auto& [id, each] : world.players()) {
    if (id == player.id || each.name.empty()) continue;
    const bool isMeant = each.name == wanted || std::to_string(id) == wanted;
    const bool isAlike = each.name.size() == alike.size() && engine::toLower(each.name) == alike;
    if (isMeant || (!found && isAlike)) found = &each;
    if (isMeant) break;
  }
  if (!found) return refuse(player, words::nobodyHasThisName);
  player.send(Reply(Cmd::SEARCH_FRIEND).i(found->id).u(found->name));
}

static const Feature friends([](World& world) {
  world.on(Cmd::MIREL_REQUEST_ADD_FRIEND,
           [](World& world, Player& player, Request& in) { request(world, player, in.i("player")); });
  world.on(Cmd::ADD_FRIEND, answer);
  world.on(Cmd::REMOVE_FRIEND, remove);
  world.on(Cmd::SEARCH_FRIEND, search);
  for (auto* when : {&world.whenJoining, &world.whenBack})
    when->push_back([&](Player& player) { askNow(world, player); });
  for (auto* when : {&world.whenBeginning, &world.whenAway, &world.whenBack})
    when->push_back([&](const Player& player) { showToFriends(world, player); });
  world.on(Cmd::REQUEST_FRIENDLIST, [&](Player& player, Request&) { sendFriends(world, player); });
});

}  // namespace server
