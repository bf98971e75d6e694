/*
 * Lets a component play one sound by means of a Voice, which lives from play() until stop(),
 * another sound or a jump, and so remains after the sound has ended. Without a voice, from_ holds
 * the place where the next play() begins. Loop, volume and pitch are kept here and also passed to
 * a living voice, so they hold both at once and for later voices.
 */
#include "engine/audio/SoundSource.h"

#include <algorithm>
#include <utility>

#include "engine/audio/Voice.h"
#include "engine/templates/Reader.h"

namespace engine {

static const Registered<SoundSource> registered(
    "SoundSource", {
                       field("sound", &SoundSource::sound, &SoundSource::setSound),
                       field("volume", &SoundSource::volume, &SoundSource::setVolume),
                       field("pitch", &SoundSource::pitch, &SoundSource::setPitch),
                       field("loop", &SoundSource::loop, &SoundSource::setLoop),
                       field("playAtStart", &SoundSource::playAtStart),
                       field("isEffect", &SoundSource::isEffect),
                   });

// Both are defined here because the header only declares Voice, and the unique_ptr needs the whole
// type to delete it.
SoundSource::SoundSource() = default;
SoundSource::~SoundSource() = default;

void SoundSource::becameEnabled() {
  if (playAtStart) play();
}

void SoundSource::setSound(SoundPtr sound) {
  if (sound == sound_) return;
  stop();
  sound_ = std::move(sound);
}

void SoundSource::play() {
  if (!sound_ || !enabled()) return;
  if (voice_ && voice_->paused()) return voice_->setPaused(false);
  // A voice that is still there plays or has ended, so the sound begins anew; from_ counts only
  // when there is none.
  int64_t from = voice_ ? 0 : from_;
  voice_.reset();
  voice_ = std::make_unique<Voice>(sound_, from, loop_, volume_ * nearness_, pitch_, isEffect);
  from_ = 0;
}

void SoundSource::pause() {
  if (playing()) voice_->setPaused(true);
}

void SoundSource::stop() {
  voice_.reset();
  from_ = 0;
}

bool SoundSource::playing() const { return voice_ && !voice_->paused() && !voice_->ended(); }

int64_t SoundSource::samples() const { return voice_ ? int64_t(voice_->position()) : from_; }

double SoundSource::seconds() const {
  return sound_ ? (voice_ ? voice_->position() : double(from_)) / sound_->rate() : 0;
}

// Only a sound that was playing goes on from the new place. A paused or ended one loses its voice
// and waits there for play().
void SoundSource::setSamples(int64_t place) {
  if (!sound_) return;
  bool goesOn = playing();
  voice_.reset();
  from_ = std::clamp<int64_t>(place, 0, sound_->length());
  if (goesOn) play();
}

void SoundSource::setSeconds(double place) {
  // At 44100 samples a second, 2.5 seconds become sample 110250.
  if (sound_) setSamples(int64_t(place * sound_->rate()));
}

void SoundSource::setLoop(bool loop) {
  loop_ = loop;
  if (voice_) voice_->setLoop(loop);
}

void SoundSource::setVolume(float volume) {
  volume_ = std::clamp(volume, 0.f, 1.f);
  if (voice_) voice_->setVolume(volume_ * nearness_);
}

void SoundSource::setNearness(float part) {
  // Setting the same volume again passes on the new product: volume 0.8 at nearness 0.5 gives the
  // voice 0.4.
  if (std::exchange(nearness_, part) != part) setVolume(volume_);
}

void SoundSource::setPitch(float pitch) {
  constexpr float kLeast = 0.01f, kMost = 8;
  // The lower bound keeps the pitch above zero: 0 becomes 0.01, so the sound still moves on.
  pitch_ = std::clamp(pitch, kLeast, kMost);
  if (voice_) voice_->setPitch(pitch_);
}

}  // namespace engine
