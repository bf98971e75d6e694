#pragma once
#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "engine/resources/Texture.h"
#include "engine/templates/Binding.h"

namespace engine {
class Button;
class Label;
class Picture;
struct Pointer;
enum class PointerEvent : uint8_t;
}  // namespace engine

// A named button of a template: its caption, check mark and focus look, each as far as the template has it.
//
//   part("Bg/Bot/BtnLeft", &InfoPopup::btnLeft)  // in a binding, like any other part
class MyButton {
 public:
  using Action = std::function<void()>;

  MyButton() = default;
  explicit MyButton(engine::Object* object);
  MyButton(std::string_view name, Action onClick, engine::Object* parent);
  explicit operator bool() const;
  static engine::PartNeed need(std::string path, bool required);

  void SetActionOnClick(Action onClick);  // in place of all before
  void SetActionOnPointer(std::function<void(const engine::Pointer&)> action,
                          engine::PointerEvent triggerType);

  void SetActive(bool show);
  bool activeSelf() const;
  void Interactable(bool on);
  void SetReady(bool isReady);  // pale: something is missing. A press may still tell what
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
        {MyButton::need(path.substr(0, mark) + std::to_string(i) + path.substr(mark + 2), required),
         [member, i](T& owner, engine::Object* found) { (owner.*member)[i] = MyButton(found); }});
  return part;
}
template <class T>
engine::Part<T> part(std::string path, MyButton T::*member, bool required = true) {
  engine::Part<T> part;
  part.entries.push_back({MyButton::need(std::move(path), required),
                          [member](T& owner, engine::Object* found) { owner.*member = MyButton(found); }});
  return part;
}
