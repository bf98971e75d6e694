/*
 * Keeps the known voice messages in one list and plays them one at a time through a single sound
 * source. A message arrives through addChatVoiceInfo without its sound. playVoiceRecord asks the
 * server for that sound, addChatVoiceData has the answer unpacked in the background, and addSound
 * then files and plays it. Everything is looked up by IDrecord, and a pointer from find holds only
 * until the list is next changed.
 */
#include "client/media/VoiceRecordManager.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

#include "client/characters/Mirel.h"
#include "client/chat/ChatScreen.h"
#include "client/chat/PublicChat.h"
#include "client/media/RecordPopup.h"
#include "client/net/GlobalService.h"
#include "client/texts/chat.h"
#include "client/texts/waiting.h"
#include "client/ui/display/BackgroundMusic.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/files/deflate.h"

using namespace engine;

static int64_t now() { return int64_t(loop().seconds()); }

// The player's own numbers can start at -1000 again because the list that held the earlier ones
// has just been emptied.
void VoiceRecordManager::init() {
  silence();
  listChatVoice_.clear();
  timecurRecord = 0;
  myIDrecord_ = -1000;
  GlobalService::gI().getInfoChatVoice();
}

// --- Who has sent what

VoiceRecord* VoiceRecordManager::find(int32_t IDrecord) {
  const auto found = std::ranges::find(listChatVoice_, IDrecord, &VoiceRecord::IDrecord);
  return found == listChatVoice_.end() ? nullptr : &*found;
}

const VoiceRecord* VoiceRecordManager::getVoiceRecord(int32_t IDrecord) const {
  return const_cast<VoiceRecordManager*>(this)->find(IDrecord);
}

void VoiceRecordManager::addChatVoiceInfo(VoiceRecord message, const Receiver& to) {
  const bool isOwn = Mirel::own() && message.IDplayer == Mirel::own()->ID;
  message.timeReceive = now();
  if (VoiceRecord* const known = find(message.IDrecord)) {
    // News about a known message comes without its sound, so what was fetched, or is being
    // fetched, is carried over before the entry is overwritten. Otherwise the sound would be
    // requested again.
    message.audio = known->audio;
    message.sendGetData = known->sendGetData;
    *known = message;
  } else {
    listChatVoice_.push_back(message);
  }
  // A conversation is filed under the other person: the receiver for an own message, the sender
  // for one that came in.
  const Receiver& with = isOwn ? to : Receiver{message.IDplayer, message.name};
  ChatScreen::gI().addVoiceChat(with.id, with.name, message.IDrecord, message.time, message.sizeData, isOwn,
                                message.typeChat);
  if (message.typeChat == RecordPopup::TYPE_AREA || message.typeChat == RecordPopup::TYPE_GLOBAL)
    PublicChat::onChatVoicePublic(message.IDplayer, message.IDrecord);
  if (!isOwn && message.typeDownload != 0) playVoiceRecord(message.IDrecord);
}

void VoiceRecordManager::DeleteVoiceRecord(int32_t IDrecord) {
  if (currentPlayRecordID() == IDrecord) silence();
  std::erase_if(listChatVoice_, [=](const VoiceRecord& each) { return each.IDrecord == IDrecord; });
}

// Messages go by age first. If more than 10 of those left have their sound, one more goes, and
// just one in a call, so 13 need three calls to come down to 10.
void VoiceRecordManager::dropOld() {
  constexpr long kMostSounds = 10;
  // Turns typeChat into an index of listChatVoiceInfo: 1 and 2 have entries of their own, while 0,
  // 3 and 4 share the first. Other values are clamped, so 7 counts as 4. An entry the server
  // hasn't given falls back to the defaults, which keep a message 30 seconds.
  static constexpr size_t kKinds[] = {0, 1, 2, 0, 0};
  std::erase_if(listChatVoice_, [this](const VoiceRecord& each) {
    const size_t kind = kKinds[std::clamp<int8_t>(each.typeChat, 0, 4)];
    const VoiceRecordInfo& info =
        kind < listChatVoiceInfo.size() ? listChatVoiceInfo[kind] : VoiceRecordInfo();
    // The age must exceed the limit: with 30, a message goes at 31 whole seconds. One that is
    // playing stays.
    return each.IDrecord != currentPlayRecordID() && now() - each.timeReceive > info.timeDelete;
  });
  const auto hasSound = [](const VoiceRecord& each) { return each.audio != nullptr; };
  if (std::ranges::count_if(listChatVoice_, hasSound) <= kMostSounds) return;
  // The player's own sounds are given up first, then the one nearest the front. The second search
  // must find something, since more than 10 have a sound.
  auto oldest =
      std::ranges::find_if(listChatVoice_, [&](auto& each) { return hasSound(each) && each.IDrecord < 0; });
  if (oldest == listChatVoice_.end()) oldest = std::ranges::find_if(listChatVoice_, hasSound);
  listChatVoice_.erase(oldest);
}

