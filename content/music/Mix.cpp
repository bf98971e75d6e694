/*
 * Mixes sounds into a stereo piece of fixed length and encodes it. Sounds are summed into two dry
 * sides and one shared input for the room, while ducking is kept apart as a level per sample. Only
 * at the end are the echoes computed, the level applied, the loudness set and the ends faded, so
 * ducking also reaches sounds that are added after it.
 */
#include "content/music/Mix.h"

#include <algorithm>
#include <cmath>

#include "content/music/encode.h"
#include "content/music/loudness.h"

namespace content {

Mix::Mix(float seconds) {
  const auto size = size_t(seconds * kSampleRate);
  for (Samples* each : {&dry_[0], &dry_[1], &room_}) each->resize(size);
  level_.assign(size, 1);
}

void Mix::add(float time, const Samples& sound, const Place& place) {
  const auto from = size_t(std::max(time, 0.f) * kSampleRate);
  // Also keeps the subtraction below from wrapping round. What runs past the end is cut off.
  if (from >= room_.size()) return;
  // The squares of both sides add up to the same power wherever the sound is: side 0 gives 0.71
  // each, side 0.6 gives 0.45 and 0.89. Side must stay within -1 and 1.
  const float left = place.loud * std::sqrt((1 - place.side) / 2),
              right = place.loud * std::sqrt((1 + place.side) / 2);
  const size_t count = std::min(sound.size(), room_.size() - from);
  for (size_t i = 0; i < count; ++i) {
    dry_[0][from + i] += sound[i] * left;
    dry_[1][from + i] += sound[i] * right;
    room_[from + i] += sound[i] * place.loud * place.room;
  }
}

void Mix::duck(float time, float amount) {
  const auto from = size_t(time * kSampleRate);
  constexpr float kBack = 0.22f;  // seconds until all is as before
  for (size_t i = 0; i < size_t(kBack * kSampleRate) && from + i < level_.size(); ++i) {
    const float part = float(i) / (kBack * kSampleRate);
    // With amount 0.4 the level starts at 0.6, is 0.9 halfway and then 1. Where two overlap, the
    // lower level wins instead of both adding up.
    level_[from + i] = std::min(level_[from + i], 1 - amount * (1 - part) * (1 - part));
  }
}

namespace {

// An echo that runs round, and one that only spreads: many of them make a room.
class Echo {
 public:
  Echo(size_t length, float back) : line_(length), back_(back) {}
  float round(float in) {
    const float out = line_[place_];
    // Smooths what is fed back, so high tones die away sooner than low ones.
    soft_ += (out - soft_) * 0.75f;
    step(in + soft_ * back_);
    return out;
  }
  // A single 1 comes out as -1 at once, then as 1, 0.5, 0.25 after each length when back_ is 0.5.
  float spread(float in) {
    const float out = line_[place_];
    step(in + out * back_);
    return out - in;
  }

 private:
  // Overwrites the oldest sample, so it must be read before.
  void step(float in) {
    line_[place_] = in;
    place_ = (place_ + 1) % line_.size();
  }
  Samples line_;
  size_t place_ = 0;
  float back_, soft_ = 0;
};

// The rounds run side by side and are summed, then the spreads follow one after another. Different
// lengths keep their echoes from falling together, and `wider` makes the two ears differ.
Samples roomOf(const Samples& in, size_t wider) {
  std::vector<Echo> rounds, spreads;
  for (size_t length : {1'116, 1'188, 1'277, 1'356, 1'422, 1'491}) rounds.emplace_back(length + wider, 0.82f);
  for (size_t length : {556, 441, 341}) spreads.emplace_back(length + wider, 0.5f);
  Samples out(in.size());
  for (size_t i = 0; i < in.size(); ++i) {
    float sum = 0;
    for (Echo& each : rounds) sum += each.round(in[i]);
    for (Echo& each : spreads) sum = each.spread(sum);
    out[i] = sum * 0.07f;
  }
  return out;
}

}  // namespace

std::array<Samples, 2> Mix::together() const {
  std::array<Samples, 2> both{roomOf(room_, 0), roomOf(room_, 23)};
  for (size_t side = 0; side < 2; ++side)
    for (size_t i = 0; i < room_.size(); ++i) both[side][i] = (both[side][i] + dry_[side][i]) * level_[i];
  return both;
}

// Peaks are rounded, which takes some of the loudness: so it is measured again.
static std::array<Samples, 2> atLoudness(const std::array<Samples, 2>& both, float loudness) {
  constexpr float kMost = 0.92f;
  std::array<Samples, 2> out = both;
  float gain = 1;
  for (int round = 0; round < 4; ++round) {
    // A difference in decibels becomes a factor: 6 too quiet is about 2. The gain builds up over
    // the rounds but is applied to the untouched mix, so peaks are rounded only once.
    gain *= std::pow(10.f, (loudness - loudnessOf(out)) / 20);
    for (size_t side = 0; side < 2; ++side)
      for (size_t i = 0; i < out[side].size(); ++i)
        out[side][i] = kMost * std::tanh(both[side][i] * gain / kMost);
  }
  return out;
}

// Nothing begins or ends with a jump, even if it sounds on.
static void fadeEnds(Samples& side) {
  constexpr float kIn = 0.001f, kOut = 0.03f;
  for (size_t i = 0; i < side.size(); ++i) {
    const float since = float(i) / kSampleRate, left = float(side.size() - 1 - i) / kSampleRate;
    side[i] *= std::min({since / kIn, left / kOut, 1.f});
  }
}

engine::Bytes Mix::encode(float loudness) const {
  std::array<Samples, 2> both = atLoudness(together(), loudness);
  for (Samples& side : both) fadeEnds(side);
  return encodeOgg(both);
}

}  // namespace content
