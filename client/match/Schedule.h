#pragma once
#include <optional>

#include "client/match/BeatMap.h"

// Which measure is on, by the time of the song. A player's measure ends half a beat after its last beat, so
// that there is time for the key that closes it; the dancers begin their next move on the beat.
class Schedule {
 public:
  Schedule(const BeatMap& map, int danceStyle, bool isReplay);

  // --- The clock, in seconds of the song. It never goes back, and runs on where the song stands still.
  float musicTime = 0;    // where the song is
  float subTimeAnim = 0;  // what counts here
  void advance(float seconds, bool isSongOn);
  bool isOver() const { return subTimeAnim > map_.listAni.back().timeEnd(); }
  void jumpToEnd();

  // --- The player's measure: -1 before the first one
  int curAniPlayer = -1, nextAniPlayer = 0;
  bool isEndAni = false;  // it is the last one
  const AnimateClip* current() const { return map_.find(curAniPlayer); }
  bool isChangeDue() const;
  // Two results within two beats: the second one does not count.
  bool takesResult();
  void change();
  bool isKeyTime() const;  // the keys of the measure show, and can be pressed
  float minTimeKeyPaint = 0, maxTimeKeyPaint = 0;

  // --- The move of the dancers that comes next
  int curAniNPC = 0;
  bool isMoveDue() const;

  // --- The count-in
  enum class Count { Nothing, Ready, Start, Number, Over };
  struct Cue {
    Count what = Count::Nothing;
    size_t picture = 0;  // of a number: 3, 2, 1, and 0 for "go"
  };
  Cue countIn();  // at most one a step

 private:
  float late() const;

  const BeatMap& map_;
  const bool isBubbles_, isReplay_;
  float timeLastEnter_ = 0;  // since the last result; four beats at the most
  bool isPlayReady_ = false, isPlaySS_ = false;
  int countKey321_ = 0;
};
