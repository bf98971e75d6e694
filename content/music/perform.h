#pragma once
#include "content/music/Score.h"
#include "engine/core/Bytes.h"

namespace content {

engine::Bytes perform(const Score& score);  // an Ogg Vorbis file

// What the client reads beside the song: the lines of its text with their times, and its measures, each with
// the clip that it is danced to and how many keys it asks for.
engine::Bytes lyricsOf(const Score& score);
engine::Bytes beatMapOf(const Score& score, const std::string& name, const std::vector<int16_t>& dances);

}  // namespace content
