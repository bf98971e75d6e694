/*
 * Treats the tip of a bone as a weight on a spring and turns the bone towards it. late() moves
 * each bone once after frame() has cleared updated_, and parents go first, because a child's
 * position of rest depends on how they turned.
 */
#include "client/characters/SpringBone_New.h"

#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<SpringBone_New> registered(
    "SpringBone_New",
    {field("springEnd", &SpringBone_New::springEnd),
     field("useSpecifiedRotation", &SpringBone_New::useSpecifiedRotation),
     field("customRotation", &SpringBone_New::customRotation), field("stiffness", &SpringBone_New::stiffness),
     field("bounciness", &SpringBone_New::bounciness), field("dampness", &SpringBone_New::dampness)});

static Vec3 directionOf(Vec3 v) { return glm::length(v) > 0 ? glm::normalize(v) : Vec3(0); }

void SpringBone_New::created() {
  currentTipPos_ = object().toWorld(springEnd);
  for (Object* above = object().parent(); above && !parBone_; above = above->parent())
    parBone_ = above->get<SpringBone_New>();
}

void SpringBone_New::UpdateSpring() {
  if (updated_) return;
  if (parBone_) parBone_->UpdateSpring();
  updated_ = true;
  if (useSpecifiedRotation) object().setLocalEuler(customRotation);
  swing(loop().frameSeconds());
}

void SpringBone_New::swing(float seconds) {
  const Vec3 rest = object().toWorld(springEnd), bone = object().position();
  // Three forces: back to the rest position, a constant pull along the bone's resting direction,
  // and a brake against the speed.
  const Vec3 force =
      bounciness * (rest - currentTipPos_) + stiffness * directionOf(rest - bone) - dampness * velocity_;
  velocity_ += force * seconds;
  const Vec3 to = directionOf(currentTipPos_ + velocity_ * seconds - bone);
  if (to == Vec3(0)) return;
  // The tip is set back to the bone's length, so the spring swings it but doesn't stretch it.
  currentTipPos_ = bone + glm::length(springEnd) * to;
  object().setRotation(fromTo(directionOf(rest - bone), to) * object().rotation());
}
