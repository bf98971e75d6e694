#pragma once
#include "engine/core/Object.h"

class Mirel;

// Feels what the own character runs into and what it stands on. Where a way is searched for it, nobody needs
// this: it belongs on open stages.
class CollisionChar : public engine::Behaviour {
 public:
  engine::Ref<Mirel> player;  // who it belongs to; none: it does nothing

  void frame() override;
  void triggerEnter(engine::Object& other) override;

 private:
  void stop();
  void goRound(const engine::Object& obstacle, engine::Vec2 half, engine::Vec3 goal);
};
