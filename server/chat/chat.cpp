// What players say: to everybody around, and to one.
#include "server/chat/chat.h"

#include <algorithm>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/idols/idols.h"
#include "server/names.h"
#include "server/people/inhabitants.h"
#include "server/popups.h"
#include "server/social/clans.h"
#include "server/social/privacy.h"
#include "server/texts/social.h"

namespace server {

static constexpr int32_t kClan = -11;  // in place of a player

struct Voice {
  bool isLoud = false;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Voice, isLoud)
static const Kept<Voice> voice("voice");

void raiseVoice(Player& player) { voice(player).isLoud = true; }

// The strip shows none. They are sent as [e12].
static std::string withoutEmoticons(std::string text) {
  for (size_t at = text.find("[e"); at != text.npos; at = text.find("[e", at)) {
    const size_t end = text.find_first_not_of("0123456789", at + 2);
    if (end == text.npos || end == at + 2 || text[end] != ']')
      ++at;
    else
      text.erase(at, end + 1 - at + text.substr(end + 1).starts_with(' '));
  }
  return text;
}

static void announce(World& world, Player& player, const std::string& text) {
  if (!std::exchange(voice(player).isLoud, false)) return;
  for (const Player* const each : world.connected())
    each->send(Reply(Cmd::MESSAGE_SERVER).u(player.name + ": " + text));
}

// --- What is written to somebody who isn't there waits for him

struct Letter {
  int32_t from = 0;
  std::string name = {}, text = {}, converted = {};
  int kind = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Letter, from, name, text, converted, kind)
static const Kept<std::vector<Letter>> letters("letters");

static void bring(const Player& receiver, const Letter& letter) {
  Reply reply(Cmd::CHAT_TO_PLAYER);
  receiver.send(reply.i(letter.from).u(letter.name).u(letter.text).u(letter.converted).b(letter.kind));
}

static void keep(const Player& writer, Player& receiver, const Letter& letter) {
  constexpr int kMostOfOne = 20, kMost = 200;
  auto& all = letters(receiver);
  const auto ofWriter = std::ranges::count(all, writer.id, &Letter::from);
  const bool isFull = all.size() >= kMost && !areFriends(writer, receiver);  // of strangers' letters
  if (ofWriter >= kMostOfOne || isFull) return tellAside(writer, words::hasTooManyLetters(receiver.name));
  if (ofWriter == 0) tellAside(writer, words::readsItLater(receiver.name));
  all.push_back(letter);
}

void tellOfPresentIfAway(const Player& giver, Player& receiver) {
  if (receiver.online()) return;
  const Text text = words::presentWhileAway;
  keep(giver, receiver, {giver.id, giver.name, text.in(giver.peer->language)});
}

static void bringLetters(Player& player) {
  if (letters(std::as_const(player)).empty()) return;
  for (const Letter& each : std::exchange(letters(player), {})) bring(player, each);
}

static const Feature chat([](World& world) {
  world.on(Cmd::CHAT_PARK, [&](Player& player, Request& in) {
    const std::string text = onOneLine(in.u("text"), kLongestLine),
                      converted = onOneLine(in.u("converted"), kLongestLine);
    in.touch();
    if (sayInHall(world, player, converted.empty() ? text : converted)) return;
    world.tellAll(player, Reply(Cmd::CHAT_PARK).i(player.id).u(text).u(converted));
    announce(world, player, withoutEmoticons(converted.empty() ? text : converted));
  });
  world.on(Cmd::CHAT_TO_PLAYER, [&](Player& player, Request& in) {
    const int32_t to = in.i("to");
    Player* const receiver = world.find(to);
    Letter letter{player.id, player.name};
    letter.text = onOneLine(in.u("text"), kLongestLine);
    letter.converted = onOneLine(in.u("converted"), kLongestLine);
    letter.kind = in.b("kind");
    in.touch();
    if (to == kClan)
      return sayToClan(world, player, letter.converted.empty() ? letter.text : letter.converted, letter.kind);
    if (!receiver) return;
    if (refusesToHear(*receiver, player))
      return refuse(player, words::noMessagesFromStrangers(receiver->name));
    if (isInhabitant(*receiver)) {
      const std::string thanks = Text(words::thanksForLetter).in(player.peer->language);
      return bring(player, {receiver->id, receiver->name, thanks});
    }
    receiver->online() ? bring(*receiver, letter) : keep(player, *receiver, letter);
  });
  for (auto* when : {&world.whenJoining, &world.whenBack}) when->push_back(bringLetters);
  world.push("clan", "NAME TEXT (a line of the clan)", [](Player&, engine::Arguments& in) {
    constexpr int kLine = 7, kText = 0;
    const std::string name = in.word();
    return std::move(Reply(Cmd::REQUEST_CLAN).b(kLine).u(name).u(in.rest()).b(kText));
  });
});

}  // namespace server
