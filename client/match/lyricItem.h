#pragma once
#include <string>
#include <vector>

// The words of a song, in the order in which they are sung.
struct lyricItem {
  struct Line {
    float timeStart, timeEnd;  // seconds of the song
    std::string text;
  };
  std::vector<Line> lyricList;

  std::string getDisplayInfo(int index) const;
  std::string getDisplayInfo(float time) const;  // all that are sung just then
};
