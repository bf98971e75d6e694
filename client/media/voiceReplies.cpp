/*
 * Takes in what the server sends about voice chat: the settings, a new message, the sound of one,
 * and the removal of one. Each type reads its whole message in the constructor and changes the
 * game only in apply(), mostly through VoiceRecordManager. A message and its sound arrive
 * separately and belong together by their id.
 */
#include "client/characters/Mirel.h"
#include "client/chat/OwnLines.h"
#include "client/media/VoiceRecordManager.h"
#include "client/media/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"

namespace {

struct Settings {
  explicit Settings(myReader& in) : isOn(in.ReadBool()) {
    // When voice chat is off nothing more is read, and apply() leaves the list of offers empty.
    if (!isOn) return;
    for (VoiceRecordInfo& each : infos) {
      each.timeRecord = in.ReadShort();
      each.frequency = in.ReadInt();
      // Read only to move past it; without this the fields after it would shift.
      in.ReadShort();  // the time before the next one
      each.timeDelete = in.ReadShort();
      each.moneyType = in.ReadSByte();
      each.money = in.ReadShort();
      each.info = in.ReadUTF();
    }
  }
  void apply() const {
    VoiceRecordManager& voices = VoiceRecordManager::gI();
    voices.serverChatVoice = isOn;
    voices.listChatVoiceInfo.clear();
    if (isOn) voices.listChatVoiceInfo.assign(std::begin(infos), std::end(infos));
  }
  bool isOn;
  VoiceRecordInfo infos[3];
};

struct Posted {
  explicit Posted(myReader& in) {
    message.IDrecord = in.ReadInt();
    message.typeChat = in.ReadSByte();
    message.IDplayer = in.ReadInt();
    message.name = in.ReadUTF();
    to.id = in.ReadInt();
    to.name = in.ReadUTF();
    message.typeDownload = in.ReadSByte();
    message.time = in.ReadShort();
    message.sizeData = in.ReadInt();
  }
  void apply() const {
    // The player's own message is not added a second time when the server passes it on.
    if (Mirel::own() && message.IDplayer == Mirel::own()->ID) return;
    VoiceRecordManager::gI().addChatVoiceInfo(message, to);
  }
  VoiceRecord message;
  VoiceRecordManager::Receiver to;
};

struct Data {
  explicit Data(myReader& in)
      : id(in.ReadInt()), frequency(in.ReadInt()), packed(in.ReadBytes(in.ReadInt())) {}
  void apply() const { VoiceRecordManager::gI().addChatVoiceData(id, frequency, packed); }
  // Members are initialised in the order they are declared, so this must stay the order of the
  // message: id, frequency, then the length and its bytes.
  int32_t id, frequency;
  Bytes packed;
};

struct Deleted {
  explicit Deleted(myReader& in) : id(in.ReadInt()) {}
  void apply() const {
    // This id names no record, so nothing is deleted for it.
    if (id == voiceKinds::kOwn) return OwnLines::gI().voiceCameBack();
    VoiceRecordManager::gI().DeleteVoiceRecord(id);
  }
  int32_t id;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::CHAT_VOICE, voiceKinds::Settings, reads<Settings>},
                                      {Cmd_Message::CHAT_VOICE, voiceKinds::Message, reads<Posted>},
                                      {Cmd_Message::CHAT_VOICE, voiceKinds::Sound, reads<Data>},
                                      {Cmd_Message::CHAT_VOICE, voiceKinds::Gone, reads<Deleted>}};

}  // namespace
