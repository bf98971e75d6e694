#pragma once
#include "client/characters/Face.h"
#include "engine/core/Object.h"
#include "engine/render/SkinnedRenderer.h"

// Nobody likes a photo of shut eyes: runs on until all are open, for a second at most.
template <class RunFrame>
void waitForOpenEyes(RunFrame run) {
  const auto somebodyBlinks = [] {
    constexpr float kSeen = 15;
    for (const auto& each : engine::scene().top())
      for (const auto* face : each->getBelow<engine::SkinnedRenderer>(false))
        if (face->shapeWeight(Face::Type_faceCloseEye) > kSeen) return true;
    return false;
  };
  for (int i = 0; i < 60 && somebodyBlinks(); ++i) run();
}
