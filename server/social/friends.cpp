// Who is whose friend.
#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "server/Asking.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/people/residents.h"
#include "server/popups.h"
#include "server/social/privacy.h"
#include "server/texts/social.h"

namespace server {

static void sendFriends(World& world, Player& player) {
  std::vector<const Player*> friends;
  for (int32_t id : player.friends)
    if (const Player* each = world.find(id)) friends.push_back(each);
  Reply reply(Cmd::REQUEST_FRIENDLIST);
  reply.s(int(friends.size()));
  for (const Player* each : friends)
    reply.i(each->id).u(each->name).b(each->gender).z(each->online()).s(each->status);
  player.send(reply);
}

static void befriend(World& world, Player& player, Player& asker) {
  if (!areFriends(player, asker)) player.friends.push_back(asker.id);
  if (!areFriends(asker, player)) asker.friends.push_back(player.id);
  world.changed();
  asker.send(Reply(Cmd::ADD_FRIEND).i(player.id).u(player.name));
  hint(player, words::friendsNow(asker.name));
  sendFriends(world, player);
}

static void request(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  Player* const asked = world.find(id);
  if (isAtWork(world, player, id) || !asked || asked == &player || !asked->online()) return;
  if (areFriends(player, *asked)) return refuse(player, words::friendsAlready);
  if (refuses(*asked, Refused::FriendRequests))
    return refuse(player, words::takesNoFriendRequests(asked->name));
  if (world.asking->take(*asked, player, Asking::Friendship)) return befriend(world, player, *asked);
  world.asking->ask(player, *asked, Asking::Friendship);
  asked->send(Reply(Cmd::MIREL_REQUEST_ADD_FRIEND).i(player.id).u(player.name));
  hint(player, words::hasBeenAsked(asked->name));
}

static void answer(World& world, Player& player, Request& in) {
  Player* const asker = world.find(in.i("player"));
  const bool agrees = in.z("agrees");
  if (!asker || !world.asking->take(*asker, player, Asking::Friendship)) return;
  if (!agrees) return refuse(*asker, words::ratherNoFriends(player.name));
  befriend(world, player, *asker);
}

static void remove(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  std::erase(player.friends, id);
  world.changed();
  sendFriends(world, player);
  Player* const other = world.find(id);
  if (other && std::erase(other->friends, player.id) > 0) sendFriends(world, *other);
}

static void search(World& world, Player& player, Request& in) {
  const std::string wanted = in.u("name or id");
  for (auto& [id, each] : world.players())
    if (id != player.id && !each.name.empty() && (each.name == wanted || std::to_string(id) == wanted))
      return player.send(Reply(Cmd::SEARCH_FRIEND).i(id).u(each.name));
  refuse(player, words::nobodyHasThisName);
}

static const Feature friends([](World& world) {
  world.on(Cmd::MIREL_REQUEST_ADD_FRIEND, request);
  world.on(Cmd::ADD_FRIEND, answer);
  world.on(Cmd::REMOVE_FRIEND, remove);
  world.on(Cmd::SEARCH_FRIEND, search);
  world.on(Cmd::REQUEST_FRIENDLIST, [&](Player& player, Request&) { sendFriends(world, player); });
});

}  // namespace server
