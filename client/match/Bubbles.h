#pragma once
#include <functional>
#include <vector>

#include "client/match/BeatMap.h"

// The bubbles of a match: when each one shows, and what a finger makes of it. How they look is BubbleView's.
class Bubbles {
 public:
  struct State {
    bool isPaint = false;
    float curScale = kLargest;  // percent; it shrinks to the beat and grows when it is judged
    int touchID = BubbleInfo::NOT_TOUCH_BUBBLE;  // the finger that holds it
    int curTouchState = Dance::NORESULT;         // what a touch would be worth now
    int touchResult = Dance::NORESULT;
    bool isHeld() const { return touchID != BubbleInfo::NOT_TOUCH_BUBBLE; }
    bool isJudged() const { return touchResult != Dance::NORESULT; }
  };
  static constexpr float kSmallest = 40, kLargest = 120;

  Bubbles(const BeatMap& map, float radius);  // how far from its middle one may touch, in pixels

  const std::vector<State>& of(int measure) const { return states_[size_t(measure)]; }
  void update(int measure, float time);  // each frame

  enum Finger { Down = 1, Drag, Up };
  static constexpr int kNoDirection = -1;
  // Gives the result of the bubble that the finger then holds, NORESULT while it has none, and
  // NOT_TOUCH_BUBBLE when it holds none.
  int checkTouchBubble(Finger what, int measure, int x, int y, int dir, int finger);
  static int getDirByAngle(float degrees);  // from straight up, to the left

  enum Code { Touched = 13, Held = 14, Slid = 15 };
  struct Judged {
    Code code;
    int bubble, result;
    int x = 0, y = 0, dir = 0, finger = 0;
    bool isCheck = false;  // it answers the server's question whether a person plays
    bool isSeen = true;    // else it has only run out
  };
  std::function<void(const Judged&)> whenJudged = [](const Judged&) {};

 private:
  struct Place {  // of one bubble
    const AnimateClip& measure;
    const BubbleInfo& bubble;
    State& state;
    int index;
  };
  void pass(const Place& place, float time);
  void hold(const Place& place, float time, float length);
  void judge(const Place& place, Judged how);
  void touch(const Place& place, Judged how);
  void slide(const Place& place, Judged how);
  void lift(const Place& place, Judged how);

  const BeatMap& map_;
  const float radius_;
  std::vector<std::vector<State>> states_;  // by measure
};
