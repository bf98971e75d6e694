// The player's own voice messages.
#include "client/media/VoiceRecordManager.h"

#include <algorithm>
#include <bit>

#include "client/characters/Mirel.h"
#include "client/chat/OwnLines.h"
#include "client/net/GlobalService.h"
#include "engine/core/Loop.h"
#include "engine/device/Microphone.h"
#include "engine/files/deflate.h"

using namespace engine;

static int64_t now() { return int64_t(loop().seconds()); }

// A running recording is ended first, because stopRecord fills audio and timecurRecord, which are
// then emptied, and measures against the old TIME_RECORD.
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

// The microphone gives as much as it could have heard.
static SoundPtr firstOf(const Sound& all, int seconds) {
  // Cuts to the seconds that were recorded: 3 at a rate of 44100 leave 132,300 samples. A shorter
  // sound keeps its length, as resize would otherwise pad it with silence.
  std::vector<float> samples = all.samples();
  samples.resize(std::min(samples.size(), size_t(seconds) * size_t(all.rate())));
  return std::make_shared<Sound>(std::move(samples), all.rate());
}

// Does nothing unless a recording runs, so other methods can call it freely. With a limit of 10,
// the length is 1 for a recording of under a second and 10 after 12 seconds. TIME_RECORD must be
// at least 1 for the clamp to hold.
void VoiceRecordManager::stopRecord() {
  if (!std::exchange(isRecording_, false)) return;
  microphone().end();
  timecurRecord = std::clamp(int(now() - timeStartRecord_), 1, TIME_RECORD);
  if (const SoundPtr all = microphone().recorded()) audio = firstOf(*all, timecurRecord);
}

void VoiceRecordManager::update() {
  if (isRecording_) timecurRecord = int(now() - timeStartRecord_);
  // The microphone can finish by itself while isRecording_ is still set. This is where that is
  // noticed and the sound is collected.
  if (!microphone().recording()) stopRecord();
  dropOld();
}

void VoiceRecordManager::playLastRecord() {
  stopRecord();
  // Played under number 0, which currentPlayRecordID also gives for silence, so no message is
  // shown as playing.
  if (audio) play(audio, 0);
}

// --- Sending

void VoiceRecordManager::sendRecordData(int8_t type, int32_t IDuser, const std::string& nameUser) {
  if (audio && Mirel::own()) run(packAndSend(type, {IDuser, nameUser}));
}

static std::shared_ptr<OwnVoice> pack(const SoundPtr& recorded, int8_t type, int seconds) {
  // This copy must live until deflated has read it, as the view only points into it. The floats
  // are packed as they lie in memory, which is how soundOf reads them back.
  const std::vector<float> samples = recorded->samples();
  const BytesView bytes(reinterpret_cast<const uint8_t*>(samples.data()), samples.size() * sizeof(float));
  return std::make_shared<OwnVoice>(type, seconds, recorded, deflated(bytes));
}

Task VoiceRecordManager::packAndSend(int8_t type, Receiver to) {
  // The job holds the sound, kind and length itself, so a new recording during the wait doesn't
  // change what is sent. The character is checked again afterwards, since he may be gone by then.
  auto job = [recorded = audio, type, seconds = timecurRecord] { return pack(recorded, type, seconds); };
  const auto voice = co_await inBackground(job);
  if (Mirel::own())
    OwnLines::gI().write({.to = to.id, .name = to.name, .typed = {}, .converted = {}, .voice = voice});
}

// The character must exist. Own numbers run downwards, -1000, then -1001, and stay below 0.
int32_t VoiceRecordManager::send(const OwnVoice& voice, const Receiver& to) {
  const Mirel& own = *Mirel::own();
  GlobalService::gI().sendDataChatVoice(voice.type, to.id, voice.sound->rate(), voice.seconds, voice.packed);
  const int32_t id = myIDrecord_--;
  addChatVoiceInfo({.typeChat = voice.type,
                    .IDrecord = id,
                    .IDplayer = own.ID,
                    .name = own.name,
                    .time = int16_t(voice.seconds),
                    .sizeData = int32_t(voice.packed.size())},
                   to);
  // Comes after the message is listed: addSound takes IDplayer from that entry and so knows not to
  // play it back to its sender.
  addSound(id, voice.sound);
  return id;
}
