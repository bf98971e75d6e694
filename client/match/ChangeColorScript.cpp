/*
 * Tints and pulses the ring below a dancer. show() only sets a target colour; frame() keeps the
 * ring under the hip and blends towards that target, so a change fades in.
 */
#include "client/match/ChangeColorScript.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/render/Renderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<ChangeColorScript> registered("ChangeColorScript", {});

// Only fills the table: the ring takes it up in started() or at the next show().
void ChangeColorScript::showTeam(int32_t team) {
  if (team == 0) colors = {rgb(0x800818), rgb(0x803020), rgb(0x80552d)};
  if (team == 1) colors = {rgb(0x083c80), rgb(0x105c80), rgb(0x4b7580)};
}

void ChangeColorScript::started() {
  color_ = colorTarget_ = colors[None];
  Object* const dancer = object().parent();
  Object* const root = dancer ? dancer->findDeep("root") : nullptr;
  // Without a hip the ring stays where it is.
  target_ = root ? root->find("hip") : nullptr;
  paint();
}

// All of them swell and shrink together.
void ChangeColorScript::step() {
  constexpr int64_t kRound = 20;
  constexpr float kByStep = 0.01f;
  // The loop's own count gives all rings one phase: the scale falls from 1 to 0.9 at step 10 and
  // then rises again.
  const int64_t now = loop().steps() % kRound;
  object().setLocalScale(1 - kByStep * float(std::min(now, kRound - now)));
}

void ChangeColorScript::frame() {
  constexpr float kShare = 0.02f, kAboveFloor = 0.1f;
  if (target_) object().setPosition({target_->position().x, kAboveFloor, target_->position().z});
  color_ = glm::mix(color_, colorTarget_, kShare);
  paint();
}

void ChangeColorScript::paint() {
  auto* const ring = object().children().empty() ? nullptr : object().child(0).get<Renderer>();
  if (Material* const material = ring ? ring->material() : nullptr) material->set("_TintColor", color_);
}
