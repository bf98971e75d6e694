/*
 * Smooths the sparse states told about a remote car into a pose for each physics step. add() takes
 * a state and next() moves the given pose towards it, by easing to a moving goal or, with isQueue,
 * by walking through the states in order. The caller passes the current pose in and applies the
 * one returned.
 */
#include "client/racing/RemoteMove.h"

#include <algorithm>

#include "client/base/MyMath.h"
#include "client/racing/RaceCarObj.h"
#include "engine/core/Loop.h"

using namespace engine;

static constexpr int kBetween = 5;  // steps from one state to the next

void RemoteMove::add(const Pose& told, Vec3 velocity) {
  constexpr float kAhead = 0.15f, kAheadInQueue = 0.1f;  // seconds
  velocity *= RaceCarObj::SCALE;
  time_ = 0;
  // Every state is kept here, whereas easing replaces its goal.
  if (isQueue) return states_.push_back({told.position + velocity * kAheadInQueue, told.angles});
  to_ = {told.position + velocity * kAhead, told.angles};
  velocity_ = velocity;
}

RemoteMove::Pose RemoteMove::next(const Pose& now) {
  time_ += kStepSeconds;
  return isQueue ? walk(now) : to_ ? ease(now) : now;
}

// Its goal goes on until the next state comes, or is lost. Otherwise it would speed up and slow down with
// each.
RemoteMove::Pose RemoteMove::ease(const Pose& now) {
  constexpr float kFastest = 1000, kTurn = 0.1f, kLeastTime = 0.1f, kSooner = 0.1f, kLost = 0.3f;
  if (time_ < kLost) to_->position += velocity_ * kStepSeconds;
  const Vec3 place = smoothDamp(now.position, to_->position, speed_, smoothTime_, kFastest, kStepSeconds);
  // It falls from 1 by 0.1 a step, so from about the tenth step on it stays at 0.1.
  smoothTime_ = std::max(smoothTime_ - kSooner, kLeastTime);
  return {place, MyMath::LerpAngle(now.angles, to_->angles, kTurn)};
}

RemoteMove::Pose RemoteMove::walk(const Pose& now) {
  if (steps_ == 0) {
    if (states_.empty()) return now;
    const Pose& to = states_.front();
    // A fifth of the way: 10 units off means 2 a step. It is worked out before pop_front(), which
    // ends the reference.
    by_ = {(to.position - now.position) / float(kBetween),
           (MyMath::LerpAngle(now.angles, to.angles, 1) - now.angles) / float(kBetween)};
    states_.pop_front();
  }
  steps_ = (steps_ + 1) % kBetween;
  return {now.position + by_.position, now.angles + by_.angles};
}
