// How a car of a race drives, each physics step.
#include "client/racing/RaceCarObj.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

// The order matters: one of the three drivers sets acc_ and steer_ or the velocity, move() turns
// that into motion, and checkStuck() and tilt() use what move() has measured. The last line asks
// for isFinish again because driveByHand() may have set it in this very step.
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
  constexpr float kSteer = 4, kStraighten = 10;
  constexpr int kReport = 5;  // steps between two states that are told
  // The lap is counted by followRoute() at the end of a step, so the finish is noticed one step
  // later.
  isFinish = isThere();
  if (isFinish) {
    acc_ = steer_ = 0;
    showNitro(false);
  } else {
    if (!isBrake_) acc_ = 1;
    const float to = float(isMoveRight_) - float(isMoveLeft_);
    // From straight to full lock takes 1/4 = 0.25 seconds, and back to the middle 1/10 = 0.1. Both
    // buttons together give 0 and straighten the wheels.
    steer_ = moveTowards(steer_, to, (to == 0 ? kStraighten : kSteer) * kStepSeconds);
    turnDriver(to);
    useNitro();
    fillNitro();
  }
  // The finish is told at once, whatever iMove_ says, since step() doesn't come here again after
  // it.
  if ((iMove_ == 0 || isFinish) && moved) moved(object().position(), object().euler(), velocity);
  iMove_ = (iMove_ + 1) % kReport;
  followRoute();
}

// Letting go calls this too, with false: acc_ is -1 until the next step, where driveByHand() sets
// it to 1 again. Either way the drift and the burning nitro end.
void RaceCarObj::InputBrake(bool brakeCar) {
  drifting_ = false;
  acc_ = -1;
  isBrake_ = brakeCar;
  nitro_ = 0;
  showNitro(false);
}

// Only the burning stops. What is left in nitroRefill_ stays in the tank, but it must be full
// again before InputNitro() accepts it.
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
  // The exchange uses up the chance, so a second press does nothing until fillNitro() grants
  // another.
  if (!std::exchange(canBoost, false)) return;
  boost_ = stat_.miniBoostTime;
  timeCheckBoost_ = 0;
  showNitro(true);
  play(carNitro);
}

