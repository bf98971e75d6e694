/*
 * Asks for the voice chat settings, posts a recording, and fetches the sound of one, each as a
 * sub-kind of the same command.
 */
#include "client/media/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"

void GlobalService::getInfoChatVoice() { initSub(Cmd::CHAT_VOICE, voiceKinds::Settings).send(); }

void GlobalService::sendDataChatVoice(int type, int IDuser, int frequency, int time, BytesView data) {
  // The length goes before the bytes, so that the reader knows where they end.
  initSub(Cmd::CHAT_VOICE, voiceKinds::Message)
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
  initSub(Cmd::CHAT_VOICE, voiceKinds::Sound).writeInt(IDchatVoice).writeInt(idPlayer).send();
}
