// What players have achieved. Each of the table has its goal here.
#include <algorithm>
#include <set>
#include <utility>

#include "client/base/Price.h"
#include "client/base/amounts.h"
#include "client/base/genders.h"
#include "client/data/tables/AchievementTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "content/Built.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/home/homes.h"
#include "server/jobs/jobs.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/social/deeds.h"
#include "server/social/profiles.h"
#include "server/texts/inventory.h"
#include "server/texts/money.h"
#include "server/texts/social.h"

namespace server {

// Measures what players have done against kGoals, tells them once of each goal reached and pays
// its reward when they ask for it. Progress is worked out anew from deeds, friends and the like
// whenever it is needed; just two sets of ids are stored. reached keeps news from being told
// twice, while rewarded keeps rewards from being paid twice and is the source of the titles. After
// each answered command, chat and steps are counted first, then tellOfNew goes through the table.
const Kept<Deeds> deeds("deeds");

namespace {

struct Achievements {
  std::set<int> reached, rewarded;
  bool hasSpoken = false;  // in the park
};
// A field that the JSON lacks takes its default, so one can be added without spoiling what is
// stored.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Achievements, reached, rewarded, hasSpoken)
const Kept<Achievements> achievements("achievements");

// now is a plain function pointer, so the lambdas in kGoals can capture nothing. A title of 0
// means that the goal brings none.
struct Goal {
  int id, target;
  int (*now)(const Player&);
  Price reward = {};  // beside the clothes that the table names
  int title = 0;
};
// Unnumbered names count on from the one before: kOldFriend is 3, kGreenThumb 6, kMasterChef 10. A
// name put in between would shift those after it.
enum Title {
  kRegular = 2,
  kOldFriend,
  kDanceStar,
  kDanceLegend,
  kGreenThumb,
  kSpeedster = 8,
  kFashionIcon,
  kMasterChef
};
constexpr Price coins(int amount) { return {Money::Coins, amount}; }
constexpr Price gems(int amount) { return {Money::Gems, amount}; }
// The field is a template argument, so that each instance is a function of the type that Goal::now
// needs.
template <int Deeds::*deed>
int count(const Player& player) {
  return deeds(player).*deed;
}
// The ids are those of the table. There is no goal 9 here, so a table with a row 9 would stop the
// start.
const Goal kGoals[]{
    {1, 1, [](const Player& player) { return int(achievements(player).hasSpoken); }, coins(100)},
    {2, 10, [](const Player& player) { return int(player.friends.size()); }, gems(5), kOldFriend},
    {3, 100, count<&Deeds::walks>, coins(2000), kRegular},
    {4, 50, broughtBy, coins(1500)},
    {5, 1, count<&Deeds::harvests>, coins(300)},
    {6, 1, count<&Deeds::fullBarns>, gems(10), kGreenThumb},
    {7, 10, count<&Deeds::bestRun>, coins(800), kDanceStar},
    {8, 100, count<&Deeds::dances>, {}, kDanceLegend},
    {10, 10, count<&Deeds::races>, gems(15), kSpeedster},
    {11, 10, count<&Deeds::crafted>, coins(3000), kMasterChef}};

// Null for an id without a goal. Ids from the table are looked up without a check, as the feature
// tests them at the start; those from a client need one.
const Goal* find(int id) {
  const auto found = std::ranges::find(kGoals, id, &Goal::id);
  return found == std::end(kGoals) ? nullptr : found;
}

void sendAll(Player& player, const AchievementTable::File& table) {
  enum Status { UnderWay, RewardWaits, Finished };
  Reply reply(Cmd::THANH_TUU);
  reply.b(achievementKinds::All).b(int(table.achievements.size()));
  for (const ItemThanhTuu& each : table.achievements) {
    const Goal& goal = *find(each.ID);
    // Capped, so 130 walks of 100 are shown as 100 / 100, and equality below is enough to see that
    // the goal is met.
    const int target = goal.target, now = std::min(goal.now(player), target);
    const bool isFinished = achievements(player).rewarded.contains(each.ID);
    reply.s(each.ID).t(isFinished ? words::completed
                                  : Text::plain(amountInFull(now) + " / " + amountInFull(target)));
    // A finished goal sends its target instead of the present count, which can fall again, as the
    // number of friends does.
    reply.i(isFinished ? target : now)
        .i(target)
        .b(isFinished      ? Finished
           : now == target ? RewardWaits
                           : UnderWay);
    // Only finished rows have this field, so whoever reads the reply needs the status before it.
    if (isFinished) reply.s(each.img);
  }
  player.send(reply);
}

void reward(World& world, Player& player, int id, const AchievementTable::File& table) {
  constexpr int kForBoys = 11, kForGirls = 12;
  const Goal* const goal = find(id);
  // The id comes from the client: an unknown one, a goal not yet met and a second request all end
  // here.
  if (!goal || goal->now(player) < goal->target || achievements(player).rewarded.contains(id)) return;
  // Paid before it is marked, so if earn fails he can ask again.
  if (!earn(world, player, goal->reward)) return;
  achievements(player).rewarded.insert(id);
  const auto achievement = std::ranges::find(table.achievements, id, &ItemThanhTuu::ID);
  Text all;
  for (const QuaThanhTuu& each : achievement->listQ) {
    // A girl skips type 11, others skip type 12. What remains of these two types is given as a
    // part; other types are only named in the message.
    if (each.typeQ == (player.gender == genders::Girl ? kForBoys : kForGirls)) continue;
    const bool isPart = each.typeQ == kForBoys || each.typeQ == kForGirls;
    if (isPart) goodsOf(world, player).give(Good::Part, each.imgQ);
    const Text name = world.named(each.infoQ);
    all = all.empty() ? name : words::oneAndMore(all, name);
  }
  tellAside(player, words::yourReward(all));
  if (goal->title != 0) sendMayUse(player);
}

// Several at once, as after a goal has come that many had reached long ago, are one line.
void tellOfNew(const World& world, Player& player, const AchievementTable::File& table) {
  // Read through a const reference, as this runs after every command; writable access is taken
  // only when a goal is new.
  const Player& known = player;
  std::vector<Text> names;
  for (const ItemThanhTuu& each : table.achievements) {
    const Goal& goal = *find(each.ID);
    if (goal.now(known) < goal.target || achievements(known).reached.contains(each.ID)) continue;
    achievements(player).reached.insert(each.ID);
    // A reward can be fetched before the news of it; then the goal is marked as reached without a
    // word.
    if (!achievements(known).rewarded.contains(each.ID)) names.push_back(world.named(each.name));
  }
  if (names.size() == 1) tellAside(player, words::achieved(names.front()));
  if (names.size() > 1) tellAside(player, words::achievedSeveral(names.size()));
}

}  // namespace

std::vector<int> titlesOf(const Player& player) {
  std::vector<int> all = about(player).titles;
  for (const int id : achievements(player).rewarded) {
    // Not checked for null: a goal that somebody has been rewarded for must stay in kGoals.
    const int title = find(id)->title;
    // Whoever has the reward of goal 11 gets title 10 while isCook holds for him, and 9 otherwise.
    if (title != 0) all.push_back(title == kMasterChef && !isCook(player) ? kFashionIcon : title);
  }
  return all;
}

namespace {

const Feature feature([](World& world) {
  using Table = AchievementTable::File;
  const auto table =
      std::make_shared<const Table>(readTable<Table>(world.content.table(TableId::Achievements)));
  // Stops the start if a row has no goal, which lets sendAll and tellOfNew use find without a
  // check.
  for (const ItemThanhTuu& each : table->achievements)
    if (!find(each.ID)) throw std::logic_error("nobody can achieve " + each.name);
  world.on(Cmd::THANH_TUU, {achievementKinds::All},
           [table](Player& player, Request&) { sendAll(player, *table); });
  world.on(Cmd::THANH_TUU, {achievementKinds::Reward}, [&world, table](Player& player, Request& in) {
    reward(world, player, in.s("achievement"), *table);
    // Sent after a refusal too, so the client's list agrees with what is stored here.
    sendAll(player, *table);
  });
  constexpr int kWritten = 10;  // not each step is worth it
  world.whenLeaving.push_back([](Player& player) {
    // Steps since the last multiple of ten are not yet written: at 47 walks, 7 are open. The bare
    // call is there for its effect, not its value.
    if (deeds(std::as_const(player)).walks % kWritten != 0) deeds(player);
  });
  world.whenAnswered.push_back([](Player& player, int8_t command) {
    constexpr int kFirstHome = 1000;
    const bool speaks = command == Cmd::CHAT_PARK, walks = command == Cmd::MOVE_PARK;
    // Only rooms 0 to 999 count; homes begin at 1000.
    if ((!speaks && !walks) || player.place.room < 0 || player.place.room >= kFirstHome) return;
    if (speaks) achievements(player).hasSpoken = true;
    // Steps are counted through unwritten, and each tenth one takes the ordinary access as well.
    if (walks && ++deeds.unwritten(player).walks % kWritten == 0) deeds(player);
  });
  world.whenAnswered.push_back([&world, table](Player& player, int8_t) { tellOfNew(world, player, *table); });
});

}  // namespace

}  // namespace server
