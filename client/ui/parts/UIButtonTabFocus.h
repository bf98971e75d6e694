#pragma once
#include "engine/ui/Picture.h"
#include "engine/ui/Pointer.h"

// Beside a button: it shrinks while it is pressed, jumps when it is let go, and as the tab that is open it
// has another picture and colour. A button whose window moves is not static.
class UIButtonTabFocus : public engine::Widget, public engine::PressTarget {
 public:
  engine::Color TextUnfocus{0, 0, 0, 1}, TextFocus{0, 0, 0, 1};
  engine::Sprite ImgFocus;
  bool isStatic = true;

  void SetFocus(bool isFocus);

  void created() override;
  void started() override;
  void frame() override;
  void becameDisabled() override;
  void pointerDown(const engine::Pointer& pointer) override;
  void pointerUp(const engine::Pointer& pointer) override;

 private:
  void zoom(float factor);  // about its middle
  void rest();
  void colorText(engine::Color color);

  engine::Sprite ImgBase_;
  engine::Color txtColorTemp_{1};
  engine::Vec2 pivotBase_{0.5f}, basePos_{0};
  engine::Vec3 baseScale_{1};
  bool isHover_ = false, isInside_ = false;  // let go a moment ago, and where
  int64_t timeHover_ = 0;
};