// --- Sound

void VoiceRecordManager::playVoiceRecord(int32_t IDrecord) {
  VoiceRecord* const record = find(IDrecord);
  if (!record || IDrecord == currentPlayRecordID()) return;
  if (record->audio) return play(record->audio, IDrecord);
  // The mark is set as the request goes out, so asking again does nothing until unpack clears it.
  if (std::exchange(record->sendGetData, true)) return;
  GlobalService::gI().getDataChatVoice(IDrecord, record->IDplayer);
}

void VoiceRecordManager::addChatVoiceData(int32_t IDrecord, int32_t frequency, Bytes packed) {
  run(unpack(IDrecord, frequency, std::move(packed)));
}

// Checks the rate before using it in a size, since a negative one would become huge as a size_t.
// The size given to inflated is that of the longest message: 10 seconds at 44100 make 1,764,000
// bytes of floats.
static SoundPtr soundOf(BytesView packed, int32_t frequency, size_t longest) {
  static_assert(std::endian::native == std::endian::little, "samples travel that way");
  constexpr int32_t kHighest = 192'000;
  if (frequency < 1 || frequency > kHighest)
    throw std::runtime_error("a voice message of an impossible rate");
  const Bytes bytes = inflated(packed, longest * size_t(frequency) * sizeof(float));
  if (bytes.size() % sizeof(float) != 0) throw std::runtime_error("a voice message ends within a sample");
  std::vector<float> samples(bytes.size() / sizeof(float));
  std::memcpy(samples.data(), bytes.data(), bytes.size());
  return std::make_shared<Sound>(std::move(samples), frequency);
}

Task VoiceRecordManager::unpack(int32_t IDrecord, int32_t frequency, Bytes packed) {
  // Tells two cases apart after the wait: a message that was known and has gone is dropped, while
  // one that was unknown from the start is still taken in by addSound.
  const bool wasKnown = find(IDrecord);
  // At least 10 seconds are accepted, even if the server's limits are shorter or haven't come yet.
  int16_t longest = 10;
  for (const VoiceRecordInfo& each : listChatVoiceInfo) longest = std::max(longest, each.timeRecord);
  auto job = [packed = std::move(packed), frequency, longest] {
    SoundPtr sound;
    guarded("a voice message", [&] { sound = soundOf(packed, frequency, size_t(longest)); });
    return sound;
  };
  const SoundPtr sound = co_await inBackground(job);
  // Looked up anew, since the list may have changed during the wait. The mark is cleared even if
  // unpacking gave no sound, so that the player can ask again.
  VoiceRecord* const record = find(IDrecord);
  if (record) record->sendGetData = false;
  // It may have been deleted meanwhile.
  if (sound && (record || !wasKnown)) addSound(IDrecord, sound);
}

// The entry moves to the end with a fresh time, so its age counts from the arrival of the sound.
// It is copied before the erase, which ends the life of what find returned.
void VoiceRecordManager::addSound(int32_t IDrecord, SoundPtr sound) {
  VoiceRecord record;
  record.IDrecord = IDrecord;
  if (const VoiceRecord* const known = find(IDrecord)) record = *known;
  std::erase_if(listChatVoice_, [=](const VoiceRecord& each) { return each.IDrecord == IDrecord; });
  record.audio = std::move(sound);
  record.timeReceive = now();
  listChatVoice_.push_back(record);
  // The player's own message is filed without being played.
  if (!Mirel::own() || record.IDplayer != Mirel::own()->ID) play(record.audio, IDrecord);
}

void VoiceRecordManager::play(SoundPtr sound, int32_t IDrecord) {
  if (!auS_) auS_ = &Object::make("Voice messages").add<SoundSource>();
  auS_->isEffect = false;
  auS_->setSound(sound);
  auS_->play();
  // Kept after the sound has ended, so currentPlayRecordID also asks the source whether it still
  // plays.
  lastPlayed_ = IDrecord;
  BackgroundMusic::gI().playPauseMusic(false, float(sound->seconds()));
}

void VoiceRecordManager::silence() {
  // Asked before the sound is taken away, while the source can still tell that it was playing.
  if (auS_ && auS_->playing()) BackgroundMusic::gI().playPauseMusic(true);
  if (auS_) auS_->setSound(nullptr);
}

int32_t VoiceRecordManager::currentPlayRecordID() const { return auS_ && auS_->playing() ? lastPlayed_ : 0; }

std::string VoiceRecordManager::caption(int32_t IDrecord) const {
  const VoiceRecord* const record = getVoiceRecord(IDrecord);
  if (!record) return {};
  // Loading goes before playing, and an unknown message gets an empty text.
  return record->sendGetData ? MyTT::dangtai : IDrecord == currentPlayRecordID() ? MyTT::dangphat : "";
}
