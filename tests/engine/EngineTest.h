#pragma once
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"

// Each test begins with an empty scene, and time that passes by frames alone.
struct EngineTest : testing::Test {
  EngineTest() { engine::gameClock().useVirtualTime(); }
  ~EngineTest() override { engine::endSingles(); }
  void frames(int count) {
    while (count--) engine::loop().runFrame(false);
  }
};
