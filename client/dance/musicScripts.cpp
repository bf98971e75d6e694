// What moves to the music: the picture on something runs through it, in eight steps.
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

// Only the vertical offset changes, and an object without a MeshRenderer is left as it is.
void shift(const Object& object, float by) {
  if (auto* const shown = object.get<MeshRenderer>()) shown->material()->setOffset({0, by});
}

template <int direction>
struct MusicScript : Behaviour {
  float timeDelay = 0.2f, deltaOffsetY = 0;
  void frame() override {
    constexpr float kEvery = 0.2f, kStep = 0.125f;
    timeDelay -= float(loop().frameSeconds());
    if (timeDelay >= 0) return;
    // The time overrun is dropped, so a long frame still makes one step, not several.
    timeDelay = kEvery;
    deltaOffsetY += float(direction) * kStep;
    // Steps of 0.125 are exact in binary: 0.875 plus one more gives exactly 1 and returns to 0.
    if (std::abs(deltaOffsetY) >= 1) deltaOffsetY = 0;
    shift(object(), deltaOffsetY);
  }
};

const Registered<MusicScript<-1>> in("MusicScriptIn", {});
const Registered<MusicScript<1>> out("MusicScriptOut", {});

}  // namespace
