/*
 * A field to type into: TextEdit holds the text, the caret and the selection, and show() brings
 * the children, the picture and the scrolling in line with it. Whether the field is selected isn't
 * stored here but asked of the Typing in Input, which calls back through edited(), editBegan(),
 * editEnded() and leaveFor(). Positions are counted in typed characters; shownPosition() and
 * typedPosition() convert them where a rich text stands in place of the typed one. draw() adds the
 * selection, the line under a composition and the caret.
 */
#include "engine/ui/InputField.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/utf8.h"
#include "engine/templates/Reader.h"
#include "engine/text/shaping.h"
#include "engine/ui/Input.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Theme.h"

namespace engine {

// The caret is there for 32 frames and away for the next 32.
static constexpr int kBlinkFrames = 32;

// Const callers such as positionAt() may make the child too. It has to be woken by hand only when
// the field is awake already.
Label& InputField::child(const char* name) const {
  if (Object* found = object().find(name)) return found->need<Label>();
  Object& made = Object::make(name, &object(), object().layer);
  auto& label = static_cast<Label&>(made.attach(newComponent<Label>()));
  made.rect()->anchorTo("stretch");
  made.rect()->setOffsets({28, 4, 28, 4});
  label.setWrap(false);
  if (awake()) made.wake();
  return label;
}

void InputField::created() {
  auto* picture = object().get<Picture>();
  if (picture && picture->style().empty() && !picture->sprite()) picture->setStyle("input");
  Label& hint = child("Placeholder");
  if (!hint.ownColor()) hint.setColor(rgb(0x8f89ad));
  hint.setCut(true);
  child("Text");
  show();
}

// --- Values

void InputField::setText(std::string_view text) {
  edit_.setText(text);
  show();
}

std::string InputField::placeholder() const {
  Object* hint = object().find("Placeholder");
  return hint ? hint->need<Label>().text() : std::string();
}

void InputField::setPlaceholder(std::string_view text) { child("Placeholder").setText(text); }

// The label reads tags only while there is such a function; an empty one turns it back to plain
// text.
void InputField::setShown(std::function<std::string(const std::string&)> shown) {
  shown_ = std::move(shown);
  child("Text").setRich(bool(shown_));
  show();
}

void InputField::setKind(Kind kind) {
  edit_.kind = kind;
  show();
}

void InputField::setInteractable(bool interactable) {
  interactable_ = interactable;
  // interactable_ is false by now, so an end action that calls select() can't begin anew.
  if (!interactable) leave();
  show();
}

// --- Editing

void InputField::select() {
  if (interactable_ && object().active()) input().typing.begin(*this);
}

void InputField::leave() {
  // Without the question this would end the typing in another field.
  if (selected()) input().typing.end(false);
}

bool InputField::selected() const {
  auto* made = singleIfMade<Input>();
  return made && made->typing.editor() == this;
}

size_t InputField::positionAt(Vec2 pixel) const {
  const Label& label = child("Text");
  const Area area = label.rect().area();
  // The text block counts from the top left corner of the label, with y up.
  const Vec2 point = label.rect().fromScreen(pixel) - Vec2(area.min.x, area.max.y);
  return typedPosition(label.placed().positionAt(point));
}

// Twice selects a word.
void InputField::pointerDown(const Pointer& pointer) {
  constexpr int64_t kTwice = 400;  // ms
  const bool isSecond = selected() && pointer.time - pressed_ < kTwice;
  // After a second press the next one is a first again: of presses at 1000, 1300 and 1500 ms, the
  // one at 1300 selects a word and the one at 1500 sets the caret. Half of INT64_MIN keeps the
  // subtraction above from overflowing.
  pressed_ = isSecond ? INT64_MIN / 2 : pointer.time;
  const size_t position = positionAt(pointer.position);
  isSecond ? edit_.selectWord(position) : edit_.setCaret(position);
  edited(false);
}

// The mouse selects; a finger moves the list that the field lies in.
bool InputField::takesDrag(const Pointer& pointer) { return pointer.finger == 0 && selected(); }

void InputField::dragged(const Pointer& pointer) {
  edit_.setCaret(positionAt(pointer.position), true);
  edited(false);
}

void InputField::edited(bool textChanged) {
  show();
  if (textChanged && changed_) {
    // A copy, since the action may put another in its place while it runs. It may also call
    // setText(), which doesn't come back here.
    auto action = changed_;
    guarded("an input field", [&] { action(text()); });
  }
}

void InputField::editBegan() { show(); }

void InputField::editEnded(bool submitted) {
  show();
  auto action = ended_;
  if (action) guarded("an input field", [&] { action(submitted); });
}

// Among those that can be reached: others may lie behind a window.
void InputField::leaveFor(bool isBack) {
  std::vector<InputField*> fields;
  const auto take = [&](Object& each) {
    auto* const field = each.get<InputField>();
    if (!field || !field->interactable() || !each.active()) return;
    // A field whose center is off the screen or covered by something else is left out.
    const Object* const top = topmostAt(field->rect().onScreen().center());
    if (top && top->isBelow(each)) fields.push_back(field);
  };
  for (auto& each : scene().top()) each->visit(take);
  const auto self = std::ranges::find(fields, this);
  if (self == fields.end() || fields.size() == 1) return;
  // A step back is size - 1 forward, as the numbers are unsigned: of three fields, the first goes
  // back to (0 + 2) % 3, the last.
  const size_t step = isBack ? fields.size() - 1 : 1;
  InputField& next = *fields[(size_t(self - fields.begin()) + step) % fields.size()];
  next.edit_.selectAll();
  next.select();
}

void InputField::becameDisabled() { leave(); }

// --- Looks

void InputField::show() {
  // The caret is visible right after every change, wherever the blinking was.
  blink_ = 0;
  changed();
  if (!awake()) return;
  Label& label = child("Text");
  label.setText(shown_ ? shown_(edit_.shown()) : edit_.shown());
  // Judged by what the label shows, so a composition hides the placeholder before anything is
  // typed.
  child("Placeholder").object().setActive(label.text().empty());
  if (auto* picture = object().get<Picture>())
    picture->setState(!interactable_ ? Picture::State::Disabled
                      : selected()   ? Picture::State::Pressed
                                     : Picture::State::Normal);

  // A text that is too long moves, so that the caret stays in sight; one that is left shows its beginning.
  float before = scrolled_, width = label.rect().width();
  if (!selected() || label.preferredWidth() <= width) {
    scrolled_ = 0;
  } else {
    float caret = caretArea(edit_.shownCaret()).center().x - label.rect().area().min.x;
    // The caret has to lie between scrolled_ and scrolled_ + width. With a width of 300 and a text
    // of 500, a caret at 420 moves 0 to 120; back at 100, it moves 120 to 100. The second clamp
    // leaves no gap behind a text that got shorter: at 400 it allows 100 at most.
    scrolled_ = std::clamp(scrolled_, caret - width, caret);
    scrolled_ = std::clamp(scrolled_, 0.f, std::max(label.preferredWidth() - width, 0.f));
  }
  // Only the difference is applied, so the place the label had from elsewhere stays.
  label.rect().setAnchoredX(label.rect().anchored().x + before - scrolled_);
}

// What is shown has joiners that nobody has typed: they break up tags.
static constexpr char32_t kJoiner = 0x2060;

// Goes past the joiners that follow the last counted letter. With "a", a joiner and "b", 1 becomes
// 2 and 2 becomes 3.
size_t InputField::shownPosition(size_t typed) const {
  if (!shown_) return typed;
  const std::u32string letters = readTags(child("Text").text(), 1).characters;
  size_t position = 0;
  for (; position < letters.size() && (typed > 0 || letters[position] == kJoiner); ++position)
    if (letters[position] != kJoiner) --typed;
  return position;
}

// Takes away the joiners in front: in the same example 1 and 2 both become 1. `shown` must not
// exceed the number of letters.
size_t InputField::typedPosition(size_t shown) const {
  if (!shown_) return shown;
  const std::u32string letters = readTags(child("Text").text(), 1).characters;
  return shown - size_t(std::count(letters.begin(), letters.begin() + std::ptrdiff_t(shown), kJoiner));
}

Area InputField::caretArea(size_t typed) const {
  const size_t position = shownPosition(typed);
  const Label& label = child("Text");
  const TextBlock& block = label.placed();
  const TextLine& line = block.lines()[block.lineOf(position)];
  Area area = label.rect().area();
  Vec2 corner(area.min.x + block.caretX(position), area.max.y);
  return {corner + Vec2(0, line.bottom), corner + Vec2(3, line.top)};
}

Area InputField::typingArea() const {
  const Label& label = child("Text");
  Area caret = caretArea(edit_.caret());
  Vec2 low(label.object().toWorld({caret.min, 0})), high(label.object().toWorld({caret.max, 0}));
  Area whole = rect().onScreen();
  // The caret of a scrolled text may lie outside the field; its x is held within.
  return {{std::clamp(low.x, whole.min.x, whole.max.x), low.y},
          {std::clamp(high.x, whole.min.x, whole.max.x), high.y}};
}

void InputField::frame() {
  // Repaints only when the caret appears or goes, not in each frame.
  if (selected() && ++blink_ % kBlinkFrames == 0) changed();
}

// A long text must not stick out.
void InputField::surround(PaintState& state) const { state.inside = rect().onScreen(); }

void InputField::draw(Painter& painter) {
  if (!selected()) return;
  const Label& label = child("Text");
  // caretArea() is in the space of the label, which scrolls; painting is in that of the field.
  Vec2 shift = Vec2(label.object().localPosition());
  auto mark = [&](Area area, Color color) {
    area = area.moved(shift).shared(rect().area().grown(-8));
    painter.picture(nullptr, area, {}, color);
  };
  // Takes its height from the first position, so both have to be on one line.
  auto between = [&](size_t from, size_t to) {
    Area area = caretArea(from);
    area.max.x = caretArea(to).max.x;
    return area;
  };
  if (edit_.selectionBegin() != edit_.selectionEnd())
    mark(between(edit_.selectionBegin(), edit_.selectionEnd()), rgb(0x6d4df2, 0.25f));
  if (!edit_.composing().empty()) {
    // The composition stands in the shown text from the typed caret on, so its length in
    // characters gives the end.
    Area line = between(edit_.caret(), edit_.caret() + countCharacters(edit_.composing()));
    mark({{line.min.x, line.min.y}, {line.max.x, line.min.y + 3}}, theme::kAccent);
  }
  const Vec2 aside(edit_.text().empty() ? -5 : 0, 0);  // of what stands there as long as nothing is typed
  if (blink_ / kBlinkFrames % 2 == 0) mark(caretArea(edit_.shownCaret()).moved(aside), theme::kAccent);
}

template <>
inline constexpr Choice<TextEdit::Kind> choices<TextEdit::Kind>[] = {{"text", TextEdit::Kind::Text},
                                                                     {"number", TextEdit::Kind::Number},
                                                                     {"password", TextEdit::Kind::Password}};

static const Registered<InputField> registered(
    "InputField",
    {
        field("kind", &InputField::kind, &InputField::setKind),
        field("limit", &InputField::limit, &InputField::setLimit),
        field("interactable", &InputField::interactable, &InputField::setInteractable),
        field("placeholder", &InputField::placeholder, &InputField::setPlaceholder),
        field("text", &InputField::text, &InputField::setText),
    },
    {"Rect", "Picture"});

}  // namespace engine
