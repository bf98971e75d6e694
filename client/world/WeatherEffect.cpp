/*
 * Makes a weather effect out of a downloaded scene, keeps it in place and lets it run out. Until
 * the model is there, each update() tries to load it; from then on it moves the object and counts
 * the time. At the end it stops the emission and sets isDestroy, on which the owner has to act.
 */
#include "client/world/WeatherEffect.h"

#include <algorithm>

#include "client/data/AssetManager.h"
#include "client/shell/Main.h"
#include "client/shell/StoredSettings.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"

using namespace engine;

WeatherEffect::WeatherEffect(int16_t ID, int16_t number, float time, Vec3 position)
    : ID(ID), timeLive(time), position(position) {
  // A negative number keeps the default of 10, while 0 is stored and leaves the bursts as the
  // template has them.
  if (number >= 0) number_ = number;
}

void WeatherEffect::desTroy() {
  if (objEffect_) objEffect_->destroy();
}

void WeatherEffect::reset() {
  if (particles_) particles_->loop = particles_->emitting = true;
  isDestroy = false;
  currentTime_ = 0;
}

void WeatherEffect::place() {
  constexpr float kAhead = 200, kAbove = 100;
  const Object& eye = Main::gI().camera->object();
  objEffect_->setPosition(position != Vec3(0) ? position
                                              : eye.position() + eye.forward() * kAhead + eye.up() * kAbove);
}

// Better devices show more of it.
static int moreFor(int level) { return level >= 4 ? 10 : level == 3 ? 5 : 0; }

void WeatherEffect::loadEffect() {
  constexpr float kBurst = 4;
  if (ID < 1) return;
  if (!asset_) asset_ = AssetManager::gI().GetAsset(AssetKind::Scene, ID, true);
  const TemplatePtr model = asset_->GetAsset();
  if (!model) return;
  objEffect_ = instantiate(*model);
  objEffect_->name = "weather_" + std::to_string(ID);
  particles_ = objEffect_->getFirstBelow<Particles>();
  if (particles_ && number_ > 0) {
    const int most = number_ + moreFor(StoredSettings::gI().realLevelGraphics);
    // A number of 10 at level 4 gives 15 and 20; a number of 3 at level 2 gives 0 and 3, as the
    // lower one can't fall below zero.
    particles_->bursts = {{kBurst, std::max(most - 5, 0), most}};
  }
  place();
  isNew = false;
}

void WeatherEffect::update() {
  constexpr float kFalling = 5;  // what is in the air when it ends
  if (isDestroy) return;
  if (!objEffect_) return loadEffect();
  place();
  if (timeLive <= 0) return;
  currentTime_ += loop().frameSeconds();
  if (currentTime_ <= timeLive) return;
  if (particles_) particles_->emitting = particles_->loop = false;
  // With a time of 10, emission stops after 10 s and the effect ends after 15. Without particles
  // nothing is left to fall, so it ends at once.
  isDestroy = !particles_ || currentTime_ > timeLive + kFalling;
}
