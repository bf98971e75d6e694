#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/ui/Area.h"

namespace engine {

// A line of text being edited. Positions and the limit count characters.
class TextEdit {
 public:
  enum class Kind : uint8_t { Text, Number, Password };
  Kind kind = Kind::Text;
  size_t limit = 0;  // 0: none

  const std::string& text() const { return text_; }
  void setText(std::string_view text);  // not limited; the caret goes to its end

  // What the player does. Each returns whether the text has changed.
  bool type(std::string_view text);
  bool paste(std::string_view text);  // a line break becomes a blank
  bool eraseBack();
  bool eraseForward();
  void moveCaret(int by, bool selects = false);
  void setCaret(size_t position, bool selects = false);
  void selectAll();
  void selectWord(size_t position);
  size_t wordEdge(bool isBack) const;  // where the word before or after the caret begins or ends

  size_t caret() const { return caret_; }
  size_t selectionBegin() const;
  size_t selectionEnd() const;
  std::string selected() const;

  // What the system's input method has not finished yet: it stands at the caret, but is not part of the text.
  bool compose(std::string_view text, size_t caret);
  const std::string& composing() const { return composing_; }

  // As it shows: with what is being composed, and dots for a password.
  std::string shown() const;
  size_t shownCaret() const;

 private:
  bool eraseSelection();
  std::string text_, composing_;
  size_t caret_ = 0, anchor_ = 0, composingCaret_ = 0;
};

// Who gets what is typed: a field, or the on-screen keyboard.
class TextEditor {
 public:
  virtual TextEdit& edit() = 0;
  virtual void edited(bool textChanged) = 0;
  virtual void editBegan() {}
  virtual void editEnded(bool /*submitted*/) {}
  virtual void leaveFor(bool /*isBack*/) {}  // Tab: to the next field, or the one before
  virtual Area typingArea() const = 0;       // in pixels, y up: the input method's window stands beside it

 protected:
  ~TextEditor() = default;
};

}  // namespace engine
