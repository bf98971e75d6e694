#pragma once
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Typing.h"

union SDL_Event;

namespace engine {

enum class Key : uint8_t {
  // clang-format off
  None, Escape, Enter, Space, Backspace, Delete, Tab, Left, Right, Up, Down, Home, End,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Count
  // clang-format on
};
Key keyNamed(std::string_view name);  // "escape", "a", "f5"; throws when there is no such key

// What fingers, wheel and keys do, from the window or from a test alike, and who is told of it. It is handed
// on at the beginning of the next frame.
//
// A release is told only in a frame with a physics step, and never in that of its press, so that every reader
// sees both.
class Input {
 public:
  Input();
  ~Input();

  // --- What happens. Places are pixels as in a picture: y counts down from the top.
  static constexpr int kRightButton = -1;  // the mouse with it, as a finger
  void pointerDown(int finger, float x, float y);
  void pointerMove(int finger, float x, float y);
  void pointerUp(int finger, float x, float y);
  void pointerLost(int finger);  // it has gone, and nobody tells where: it ends, and clicks nothing
  void wheel(float notches, float x, float y);  // positive: away from the hand, towards the top of a list
  void keyDown(Key key, bool control = false, bool shift = false);
  void keyUp(Key key);
  void key(Key key, bool control = false, bool shift = false) {
    keyDown(key, control, shift);
    keyUp(key);
  }
  void type(std::string_view text);
  void compose(std::string_view text, size_t caret);  // what the system's input method is at work on
  void loseFocus();                                   // the player went to another window
  void handle(const SDL_Event& event);
  bool pending() const { return !events_.empty(); }  // something has not been told yet

  // --- For whoever reads input itself
  struct Finger {
    int id = 0;
    Vec2 position{0}, start{0};         // on the screen, in pixels, y up
    bool began = false, ended = false;  // in this frame
  };
  const std::vector<Finger>& fingers() const { return fingers_; }
  float freeWheel() const { return freeWheel_; }  // in this frame, when nothing in the UI took it
  struct KeyPress {
    Key key;
    bool control, shift;
  };
  // What went down in this frame and was not typed, in its order.
  const std::vector<KeyPress>& keyPresses() const { return keyPresses_; }
  bool pressed(Key key) const;
  bool held(Key key) const { return held_[size_t(key)]; }
  float axisX() const;  // arrow keys or A and D: -1, 0, 1
  float axisY() const;

  // Other things lie in `holder` now, perhaps under the finger, or it is a button that means something else
  // now. A finger that is down there presses nothing more, and neither does the second tap of a double tap.
  void moved(Object& holder);
  // The finger that went down last is the second tap of a double tap on something else. That has gone, and
  // what lay behind it isn't meant.
  bool isSecondTap() const { return isSecondTap_; }
  // It is one on whatever: what a tap opens, the second doesn't close.
  bool isDoubleTap() const { return isDoubleTap_; }
  void forgetTap();  // the next one is none, however soon it comes

  Typing typing{[this] { return takeWritten(); }};

 private:
  struct Event;
  struct Press;
  void update();
  bool mayTell(const Event& event) const;
  void tell(const Event& event);
  void down(const Event& event);
  void move(const Event& event);
  void up(const Event& event);
  void lose(Event event);
  void beginDrag(Press& press, const Pointer& pointer);
  void turn(const Event& event);
  void turnWheel(const Event& event);
  void pressKey(const Event& event);
  std::string takeWritten();
  void compareWithLast(Press& press);
  bool isEcho(const Press& press) const;
  bool clicks(const Press& press);
  static Pointer pointerFor(const Event& event, Press& press);
  Press* pressOf(int finger);
  int fingerOf(int64_t touch);
  void pressMouse(uint32_t button, bool isDown, float x, float y);
  void noticeEnds();
  void loseMouse();
  void turnAway(uint8_t windowEvent);

  std::deque<Event> events_;
  std::vector<Press> presses_;
  std::vector<Finger> fingers_;
  Vec2 clickedAt_{0};  // the last time
  int64_t clickTime_ = INT64_MIN / 2;
  Ref<Object> clicked_;
  bool isDoubleTap_ = false, isSecondTap_ = false;
  std::vector<Ref<Object>> moved_;  // since then
  static constexpr int64_t kNoTouch = -1;
  std::vector<int64_t> touches_;  // the system's numbers of the fingers 1, 2, ...
  uint32_t buttons_ = 0;          // of the mouse that are down, a bit each
  uint32_t heldOutside_ = 0;      // that were when the player turned away, and have been ever since
  std::vector<KeyPress> keyPresses_;
  bool held_[size_t(Key::Count)] = {};
  float freeWheel_ = 0;
  Ref<Object> turned_;  // by the right button
  Vec2 turnedTo_{0};
};

inline Input& input() { return single<Input>(); }

// --- Who lies where

// The topmost thing that a finger at this place of the screen (pixels, y up) would touch, or none.
Object* topmostAt(Vec2 pixel);

// Who is told of a press on this: itself, or the nearest above it.
Object* takerOf(Object& touched);

// Where on the screen a finger has to go down to reach `object`. Throws with the reason when it can not: it
// is inactive, off the screen, or covered, and by what.
Vec2 placeToTouch(Object& object);

}  // namespace engine
