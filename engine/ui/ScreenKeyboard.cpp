#include "engine/ui/ScreenKeyboard.h"

#include "engine/ui/Input.h"
#include "engine/ui/spaces.h"

namespace engine {

ScreenKeyboard::~ScreenKeyboard() {
  if (auto* made = singleIfMade<Input>(); made && made->editor() == this) made->endEdit(false);
}

void ScreenKeyboard::open(std::string_view text, TextEdit::Kind kind, std::string_view placeholder) {
  edit_.kind = kind;
  edit_.setText(text);
  placeholder_ = placeholder;
  input().edit(this);
}

void ScreenKeyboard::close() {
  if (active()) input().endEdit(false);
}

bool ScreenKeyboard::active() const { return input().editor() == this; }

void ScreenKeyboard::setHeight(float height) {
  if (height == height_) return;
  height_ = height;
  if (heightChanged_) heightChanged_(height);
}

Area ScreenKeyboard::typingArea() const { return {Vec2(0), {screenSize().x, 1}}; }

}  // namespace engine
