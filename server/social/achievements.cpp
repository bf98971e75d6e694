// What players have achieved. Three of the table are counted; the others wait for their features.
#include <algorithm>
#include <set>

#include "client/base/Price.h"
#include "client/data/tables/AchievementTable.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/home/homes.h"
#include "server/money.h"
#include "server/texts/social.h"

namespace server {

namespace {

struct Achievements {
  std::set<int> rewarded;
  bool hasSpoken = false;  // in the park
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Achievements, rewarded, hasSpoken)
const Kept<Achievements> achievements("achievements");

struct Goal {
  int id, target;
  int (*now)(const Player&);
  Price reward;
};
const Goal kGoals[]{
    {1, 1, [](const Player& player) { return int(achievements(player).hasSpoken); }, {Money::Coins, 100}},
    {2, 10, [](const Player& player) { return int(player.friends.size()); }, {Money::Gems, 5}},
    {4, 50, [](const Player& player) { return int(things(player).size()); }, {Money::Coins, 1500}}};

const Goal* find(int id) {
  const auto found = std::ranges::find(kGoals, id, &Goal::id);
  return found == std::end(kGoals) ? nullptr : found;
}

void sendAll(Player& player, const AchievementTable::File& table) {
  enum Status { UnderWay, RewardWaits, Finished };
  Reply reply(Cmd::THANH_TUU);
  reply.b(0).b(int(table.achievements.size()));
  for (const ItemThanhTuu& each : table.achievements) {
    const Goal* const goal = find(each.ID);
    const int target = goal ? goal->target : 1, now = goal ? std::min(goal->now(player), target) : 0;
    const bool isFinished = achievements(player).rewarded.contains(each.ID);
    reply.s(each.ID).t(isFinished ? words::completed
                                  : Text::plain(std::to_string(now) + " / " + std::to_string(target)));
    reply.i(isFinished ? target : now)
        .i(target)
        .b(isFinished      ? Finished
           : now == target ? RewardWaits
                           : UnderWay);
    if (isFinished) reply.s(each.img);
  }
  player.send(reply);
}

void reward(World& world, Player& player, int id) {
  const Goal* const goal = find(id);
  if (!goal || goal->now(player) < goal->target || !achievements(player).rewarded.insert(id).second) return;
  earn(world, player, goal->reward);
}

const Feature feature([](World& world) {
  using Table = AchievementTable::File;
  const auto table =
      std::make_shared<const Table>(readTable<Table>(world.content.table(TableId::Achievements)));
  world.on(Cmd::THANH_TUU, {0}, [table](Player& player, Request&) { sendAll(player, *table); });
  world.on(Cmd::THANH_TUU, {1}, [&world, table](Player& player, Request& in) {
    reward(world, player, in.s("achievement"));
    sendAll(player, *table);
  });
  world.whenAnswered.push_back([&world](Player& player, int8_t command) {
    constexpr int kFirstHome = 1000;
    if (command != Cmd::CHAT_PARK || player.place.room < 0 || player.place.room >= kFirstHome) return;
    if (!std::exchange(achievements(player).hasSpoken, true)) world.changed();
  });
});

}  // namespace

}  // namespace server
