// What a race costs.
#include <benchmark/benchmark.h>

#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/raceGrid.h"
#include "client/racing/ranking.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"

using namespace engine;

namespace {

// Six cars on a real track, their rays, places and states included.
void stepOfARace(benchmark::State& state) {
  constexpr int kTrack = 811;
  {
    gameClock().useVirtualTime();
    useBuiltContent({});
    const RaceGrid grid(kTrack);
    for (auto _ : state) {
      do loop().runFrame(false);
      while (!loop().stepDue());
      UpdateRank(grid.cars);
    }
  }
  endSingles();
}
BENCHMARK(stepOfARace)->Unit(benchmark::kMicrosecond);

}  // namespace
