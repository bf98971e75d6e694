// The lists of the best.
#include <algorithm>

#include "client/base/amounts.h"
#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/pets/pets.h"
#include "server/records.h"
#include "server/social/profiles.h"
#include "server/texts/social.h"

namespace server {

// Answers REQUEST_TOP_INFO with the names of the lists or with the first players of one. Clients
// count lists from 1, so number n is row n - 1 of kLists. Nothing is stored between requests: each
// one gathers and sorts the players anew.
static constexpr size_t kShown = 20;

struct List {
  Text name;
  int (*value)(const Player& player);
};
static const List kLists[] = {
    {words::danceLevel, [](const Player& player) { return player.danceLevel; }},
    {words::homeLevel, [](const Player& player) { return player.homeLevel; }},
    {words::coins, [](const Player& player) { return int(player.coins); }},
    {words::friends, [](const Player& player) { return int(player.friends.size()); }},
    {words::trophies, [](const Player& player) { return about(player).trophies; }}};

static void sendLists(Player& player, Request&) {
  constexpr int kOwnPicture = -1;  // the client's
  Reply reply(Cmd::REQUEST_TOP_INFO);
  reply.b(bestKinds::Lists).b(int(std::size(kLists)));
  for (int i = 0; i < int(std::size(kLists)); ++i)
    reply.b(i + 1).t(kLists[i].name).s(kOwnPicture).s(kOwnPicture);
  player.send(reply);
}

static void sendBest(World& world, Player& player, Request& in) {
  const int list = in.b("list");
  // The number comes from the client and picks a row, so 0 or 6 gets no answer.
  if (list < 1 || list > int(std::size(kLists))) return;
  const auto value = kLists[list - 1].value;
  std::vector<const Player*> best;
  for (auto& [id, each] : world.players())
    if (!each.name.empty()) best.push_back(&each);
  const size_t shown = std::min(best.size(), kShown);
  // The negated value puts the highest first, and on a tie the lower id wins: values 7, 7 and 9 of
  // ids 1, 2 and 3 give 3, 1, 2. Only the places shown are sorted.
  std::ranges::partial_sort(best, best.begin() + std::ptrdiff_t(shown), {},
                            [&](const Player* each) { return std::pair(-value(*each), each->id); });
  best.resize(shown);
  Reply reply(Cmd::REQUEST_TOP_INFO);
  reply.b(list).s(int(best.size()));
  for (const Player* each : best) {
    reply.i(each->id).u(each->name).b(each->gender).u(amountInFull(value(*each)));
    writeParts(reply, *each);
  }
  // A second run in the same order, since the reply has the rows of all players before the first
  // pet.
  for (const Player* each : best) {
    reply.s(0);  // VIP image
    writePetOnShow(reply, *each);
  }
  player.send(reply);
}

static const Feature best([](World& world) {
  world.on(Cmd::REQUEST_TOP_INFO, {bestKinds::Lists}, sendLists);
  world.on(Cmd::REQUEST_TOP_INFO, sendBest);
});

}  // namespace server
