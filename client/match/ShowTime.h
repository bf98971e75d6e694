#pragma once
#include <array>

#include "engine/core/Object.h"

class Mirel;
class Show;

// The part of a match that follows a finish move: the stage lights up, sparks fly, and two spotlights look
// for whoever leads.
class ShowTime {
 public:
  explicit ShowTime(Show& show) : show_(show) {}
  ~ShowTime();
  void begin(float seconds);           // at least twelve
  void UpdateShowTime(Mirel* leader);  // each frame

 private:
  Show& show_;
  void makeLights();
  struct Aim {
    engine::Vec3 pos{0}, newpos{0};
    engine::Ref<engine::Object> light, plane;
  };
  float left_ = 0;
  engine::Ref<engine::Object> particle_, mainLight_;
  std::array<Aim, 2> aims_;
};
