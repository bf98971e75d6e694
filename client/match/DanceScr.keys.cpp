// What the player presses.
#include "client/match/DanceScr.h"

#include "client/dance/DanceService.h"
#include "client/match/judging.h"
#include "client/sky/VRcam.h"

// Takes each press of the player, judges it, tells the server and records it. CommandAction is the
// common entry: it sends ENTER to pressFinish and an arrow to pressArrow, and gives false for a
// press that was of no use. pressFinish ends the measure through GetNextAnimAndKeyDance, while the
// server's verdict on a single key returns through OnCheckKeyPress. Apart from that verdict,
// nothing here has an effect outside the Playing phase.
bool DanceScr::CommandAction(int index, int x, int y, int fingerID) {
  if (!match || match->phase != DanceMatch::Phase::Playing) return false;
  if (index == Dance::RESET) {
    if (!match->isBubbles()) match->keys.restart();
    return true;
  }
  match->sounds.PlayButton(DanceSoundControl::click2);
  // Taken before the press is handled, because an accepted ENTER moves the schedule on, and the
  // server must get the number of the measure that was danced.
  const int measure = match->schedule.curAniPlayer, position = match->keys.curPosKey;
  RecordKeyMain pressed{.timeKey = match->songSamples(),
                        .keyState = int8_t(index),
                        .posKey = int8_t(position),
                        .x = int16_t(x),
                        .y = int16_t(y),
                        .fingerId = int16_t(fingerID),
                        .result = 0,
                        .curAnim = int16_t(measure),
                        .dir = int8_t(index)};
  if (index == Dance::ENTER) {
    pressed.result = int16_t(pressFinish());
    if (pressed.result == Dance::NORESULT) return false;
    record(pressed);
    if (!match->isREPLAY) DanceService::gI().sendRecordKey(measure);
    return true;
  }
  if (match->schedule.musicTime < match->schedule.minTimeKeyPaint) return false;
  // Asked before pressArrow, which may change the state of the keys. The record then gets the
  // position after the press.
  const bool isCheck = match->keys.isCheck(position);
  if (!pressArrow(index)) return false;
  pressed.posKey = int8_t(match->keys.curPosKey);
  record(pressed, isCheck);
  return true;
}

bool DanceScr::pressArrow(int index) {
  const int position = match->keys.curPosKey;
  // A full row takes no more: with four keys, position 4 is refused and nothing is sent.
  if (position >= int(match->keys.keyDance.size())) return false;
  if (!match->isREPLAY) DanceService::gI().sendKeyPress(match->schedule.curAniPlayer, position, index);
  return match->keys.press(index, VRcam::mode().VRmode);
}

void DanceScr::VRaction(int action) {
  if (!IsCurrent() || !match || match->keys.keyDance.empty()) return;
  // Once the row is entered, only ENTER still gets through.
  if (action == Dance::ENTER || !match->keys.isEntered()) CommandAction(action, 0, 0, kPadFinger);
}

int DanceScr::pressFinish() {
  const AnimateClip* const measure = match->schedule.current();
  if (!measure || !match->song()) return Dance::NORESULT;
  const float tempo = match->map.tempo, time = match->songTime();
  // With keys, ENTER is ignored until the row is entered, unless a key is left to check. Bubbles
  // have no such condition.
  if (!match->isBubbles() && !match->keys.isEntered() && !match->keys.isLeftToCheck()) return Dance::NORESULT;
  const int result =
      match->isBubbles() ? judgeFinishBubble(*measure, tempo, time) : judgeFinishKey(*measure, tempo, time);
  // NORESULT leaves the measure running, so the player can try again.
  return result == Dance::NORESULT ? result : GetNextAnimAndKeyDance(result);
}

void DanceScr::record(RecordKeyMain key, bool isCheck) {
  // A replay must not be recorded again, and behind the chat nothing is recorded either.
  if (match->isREPLAY || !IsCurrent()) return;
  match->myRecord.addResutMainCharBubble(key);
  if (isCheck) RecordDance::addCapchaInfo(key);
}

void DanceScr::OnCheckKeyPress(int measure, int position, int verdict) {
  // A verdict that arrives after its measure has passed is dropped, as its position would now mean
  // another key.
  if (match && measure == match->schedule.curAniPlayer) match->keys.onVerdict(position, verdict);
}
