#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/TextEdit.h"

union SDL_Event;

namespace engine {

enum class Key : uint8_t {
  None,
  Escape,
  Enter,
  Space,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Tab,
  F1,
  F2,
  F3,
  F4,
  F5,
  F6,
  F7,
  F8,
  F9,
  F10,
  F11,
  F12,
  A,
  B,
  C,
  D,
  E,
  F,
  G,
  H,
  I,
  J,
  K,
  L,
  M,
  N,
  O,
  P,
  Q,
  R,
  S,
  T,
  U,
  V,
  W,
  X,
  Y,
  Z,
  Count
};
Key keyNamed(std::string_view name);  // "escape", "a", "f5"; none when there is no such key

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
  void pointerDown(int finger, float x, float y);
  void pointerMove(int finger, float x, float y);
  void pointerUp(int finger, float x, float y);
  void wheel(float notches, float x, float y);  // positive turns away from the hand and shows what is above
  void keyDown(Key key, bool control = false);
  void keyUp(Key key);
  void key(Key key, bool control = false) { keyDown(key, control), keyUp(key); }
  void type(std::string_view text);
  void compose(std::string_view text, size_t caret);  // the system's input method is at work on this
  void handle(const SDL_Event& event);

  // --- For whoever reads input itself
  struct Finger {
    int id = 0;
    Vec2 position{0}, start{0};         // on the screen, in pixels, y up
    bool began = false, ended = false;  // in this frame
  };
  const std::vector<Finger>& fingers() const { return fingers_; }
  float freeWheel() const { return freeWheel_; }  // in this frame, when nothing in the UI took it
  bool pressed(Key key) const {
    return pressed_[size_t(key)];
  }  // went down in this frame, and nobody typed it
  bool held(Key key) const { return held_[size_t(key)]; }
  float axisX() const;  // arrow keys or A and D: -1, 0, 1
  float axisY() const;

  // --- Typing goes to one place at a time.
  TextEditor* editor() const { return editor_; }
  void edit(TextEditor* editor);  // the one before ends first
  void endEdit(bool submitted);

 private:
  struct Event;
  struct Press;
  void update();
  bool deliver(const Event& event);
  void down(const Event& event);
  void move(const Event& event);
  void up(const Event& event);
  void turnWheel(const Event& event);
  void pressKey(const Event& event);
  void editChanged(bool textChanged);

  std::deque<Event> events_;
  std::vector<Press> presses_;
  std::vector<Finger> fingers_;
  bool pressed_[size_t(Key::Count)] = {}, held_[size_t(Key::Count)] = {};
  float freeWheel_ = 0;
  TextEditor* editor_ = nullptr;
};

inline Input& input() { return single<Input>(); }

// --- Who lies where

// The topmost thing that a finger at this place of the screen would touch, or none.
Object* topmostAt(Vec2 pixel);

// Where a finger has to go down to reach `object`. Throws with the reason when it can not: it is inactive,
// off the screen, or covered (and by what).
Vec2 placeToTouch(const Object& object);

}  // namespace engine
