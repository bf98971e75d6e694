/*
 * Turns the time of the song into the moments at which a match moves on. advance derives
 * subTimeAnim from musicTime; measures and moves go by the former, keys and the count-in by the
 * latter. change belongs after isChangeDue has said yes, as it doesn't check the time itself.
 */
#include "client/match/Schedule.h"

#include <algorithm>

Schedule::Schedule(const BeatMap& map, int danceStyle, bool isReplay)
    : map_(map), isBubbles_(danceStyle == Dance::STYLE_BUBBLE), isReplay_(isReplay) {}

void Schedule::advance(float seconds, bool isSongOn) {
  subTimeAnim = isSongOn && musicTime >= subTimeAnim ? musicTime : subTimeAnim + seconds;
  timeLastEnter_ = std::min(timeLastEnter_ + seconds, 4 * map_.tempo);
}

void Schedule::jumpToEnd() {
  nextAniPlayer = curAniNPC = map_.count();
  curAniPlayer = map_.count() - 1;
  isEndAni = true;
  subTimeAnim = std::max(subTimeAnim, map_.listAni.back().timeEnd() + map_.tempo);
}

// Without keys of its own, a replay in the key style changes with the music.
float Schedule::late() const {
  constexpr float kHair = 0.02f;
  return isBubbles_ ? 0.5f * map_.tempo : kHair;
}

bool Schedule::isChangeDue() const {
  const AnimateClip* const next = map_.find(nextAniPlayer);
  // On the last measure nextAniPlayer stays where it is, so without the second test a change would
  // be due at each step.
  if (!next || curAniPlayer >= map_.count() - 1) return false;
  return subTimeAnim >= next->timebegin + (isReplay_ ? late() : 0.5f * map_.tempo);
}

bool Schedule::takesResult() {
  // A refused result does not restart the wait.
  if (timeLastEnter_ < 2 * map_.tempo) return false;
  timeLastEnter_ = 0;
  return true;
}

void Schedule::change() {
  curAniPlayer = nextAniPlayer;
  if (const AnimateClip* const now = current()) {
    // A measure that begins at 10 with beat 8, at 0.5 s a beat, takes keys from 12 to 14.25.
    minTimeKeyPaint = now->timebegin + map_.tempo * float(now->beat - 4);
    maxTimeKeyPaint = now->timebegin + map_.tempo * (float(now->beat) + 0.5f);
  }
  if (nextAniPlayer < map_.count() - 1)
    ++nextAniPlayer;
  else
    isEndAni = true;
}

bool Schedule::isKeyTime() const { return musicTime >= minTimeKeyPaint && musicTime <= maxTimeKeyPaint; }

bool Schedule::isMoveDue() const {
  const AnimateClip* const next = map_.find(curAniNPC);
  return next && subTimeAnim >= next->timebegin + late();
}

Schedule::Cue Schedule::countIn() {
  constexpr int kNumbers = 4;
  // With playKey123 at 4 and 0.5 s a beat: Ready at 2, Start at 4, pictures 3 to 0 from 4.5 to 6,
  // Over at 6.5, then nothing.
  if (map_.playKey123 == 0 || countKey321_ > kNumbers) return {};
  if (!isPlayReady_ && musicTime >= map_.playKey123 - 4 * map_.tempo) {
    isPlayReady_ = true;
    return {Count::Ready};
  }
  if (!isPlaySS_ && musicTime >= map_.playKey123) {
    isPlaySS_ = true;
    return {Count::Start};
  }
  if (musicTime < map_.playKey123 + map_.tempo * float(countKey321_ + 1)) return {};
  const int number = countKey321_++;
  if (number == kNumbers) return {Count::Over};
  return {Count::Number, size_t(kNumbers - 1 - number)};
}
