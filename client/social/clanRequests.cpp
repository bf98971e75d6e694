/*
 * Writes the client's clan requests, which share one command and begin with their kind. The kind
 * decides which fields follow.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/social/kinds.h"

using namespace clanKinds;

void GlobalService::requestClan(int subCmd, int step, int clanID, int beginIndex) {
  Request request = initSub(Cmd::REQUEST_CLAN, subCmd);
  const bool asks = subCmd == Found || subCmd == Leave || subCmd == Dissolve;
  if (asks) request.writeByte(step);
  if (subCmd == Details || subCmd == Join) request.writeShort(clanID);
  if (subCmd == Ranking) request.writeShort(beginIndex);
  // Founding goes out twice: step 0 opens and isn't marked as a cost, step 1 is marked as a cost
  // and doesn't open. The second is sent once the player has agreed.
  request.opens(asks && step == 0).costs(subCmd == Found && step != 0).send();
}

void GlobalService::addMoneyToClan(int subCmd, int coin, int gem) {
  Request request = init(Cmd::REQUEST_CLAN);
  if (subCmd == Give) request.writeByte(Give).writeInt(coin).writeInt(gem);
  request.costs().send();
}

void GlobalService::ChatClanGroup(int subCmd, std::string_view ss, int typeChat) {
  Request request = init(Cmd::REQUEST_CLAN);
  if (subCmd == Line) request.writeByte(Line).writeUTF(ss).writeByte(typeChat).writeTouch();
  request.eachCounts().send();
}
