#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/base/Bytes.h"
#include "engine/audio/Sound.h"
#include "engine/core/Object.h"
#include "engine/core/Task.h"

namespace engine {
class SoundSource;
}

// What the server allows for one kind of voice messages.
struct VoiceRecordInfo {
  int16_t timeRecord = 10;    // the longest one, in seconds
  int32_t frequency = 44100;  // samples a second
  int16_t timeDelete = 30;    // how long one is kept, in seconds
  int8_t moneyType = 0;       // 1 coins, 2 gems, -1 not available, else it is free
  int16_t money = 0;          // which the player must have: it is not taken
  std::string info;
};

// A message that somebody has sent.
struct VoiceRecord {
  int8_t typeChat = 0;      // see RecordPopup
  int8_t typeDownload = 0;  // 0: its sound is fetched when the player wants to hear it, else at once
  int32_t IDrecord = 0;     // below 0: the player's own
  int32_t IDplayer = 0;
  std::string name;
  int16_t time = 0;                  // seconds
  int32_t sizeData = 0;              // bytes, packed
  engine::SoundPtr audio = nullptr;  // none until it has been fetched
  bool sendGetData = false;          // it is being fetched
  int64_t timeReceive = 0;           // seconds
};

// One of the player's own, as it is sent.
struct OwnVoice {
  int8_t type;
  int seconds;
  engine::SoundPtr sound;
  Bytes packed;
};

// Voice messages: records and sends the player's, keeps those of all, fetches their sound and plays it.
class VoiceRecordManager {
 public:
  static VoiceRecordManager& gI() { return engine::single<VoiceRecordManager>(); }
  void init();  // with a character: forgets the messages, and asks what is allowed

  bool serverChatVoice = true;
  std::vector<VoiceRecordInfo> listChatVoiceInfo;  // for a private one, for all around, for the clan

  // --- Recording
  int TIME_RECORD = 10, FREQUENCY = 44100;
  int timecurRecord = 0;   // seconds that have been recorded
  engine::SoundPtr audio;  // none while it records
  void clearRecord(const VoiceRecordInfo& limits);
  void startRecord();  // or ends it
  void stopRecord();
  bool isRecording() const { return isRecording_; }
  void playLastRecord();
  void sendRecordData(int8_t type, int32_t IDuser, const std::string& nameUser);
  void update();  // each step while the recorder is open

  // --- Messages
  struct Receiver {
    int32_t id;
    std::string name;
  };
  int32_t send(const OwnVoice& voice, const Receiver& to);  // its number in the conversation
  void addChatVoiceInfo(VoiceRecord message, const Receiver& to);
  void addChatVoiceData(int32_t IDrecord, int32_t frequency, Bytes packed);
  void DeleteVoiceRecord(int32_t IDrecord);
  void playVoiceRecord(int32_t IDrecord);  // unless it plays already
  const VoiceRecord* getVoiceRecord(int32_t IDrecord) const;
  int32_t currentPlayRecordID() const;  // 0: none plays
  // What a button that plays it says: that it loads or plays, else nothing.
  std::string caption(int32_t IDrecord) const;

 private:
  engine::Task packAndSend(int8_t type, Receiver to);
  engine::Task unpack(int32_t IDrecord, int32_t frequency, Bytes packed);
  void addSound(int32_t IDrecord, engine::SoundPtr sound);
  VoiceRecord* find(int32_t IDrecord);
  void play(engine::SoundPtr sound, int32_t IDrecord);
  void silence();
  void dropOld();

  std::vector<VoiceRecord> listChatVoice_;  // the latest last
  engine::Ref<engine::SoundSource> auS_;
  int32_t lastPlayed_ = 0, myIDrecord_ = -1000;
  bool isRecording_ = false;
  int64_t timeStartRecord_ = 0;  // seconds
};
