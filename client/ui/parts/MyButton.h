#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/templates/Binding.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// A named button of a template: its caption, check mark and focus look, each as far as the template has it.
//
//   part("Bg/Bot/BtnLeft", &InfoPopup::btnLeft)  // in a binding, like any other part
class MyButton {
 public:
  using Action = engine::Button::Action;

  MyButton() = default;
  explicit MyButton(engine::Object* object);
  MyButton(std::string_view name, Action onClick, engine::Object* parent);
  explicit operator bool() const { return bool(button); }
  static bool fits(const engine::Object& object) { return object.get<engine::Button>() != nullptr; }

  void SetActionOnClick(Action onClick);  // in place of all before
  void SetActionOnPointer(engine::PointerEvents::Action action, engine::PointerEvents::Kind triggerType);

  void SetActive(bool show);
  bool activeSelf() const;
  void Interactable(bool on);
  void setCheck(bool isCheck);

  void SetText(std::string_view text);
  std::string getText() const;
  void ChangeTextColor(int r, int g, int b);  // 0..255
  void ChangeTextColor(engine::Color color);

  // Two children show the two looks.
  void SetFocus(bool isFocus);
  void SetUndoFocus() { SetFocus(!isFocus); }
  // False when either look has no picture or no place for it; the other one still shows.
  bool SetTextures(engine::TexturePtr unfocus, engine::TexturePtr focus, float scale);

  // The first one only replaces a sprite that is there; the others are none where they are missing.
  void SetSprite(engine::Sprite sprite, engine::Sprite pressed = {}, engine::Sprite disabled = {});
  void SetColor(int r, int g, int b);

  void close();  // the button is gone

  engine::Ref<engine::Button> button;
  bool isFocus = false;

 private:
  engine::Object* child(std::string_view name) const;
  engine::Label* label(std::string_view name) const;
  engine::Picture* image() const;
};

// As parts of a binding. "Answer{}" stands for Answer0, Answer1 and so on.
template <class T, size_t N>
engine::Part<T> part(const std::string& path, std::array<MyButton, N> T::*member, bool required = true) {
  engine::Part<T> part;
  const size_t mark = path.find("{}");
  for (size_t i = 0; i < N; ++i)
    part.entries.push_back(
        {{path.substr(0, mark) + std::to_string(i) + path.substr(mark + 2), &typeid(engine::Button), required,
          MyButton::fits},
         [member, i](T& owner, engine::Object* found) { (owner.*member)[i] = MyButton(found); }});
  return part;
}
template <class T>
engine::Part<T> part(std::string path, MyButton T::*member, bool required = true) {
  engine::Part<T> part;
  part.entries.push_back({{std::move(path), &typeid(engine::Button), required, MyButton::fits},
                          [member](T& owner, engine::Object* found) { owner.*member = MyButton(found); }});
  return part;
}
