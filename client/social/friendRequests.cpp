#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::searchFriend(std::string_view utf) { init(Cmd::SEARCH_FRIEND).writeUTF(utf).send(); }

void GlobalService::getMirelProfile(int ID, int type, int verImg) {
  initSub(Cmd::MIREL_PROFILE, 0).writeByte(type).writeInt(ID).writeShort(verImg).send();
}

void GlobalService::uploadMirelProfile(BytesView dataImg) {
  if (!dataImg.empty())
    initSub(Cmd::MIREL_PROFILE, 1).writeInt(int(dataImg.size())).writeByte(dataImg).send();
}

void GlobalService::reportMirelProfile(int IDuser, std::string_view info) {
  initSub(Cmd::MIREL_PROFILE, 2).writeInt(IDuser).writeUTF(info).send();
}

void GlobalService::getListTop(int type) { initSub(Cmd::REQUEST_TOP_INFO, type).send(); }

void GlobalService::getTopMusic() {
  for (int kind = 0; kind < 3; ++kind) initSub(Cmd::TOP_MUSIC, kind).send();
}
