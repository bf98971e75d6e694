#pragma once
#include "engine/core/Component.h"
#include "engine/core/Curve.h"

// Beside a button: a tap lets it jump, by a curve of its size.
class UIBtnZoom : public engine::Behaviour {
 public:
  engine::Curve curve{{{0, 1}, {0.5f, 1.15f}, {1, 1}}};
  float percent = 0;  // where in the curve a further tap begins

  void Scaling() { isScaling_ = true; }
  void started() override;
  void frame() override;

 private:
  float t_ = 0;
  bool isScaling_ = false;
};
