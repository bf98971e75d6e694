/*
 * Moves a character along a list of points, one step for each call. A point that is reached gives
 * way to the next one, whose place the caller gets back. The current point is read without a
 * check, so hasArrived must be false before step is called; an empty list counts as arrived.
 */
#include "client/characters/Walk.h"

#include <cmath>

#include "client/base/MyMath.h"
#include "client/characters/Base.h"

using namespace engine;

static constexpr float kSharpTurn = 50;  // degrees; it slows down until it has turned
static constexpr float kSlowed = 0.25f;
static constexpr float kEasingSteps = 10;  // before the end

void Walk::begin(std::vector<Vec3> wayPoints) {
  wayPoints_ = std::move(wayPoints);
  curWayPoint_ = 0;
}

void Walk::clear() { begin({}); }

std::optional<Vec3> Walk::step() {
  Object& model = *who_.gameObj;
  const Vec3 place = model.position();
  const auto goal = [&] {
    const Vec3& point = wayPoints_[curWayPoint_];
    return Vec3(point.x, model.position().y, point.z);
  };
  const Vec3 way = goal() - place;
  const float left = glm::length(way);

  float speed = who_.actionSpeed != 0 ? who_.actionSpeed : who_.v;
  // Brings the difference into -180 to 180: 350 against 10 is a turn of -20, not of 340.
  const float turn = std::remainder(float(who_.lookAngle) - model.euler().y, 360.f);
  if (std::abs(turn) > kSharpTurn) speed *= kSlowed;
  const bool last = curWayPoint_ + 1 == wayPoints_.size();
  // Joins the full speed at ten steps from the end and falls from there: speed 8 with 20 left
  // gives sqrt(20 * 8 / 10) = 4.
  if (last && left < speed * kEasingSteps) speed = std::sqrt(left * speed / kEasingSteps);

  model.setPosition(Base::RaycastToGround(place + normalized(way) * speed, 500, 1000));
  // The distance is from before this move. The limit of 1 ends the last leg, where the steps get
  // shorter and shorter.
  if (left >= 1 && left >= speed) return {};

  ++curWayPoint_;
  if (hasArrived()) return {};
  const Vec3 next = goal() - model.position();
  if (glm::dot(next, next) > 1) who_.lookAngle = MyMath::Angle(next);
  return goal();
}
