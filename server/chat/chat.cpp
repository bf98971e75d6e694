// What players say: to everybody around, and to one.
#include "server/chat/chat.h"

#include <algorithm>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "client/ui/display/kinds.h"
#include "engine/core/utf8.h"
#include "server/Allowance.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/chat/letters.h"
#include "server/idols/idols.h"
#include "server/names.h"
#include "server/popups.h"
#include "server/social/clans.h"
#include "server/texts/social.h"

namespace server {

static constexpr int32_t kClan = -11;  // in place of a player

// Kept until a line has been heard with it, whatever comes between.
struct Voice {
  bool isLoud = false;
  int64_t lastAt = 0;  // seconds: when the whole town last heard him
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Voice, isLoud, lastAt)
static const Kept<Voice> voice("voice");

void raiseVoice(Player& player) { voice(player).isLoud = true; }

Text whyNotLoud(const World& world, const Player& player) {
  constexpr int64_t kPause = 60;
  if (voice(player).isLoud) return words::isLoudAlready;
  const int64_t since = world.network.clock.wallSeconds() - voice(player).lastAt;
  return since >= 0 && since < kPause ? words::townHasJustHeard : Text();
}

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

// So many lines at once, and one more each time that one has run over everybody's screen.
using Strip = Allowance<>;
constexpr int kMostLines = 5, kLineRuns = 20'000;

// What isn't announced is said as usual, and the voice stays loud for another line.
static void announce(World& world, Player& player, const std::string& text, Strip& strip) {
  constexpr size_t kLongest = 100;
  constexpr int kTown = 0;
  const int64_t now = world.network.clock.milliseconds();
  if (!voice(std::as_const(player)).isLoud || !hasWords(text)) return;
  if (engine::countCharacters(text) > kLongest) return tellAside(player, words::tooLongForMegaphone);
  if (!strip.isLeft(kTown, now)) return tellAside(player, words::othersAreLoud);
  strip.use(kTown, now);
  voice(player) = {.isLoud = false, .lastAt = world.network.clock.wallSeconds()};
  constexpr int kSeconds = 20, kBlack = 0;
  Reply news(Cmd::MESSAGE_SERVER);
  news.u(player.name + ": " + text).b(announcementKinds::OfPlayer);
  news.b(kSeconds).i(kBlack).z(true).s2({0, 0});
  for (const Player* const each : world.connected()) each->send(news);
}

static const Feature chat([](World& world) {
  world.reachesOthers(Cmd::CHAT_PARK);
  const auto strip = std::make_shared<Strip>(kMostLines, kMostLines * kLineRuns);
  world.on(Cmd::CHAT_PARK, [&world, strip](Player& player, Request& in) {
    const std::string text = onOneLine(in.u("text", Most::Line), kLongestLine),
                      converted = onOneLine(in.u("converted", Most::Line), kLongestLine);
    in.touch();
    if (sayInHall(world, player, converted.empty() ? text : converted)) return;
    world.tellAll(player, Reply(Cmd::CHAT_PARK).i(player.id).u(text).u(converted));
    announce(world, player, withoutEmoticons(converted.empty() ? text : converted), *strip);
  });
  world.reachesOthers(Cmd::CHAT_TO_PLAYER);
  world.on(Cmd::CHAT_TO_PLAYER, [&](Player& player, Request& in) {
    const int32_t to = in.i("to");
    const Line said = readLine(in);
    const Line line{onOneLine(said.text, kLongestLine), onOneLine(said.converted, kLongestLine), said.kind};
    if (to == kClan)
      return sayToClan(world, player, line.converted.empty() ? line.text : line.converted, line.kind);
    Player* const receiver = hearerOf(world, player, to);
    if (!receiver) return giveBack(player, said);
    if (!thanksForWords(*receiver, player)) write(world, player, *receiver, line);
  });
  world.push("clan", "NAME TEXT (a line of the clan)", [](Player&, engine::Arguments& in) {
    constexpr int kText = 0;
    const std::string name = in.word();
    return std::move(Reply(Cmd::REQUEST_CLAN).b(clanKinds::Line).u(name).u(in.rest()).b(kText));
  });
});

}  // namespace server
