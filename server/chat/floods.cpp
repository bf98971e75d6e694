#include "server/chat/floods.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "server/World.h"
#include "server/chat/letters.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

static bool reachesOthers(const Request& in) {
  constexpr int8_t kClansLine = 7, kVoice = 2, kAct = 1, kOpenStall = 5, kOwnPicture = 1, kActWithPet = 11,
                   kCallPet = 17;
  static const struct {
    int8_t command;
    std::vector<int8_t> kinds;
  } kAll[]{{Cmd::CHAT_PARK, {}},        {Cmd::CHAT_TO_PLAYER, {}},     {Cmd::REQUEST_CLAN, {kClansLine}},
           {Cmd::CHAT_VOICE, {kVoice}}, {Cmd::MIREL_FEEL, {}},         {Cmd::SUB_MENU_CHAR, {}},
           {Cmd::SET_INTERACT, {kAct}}, {Cmd::INVITE_PLAY_ACTION, {}}, {Cmd::REQUEST_PLAYER_TO_BOARD, {}},
           {Cmd::START_DANCE, {}},      {Cmd::CUSTOM_SHOP_GIFT, {}},   {Cmd::SHOP_TRADE, {kOpenStall}},
           {Cmd::PET, {kActWithPet}},   {Cmd::PET, {kCallPet}},        {Cmd::MIREL_PROFILE, {kOwnPicture}}};
  return std::ranges::any_of(
      kAll, [&](const auto& each) { return each.command == in.command && in.beginsWith(each.kinds); });
}

bool isFlood(const World& world, Player& player, const Request& in) {
  constexpr int64_t kEach = 1000, kMost = 10 * kEach;  // milliseconds
  if (!reachesOthers(in)) return false;
  const int64_t now = world.network.clock.milliseconds();
  const int64_t calm = std::max(now, player.calmFrom) + kEach / world.network.haste;
  if (calm > now + kMost) return true;
  player.calmFrom = calm;
  return false;
}

void refuseFlood(const Player& player, Request& in) {
  if (in.command == Cmd::CHAT_TO_PLAYER) {
    in.i("to");
    giveBack(player, readLine(in));
  }
  tellAside(player, words::notSoFast);
}

}  // namespace server
