// The player's own voice messages.
#include "client/media/VoiceRecordManager.h"

#include <algorithm>
#include <bit>

#include "client/characters/Mirel.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "engine/core/Loop.h"
#include "engine/device/Microphone.h"
#include "engine/files/deflate.h"

using namespace engine;

static int64_t now() { return int64_t(loop().seconds()); }

void VoiceRecordManager::clearRecord(const VoiceRecordInfo& limits) {
  stopRecord();
  audio = nullptr;
  timecurRecord = 0;
  TIME_RECORD = limits.timeRecord;
  FREQUENCY = limits.frequency;
}

void VoiceRecordManager::startRecord() {
  if (isRecording_) return stopRecord();
  silence();
  audio = nullptr;
  timecurRecord = 0;
  microphone().start(TIME_RECORD, FREQUENCY);
  isRecording_ = microphone().recording();  // not without a microphone
  timeStartRecord_ = now();
}

void VoiceRecordManager::stopRecord() {
  if (!std::exchange(isRecording_, false)) return;
  microphone().end();
  timecurRecord = std::clamp(int(now() - timeStartRecord_), 1, TIME_RECORD);
  audio = microphone().recorded();
}

void VoiceRecordManager::update() {
  if (isRecording_) timecurRecord = int(now() - timeStartRecord_);
  if (!microphone().recording()) stopRecord();
  dropOld();
}

void VoiceRecordManager::playLastRecord() {
  stopRecord();
  if (audio) play(audio, 0);
}

// --- Sending

void VoiceRecordManager::sendRecordData(int8_t type, int32_t IDuser, const std::string& nameUser) {
  if (audio && Mirel::own()) run(packAndSend(type, {IDuser, nameUser}));
}

struct PackedSound {
  SoundPtr sound;
  Bytes bytes;
};

static PackedSound pack(const Sound& recorded, size_t length) {
  std::vector<float> samples = recorded.samples();
  samples.resize(std::min(samples.size(), length));
  const BytesView bytes(reinterpret_cast<const uint8_t*>(samples.data()), samples.size() * sizeof(float));
  Bytes packed = deflated(bytes);
  return {std::make_shared<Sound>(std::move(samples), recorded.rate()), std::move(packed)};
}

Task VoiceRecordManager::packAndSend(int8_t type, Receiver to) {
  const int seconds = timecurRecord;
  auto job = [recorded = audio, length = size_t(seconds) * size_t(FREQUENCY)] {
    return pack(*recorded, length);
  };
  const PackedSound packed = co_await inBackground(job);
  const Mirel* const own = Mirel::own();
  if (!own) co_return;
  {
    const TouchCheck touched;
    GlobalService::gI().sendDataChatVoice(type, to.id, packed.sound->rate(), seconds, packed.bytes);
  }
  const int32_t id = myIDrecord_--;
  addChatVoiceInfo({.typeChat = type,
                    .IDrecord = id,
                    .IDplayer = own->ID,
                    .name = own->name,
                    .time = int16_t(seconds),
                    .sizeData = int32_t(packed.bytes.size())},
                   to);
  addSound(id, packed.sound);
}
