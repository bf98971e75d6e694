/*
 * Replays the sound of its object by a timer. The start drops the component where there is nothing
 * to vary, and otherwise takes looping away from the source. Each frame then adds to one timer,
 * and playAgain clears it whenever a pause has passed.
 */
#include "client/characters/AudioCharControl.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<AudioCharControl> registered(
    "AudioCharControl",
    {field("type", &AudioCharControl::TypeAudio), field("timeStart", &AudioCharControl::TimeStart),
     field("timeEnd", &AudioCharControl::TimeEnd), field("typePitch", &AudioCharControl::TypePitch),
     field("pitchStart", &AudioCharControl::PitchStart), field("pitchEnd", &AudioCharControl::PitchEnd)});

// An empty or reversed range yields its start: 3 to 2 gives 3.
static float between(float from, float to) { return from < to ? gameClock().random(from, to) : from; }

void AudioCharControl::started() {
  auSource_ = object().get<SoundSource>();
  if (!auSource_ || !auSource_->sound() || (TypeAudio == TYPE_DEFAULT && TypePitch == 0)) return remove();
  if (TypePitch != 0) choosePitch();
  if (TypeAudio == TYPE_DEFAULT) return;
  auSource_->setLoop(false);
  auSource_->playAtStart = false;
  auSource_->stop();
  if (TypeAudio == TYPE_LOOP) auSource_->play();
  timeRandom_ = between(TimeStart, TimeEnd);
}

void AudioCharControl::choosePitch() { auSource_->setPitch(between(PitchStart, PitchEnd)); }

void AudioCharControl::frame() {
  if (!auSource_) return;
  timeUpdate_ += loop().frameSeconds();
  if (TypeAudio == TYPE_LOOP) {
    // The timer is held at zero while the sound plays, so TimeStart counts from its end.
    if (auSource_->playing()) timeUpdate_ = 0;
    if (timeUpdate_ > TimeStart) playAgain();
  } else if (TypeAudio == TYPE_RANDOM && timeUpdate_ > timeRandom_) {
    timeRandom_ = between(TimeStart, TimeEnd);
    // A sound longer than the drawn pause is cut off and begins anew.
    auSource_->stop();
    playAgain();
  }
}

void AudioCharControl::playAgain() {
  timeUpdate_ = 0;
  if (TypePitch == 1) choosePitch();
  auSource_->play();
}
