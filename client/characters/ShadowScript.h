#pragma once
#include "engine/core/Object.h"

namespace engine {
class Particles;
class SpriteRenderer;
}  // namespace engine

// The dark disc on the ground below somebody; on water, rings that spread.
class ShadowScript : public engine::Behaviour {
 public:
  void created() override;
  void frame() override;

  engine::Ref<engine::Object> obj;  // whose it is: the hip

 private:
  bool lieOnWater();
  void lieOnGround();

  engine::Ref<engine::Particles> effectWave_;
  engine::Ref<engine::SpriteRenderer> shadow_;
};
