// How a car of a race drives, each physics step.
#include "client/racing/RaceCarObj.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

void RaceCarObj::step() {
  if (!isBeginRace || !rigid_) return;
  if (isFinish) return rollOut();
  if (isMe)
    driveByHand();
  else if (autoDrive && curWp_)
    driveItself();
  else
    followOthers();
  move();
  checkStuck();
  if (isChangeCarInfo_) isChangeCarInfo_ = !carInfo_.paint(paintbody.get());
  tilt();
  castShadow();
  if (!isFinish) raceTime += kStepSeconds;
}

// --- The player's own

void RaceCarObj::driveByHand() {
  constexpr float kSteer = 3;
  constexpr int kReport = 5;  // steps between two states that are told
  isFinish = lap >= totalLap;
  if (isFinish) {
    acc_ = steer_ = 0;
    showNitro(false);
  } else {
    if (!isBrake_) acc_ = 1;
    steer_ = moveTowards(steer_, float(isMoveRight_) - float(isMoveLeft_), kSteer * kStepSeconds);
    turnDriver(float(isMoveRight_) - float(isMoveLeft_));
    useNitro();
    fillNitro();
  }
  if ((iMove_ == 0 || isFinish) && moved) moved(object().position(), object().euler(), velocity);
  iMove_ = (iMove_ + 1) % kReport;
  followRoute();
}

void RaceCarObj::InputBrake(bool brakeCar) {
  drifting_ = false;
  acc_ = -1;
  isBrake_ = brakeCar;
  nitro_ = 0;
  showNitro(false);
}

void RaceCarObj::InputDrift() {
  drifting_ = true;
  nitro_ = 0;
  showNitro(false);
  play(carSkid);
}

void RaceCarObj::InputNitro() {
  if (!isFullNitro()) return;
  nitro_ = nitroRefill_;
  drifting_ = false;
  play(carNitro);
}

void RaceCarObj::InputBoost() {
  if (!std::exchange(canBoost, false)) return;
  boost_ = stat_.miniBoostTime;
  timeCheckBoost_ = 0;
  showNitro(true);
  play(carNitro);
}

void RaceCarObj::useNitro() {
  if (boost_ > 0) boost_ -= kStepSeconds;
  if (nitro_ > 0) {
    const float burnt = stat_.reachargeTimeNitro / stat_.timeNitro * kStepSeconds;
    nitro_ -= burnt;
    nitroRefill_ -= burnt;
    showNitro(true);
  } else if (boost_ <= 0) {
    nitro_ = 0;
    nitroRefill_ = std::max(nitroRefill_, 0.f);
    showNitro(false);
  }
}

void RaceCarObj::fillNitro() {
  constexpr float kForBoost = 0.3f;
  if (!drifting_ || !(isMoveLeft_ || isMoveRight_)) return;
  if (!isFullNitro()) nitroRefill_ += kStepSeconds;
  timeCheckBoost_ += kStepSeconds;
  if (timeCheckBoost_ > kForBoost) canBoost = true;
}

// --- Those of others

void RaceCarObj::SetMove(Vec3 position, Vec3 angles, Vec3 speed) { remote_.add({position, angles}, speed); }

bool RaceCarObj::isSilent() const {
  constexpr float kPatience = 15;
  return remote_.silence() > kPatience;
}

void RaceCarObj::followOthers() {
  constexpr float kFullTurn = 2.3f, kPart = 0.2f;  // degrees a step
  const Vec3 here = object().position(), before = object().euler();
  const auto [to, angles] = remote_.next({here, before});
  const float turn = std::remainder(angles.y - before.y, 360.f) / kFullTurn;
  steer_ = lerp(steer_, std::clamp(turn, -1.f, 1.f), kPart);  // one sees it, though nobody tells
  turnDriver(steer_);
  object().setEuler(angles);
  rigid_->setVelocity((to - here) / kStepSeconds);
}

// --- All of them

void RaceCarObj::move() {
  constexpr float kAbove = 20, kDeep = 30, kSlides = 5, kLeast = 0.01f, kDamper = 5;
  constexpr uint32_t kGround = layerMask(layers::Ground);
  const Vec3 up = object().up();
  const float before = vLocal_.z;
  pitch_ = 0;
  roll_ = steer_ * kDamper;
  velocity = rigid_->velocity() / SCALE;
  vLocal_ = object().directionToLocal(velocity);
  const auto ground = rayCast({object().position() + up * kAbove, -up}, kDeep, kGround);
  skid(ground && (drifting_ || std::abs(vLocal_.x) > kSlides));
  if (isMe || autoDrive) {
    feelBump(vLocal_.z - before);
    vLocal_.x *= drifting_ ? 0.95f : 0.93f;
    if (std::abs(acc_) > kLeast) speedUp();
    rigid_->setVelocity(object().directionToWorld(vLocal_) * SCALE);
    yaw(ground ? ground->normal : kUp);
  }
  turnWheels();
}

void RaceCarObj::speedUp() {
  constexpr float kDamper = 5, kHard = 0.3f;
  const float fastest = nitro_ > 0 ? stat_.vNitro : stat_.maxSpeed;
  const float most = boost_ > 0 ? stat_.miniBoost : nitro_ > 0 ? stat_.accNitro : stat_.acc;
  const float part = std::min(1 - std::copysign(1.f, acc_) * vLocal_.z / fastest, 1.f);
  const float gain = acc_ * most * part;
  vLocal_.z += gain;
  if (std::abs(gain) > kHard) pitch_ = gain > 0 ? -kDamper : kDamper;
}

void RaceCarObj::yaw(Vec3 ground) {
  constexpr float kTurn = 2, kFull = 8, kSlow = 2, kDrift = 1.3f, kLeast = 0.01f, kCalm = 0.7f, kUpright = 3;
  float turning = 0;  // radians a second
  if (std::abs(steer_) > kLeast) {
    const float part = std::abs(vLocal_.z) < kSlow ? acc_ * 0.5f : std::clamp(vLocal_.z / kFull, -1.f, 1.f);
    turning = part * kTurn * steer_ * (drifting_ ? kDrift : 1);
  }
  // Else it would rear up wherever it is pushed, and climb walls.
  const Vec3 spin = rigid_->angularVelocity() * kCalm + glm::cross(object().up(), ground) * kUpright;
  rigid_->setAngularVelocity({spin.x, turning, spin.z});
}

void RaceCarObj::checkStuck() {
  constexpr float kSlow = 1, kLong = 3, kOffRoad = 320;
  const float speed = object().directionToLocal(velocity).z;  // really, not what the engine has added
  const bool isStuck = (acc_ > 0.9f && speed < kSlow) || aside_ > kOffRoad;
  stuckTime_ = isStuck ? stuckTime_ + kStepSeconds : 0;
  if (stuckTime_ <= kLong || !curWp_) return;
  stuckTime_ = 0;
  putBack();
}

// Nothing else slows it down.
void RaceCarObj::rollOut() {
  constexpr float kLess = 0.96f;
  const Vec3 now = rigid_->velocity();
  rigid_->setVelocity({now.x * kLess, now.y, now.z * kLess});
  tellDriver("Win", true);
}
