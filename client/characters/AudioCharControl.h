#pragma once
#include <cstdint>

#include "engine/core/Object.h"

namespace engine {
class SoundSource;
}

// Plays the sound of its object again and again, at times and in pitches that chance may choose.
class AudioCharControl : public engine::Behaviour {
 public:
  enum Type : int8_t { TYPE_DEFAULT, TYPE_RANDOM, TYPE_LOOP };

  // --- Set in the template
  int8_t TypeAudio = TYPE_DEFAULT;
  float TimeStart = 0, TimeEnd = 0;  // seconds: pauses between, or TimeStart alone after each end
  int8_t TypePitch = 0;              // 1: another one each time, 2: the same from the beginning
  float PitchStart = 1, PitchEnd = 1;

  void started() override;
  void frame() override;

 private:
  void playAgain();
  void choosePitch();

  engine::Ref<engine::SoundSource> auSource_;
  float timeUpdate_ = 0, timeRandom_ = 0;  // since it played; until it plays
};
