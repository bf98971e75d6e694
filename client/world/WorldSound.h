#pragma once
#include "engine/core/Object.h"

namespace engine {
class SoundSource;
}

// Lets the sound of its object be heard as one of the world: loud beside it, and fading with the way. Beside
// a tune the own song and all other tunes rest, and all of them do while a clip, a ceremony or a voice
// message shall be heard alone.
class WorldSound : public engine::Behaviour {
 public:
  // --- Set in the template, in units
  float reach = 300;  // from there on it is silent
  float wide = 0;     // to both sides it sounds as near, as a shore does
  bool isTune = false;

  static void giveTo(engine::SoundSource& source);  // unless its template has one

  void created() override;
  void frame() override;

  static void fade(float& part, bool isIn);  // in each frame a little, until it is 0 or 1

 private:
  float nearness() const;  // 0..1
  engine::Ref<engine::SoundSource> source_;
  float part_ = 1;  // of its loudness: it fades while a nearer tune plays
};
