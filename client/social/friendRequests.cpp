/*
 * Sends requests about people: searching, their pictures, and the lists of the best players and
 * music. Each call builds one message and sends it at once, except where noted.
 */
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/social/kinds.h"

void GlobalService::searchFriend(std::string_view utf) { init(Cmd::SEARCH_FRIEND).writeUTF(utf).send(); }

void GlobalService::getMirelProfile(int ID, int type, int verImg) {
  initSub(Cmd::MIREL_PROFILE, pictureKinds::Picture).writeByte(type).writeInt(ID).writeShort(verImg).send();
}

// The length goes before the bytes. An empty picture sends nothing.
void GlobalService::uploadMirelProfile(BytesView dataImg) {
  if (!dataImg.empty())
    initSub(Cmd::MIREL_PROFILE, pictureKinds::Taken).writeInt(int(dataImg.size())).writeByte(dataImg).send();
}

void GlobalService::reportMirelProfile(int IDuser, std::string_view info) {
  initSub(Cmd::MIREL_PROFILE, pictureKinds::Reported).writeInt(IDuser).writeUTF(info).send();
}

void GlobalService::getListTop(int type) { initSub(Cmd::REQUEST_TOP_INFO, type).send(); }

// Sends three messages, for the kinds 0, 1 and 2.
void GlobalService::getTopMusic() {
  for (int kind = 0; kind < 3; ++kind) initSub(Cmd::TOP_MUSIC, kind).send();
}
