#pragma once
#include <array>

#include "engine/core/Object.h"

// The circle on the floor below a dancer. Its colour tells of his run of perfect measures.
class ChangeColorScript : public engine::Behaviour {
 public:
  enum Run { None, Begins, Long };
  void show(Run run) { colorTarget_ = colors[run]; }
  void showTeam(int32_t team);  // the run then makes its colour brighter

  std::array<engine::Color, 3> colors{engine::rgb(0x0065ff), engine::rgb(0xff4e4e), engine::rgb(0x7c6a00)};
  void started() override;
  void step() override;
  void frame() override;

 private:
  void paint();
  engine::Color color_{1}, colorTarget_{1};
  engine::Ref<engine::Object> target_;  // the dancer's hip
};
