#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "engine/ui/Area.h"

namespace engine {

enum class Key : uint8_t;
class TextEditor;

// Where typing goes: to one place at a time. Keys edit its text, and the system's input method is at work on
// a word in it until something ends that.
class Typing {
 public:
  // `takeWritten` gives what the input method has written, where that still waits to be told.
  explicit Typing(std::function<std::string()> takeWritten);

  TextEditor* editor() const { return editor_; }  // none: nobody types
  void begin(TextEditor& editor);                 // the one before ends first
  void end(bool submitted);
  // Where the input method puts its window: beside this, in the window's pixels (y down).
  Area place() const;

  // --- What the player does
  // Whether the key was for the text. Those with a function of their own never are.
  bool press(Key key, bool control, bool shift);
  void write(const std::string& text);
  void compose(const std::string& text, size_t caret);  // what the input method is at work on
  void finishWord();
  void tellPlace();  // to the input method, if it has changed

 private:
  const std::function<std::string()> takeWritten_;
  TextEditor* editor_ = nullptr;
  std::string kept_;    // a word that was kept as it stood, and that the input method may yet send
  bool plain_ = false;  // it has no part in what is typed now
  Area toldPlace_;
};

}  // namespace engine
