/*
 * Plays the particles and the sound of an effect by a clock of its own, timeUpdate_, and removes
 * the effect when it is over. created hides or silences what starts later; frame then starts,
 * stops and fades the parts as their times pass. Start and end times are set to 0 once they are
 * done with, so that a step isn't repeated. With a TimeDestroy of 0 the effect doesn't end by
 * itself.
 */
#include "client/world/ActionParticleAudio.h"

#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/world/WorldSound.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Particles.h"
#include "engine/templates/Reader.h"

using namespace engine;

using Script = ActionParticleAudio;
static const Registered<Script> registered(
    "ActionParticleAudio",
    {field("TimeStartParticle", &Script::TimeStartParticle),
     field("TimeEndParticle", &Script::TimeEndParticle), field("TimeStartAudio", &Script::TimeStartAudio),
     field("TimeEndAudio", &Script::TimeEndAudio), field("TimeDestroy", &Script::TimeDestroy),
     field("AudioPitchStart", &Script::AudioPitchStart), field("AudioPitchEnd", &Script::AudioPitchEnd),
     field("LoopAudio", &Script::LoopAudio), field("MirelParent", &Script::MirelParent),
     field("IsClothes", &Script::IsClothes), field("LoadPlayer1", &Script::LoadPlayer1),
     field("LoadPlayer2", &Script::LoadPlayer2), field("IDModelPlayer2", &Script::IDModelPlayer2)});

static constexpr float kRest = 5;            // seconds after the last particle
// Taken off in each frame, however long that is: a rate of 2 is gone after about 20 frames.
static constexpr float kRateInFrame = 0.1f;  // by which it fades out

void ActionParticleAudio::created() {
  parObj_ = object().find("ParObj");
  if (parObj_) {
    for (Particles* each : parObj_->getBelow<Particles>()) listParSystem_.push_back(each);
    if (TimeStartParticle > 0) parObj_->setActive(false);
  } else {
    TimeStartParticle = TimeEndParticle = 0;
  }

  auSource_ = object().getFirstBelow<SoundSource>();
  if (auSource_) {
    if (AudioPitchStart < AudioPitchEnd)
      auSource_->setPitch(gameClock().random(AudioPitchStart, AudioPitchEnd));
    auSource_->setLoop(LoopAudio);
    WorldSound::giveTo(*auSource_);
    TimeStartAudio == 0 ? auSource_->play() : auSource_->stop();
  } else {
    TimeStartAudio = TimeEndAudio = 0;
  }
}

void ActionParticleAudio::frame() {
  // Unless it is worn or has MirelParent, it leaves its parent and no longer moves with it.
  if (!MirelParent && !IsClothes && object().parent()) object().setParent(nullptr);
  timeUpdate_ += loop().frameSeconds();
  sound();
  const auto passed = [this](float time) { return time > 0 && timeUpdate_ > time; };
  if (parObj_ && passed(TimeStartParticle)) {
    parObj_->setActive(true);
    TimeStartParticle = 0;
  }
  const bool fading = parObj_ && (passed(TimeEndParticle) || passed(TimeDestroy)) && fadeOut();
  // With TimeDestroy 3 it ends after 8 seconds at the earliest, later if particles still fade.
  // passed is asked as well, since otherwise a TimeDestroy of 0 would end it after 5.
  if (passed(TimeDestroy) && timeUpdate_ > TimeDestroy + kRest && !fading) end();
}

void ActionParticleAudio::sound() {
  if (!auSource_) return;
  if (TimeStartAudio > 0 && timeUpdate_ > TimeStartAudio && !auSource_->playing()) {
    auSource_->play();
    TimeStartAudio = 0;
  }
  if (TimeEndAudio > 0 && timeUpdate_ > TimeEndAudio && auSource_->playing()) {
    auSource_->stop();
    TimeStartAudio = TimeEndAudio = 0;
  }
}

bool ActionParticleAudio::fadeOut() {
  bool fading = false;
  for (auto& each : listParSystem_) {
    if (!each) continue;
    each->rate -= kRateInFrame;
    fading |= each->rate > 0;
  }
  if (fading) return true;
  waitTime_ += loop().frameSeconds();
  // No rate is above 0 any more, but particles already out get kRest seconds before ParObj is
  // hidden. With no particle systems at all it is hidden at once.
  if (waitTime_ <= kRest && !listParSystem_.empty()) return false;
  parObj_->setActive(false);
  waitTime_ = TimeStartParticle = TimeEndParticle = 0;
  return false;
}

void ActionParticleAudio::end() {
  // A worn effect is removed through its wearer; if he can't be found in the place, the object
  // destroys itself.
  Mirel* const wearer = IsClothes && MirelID != 0 ? Place::gI().getMirel(MirelID) : nullptr;
  if (wearer)
    wearer->effect.deleteParticleAction();
  else
    object().destroy();
}
