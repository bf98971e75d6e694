#include "client/racing/RemoteMove.h"

#include <algorithm>

#include "engine/core/Loop.h"

using namespace engine;

static constexpr int kBetween = 5;  // steps from one state to the next

static Vec3 turned(Vec3 from, Vec3 to, float part) {
  return {lerpAngle(from.x, to.x, part), lerpAngle(from.y, to.y, part), lerpAngle(from.z, to.z, part)};
}

void RemoteMove::add(const Pose& told, Vec3 velocity) {
  constexpr float kAhead = 4, kAheadInQueue = 2;
  if (isQueue) return states_.push_back({told.position + velocity * kAheadInQueue, told.angles});
  to_ = {told.position + velocity * kAhead, told.angles};
  isTold_ = true;
}

RemoteMove::Pose RemoteMove::next(const Pose& now) { return isQueue ? walk(now) : isTold_ ? ease(now) : now; }

RemoteMove::Pose RemoteMove::ease(const Pose& now) {
  constexpr float kFastest = 1000, kTurn = 0.1f, kLeastTime = 0.1f, kSooner = 0.1f;
  const Vec3 place = smoothDamp(now.position, to_.position, speed_, smoothTime_, kFastest, kStepSeconds);
  smoothTime_ = std::max(smoothTime_ - kSooner, kLeastTime);
  return {place, turned(now.angles, to_.angles, kTurn)};
}

RemoteMove::Pose RemoteMove::walk(const Pose& now) {
  if (steps_ == 0) {
    if (states_.empty()) return now;
    const Pose& to = states_.front();
    by_ = {(to.position - now.position) / float(kBetween),
           (turned(now.angles, to.angles, 1) - now.angles) / float(kBetween)};
    states_.pop_front();
  }
  steps_ = (steps_ + 1) % kBetween;
  return {now.position + by_.position, now.angles + by_.angles};
}
