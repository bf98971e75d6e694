// Who a client is: device, login, a new character, and what it asks for right after.
#include "server/login/login.h"

#include "client/base/genders.h"
#include "client/login/kinds.h"
#include "client/net/Cmd_Message.h"
#include "engine/core/utf8.h"
#include "server/Allowance.h"
#include "server/Feature.h"
#include "server/World.h"
#include "server/cars/cars.h"
#include "server/characters/clothes.h"
#include "server/data/languages.h"
#include "server/family/family.h"
#include "server/goods.h"
#include "server/names.h"
#include "server/records.h"
#include "server/social/clans.h"
#include "server/social/profiles.h"
#include "server/texts/login.h"

namespace server {

static constexpr size_t kLongestName = 20;  // characters

// --- Login

void refuseLogin(Peer& peer, LoginBy by) { peer.send(Reply(Cmd::LOGIN).b(int(by)).i(-1).u()); }

// Both ways to log in end here, by device and by account. A character without a name gets a short
// reply and isn't begun yet; `create` does that once it has a name.
void welcome(World& world, Peer& peer, Player& player, LoginBy by) {
  world.enter(player, peer);
  // Called for what it does to the player, not for its result. It has to come before `writeParts`,
  // which else would send clothes that are no longer his.
  goodsOf(world, player);  // what has expired meanwhile isn't worn any more
  sendPoses(world, peer);
  Reply reply(Cmd::LOGIN);
  reply.b(int(by)).i(player.id).u(player.name);
  if (player.name.empty()) return peer.send(reply);  // the client then creates a character
  reply.i(player.coins)
      .i(player.gems)
      .i(player.lockedGems)
      .s(player.danceLevel)
      .b(player.dancePercent)
      .s(player.homeLevel)
      .b(player.homePercent)
      .b(player.gender);
  writeParts(reply, player);
  reply.b(0);
  writeClan(reply, player);
  reply.b(founded(player).id != 0).s(ringOf(player)).s(-1);  // VIP
  peer.send(reply);
  // After the reply, so that whatever this sends reaches a client that already knows who it plays.
  world.begin(player);
}

// Finds the character by its device, or makes a nameless one that the same device finds next time.
// An empty device matches nobody, not even characters whose device was cleared, so it gets a new
// character each time.
static void loginWithDevice(World& world, Peer& peer, Request& in) {
  const std::string device = in.secret("device", Most::Id);
  // Not used, but read all the same: fields come one after another, and each read moves on to the
  // next.
  in.u("installation", Most::Id), in.u("text", Most::Line);
  for (auto& [id, player] : world.players())
    if (!device.empty() && player.device == device)
      return welcome(world, peer, *world.find(id), LoginBy::Device);
  Player& made = world.add();
  made.device = device;
  welcome(world, peer, made, LoginBy::Device);
}

// --- The client's language

static Language languageOf(int told, bool isWorldEdition) {
  using enum Language;
  // 0 and 2 depend on the edition: Portuguese or Vietnamese, Spanish or Indonesian. Any other
  // number, such as 1 or 7, gives English in both.
  constexpr int kFirst = 0, kLast = 2;
  if (told == kFirst) return isWorldEdition ? Portuguese : Vietnamese;
  return told != kLast ? English : isWorldEdition ? Spanish : Indonesian;
}

// Of all that the client tells, only the language and the installation are used. The rest is read
// to get past it, so the order of the reads must stay that of the message.
static void hearOfDevice(World& world, Peer& peer, Request& in) {
  // The comma operator runs these from left to right. As arguments of one call they could be read
  // in any order.
  in.b("kind"), in.u("version", Most::Id), in.u("model", Most::Name), in.u("provider", Most::Name),
      in.u("agent", Most::Line);
  in.i("memory"), in.i("cores"), in.u("processor", Most::Line), in.u("system", Most::Line);
  in.z("vibrates"), in.z("accelerometer"), in.z("gyroscope");
  const Language language = languageOf(in.b("language"), world.isWorldEdition);
  in.u("sub-version", Most::Id), in.secret("device", Most::Id), in.z("flag"), in.z("flag");
  hearLanguage(world, peer, language, in.u("installation", Most::Id));
  in.u("text", Most::Line), in.b("old interface");
}

// --- A new character

static void create(World& world, Player& player, Request& in, const std::set<int>& offered,
                   Allowance<>& newcomers) {
  // Both forms are needed: line breaks and length are judged by what was typed, all else by the
  // tidied name, which is also the one that is kept.
  const std::string typed = in.u("name", Most::Name), name = visible(typed);
  const int gender = in.b("gender");
  const int day = in.b("day"), month = in.b("month"), year = in.s("year");
  std::vector<int16_t> parts = readParts(in);
  // Parts that aren't offered for a new character are dropped without a word; the character is
  // still created with the others.
  std::erase_if(parts, [&](int16_t part) { return !offered.contains(part); });
  // Read and let go: none of these personal details is stored.
  in.u("gift code", Most::Id), in.secret("full name", Most::Name), in.secret("address", Most::Line),
      in.secret("card", Most::Id), in.secret("card date", Most::Id), in.secret("card place", Most::Name),
      in.secret("contact", Most::Name);

  const int64_t now = world.network.clock.milliseconds();
  // The first fault found is the one told, so a name that is both too long and taken is called too
  // long. A player who already has a name is stopped before anything else, as the lines below
  // would overwrite his character.
  const Text fault = !player.name.empty()                                ? words::alreadyHasCharacter
                     : name.empty()                                      ? words::nameNeeded
                     : !isOnOneLine(typed)                               ? words::nameOnOneLine
                     : engine::countCharacters(typed) > kLongestName     ? words::nameTooLong
                     : mixesAlphabets(name)                              ? words::nameMixesAlphabets
                     : isNameTaken(world, name)                          ? words::nameIsTaken
                     : gender != genders::Boy && gender != genders::Girl ? words::boyOrGirl
                     : !newcomers.isLeft(player.peer->address, now)      ? words::tooManyNewcomers
                                                                         : Text();
  // The player stays nameless and can send the form again. Refused attempts don't count as
  // newcomers, because the allowance is used only after this.
  if (!fault.empty()) return player.send(Reply(Cmd::SERVER_POPUP).t(fault));
  newcomers.use(player.peer->address, now);
  player.name = name;
  player.gender = gender;
  // Added after the filter, so the car needn't be among the offered parts. The reply below counts
  // and lists it with the others.
  parts.push_back(kFirstCar);
  player.parts = parts;
  // Must stay ahead of the lines that fill in the new character's details, so that it can clear
  // only what was there before.
  player.kept.clear();  // what features have begun to keep was nobody's yet
  about(player).day = day, about(player).month = month, about(player).year = year;
  world.changed(player);

  Reply reply(Cmd::CREATE_CHAR);
  reply.i(player.id).u(name).b(gender).b(int(parts.size()));
  // Each part is followed by an empty text, and their number went ahead as one byte.
  for (int16_t part : parts) reply.s(part).u();
  player.send(reply.i(player.coins).i(player.gems).i(player.lockedGems));
  // `welcome` left this out while there was no name, so it is made up for here, again after the
  // reply.
  world.begin(player);
}

// --- What every client asks for after the login

static void answerLimits(Player& player, Request& in) {
  const int kind = in.b("kind");
  // Other kinds get no answer.
  if (kind == 10)
    player.send(Reply(Cmd::LIMIT_TIME)
                    .b(limitKinds::Links)
                    .u("https://example.org"sv)
                    .u("https://example.org/fans"sv)
                    .u("https://example.org/forum"sv));
}

// What comes before the login is registered with `onPeer`, as there is only a connection then; the
// rest needs a player and goes through `on`.
static const Feature login([](World& world) {
  world.onPeer(Cmd::GET_DIVICE_TYPE, [&](Peer& peer, Request& in) { hearOfDevice(world, peer, in); });
  world.console("edition", "world|home (the languages of clients that come from now on)",
                [&world](engine::Arguments& in) {
                  world.isWorldEdition = in.word() == "world";
                  return "from now on";
                });
  world.onPeer(Cmd::LOGIN_WITH_EMEI, [&](Peer& peer, Request& in) { loginWithDevice(world, peer, in); });
  constexpr int kMostNewcomers = 500, kHour = 60 * 60 * 1000;
  // One allowance for all who create a character, counted by address. The handler's own captures
  // are constant, so it holds a pointer through which `create` can still use the allowance up.
  const auto newcomers = std::make_shared<Allowance<>>(kMostNewcomers, kHour);
  world.on(Cmd::CREATE_CHAR,
           [newcomers, offered = partsOfCreation(world)](World& world, Player& player, Request& in) {
             create(world, player, in, offered, *newcomers);
           });
  world.whenBeginning.push_back([&](Player& player) { sendTouchValue(world, player); });

  // The byte is read and nothing follows from it.
  world.on(Cmd::SET_DATA_TYPE, [](Player&, Request& in) { in.b("kind"); });
  world.on(Cmd::LIMIT_TIME, answerLimits);
});

}  // namespace server
