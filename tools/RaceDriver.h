#pragma once
#include <algorithm>
#include <cmath>
#include <deque>

#include "client/racing/RaceCarObj.h"
#include "engine/core/Loop.h"

// Somebody at the wheel of a race car: sees the road, makes up his mind, and presses a button a moment later.
class RaceDriver {
 public:
  struct Habits {
    float late = 0.2f;    // seconds from seeing to pressing
    float looks = 0.6f;   // seconds ahead
    float turns = 1;      // as much as the road asks for, or more
    bool isAhead = true;  // he allows for being late
    bool drifts = false, boosts = false, usesNitro = false;
  };
  RaceDriver(RaceCarObj& car, const WayPoint& line, const Habits& habits)
      : habits_(habits), car_(car), at_(&line), heading_(car.object().euler().y) {}

  void frame() {
    plans_.push_back(decide());
    if (float(plans_.size()) * kFrame <= habits_.late) return;
    press(plans_.front());
    plans_.pop_front();
  }

 private:
  static constexpr float kFrame = 1 / 60.f;
  struct Plan {
    int way = 0;  // -1: left
    bool drift = false, boost = false, nitro = false;
  };

  // Where the road is, so many units on.
  engine::Vec3 road(float ahead) {
    const engine::Vec3 here = car_.object().position();
    while (at_->main.DisToNext(here) < 0) at_ = at_->main.end.get();
    const WayPoint* from = at_;
    float left = from->main.DisToNext(here);
    for (; left < ahead; left += from->main.length) from = from->main.end.get();
    return from->main.GetPos(0, left - ahead);
  }

  // Degrees to the right of a way, seen from above.
  static float angle(engine::Vec3 way) { return glm::degrees(std::atan2(way.x, way.z)); }

  // Degrees a second that the car should turn, to the right.
  float asked() {
    constexpr float kNearest = 200, kRolls = 5;
    const engine::Vec3 speed = car_.velocity * RaceCarObj::SCALE;
    const float ahead = std::max(glm::length(speed) * habits_.looks, kNearest),
                heading = car_.object().euler().y,
                turning = std::remainder(heading - std::exchange(heading_, heading), 360.f) / kFrame,
                soon = habits_.isAhead ? habits_.late : 0;
    const engine::Vec3 way =
        road(ahead + glm::length(speed) * soon) - car_.object().position() - speed * soon;
    const float goes = glm::length(car_.velocity) > kRolls ? angle(speed) : heading;
    const float off = std::remainder(angle(way) - goes - turning * soon, 360.f);
    return habits_.turns * 2 * off * glm::length(speed) / ahead;
  }

  bool isStraightForLong() {
    constexpr float kNear = 300, kFar = 1300, kStraight = 20;
    const engine::Vec3 near = road(kNear) - car_.object().position(), far = road(kFar) - road(kNear);
    return std::abs(std::remainder(angle(far) - angle(near), 360.f)) < kStraight;
  }

  Plan decide() {
    constexpr float kNoticed = 8, kBend = 35, kStillBend = 17, kStraight = 12;
    constexpr float kSteer = 4, kStraighten = 10, kFullTurn = 86, kDrift = 1.3f;  // he knows his car
    const float asked = this->asked(), bend = std::abs(asked),
                has = wheel_ * kFullTurn * (isDrifting_ ? kDrift : 1);
    Plan plan;
    if (bend > kNoticed && (asked - has) * asked > 0) plan.way = asked > 0 ? 1 : -1;
    wheel_ = engine::moveTowards(wheel_, float(plan.way), (plan.way == 0 ? kStraighten : kSteer) * kFrame);

    isBurning_ = isBurning_ && car_.nitroFill() > 0;
    plan.drift = habits_.drifts && bend > (isDrifting_ ? kStillBend : kBend);
    isDrifting_ = plan.drift;
    isBurning_ = isBurning_ && !isDrifting_;
    plan.boost = habits_.boosts && car_.canBoost && bend < kStraight;
    plan.nitro = habits_.usesNitro && car_.isFullNitro() && bend < kStraight && isStraightForLong();
    return plan;
  }

  void press(const Plan& plan) {
    plan.way < 0 ? car_.InputLeft() : car_.StopInputLeft();
    plan.way > 0 ? car_.InputRight() : car_.StopInputRight();
    if (std::exchange(holdsDrift_, plan.drift) != plan.drift)
      plan.drift ? car_.InputDrift() : car_.StopInputDrift();
    if (plan.boost) car_.InputBoost();
    if (!plan.nitro) return;
    car_.InputNitro();
    isBurning_ = true;
  }

  Habits habits_;
  RaceCarObj& car_;
  const WayPoint* at_;  // whose way he is on
  float heading_;
  float wheel_ = 0;  // as he has decided, -1 to 1
  bool isBurning_ = false, isDrifting_ = false, holdsDrift_ = false;
  std::deque<Plan> plans_;
};
