/*
 * Draws its object between its poses at the last two physics steps: late puts a blend in place,
 * and afterRender restores the true pose.
 */
#include "engine/core/EvenMotion.h"

#include <utility>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"

namespace engine {

void EvenMotion::late() {
  constexpr float kJump = 100;
  const Pose is{object().localPosition(), object().localRotation()};
  if (step_ < 0) now_ = is;
  if (std::exchange(step_, loop().steps()) != loop().steps()) before_ = now_;
  now_ = is;
  // A jump of more than 100 units is shown at once, without gliding.
  if (glm::distance(before_.position, is.position) > kJump) before_ = is;
  const float part = loop().sinceStep();
  put({lerp(before_.position, is.position, part), slerp(before_.rotation, is.rotation, part)});
}

void EvenMotion::afterRender() {
  if (step_ >= 0) put(now_);
}

void EvenMotion::put(const Pose& pose) const {
  object().setLocalPose(pose.position, pose.rotation, object().localScale());
}

}  // namespace engine
