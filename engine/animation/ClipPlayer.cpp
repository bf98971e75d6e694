/*
 * Holds clips by name and blends the current one with those that fade out. crossFade() turns the
 * present mix into starting weights, and pose() derives the weights of the moment from the clock
 * and lets each clip's binding mix itself in. Bindings are made at the first pose that needs them.
 * The current and fading entries point into the list of clips, so a state must be forgotten before
 * it is destroyed.
 */
#include "engine/animation/ClipPlayer.h"

#include <algorithm>
#include <stdexcept>

#include "engine/animation/ClipBinding.h"
#include "engine/core/Loop.h"

namespace engine {

ClipState& ClipPlayer::add(ClipPtr clip, std::string_view name) {
  if (!clip) throw std::invalid_argument("no clip to add");
  // The move only passes a reference, so the clip's name is read before the new state takes the
  // clip.
  auto state = std::make_unique<ClipState>(std::string(name.empty() ? clip->name : name), std::move(clip));
  ClipState& added = *state;
  auto old = std::ranges::find(
      clips_, added.name, [](auto& each) -> auto& { return each->name; });
  if (old == clips_.end()) {
    clips_.push_back(std::move(state));
  } else {
    // Has to come before the assignment, which destroys the old state.
    forget(**old);
    *old = std::move(state);
  }
  return added;
}

void ClipPlayer::removeClip(std::string_view name) {
  ClipState* state = clip(name);
  if (!state) return;
  forget(*state);
  std::erase_if(clips_, [&](auto& each) { return each.get() == state; });
}

void ClipPlayer::forget(ClipState& state) {
  if (current_ == &state) current_ = nullptr;
  std::erase_if(fading_, [&](auto& each) { return each.state == &state; });
}

ClipState* ClipPlayer::clip(std::string_view name) const {
  for (auto& each : clips_)
    if (each->name == name) return each.get();
  return nullptr;
}

bool ClipPlayer::play(std::string_view name) { return crossFade(name, 0); }

bool ClipPlayer::crossFade(std::string_view name, float seconds) {
  ClipState* next = clip(name);
  if (!next) return false;
  dropFaded();
  if (next != current_) {
    // Freezes a fade that is still under way. Halfway from A to B, A gets 0.5 and B gets 0.5, so
    // the weights still sum to 1 when C starts from 0.
    float part = faded();
    for (Fading& each : fading_) each.weight *= 1 - part;
    if (current_) fading_.push_back({current_, currentWeight_ + (1 - currentWeight_) * part});
    // A clip that was fading out comes back from the weight it had, without a jump.
    auto again = std::ranges::find(fading_, next, &Fading::state);
    currentWeight_ = again == fading_.end() ? 0 : again->weight;
    if (again != fading_.end()) fading_.erase(again);
    // The others run on while they fade and count as stopped afterwards.
    for (Fading& each : fading_) each.state->stopIn(seconds);
    current_ = next;
    fadeSince_ = loop().seconds();
    fadeSeconds_ = seconds;
  } else if (seconds <= 0) {
    for (Fading& each : fading_) each.state->stop();
    fading_.clear();
  }
  // Without a fade time faded() is 1, so the others are dropped here at once and the current clip
  // gets full weight.
  dropFaded();
  // Parts that came or went meanwhile: look for them again.
  if (!next->running() && next->binding_ && !next->binding_->isComplete()) next->binding_.reset();
  next->start();
  // Lets pose() write again after an earlier clip had come to rest.
  settled_ = false;
  return true;
}

void ClipPlayer::stop() {
  for (auto& each : clips_) each->stop();
  current_ = nullptr;
  fading_.clear();
}

void ClipPlayer::rewind() {
  for (auto& each : clips_) each->setTime(0);
}

void ClipPlayer::rewind(std::string_view name) {
  if (ClipState* state = clip(name)) state->setTime(0);
}

void ClipPlayer::setWrap(Wrap wrap) {
  for (auto& each : clips_) each->setWrap(wrap);
}

float ClipPlayer::faded() const {
  // Nothing to fade counts as finished, which also avoids dividing by zero.
  if (fading_.empty() || fadeSeconds_ <= 0) return 1;
  return std::min(float(loop().seconds() - fadeSince_) / fadeSeconds_, 1.f);
}

void ClipPlayer::dropFaded() {
  if (faded() < 1) return;
  fading_.clear();
  currentWeight_ = 1;
}

void ClipPlayer::pose(Object& object) {
  dropFaded();
  if (!current_ || settled_) return;
  // Set before the last pose is written, so that the end is shown once and later frames leave the
  // object alone.
  settled_ = !current_->running() && fading_.empty();

  float part = faded(), sum = 0;
  auto mixIn = [&](ClipState& state, float weight) {
    if (weight <= 0) return;
    if (!state.binding_) state.binding_ = std::make_unique<ClipBinding>(*state.clip, object);
    sum += weight;
    // Dividing by the sum so far gives each clip its share. For weights 0.25, 0.25 and 0.5 the
    // calls get 1, 0.5 and 0.5: the first replaces the pose, and the later ones scale it down to
    // the right parts.
    state.binding_->pose(state.place(), weight / sum);
  };
  for (Fading& each : fading_) mixIn(*each.state, each.weight * (1 - part));
  mixIn(*current_, currentWeight_ + (1 - currentWeight_) * part);
  // In the first moment of a fade the weight can be 0, and then there may be no binding yet.
  if (current_->binding_) current_->binding_->setValues(current_->place());
}

}  // namespace engine
