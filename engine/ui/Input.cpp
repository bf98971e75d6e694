/*
 * Queues what fingers, keys and the wheel do, and tells it once a frame to the objects concerned.
 * pointerDown() and its like only fill events_; update() hands the events out in order, but may
 * hold back the end of a press. down() adds a Press, move() and beginDrag() change it, and up()
 * removes it and decides whether it was a click. Whoever is told may destroy objects or change
 * these lists, so presses are copied and objects held by Ref.
 */
#include "engine/ui/Input.h"

#include <SDL.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/render/Window.h"
#include "engine/ui/Rect.h"
#include "engine/ui/TextEdit.h"
#include "engine/ui/spaces.h"

namespace engine {

struct Input::Event {
  enum class Kind { Down, Move, Up, Lose, Wheel, KeyDown, KeyUp, Type, Compose, LoseFocus } kind;
  int finger = 0;
  Vec2 position{0};  // on the screen, y up
  int64_t time = 0;
  Key key = Key::None;
  bool control = false, shift = false;
  float notches = 0;
  std::string text{};
  size_t caret = 0;

  bool isEnd() const { return kind == Kind::Up || kind == Kind::Lose; }
  bool isPointer() const { return kind == Kind::Down || kind == Kind::Move || isEnd(); }
};

// A finger that is down, and whose it is.
struct Input::Press {
  int finger = 0;
  int64_t frame = 0;  // of its beginning
  Vec2 start{0}, position{0};
  Ref<Object> touched{}, taker{}, dragger{};
  int64_t time = 0;
  bool inside = true, dragging = false, clicks = true;
  bool isSecond = false, isSecondTap = false;  // of a double tap; on something else than the first
  bool isPast = false;                         // something else lies there by now
};

Input::Input() {
  window().onEvent([this](const SDL_Event& event) { handle(event); });
  loop().on(Phase::Input, [this] { update(); });
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a tap counts, also one that brings the window up
}

Input::~Input() = default;

// --- What happens

static Vec2 fromPicture(float x, float y) { return {x, float(window().height()) - y}; }

void Input::pointerDown(int finger, float x, float y) {
  events_.push_back({Event::Kind::Down, finger, fromPicture(x, y), gameClock().milliseconds()});
}

void Input::pointerMove(int finger, float x, float y) {
  // A quick mouse moves many times a frame; only the last place counts.
  if (!events_.empty() && events_.back().kind == Event::Kind::Move && events_.back().finger == finger)
    events_.pop_back();
  // No way is lost with the dropped ones: pointerFor() measures from the last place told, not from
  // event to event.
  events_.push_back({Event::Kind::Move, finger, fromPicture(x, y), gameClock().milliseconds()});
}

void Input::pointerUp(int finger, float x, float y) {
  events_.push_back({Event::Kind::Up, finger, fromPicture(x, y), gameClock().milliseconds()});
}

void Input::pointerLost(int finger) {
  events_.push_back({Event::Kind::Lose, finger, Vec2(0), gameClock().milliseconds()});
}

void Input::wheel(float notches, float x, float y) {
  Event event{Event::Kind::Wheel, 0, fromPicture(x, y), gameClock().milliseconds()};
  event.notches = notches;
  events_.push_back(event);
}

void Input::keyDown(Key key, bool control, bool shift) {
  Event event{Event::Kind::KeyDown};
  event.key = key;
  event.control = control;
  event.shift = shift;
  events_.push_back(event);
}

void Input::keyUp(Key key) {
  Event event{Event::Kind::KeyUp};
  event.key = key;
  events_.push_back(event);
}

void Input::type(std::string_view text) {
  Event event{Event::Kind::Type};
  event.text = text;
  events_.push_back(event);
}

void Input::compose(std::string_view text, size_t caret) {
  Event event{Event::Kind::Compose};
  event.text = text;
  event.caret = caret;
  events_.push_back(event);
}

void Input::loseFocus() { events_.push_back({Event::Kind::LoseFocus}); }

// --- Whose turn it is

bool Input::mayTell(const Event& event) const {
  if (!event.isEnd()) return true;
  auto press = std::ranges::find(presses_, event.finger, &Press::finger);
  if (press == presses_.end()) return true;
  // A tap may begin and end within one frame. Its end waits for a later frame with a step due, so
  // that a step can see the finger down: down and up in frame 10 are told in 10 and, at the
  // earliest, 11. While time stands still, only the frame counts.
  return press->frame != loop().frames() && (loop().stepDue() || loop().timeScale <= 0);
}

void Input::update() {
  noticeEnds();
  // Key presses and the free wheel last from one update to the next, and an ended finger stays in
  // the list just as long.
  keyPresses_.clear();
  freeWheel_ = 0;
  std::erase_if(fingers_, &Finger::ended);
  for (Finger& finger : fingers_) finger.began = false;

  // What must wait holds back what the same finger did later, and nobody else.
  std::vector<int> waiting;
  for (size_t i = 0; i < events_.size();) {
    if (events_[i].isPointer()) {
      // If the up of finger 1 waits, its next down waits too, or they would be told in the wrong
      // order; finger 2 passes by.
      bool waits = std::ranges::find(waiting, events_[i].finger) != waiting.end();
      if (!waits && !mayTell(events_[i])) {
        waiting.push_back(events_[i].finger);
        waits = true;
      }
      if (waits) {
        ++i;
        continue;
      }
    }
    // Taken out before it is told, since takeWritten() may erase further events meanwhile. That
    // erases only text, and what lies before i are waiting pointer events, so i stays right.
    Event event = std::move(events_[i]);
    events_.erase(events_.begin() + long(i));
    guarded("input", [&] { tell(event); });
  }
  typing.tellPlace();
}

void Input::tell(const Event& event) {
  if (event.finger == kRightButton) return turn(event);
  switch (event.kind) {
    case Event::Kind::Down:
      return down(event);
    case Event::Kind::Move:
      return move(event);
    case Event::Kind::Up:
      return up(event);
    case Event::Kind::Lose:
      return lose(event);
    case Event::Kind::Wheel:
      return turnWheel(event);
    case Event::Kind::KeyDown:
      return pressKey(event);
    case Event::Kind::KeyUp:
      held_[size_t(event.key)] = false;
      return;
    case Event::Kind::Type:
      return typing.write(event.text);
    case Event::Kind::Compose:
      return typing.compose(event.text, event.caret);
    case Event::Kind::LoseFocus:
      return typing.finishWord();
  }
}

// --- Fingers

// Calls all components of the object that are such a target. They may destroy it meanwhile. Whoever has heard
// of a beginning hears of its end, too, also when he is hidden by then.
template <class Target, class Call>
static void tellEach(const Ref<Object>& to, Call call, bool isEnd = false) {
  // Goes by index and tests the object anew each time, since a call may add or remove components,
  // or end the object.
  for (size_t i = 0; to && i < to->components().size(); ++i) {
    Component& component = *to->components()[i];
    if (!component.enabled() && !isEnd) continue;
    if (auto* target = dynamic_cast<Target*>(&component)) guarded("a pointer event", [&] { call(*target); });
  }
}

static TextEditor* editorOf(Object& object) {
  for (auto& component : object.components())
    if (auto* editor = dynamic_cast<TextEditor*>(component.get()); editor && component->enabled())
      return editor;
  return nullptr;
}

static Object* draggerAbove(Object* from, const Pointer& pointer) {
  // The nearest one wins, so an inner list goes before the one around it; one that declines lets
  // the search go on.
  for (Object* each = from; each; each = each->parent())
    for (auto& component : each->components())
      if (auto* target = dynamic_cast<DragTarget*>(component.get()))
        if (component->enabled() && target->takesDrag(pointer)) return each;
  return nullptr;
}

// The result points into presses_ and holds only until that list changes.
Input::Press* Input::pressOf(int finger) {
  auto found = std::ranges::find(presses_, finger, &Press::finger);
  return found == presses_.end() ? nullptr : &*found;
}

// Also moves press.position on, so it must be called once an event: from (10, 10) to (14, 10)
// gives a way of (4, 0), and the next is measured from (14, 10).
Pointer Input::pointerFor(const Event& event, Press& press) {
  Pointer pointer{event.finger, event.position, event.position - press.position, press.start, event.time};
  press.position = event.position;
  return pointer;
}

// Whether the finger is still there. What lies on a button may reach beyond it.
static bool isOn(const Object* taker, const Object* touched, Vec2 pixel) {
  const auto holds = [pixel](const Object* part) {
    return part && part->rect() && part->rect()->contains(pixel);
  };
  return holds(taker) || holds(touched);
}

void Input::down(const Event& event) {
  lose(event);  // nobody has told of its end
  Press press{event.finger, loop().frames(), event.position, event.position};
  press.time = event.time;
  Object* touched = topmostAt(event.position);
  if (touched) {
    press.touched = touched;
    press.taker = takerOf(*touched);
  }
  // Must come before the press is copied into the list, or the copy lacks the marks of a double
  // tap.
  compareWithLast(press);
  presses_.push_back(press);
  fingers_.push_back({event.finger, event.position, event.position, true, false});

  typing.finishWord();
  TextEditor* field = press.taker ? editorOf(*press.taker) : nullptr;
  // A tap elsewhere ends typing, but not the second tap of a double tap whose target the first one
  // brought there.
  if (typing.editor() != field && !isEcho(press)) typing.end(false);
  Pointer pointer = pointerFor(event, press);
  for (Object* each = touched; each && press.taker; each = each->parent())
    tellEach<DragTarget>(each, [&](DragTarget& target) { target.touched(pointer); });
  tellEach<PressTarget>(press.taker, [&](PressTarget& target) { target.pointerDown(pointer); });
  // Looked up again, as pointerDown() may have destroyed the field; until this test the old
  // pointer is only compared, not followed.
  if (press.taker && field && field == editorOf(*press.taker)) typing.begin(*field);
}

void Input::move(const Event& event) {
  for (Finger& finger : fingers_)
    if (finger.id == event.finger) finger.position = event.position;
  Press* found = pressOf(event.finger);
  if (!found) return;
  Press press = *found;  // the list may change while others are told
  Pointer pointer = pointerFor(event, press);
  // Comes before the test for inside: a drag that begins here may switch clicks off, and has then
  // already told the taker that the finger left.
  if (!press.dragging) beginDrag(press, pointer);
  bool inside = isOn(press.taker.get(), press.touched.get(), event.position);
  if (inside != press.inside && press.clicks) {
    press.inside = inside;
    tellEach<PressTarget>(press.taker, [&](PressTarget& target) { target.pointerInside(inside); });
  }
  // The move that begins a drag is told twice, as dragBegan() and as the first dragged().
  if (press.dragging)
    tellEach<DragTarget>(press.dragger, [&](DragTarget& target) { target.dragged(pointer); });
  if (Press* still = pressOf(event.finger)) *still = press;
}

void Input::beginDrag(Press& press, const Pointer& pointer) {
  constexpr float kWobble = 20;  // canvas units, a good millimetre on a phone: so far may a tap move
  press.dragger = draggerAbove(press.touched.get(), pointer);
  // At 2 pixels a unit the finger must be more than 40 pixels from where it began, unless the
  // dragger wants to start at once.
  bool due = glm::distance(pointer.position, press.start) > kWobble * pixelsPerUnit();
  tellEach<DragTarget>(press.dragger, [&](DragTarget& target) { due = due || target.dragsAtOnce(); });
  if (!press.dragger || !due) return;  // later, another way may suit somebody
  press.dragging = true;
  if (press.dragger != press.taker && press.clicks) {  // the list moves, so the button is not meant
    press.clicks = false;
    tellEach<PressTarget>(press.taker, [&](PressTarget& target) { target.pointerInside(false); });
  }
  tellEach<DragTarget>(press.dragger, [&](DragTarget& target) { target.dragBegan(pointer); });
}

// The holder is remembered for isEcho() until the next click that counts. A finger already down
// where the holder now lies on top loses its click, since it touched what was there before.
void Input::moved(Object& holder) {
  if (std::ranges::find(moved_, &holder, &Ref<Object>::get) == moved_.end()) moved_.emplace_back(holder);
  for (Press& each : presses_) {
    const Object* const top = topmostAt(each.position);
    each.isPast |= top && top->isBelow(holder);
  }
}

// Another button beside the first one is meant, however soon it comes.
void Input::compareWithLast(Press& press) {
  constexpr int64_t kDoubleTap = 400;  // ms
  constexpr float kNear = 40;          // canvas units
  // Times are those of the touch, not of the release: touches at 1000 and 1300 ms can form a
  // double tap, at 1000 and 1400 no longer.
  isDoubleTap_ = press.isSecond = press.time - clickTime_ < kDoubleTap &&
                                  glm::distance(press.start, clickedAt_) < kNear * pixelsPerUnit();
  const bool isOther = press.isSecond && clicked_ != press.taker;
  // Looks at the place of the first tap. If its taker can still be hit there, the finger went to
  // another button and the tap counts as a new one; if it is gone or covered, this is a second
  // tap.
  Object* const now = isOther ? topmostAt(clickedAt_) : nullptr;
  isSecondTap_ = press.isSecondTap = isOther && !(now && clicked_ && takerOf(*now) == clicked_);
}

// The second tap of a double tap, on something that the first one has uncovered, brought there or changed.
bool Input::isEcho(const Press& press) const {
  return press.isSecondTap || (press.isSecond && std::ranges::any_of(moved_, [&](const Ref<Object>& holder) {
                                 return holder && press.taker && press.taker->isBelow(*holder);
                               }));
}

bool Input::clicks(const Press& press) {
  // Notes also a tap that will not click, so that a third one is measured from the second.
  clickTime_ = press.time;
  if (press.dragging) forgetTap();  // the next one is the first
  clickedAt_ = press.start;
  if (!press.isSecondTap) clicked_ = press.taker;  // the third one is still for that
  if (press.isPast || isEcho(press)) return false;
  moved_.clear();
  return true;
}

// Half the least number, so that subtracting it from a time can't overflow, while the difference
// stays far above the limit for a double tap.
void Input::forgetTap() { clickTime_ = INT64_MIN / 2; }

void Input::up(const Event& event) {
  for (Finger& finger : fingers_)
    if (finger.id == event.finger) finger.position = event.position, finger.ended = true;
  Press* found = pressOf(event.finger);
  if (!found) return;
  Press press = *found;
  // Taken out before anybody is told, so that a callback that looks for this finger finds no
  // press.
  presses_.erase(presses_.begin() + (found - presses_.data()));
  Pointer pointer = pointerFor(event, press);
  bool inside = isOn(press.taker.get(), press.touched.get(), event.position);
  const auto up = [&](PressTarget& target) { target.pointerUp(pointer); };
  tellEach<PressTarget>(press.taker, up, true);
  // The order is pointerUp, click, dragEnded. clicks() stands last in the test because it changes
  // the memory of taps, which a release outside must not do.
  if (press.clicks && inside && clicks(press))
    tellEach<PressTarget>(press.taker, [&](PressTarget& target) { target.click(pointer); });
  const auto end = [&](DragTarget& target) { target.dragEnded(pointer); };
  if (press.dragging) tellEach<DragTarget>(press.dragger, end, true);
}

void Input::lose(Event event) {
  Press* const press = pressOf(event.finger);
  if (!press) return;
  press->clicks = false;
  event.position = press->position;
  // Copied, since the callback may change presses_ and leave the pointer dangling; up() looks the
  // press up anew.
  const Ref<Object> taker = press->taker;
  tellEach<PressTarget>(taker, [](PressTarget& target) { target.pointerInside(false); });
  up(event);
}

void Input::turn(const Event& event) {
  if (event.kind == Event::Kind::Down) turned_ = topmostAt(event.position);
  // Every event sets turnedTo_, so the first move after a down is measured from that down.
  const Vec2 by = event.position - std::exchange(turnedTo_, event.position);
  if (event.kind == Event::Kind::Move)
    tellEach<DragTarget>(turned_, [&](DragTarget& target) { target.turned(by); });
  if (event.isEnd()) turned_ = {};
}

void Input::turnWheel(const Event& event) {
  // Goes up from the topmost object until a target takes it; what nobody takes adds up in
  // freeWheel_ for this frame.
  for (Object* each = topmostAt(event.position); each; each = each->parent())
    for (auto& component : each->components())
      if (auto* target = dynamic_cast<WheelTarget*>(component.get()))
        if (component->enabled() && target->wheel(event.notches)) return;
  freeWheel_ += event.notches;
}

// --- Keys

void Input::pressKey(const Event& event) {
  // A key counts as held even when the text field uses it, but only one that the field leaves
  // becomes a press.
  held_[size_t(event.key)] = true;
  if (!typing.press(event.key, event.control, event.shift))
    keyPresses_.push_back({event.key, event.control, event.shift});
}

// What the input method has made of its word. The system tells it after the key, the tap or the other window
// that has ended the word.
std::string Input::takeWritten() {
  // A composition with text in it stops the search, and nothing is taken then: what is typed after
  // it belongs to another word.
  auto next = std::ranges::find_if(events_, [](const Event& event) {
    return event.kind == Event::Kind::Type || (event.kind == Event::Kind::Compose && !event.text.empty());
  });
  std::string written;
  // Erased here, or update() would write it a second time.
  for (; next != events_.end() && next->kind == Event::Kind::Type; next = events_.erase(next))
    written += next->text;
  return written;
}

bool Input::pressed(Key key) const {
  return std::ranges::find(keyPresses_, key, &KeyPress::key) != keyPresses_.end();
}

static float axis(const Input& input, Key less, Key more, Key lessToo, Key moreToo) {
  auto held = [&](Key a, Key b) { return input.held(a) || input.held(b) ? 1.f : 0.f; };
  // Opposite keys cancel out, two for the same direction still give 1, and while a text is edited
  // the keys move nothing.
  return input.typing.editor() ? 0 : held(more, moreToo) - held(less, lessToo);
}
float Input::axisX() const { return axis(*this, Key::Left, Key::Right, Key::A, Key::D); }
float Input::axisY() const { return axis(*this, Key::Down, Key::Up, Key::S, Key::W); }

}  // namespace engine
