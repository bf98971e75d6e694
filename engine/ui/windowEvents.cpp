/*
 * Turns SDL's events into Input's own terms: numbered fingers, keys, typed text and composed text.
 * Mouse and touch share the same pointer calls, and the mouse events that SDL makes out of touches
 * are dropped, so that one finger doesn't count twice. buttons_ holds the mouse buttons taken to
 * be down; heldOutside_ holds those that were down when the mouse was lost, whose release may
 * never be told.
 */
#include <SDL.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/utf8.h"
#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/plainKeys.h"

namespace engine {

// Read in both directions: keyNamed searches it by name, keyFor by key code. A key may have
// several rows, as Escape has.
static constexpr struct {
  Key key;
  SDL_Keycode code;
  std::string_view name;
} kKeys[] = {
    {Key::Escape, SDLK_ESCAPE, "escape"},
    {Key::Escape, SDLK_AC_BACK, "back"},
    {Key::Enter, SDLK_RETURN, "enter"},
    {Key::Enter, SDLK_KP_ENTER, "return"},
    {Key::Space, SDLK_SPACE, "space"},
    {Key::Backspace, SDLK_BACKSPACE, "backspace"},
    {Key::Delete, SDLK_DELETE, "delete"},
    {Key::Tab, SDLK_TAB, "tab"},
    {Key::Left, SDLK_LEFT, "left"},
    {Key::Right, SDLK_RIGHT, "right"},
    {Key::Up, SDLK_UP, "up"},
    {Key::Down, SDLK_DOWN, "down"},
    {Key::Home, SDLK_HOME, "home"},
    {Key::End, SDLK_END, "end"},
};

Key keyNamed(std::string_view name) {
  for (auto& each : kKeys)
    if (each.name == name) return each.key;
  // Counts on from Key::A, so the enum must hold the letters in a row, and likewise F1 to F12: "c"
  // gives Key::A + 2.
  if (name.size() == 1 && name[0] >= 'a' && name[0] <= 'z') return Key(int(Key::A) + name[0] - 'a');
  for (int i = 1; i <= 12; ++i)
    if (name == "f" + std::to_string(i)) return Key(int(Key::F1) + i - 1);
  throw std::invalid_argument("no such key: " + std::string(name));
}

// Where the caret stands in what is composed. Some input methods tell a length below zero.
static size_t caretOf(int start, int length) { return size_t(std::max(start, 0) + std::max(length, 0)); }

static Key keyFor(SDL_Keycode code) {
  for (auto& each : kKeys)
    if (each.code == code) return each.key;
  if (code >= SDLK_a && code <= SDLK_z) return Key(int(Key::A) + code - SDLK_a);
  if (code >= SDLK_F1 && code <= SDLK_F12) return Key(int(Key::F1) + code - SDLK_F1);
  return Key::None;
}

// The player, or the mouse alone, goes to another window. That one hears where a button is let go.
void Input::turnAway(uint8_t event) {
  switch (event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
      loseFocus();
      return loseMouse();
    case SDL_WINDOWEVENT_HIDDEN:
      // The ends of these touches may never be told, so each finger is given up here. Slot 0 is
      // finger 1.
      for (size_t i = 0; i < touches_.size(); ++i)
        if (touches_[i] != kNoTouch) pointerLost(int(i) + 1);
      touches_.clear();
      return loseMouse();
    case SDL_WINDOWEVENT_LEAVE:  // not while it drags: then it is followed beyond the edge
      return loseMouse();
  }
}

// The mouse is finger 0; those of a touch screen get the lowest free numbers from 1.
int Input::fingerOf(int64_t touch) {
  // A known touch keeps its number, a new one takes a freed slot before the list grows: with
  // fingers 1, 2 and 3 down and 2 lifted, the next touch is 2 again.
  auto found = std::ranges::find(touches_, touch);
  if (found == touches_.end()) found = std::ranges::find(touches_, kNoTouch);
  if (found == touches_.end()) found = touches_.insert(found, kNoTouch);
  *found = touch;
  return int(found - touches_.begin()) + 1;
}

static int fingerOn(uint32_t button) { return button == SDL_BUTTON_LMASK ? 0 : Input::kRightButton; }

// Where a button is let go over another window, nobody tells. The next press then comes as an end alone.
void Input::pressMouse(uint32_t button, bool isDown, float x, float y) {
  // Both are worked out from the masks as they were, before the next lines change them.
  const bool isOver = heldOutside_ & button, isNew = isDown || !(buttons_ & button);
  heldOutside_ &= ~button;
  buttons_ = isDown ? buttons_ | button : buttons_ & ~button;
  // The end of a press that was already given up in loseMouse; it must not count as a click.
  if (isOver && !isDown) return;
  // An end without a known press makes up the press first, so that the click isn't lost.
  if (isNew) pointerDown(fingerOn(button), x, y);
  if (!isDown) pointerUp(fingerOn(button), x, y);
}

void Input::noticeEnds() {
  // Forgets buttons that were let go elsewhere in the meantime. Else the end of a later press
  // would be swallowed as theirs.
  if (heldOutside_) heldOutside_ &= SDL_GetGlobalMouseState(nullptr, nullptr);
}

void Input::loseMouse() {
  for (const uint32_t button : {SDL_BUTTON_LMASK, SDL_BUTTON_RMASK})
    if (buttons_ & button) pointerLost(fingerOn(button));
  // Moves the held buttons from one mask to the other, so that a second call gives up nothing
  // twice.
  heldOutside_ |= std::exchange(buttons_, 0);
}

void Input::handle(const SDL_Event& event) {
  auto width = float(window().width()), height = float(window().height());
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      const uint32_t button = SDL_BUTTON(event.button.button);
      // SDL_BUTTON makes a bit of the button's number, 1 for the left and 4 for the right one;
      // other buttons are ignored.
      if (event.button.which != SDL_TOUCH_MOUSEID && (button & (SDL_BUTTON_LMASK | SDL_BUTTON_RMASK)))
        pressMouse(button, event.type == SDL_MOUSEBUTTONDOWN, float(event.button.x), float(event.button.y));
      return;
    }
    case SDL_MOUSEMOTION: {
      if (event.motion.which == SDL_TOUCH_MOUSEID) return;
      const auto x = float(event.motion.x), y = float(event.motion.y);
      // Pressed again, of which only the end will be told?
      if (uint32_t untold = event.motion.state & ~buttons_ & ~heldOutside_) {
        // The event may be older than the buttons' present state, so only those that are still
        // down count as pressed.
        untold &= SDL_GetGlobalMouseState(nullptr, nullptr);
        for (const uint32_t button : {SDL_BUTTON_LMASK, SDL_BUTTON_RMASK})
          if (untold & button) pressMouse(button, true, x, y);
      }
      // While the right button is held, movement belongs to its finger, even if the left one is
      // down too.
      return pointerMove(fingerOn(buttons_ & SDL_BUTTON_RMASK ? SDL_BUTTON_RMASK : SDL_BUTTON_LMASK), x, y);
    }
    case SDL_FINGERDOWN:
      // SDL gives a touch as a fraction of the window: 0.5 across a width of 1920 is pixel 960.
      return pointerDown(fingerOf(event.tfinger.fingerId), event.tfinger.x * width, event.tfinger.y * height);
    case SDL_FINGERMOTION:
      return pointerMove(fingerOf(event.tfinger.fingerId), event.tfinger.x * width, event.tfinger.y * height);
    case SDL_FINGERUP: {
      int finger = fingerOf(event.tfinger.fingerId);
      // Emptied rather than erased, so that the other fingers keep their numbers.
      touches_[size_t(finger) - 1] = kNoTouch;
      return pointerUp(finger, event.tfinger.x * width, event.tfinger.y * height);
    }
    case SDL_MOUSEWHEEL: {
      int x = 0, y = 0;
      SDL_GetMouseState(&x, &y);
      return wheel(event.wheel.preciseY, float(x), float(y));
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      Key key = keyFor(event.key.keysym.sym);
      if (key == Key::None) return;
      // A key that is held repeats only what is typed.
      if (event.type == SDL_KEYUP)
        keyUp(key);
      else if (!event.key.repeat || typing.editor())
        keyDown(key, event.key.keysym.mod & KMOD_CTRL, event.key.keysym.mod & KMOD_SHIFT);
      return;
    }
    // These come only while usePlainKeys has them switched on.
    case SDL_SYSWMEVENT:
      if (const std::string text = textOfKey(event); !text.empty()) type(text);
      return;
    case SDL_TEXTINPUT:
      return type(event.text.text);
    case SDL_TEXTEDITING:
      return compose(event.edit.text, caretOf(event.edit.start, event.edit.length));
    case SDL_TEXTEDITING_EXT:  // a long one
      compose(event.editExt.text, caretOf(event.editExt.start, event.editExt.length));
      // SDL leaves the long text to whoever receives the event, so it is freed here, once compose
      // is done with it.
      return SDL_free(event.editExt.text);
    case SDL_WINDOWEVENT:
      return turnAway(event.window.event);
  }
}

}  // namespace engine
