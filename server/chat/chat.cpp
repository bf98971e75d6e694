// What players say: to everybody around, and to one.
#include "server/chat/chat.h"

#include <utility>

#include "client/net/Cmd_Message.h"
#include "engine/text/letters.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/idols/idols.h"
#include "server/names.h"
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

static void announce(World& world, Player& player, const std::string& text) {
  if (!std::exchange(voice(player).isLoud, false)) return;
  world.changed();
  for (const Player* const each : world.online())
    each->send(Reply(Cmd::MESSAGE_SERVER).u(player.name + ": " + text));
}

static const Feature chat([](World& world) {
  world.on(Cmd::CHAT_PARK, [&](Player& player, Request& in) {
    const std::string text = onOneLine(in.u("text")), converted = onOneLine(in.u("converted"));
    in.touch();
    if (sayInHall(world, player, converted.empty() ? text : converted)) return;
    world.tellAll(player, Reply(Cmd::CHAT_PARK).i(player.id).u(text).u(converted));
    // The strip shows no emoticons; without them it is as it was typed.
    announce(world, player, engine::toLower(converted) == text ? converted : text);
  });
  world.on(Cmd::CHAT_TO_PLAYER, [&](Player& player, Request& in) {
    const int32_t to = in.i("to");
    const Player* const receiver = world.find(to);
    const std::string text = onOneLine(in.u("text")), converted = onOneLine(in.u("converted"));
    const int kind = in.b("kind");
    in.touch();
    if (to == kClan) return sayToClan(world, player, converted.empty() ? text : converted, kind);
    if (receiver && refusesToHear(*receiver, player))
      return refuse(player, words::noMessagesFromStrangers(receiver->name));
    if (receiver)
      receiver->send(Reply(Cmd::CHAT_TO_PLAYER).i(player.id).u(player.name).u(text).u(converted).b(kind));
  });
  world.push("clan", "NAME TEXT (a line of the clan)", [](Player&, engine::Arguments& in) {
    constexpr int kLine = 7, kText = 0;
    const std::string name = in.word();
    return std::move(Reply(Cmd::REQUEST_CLAN).b(kLine).u(name).u(in.rest()).b(kText));
  });
});

}  // namespace server
