/*
 * Limits how often a player may do what others notice, with one moment in time per limit instead
 * of a list of what he did.
 */
#include "server/chat/floods.h"

#include <algorithm>

#include "client/net/Cmd_Message.h"
#include "server/World.h"
#include "server/chat/letters.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

// Ten in a row, and one more after each so many milliseconds. `calmFrom` remembers it.
static bool isTooMuch(const World& world, int64_t& calmFrom, int64_t each) {
  const int64_t now = world.network.clock.milliseconds();
  // At 1'000 each and a haste of 1, ten at once move calmFrom ten seconds ahead; the eleventh
  // would make it eleven and is refused. A refusal leaves calmFrom alone, so trying on costs
  // nothing.
  const int64_t calm = std::max(now, calmFrom) + each / world.network.haste;
  if (calm > now + 10 * each) return true;
  calmFrom = calm;
  return false;
}

bool isFlood(const World& world, Player& player, const Request& in) {
  // Asking counts, so ask once per request. What reaches nobody else stops at the first half and
  // uses up nothing.
  return world.doesReachOthers(in) && isTooMuch(world, player.calmFrom, 1'000);
}

bool comesTooOften(const World& world, Player& player) { return isTooMuch(world, player.comesFrom, 3'000); }

void refuseFlood(const Player& player, Request& in) {
  if (in.command == Cmd::CHAT_TO_PLAYER) {
    // Read just to get past it: the line comes after it.
    in.i("to");
    giveBack(player, readLine(in));
  }
  if (in.command == Cmd::CHAT_VOICE) giveVoiceBack(player);
  tellAside(player, words::notSoFast);
}

}  // namespace server
