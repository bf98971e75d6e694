#pragma once
#include <array>

#include "content/music/voices.h"
#include "engine/core/Bytes.h"

namespace content {

// A stereo recording in the making, with a room around it.
class Mix {
 public:
  explicit Mix(float seconds);

  struct Place {
    float loud = 1;
    float side = 0;  // -1 left, 1 right
    float room = 0.2f;
  };
  void add(float time, const Samples& sound, const Place& place);
  // Makes what was added so far step back for a moment, as a kick drum does.
  void duck(float time, float amount);

  // An Ogg Vorbis file as loud as asked for, in LUFS: the same sounds give the same bytes.
  engine::Bytes encode(float loudness) const;

 private:
  std::array<Samples, 2> together() const;

  std::array<Samples, 2> dry_;
  Samples room_, level_;
};

}  // namespace content
