// Clans: founded for coins, joined, given to, left and dissolved.
#include "server/social/clans.h"

#include <algorithm>
#include <set>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "engine/core/utf8.h"
#include "server/Feature.h"
#include "server/Network.h"
#include "server/World.h"
#include "server/chat/chat.h"
#include "server/chat/letters.h"
#include "server/names.h"
#include "server/people/inhabitants.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/social/privacy.h"
#include "server/texts/clans.h"
#include "server/texts/login.h"
#include "server/texts/popups.h"
#include "server/trade.h"

namespace server {

// Runs the clans without a list of their own: the founder's record holds the Clan, and each
// member's record a Membership with its number. Who owns a clan and who is in it is found by going
// through the players. setMembership changes a membership and tells others, while sendBadge tells
// the player himself. Founding and giving go through trade, so the change happens in its callback.
// Leaving, founding and dissolving take two requests: the first gets a question, the one with step
// 1 acts.
const Kept<Clan> founded("clan");
const Kept<Membership> memberships("membership");

static constexpr Price kPrice{Money::Coins, 20'000};
static constexpr size_t kMostMembers = 30;
static constexpr int kBadges = 16;

// The chained call returns a reference to the temporary, which is therefore moved out before it
// ends.
static Reply answer(int kind) { return std::move(Reply(Cmd::REQUEST_CLAN).b(kind)); }
static void tell(const Player& player, const Text& text) { player.send(Reply(Cmd::SERVER_POPUP).t(text)); }

// --- Who is in which

static Player* ownerOf(World& world, int clan) {
  // Whoever has founded nothing has clan id 0. Without the test for clan > 0, asking for clan 0
  // would make the first of them its owner.
  for (auto& [id, each] : world.players())
    if (clan > 0 && founded(each).id == clan) return world.find(id);
  return nullptr;
}

// Higher positions come first, and equal ones keep the order of the players. Clan 0 would give
// everybody who is in none, so callers make sure of a real clan first.
std::vector<Player*> membersOf(World& world, int clan) {
  std::vector<Player*> members;
  for (auto& [id, each] : world.players())
    if (memberships(each).clan == clan) members.push_back(world.find(id));
  std::ranges::stable_sort(members, std::greater(),
                           [](const Player* each) { return memberships(*each).position; });
  return members;
}

// Goes by the owner, so a membership whose clan has no founder any more counts as none. The
// pointer leads into the owner's record and shows later changes to it.
const Clan* clanOf(World& world, const Player& player) {
  const Player* const owner = ownerOf(world, memberships(player).clan);
  return owner ? &founded(*owner) : nullptr;
}

// The badge is the copy in the membership, made on founding or joining, so no search for the owner
// is needed.
void writeClan(Reply& reply, const Player& player) {
  const Membership& in = memberships(player);
  reply.s(in.clan).s(in.badge).s(-1);
}

// Replaces the whole membership: position and the sums given start anew, while the clan keeps what
// it was given.
static void setMembership(World& world, Player& player, const Membership& membership) {
  memberships(player) = membership;
  world.tellOthers(player, badgesOf(player));
}

static void sendBadge(const Player& player) {
  Reply reply = answer(clanKinds::Badge);
  writeClan(reply, player);
  player.send(reply);
}

// --- What one can see

static int levelOf(const Clan& clan) {
  // A gem counts as 100 coins and each 20,000 bring a level, from 1 up to 99. With 30,000 coins
  // and 150 gems that is 45,000, so level 3.
  constexpr int64_t kGem = 100, kLevel = 20'000, kHighest = 99;
  return int(std::min(kHighest, 1 + (clan.coins + clan.gems * kGem) / kLevel));
}

static void sendDetails(World& world, const Player& player, int id) {
  const Player* const owner = ownerOf(world, id);
  Reply reply = answer(clanKinds::Details);
  // A clan that is gone is answered too, with -1 in place of its number.
  if (!owner) return player.send(reply.s(-1));
  const Clan& clan = founded(*owner);
  const auto members = membersOf(world, id);
  reply.s(id).s(clan.badge).u(clan.name).u(owner->name).l(clan.coins).l(clan.gems).i(clan.cups);
  reply.s(levelOf(clan)).t(noticeOf(clan)).s(int(kMostMembers)).s(int(members.size()));
  for (const Player* each : members) {
    const Membership& member = memberships(*each);
    reply.i(each->id).u(each->name).b(member.position).i(each->danceLevel).i(each->homeLevel);
    reply.l(member.coins).l(member.gems).i(0).z(each->online()).t(words::offline);
    // This text is there only for positions above 0, so the position must be sent before it.
    if (member.position > 0) reply.t(member.position == Membership::kOwner ? words::leader : words::deputy);
  }
  player.send(reply);
}

// Who looks at the own clan sees what is done there.
static void tellMembers(World& world, int clan) {
  // Members without a connection are left out.
  for (const Player* each : membersOf(world, clan))
    if (each->peer) sendDetails(world, *each, clan);
}

static void sendRanking(World& world, Player& player, Request& in) {
  constexpr size_t kMost = 1000;
  const size_t start = size_t(std::max(0, in.s("start")));
  std::map<int, int> members;
  std::vector<const Player*> owners;
  for (auto& [id, each] : world.players()) {
    // Counts the members of all clans in one pass, which saves a search for each row. Those in no
    // clan gather under 0, which no row reads.
    ++members[memberships(each).clan];
    if (founded(each).id) owners.push_back(&each);
  }
  // The inner min keeps the unsigned subtraction from wrapping round: a start of 50 with 30 clans
  // gives 30 - 30, so no rows.
  const size_t count = std::min(kMost, owners.size() - std::min(start, owners.size()));
  Reply reply = answer(clanKinds::Ranking);
  reply.s(int(owners.size())).s(int(start)).s(int(count));
  for (size_t i = start; i < start + count; ++i) {
    const Clan& clan = founded(*owners[i]);
    reply.s(clan.id).s(clan.badge).u(owners[i]->name).u(clan.name).s(members[clan.id]).s(int(kMostMembers));
    reply.s(levelOf(clan)).l(clan.coins).l(clan.gems).i(clan.cups);
  }
  player.send(reply);
}

// --- Founding, joining, leaving

static bool isClanCalled(World& world, const std::string& name, int but = 0) {
  // Names that merely look alike count as the same. but leaves out one clan, so that an owner can
  // send his form with the name unchanged.
  return std::ranges::any_of(world.players(), [&](auto& each) {
    const Clan& clan = founded(each.second);
    return clan.id && clan.id != but && looksLike(clan.name, name);
  });
}

// Without one that nobody has, several share it.
static int freeBadge(World& world, int id) {
  std::set<int> used;
  for (auto& [player, each] : world.players())
    if (founded(each).id) used.insert(founded(each).badge);
  // Takes the lowest free badge from 1 to 16. If all are taken, the clan's number decides: 16 gets
  // badge 1, 17 gets badge 2.
  for (int badge = 1; badge <= kBadges; ++badge)
    if (!used.contains(badge)) return badge;
  return id % kBadges + 1;
}

static void found(World& world, Player& player, Request& in) {
  const bool agrees = in.b("step") == 1;
  // Asked in both steps, as he may have joined a clan between the question and his answer.
  if (clanOf(world, player)) return tell(player, words::alreadyInClan);
  if (!agrees) return player.send(answer(clanKinds::Found).b(0).t(words::foundClan));
  trade(world, player, {kPrice}, [&] {
    // The new number is one above the highest in use, so that of a dissolved clan can come back.
    int last = 0;
    for (auto& [id, each] : world.players()) last = std::max(last, founded(each).id);
    const int id = last + 1;
    std::string name = words::clanOf(player.name).in(player.peer->language);
    // A taken name gets the clan's number behind it, such as " 7" for clan 7.
    if (isClanCalled(world, name)) name += " " + std::to_string(id);
    const int badge = freeBadge(world, id);
    founded(player) = {id, std::move(name), "", badge};
    setMembership(world, player, {id, badge, Membership::kOwner});
    sendBadge(player);
    return given;
  });
}

// Whoever is away finds a letter.
static void tellOf(World& world, const Player& owner, Player& member, const Text& news) {
  tellAside(member, news);
  writeUnlessTold(world, owner, member, news, false);
}

// For a day: else strangers who fill a clan would be in it again at once.
static void putOut(World& world, Player& owner, Player& member) {
  constexpr int64_t kDay = 24 * 3600;
  const int64_t now = world.time.now();
  Clan& clan = founded(owner);
  // Bans that have run out are cleared whenever somebody is put out, so they do not pile up. The
  // <= fits isOut, for which a ban is over at its very last second.
  std::erase_if(clan.out, [now](const auto& each) { return each.second <= now; });
  // Overwrites an older entry, so the day begins again.
  clan.out[member.id] = now + kDay;
  setMembership(world, member, {});
  sendBadge(member);
  tellOf(world, owner, member, words::youAreOut(owner.name, clan.name));
}

// Strangers fill a clan within a second. For a friend of its owner, one of those who have given nothing goes.
static bool makeRoomFor(World& world, Player& owner, const Player& newcomer) {
  if (!areFriends(newcomer, owner)) return false;
  auto members = membersOf(world, founded(owner).id);
  // Leaves only those who may go: no position, nothing given and no friend of the owner.
  std::erase_if(members, [&](const Player* each) {
    const Membership& member = memberships(*each);
    return member.position > 0 || member.coins > 0 || member.gems > 0 || areFriends(*each, owner);
  });
  if (members.empty()) return false;
  // Moves those who are offline to the front, so somebody who is online goes only if there is no
  // other.
  std::ranges::stable_partition(members, std::not_fn(&Player::online));
  putOut(world, owner, *members.front());
  return true;
}

static bool isOut(const World& world, const Clan& clan, const Player& player) {
  const auto found = clan.out.find(player.id);
  return found != clan.out.end() && world.time.now() < found->second;
}

static void enter(World& world, Player& player, Request& in) {
  const int id = in.s("clan");
  Player* const owner = ownerOf(world, id);
  // Must come before the next check, which would otherwise tell him that he is in a clan already.
  if (owner && memberships(player).clan == id) return;  // a second tap
  if (clanOf(world, player)) return tell(player, words::alreadyInClan);
  if (!owner) return tell(player, words::clanIsGone);
  const Clan& clan = founded(std::as_const(*owner));
  if (isOut(world, clan, player)) return tell(player, words::youAreOut(owner->name, clan.name));
  // makeRoomFor puts a member out, so it runs only when the clan is full and after every other
  // reason to refuse.
  if (membersOf(world, id).size() >= kMostMembers && !makeRoomFor(world, *owner, player))
    return tell(player, words::clanIsFull(owner->name));
  // No position is given, so he enters with the default one.
  setMembership(world, player, {id, clan.badge});
  sendBadge(player);
  tell(player, words::welcomeTo(clan.name));
  tellMembers(world, id);
}

static void leave(World& world, Player& player, Request& in) {
  const bool agrees = in.b("step") == 1;
  const Clan* const clan = clanOf(world, player);
  if (!clan) return;
  // An owner can only dissolve his clan; if he left, it would stand without him.
  if (founded(player).id) return tell(player, words::ownerStays);
  if (!agrees) return player.send(answer(clanKinds::Leave).b(0).t(words::leaveClan(clan->name)));
  const int id = clan->id;
  // Cleared before the others are told, so that the list they get no longer has him.
  setMembership(world, player, {});
  player.send(answer(clanKinds::Leave).b(1));
  tellMembers(world, id);
}

static void end(World& world, Player& owner) {
  // Takes the clan out of the record but keeps a copy, as its number and name are needed below.
  // Members are found by their own memberships, so they can still be reached.
  const Clan clan = std::exchange(founded(owner), {});
  if (!clan.id) return;
  for (Player* each : membersOf(world, clan.id)) {
    setMembership(world, *each, {});
    // The owner gets neither badge nor letter here; dissolve answers him itself.
    if (each == &owner) continue;
    sendBadge(*each);
    tellOf(world, owner, *each, words::dissolvedBy(owner.name, clan.name));
  }
}

static void dissolve(World& world, Player& player, Request& in) {
  const bool agrees = in.b("step") == 1;
  if (!founded(player).id) return;
  if (!agrees)
    return player.send(answer(clanKinds::Dissolve).b(0).t(words::dissolveClan(founded(player).name)));
  end(world, player);
  player.send(answer(clanKinds::Dissolve).b(1));
}

// --- What members do

static void giveToClan(World& world, Player& player, Request& in) {
  const int32_t coins = in.i("coins"), gems = in.i("gems");
  Player* const owner = ownerOf(world, memberships(player).clan);
  // Negative amounts would take coins or gems out of the clan, and a gift of nothing is passed
  // over.
  if (!owner || coins < 0 || gems < 0 || (coins == 0 && gems == 0)) return;
  if (coins > player.coins || gems > player.gems) return tell(player, words::notThatMuch);
  const Cost cost{.price = {Money::Coins, coins}, .more = {Money::Gems, gems}, .isPresent = true};
  trade(world, player, cost, [&] {
    Clan& clan = founded(*owner);
    Membership& member = memberships(player);
    // Added to both: the clan's sums make its level, and the member's own keep him from being put
    // out to make room for another.
    clan.coins += coins, member.coins += coins;
    clan.gems += gems, member.gems += gems;
    player.send(answer(clanKinds::Give).i(0).i(coins).i(gems).t(words::thanksFromClan(clan.name)));
    tellMembers(world, clan.id);  // the giver too: his client adds the gift by itself, but knows no levels
    return given;
  });
}

void sayToClan(World& world, const Player& speaker, const std::string& text, int kind) {
  // Without this, a speaker in no clan would reach everybody else who is in none.
  if (!clanOf(world, speaker)) return;
  for (const Player* each : membersOf(world, memberships(speaker).clan))
    if (each == &speaker || !refuses(*each, Refused::MessagesOfClan))
      each->send(answer(clanKinds::Line).u(speaker.name).u(text).b(kind));
}

// Shifted right by 24 bits it is 0x43, the byte for which change is registered.
static constexpr int kForm = 0x43000000;  // answers begin with its first byte

// Sends the form with three fields, a number that change checks. When an entry is refused, the
// reason takes the place of the title. Whoever has founded no clan gets nothing.
static void manage(const Player& player, const Text& title = words::yourClan) {
  constexpr int kAnything = 0;
  if (!founded(player).id) return;
  player.send(Reply(Cmd::TEXTFIELD_POPUP)
                  .i(kForm)
                  .b(1)
                  .t(title)
                  .b(3)
                  .t(words::name)
                  .b(kAnything)
                  .t(words::notice)
                  .b(kAnything)
                  .t(words::memberToPutOut)
                  .b(kAnything));
}

// The first member whose name looks like the one given, higher positions first, or null.
static Player* memberCalled(World& world, int clan, const std::string& name) {
  const auto members = membersOf(world, clan);
  const auto found =
      std::ranges::find_if(members, [&](const Player* each) { return looksLike(each->name, name); });
  return found == members.end() ? nullptr : *found;
}

// An empty field leaves what there is. What cannot be is still in the form, which says why.
static void change(World& world, Player& player, Request& in) {
  constexpr size_t kLongestName = 20, kLongestNotice = 200;
  // The first byte of the form's number has led here already; this byte and the short are the
  // other three. They are read only to get to the fields.
  in.b("form"), in.s("form"), in.b("sub");
  if (in.b("fields") != 3) return;
  const std::string name = onOneLine(in.u("name", Most::Line)),
                    notice = onOneLine(in.u("notice", Most::Line)),
                    leaves = visible(in.u("who leaves", Most::Line));
  Clan& clan = founded(player);
  if (!clan.id) return;
  // All checks come before the first change, so a form that is refused leaves the clan as it was.
  if (engine::countCharacters(name) > kLongestName || engine::countCharacters(notice) > kLongestNotice)
    return manage(player, words::textTooLong);
  if (mixesAlphabets(name)) return manage(player, words::nameMixesAlphabets);
  if (isClanCalled(world, name, clan.id)) return manage(player, words::nameIsTaken);
  Player* const member = leaves.empty() ? nullptr : memberCalled(world, clan.id, leaves);
  if (!leaves.empty() && !member) return manage(player, words::isNoMember(leaves));
  if (member == &player) return manage(player, words::ownerStays);
  if (member) putOut(world, player, *member);
  // A name without a visible character counts as an empty field.
  if (!visible(name).empty()) clan.name = name;
  if (!notice.empty()) clan.notice = notice;
  tellMembers(world, clan.id);
  tell(player, words::clanHasChanged);
}

static const Feature clans([](World& world) {
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Found}, found);
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Details},
           [](World& world, Player& player, Request& in) { sendDetails(world, player, in.s("clan")); });
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Ranking}, sendRanking);
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Manage}, [](Player& player, Request&) { manage(player); });
  world.reachesOthers(Cmd::REQUEST_CLAN, {clanKinds::Give});
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Give}, giveToClan);
  world.reachesOthers(Cmd::REQUEST_CLAN, {clanKinds::Join});
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Join}, enter);
  world.reachesOthers(Cmd::REQUEST_CLAN, {clanKinds::Leave});
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Leave}, leave);
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Dissolve}, dissolve);
  world.reachesOthers(Cmd::REQUEST_CLAN, {clanKinds::Line});
  world.on(Cmd::REQUEST_CLAN, {clanKinds::Line}, [](World& world, Player& player, Request& in) {
    const std::string text = onOneLine(in.u("text", Most::Line), kLongestLine);
    const int kind = in.b("kind");
    in.touch();
    sayToClan(world, player, text, kind);
  });
  world.on(Cmd::TEXTFIELD_POPUP, {kForm >> 24}, change);
  // The clan goes with its owner, or its members would keep a number that nobody owns. For players
  // who have founded none, end returns at once.
  world.whenRemoving.push_back([&](Player& player) { end(world, player); });
});

}  // namespace server
