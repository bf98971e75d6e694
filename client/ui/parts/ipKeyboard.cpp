/*
 * Passes requests on to the engine's screen keyboard and lets a plain callback run at the end of
 * typing.
 */
#include "client/ui/parts/ipKeyboard.h"

#include "engine/ui/InputField.h"
#include "engine/ui/ScreenKeyboard.h"

using engine::screenKeyboard;

void ipKeyboard::openKeyBoard(const std::string& caption, int type, const std::string& text) {
  using Kind = engine::TextEdit::Kind;
  // A type other than TEXT and PASS opens the keyboard for numbers.
  screenKeyboard().open(text,
                        type == TEXT   ? Kind::Text
                        : type == PASS ? Kind::Password
                                       : Kind::Number,
                        caption);
}

void ipKeyboard::close() { screenKeyboard().close(); }

void ipKeyboard::SetEventOnEndEdit(engine::InputField& field, std::function<void()> func) {
  // `func` is called unchecked, so it must not be empty.
  field.setOnEnd([func = std::move(func)](bool) { func(); });
}
