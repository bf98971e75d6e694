#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::getInfoChatVoice() { initSub(Cmd::CHAT_VOICE, 1).send(); }

void GlobalService::sendDataChatVoice(int type, int IDuser, int frequency, int time, BytesView data) {
  initSub(Cmd::CHAT_VOICE, 2)
      .writeByte(type)
      .writeInt(IDuser)
      .writeInt(frequency)
      .writeShort(time)
      .writeInt(int(data.size()))
      .writeByte(data)
      .writeTouch()
      .eachCounts()
      .send();
}

void GlobalService::getDataChatVoice(int IDchatVoice, int idPlayer) {
  initSub(Cmd::CHAT_VOICE, 3).writeInt(IDchatVoice).writeInt(idPlayer).send();
}
