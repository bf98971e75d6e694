// Things to do: quests in groups. The server sees by itself when one is done.
#include "server/texts/quests.h"

#include <algorithm>
#include <array>
#include <map>

#include "client/base/Price.h"
#include "client/base/amounts.h"
#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/goods.h"
#include "server/home/homes.h"
#include "server/money.h"
#include "server/popups.h"
#include "server/social/deeds.h"
#include "server/texts/inventory.h"
#include "server/texts/money.h"

namespace server {

namespace {

// A quest goes from Open to Accepted in change, to Done in notice and to Rewarded in reward.
// change also takes it from Accepted back to Open, and reopen sets repeated ones from Rewarded to
// Open.
enum State { Open, Accepted, Done, Rewarded };  // kept as numbers, which stay

struct Quests {
  std::map<std::string, int> states;  // "1.3": the third quest of the first group; none before he has looked
  std::map<std::string, int> paid;    // on which day, of those that come again
  Deeds before;                       // the last request
  Timer hint;                         // not kept: a new login begins it anew
  static std::string keyOf(int group, int quest) {
    return std::to_string(group) + '.' + std::to_string(quest);
  }
  // Adds a missing quest as 0, which is Open. So a mere look through here fills states, by which
  // showButton sees that the player has found his quests.
  int& of(int group, int quest) { return states[keyOf(group, quest)]; }
  // Looks without adding, so notice can run for players who haven't opened their quests and leave
  // states empty.
  bool isAccepted(int group, int quest) const {
    const auto known = states.find(keyOf(group, quest));
    return known != states.end() && known->second == Accepted;
  }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Quests, states, paid, before)
const Kept<Quests> quests("quests");

constexpr int kFirstHome = 1000;
// Rooms 0 to 999 are outside, those from 1000 are homes, and a negative room is neither.
bool isOut(const Player& player) { return player.place.room >= 0 && player.place.room < kFirstHome; }
bool sits(const Player& player) { return player.sitting.chair != -1; }
bool visits(const Player& player) {
  return player.place.room >= kFirstHome && player.place.board != player.id;
}
bool always(const Player&) { return true; }
// A condition and not a deed: whoever drives already when he accepts has it done at the next
// notice.
bool drives(const Player& player) { return player.riding.owner == player.id; }
// It has really been done since the last request, and not only asked for.
template <int Deeds::*deed>
bool hasDone(const Player& player) {
  // Compares with the counts that notice stored at its last run. With 3 harvests then and 4 now it
  // holds, until notice stores the 4; so what was done before accepting doesn't count.
  return deeds(player).*deed > quests(player).before.*deed;
}

constexpr int8_t kAny = 0;
struct Quest {
  Text name, duty, hint;
  int8_t command;  // done with it, if that holds then; kAny: with whatever request
  bool (*isDone)(const Player&);
  Price money = {};
  int item = 0;  // earned as well; 0: none
};
struct Group {
  Text name;
  bool isRepeated;
  std::vector<Quest> quests;
};

constexpr Price coins(int amount) { return {Money::Coins, amount}; }
constexpr Price gems(int amount) { return {Money::Gems, amount}; }

constexpr int kCotton = 101, kThread = 102, kEgg = 107;  // for crafts

// Their ids count from 1, groups and quests.
const std::vector<Group> kGroups{
    {words::firstSteps,
     false,
     {{words::sayHello, words::sayHelloDuty, words::sayHelloHint, Cmd::CHAT_PARK, isOut, coins(200)},
      {words::sitDown, words::sitDownDuty, words::sitDownHint, Cmd::SET_ACTION, sits, coins(150)},
      {words::outAndAbout, words::outAndAboutDuty, words::outAndAboutHint, Cmd::ME_JOIN_PARK, isOut,
       coins(300)},
      {words::dressed, words::dressedDuty, words::dressedHint, kAny, hasDone<&Deeds::changes>, gems(2)},
      {words::ownPlace, words::ownPlaceDuty, words::ownPlaceHint, kAny, hasDone<&Deeds::moved>, coins(250),
       5},
      {words::neighbours, words::neighboursDuty, words::neighboursHint, Cmd::GET_INFO_HOUSE, visits,
       coins(400), 4}}},
    {words::everyDay,
     true,
     {{words::smallTalk, words::smallTalkDuty, words::smallTalkHint, Cmd::CHAT_TO_PLAYER, always, coins(100),
       kThread},
      {words::stretchLegs, words::stretchLegsDuty, words::stretchLegsHint, Cmd::MOVE_PARK, isOut, coins(80),
       kEgg},
      {words::showFeeling, words::showFeelingDuty, words::showFeelingHint, Cmd::MIREL_FEEL, always,
       coins(120), kCotton}}},
    {words::explore,
     false,
     {{words::cafe, words::cafeDuty, words::cafeHint, kAny, hasDone<&Deeds::orders>, coins(150)},
      {words::harvest, words::harvestDuty, words::harvestHint, kAny, hasDone<&Deeds::harvests>, coins(300)},
      {words::craft, words::craftDuty, words::craftHint, kAny, hasDone<&Deeds::crafted>, coins(300), kThread},
      {words::drive, words::driveDuty, words::driveHint, kAny, drives, coins(200)},
      {words::dance, words::danceDuty, words::danceHint, kAny, hasDone<&Deeds::dances>, gems(3)},
      {words::race, words::raceDuty, words::raceHint, kAny, hasDone<&Deeds::finishes>, gems(3)}}}};

// Null outside the table, by which the loops over ids find their end: group 1 has quests 1 to 6,
// so find(1, 7) is null.
const Quest* find(int group, int quest) {
  if (group < 1 || size_t(group) > kGroups.size()) return nullptr;
  const auto& all = kGroups[size_t(group) - 1].quests;
  return quest < 1 || size_t(quest) > all.size() ? nullptr : &all[size_t(quest) - 1];
}

// Some come again on the next day. Whether any has.
bool reopen(World& world, Player& player) {
  Quests& own = quests(player);
  bool isAny = false;
  for (int group = 1; group <= int(kGroups.size()); ++group)
    for (int id = 1; kGroups[size_t(group) - 1].isRepeated && find(group, id); ++id) {
      // The day is looked up for rewarded quests only, since && stops before it. A quest paid on
      // day 20 stays Rewarded on that day and is Open again on any other.
      const bool isOver =
          own.of(group, id) == Rewarded && own.paid[Quests::keyOf(group, id)] != world.network.clock.today();
      if (isOver) own.of(group, id) = Open, isAny = true;
    }
  return isAny;
}

// Asks of() about each quest of each group, so afterwards states holds them all and the hints
// about the button stop.
void sendAll(World& world, Player& player) {
  reopen(world, player);
  Reply reply(Cmd::GET_QUEST);
  reply.b(questKinds::All).b(int(kGroups.size()));
  for (int group = 1; group <= int(kGroups.size()); ++group) {
    const Group& each = kGroups[size_t(group) - 1];
    reply.b(group).t(each.name).s(int(each.quests.size()));
    for (int quest = 1; quest <= int(each.quests.size()); ++quest)
      reply.s(quest).t(find(group, quest)->name).b(quests(player).of(group, quest));
    reply.b(each.isRepeated);
    if (each.isRepeated) reply.t(words::resetQuests);
  }
  player.send(reply);
}

void sendDetail(Player& player, Request& in) {
  constexpr int kIcon = 0, kItem = 5, kCoins = 7901, kGems = 7902;
  const int group = in.b("group"), id = in.s("quest");
  const Quest* const quest = find(group, id);
  if (!quest) return;
  Reply reply(Cmd::GET_QUEST);
  reply.b(questKinds::Detail)
      .b(group)
      .s(id)
      .t(quest->name)
      .t(quest->duty)
      .t(quest->hint)
      .b(quests(player).of(group, id))
      .u();
  // Counts the rewards that follow: the money, and an item if there is one. Quest 5 of group 1
  // gives 250 coins and item 5, so 2; quest 1 gives coins alone, so 1.
  reply.b(1 + (quest->item > 0));
  reply.b(kIcon).s(quest->money.money == Money::Coins ? kCoins : kGems).u(amountInFull(quest->money.amount));
  if (quest->item) reply.b(kItem).s(quest->item).u("1"sv);
  player.send(reply);
}

Text rewardOf(const World& world, const Quest& quest) {
  const int amount = quest.money.amount;
  const Text money =
      quest.money.money == Money::Gems ? words::soManyGems(amount) : words::soManyCoins(amount);
  return quest.item ? words::oneAndMore(money, nameOf(world, Good::Item, quest.item)) : money;
}

// For these, which are done. Whether any was paid.
bool reward(World& world, Player& player, int group, const std::vector<int>& ids) {
  Text all;
  for (const int id : ids) {
    // Not checked for null: callers pass ids that find has already confirmed.
    const Quest& quest = *find(group, id);
    // If the money can't be credited the quest stays Done, without item or text, and can be taken
    // later.
    if (!earn(world, player, quest.money)) continue;
    quests(player).of(group, id) = Rewarded;
    // reopen compares this day; without it a repeated quest would open again at once.
    quests(player).paid[Quests::keyOf(group, id)] = world.network.clock.today();
    if (quest.item) goodsOf(world, player).give(Good::Item, quest.item);
    const Text own = rewardOf(world, quest);
    all = all.empty() ? own : words::oneAndMore(all, own);
  }
  if (!all.empty()) tellAside(player, words::yourReward(all));
  return !all.empty();
}

// Accepts, gives up, or takes what has been earned.
void change(World& world, Player& player, Request& in) {
  enum Result { kAccepted = 1, kRewarded, kCancelled };
  const int group = in.b("group"), id = in.s("quest");
  if (!find(group, id)) return;
  int& state = quests(player).of(group, id);
  if (state == Rewarded) return;
  // Settled before reward runs, since that sets the same state to Rewarded.
  const int result = state == Open ? kAccepted : state == Accepted ? kCancelled : kRewarded;
  if (result == kRewarded && !reward(world, player, group, {id})) return;
  player.send(Reply(Cmd::GET_QUEST).b(questKinds::Change).b(group).s(id).b(result));
  if (result != kRewarded) state = state == Open ? Accepted : Open;
}

// Each is paid once a day. What is done and not taken yet is paid now.
void reset(World& world, Player& player, Request& in) {
  const int group = in.b("group");
  if (group < 1 || size_t(group) > kGroups.size() || !kGroups[size_t(group) - 1].isRepeated) return;
  // Quests rewarded on an earlier day open first. If that opened some, the request has had an
  // effect even with nothing to pay, so it isn't refused.
  const bool isNewDay = reopen(world, player);
  std::vector<int> done;
  for (int id = 1; find(group, id); ++id)
    if (quests(player).of(group, id) == Done) done.push_back(id);
  if (done.empty() && !isNewDay) return refuse(player, words::paidOnceADay);
  // What is paid gets today as its day, even if it was done yesterday, so the reopen in sendAll
  // leaves it Rewarded.
  reward(world, player, group, done);
  sendAll(world, player);
}

void notice(Player& player, int8_t command) {
  // Read through a const reference, so nothing is opened for writing unless a quest is done or a
  // count has changed.
  const Player& seen = player;
  for (int group = 1; group <= int(kGroups.size()); ++group)
    for (int id = 1; const Quest* quest = find(group, id); ++id) {
      // A quest with a command needs this very command and its condition at the same moment:
      // CHAT_PARK from a home doesn't fulfil the first quest, as isOut fails.
      if ((quest->command != kAny && quest->command != command) || !quest->isDone(seen)) continue;
      if (!quests(seen).isAccepted(group, id)) continue;
      quests(player).of(group, id) = Done;
      tellAside(player, words::questDone(quest->name));
    }
  // Comes after the loop: stored sooner, before would equal the counts and hasDone would find
  // nothing.
  Deeds now = deeds(seen);
  now.walks = quests(seen).before.walks;  // no quest asks for them, and each step would be written
  if (quests(seen).before != now) quests(player).before = now;
}

// Neither the map of all places has it, nor what people play or watch together.
bool seesButton(const World& world, const Player& player) {
  const PlaceRow* const row = world.place(player.place.room);
  return player.place != Place() && player.takesPart == Event::None && (!row || row->hasMenus);
}

// Newcomers don't know the button, and have much else to look at. At each start they are welcomed, and then
// told thrice, until they have found it.
void showButton(World& world, Player& player, size_t time = 0) {
  // time counts the hints: the welcome after 4 seconds, then the way to the quests after a further
  // 2.6, 25 and 25 seconds. At 4 it ends.
  constexpr std::array kAfter{4000, 2600, 25'000, 25'000};  // ms
  if (time == kAfter.size()) return;
  // The timer lives in the player's Quests, so starting over replaces the former one. It isn't
  // among the kept fields, hence unwritten.
  quests.unwritten(player).hint = world.network.timer(kAfter[time], [=, &world, &player] {
    const Player& newcomer = player;
    if (!newcomer.online() || !quests(newcomer).states.empty()) return;
    // Waits the same time again without moving on, so no hint is lost while the button is out of
    // sight.
    if (!seesButton(world, newcomer)) return showButton(world, player, time);
    hint(newcomer, time == 0 ? words::welcomeNewcomer(newcomer.name) : Text(words::whereQuestsAre));
    showButton(world, player, time + 1);
  });
}

const Feature feature([](World& world) {
  world.whenBeginning.push_back([&](Player& player) {
    if (!player.name.empty()) showButton(world, player);
  });
  world.on(Cmd::GET_QUEST, {questKinds::All},
           [](World& world, Player& player, Request&) { sendAll(world, player); });
  world.on(Cmd::GET_QUEST, {questKinds::Detail}, sendDetail);
  world.on(Cmd::GET_QUEST, {questKinds::Change}, change);
  world.on(Cmd::GET_QUEST, {questKinds::Reset}, reset);
  world.on(Cmd::GET_QUEST, {questKinds::TouchValue}, [](Player&, Request& in) { in.b("touch value"); });
  // Runs notice after requests of other features too, which is how it sees their commands.
  world.whenAnswered.push_back(notice);
});

}  // namespace

}  // namespace server
