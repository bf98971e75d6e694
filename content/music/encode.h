/*
 * Offers the encoding of two equally long channels into a file in memory.
 */
#pragma once
#include <array>

#include "content/music/voices.h"
#include "engine/core/Bytes.h"

namespace content {

engine::Bytes encodeOgg(const std::array<Samples, 2>& stereo);  // Vorbis

}  // namespace content
