// Fingers on the bubbles.
#include "client/match/DanceScr.h"

#include <cmath>

#include "client/match/bubbleScale.h"
#include "client/shell/TouchPad.h"
#include "engine/ui/spaces.h"

using namespace engine;

void DanceScr::bindBubbles() {
  match->bubbles.whenJudged = [this](const Bubbles::Judged& how) { onJudged(how); };
}

void DanceScr::updateKey() {
  MyScreen::updateKey();
  if (match && match->phase == DanceMatch::Phase::Playing && pad_) pad_->followKeys();
  if (match && match->phase == DanceMatch::Phase::Playing && match->isBubbles()) GetMultiInputBubble();
}

void DanceScr::onJudged(const Bubbles::Judged& how) {
  if (!how.isSeen) return;
  if (how.result != Dance::MISS)
    match->sounds.PlayTouch(how.result == Dance::PERFECT ? DanceSoundControl::TouchPerfect
                                                         : DanceSoundControl::TouchNormal);
  if (how.code == Bubbles::Slid && size_t(how.bubble) < match->keys.keyPressCur.size())
    match->keys.keyPressCur[size_t(how.bubble)] = int16_t(how.dir);
  record({.timeKey = match->songSamples(),
          .keyState = int8_t(how.code),
          .posKey = int8_t(how.bubble + 1),
          .x = int16_t(how.x),
          .y = int16_t(how.y),
          .fingerId = int16_t(how.finger),
          .result = int16_t(how.result),
          .curAnim = int16_t(match->schedule.curAniPlayer),
          .dir = int8_t(how.dir)},
         how.isCheck);
}

static int directionOf(const MyTouch& touch) {
  constexpr float rangeSlide = 50;  // pixels
  if (touch.state == MyTouch::STATE_DOWN || touch.distance <= rangeSlide) return Bubbles::kNoDirection;
  const Vec2 way = touch.position - touch.lastPos;
  const float angle = glm::degrees(std::atan2(-way.x, way.y));  // from straight up, to the left
  return Bubbles::getDirByAngle(angle < 0 ? angle + 360 : angle);
}

void DanceScr::GetMultiInputBubble() {
  constexpr int8_t kCame = 11, kLeft = 12;
  constexpr float kHalf = 75, kNear = 2;
  if (match->isREPLAY || !match->isPlay) return;
  for (const MyTouch& touch : std::vector<MyTouch>(TouchPad::touches())) {
    if (touch.state == MyTouch::STATE_DONE) continue;
    const Vec2 place = touch.position * match->map.screen / screenSize();  // the window may have changed
    const int x = int(place.x), y = int(place.y), dir = directionOf(touch);
    if (touch.state != MyTouch::STATE_DRAG)
      record({.timeKey = match->songSamples(),
              .keyState = touch.state == MyTouch::STATE_UP ? kLeft : kCame,
              .posKey = 0,
              .x = int16_t(x),
              .y = int16_t(y),
              .fingerId = int16_t(touch.pointerId),
              .result = Dance::NORESULT,
              .curAnim = int16_t(match->schedule.curAniPlayer),
              .dir = int8_t(dir)});
    match->bubbles.checkTouchBubble(Bubbles::Finger(touch.state), match->schedule.curAniPlayer, x, y, dir,
                                    touch.pointerId);
    const Vec2 away = glm::abs(touch.position - BubbleView::finishPlace());
    const float half = kHalf * bubbleScale(screenSize().y);
    if (touch.state == MyTouch::STATE_DOWN && BubbleView::perScale(*match) < kNear && away.x < half &&
        away.y < half)
      CommandAction(Dance::ENTER, x, y, touch.pointerId);
  }
}
