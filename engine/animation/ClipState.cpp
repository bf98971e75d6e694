/*
 * Computes a clip's time from the loop's clock instead of adding up frames. A running state is a
 * time, the moment it held and a speed; rebase() moves that moment to now, and each change of
 * time, speed or wrap does this first so that the past keeps its old values. A planned stop is a
 * moment too, and is checked whenever the time is asked for.
 */
#include "engine/animation/ClipState.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/animation/ClipBinding.h"
#include "engine/core/Loop.h"

namespace engine {

static constexpr float kRounding = 1e-4f;  // so that a sum of frames never lacks a hair to the end

ClipState::ClipState(std::string name, ClipPtr clip)
    : name(std::move(name)), clip(std::move(clip)), wrap_(this->clip->wrap) {}

ClipState::~ClipState() = default;

float ClipState::elapsed() const {
  if (!running_) return time_;
  double now = loop().seconds();
  // With time_ 0.5 at second 10 and speed 2, second 11 gives 2.5. Past until_ it is 0, as after
  // stop().
  return now < until_ ? time_ + float((now - since_) * speed_) : 0;
}

float ClipState::time() const { return wrap_ == Wrap::Loop ? elapsed() : std::min(elapsed(), length()); }

bool ClipState::running() const {
  return running_ && loop().seconds() < until_ && (wrap_ != Wrap::Once || elapsed() < length() - kRounding);
}

void ClipState::rebase() {
  // All is read before since_ changes, because running() and time() count from it.
  bool goesOn = running();
  time_ = time();
  since_ = loop().seconds();
  running_ = goesOn;
}

void ClipState::setTime(float seconds) {
  rebase();
  time_ = seconds;
}

void ClipState::setSpeed(float speed) {
  rebase();
  speed_ = speed;
}

void ClipState::setWrap(Wrap wrap) {
  rebase();
  wrap_ = wrap;
}

void ClipState::start() {
  rebase();
  // Only after rebase(), which must still see a stop that has passed; otherwise a clip that faded
  // out long ago would go on instead of beginning anew.
  until_ = std::numeric_limits<double>::infinity();
  if (running_) return;
  // A clip that rests at its end begins again, while one set to a time before the end starts from
  // there.
  if (wrap_ != Wrap::Loop && time_ >= length() - kRounding) time_ = 0;
  running_ = true;
}

void ClipState::stop() {
  running_ = false;
  time_ = 0;
}

void ClipState::stopIn(float seconds) { until_ = loop().seconds() + seconds; }

float ClipState::place() const {
  float now = elapsed();
  if (wrap_ != Wrap::Loop || length() <= 0) return std::clamp(now, 0.f, length());
  // Rounding down also wraps times below zero: with length 2, 5 becomes 1 and -0.5 becomes 1.5.
  return now - std::floor(now / length()) * length();
}

}  // namespace engine
