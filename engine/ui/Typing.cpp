/*
 * Routes keys, finished text and half-composed words to the one editor that is being typed in, and
 * switches SDL's text input on and off with it. Before an editor is left, its unfinished word is
 * settled. Passwords go another way where the platform allows it: SDL's text input stays off and
 * plain key events bring the letters. A word that was kept as it stood is remembered in kept_, so
 * that it isn't typed twice when the input method sends it late.
 */
#include "engine/ui/Typing.h"

#include <SDL.h>

#include <utility>

#include "engine/render/Window.h"
#include "engine/ui/Input.h"
#include "engine/ui/TextEdit.h"
#include "engine/ui/plainKeys.h"
#include "engine/ui/spaces.h"

namespace engine {

Typing::Typing(std::function<std::string()> takeWritten) : takeWritten_(std::move(takeWritten)) {
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else what is composed is cut at 31 bytes
  if (window().handle()) SDL_StopTextInput();            // else the input method takes the game's keys
}

void Typing::begin(TextEditor& editor) {
  if (&editor == editor_) return;
  // Comes before editor_ changes, so that the unfinished word and editEnded still reach the editor
  // before.
  end(false);
  editor_ = &editor;
  editor.editBegan();
  if (window().handle()) {
    // The answer may be false even for a password; then SDL's text input has to serve.
    plain_ = usePlainKeys(editor.edit().kind == TextEdit::Kind::Password);
    if (!plain_) SDL_StartTextInput();
  }
  tellPlace();
}

void Typing::end(bool submitted) {
  finishWord();
  // Cleared before editEnded is called, so that a callback which calls end again finds nobody
  // typing and the editor is told once.
  TextEditor* const ended = std::exchange(editor_, nullptr);
  if (!ended) return;
  if (window().handle()) SDL_StopTextInput(), plain_ = usePlainKeys(false);
  ended->editEnded(submitted);
}

bool Typing::press(Key key, bool control, bool shift) {
  if (!editor_) return false;
  // Must come before finishWord, which may fill kept_ anew on account of this very key.
  if (!plain_) kept_.clear();
  // A bare letter may belong to the word being composed, so it doesn't end it; a letter with
  // control does.
  const bool letter = key >= Key::A && !control;
  if (!letter) finishWord();
  // finishWord calls the editor, which may have ended the typing. The key still counts as used.
  if (!editor_) return true;
  TextEdit& text = editor_->edit();
  bool changed = false;
  switch (key) {
    case Key::Enter:
      end(true);
      return true;
    case Key::Escape:
      end(false);
      return true;
    case Key::Tab:
      editor_->leaveFor(shift);
      return true;
    case Key::Backspace:
      // With nothing selected, control first selects up to the word's edge, and the erasing below
      // then takes that selection.
      if (control && text.selected().empty()) text.setCaret(text.wordEdge(true), true);
      changed = text.eraseBack();
      break;
    case Key::Delete:
      if (control && text.selected().empty()) text.setCaret(text.wordEdge(false), true);
      changed = text.eraseForward();
      break;
    case Key::Left:
      control ? text.setCaret(text.wordEdge(true), shift) : text.moveCaret(-1, shift);
      break;
    case Key::Right:
      control ? text.setCaret(text.wordEdge(false), shift) : text.moveCaret(1, shift);
      break;
    case Key::Home:
      text.setCaret(0, shift);
      break;
    case Key::End:
      text.setCaret(size_t(-1), shift);
      break;
    case Key::A:
      if (control) text.selectAll();
      break;
    case Key::C:
    case Key::X:
      if (!control || text.kind == TextEdit::Kind::Password || text.selected().empty()) break;
      SDL_SetClipboardText(text.selected().c_str());
      if (key == Key::X) changed = text.eraseBack();
      break;
    case Key::V:
      if (control)
        if (char* pasted = SDL_GetClipboardText()) {
          changed = text.paste(pasted);
          SDL_free(pasted);
        }
      break;
    default:
      // Other keys, such as Up, are claimed without effect while somebody types; only F1 to F12
      // are left to the game.
      return key < Key::F1 || key > Key::F12;
  }
  editor_->edited(changed);
  return true;
}

void Typing::write(const std::string& text) {
  // The late word may come in pieces: with "abc" kept, "ab" is swallowed and leaves "c" to wait
  // for.
  if (!plain_ && !text.empty() && kept_.starts_with(text)) {
    kept_.erase(0, text.size());
    return;
  }
  if (!plain_) kept_.clear();
  if (editor_) editor_->edited(editor_->edit().type(text));
}

void Typing::compose(const std::string& text, size_t caret) {
  // A new composition means that the kept word is no longer awaited. An empty one says nothing
  // about it.
  if (!text.empty()) kept_.clear();
  if (editor_) editor_->edited(editor_->edit().compose(text, caret));
}

// Whatever ends a word that is being composed keeps it: as the input method has made it, if that waits
// already, else as it stands. Some methods forget it then, others send it when they are asked again.
void Typing::finishWord() {
  if (!editor_ || editor_->edit().composing().empty()) return;
  std::string word = takeWritten_();
  if (word.empty()) {
    word = kept_ = editor_->edit().composing();
    if (window().handle()) SDL_StopTextInput(), SDL_StartTextInput();  // it begins anew
  }
  editor_->edited(editor_->edit().type(word));
}

// --- The input method's window

Area Typing::place() const {
  const Area place = editor_ ? editor_->typingArea() : Area();
  const float height = screenSize().y;
  // Turning y over swaps the edges: in a window 1080 high, 100 to 140 from below becomes 940 to
  // 980 from above.
  return {{place.min.x, height - place.max.y}, {place.max.x, height - place.min.y}};
}

void Typing::tellPlace() {
  if (!editor_ || !window().handle()) return;
  const Area now = place();
  if (now.min == toldPlace_.min && now.max == toldPlace_.max) return;
  toldPlace_ = now;
  const SDL_Rect rect{int(now.min.x), int(now.min.y), int(now.width()), int(now.height())};
  SDL_SetTextInputRect(&rect);
}

}  // namespace engine
