#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Object.h"

namespace engine {
class Particles;
class SoundSource;
}  // namespace engine

// What shines and sounds along with an action: its child "ParObj" and its sound, each for a while.
class ActionParticleAudio : public engine::Behaviour {
 public:
  // --- Set in the template. Times are seconds from its beginning; 0: never, or at once
  float TimeStartParticle = 0, TimeEndParticle = 0;
  float TimeStartAudio = 0, TimeEndAudio = 0;
  float TimeDestroy = 0;
  float AudioPitchStart = 1, AudioPitchEnd = 1;
  bool LoopAudio = false;
  bool MirelParent = false;  // it moves with the character
  bool IsClothes = false;    // it is worn
  // Who of two that act together has it; the second one may have another effect in its place.
  bool LoadPlayer1 = true, LoadPlayer2 = true;
  float IDModelPlayer2 = 0;

  int32_t MirelID = 0;  // who wears it

  void created() override;
  void frame() override;

 private:
  void sound();
  bool fadeOut();  // whether that still goes on
  void end();

  engine::Ref<engine::Object> parObj_;
  std::vector<engine::Ref<engine::Particles>> listParSystem_;
  engine::Ref<engine::SoundSource> auSource_;
  float timeUpdate_ = 0, waitTime_ = 0;
};
