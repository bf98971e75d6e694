/*
 * Keeps one State for each bubble of each measure and turns time and finger events into results.
 * update() sets size, visibility and the worth of a touch at that moment; checkTouchBubble() reads
 * this, so a finger is graded by the last update. Both ways end in judge(), which stores the
 * result and tells whenJudged. From then on a bubble only grows until it is no longer painted.
 */
#include "client/match/Bubbles.h"

#include <algorithm>
#include <cmath>

#include "client/match/judging.h"

static constexpr float kGrows = Bubbles::kLargest - Bubbles::kSmallest;

Bubbles::Bubbles(const BeatMap& map, float radius) : map_(map), radius_(radius) {
  // update() and checkTouchBubble() index states_ like listAni, so the map must keep its shape and
  // outlive this object.
  for (const AnimateClip& each : map.listAni) states_.emplace_back(each.listBubble.size());
}

void Bubbles::update(int measure, float time) {
  if (!map_.has(measure)) return;
  const AnimateClip& clip = map_.listAni[size_t(measure)];
  for (size_t i = 0; i < clip.listBubble.size(); ++i)
    pass({clip, clip.listBubble[i], states_[size_t(measure)][i], int(i)}, time);
}

void Bubbles::pass(const Place& place, float time) {
  constexpr float kGrowth = 5, kShown = 1.75f, kGraded = 1.25f, kLate = 0.25f;
  auto& [measure, bubble, state, index] = place;
  const float tempo = map_.tempo, hit = measure.timebegin + bubble.timeStart, late = hit + kLate * tempo;
  if (state.isJudged()) {
    // Counted in updates, not in time: from 40 it reaches 120 after 16 of them, and the 17th hides
    // it.
    state.curScale += kGrowth;
    state.isPaint = state.curScale <= kLargest;
  } else if (state.isHeld()) {
    hold(place, time - hit, bubble.isSlide() ? tempo : bubble.timeEnd);
  } else if (time > late) {
    state.curScale = kSmallest;
    judge(place, {.code = Touched, .bubble = index, .result = Dance::MISS, .isSeen = false});
  } else {
    // With a tempo of 0.5 and a hit at 10 it shows after 9.125, is graded after 9.375 and is
    // missed after 10.125.
    state.isPaint = time > hit - kShown * tempo;
    const bool isNear = time > hit - kGraded * tempo;
    // Percent of half a tempo, positive when early: a quarter of a tempo before the hit gives 50,
    // after it -50.
    state.curTouchState = isNear ? CalDanceBubble((hit - time) * 100 / (0.5f * tempo)) : int(Dance::MISS);
    // From 120 down to 40 over the 1.5 tempos that end at `late`; at the hit itself it is still
    // about 53.
    if (isNear) state.curScale = std::max(kSmallest, kSmallest + (late - time) / tempo * kGrows / 1.5f);
  }
}

// A hold is complete after its time, a slide too late.
void Bubbles::hold(const Place& place, float time, float length) {
  auto& [measure, bubble, state, index] = place;
  if (time <= length) {
    // Time is negative after an early touch, so the size waits at the smallest until the hit.
    state.curScale = std::max(kSmallest, kSmallest + kGrows * time / std::max(length, 0.01f));
    state.isPaint = true;
  } else if (bubble.isSlide()) {
    judge(place, {.code = Slid, .bubble = index, .result = Dance::MISS, .finger = state.touchID});
  } else {
    // pass() does not grade a held bubble again, so this is still the worth of the first touch.
    judge(place, {.code = Held, .bubble = index, .result = state.curTouchState, .finger = state.touchID});
  }
}

void Bubbles::judge(const Place& place, Judged how) {
  place.state.touchResult = how.result;
  place.state.curScale = kSmallest;
  how.isCheck = place.bubble.isSlide() && place.measure.isCheck(place.index);
  whenJudged(how);
}

int Bubbles::checkTouchBubble(Finger what, int measure, int x, int y, int dir, int finger) {
  if (measure < 1 || !map_.has(measure)) return BubbleInfo::NOT_TOUCH_BUBBLE;
  const AnimateClip& clip = map_.listAni[size_t(measure)];
  for (size_t i = 0; i < clip.listBubble.size(); ++i) {
    State& state = states_[size_t(measure)][i];
    // Another finger cannot take over a held bubble.
    if (!state.isPaint || state.isJudged() || (state.isHeld() && state.touchID != finger)) continue;
    const Place place{clip, clip.listBubble[i], state, int(i)};
    const Judged how{.code = Touched,
                     .bubble = int(i),
                     .result = state.curTouchState,
                     .x = x,
                     .y = y,
                     .dir = dir,
                     .finger = finger};
    if (what == Down && !state.isHeld())
      touch(place, how);
    else if (what == Drag && state.isHeld() && place.bubble.isSlide() && dir != kNoDirection)
      slide(place, how);
    else if (what == Up && state.isHeld())
      lift(place, how);
    // A judged tap keeps its finger, so its result comes back here. slide() and lift() let go
    // first, and the search goes on.
    if (state.touchID == finger) return state.touchResult;
  }
  return BubbleInfo::NOT_TOUCH_BUBBLE;
}

void Bubbles::touch(const Place& place, Judged how) {
  auto& [measure, bubble, state, index] = place;
  // A square, not a circle: with a radius of 50, 40 aside and 40 above still hits.
  if (std::abs(how.x - bubble.x) >= radius_ || std::abs(how.y - bubble.y) >= radius_) return;
  const bool isTooEarly = bubble.isHold() && state.curTouchState == Dance::MISS;
  if (!isTooEarly) state.touchID = how.finger;
  state.curScale = kSmallest;
  if (isTooEarly || bubble.kind() == BubbleInfo::Type_Touch) judge(place, how);
}

void Bubbles::slide(const Place& place, Judged how) {
  auto& [measure, bubble, state, index] = place;
  if (bubble.dir <= BubbleInfo::kAnyDirection && bubble.dir != how.dir && !measure.isCheck(index))
    how.result = Dance::MISS;
  how.code = Slid;
  state.touchID = BubbleInfo::NOT_TOUCH_BUBBLE;
  judge(place, how);
}

void Bubbles::lift(const Place& place, Judged how) {
  auto& [measure, bubble, state, index] = place;
  if (bubble.isSlide() && how.dir != kNoDirection) return slide(place, how);
  how.code = bubble.isSlide() ? Slid : Held;
  // Only hold() completes a hold, so letting go earlier is a miss.
  how.result = Dance::MISS;
  state.touchID = BubbleInfo::NOT_TOUCH_BUBBLE;
  judge(place, how);
}

int Bubbles::getDirByAngle(float degrees) {
  constexpr float kStep = 45;
  // Half a step centres each sector on its direction: 20 gives 0, 30 gives 1, 350 gives 0 again.
  // This holds for angles from 0 up.
  return std::isnan(degrees) ? kNoDirection : int((degrees + kStep / 2) / kStep) % 8;
}
