/*
 * Lays its object beneath obj by casting rays downwards in each frame. Water is tried first; the
 * disc is placed on the ground only where there is none.
 */
#include "client/characters/ShadowScript.h"

#include "client/base/layers.h"
#include "engine/physics/Physics.h"
#include "engine/render/Particles.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<ShadowScript> registered("ShadowScript", {field("obj", &ShadowScript::obj)});

static constexpr float kDeep = 40;

void ShadowScript::created() {
  effectWave_ = object().getFirstBelow<Particles>();
  shadow_ = object().getFirstBelow<SpriteRenderer>();
}

void ShadowScript::frame() {
  if (!obj || !shadow_ || !effectWave_) return;
  const bool swims = lieOnWater();
  // Switched only on a change, so the rings aren't started anew in each frame.
  if (swims != effectWave_->isPlaying()) swims ? effectWave_->play() : effectWave_->stop();
  if (swims)
    shadow_->setEnabled(false);
  else
    lieOnGround();
}

bool ShadowScript::lieOnWater() {
  constexpr float kAbove = 15, kLift = 2;
  // Starting 15 above the hip finds a surface that is higher than a swimmer's hip; the ray ends 25
  // below it.
  const auto water = rayCast({obj->position() + kUp * kAbove, -kUp}, kDeep, layerMask(layers::Water));
  if (water) object().setPosition(water->point + kUp * kLift);
  return water.has_value();
}

void ShadowScript::lieOnGround() {
  constexpr float kLift = 0.1f;
  const auto ground = rayCast({obj->position(), -kUp}, kDeep, layerMask(layers::Ground));
  // With no ground within 40 the disc is hidden and stays where it was.
  shadow_->setEnabled(ground.has_value());
  if (!ground) return;
  object().setPosition(ground->point + kUp * kLift);
  object().setUp(ground->normal);
}
