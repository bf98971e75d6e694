#pragma once
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

// Something drawn that changes by itself: each frame after the animation, whether it is seen or not.
class Effect : public Renderer {
 public:
  virtual void advance(float seconds) = 0;

 protected:
  void becameEnabled() override;
  void becameDisabled() override;
};

// --- Bands that turn their flat side to the viewer, or up when they lie on the ground

struct BandPoint {
  Vec3 place;
  float width;
  Color color{1};
};

void drawBand(DrawList& list, const Material& material, const std::vector<BandPoint>& points,
              bool lying = false);
Bounds boundsOf(const std::vector<BandPoint>& points);

}  // namespace engine
