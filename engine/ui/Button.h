#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"
#include "engine/templates/WiredCall.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Can be pressed. Its object's Picture shows the state: by the theme, by other sprites, or darker.
class Button : public Widget, public PressTarget {
 public:
  using Action = std::function<void()>;
  void setOnClick(Action action);  // in place of all before
  void addOnClick(Action action);
  void clearOnClick() { actions_.clear(); }
  void press();  // as if tapped

  void setInteractable(bool interactable);
  bool interactable() const { return interactable_; }

  // The child "Text". It is made when it is missing.
  void setCaption(std::string_view text);
  std::string caption() const;
  // A caption that is a sign of the icon font, by its name ("arrow_up") or code ("f1d8").
  void setSymbol(const std::string& name);
  const std::string& symbol() const { return symbol_; }

  // In place of the picture's own while it is held or switched off; none keeps that.
  void setSprites(Sprite pressed, Sprite disabled);

  // The call that a template has wired to it. It comes after the actions, and stays when they are replaced.
  const WiredCall& wired() const { return wired_; }
  void setWired(WiredCall call) { wired_ = call; }

  void created() override;
  void surround(PaintState& state) const override;
  void frame() override;
  void pointerDown(const Pointer& pointer) override;
  void pointerUp(const Pointer& pointer) override;
  void pointerInside(bool inside) override;
  void click(const Pointer& pointer) override;

 protected:
  void becameDisabled() override;

 private:
  void show();

  std::vector<Action> actions_;
  WiredCall wired_;
  std::string symbol_;
  Sprite pressed_, disabled_;
  bool interactable_ = true, held_ = false;
  float sink_ = 0;  // 0..1: how far it is pressed in
};

// Tells what a finger does to its object, to whoever asked. An object can have it beside a button.
class PointerEvents : public Widget, public PressTarget, public DragTarget {
 public:
  using Kind = PointerEvent;
  using Action = std::function<void(const Pointer&)>;
  void on(Kind kind, Action action) { actions_.push_back({kind, std::move(action)}); }

  void pointerDown(const Pointer& pointer) override { tell(Kind::Down, pointer); }
  void pointerUp(const Pointer& pointer) override { tell(Kind::Up, pointer); }
  void click(const Pointer& pointer) override { tell(Kind::Click, pointer); }
  void pointerInside(bool inside) override { tell(inside ? Kind::Enter : Kind::Exit, {}); }
  bool takesDrag(const Pointer& pointer) override;  // only when somebody asked for drags
  void dragged(const Pointer& pointer) override { tell(Kind::Drag, pointer); }

 private:
  void tell(Kind kind, const Pointer& pointer);
  std::vector<std::pair<Kind, Action>> actions_;
};

}  // namespace engine
