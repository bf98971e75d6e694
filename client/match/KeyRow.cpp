/*
 * Follows the player through the codes of one measure and matches the server's late verdicts to
 * his presses. begin copies the measure and starts an attempt; press moves curPosKey and queues
 * the press, and onVerdict takes it from the queue. The attempt number tells a verdict on an
 * abandoned row from one on the present row.
 */
#include "client/match/KeyRow.h"

#include <algorithm>

// Four groups of codes share the arrows 1 to 4: 7 gives 3, 14 gives 2, 19 gives 3.
int KeyRow::keyOf(int code) {
  if (code >= 1 && code <= 4) return code;
  if (code >= 5 && code <= 8) return code - 4;
  if (code >= 13 && code <= 16) return code - 12;
  return code >= 17 && code <= 20 ? code - 16 : 0;
}

void KeyRow::begin(const AnimateClip* measure) {
  measure_ = measure ? *measure : AnimateClip();
  keyDance = measure_.keyboard;
  unanswered_.clear();
  restart();
}

void KeyRow::restart() {
  keyPressCur.assign(keyDance.size(), 0);
  curPosKey = 0;
  ++attempt_;
  if (!isPraised_) unanswered_.clear();  // no answer comes to the right ones
  checkBlackKey();
}

void KeyRow::checkBlackKey() {
  while (size_t(curPosKey) < keyDance.size() && isPassedOver(keyDance[size_t(curPosKey)])) ++curPosKey;
}

bool KeyRow::isCheck(int position) const { return measure_.isCheck(position); }

bool KeyRow::isLeftToCheck() const {
  return measure_.hasCheckKey() && measure_.cap_Pos == -1 && curPosKey == int(keyDance.size()) - 1;
}

bool KeyRow::press(int key, bool isSplitView) {
  if (size_t(curPosKey) >= keyDance.size()) return false;
  const auto place = size_t(curPosKey);
  keyPressCur[place] = int16_t(key);
  const int code = keyDance[place];
  const bool isRight = isCheck(curPosKey) || isAnyKey(code) || keyOf(code) == key;
  constexpr int kNone = -1;  // what is found wrong here already, needs no answer
  unanswered_.push_back({curPosKey, isRight ? attempt_ : kNone});
  if (isRight)
    ++curPosKey;
  else if (!isSplitView)
    curPosKey = 0, ++attempt_;
  checkBlackKey();
  return isRight;
}

void KeyRow::onVerdict(int position, int verdict) {
  constexpr int kIsRight = 1, kStartOver = 2;
  isPraised_ = isPraised_ || verdict == kIsRight;
  const auto press = std::ranges::find(unanswered_, position, &Press::position);
  if (press == unanswered_.end()) return;
  // Read before the erase, which ends the iterator. Earlier presses go too, since verdicts come in
  // order and theirs are no longer due. A press marked kNone matches no attempt.
  const bool isOfThisRow = press->attempt == attempt_;
  unanswered_.erase(unanswered_.begin(), press + 1);
  if (!isOfThisRow) return;
  int16_t& pressed = keyPressCur[size_t(position)];
  pressed = int16_t(pressed + (verdict == kIsRight ? kRight : kWrong));
  if (verdict == kStartOver) restart();
}
