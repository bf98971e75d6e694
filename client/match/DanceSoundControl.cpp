/*
 * Plays the effects of a match over several channels, each with its own SoundSource on one shared
 * object. The public Play calls choose channel and clip and end in the private play with a volume,
 * which stops the channel's old clip, loads the new one by file name and starts it. So sounds of
 * different channels mix, while those of one replace each other.
 */
#include "client/match/DanceSoundControl.h"

#include <algorithm>

#include "client/base/mSystem.h"
#include "client/match/Dance.h"
#include "client/shell/StoredSettings.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"

using namespace engine;

// In the order of Clip, whose value is the index: a new clip needs its name at the same place.
static constexpr const char* kFiles[DanceSoundControl::kCount] = {
    "effect_p1", "effect_p2",   "effect_p3",    "effect_g",     "effect_b",    "effect_m",
    "click_a",   "click_b2",    "voice_f",      "voice_m",      "voice_r",     "voice_s",
    "cbp_win",   "cbp_lose",    "cheers",       "BT_bt",        "load_ingame", "Intro",
    "result",    "TouchNormal", "TouchPerfect", "TouchFullStar"};

DanceSoundControl::DanceSoundControl() {
  if (StoredSettings::gI().sfx == 0) return;
  obj_ = Object::make("Audio");
  for (auto& each : channels_) each = obj_->add<SoundSource>();
}

DanceSoundControl::~DanceSoundControl() {
  if (obj_) obj_->destroy();
}

void DanceSoundControl::play(Channel channel, Clip type, int volume) {
  SoundSource* const source = channels_[channel].get();
  // The effects setting rules over the others: at 0 nothing plays, even when the volume came from
  // another setting.
  if (!source || volume == 0 || StoredSettings::gI().sfx == 0) return;
  source->stop();
  source->setSound(resources().load<Sound>("Sound/" + std::string(kFiles[type])));
  source->setVolume(float(volume) / 100);
  source->play();
}

void DanceSoundControl::play(Channel channel, Clip type) { play(channel, type, StoredSettings::gI().sfx); }

void DanceSoundControl::stop(Channel channel) {
  if (channels_[channel]) channels_[channel]->stop();
}

bool DanceSoundControl::isSilent() const {
  return std::ranges::none_of(channels_, [](const auto& each) { return each && each->playing(); });
}

void DanceSoundControl::PlaySoundLoading(Clip type) {
  SoundSource* const source = channels_[Loading].get();
  if (!source || source->playing()) return;
  source->setLoop(true);
  play(Loading, type, StoredSettings::gI().nhacsan);
}

void DanceSoundControl::PlaySound(Clip type, Volume typeSound) {
  const StoredSettings& settings = StoredSettings::gI();
  play(Main, type,
       typeSound == GAME    ? settings.nhacsan
       : typeSound == MUSIC ? settings.nhacnen
                            : settings.sfx);
}

// --- How well it was danced

void DanceSoundControl::playResult(int result, int countPerfect) {
  const auto oneOf = [](int many) { return gameClock().random(0, many) == 0; };
  if (result == Dance::GOOD) return PlayEff(good);
  if (result == Dance::BAD) return PlayEff(bad);
  if (result == Dance::MISS) {
    PlayEff(miss);
    return PlayEnviroment(voiceMiss);
  }
  if (result != Dance::PERFECT) return;
  // A run of 1 gives perfect1 alone, 2 gives perfect2 and now and then lvlUp, 3 gives perfect3
  // with voiceFinish or lvlUp.
  if (countPerfect == 1) return PlayEff(perfect1);
  PlayEff(countPerfect == 2 ? perfect2 : perfect3);
  if (countPerfect != 2)
    PlayEnviroment(oneOf(2) ? voiceFinish : lvlUp);
  else if (oneOf(4))
    PlayEnviroment(lvlUp);
}

void DanceSoundControl::playSoundNPC(int result, int countPerfect) {
  constexpr int kBetween = 2;
  const int64_t now = mSystem::currentTimeSecond();
  // One clock for all dancers: after a sound at 100, a result at 101 is dropped and one at 102
  // plays. A dropped one does not move the time.
  if (timePlaySoundNPC_ != 0 && now - timePlaySoundNPC_ < kBetween) return;
  timePlaySoundNPC_ = now;
  playResult(result, countPerfect);
}
