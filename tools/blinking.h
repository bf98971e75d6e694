#pragma once
#include <algorithm>

#include "client/social/Likeness.h"
#include "engine/core/Object.h"

// Runs on until all eyes are open, for a second at most.
template <class RunFrame>
void waitForOpenEyes(RunFrame run) {
  const auto somebodyBlinks = [] {
    return std::ranges::any_of(engine::scene().top(), [](const auto& each) { return blinks(*each); });
  };
  for (int i = 0; i < 60 && somebodyBlinks(); ++i) run();
}
