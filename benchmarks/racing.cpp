// What a race costs.
#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/raceGrid.h"
#include "client/racing/ranking.h"

using namespace engine;

namespace {

// Six cars on a real track, their rays, places and states included.
void stepOfARace(benchmark::State& state) {
  constexpr int kTrack = 811;
  {
    gameClock().useVirtualTime();
    useBuiltContent({});
    const RaceGrid grid(kTrack);
    RaceCarObj& own = *grid.cars[0];
    int told = 0;
    own.moved = [&](Vec3, Vec3, Vec3) { ++told; };
    for (auto _ : state) {
      loop().runFrame(false);
      if (!loop().stepDue()) loop().runFrame(false);
      UpdateRank(grid.cars);
    }
  }
  endSingles();
}
BENCHMARK(stepOfARace)->Unit(benchmark::kMicrosecond);

}  // namespace
