#pragma once
#include <cstdint>
#include <deque>
#include <vector>

#include "client/match/BeatMap.h"

// The keys of one measure, and how far the player is with them. One wrong key, and the row begins anew.
class KeyRow {
 public:
  // How the codes of keys are meant.
  static bool isPassedOver(int code) { return code >= 9 && code <= 12; }
  static bool isAnyKey(int code) { return code >= 1000; }
  static int keyOf(int code);  // 0: none enters it

  void begin(const AnimateClip* measure);
  void restart();
  // An arrow; true when it was right. With both eyes on the picture a wrong one changes nothing.
  bool press(int key, bool isSplitView = false);

  // The server's word on a press of this measure, in their order, however late; some only name those that are
  // wrong. Only it knows what pictures want, and can so send the player back to the beginning.
  void onVerdict(int position, int verdict);

  bool isEntered() const { return !keyDance.empty() && curPosKey == int(keyDance.size()); }
  // Only the picture by which the server checks is left, and the finish key may answer it.
  bool isLeftToCheck() const;
  bool isCheck(int position) const;

  std::vector<int16_t> keyDance;     // codes
  std::vector<int16_t> keyPressCur;  // what was pressed there, +50 when the server found it right, +100 wrong
  int curPosKey = 0;
  static constexpr int kRight = 50, kWrong = 100;

 private:
  void checkBlackKey();
  AnimateClip measure_;

  struct Press {
    int position, attempt;
  };
  std::deque<Press> unanswered_;
  int attempt_ = 0;         // counts how often a row has begun
  bool isPraised_ = false;  // right presses are answered, too
};
