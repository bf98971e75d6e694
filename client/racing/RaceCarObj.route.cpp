// Where a car of a race is on the track, and how those of the computer find their way.
#include "client/racing/RaceCarObj.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

using namespace engine;

static constexpr uint32_t kCars = layerMask(layers::Moving);

// Until this is called curWp_ is null, and the car neither follows the route nor is put back. The
// random first look keeps the computer's cars from choosing lanes in the same step.
void RaceCarObj::SetLapWP(WayPoint& line, float lane) {
  constexpr float kFirstLook = 3, kLeast = 0.87f, kMost = 0.96f;
  lapWp_ = curWp_ = line;
  offset_ = curOffset_ = lane;
  before_ = 0;
  dares_ = gameClock().random(kLeast, kMost);
  checkTime_ = kFirstLook * (1 + gameClock().random(0.f, 1.f));
}

// On its roof or its nose, or fallen off the world.
static bool isLost(const Object& car) {
  constexpr float kLowest = -300;
  const Vec3 angles = car.euler();
  const auto isBetween = [](float angle, float from, float to) { return angle >= from && angle <= to; };
  return isBetween(angles.z, 90, 270) || isBetween(angles.x, 85, 120) || car.position().y <= kLowest;
}

const WayPoint::Way& RaceCarObj::way() const { return isToNext2_ ? curWp_->branch : curWp_->main; }

void RaceCarObj::measure() {
  const WayPoint::Way& way = this->way();
  wpDis_ = way.DisToNext(object().position());
  aside_ = std::abs(way.DisToLine(object().position()));
  // With 5000 from the laps before, a waypoint at 1200 and 100 of a way of 300 still to go, it is
  // 5000 + 1200 + 300 - 100 = 6400.
  raceDis = before_ + curWp_->distance + way.length - wpDis_;
}

// Callers check first that the way has an end. isToNext2_ is cleared only after way() has used it.
// At the lap's line the waypoints' distances start anew, so the round is added to before_.
void RaceCarObj::goOn() {
  curWp_ = way().end;
  isToNext2_ = false;
  if (curWp_ == lapWp_) before_ += lapWp_->round;
}

// No other car is there.
static bool isFree(Vec3 place, Vec3 ahead) {
  constexpr float kWide = 17, kLong = 28, kAbove = 60, kDeep = 90;
  const Vec3 aside = glm::cross(kUp, ahead);
  // Rays from above probe the middle and four corners of a car's place.
  for (const Vec2 at : {Vec2(0), {-kWide, -kLong}, {kWide, -kLong}, {-kWide, kLong}, {kWide, kLong}})
    if (rayCast({place + aside * at.x + ahead * at.y + kUp * kAbove, -kUp}, kDeep, kCars)) return false;
  return true;
}

void RaceCarObj::putBack() {
  constexpr float kFarther = 70;
  constexpr int kTries = 8;
  const WayPoint::Way& way = this->way();
  offset_ = curOffset_ = 0;
  wpDis_ = std::min(wpDis_, way.length);
  float before = wpDis_;
  // `before` counts back from the next waypoint, so each try lies 70 units farther back. If all
  // eight are taken, the car is put 560 units back without another look.
  for (int i = 0; i < kTries && !isFree(way.GetPos(0, before), way.direct); ++i) before += kFarther;
  object().setForward(way.direct);
  object().setPosition(way.GetPos(0, before));
  // vLocal_ is cleared along with the velocity, or feelBump() would take the sudden stop for a
  // crash.
  velocity = vLocal_ = Vec3(0);
  rigid_->setVelocity(Vec3(0));
  rigid_->setAngularVelocity(Vec3(0));
  ++resets;
}

// --- The player's own: it is on the line that is nearer

void RaceCarObj::followRoute() {
  constexpr float kNear = 200, kFar = 600;
  if (!curWp_) return;
  const Vec3 here = object().position();
  const WayPoint::Way &main = curWp_->main, &branch = curWp_->branch;
  // The choice is made anew each step and before measure(), which works on the chosen way.
  isToNext2_ = branch.end && std::abs(branch.DisToLine(here)) < std::abs(main.DisToLine(here));
  measure();
  if (aside_ > kFar || isLost(object())) putBack();
  if (wpDis_ >= kNear || !way().end) return;
  // It is remembered here because goOn() clears isToNext2_. Only the main way into the line counts
  // as a lap.
  const bool isOnMain = !isToNext2_;
  goOn();
  if (curWp_ == lapWp_ && isOnMain) ++lap;
}

// --- Those of the computer

void RaceCarObj::driveItself() {
  constexpr float kAhead = 400, kChange = 0.1f;
  curOffset_ = moveTowards(curOffset_, offset_, kChange);
  measure();
  if (isLost(object())) putBack();
  acc_ = 1;
  // The aim lies 400 units ahead: with 900 still to go, it is the point where 500 are left. Near
  // the end of the way it stays at the waypoint.
  steerTo(way().GetPos(curOffset_, std::max(wpDis_ - kAhead, 0.f)));
  chooseLane();
  if (wpDis_ >= kAhead) return;
  // Where the way has no end, the car stops driving itself, and a later step treats it like one
  // that is told where to go.
  autoDrive = bool(way().end);
  if (!autoDrive) return;
  goOn();
  isToNext2_ = curWp_->branch.end && gameClock().random(0.f, 1.f) > 0.5f;
  if (curWp_ == lapWp_) ++lap;
}

void RaceCarObj::steerTo(Vec3 aim) {
  constexpr float kFull = 30;
  const Vec3 way = object().directionToLocal(aim - object().position());
  // An aim 15 degrees aside gives half lock, and from 30 on it is full.
  steer_ = std::clamp(glm::degrees(std::atan2(way.x, way.z)) / kFull, -1.f, 1.f);
  turnDriver(steer_);
}

// Near the line it goes round who is before it, and from beside it back as soon as there is room.
void RaceCarObj::chooseLane() {
  constexpr float kBetween = 3, kInLine = 40, kBefore = 200, kBeside = 10, kOut = 100, kIn = 10;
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
    // It goes to the other side of the line: from 10 to -100, later back to -10, and the next time
    // to 100. driveItself() moves the real lane there by 0.1 a step.
    offset_ = -side * kOut;
  }
}
