/*
 * Sends the advertisement messages to the game server, with the caller's type as their sub-kind.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::getAdmodInfo(int type) { initSub(Cmd::GOOGLE_ADMOD, type).send(); }

void GlobalService::sendAdmodInfo(int type, int step) {
  initSub(Cmd::GOOGLE_ADMOD, type).writeByte(step).send();
}
