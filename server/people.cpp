// Friends, profiles, invitations, lists of the best.
#include <algorithm>

#include "server/Feature.h"
#include "server/World.h"
#include "server/privacy.h"
#include "server/records.h"

namespace server {

// --- Friends

static void sendFriends(World& world, Player& player) {
  // Gathered first, because the number goes out before the entries. Ids that find no player are
  // left out and so mustn't be counted.
  std::vector<const Player*> friends;
  for (int32_t id : player.friends)
    if (const Player* each = world.find(id)) friends.push_back(each);
  Reply reply(Cmd::REQUEST_FRIENDLIST);
  reply.s(int(friends.size()));
  for (const Player* each : friends)
    reply.i(each->id).u(each->name).b(each->gender).z(each->online()).s(each->status);
  player.send(reply);
}

// Adds an id only if it isn't there yet, so agreeing twice makes no second entry. It works one
// way; the caller calls it for both sides.
static void befriend(Player& one, const Player& other) {
  if (std::ranges::find(one.friends, other.id) == one.friends.end()) one.friends.push_back(other.id);
}

static void answerFriend(World& world, Player& player, Request& in) {
  Player* asker = world.find(in.i("player"));
  const bool agrees = in.z("agrees");
  // A refusal ends here without a word to the asker. Nobody can become his own friend.
  if (!asker || !agrees || asker == &player) return;
  befriend(player, *asker);
  befriend(*asker, player);
  world.changed();
  // The asker gets only the new friend, while the one who agreed gets his whole list anew.
  asker->send(Reply(Cmd::ADD_FRIEND).i(player.id).u(player.name));
  sendFriends(world, player);
}

static void removeFriend(World& world, Player& player, Request& in) {
  const int32_t id = in.i("player");
  // Goes by the id alone, so an entry whose player no longer exists can be removed too. If he does
  // exist, the friendship ends on both sides.
  std::erase(player.friends, id);
  if (Player* other = world.find(id)) std::erase(other->friends, player.id);
  world.changed();
  sendFriends(world, player);
}

static void search(World& world, Player& player, Request& in) {
  const std::string wanted = in.u("name or id");
  // The name has to match exactly, capitals included, or the id as it is written in digits. The
  // first match ends the search, and players without a name are passed over.
  for (auto& [id, each] : world.players())
    if (!each->name.empty() && (each->name == wanted || std::to_string(id) == wanted))
      return player.send(Reply(Cmd::SEARCH_FRIEND).i(id).u(each->name));
  player.send(Reply(Cmd::SERVER_POPUP).u("Nobody has this name."));
}

// --- Profiles

static void sendProfile(World& world, Player& player, Request& in) {
  const Player* shown = world.find(in.i("player"));
  if (!shown) return;
  Reply reply(Cmd::GET_PROFILE_MIREL);
  // The fields have no names in the message, only their order, so those that are fixed here still
  // have to be written in their places.
  reply.i(shown->id).u(shown->name).b(shown->gender).b(1).b(1).s(1990).b(shown->title).u(shown->intro).i(0);
  writeParts(reply, *shown);
  reply.s(shown->danceLevel).b(shown->dancePercent).i(shown->coins).i(shown->gems).i(shown->lockedGems);
  reply.s(shown->homeLevel).b(shown->homePercent).i(0).u("").s(shown->status);
  reply.b(0).u("");       // VIP level, language
  reply.u("").b(0).b(0);  // how the character feels
  reply.i(0);             // not married
  player.send(reply);
}

static void editIntro(World& world, Player& player, Request& in) {
  player.intro = in.u("intro");
  player.title = in.b("title");
  player.status = in.s("status");
  world.changed();
  // Sends back what is now stored.
  player.send(Reply(Cmd::EDIT_INTRO_PROFILE).u(player.intro).b(player.title).s(player.status));
}

// --- The best

static void sendTop(World& world, Player& player, Request& in) {
  static constexpr size_t kShown = 20;
  // The pointer to a member lets one piece of code sort and write whichever list is asked for. A
  // new list needs only a new row, as long as its value is an int.
  struct List {
    const char* name;
    int Player::*value;
  };
  static constexpr List kLists[] = {
      {"Dance level", &Player::danceLevel}, {"Home level", &Player::homeLevel}, {"Coins", &Player::coins}};
  const int list = in.b("list");
  Reply reply(Cmd::REQUEST_TOP_INFO);
  reply.b(list);
  // List 0 asks which lists there are. They are numbered from 1, so 2 later means kLists[1], the
  // home level.
  if (list == 0) {
    reply.b(int(std::size(kLists)));
    for (int i = 0; i < int(std::size(kLists)); ++i) reply.b(i + 1).u(kLists[i].name).s(-1).s(-1);
    return player.send(reply);
  }
  // Has to come before the table is used: the number is the client's, and one outside 1 to 3 gets
  // no answer.
  if (list < 0 || list > int(std::size(kLists))) return;
  const auto value = kLists[list - 1].value;
  std::vector<const Player*> best;
  for (auto& [id, each] : world.players())
    if (!each->name.empty()) best.push_back(each.get());
  // Highest first; players with equal values keep the order in which the world lists them. Only
  // pointers are moved, not the players.
  std::ranges::stable_sort(best, std::greater(), [&](const Player* each) { return each->*value; });
  // Only ever shortens: resizing a list of 5 to 20 would add null pointers, which the loop below
  // would follow.
  if (best.size() > kShown) best.resize(kShown);
  // Taken after the cut, so that it fits the entries that follow.
  reply.s(int(best.size()));
  for (const Player* each : best) {
    reply.i(each->id).u(each->name).b(each->gender).u(std::to_string(each->*value));
    writeParts(reply, *each);
  }
  // A block of its own behind the last entry, with one pair for each player shown, so it can't be
  // merged into the loop above.
  for (size_t i = 0; i < best.size(); ++i) reply.s(0).s(0);  // VIP image, pet
  player.send(reply);
}

static const Feature people([](World& world) {
  world.on(Cmd::ADD_FRIEND, answerFriend);
  world.on(Cmd::REMOVE_FRIEND, removeFriend);
  world.on(Cmd::SEARCH_FRIEND, search);
  world.on(Cmd::GET_PROFILE_MIREL, sendProfile);
  world.on(Cmd::EDIT_INTRO_PROFILE, editIntro);
  world.on(Cmd::REQUEST_TOP_INFO, sendTop);
  world.on(Cmd::REQUEST_FRIENDLIST, [&](Player& player, Request&) { sendFriends(world, player); });
  // Only passes the question on; the lists of friends change when the asked one answers with
  // ADD_FRIEND. If he takes no requests, the asker is told so, and if there is no such player,
  // nothing happens.
  world.on(Cmd::MIREL_REQUEST_ADD_FRIEND, [&](Player& player, Request& in) {
    const Player* const asked = world.find(in.i("player"));
    if (asked && refuses(*asked, Refused::FriendRequests))
      player.send(Reply(Cmd::SERVER_POPUP).u(asked->name + " takes no friend requests."));
    else if (asked)
      asked->send(Reply(Cmd::MIREL_REQUEST_ADD_FRIEND).i(player.id).u(player.name));
  });
  world.on(Cmd::GIFT_CLOTH, [&](Player& player, Request& in) {
    const Player* receiver = world.find(in.i("to"));
    std::vector<std::pair<int, int>> parts(in.count("parts"));
    // The comma keeps the order of reading: part, then days, for each pair. The parts are read
    // before a missing receiver ends the work.
    for (auto& [part, days] : parts) part = in.s("part"), days = in.b("days");
    if (!receiver) return;
    // Giver and receiver get the same message, which is why it names both.
    Reply reply(Cmd::GIFT_CLOTH);
    reply.i(player.id).u(player.name).i(receiver->id).u(receiver->name).i(0).i(0).b(int(parts.size()));
    for (auto& [part, days] : parts) reply.s(part).s(days);
    player.send(reply);
    receiver->send(reply);
  });
});

}  // namespace server
