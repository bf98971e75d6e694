/*
 * Times the show after a finish move and steers its sparks and spotlights. `begin` sets the time
 * and the flag in the show's rules, and `UpdateShowTime` counts down each frame and clears the
 * flag. The lights are made once, on the first frame that needs them, then only switched on and
 * off.
 */
#include "client/match/ShowTime.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/shell/StoredSettings.h"
#include "client/world/Show.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/templates/Template.h"

using namespace engine;

ShowTime::~ShowTime() {
  for (auto* each : {&particle_, &mainLight_})
    if (*each) (*each)->destroy();
}

void ShowTime::begin(float seconds) {
  constexpr float kLeast = 12;
  constexpr Vec3 kBelow{0, -20, -50};
  // With effects off nothing begins: neither the time nor the rule flag is set.
  if (!StoredSettings::gI().intEff) return;
  left_ = std::max(seconds, kLeast);
  show_.rules.isShowTime = true;
  if (particle_) particle_->destroy();
  particle_ = instantiate("Particle/showTimeNew");
  if (particle_) particle_->setPosition(kBelow);
}

void ShowTime::makeLights() {
  mainLight_ = instantiate("EffectShowtime/LightChar");
  for (size_t i = 0; mainLight_ && i < aims_.size(); ++i) {
    aims_[i].light = mainLight_->find("LightChar" + std::to_string(i));
    aims_[i].plane = mainLight_->find("Plane" + std::to_string(i));
  }
}

void ShowTime::UpdateShowTime(Mirel* leader) {
  constexpr float kNear = 10, kShare = 0.1f;
  // `left_` must still be positive before the subtraction, so the end is handled in one frame only
  // and not in each one after it.
  if (left_ > 0 && (left_ -= loop().frameSeconds()) <= 0) {
    show_.rules.isShowTime = false;
    if (particle_) particle_->destroy();
  }
  // Stands after the countdown, so that the flag is cleared even when the lights are turned off.
  if (!StoredSettings::gI().intEffDanceMap) return;
  if (!mainLight_ && left_ > 0) makeLights();
  if (!mainLight_) return;
  mainLight_->setActive(left_ > 0 && leader);
  if (left_ <= 0 || !leader) return;

  const Vec3 target = leader->GetPosition();
  mainLight_->setPosition(target);
  for (Aim& each : aims_) {
    // A spot within 10 of its goal gets a new one around the leader. It covers a tenth of the way
    // per frame, so from 30 away it goes to 27, then 24.3, and would never quite arrive.
    if (glm::distance(each.pos, each.newpos) < kNear)
      each.newpos = target + Vec3(gameClock().random(-30, 30), 0, gameClock().random(-20, 20));
    each.pos = lerp(each.pos, each.newpos, kShare);
    if (each.light) each.light->lookAt(each.pos, kForward);
    if (!each.plane) continue;
    each.plane->setEuler(Vec3(0));
    each.plane->setPosition(each.pos + kUp * 0.3f);
  }
}
