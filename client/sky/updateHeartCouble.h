#pragma once
#include "engine/core/Object.h"
#include "engine/render/WorldText.h"

// The heart over a couple that dances: it beats, sways, and tells their score.
class updateHeartCouble : public engine::Behaviour {
 public:
  int32_t heartScore = 0;

  void started() override;
  void frame() override;

 private:
  float scale_ = 0.05f, rotate_ = 1;  // by which it changes in a frame
  engine::Ref<engine::WorldText> txt_;
};
