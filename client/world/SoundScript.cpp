/*
 * Makes a speaker drift between random heights and tilts around the place where it started, and
 * sets how many sparks it throws.
 */
#include "client/world/SoundScript.h"

#include "client/world/Show.h"
#include "engine/core/Clock.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<SoundScript> registered("SoundScript", {});

void SoundScript::started() {
  oldPos_ = object().position();
  oldAngles_ = object().euler();
  for (Particles* each : object().getBelow<Particles>()) listParticle_.push_back(each);
  aim(25);
}

void SoundScript::aim(float highest) {
  NextPos_ = {0, gameClock().random(0.f, highest), 0};
  NextAngles_ = {0, 0, gameClock().random(-6, 6)};
}

void SoundScript::setSparks(float rate, int limit) {
  for (auto& each : listParticle_) {
    if (!each) continue;
    each->rateOverDistance = rate;
    each->limit = limit;
  }
}

void SoundScript::frame() {
  const Show::Rules& show = Show::now();
  // Done before the return below, so that switching the effects off also stops the sparks.
  for (auto& each : listParticle_)
    if (each) each->emitting = show.hasEffects;
  if (!show.hasEffects) return;
  // A new target is drawn only once the height is nearly reached; the tilt just follows along.
  // Each frame covers a quarter of what is left: a gap of 4 becomes 3, then 2.25.
  if (glm::distance(NextPos_, curPos_) < 0.1f) aim(4);
  curPos_ = lerp(curPos_, NextPos_, 0.25f);
  curAngles_ = lerp(curAngles_, NextAngles_, 0.35f);
  object().setPosition(oldPos_ + curPos_);
  object().setEuler(oldAngles_ + curAngles_);
  if (isShowTime_ == show.isShowTime) return;
  isShowTime_ = show.isShowTime;
  isShowTime_ ? setSparks(50.25f, 5) : setSparks(10, 2);
}
