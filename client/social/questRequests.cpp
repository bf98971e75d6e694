/*
 * Writes the quest requests, whose fields depend on their kind.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/social/kinds.h"

using namespace questKinds;

void GlobalService::getQuest(int type, int tabQ, int idQ) {
  Request request = initSub(Cmd::GET_QUEST, type);
  const bool isAboutOne = type == Detail || type == Change;
  // Detail for tab 2 and quest 7 writes 1, 2, 7, while Reset stops after the tab. All writes its
  // kind alone.
  if (isAboutOne || type == Reset || type == TouchValue) request.writeByte(tabQ);
  if (isAboutOne) request.writeShort(idQ);
  // This is the word itself, three times, not an empty text.
  if (type == Nothing) request.writeUTF("NULL").writeUTF("NULL").writeUTF("NULL");
  request.opens(type == All).costs(type == Change).send();
}

void GlobalService::confirmQuest(int id, int lvl, int numChoice) {
  init(Cmd::QUEST_CAFE).writeInt(id).writeByte(lvl).writeByte(numChoice).send();
}
