#pragma once
#include <array>

#include "engine/core/Object.h"
#include "engine/render/Trail.h"

// Bands of light that follow a dancer's hands. During the show time they change their colour.
class LineRender : public engine::Behaviour {
 public:
  void AddLineToObj();  // to the dancer's hands

  void frame() override;
  void destroyed() override;

 private:
  void paint(engine::Color color);
  std::array<engine::Ref<engine::Trail>, 2> trails_;
  int frames_ = 0;
};
