/*
 * Edits a text by keys, the on-screen keyboard and taps. At most one field has the focus, held in
 * a single pointer that all fields share. update first takes over what the keyboard has typed,
 * then looks at taps, which move the focus, open the keyboard or clear the text. Changes made by a
 * key or the clear button are written back to the keyboard, or takeTyped would undo them.
 */
#include "client/earlier/TField.h"

#include "client/shell/Canvas.h"
#include "client/ui/MyScreen.h"
#include "engine/core/utf8.h"
#include "engine/ui/ScreenKeyboard.h"

using engine::screenKeyboard;

namespace {
struct Current {
  TField* field = nullptr;
};
}  // namespace

static TField*& current() { return engine::single<Current>().field; }

TField* TField::currentTField() { return current(); }

TField::~TField() {
  // Otherwise the shared pointer would outlive the field.
  if (isFocused()) current() = nullptr;
}

std::string TField::passwordText() const { return std::string(engine::countCharacters(text), '*'); }

void TField::setFocusWithKb(bool focus) {
  if (focus) current() = this;
  // Only the field that has the focus can give it up; for others a false changes nothing.
  if (!focus && isFocused()) current() = nullptr;
  if (isFocused() && parent->IsCurrent()) ipKeyboard::openKeyBoard(name, inputType, text);
}

bool TField::keyPressed(int key) {
  const bool deletes = key == -8 || key == 8 || key == 204;
  // Worked on as whole characters, so that a delete takes one off even when it fills several
  // bytes, and the limit counts characters too.
  std::u32string characters = engine::toCharacters(text);
  if (deletes && !characters.empty()) characters.pop_back();
  if (!deletes && characters.size() < maxTextLenght) characters.push_back(char32_t(key));
  text = engine::fromCharacters(characters);
  if (isFocused()) screenKeyboard().setText(text);
  return true;
}

void TField::update() {
  takeTyped();
  takeTaps();
}

void TField::takeTyped() {
  if (!isFocused() || !screenKeyboard().active()) return;
  const std::string& typed = screenKeyboard().text();
  if (typed == text) return;
  const size_t length = engine::countCharacters(typed);
  // Text beyond the limit is still accepted when it doesn't grow, since setText knows no limit:
  // with 50 characters and a limit of 40, a deletion to 49 passes, while 51 is refused and the
  // keyboard set back.
  if (length <= engine::countCharacters(text) || length <= maxTextLenght)
    text = typed;
  else
    screenKeyboard().setText(text);
}

// --- Taps

bool TField::isPointed() const { return Canvas::gI().isPointGui(x, y + 1, width, height - 2); }
bool TField::isEraserPointed() const {
  return Canvas::gI().isPointGui(x + width - 22, y + 1, 24, height - 2);
}

void TField::takeTaps() {
  Canvas& canvas = Canvas::gI();
  if (canvas.isPointerClick) {
    if (isPointed())
      isTransTF_ = true;
    else
      setFocusWithKb(false);
    // Asked after the focus is settled: the first tap on an unfocused field never clears it,
    // wherever it lands, and the part of the clear area that juts out 2 units to the right doesn't
    // either.
    erases_ = isFocused() && isEraserPointed();
    if (isTransTF_ || erases_) canvas.isPointerClick = false;
  }
  if (!isTransTF_) return;
  // A finger that slides off the clear button while held no longer clears.
  if (canvas.isPointerDown && !isEraserPointed()) erases_ = false;
  if (!canvas.isPointerRelease) return;
  isTransTF_ = false;
  if (!isPointed()) return;
  canvas.isPointerRelease = false;
  if (erases_) {
    text.clear();
    screenKeyboard().setText(text);
  } else if (!isFocused() || !screenKeyboard().active()) {
    // Also for a focused field whose keyboard has been closed.
    setFocusWithKb(true);
  }
  erases_ = false;
}
