#include "server/chat/floods.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "server/World.h"
#include "server/chat/letters.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

bool isFlood(const World& world, Player& player, const Request& in) {
  constexpr int64_t kEach = 1000, kMost = 10 * kEach;  // milliseconds
  if (!world.doesReachOthers(in)) return false;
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
