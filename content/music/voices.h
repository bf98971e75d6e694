#pragma once
#include <string>
#include <vector>

namespace content {

inline constexpr int kSampleRate = 44'100;

using Samples = std::vector<float>;  // of one channel, about -1..1

// A note of `seconds`, and how it dies away after that. Instruments: keys, pluck, pad, bass, lead, bell,
// choir.
Samples playNote(const std::string& instrument, float hertz, float seconds);
// Drums: kick, snare, clap, hat, openHat, shaker, tom, crash, and a wave of the sea.
Samples playDrum(const std::string& drum);

bool isInstrument(const std::string& name);

}  // namespace content
