/*
 * Turns what a finger does into a look and into calls. Pointer events set held_, from which show()
 * picks the picture's state and frame() moves sink_, which surround() turns into a slight
 * shrinking; a click ends in press(), which runs the actions and then the wired call.
 * PointerEvents has no look and passes an event on to the actions that asked for its kind.
 */
#include "engine/ui/Button.h"

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/utf8.h"
#include "engine/templates/Reader.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Label.h"
#include "engine/ui/PaintState.h"
#include "engine/ui/Theme.h"

namespace engine {

void Button::setOnClick(Action action) {
  actions_.clear();
  addOnClick(std::move(action));
}

void Button::addOnClick(Action action) {
  if (action) actions_.push_back(std::move(action));
}

void Button::press() {
  // Calls from code pass the same test as a tap: nothing happens while it is switched off or its
  // object is inactive.
  if (!interactable_ || !object().active()) return;
  // A click may destroy the button, or give it other actions.
  auto actions = actions_;
  for (auto& action : actions) guarded("a button", action);
  guarded("a button", wired_);
}

void Button::setInteractable(bool interactable) {
  if (interactable == interactable_) return;
  interactable_ = interactable;
  show();
}

void Button::setCaption(std::string_view text) {
  Object* child = object().find("Text");
  if (!child) {
    child = &Object::make("Text", &object(), object().layer);
    auto& label = static_cast<Label&>(child->attach(newComponent<Label>()));
    child->rect()->anchorTo("stretch");
    child->rect()->setOffsets({14, 8, 14, 2});
    label.setStyle("strong");
    label.setAlign(Label::Across::Center, Label::Down::Middle);
    label.setShrink(true);
    // The size is taken from the style once, when the child is made; an existing child keeps its
    // own and only gets the text.
    auto* picture = object().get<Picture>();
    if (picture && !picture->style().empty()) label.setTextSize(findStyle(picture->style()).textSize);
    if (awake()) child->wake();
  }
  if (auto* label = child->get<Label>()) label->setText(text);
}

std::string Button::caption() const {
  Object* child = object().find("Text");
  auto* label = child ? child->get<Label>() : nullptr;
  return label ? label->text() : std::string();
}

void Button::setSymbol(const std::string& name) {
  constexpr float kSize = 46;
  symbol_ = name;
  // An empty name leaves the caption as it is.
  if (name.empty()) return;
  const char32_t sign = fonts().symbol(name);
  if (!sign) throw std::invalid_argument("there is no symbol " + name);
  std::string text;
  appendCharacter(text, sign);
  setCaption(text);
  // Must follow setCaption(), which makes the child when it is missing.
  object().find("Text")->need<Label>().setTextSize(kSize);
}

void Button::setSprites(Sprite pressed, Sprite disabled) {
  pressed_ = std::move(pressed);
  disabled_ = std::move(disabled);
  show();
}

void Button::show() {
  changed();
  auto* picture = object().get<Picture>();
  if (!picture) return;
  using State = Picture::State;
  // Switched off wins over held.
  State state = !interactable_ ? State::Disabled : held_ ? State::Pressed : State::Normal;
  const Sprite* own = state == State::Pressed ? &pressed_ : state == State::Disabled ? &disabled_ : nullptr;
  picture->setState(state, own && *own ? *own : Sprite());
}

void Button::surround(PaintState& state) const {
  constexpr float kWidestKey = 1000;  // wider ones lie behind a window, which keeps its place
  // Fully pressed in, it is drawn at 0.95 of its size, so a key 200 wide looks 190 wide.
  if (sink_ > 0 && rect().width() < kWidestKey)
    state.zoomAbout(rect().onScreen().center(), 1 - 0.05f * sink_);
}

void Button::frame() {
  float goal = held_ ? 1 : 0;
  if (sink_ == goal) return;
  sink_ = moveTowards(sink_, goal, 0.25f);
  changed();
}

void Button::pointerDown(const Pointer&) { pointerInside(true); }
void Button::pointerUp(const Pointer&) { pointerInside(false); }

void Button::pointerInside(bool inside) {
  // A finger that slides off lets go, and one that comes back presses again, all without a click.
  held_ = inside && interactable_;
  show();
}

void Button::click(const Pointer&) { press(); }

void Button::created() {
  // One that says nothing about its look is the theme's.
  auto* picture = object().get<Picture>();
  // A style, a sprite or a colour other than white is enough to keep the picture as it is.
  if (picture && picture->style().empty() && !picture->sprite() && picture->color() == Color(1))
    picture->setStyle("button.primary");
  show();
}

void Button::becameDisabled() {
  // At rest at once, not step by step in frame().
  held_ = false;
  sink_ = 0;
}

static const Registered<Button> registered("Button",
                                           {
                                               field("onClick", &Button::wired, &Button::setWired),
                                               field("interactable", &Button::interactable,
                                                     &Button::setInteractable),
                                               field("caption", &Button::caption, &Button::setCaption),
                                               field("symbol", &Button::symbol, &Button::setSymbol),
                                           },
                                           {"Rect", "Picture"});

// --- PointerEvents

bool PointerEvents::takesDrag(const Pointer&) {
  // With false, the search for a dragger goes on to the parents, so a list around it can still be
  // dragged.
  for (auto& [kind, action] : actions_)
    if (kind == Kind::Drag) return true;
  return false;
}

void PointerEvents::tell(Kind kind, const Pointer& pointer) {
  // By index, with the size read each time, since an action may call on() and make the vector move
  // its contents. One added for the same kind still hears of this event.
  for (size_t i = 0; i < actions_.size(); ++i) {
    if (actions_[i].first != kind) continue;
    auto action = actions_[i].second;  // it may add others
    guarded("a pointer event", [&] { action(pointer); });
  }
}

static const Registered<PointerEvents> registeredEvents("PointerEvents", {}, {"Rect"});

}  // namespace engine
