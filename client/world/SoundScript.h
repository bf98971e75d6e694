#pragma once
#include <vector>

#include "engine/core/Object.h"
#include "engine/render/Particles.h"

// A speaker of a stage that bobs as if to the music. Its sparks are more during the show time of a dance.
class SoundScript : public engine::Behaviour {
 public:
  void started() override;
  void frame() override;

 private:
  void aim(float highest);
  void setSparks(float rate, int limit);

  engine::Vec3 oldPos_{0}, oldAngles_{0}, curPos_{0}, curAngles_{0}, NextPos_{0}, NextAngles_{0};
  std::vector<engine::Ref<engine::Particles>> listParticle_;
  bool isShowTime_ = false;
};
