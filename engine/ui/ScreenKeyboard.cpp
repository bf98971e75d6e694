/*
 * Lends a line of text to the shared Input. Opening fills the line and starts typing into it;
 * whether it is active is asked of Input, not stored here.
 */
#include "engine/ui/ScreenKeyboard.h"

#include "engine/ui/Input.h"
#include "engine/ui/spaces.h"

namespace engine {

ScreenKeyboard::~ScreenKeyboard() {
  // Typing that has meanwhile passed to another editor is left alone.
  if (auto* made = singleIfMade<Input>(); made && made->typing.editor() == this) made->typing.end(false);
}

void ScreenKeyboard::open(std::string_view text, TextEdit::Kind kind, std::string_view placeholder) {
  edit_.kind = kind;
  edit_.setText(text);
  placeholder_ = placeholder;
  input().typing.begin(*this);
}

void ScreenKeyboard::close() {
  if (active()) input().typing.end(false);
}

bool ScreenKeyboard::active() const { return input().typing.editor() == this; }

void ScreenKeyboard::setHeight(float height) {
  if (height == height_) return;
  height_ = height;
  if (heightChanged_) heightChanged_(height);
}

Area ScreenKeyboard::typingArea() const { return {Vec2(0), {screenSize().x, 1}}; }

}  // namespace engine
