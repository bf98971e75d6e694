#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/ui/Label.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/TextEdit.h"

namespace engine {

// A line to type into. It shows its text in the child "Text" and, while it is empty, the child "Placeholder";
// both are made when they are missing.
class InputField : public Widget, public PressTarget, public TextEditor {
 public:
  const std::string& text() const { return edit_.text(); }
  void setText(std::string_view text);  // raises no event
  void setPlaceholder(std::string_view text);

  using Kind = TextEdit::Kind;  // Text, Number, Password
  void setKind(Kind kind);
  void setLimit(int characters);  // 0: none
  void setInteractable(bool interactable);

  void select();  // as if tapped: typing goes here from now on
  void leave();
  bool selected() const;

  void setOnChange(std::function<void(const std::string&)> action) { changed_ = std::move(action); }
  // When editing ends: with Enter or the keyboard's done key (`submitted`), or because the player went
  // elsewhere.
  void setOnEnd(std::function<void(bool submitted)> action) { ended_ = std::move(action); }

  void created() override;
  void frame() override;
  void draw(Painter& painter) override;
  bool takesTap(Vec2) const override { return true; }
  void pointerDown(const Pointer& pointer) override;

  TextEdit& edit() override { return edit_; }
  void edited(bool textChanged) override;
  void editBegan() override;
  void editEnded(bool submitted) override;
  Area typingArea() const override;

 protected:
  void becameDisabled() override;

 private:
  void show();

  TextEdit edit_;
  Ref<Label> label_, placeholder_;
  std::function<void(const std::string&)> changed_;
  std::function<void(bool)> ended_;
  float scrolled_ = 0;  // how far a long text has moved to the left
  int64_t blinkFrom_ = 0;
  bool interactable_ = true, caretShown_ = false;
};

}  // namespace engine
