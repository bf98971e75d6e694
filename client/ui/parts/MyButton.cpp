/*
 * Wraps a button and looks up its captions, marks and looks by child name at each call. Whatever
 * the template lacks is skipped, so callers needn't test for it, and a MyButton without a button
 * does nothing. The state lives in the engine's objects, except isFocus, which each copy keeps for
 * itself.
 */
#include "client/ui/parts/MyButton.h"

#include "client/ui/parts/UIButtonTabFocus.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static constexpr const char* kPlain = "Text";
static constexpr const char* kRich = "RichText";

// Starts unchecked, whatever the template shows.
MyButton::MyButton(Object* object) : button(object ? object->get<Button>() : nullptr) { setCheck(false); }

MyButton::MyButton(std::string_view name, Action onClick, Object* parent)
    : MyButton(parent ? parent->find(name) : nullptr) {
  // An empty action leaves the button's present one in place.
  if (onClick) SetActionOnClick(std::move(onClick));
}

MyButton::operator bool() const { return bool(button); }

PartNeed MyButton::need(std::string path, bool required) {
  // Lets a binding accept just objects that carry a Button, since the constructor would turn
  // others into an empty MyButton.
  const auto fits = [](const Object& object) { return object.get<Button>() != nullptr; };
  return {std::move(path), &typeid(Button), required, fits};
}

Object* MyButton::child(std::string_view name) const {
  return button ? button->object().find(name) : nullptr;
}

Label* MyButton::label(std::string_view name) const {
  Object* found = child(name);
  return found ? found->get<Label>() : nullptr;
}

Picture* MyButton::image() const { return button ? button->object().get<Picture>() : nullptr; }

void MyButton::SetActionOnClick(Action onClick) {
  if (button) button->setOnClick(std::move(onClick));
}

void MyButton::SetActionOnPointer(PointerEvents::Action action, PointerEvent triggerType) {
  if (!button) return;
  auto* events = button->object().get<PointerEvents>();
  // Added on first use and found again later, so the actions for Down and Up of one button share
  // it.
  if (!events) events = &button->object().add<PointerEvents>();
  events->on(triggerType, std::move(action));
}

void MyButton::SetActive(bool show) {
  if (button) button->object().setActive(show);
}

bool MyButton::activeSelf() const { return button && button->object().activeSelf(); }

void MyButton::Interactable(bool on) {
  if (button) button->setInteractable(on);
}

void MyButton::SetReady(bool isReady) {
  if (Picture* const picture = image()) picture->setStyle(isReady ? "button.primary" : "button.waiting");
}

void MyButton::setCheck(bool isCheck) {
  if (Object* mark = child("Check")) mark->setActive(isCheck);
}

// --- Caption

void MyButton::SetText(std::string_view text) {
  // Both captions get the text, so it doesn't matter which of them the template has. getText reads
  // the rich one first.
  for (const char* name : {kPlain, kRich})
    if (Label* each = label(name)) each->setText(text);
}

std::string MyButton::getText() const {
  for (const char* name : {kRich, kPlain})
    if (Label* each = label(name)) return each->text();
  return {};
}

// Alpha is 1, so a colour given in bytes also makes its target opaque. 255 becomes 1; values
// beyond the range aren't clamped.
static Color fromBytes(int r, int g, int b) { return {float(r) / 255, float(g) / 255, float(b) / 255, 1}; }

void MyButton::ChangeTextColor(int r, int g, int b) { ChangeTextColor(fromBytes(r, g, b)); }

void MyButton::ChangeTextColor(Color color) {
  if (Label* text = label(kPlain)) text->setColor(color);
}

// --- Look

void MyButton::SetFocus(bool focus) {
  if (Object* look = child("Unfocus")) look->setActive(!focus);
  if (Object* look = child("Focus")) look->setActive(focus);
  if (auto* tab = button ? button->object().get<UIButtonTabFocus>() : nullptr) tab->SetFocus(focus);
  // Noted even without a button or looks, so SetUndoFocus still alternates.
  isFocus = focus;
}

static bool show(Object* on, TexturePtr texture, float scale) {
  auto* picture = on ? on->get<Picture>() : nullptr;
  if (!picture || !texture) return false;
  // The size must be read before the texture is moved away in the next line.
  on->rect()->setSize(Vec2(texture->width(), texture->height()) * scale);
  picture->setTexture(std::move(texture));
  return true;
}

bool MyButton::SetTextures(TexturePtr unfocus, TexturePtr focus, float scale) {
  const bool first = show(child("Unfocus"), std::move(unfocus), scale);
  // Both run before the results are joined; a direct && would skip the second look when the first
  // fails.
  const bool second = show(child("Focus"), std::move(focus), scale);
  return first && second;
}

void MyButton::SetSprite(Sprite sprite, Sprite pressed, Sprite disabled) {
  if (!button) return;
  if (Picture* picture = image(); picture && picture->sprite() && sprite)
    picture->setSprite(std::move(sprite));
  // With neither given, the earlier two stay. With one given, both are set, the other to an empty
  // sprite.
  if (pressed || disabled) button->setSprites(std::move(pressed), std::move(disabled));
}

void MyButton::SetColor(int r, int g, int b) {
  if (Picture* picture = image()) picture->setColor(fromBytes(r, g, b));
}

void MyButton::close() {
  if (button) button->object().destroy();
}
