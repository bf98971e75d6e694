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
class InputField : public Widget, public PressTarget, public DragTarget, public TextEditor {
 public:
  const std::string& text() const { return edit_.text(); }
  void setText(std::string_view text);  // raises no event
  std::string placeholder() const;
  void setPlaceholder(std::string_view text);

  // Shows this rich text in place of what is typed. It has as many characters.
  void setShown(std::function<std::string(const std::string&)> shown);

  using Kind = TextEdit::Kind;  // Text, Number, Password
  Kind kind() const { return edit_.kind; }
  void setKind(Kind kind);
  int limit() const { return int(edit_.limit); }
  void setLimit(int characters) { edit_.limit = size_t(std::max(characters, 0)); }  // 0: none
  bool interactable() const { return interactable_; }
  void setInteractable(bool interactable);

  void select();  // as if tapped: typing goes here from now on
  void leave();
  bool selected() const;

  void setOnChange(std::function<void(const std::string&)> action) { changed_ = std::move(action); }
  // When editing ends: with Enter or the keyboard's done key (`submitted`), or since the player went
  // elsewhere.
  void setOnEnd(std::function<void(bool submitted)> action) { ended_ = std::move(action); }

  void created() override;
  void frame() override;
  void surround(PaintState& state) const override;
  void draw(Painter& painter) override;
  void pointerDown(const Pointer& pointer) override;
  bool takesDrag(const Pointer& pointer) override;
  void dragged(const Pointer& pointer) override;

  TextEdit& edit() override { return edit_; }
  void edited(bool textChanged) override;
  void editBegan() override;
  void editEnded(bool submitted) override;
  void leaveFor(bool isBack) override;
  Area typingArea() const override;

 protected:
  void becameDisabled() override;

 private:
  Label& child(const char* name) const;
  void show();
  size_t shownPosition(size_t typed) const;
  size_t typedPosition(size_t shown) const;
  size_t positionAt(Vec2 pixel) const;
  Area caretArea(size_t typed) const;  // in the local space of the label

  TextEdit edit_;
  std::function<void(const std::string&)> changed_;
  std::function<void(bool)> ended_;
  std::function<std::string(const std::string&)> shown_;
  float scrolled_ = 0;  // how far a long text has moved to the left
  int blink_ = 0;       // frames since the caret moved
  int64_t pressed_ = INT64_MIN / 2;
  bool interactable_ = true;
};

}  // namespace engine
