/*
 * Computes a looping tune sample by sample. makeSong goes through the beats and lays drum, hiss,
 * bass, chord and melody on top of each other in one buffer of 32 beats, 352800 samples; Mix::add
 * wraps round its end, which makes the loop seamless. Only then is the sum limited and handed over
 * as a Sound with one channel.
 */
#include "client/app/scenes/stage/song.h"

#include <cmath>
#include <functional>

#include "engine/core/math.h"
#include "engine/modelling/kTurn.h"

using namespace engine;

namespace stage {
namespace {

constexpr int kRate = 22050, kBeats = 32;

float wave(float hertz, float time) { return std::sin(time * hertz * kTurn); }
// 12 half tones double the frequency, so 12 gives 440.
float noteHertz(int half) { return 220 * std::exp2(float(half) / 12); }  // half tones above the low A

struct Mix {
  std::vector<float> samples = std::vector<float>(size_t(kRate * kBeat * kBeats));

  // `sound` gives its swing at a time since it began.
  void add(float beat, float length, const std::function<float(float time)>& sound) {
    auto begin = size_t(beat * kBeat * kRate), count = size_t(length * kRate);
    for (size_t i = 0; i < count; ++i)  // what rings on at the end is heard at the beginning
      samples[(begin + i) % samples.size()] += sound(float(i) / kRate);
  }
  void pluck(float beat, int half, float loud) {
    float hertz = noteHertz(half);
    add(beat, 0.7f, [=](float t) {
      return loud * std::exp(-t * 6) *
             (wave(hertz, t) + 0.4f * wave(2 * hertz, t) + 0.15f * wave(3 * hertz, t));
    });
  }
};

}  // namespace

SoundPtr makeSong() {
  static constexpr int roots[] = {3, 10, 0, 8};  // C, G, A minor, F: two bars each
  // Two steps to a beat, so the 16 steps repeat every 8 beats, along with the change of root. A 0
  // is a rest, not a note.
  static constexpr int tune[] = {12, 0, 7, 12, 16, 0, 12, 7, 14, 0, 12, 9, 7, 0, 9, 11};
  Mix mix;
  uint32_t noise = 1;
  for (int beat = 0; beat < kBeats; ++beat) {
    int root = roots[beat / 8];
    bool minor = root == 0;
    mix.add(float(beat), 0.25f,
            [](float t) { return 0.5f * std::exp(-t * 14) * wave(50 + 70 * std::exp(-t * 40), t); });
    mix.add(float(beat) + 0.5f, 0.08f, [&](float t) {
      // The unsigned product wraps round, which gives a cheap repeatable noise. Its upper 24 bits,
      // divided by 2^23 and less 1, lie from -1 to just below 1.
      noise = noise * 1664525 + 1013904223;
      return 0.08f * std::exp(-t * 60) * (float(noise >> 8) / 8388608.f - 1);
    });
    mix.pluck(float(beat) + (beat % 4 == 3 ? 0.5f : 0), root - 12, 0.22f);
    // The middle note of the chord is 3 half tones up in minor and 4 in major.
    for (int third : {0, minor ? 3 : 4, 7}) mix.pluck(float(beat) + 0.5f, root + third, 0.05f);
    for (int half : {0, 1})
      if (int step = tune[(beat * 2 + half) % 16])
        mix.pluck(float(beat) + 0.5f * float(half), 3 + step, 0.1f);
  }
  // Overlapping sounds can add up to more than 1; tanh bends such peaks back below it instead of
  // cutting them off.
  for (float& each : mix.samples) each = std::tanh(each);
  return std::make_shared<Sound>(std::move(mix.samples), kRate, 1, "stage");
}

}  // namespace stage