void RaceCarObj::useNitro() {
  if (boost_ > 0) boost_ -= kStepSeconds;
  if (nitro_ > 0) {
    // The tank is measured in seconds of drifting, so it burns faster than time passes. With the
    // default stats, 3.8 / 2 = 1.9 go each second, and a full tank lasts 2 seconds.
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
  // The time isn't reset when a drift ends, only by InputBoost(): two drifts of 0.2 seconds add up
  // to 0.4 and grant a boost.
  timeCheckBoost_ += kStepSeconds;
  if (timeCheckBoost_ > kForBoost) canBoost = true;
}

// --- Those of others

void RaceCarObj::SetMove(Vec3 position, Vec3 angles, Vec3 speed) {
  if (rigid_) rigid_->setTurning(Vec3(0));  // who pushes it here would turn it aside
  // After a long silence the car jumps to the told place instead of travelling there.
  if (isSilent()) object().setPosition(position), object().setEuler(angles);
  remote_.add({position, angles}, speed);
}

bool RaceCarObj::isSilent() const {
  constexpr float kPatience = 15;
  return remote_.silence() > kPatience;
}

void RaceCarObj::followOthers() {
  constexpr float kFullTurn = 2.3f, kPart = 0.2f;  // degrees a step
  const Vec3 here = object().position(), before = object().euler();
  const auto [to, angles] = remote_.next({here, before});
  // The remainder takes the short way round: from 359 to 1 degree is 2, not -358, and 2 / 2.3
  // gives 0.87 of full lock.
  const float turn = std::remainder(angles.y - before.y, 360.f) / kFullTurn;
  steer_ = lerp(steer_, std::clamp(turn, -1.f, 1.f), kPart);  // one sees it, though nobody tells
  turnDriver(steer_);
  object().setEuler(angles);
  // The velocity is just what covers the distance in one step, so the physics engine moves the car
  // and can still let it collide.
  rigid_->setVelocity((to - here) / kStepSeconds);
}

// --- All of them

void RaceCarObj::move() {
  constexpr float kAbove = 20, kDeep = 30, kSlides = 5, kLeast = 0.01f, kDamper = 5, kFast = 22;
  constexpr uint32_t kGround = layerMask(layers::Ground);
  const Vec3 up = object().up();
  const float before = vLocal_.z;
  pitch_ = 0;
  roll_ = steer_ * kDamper;
  velocity = rigid_->velocity() / SCALE;
  vLocal_ = object().directionToLocal(velocity);
  // The ray starts 20 units above and is 30 long, so ground counts only down to 10 units below the
  // car's origin.
  const auto ground = rayCast({object().position() + up * kAbove, -up}, kDeep, kGround);
  skid(ground && (drifting_ || std::abs(vLocal_.x) > kSlides));
  showSpeed(ground && vLocal_.z > kFast);
  if (isMe || autoDrive) {
    // This must precede slide() and speedUp(). `before` already holds what they added in the last
    // step, so the difference is only what the physics engine has done, such as a collision.
    feelBump(vLocal_.z - before);
    slide();
    if (std::abs(acc_) > kLeast) speedUp();
    rigid_->setVelocity(object().directionToWorld(vLocal_) * SCALE);
    yaw(ground ? ground->normal : kUp);
  }
  turnWheels();
}

// Tyres end what goes sideways. That costs speed, unless one drifts.
void RaceCarObj::slide() {
  // With 10 aside and 30 ahead, grip leaves 8.8 and 30. Drifting leaves 9.4, and the length that
  // is lost, about 0.19, is added ahead.
  constexpr float kDrift = 0.94f, kGrip = 0.88f;
  const float before = glm::length(vLocal_);
  vLocal_.x *= drifting_ ? kDrift : kGrip;
  if (drifting_) vLocal_.z += before - glm::length(vLocal_);
}

void RaceCarObj::speedUp() {
  constexpr float kDamper = 5, kHard = 0.3f;
  const float most = boost_ > 0 ? stat_.miniBoost : nitro_ > 0 ? stat_.accNitro : stat_.acc;
  // The nearer to the top speed, the smaller the gain. With the defaults, 20 of 40 metres a second
  // gives 0.2 * 0.5 = 0.1 a step. Above the top the part is negative and the car slows down, as
  // when nitro ends. Braking while rolling ahead would give 1.5, which is capped at 1.
  const float part = std::min(1 - std::copysign(1.f, acc_) * vLocal_.z / fastest(), 1.f);
  const float gain = acc_ * most * part;
  vLocal_.z += gain;
  if (std::abs(gain) > kHard) pitch_ = gain > 0 ? -kDamper : kDamper;
}

// Nitro goes before a boost here, while speedUp() prefers the boost: with both, the car gains
// speed by the boost's rate up to the nitro's limit.
float RaceCarObj::fastest() const {
  constexpr float kLeans = 0.5f;
  float speed = stat_.maxSpeed;
  if (nitro_ > 0)
    speed = stat_.vNitro;
  else if (boost_ > 0)
    speed = (stat_.maxSpeed + stat_.vNitro) / 2;
  if (autoDrive) speed *= dares_;
  return leansOnBorder() ? speed * kLeans : speed;
}

// One of its front corners touches it.
bool RaceCarObj::leansOnBorder() const {
  constexpr float kHigh = 10, kReach = 37;
  constexpr Vec3 kCorner{17.4f, 0, 28.5f};
  const Vec3 from = object().position() + object().up() * kHigh;
  const auto touches = [&](float side) {
    const Vec3 corner = object().directionToWorld(kCorner * Vec3(side, 1, 1));
    return rayCast({from, corner}, kReach, layerMask(layers::Border)).has_value();
  };
  return touches(-1) || touches(1);
}

void RaceCarObj::yaw(Vec3 ground) {
  constexpr float kTurn = 1.5f, kFull = 8, kSlow = 2, kDrift = 1.3f, kLeast = 0.01f, kCalm = 0.7f,
                  kUpright = 3;
  float turning = 0;  // radians a second
  if (std::abs(steer_) > kLeast) {
    // Below 2 metres a second the pedal stands in for the speed, so that a car that is held up can
    // still turn away. Above that, 4 metres a second give half the turn, and rolling backwards
    // reverses it.
    const float part = std::abs(vLocal_.z) < kSlow ? acc_ * 0.5f : std::clamp(vLocal_.z / kFull, -1.f, 1.f);
    turning = part * kTurn * steer_ * (drifting_ ? kDrift : 1) * forgiven();
  }
  // Else it would rear up wherever it is pushed, and climb walls.
  const Vec3 spin = rigid_->angularVelocity() * kCalm + glm::cross(object().up(), ground) * kUpright;
  // The turn about y is replaced, not added to, so a collision can't spin the car. The cross
  // product rights it towards the ground's normal and is zero once it stands square.
  rigid_->setAngularVelocity({spin.x, turning, spin.z});
}

// Who lets go too late turns less and less, the farther the nose is beyond the road's way.
float RaceCarObj::forgiven() const {
  constexpr float kNothing = 27, kAll = 2, kLeast = 0.2f, kBackwards = 100;  // degrees
  if (!isMe || !curWp_) return 1;
  const auto left = [&](const WayPoint::Way& way) {
    if (!way.end) return 0.f;
    const Vec3 road = object().directionToLocal(way.direct);
    const float beyond = -glm::degrees(std::atan2(road.x, road.z)) * std::copysign(1.f, steer_);
    // At 2 degrees beyond the road the whole turn is left, at 14.5 half of it, and from 27 on a
    // fifth. Beyond 100 degrees it faces backwards and gets the whole turn, to come round.
    return beyond > kBackwards ? 1 : std::clamp((kNothing - beyond) / (kNothing - kAll), kLeast, 1.f);
  };
  return std::max(left(curWp_->main), left(curWp_->branch));  // where roads part, he may want either
}

void RaceCarObj::checkStuck() {
  constexpr float kSlow = 1, kLong = 3, kOffRoad = 320;
  const float speed = object().directionToLocal(velocity).z;  // really, not what the engine has added
  const bool isStuck = (acc_ > 0.9f && speed < kSlow) || aside_ > kOffRoad;
  // One good step sets the time back to 0, so only more than 3 seconds without a break count.
  // Rolling backwards at full throttle is slow too.
  stuckTime_ = isStuck ? stuckTime_ + kStepSeconds : 0;
  if (stuckTime_ <= kLong || !curWp_) return;
  stuckTime_ = 0;
  putBack();
}

// Nothing else slows it down.
void RaceCarObj::rollOut() {
  constexpr float kLess = 0.96f;
  const Vec3 now = rigid_->velocity();
  // The vertical part is left alone, so that gravity still works on a car that ends in the air.
  rigid_->setVelocity({now.x * kLess, now.y, now.z * kLess});
  if (isThere()) tellDriver("Win", true);
}
