// What players say: to everybody around, and to one.
#include "server/chat/chat.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "client/net/Cmd_Message.h"
#include "client/social/kinds.h"
#include "engine/core/utf8.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/Timer.h"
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
  int64_t lastAt = 0;  // seconds: when the whole town last heard him, or was to
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Voice, isLoud, lastAt)
static const Kept<Voice> voice("voice");

void raiseVoice(Player& player) { voice(player).isLoud = true; }

Text whyNotLoud(const World& world, const Player& player) {
  constexpr int64_t kPause = 60;
  const int64_t since = world.time.now() - voice(player).lastAt;
  if (since >= 0 && since < kPause) return words::townHasJustHeard;  // or does so in a moment
  return voice(player).isLoud ? words::isLoudAlready : Text();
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

// What the whole town reads of players. Clients show all that they get, one after the other: so each line
// goes out when the last one has run through, and what the server itself has to say never waits for several.
class LoudLines {
 public:
  explicit LoudLines(World& world) : world_(world) {}
  void add(Player& player, const std::string& text);

 private:
  void sendNext();

  World& world_;
  struct Line {
    int32_t from;
    std::string text;
  };
  std::deque<Line> waiting_;
  bool isRunning_ = false;
  Timer hasRun_;
};

// What isn't announced is said as usual, and the voice stays loud for another line.
void LoudLines::add(Player& player, const std::string& text) {
  constexpr size_t kLongest = 100, kMostWaiting = 5;
  if (!voice(std::as_const(player)).isLoud || !hasWords(text)) return;
  if (std::ranges::count(waiting_, player.id, &Line::from) > 0) return;
  if (engine::countCharacters(text) > kLongest) return tellAside(player, words::tooLongForMegaphone);
  if (waiting_.size() >= kMostWaiting) return tellAside(player, words::othersAreLoud);
  voice(player).lastAt = world_.time.now();
  waiting_.push_back({player.id, player.name + ": " + text});
  if (!isRunning_) sendNext();
}

void LoudLines::sendNext() {
  constexpr size_t kScreen = 13'500, kLetter = 100;  // milliseconds, in which it runs so far
  isRunning_ = !waiting_.empty();
  if (!isRunning_) return;
  const Line line = std::move(waiting_.front());
  waiting_.pop_front();
  if (Player* const speaker = world_.find(line.from))
    voice(*speaker) = {.isLoud = false, .lastAt = world_.time.now()};
  for (const Player* const each : world_.connected()) each->send(Reply(Cmd::MESSAGE_SERVER).u(line.text));
  hasRun_ = world_.network.timer(int64_t(kScreen + kLetter * engine::countCharacters(line.text)),
                                 [this] { sendNext(); });
}

static const Feature chat([](World& world) {
  world.reachesOthers(Cmd::CHAT_PARK);
  const auto loud = std::make_shared<LoudLines>(world);
  world.on(Cmd::CHAT_PARK, [&world, loud](Player& player, Request& in) {
    const std::string text = onOneLine(in.u("text", Most::Line), kLongestLine),
                      converted = onOneLine(in.u("converted", Most::Line), kLongestLine);
    in.touch();
    if (sayInHall(world, player, converted.empty() ? text : converted)) return;
    world.tellAll(player, Reply(Cmd::CHAT_PARK).i(player.id).u(text).u(converted));
    loud->add(player, withoutEmoticons(converted.empty() ? text : converted));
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
