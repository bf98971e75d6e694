/*
 * Computes each instrument and drum from formulas. playNote and playDrum find a function by name,
 * and most of these hand a lambda to sampled, which calls it once for each sample in order of
 * time. Many lambdas carry noise, filters or a phase from one sample to the next, so they depend
 * on that order. This state starts afresh with every sound, which is why the same arguments give
 * the same samples.
 */
#include "content/music/voices.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <stdexcept>
#include <utility>

#include "engine/modelling/kTurn.h"

namespace content {
namespace {

// Takes whole turns, so hertz times seconds can go in as it is; 0.25 is the peak.
float sine(float turns) { return std::sin(turns * engine::kTurn); }

// The same noise always.
class Noise {
 public:
  float operator()() {
    // Wraps around at 32 bits, as unsigned numbers may. Read as signed and divided by 2^31, the
    // state lies between -1 and 1.
    state_ = state_ * 1'664'525 + 1'013'904'223;
    return float(int32_t(state_)) / 2'147'483'648.f;
  }

 private:
  uint32_t state_ = 1;
};

// Lets through what swings slower.
struct Lowpass {
  float state = 0;
  float operator()(float in, float hertz) {
    // Closes a fixed share of the gap to the input with each sample, about 0.157 of it at 1200 Hz.
    // The limit comes with each call, so it can glide. Input minus result leaves the high part, as
    // the snare and hiss use it.
    state += (in - state) * (1 - std::exp(-engine::kTurn * hertz / kSampleRate));
    return state;
  }
};

// Lets through what swings about as fast.
class Bandpass {
 public:
  Bandpass(float hertz, float width) {
    // Hertz over width is the sharpness: 700 and 110 give about 6.4, a narrow band that rings,
    // while the clap's 1400 and 1200 give about 1.2.
    const float turn = engine::kTurn * hertz / kSampleRate, alpha = std::sin(turn) * width / (2 * hertz);
    gain_ = alpha / (1 + alpha);
    first_ = -2 * std::cos(turn) / (1 + alpha);
    second_ = (1 - alpha) / (1 + alpha);
  }
  float operator()(float in) {
    const float out = gain_ * (in - in2_) - first_ * out1_ - second_ * out2_;
    // Moves the past along by one sample, which may happen only after the output has been reckoned
    // from it.
    in2_ = std::exchange(in1_, in);
    out2_ = std::exchange(out1_, out);
    return out;
  }

