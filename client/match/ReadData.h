#pragma once
#include <cstdint>
#include <vector>

#include "client/base/myReader.h"
#include "client/match/BeatMap.h"
#include "client/match/lyricItem.h"
#include "engine/core/math.h"

// Reads beat maps. One comes in two pieces: the file of the song, and what the start of a match adds to it,
// above all the keys. All throw when a piece is cut short or cannot be danced to.
class ReadData {
 public:
  static BeatMap Loading(BytesView file, myReader& rest, int danceStyle, engine::Vec2 screen);
  // Only the file: its measures say how many keys they are made for.
  static BeatMap ofSong(BytesView file);
  // The dances that a file names, each once.
  static std::vector<int16_t> getListAnimDance(BytesView file);
  static lyricItem GetLyric(BytesView file);
};
