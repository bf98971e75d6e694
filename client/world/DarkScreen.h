#pragma once
#include <vector>

#include "engine/core/Object.h"
#include "engine/render/Renderer.h"

// Lights of a stage: during the show time of a dance its children go through some colours.
class DarkScreen : public engine::Behaviour {
 public:
  // White ones are left out; a first one that is the colour of rest leaves everything as it is.
  engine::Color colorST{1}, colorST2{1}, colorST3{1}, colorDefault{1};
  float TimeChangeColor = 0;  // seconds a colour; 0: only the first, which stays

  void started() override;
  void frame() override;

 private:
  struct Child {
    engine::Ref<engine::Renderer> renderer;
    engine::Color main{1}, tint{1};  // at rest
  };
  bool approach(engine::Color color, float within);
  void paint(engine::Color color);
  void cycle();
  void returnToRest();

  std::vector<Child> child_;
  engine::Color curColor_{1};
  int curPaintColor_ = 0;
  float curTimeChangeColor_ = 0;
  bool isChangeColor_ = false;
};
