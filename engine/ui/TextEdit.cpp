/*
 * Edits one line of UTF-8 text by character positions: a change decodes the text, alters the
 * characters and encodes them again. The selection lies between caret_ and anchor_, in either
 * order, and is empty when they are equal. Typing and erasing both begin with eraseSelection(),
 * and pasting ends in type(). What is being composed is kept apart from the text and joined to it
 * just for showing.
 */
#include "engine/ui/TextEdit.h"

#include <algorithm>

#include "engine/core/utf8.h"

namespace engine {

static std::string part(std::string_view text, size_t from, size_t to) {
  // The view points into a temporary that lives until the end of this statement, by which time the
  // result has been made.
  return fromCharacters(std::u32string_view(toCharacters(text)).substr(from, to - from));
}

void TextEdit::setText(std::string_view text) {
  text_ = text;
  composing_.clear();
  caret_ = anchor_ = countCharacters(text_);
}

size_t TextEdit::selectionBegin() const { return std::min(caret_, anchor_); }
size_t TextEdit::selectionEnd() const { return std::max(caret_, anchor_); }
std::string TextEdit::selected() const { return part(text_, selectionBegin(), selectionEnd()); }

void TextEdit::setCaret(size_t position, bool selects) {
  caret_ = std::min(position, countCharacters(text_));
  if (!selects) anchor_ = caret_;
}

void TextEdit::moveCaret(int by, bool selects) {
  // Without selecting, a step from a selection just drops it and goes to its edge. Otherwise the
  // caret moves, stopping at 0; adding a negative step wraps around to the right result, so 5 and
  // -2 give 3.
  if (caret_ != anchor_ && !selects)
    setCaret(by < 0 ? selectionBegin() : selectionEnd());
  else
    setCaret(by < 0 && caret_ < size_t(-by) ? 0 : caret_ + size_t(by), selects);
}

void TextEdit::selectAll() {
  anchor_ = 0;
  caret_ = countCharacters(text_);
}

static size_t edgeOf(const std::u32string& characters, size_t from, bool isBack) {
  const auto isBlank = [&](size_t at) { return characters[isBack ? at - 1 : at] == U' '; };
  const size_t end = isBack ? 0 : characters.size();
  const auto skip = [&](bool blanks) {
    while (from != end && isBlank(from) == blanks) from = isBack ? from - 1 : from + 1;
  };
  // Blanks next to the caret are skipped before the word: in "ab  cd", going back from 4 leads
  // over 2 to 0, and forward from 2 over 4 to 6.
  skip(true);
  skip(false);
  return from;
}

size_t TextEdit::wordEdge(bool isBack) const {
  if (kind == Kind::Password) return isBack ? 0 : countCharacters(text_);  // it tells nothing of its words
  return edgeOf(toCharacters(text_), caret_, isBack);
}

void TextEdit::selectWord(size_t position) {
  setCaret(position);
  const auto characters = toCharacters(text_);
  const bool isInWord = caret_ < characters.size() && characters[caret_] != U' ';
  // wordEdge() starts at the caret, so the caret goes to the word's end first and the anchor is
  // then sought backwards. On a blank or at the end of the text, the word before is selected up to
  // the caret.
  if (isInWord) setCaret(wordEdge(false));
  anchor_ = wordEdge(true);
}

// --- Changes

bool TextEdit::eraseSelection() {
  if (caret_ == anchor_) return false;
  auto characters = toCharacters(text_);
  characters.erase(selectionBegin(), selectionEnd() - selectionBegin());
  caret_ = anchor_ = selectionBegin();
  text_ = fromCharacters(characters);
  return true;
}

bool TextEdit::type(std::string_view text) {
  composing_.clear();
  // Replacing a selection counts as a change even if none of the new characters is accepted.
  bool changed = eraseSelection();
  auto characters = toCharacters(text_);
  for (char32_t each : toCharacters(text)) {
    if (each < U' ' || each == 0x7f) continue;  // it is one line
    if (kind == Kind::Number && (each < U'0' || each > U'9')) continue;
    // Stops adding but shortens nothing, so a longer text from setText() stays whole.
    if (limit && characters.size() >= limit) break;
    characters.insert(caret_++, 1, each);
    changed = true;
  }
  anchor_ = caret_;
  if (changed) text_ = fromCharacters(characters);
  return changed;
}

bool TextEdit::paste(std::string_view text) {
  std::string line;
  bool broken = false;
  for (char each : text) {
    const bool breaks = each == '\n' || each == '\r' || each == '\t';
    // A run of breaks gives one blank, written when the next character comes: "a\r\n\nb" becomes
    // "a b", and breaks at either end leave nothing.
    if (!breaks && broken && !line.empty()) line += ' ';
    if (!breaks) line += each;
    broken = breaks;
  }
  return type(line);
}

bool TextEdit::eraseBack() {
  // With nothing selected, selects the one character before the caret and erases that; at the
  // start there is none.
  if (caret_ == anchor_ && caret_ > 0) --anchor_;
  return eraseSelection();
}

bool TextEdit::eraseForward() {
  if (caret_ == anchor_ && caret_ < countCharacters(text_)) ++anchor_;
  return eraseSelection();
}

bool TextEdit::compose(std::string_view text, size_t caret) {
  // An empty composition leaves the selection alone. The result tells of the erased selection,
  // since composed text is not yet part of the text.
  bool changed = !text.empty() && eraseSelection();
  composing_ = text;
  composingCaret_ = std::min(caret, countCharacters(text));
  return changed;
}

// --- As it shows

std::string TextEdit::shown() const {
  auto characters = toCharacters(text_);
  characters.insert(caret_, toCharacters(composing_));
  if (kind == Kind::Password) characters.assign(characters.size(), U'•');
  return fromCharacters(characters);
}

// With the caret at 4 and the composing caret at 2, it shows at 6.
size_t TextEdit::shownCaret() const { return caret_ + (composing_.empty() ? 0 : composingCaret_); }

}  // namespace engine
