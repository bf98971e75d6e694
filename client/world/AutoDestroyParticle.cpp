// Something that drifts, gets thinner, and is gone.
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/render/Particles.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

class AutoDestroyParticle : public Behaviour {
 public:
  float timeDestroy = 3;  // seconds left
  Vec3 directMove{0};     // as the object is turned
  float vMove = 0;        // units a frame

  void frame() override {
    constexpr float kThinner = 2;
    // The length of directMove counts too, and frame time doesn't: with a length of 1 and vMove
    // 0.5, 180 frames carry it 90 units.
    if (vMove > 0) object().setPosition(object().position() + object().directionToWorld(directMove) * vMove);
    timeDestroy -= loop().frameSeconds();
    if (timeDestroy < 0) return object().destroy();
    if (timeDestroy >= kThinner) return;
    // In the last two seconds min and max of each burst lose one a frame and stop at 0. At 60
    // frames a second a burst of 30 to 50 is empty after 50 frames, well before the object goes.
    for (Particles* const each : object().getBelow<Particles>())
      for (Particles::Burst& burst : each->bursts) {
        burst.min = std::max(burst.min - 1, 0);
        burst.max = std::max(burst.max - 1, 0);
      }
  }
};

const Registered<AutoDestroyParticle> registered("AutoDestroyParticle",
                                                 {field("timeDestroy", &AutoDestroyParticle::timeDestroy),
                                                  field("directMove", &AutoDestroyParticle::directMove),
                                                  field("vMove", &AutoDestroyParticle::vMove)});

}  // namespace