 private:
  float gain_, first_, second_, in1_ = 0, in2_ = 0, out1_ = 0, out2_ = 0;
};

template <class Swing>
Samples sampled(float seconds, Swing swing) {
  Samples all(size_t(seconds * kSampleRate));
  for (size_t i = 0; i < all.size(); ++i) all[i] = swing(float(i) / kSampleRate);
  return all;
}

// Swells, stays, and fades after the note's end.
float held(float time, float length, float attack, float release) {
  // Rises in a straight line during the attack. Once the release has passed after the note's end,
  // e^-4 or about 0.018 is left; the instruments render at least that much longer than the note,
  // so the cut is small.
  const float in = std::min(time / attack, 1.f);
  return time < length ? in : in * std::exp(-(time - length) / release * 4);
}

// --- Instruments

Samples keys(float hertz, float length) {  // a soft electric piano
  return sampled(length + 0.5f, [=](float t) {
    // High notes fade faster: the rate is about 1.7 at 440 Hz and 2.4 at 880 Hz.
    const float fade = std::exp(-t * (1.1f + hertz / 700)) * held(t, length, 0.003f, 0.4f);
    const float tine = 0.35f * std::exp(-t * 14) * sine(hertz * 7 * t);
    // The inner sine and the tine shift the phase of the outer one instead of being added to the
    // sound. The shift shrinks from 0.2 turns to 0.04, so the strike is bright and the rest
    // mellow.
    return fade * sine(hertz * t + (0.16f * std::exp(-t * 3) + 0.04f) * sine(hertz * t) + 0.05f * tine);
  });
}

// A push to one side would never die away.
Samples strikeOf(size_t length) {
  Noise noise;
  Lowpass soft;
  Samples all(length);
  for (float& each : all) each = soft(noise(), 3'500) * 1.6f;
  const float mean = std::accumulate(all.begin(), all.end(), 0.f) / float(length);
  for (float& each : all) each -= mean;
  return all;
}

Samples pluck(float hertz, float length) {  // a string: noise that runs round, softer each time
  // The softening itself takes half a sample.
  const float round = kSampleRate / hertz - 0.5f;
  // At 440 Hz a swing takes 100.23 samples, less the half 99.73: whole is 99 and part 0.73.
  // Rounding to whole samples would put high notes out of tune.
  const auto whole = size_t(round);
  const float part = round - float(whole);
  Samples string(size_t((length + 0.6f) * kSampleRate));
  const Samples struck = strikeOf(whole);
  // What lies before the string's beginning is silence.
  const auto before = [&](size_t i, size_t back) { return i < back ? 0 : string[i - back]; };
  for (size_t i = 0; i < string.size(); ++i) {
    const float a = before(i, whole), b = before(i, whole + 1), c = before(i, whole + 2);
    // The mean of two neighbours is the softening, and part blends two such means, so the delay
    // comes to whole + part + 0.5, one full swing. The struck noise enters only in the first
    // round, and 0.996 loses a little in each.
    string[i] = (i < whole ? struck[i] : 0) + 0.996f * 0.5f * ((1 - part) * (a + b) + part * (b + c));
  }
  // A separate pass, because the loop above feeds on its own output and would otherwise take in
  // the fading as well.
  for (size_t i = 0; i < string.size(); ++i) string[i] *= held(float(i) / kSampleRate, length, 0.001f, 0.5f);
  return string;
}

Samples pad(float hertz, float length) {
  Lowpass first, second;
  return sampled(length + 0.9f, [=](float t) mutable {
    float sum = 0;
    // Three sawtooths slightly out of tune drift against each other. The added turns let them
    // start at different phases.
    for (float detuned : {0.9965f, 1.f, 1.004f}) {
      const float turns = hertz * detuned * t + detuned * 7;
      sum += 2 * (turns - std::floor(turns)) - 1;
    }
    // Opens from 700 to 1200 Hz during the first second. Two filters in a row cut more steeply
    // than one.
    const float bright = 700 + 500 * std::min(t, 1.f);
    return 0.3f * second(first(sum, bright), bright) * held(t, length, 0.25f, 0.8f);
  });
}

Samples bass(float hertz, float length) {
  return sampled(length + 0.08f, [=](float t) {
    const float round = sine(hertz * t) + 0.35f * std::exp(-t * 5) * sine(2 * hertz * t) +
                        0.12f * std::exp(-t * 9) * sine(3 * hertz * t);
    // tanh keeps the sum between -1 and 1 and adds overtones as it bends the peaks.
    return std::tanh(1.3f * round) * held(t, length, 0.004f, 0.08f);
  });
}

Samples lead(float hertz, float length) {  // a flute of sorts
  Noise noise;
  Lowpass breath;
  float turns = 0;
  return sampled(length + 0.2f, [=](float t) mutable {
    const float trembling = std::clamp((t - 0.25f) * 3, 0.f, 1.f);
    // The phase is summed up sample by sample, since hertz times t would jump when the pitch
    // changes. The trembling begins after 0.25 s and is full after about 0.58 s.
    turns += hertz * (1 + 0.006f * trembling * sine(5.2f * t)) / kSampleRate;
    const float air = 0.25f * breath(noise(), 2'500) * std::exp(-t * 12);
    return held(t, length, 0.03f, 0.18f) *
           (0.8f * sine(turns) + 0.22f * sine(2 * turns) + 0.1f * sine(3 * turns) + air);
  });
}

Samples bell(float hertz, float /*length*/) {
  // Rings for two seconds however long the note is. The overtones at 2.76 and 5.4 times the pitch
  // are no whole multiples, which sounds like metal.
  return sampled(2, [=](float t) {
    return 0.5f * std::exp(-t * 2.6f) * sine(hertz * t) + 0.3f * std::exp(-t * 4) * sine(2.76f * hertz * t) +
           0.16f * std::exp(-t * 7) * sine(5.4f * hertz * t);
  });
}

// Sings "ah": a buzz through the hollows of a mouth.
Samples choir(float hertz, float length) {
  Bandpass low(700, 110), middle(1'150, 120), high(2'700, 180);
  float turns = 0;
  Samples all = sampled(length + 0.25f, [=](float t) mutable {
    // Starts three percent too low and is within 0.15 percent of the pitch after 0.1 s.
    const float scoop = 1 - 0.03f * std::exp(-t * 30);
    const float trembling = std::clamp((t - 0.2f) * 2.5f, 0.f, 1.f);
    turns += hertz * scoop * (1 + 0.009f * trembling * sine(5.6f * t)) / kSampleRate;
    const float buzz = 2 * (turns - std::floor(turns)) - 1;
    const float sung = 3.2f * low(buzz) + 2.f * middle(buzz) + 1.1f * high(buzz) + 0.25f * sine(turns);
    return sung * held(t, length, 0.05f, 0.2f);
  });
  // Notes that meet a hollow would ring out, and others hide.
  const float power = std::inner_product(all.begin(), all.end(), all.begin(), 0.f) / (length * kSampleRate);
  // Brings the mean power to 0.35 squared: a power of 0.04 is a level of 0.2 and gets a factor of
  // 1.75.
  for (float& each : all) each *= 0.35f / std::sqrt(power);
  return all;
}

// A voice added here passes isInstrument and so may sing a tune; it then needs a Chair in
// perform.cpp too.
const std::map<std::string, Samples (*)(float, float)> kInstruments{
    {"keys", keys}, {"pluck", pluck}, {"pad", pad},    {"bass", bass},
    {"lead", lead}, {"bell", bell},   {"choir", choir}};

// --- Drums

Samples kick() {  // falls through all of what a phone can play
  return sampled(0.35f, [](float t) {
    // The pitch 46 + 130 e^(-34t) + 1400 e^(-150t), summed over time into turns: it begins at 1576
    // Hz and settles near 46.
    const float turns =
        46 * t + 130 / 34.f * (1 - std::exp(-t * 34)) + 1'400 / 150.f * (1 - std::exp(-t * 150));
    return (std::exp(-t * 9) + 0.6f * std::exp(-t * 90)) * sine(turns);
  });
}

Samples snare() {
  Noise noise;
  Lowpass low;
  return sampled(0.25f, [=](float t) mutable {
    const float hiss = noise();
    // The hiss without its low part, over a short tone of 190 Hz.
    return 0.5f * std::exp(-t * 18) * (hiss - low(hiss, 1'200)) + 0.5f * std::exp(-t * 26) * sine(190 * t);
  });
}

Samples clap() {
  Noise noise;
  Bandpass body(1'400, 1'200);
  return sampled(0.28f, [=](float t) mutable {
    float hands = std::exp(-std::max(t - 0.03f, 0.f) * 24);  // several, not quite together
    // The remainder starts the fading anew at 0, 0.01 and 0.02 s, which makes three quick claps
    // before the long one.
    if (t < 0.03f) hands = std::exp(-std::fmod(t, 0.01f) * 220);
    return 1.6f * hands * body(noise());
  });
}

Samples hiss(float length, float decay, float above) {
  Noise noise;
  Lowpass low;
  return sampled(length, [=](float t) mutable {
    const float all = noise();
    return 0.5f * std::exp(-t * decay) * (all - low(all, above));
  });
}

Samples shaker() {
  Noise noise;
  Lowpass low;
  return sampled(0.12f, [=](float t) mutable {
    const float all = noise();
    // The short rise of 0.006 s takes the click off the start.
    return 0.35f * std::min(t / 0.006f, 1.f) * std::exp(-t * 35) * (all - low(all, 5'000));
  });
}

Samples tom() {
  // The bent phase makes the pitch fall from 95 + 2.2 * 20 = 139 Hz to 95.
  return sampled(0.4f,
                 [](float t) { return std::exp(-t * 8) * sine(95 * t + 2.2f * (1 - std::exp(-t * 20))); });
}

Samples wave() {  // rolls up the beach, breaks, and runs back
  constexpr float kBreaks = 1.4f, kLength = 4.8f;
  Noise noise;
  Lowpass low;
  return sampled(kLength, [=](float t) mutable {
    const float rising = t / kBreaks;
    // Both halves are 1 at the break, so the loudness does not jump there.
    const float height = t < kBreaks ? rising * rising : std::exp((kBreaks - t) * 0.9f);
    // The wave also gets brighter as it grows, from 400 Hz at rest to 4000 Hz at the break.
    const float foam = 400 + 3'600 * height * height;
    // Fades evenly to nothing over the last second.
    return height * std::min(kLength - t, 1.f) * low(noise(), foam);
  });
}

const std::map<std::string, Samples (*)()> kDrums{{"kick", kick},
                                                  {"snare", snare},
                                                  {"clap", clap},
                                                  {"hat", [] { return hiss(0.08f, 70, 7'000); }},
                                                  {"openHat", [] { return hiss(0.35f, 12, 7'000); }},
                                                  {"shaker", shaker},
                                                  {"tom", tom},
                                                  {"crash", [] { return hiss(1.6f, 2.6f, 4'500); }},
                                                  {"wave", wave}};

}  // namespace

bool isInstrument(const std::string& name) { return kInstruments.contains(name); }

Samples playNote(const std::string& instrument, float hertz, float seconds) {
  // An unknown name throws out_of_range, which readSongs does not catch, so names are checked with
  // isInstrument beforehand.
  return kInstruments.at(instrument)(hertz, seconds);
}

Samples playDrum(const std::string& drum) { return kDrums.at(drum)(); }

}  // namespace content
