#pragma once
#include <string>

#include "engine/ui/Widget.h"

namespace engine {
class Label;
}

// A box with one line of text. What is too long for it moves through, fading at the box's sides: it rests at
// its beginning and at its end.
class ScrollTextManager : public engine::Widget {
 public:
  void SetText(const std::string& text);  // at its beginning
  std::string GetText() const;

  float speed = 5;

  void created() override;
  void frame() override;
  bool hasOverlay() const override { return true; }
  void drawOverlay(engine::Painter& painter) override;

 private:
  float overflow() const;
  void place(float scrolled);
  float scrollPos_ = 0;
  int count_ = 0;  // frames of this rest

 public:  // bound from the template
  engine::Ref<engine::Label> txtMesh;
};
