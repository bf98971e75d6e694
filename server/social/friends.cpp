// Who is whose friend.
#include <algorithm>

#include "server/Feature.h"
#include "server/World.h"
#include "server/people/residents.h"
#include "server/social/privacy.h"
#include "server/texts/social.h"

namespace server {

static bool areFriends(const Player& one, const Player& other) {
  return std::ranges::find(one.friends, other.id) != one.friends.end();
}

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

static void ask(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  const Player* const asked = world.find(id);
  if (isAtWork(world, player, id) || !asked || asked == &player || areFriends(player, *asked)) return;
  if (refuses(*asked, Refused::FriendRequests))
    return player.send(Reply(Cmd::SERVER_POPUP).t(words::takesNoFriendRequests(asked->name)));
  asked->send(Reply(Cmd::MIREL_REQUEST_ADD_FRIEND).i(player.id).u(player.name));
}

static void answer(World& world, Player& player, Request& in) {
  Player* asker = world.find(in.i("player"));
  const bool agrees = in.z("agrees");
  if (!asker || !agrees || asker == &player) return;
  if (!areFriends(player, *asker)) player.friends.push_back(asker->id);
  if (!areFriends(*asker, player)) asker->friends.push_back(player.id);
  world.changed();
  asker->send(Reply(Cmd::ADD_FRIEND).i(player.id).u(player.name));
  sendFriends(world, player);
}

static void remove(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  std::erase(player.friends, id);
  if (Player* other = world.find(id)) std::erase(other->friends, player.id);
  world.changed();
  sendFriends(world, player);
}

static void search(World& world, Player& player, Request& in) {
  const std::string wanted = in.u("name or id");
  for (auto& [id, each] : world.players())
    if (!each->name.empty() && (each->name == wanted || std::to_string(id) == wanted))
      return player.send(Reply(Cmd::SEARCH_FRIEND).i(id).u(each->name));
  player.send(Reply(Cmd::SERVER_POPUP).t(words::nobodyHasThisName));
}

static const Feature friends([](World& world) {
  world.on(Cmd::MIREL_REQUEST_ADD_FRIEND, ask);
  world.on(Cmd::ADD_FRIEND, answer);
  world.on(Cmd::REMOVE_FRIEND, remove);
  world.on(Cmd::SEARCH_FRIEND, search);
  world.on(Cmd::REQUEST_FRIENDLIST, [&](Player& player, Request&) { sendFriends(world, player); });
});

}  // namespace server
