/*
 * Times one loop frame of the loaded park. Virtual time is switched on before the map is loaded,
 * and 120 untimed frames let the scene settle. A missing sky marks the run as failed, since the
 * figure would then leave out part of the scene.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/scenes/builtAssets.h"
#include "client/base/maps.h"
#include "client/sky/SkyBox.h"
#include "client/world/MapLoader.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"

using namespace engine;

// The park with its sky, lamps and water, and nobody in it.
static void stepOfThePark(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "benchmark-park";
  keepAllIn(folder);
  gameClock().useVirtualTime();
  useBuiltContent({1, 3, 10, 11, 14});
  MapLoader::gI().loadMap(maps::kPark);
  for (int i = 0; i < 120; ++i) loop().runFrame(false);
  if (!SkyBox::current()) state.SkipWithError("there is no sky");
  for (auto _ : state) loop().runFrame(false);
  endSingles();
  std::filesystem::remove_all(folder);
}
BENCHMARK(stepOfThePark)->Unit(benchmark::kMillisecond);
