#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::getQuest(int type, int tabQ, int idQ) {
  Request request = initSub(Cmd::GET_QUEST, type);
  if (type == 1 || type == 2 || type == 4 || type == 10) request.writeByte(tabQ);
  if (type == 1 || type == 2) request.writeShort(idQ);
  if (type == 11) request.writeUTF("NULL").writeUTF("NULL").writeUTF("NULL");
  request.opens(type == 0).costs(type == 2).send();
}

void GlobalService::confirmQuest(int id, int lvl, int numChoice) {
  init(Cmd::QUEST_CAFE).writeInt(id).writeByte(lvl).writeByte(numChoice).send();
}
