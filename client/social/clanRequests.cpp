#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::requestClan(int subCmd, int step, int clanID, int beginIndex) {
  Request request = initSub(Cmd::REQUEST_CLAN, subCmd);
  const bool asks = subCmd == 0 || subCmd == 6 || subCmd == 9;
  if (asks) request.writeByte(step);
  if (subCmd == 1 || subCmd == 5) request.writeShort(clanID);
  if (subCmd == 2) request.writeShort(beginIndex);
  request.opens(asks && step == 0).costs(subCmd == 0 && step != 0).send();
}

void GlobalService::addMoneyToClan(int subCmd, int coin, int gem) {
  Request request = init(Cmd::REQUEST_CLAN);
  if (subCmd == 4) request.writeByte(4).writeInt(coin).writeInt(gem);
  request.costs().send();
}

void GlobalService::ChatClanGroup(int subCmd, std::string_view ss, int typeChat) {
  Request request = init(Cmd::REQUEST_CLAN);
  if (subCmd == 7) request.writeByte(7).writeUTF(ss).writeByte(typeChat).writeTouch();
  request.eachCounts().send();
}
