#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/core/Singles.h"
#include "engine/ui/TextEdit.h"

namespace engine {

// The phone's on-screen keyboard with a line of its own, for fields that read their text from there. On a
// desktop the real keyboard types into it.
class ScreenKeyboard final : public TextEditor {
 public:
  ~ScreenKeyboard();
  void open(std::string_view text, TextEdit::Kind kind = TextEdit::Kind::Text,
            std::string_view placeholder = {});
  void close();
  bool active() const;

  const std::string& text() const { return edit_.text(); }
  void setText(std::string_view text) { edit_.setText(text); }
  const std::string& placeholder() const { return placeholder_; }

  // How much of the screen it covers, in pixels. Only a script sets it here.
  float height() const { return height_; }
  void setHeight(float height);
  void setOnHeight(std::function<void(float)> action) { heightChanged_ = std::move(action); }

  TextEdit& edit() override { return edit_; }
  void edited(bool) override {}
  Area typingArea() const override;

 private:
  TextEdit edit_;
  std::string placeholder_;
  std::function<void(float)> heightChanged_;
  float height_ = 0;
};

inline ScreenKeyboard& screenKeyboard() { return single<ScreenKeyboard>(); }

}  // namespace engine
