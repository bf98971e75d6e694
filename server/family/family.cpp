// Marriages: who is married to whom, and with whom their babies go.
#include "server/family/family.h"

#include <algorithm>
#include <array>
#include <ctime>
#include <set>
#include <utility>

#include "client/data/tables/PetTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "client/family/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/ui/kinds.h"
#include "content/Built.h"
#include "content/tables/pictureIds.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/characters/Wardrobe.h"
#include "server/characters/actionIds.h"
#include "server/chat/letters.h"
#include "server/goods.h"
#include "server/names.h"
#include "server/news.h"
#include "server/pets/pets.h"
#include "server/popups.h"
#include "server/records.h"
#include "server/social/profiles.h"
#include "server/texts/family.h"
#include "server/wedding/weddings.h"

namespace server {

// Keeps what a couple shares, and answers the requests that change it. Both partners have a
// Marriage record of their own, and what changes in one is written to the other as well. Babies
// lie in the Pets of one parent, and childrenOf brings those of both together. A request finds the
// spouse with spouseOf, changes the records, and then sends one reply to both through tellCouple.
// Ending a marriage clears the records, so whoever needs the spouse must look first.
const Kept<Marriage> marriages("marriage");

// A couple's title, and the ring that goes with it.
static constexpr std::array kTitles{std::pair(12, content::kRings + 1), std::pair(14, content::kRings + 2)};

// Gives -1 for a title that isn't a couple's, which chooseTitle uses as its check. Title 14 gives
// kRings + 2.
static int ringWith(int title) {
  const auto found = std::ranges::find(kTitles, title, &std::pair<int, int>::first);
  return found == kTitles.end() ? -1 : found->second;
}

// Null when unmarried, as spouse is 0 then. A spouse who is found may still have no connection, so
// look at peer where one is needed.
Player* spouseOf(World& world, const Player& player) {
  const int32_t spouse = marriages(player).spouse;
  return spouse == 0 ? nullptr : world.find(spouse);
}

int ringOf(const Player& player) {
  const Marriage& marriage = marriages(player);
  return marriage.spouse == 0 ? -1 : ringWith(marriage.title);
}

std::vector<int> coupleTitles(const Player& player) {
  std::vector<int> titles;
  if (marriages(player).spouse != 0)
    for (const auto& [title, ring] : kTitles) titles.push_back(title);
  return titles;
}

// --- Their babies. Each is kept by the one with whom it went last; their numbers don't meet.

static int newBabyId(World& world, const Player& parent) {
  // One above the highest number of both parents, and 1001 for the first baby. With 1001 and 1004
  // the next is 1005; gaps stay.
  int id = 1001;
  for (const Player* each : {&parent, static_cast<const Player*>(spouseOf(world, parent))})
    if (each)
      for (const OwnPet& baby : pets(*each).babies) id = std::max(id, baby.id + 1);
  return id;
}

// Points into the parent's list of babies. Adding or erasing one there can leave the pointer
// dangling, so don't keep a Child across such a change.
struct Child {
  Player* parent;
  OwnPet* baby;
};

static std::vector<Child> childrenOf(World& world, const Player& player) {
  std::vector<Child> all;
  // Looks up the player by his id because the parameter is const and a Child needs a parent that
  // can be changed.
  for (Player* each : {world.find(player.id), spouseOf(world, player)})
    if (each)
      for (OwnPet& baby : pets(*each).babies) all.push_back({each, &baby});
  // Sorted by number, so that both parents get the same order whoever asks.
  std::ranges::sort(all, {}, [](const Child& child) { return child.baby->id; });
  return all;
}

// Whoever isn't online can't have it with him: he may never come back.
static bool isAlong(const Child& child) { return child.baby->isOut && child.parent->online(); }

// --- How it is told

static constexpr int kGamesALevel = 3;
static bool canEvolve(const OwnPet& baby) { return baby.played >= kGamesALevel; }

static void writeChild(Reply& reply, const Child& child) {
  constexpr int kPercent = 0, kOfMost = 1, kLevel = 2, kNoPicture = 0, kShown = 1, kShownAndEvolves = 2;
  const OwnPet& baby = *child.baby;
  // Games beyond the third don't show: 2 played gives 66 percent and 2 of 3, while 5 gives 100
  // percent and 3 of 3.
  const int played = std::min(baby.played, kGamesALevel);
  // The 3 at the end counts the lines written next: level, games and mood.
  reply.s(baby.id).s(baby.kind).u(baby.name).b(sizeOf(baby)).b(3);
  reply.s(kNoPicture).t(words::level).b(kLevel).s(baby.level).s(100 * played / kGamesALevel);
  reply.s(kNoPicture).t(words::games).b(kOfMost).s(played).s(kGamesALevel);
  reply.s(kNoPicture).t(words::mood).b(kPercent).b(baby.isOut ? 100 : 70);
  reply.b(int(baby.parts.size()));
  // Each part goes with the id of the parent who keeps the baby.
  for (int16_t part : baby.parts) reply.s(part).i(child.parent->id);
  reply.i(isAlong(child) ? child.parent->id : 0).b(canEvolve(baby) ? kShownAndEvolves : kShown);
}

// Who brings up babies alone has a family too: it is told as if he were married to himself.
void writeMarriage(World& world, Reply& reply, const Player& player) {
  constexpr int kLoveALevel = 5;
  const auto children = childrenOf(world, player);
  const Player* spouse = spouseOf(world, player);
  if (!spouse && !children.empty()) spouse = &player;
  // 0 tells the client that there is no family, and nothing may follow it.
  reply.i(spouse ? spouse->id : 0);
  if (!spouse) return;
  const Marriage& marriage = marriages(player);
  reply.u(spouse->name).b(spouse->gender).s(0).u(marriage.since);
  // ringOf gives -1 for one who brings up babies alone, and 0 is sent instead. Five points of love
  // make a level: 13 points are level 3, with 60 percent of the next one.
  reply.s(std::max(ringOf(player), 0)).s(marriage.title).t(words::loveLevel(1 + marriage.love / kLoveALevel));
  reply.b(100 * (marriage.love % kLoveALevel) / kLoveALevel).u(marriage.text).b(0);
  writeParts(reply, *spouse);
  reply.b(int(children.size()));
  for (const Child& each : children) writeChild(reply, each);
  reply.s(spouse->gender == player.gender ? kHoldHands : kHoldHandsToo);
}

static void tellCouple(const Player& player, const Player* spouse, const Reply& reply) {
  player.send(reply);
  if (spouse) spouse->send(reply);
}

// --- Beginning and end

static void showBadges(World& world, Player& player) {
  sendMayUse(player);
  world.tellAll(player, badgesOf(player));
}

// Both may bring some along.
static void renumberBabies(World& world, const Player& one, Player& other) {
  // Babies of one keep their numbers and those of other give way. The marriage must be recorded
  // already, so that newBabyId sees both lists. If one has 1001 and other has 1001 and 1002, the
  // 1001 of other becomes 1003.
  Pets& own = pets(other);
  bool hasChanged = false;
  for (OwnPet& baby : own.babies) {
    if (std::ranges::count(pets(one).babies, baby.id, &OwnPet::id) == 0) continue;
    const int id = newBabyId(world, one);
    // Must come before the baby's own number changes, or the main baby couldn't be recognized by
    // the old one.
    if (own.mainBaby == baby.id) own.mainBaby = id;
    baby.id = id;
    hasChanged = true;
  }
  if (hasChanged && other.peer) tellOfPets(world, other);
}

void marry(World& world, Player& one, Player& other) {
  if (&one == &other) throw std::invalid_argument("that takes two");
  // Both are checked before anything is written, so a refusal leaves both records as they were.
  for (const Player* each : {&one, &other})
    if (marriages(*each).spouse != 0) throw std::invalid_argument(each->name + " is married already");
  const std::tm today = world.network.clock.localTime();
  char date[16];
  std::strftime(date, sizeof date, "%d/%m/%Y", &today);
  marriages(one) = {.spouse = other.id, .since = date, .title = kTitles[0].first, .hasCelebrated = false};
  marriages(other) = {.spouse = one.id, .since = date, .title = kTitles[0].first, .hasCelebrated = false};
  // Needs the two records above, because newBabyId finds the second parent through them.
  renumberBabies(world, one, other);
  for (Player* each : {&one, &other}) showBadges(world, *each);
  prepareWedding(world, one, other);
}

static void divorce(World& world, Player& player) {
  // Taken before the records are cleared; afterwards spouseOf finds nobody.
  Player* const spouse = spouseOf(world, player);
  for (Player* each : {&player, spouse}) {
    if (!each) continue;
    marriages(*each) = {};
    showBadges(world, *each);
  }
  callOffWedding(world, player);
}

// Whoever goes for good leaves the babies with the other one.
static void leaveFamily(World& world, Player& player) {
  // Looked up here because divorce wipes the record that leads to the spouse.
  Player* const spouse = spouseOf(world, player);
  divorce(world, player);
  if (!spouse) return;
  Pets& left = pets(*spouse);
  Pets& own = pets(player);
  // Counts the babies of both, and before they are moved, as it decides which message the spouse
  // gets.
  const bool hasBabies = !own.babies.empty() || !left.babies.empty();
  // The spouse's own main baby stays; that of the one who leaves counts only where there was none.
  // The numbers don't meet within a couple, so it can be taken over as it is.
  if (left.mainBaby == 0) left.mainBaby = own.mainBaby;
  for (OwnPet& baby : std::exchange(own.babies, {})) {
    // Where it stood and what it was doing belonged to its time with the other parent, so both are
    // reset before it moves.
    baby.place = {}, baby.busy = {};
    left.babies.push_back(std::move(baby));
  }
  if (spouse->peer) tellOfPets(world, *spouse);
  spouse->send(Reply(Cmd::REQUEST_MARRIED_INFO).b(marriageKinds::Ended));
  const Text news = hasBabies ? words::leftYouWithBabies(player.name) : words::leftYou(player.name);
  tellAside(*spouse, news);
  writeUnlessTold(world, player, *spouse, news, false);
}

// --- Requests

static void loveMore(World& world, Player& player) {
  // Copies the new sum instead of adding to both, so the two records can't drift apart. One who is
  // alone gathers love too.
  ++marriages(player).love;
  if (Player* const spouse = spouseOf(world, player)) marriages(*spouse).love = marriages(player).love;
}

static void writeNote(World& world, Player& player, Request& in) {
  const std::string text = onOneLine(in.u("text", Most::Line));
  Player* const spouse = spouseOf(world, player);
  // A note that is too long, or one without a spouse, is dropped without an answer.
  if (!spouse || countTyped(text) > kLongestAboutOneself) return;
  marriages(player).text = marriages(*spouse).text = text;
  loveMore(world, player);
  tellCouple(player, spouse, Reply(Cmd::REQUEST_MARRIED_INFO).b(marriageKinds::Note).u(text));
}

static void chooseTitle(World& world, Player& player, Request& in) {
  const int title = in.s("title");
  Player* const spouse = spouseOf(world, player);
  // Clients send any number, so titles outside kTitles are turned away here.
  if (!spouse || ringWith(title) == -1) return;
  marriages(player).title = marriages(*spouse).title = title;
  for (Player* each : {&player, spouse}) world.tellAll(*each, badgesOf(*each));
  tellCouple(player, spouse,
             Reply(Cmd::REQUEST_MARRIED_INFO).b(marriageKinds::Title).s(title).s(ringOf(player)));
}

// Whom a tap on any of them means, once the one that was meant stays at home.
static int nextMainBaby(const Pets& own) {
  const auto next = std::ranges::find(own.babies, true, &OwnPet::isOut);
  return next == own.babies.end() ? 0 : next->id;
}

// It goes with one of them at a time.
static void takeAlong(World& world, Player& player, Request& in) {
  const int id = in.s("baby");
  const bool isTaken = in.b("along") != 0;
  const auto all = childrenOf(world, player);
  const auto child = std::ranges::find(all, id, [](const Child& each) { return each.baby->id; });
  // A baby that is out with the other parent can't be taken away. If that parent is offline,
  // isAlong is false and it can, even though isOut is still set.
  if (child == all.end() || (child->parent != &player && isAlong(*child))) return;
  Player* const spouse = spouseOf(world, player);
  if (child->parent != &player) {
    Pets& from = pets(*child->parent);
    // The distance of the pointer from the start of the list is the baby's index, which gives the
    // iterator that erase needs.
    const auto at = from.babies.begin() + (child->baby - from.babies.data());
    // The two parents have separate lists, so adding to this one leaves the iterator into the
    // other valid.
    pets(player).babies.push_back(std::move(*at));
    from.babies.erase(at);
    if (from.mainBaby == id) from.mainBaby = nextMainBaby(from);
  }
  // Found anew by its number: after the move, child->baby no longer points to this baby.
  OwnPet& baby = *pets(player).find(id);
  // Set before nextMainBaby is asked below, or a baby that now stays at home could be chosen
  // again.
  baby.isOut = isTaken;
  baby.place = {};
  int& main = pets(player).mainBaby;
  // Taking a baby along makes it the main one. Leaving one at home changes the main baby only if
  // it was that one: with 1001 as main and 1002 out too, leaving 1001 makes it 1002.
  if (isTaken || main == id) main = isTaken ? id : nextMainBaby(pets(player));
  loveMore(world, player);
  for (Player* each : {&player, spouse})
    if (each && each->peer) tellOfPets(world, *each);
  tellCouple(
      player, spouse,
      Reply(Cmd::REQUEST_MARRIED_INFO).b(marriageKinds::GoAlong).b(1).s(id).i(isTaken ? player.id : 0));
}

static Reply childReply(const Child& child) {
  Reply reply(Cmd::REQUEST_MARRIED_INFO);
  reply.b(marriageKinds::Grow);
  writeChild(reply, child);
  return reply;
}

static void evolve(World& world, Player& player, Request& in) {
  const int id = in.s("baby");
  for (const Child& each : childrenOf(world, player)) {
    // The server checks the games itself, so asking too early does nothing.
    if (each.baby->id != id || !canEvolve(*each.baby)) continue;
    ++each.baby->level;
    // Games beyond those needed are not carried over: after 5 the count is 0 again, not 2.
    each.baby->played = 0;
    loveMore(world, player);
    if (each.parent->peer) tellOfPets(world, *each.parent);
    tellCouple(player, spouseOf(world, player), childReply(each));
  }
}

// Clients add what is missing as long as nothing else is told: its own hair or outfit.
static void keepWhatFits(const Wardrobe& wardrobe, const PetInfo& kind, std::vector<int16_t>& parts) {
  constexpr int kBoys = 52;
  const int gender = kind.type == kBoys ? 1 : 2;
  std::set<int> slots;
  std::erase_if(parts, [&](int16_t id) {
    const Wardrobe::Part* const part = wardrobe.find(id);
    const bool fits = part && ItemPart::isForBabies(part->zOrder) &&
                      (part->gender == 0 || part->gender == gender) && slots.insert(part->zOrder).second;
    return !fits;
  });
}

static void dress(World& world, Player& player, Request& in) {
  const int id = in.s("baby");
  std::vector<int16_t> parts = readParts(in, true);
  auto& babies = pets(player).babies;
  // Looks among the player's own babies only; one that the spouse keeps is not dressed from here.
  const auto baby = std::ranges::find(babies, id, &OwnPet::id);
  if (baby == babies.end()) return;
  const auto table = readTable<PetTable::File>(world.content.table(TableId::Pets));
  const PetInfo& kind = kindOf(table, baby->kind);
  Text why;
  // Parts that belong to the kind, or that the baby wears already, pass without the check for
  // owned ones. The others that fail are taken out, and the rest is still put on.
  std::erase_if(parts, [&](int part) {
    const bool isItsOwn =
        part == kind.IDtexture || part == kind.IDParticle || std::ranges::count(baby->parts, part) > 0;
    Text whyNot = isItsOwn ? Text() : whyNotWorn(world, player, part, words::babyWearsOwnedOnly);
    const bool isKept = whyNot.empty();
    // Keeps the first reason, so that several refused parts lead to one message.
    if (why.empty()) why = std::move(whyNot);
    return !isKept;
  });
  if (!why.empty()) refuse(player, why);
  keepWhatFits(*world.wardrobe, kind, parts);
  baby->parts = std::move(parts);
  tellOfPets(world, player);
  Reply reply(Cmd::REQUEST_MARRIED_INFO);
  reply.b(marriageKinds::Dress).i(player.id).s(id).b(int(baby->parts.size()));
  for (const int16_t part : baby->parts) reply.s(part).i(player.id);
  tellCouple(player, spouseOf(world, player), reply);
}

// --- What only the server starts

size_t countChildren(World& world, const Player& player) { return childrenOf(world, player).size(); }

// One that no brother or sister has.
static std::string nameFor(const PetInfo& kind, const std::vector<Child>& siblings) {
  constexpr int kBoy = 22;
  static const std::vector<std::string> boys{"Max", "Bo", "Leo", "Tim", "Gus"},
      girls{"Mia", "Lulu", "Ivy", "Zoe", "Nell"};
  const auto isFree = [&](const std::string& name) {
    return std::ranges::none_of(siblings, [&](const Child& each) { return each.baby->name == name; });
  };
  // The name of the kind comes first, then the first free one of the list. If a boy's siblings
  // have the kind's name and "Max", he becomes "Bo". When all are taken, the kind's name is used
  // again.
  if (isFree(kind.name)) return kind.name;
  const auto& names = kind.IDInfo == kBoy ? boys : girls;
  const auto name = std::ranges::find_if(names, isFree);
  return name == names.end() ? kind.name : *name;
}

std::string adopt(World& world, Player& player, int kindOfBaby) {
  const auto table = readTable<PetTable::File>(world.content.table(TableId::Pets));
  const PetInfo& kind = kindOf(table, kindOfBaby);
  const std::string name = nameFor(kind, childrenOf(world, player));
  // The reference points into the player's list of babies, so the reply below has to be made
  // before another baby is added.
  OwnPet& baby = giveBaby(player, newBabyId(world, player), kind.IDInfo, name);
  tellOfPets(world, player);
  tellCouple(player, spouseOf(world, player), childReply({&player, &baby}));
  return name;
}

static void addConsole(World& world) {
  using engine::Arguments;
  world.push("marry", "NAME", [&world](Player& player, Arguments& in) {
    Player* const other = world.findByName(in.rest());
    if (!other) throw std::invalid_argument("nobody is called that");
    marry(world, player, *other);
    // The chained calls return a reference to the temporary reply; std::move takes its contents
    // instead of copying them.
    const Reply news = std::move(Reply(Cmd::SERVER_POPUP).t(words::areMarried(player.name, other->name)));
    other->send(news);
    return news;
  });
  world.push("divorce", "", [&world](Player& player, Arguments&) {
    const Reply news = std::move(Reply(Cmd::REQUEST_MARRIED_INFO).b(marriageKinds::Ended));
    // The spouse must be told before divorce runs, since afterwards spouseOf finds nobody.
    if (Player* const spouse = spouseOf(world, player)) {
      spouse->send(news);
      tellSurely(*spouse, words::marriedNoMore(player.name));
      tellSurely(player, words::marriedNoMore(spouse->name));
    }
    divorce(world, player);
    return news;
  });
  world.push("baby", "KIND (22 a boy, 23 a girl)", [&world](Player& player, Arguments& in) {
    adopt(world, player, int(in.number()));
    return std::move(Reply(Cmd::SERVER_POPUP).t(words::babyMovedIn).b(popupKinds::Toast).i(0));
  });
}

static const Feature family([](World& world) {
  world.on(Cmd::REQUEST_MARRIED_INFO, {marriageKinds::Note}, writeNote);
  world.on(Cmd::REQUEST_MARRIED_INFO, {marriageKinds::Title}, chooseTitle);
  world.on(Cmd::REQUEST_MARRIED_INFO, {marriageKinds::GoAlong}, takeAlong);
  world.on(Cmd::REQUEST_MARRIED_INFO, {marriageKinds::Grow}, evolve);
  world.on(Cmd::REQUEST_MARRIED_INFO, {marriageKinds::Dress}, dress);
  // Runs when a player is removed for good, so that the babies pass to the spouse and don't vanish
  // with him.
  world.whenRemoving.push_back([&](Player& player) { leaveFamily(world, player); });
  addConsole(world);
});

}  // namespace server
