#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/scenes/builtAssets.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/sky/SkyBox.h"
#include "client/statues/Statues.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"

using namespace engine;

// The park with its sky, water and three champions, and nobody in it.
static void stepOfThePark(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "benchmark-park";
  keepAllIn(folder);
  gameClock().useVirtualTime();
  useBuiltContent({1, 3, 10, 11, 14});
  MapLoader::gI().loadMap(maps::kPark);
  GameScr::gI().SetCurrent();
  std::vector<oneSTinfo> champions(3);
  for (size_t i = 0; i < 3; ++i) {
    oneSTinfo& each = champions[i];
    each.IDmap = maps::kPark;
    each.IDmodel = int16_t(15201 + i);
    each.IDTexture = int16_t(8910 + i);
    each.action = 103;
    each.gender = 1;
    each.position = {260 + 40 * float(i), 0, -208};
    each.listPart = {21, 341, 342, 343, 344};
  }
  Statues::gI().setList1STinfo(std::move(champions));
  const auto step = [] {
    Statues::gI().updateLoad1ST();
    loop().runFrame(false);
  };
  for (int i = 0; i < 600; ++i) step();
  if (!SkyBox::current() || Mirel::playerHold().children().size() != 3)
    state.SkipWithError("something is missing");
  for (auto _ : state) step();
  endSingles();
  std::filesystem::remove_all(folder);
}
BENCHMARK(stepOfThePark)->Unit(benchmark::kMillisecond);
