/*
 * Sends one SQUID_GAME request: its type, then a player's id as an int.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::statePlayerSquid(int type, int idPlayer) {
  initSub(Cmd::SQUID_GAME, type).writeInt(idPlayer).eachCounts().send();
}
