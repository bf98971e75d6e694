/*
 * Turns the distance from the beat into a grade. `judge` first decides whether a press counts at
 * all, then scales its error for the grading function it was given.
 */
#include "client/match/judging.h"

#include <cmath>

#include "client/match/BeatMap.h"

static int grade(float error, float perfect, float good, float bad) {
  // Comparisons with NaN are false, so without this it would fall through to a miss.
  if (std::isnan(error)) return Dance::NORESULT;
  error = std::abs(error);
  if (error <= perfect) return Dance::PERFECT;
  if (error <= good) return Dance::GOOD;
  return error <= bad ? Dance::BAD : Dance::MISS;
}

int CalDance(float error) { return grade(error, 25, 50, 75); }
int CalDanceBubble(float error) { return grade(error, 100, 150, 250); }

// `early` and the lateness that still count, in beats.
static int judge(const AnimateClip& measure, float tempo, float time, float early, int (*grade)(float)) {
  constexpr float kLate = 0.5f, kMissed = 3;
  const float end = measure.timeEnd();
  // Half a beat is 100: at a tempo of 0.5, a press 0.05 early gives -20, a perfect key.
  if (time >= end - early * tempo && time < end + kLate * tempo)
    return grade((time - end) * 100 / (0.5f * tempo));
  // Too early, but within three beats of the end, is a miss; anything earlier, or half a beat late
  // or more, is no result.
  return time > end - kMissed * tempo && time < end ? int(Dance::MISS) : int(Dance::NORESULT);
}

int judgeFinishKey(const AnimateClip& measure, float tempo, float time) {
  return judge(measure, tempo, time, 0.5f, CalDance);
}

int judgeFinishBubble(const AnimateClip& measure, float tempo, float time) {
  // 1.25 beats early is an error of 250, just the limit of a bad bubble.
  return judge(measure, tempo, time, 1.25f, CalDanceBubble);
}
