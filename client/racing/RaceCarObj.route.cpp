// Where a car of a race is on the track, and how those of the computer find their way.
#include "client/racing/RaceCarObj.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

void RaceCarObj::SetLapWP(WayPoint& line, float lane) {
  constexpr float kFirstLook = 3;
  lapWp_ = curWp_ = line;
  offset_ = curOffset_ = lane;
  before_ = 0;
  checkTime_ = kFirstLook * (1 + gameClock().random(0.f, 1.f));
}

// On its roof or its nose, or fallen off the world.
static bool isLost(const Object& car) {
  constexpr float kLowest = -300;
  const Vec3 angles = car.euler();
  const auto isBetween = [](float angle, float from, float to) { return angle >= from && angle <= to; };
  return isBetween(angles.z, 90, 270) || isBetween(angles.x, 85, 120) || car.position().y <= kLowest;
}

void RaceCarObj::measure(const WayPoint::Way& way) {
  wpDis_ = way.DisToNext(object().position());
  raceDis = before_ + curWp_->distance + way.length - wpDis_;
}

void RaceCarObj::enter(const WayPoint::Way& way) {
  curWp_ = way.end;
  if (curWp_ == lapWp_) before_ += lapWp_->round;
}

void RaceCarObj::putBack(const WayPoint::Way& way) {
  offset_ = curOffset_ = 0;
  wpDis_ = std::min(wpDis_, way.length);
  object().setForward(way.direct);
  object().setPosition(way.GetPos(0, wpDis_));
  velocity = vLocal_ = Vec3(0);
  rigid_->setVelocity(Vec3(0));
  rigid_->setAngularVelocity(Vec3(0));
  ++resets;
}

// --- The player's own: it is on the line that is nearer

void RaceCarObj::followRoute() {
  constexpr float kNear = 200, kFar = 600;
  if (!curWp_) return;
  const WayPoint::Way &main = curWp_->main, &branch = curWp_->branch;
  const auto aside = [this](const WayPoint::Way& way) {
    return std::abs(way.DisToLine(object().position()));
  };
  isToNext2_ = branch.end && aside(branch) < aside(main);
  const WayPoint::Way& way = isToNext2_ ? branch : main;
  measure(way);
  if (aside(way) > kFar || isLost(object())) putBack(way);
  if (wpDis_ >= kNear || !way.end) return;
  enter(way);
  if (curWp_ == lapWp_ && !isToNext2_) ++lap;
}

// --- Those of the computer

void RaceCarObj::driveItself() {
  constexpr float kAhead = 400, kChange = 0.1f;
  curOffset_ = moveTowards(curOffset_, offset_, kChange);
  const WayPoint::Way& way = isToNext2_ ? curWp_->branch : curWp_->main;
  measure(way);
  if (isLost(object())) putBack(way);
  acc_ = 1;
  steerTo(way.GetPos(curOffset_, std::max(wpDis_ - kAhead, 0.f)));
  chooseLane();
  if (wpDis_ >= kAhead) return;
  autoDrive = bool(way.end);
  if (!autoDrive) return;
  enter(way);
  isToNext2_ = curWp_->branch.end && gameClock().random(0.f, 1.f) > 0.5f;
  if (curWp_ == lapWp_) ++lap;
}

void RaceCarObj::steerTo(Vec3 aim) {
  constexpr float kFull = 30, kNoticed = 0.1f;
  const Vec3 way = object().directionToLocal(aim - object().position());
  steer_ = std::clamp(glm::degrees(std::atan2(way.x, way.z)) / kFull, -1.f, 1.f);
  turnDriver(std::abs(steer_) < kNoticed ? 0 : steer_);
}

// Near the line it goes round who is before it, and from beside it back as soon as there is room.
void RaceCarObj::chooseLane() {
  constexpr float kBetween = 3, kInLine = 40, kBefore = 200, kBeside = 10, kOut = 100, kIn = 10;
  constexpr uint32_t kCars = layerMask(9);
  checkTime_ -= kStepSeconds;
  if (checkTime_ >= 0) return;
  checkTime_ = kBetween;
  const auto isTaken = [this](Vec3 way, float far) {
    return rayCast({object().position() + kUp, object().directionToWorld(way)}, far, kCars).has_value();
  };
  const float side = offset_ > 0 ? 1.f : -1.f;
  if (std::abs(offset_) > kInLine) {
    if (!isTaken({side, 0, 1}, kBeside)) offset_ = side * kIn;
  } else if (isTaken(kForward, kBefore)) {
    offset_ = -side * kOut;
  }
}
