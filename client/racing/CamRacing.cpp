/*
 * Moves the world's camera during a race by way of a rig that the camera hangs on. borrow takes
 * the camera, makes the rig and arranges for end to run when the screen gives back what it
 * borrowed. In each step the rig either circles the target or follows it, as isFollowing says; the
 * rig carries place and direction, the camera only its offset and the shaking. Without a target
 * both stand still.
 */
#include "client/racing/CamRacing.h"

#include <algorithm>
#include <numbers>

#include "client/racing/RaceCarObj.h"
#include "client/ui/Borrowed.h"
#include "client/world/borrow.h"
#include "engine/animation/Animation.h"
#include "engine/core/EvenMotion.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/templates/Template.h"

using namespace engine;

Ref<CamRacing> CamRacing::borrow(Borrowed& by, Object& target) {
  constexpr float kFieldOfView = 60;
  CameraPlayer* const player = CameraPlayer::gI();
  if (!player) return nullptr;
  borrowCamera(by, CameraPlayer::Type_None);
  Object& eye = player->object();
  eye.need<Camera>().fieldOfView = kFieldOfView;
  const Ref<CamRacing> rig = Object::make("RaceCamera").add<CamRacing>();
  rig->object().add<EvenMotion>();
  eye.setParent(&rig->object());
  rig->cam_ = eye;
  rig->target = target;
  by.onReturn([rig] {
    // The rig may have been ended earlier, so it is tested first.
    if (rig) rig->end();
  });
  return rig;
}

void CamRacing::end() {
  // The camera must leave the rig before that is destroyed, as it belongs to the world and is
  // needed afterwards.
  cam_->setParent(nullptr);
  if (goCameraIntro_) goCameraIntro_->destroy();
  object().destroy();
}

void CamRacing::started() { goCameraIntro_ = instantiate("Camera/InTro"); }

void CamRacing::step() {
  if (target) isFollowing ? follow() : flyAround();
}

// The flight is that of the second mount, whose way is seen from above the car.
void CamRacing::flyAround() {
  constexpr Vec3 kAbove{0, 50, 0};
  constexpr size_t kMount = 1;
  object().setPosition(target->position());
  object().setEuler({0, target->euler().y, 0});
  if (!goCameraIntro_) return;
  const Object& mount = goCameraIntro_->child(kMount);
  // A mount at 3, 20, -5 puts the camera at -3, 30, 5 from the car.
  cam_->setLocalPosition(kAbove - mount.position());
  cam_->setLocalRotation(mount.rotation());
  Animation& flight = goCameraIntro_->need<Animation>();
  if (!flight.isPlaying()) flight.play();
}

// The faster the car, the farther it gets ahead; the slower, the farther back the camera hangs.
void CamRacing::follow() {
  constexpr Vec3 kDown{15, 0, 0}, kBehind{0, 60, -55}, kBehindSlow{0, 60, -110};
  constexpr float kGlide = 0.1f, kTurn = 0.2f, kAhead = 110, kSteepest = 0.3f, kSlow = 5, kAside = 0.8f;
  const float ahead = glm::distance(object().position(), target->position());
  // At a distance of 55, half of kAhead, the camera hangs at z -82.5, midway between the two.
  cam_->setLocalPosition(lerp(kBehindSlow, kBehind, ahead / kAhead));
  cam_->setLocalEuler(kDown + Shake());
  Vec3 way = target->forward();
  if (const auto* const car = target->get<RaceCarObj>(); car && glm::dot(car->velocity, way) > kSlow)
    way = normalized(way + normalized(car->velocity));  // a sliding car goes elsewhere than its nose points
  way.y = std::clamp(way.y, -kSteepest, kSteepest);     // it stays level when the car does not
  object().setRotation(slerp(object().rotation(), lookRotation(way), kTurn));
  Vec3 behind = object().directionToLocal(object().position() - target->position());
  behind.x *= kAside;
  behind.z = std::min(behind.z, 0.f);  // a car that backs would drive below the camera
  // A tenth of the gap is closed in each step. Behind a car that goes straight on by 2 a step, the
  // rig settles 18 behind it, as 0.9 * (18 + 2) is 18.
  object().setPosition(target->position() + object().directionToWorld(behind) * (1 - kGlide));
}

// --- Hits

void CamRacing::AddForce(float force) {
  constexpr float kMost = 10;
  // A weaker hit never calms a stronger one: 8 gives 4, but leaves 6 as it is; 50 is cut to 10.
  a_ = std::min(std::max(a_, force / 2), kMost);
}

// Moves the swing on by one step, so it may be called only once in each.
Vec3 CamRacing::Shake() {
  constexpr Vec3 kTempo{1, 1.1f, 1.2f};
  constexpr float kCalm = 4;
  if (a_ <= 0) return Vec3(0);
  phase_ = glm::fract(phase_ + kTempo * kStepSeconds);
  const Vec3 angles = glm::sin(phase_ * 2.f * std::numbers::pi_v<float>) * a_;
  a_ = lerp(a_, 0, kCalm * kStepSeconds);
  return angles;
}
