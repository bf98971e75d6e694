/*
 * Times four costs of a furnished home: a search for a free place, the marking of cells that
 * things block, and the updates of house items, first alone and then in a yard with plots and
 * animals. The first works on a local grid, while the others fill singletons and finish with
 * endSingles(). Both update benchmarks load built content and run frames until the models are
 * there, so that loading stays out of the timed loops.
 */
#include <benchmark/benchmark.h>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/scenes/builtAssets.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/StableManager.h"
#include "client/home/HouseScr.h"
#include "client/world/MapPath.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"

using namespace engine;

static HouseGrid fullOfThings(int side) {
  HouseGrid grid;
  grid.setData({.DataInfo = std::vector(size_t(side), std::vector<int8_t>(size_t(side), 1))}, true);
  // With a side of 100 the rows 0, 2, ... 98 get a thing in each column, 5,000 in all. Two
  // neighbouring rows always include an even one, so a footprint two cells deep can't avoid them.
  for (int row = 0; row < side; row += 2)
    for (int column = 0; column < side; ++column) grid.setPosItemToMap({.x = column, .y = row});
  return grid;
}

// There is none, neither as it stands nor turned.
static void freePlaceOn100x100Cells(benchmark::State& state) {
  const HouseGrid grid = fullOfThings(100);
  const Footprint table{.w = 2, .h = 2};
  for (auto _ : state)
    if (grid.findNearFreePos(table, {50, 50}, true)) state.SkipWithError("a place");
}
BENCHMARK(freePlaceOn100x100Cells)->Unit(benchmark::kMillisecond);

static void waysAround500Things(benchmark::State& state) {
  constexpr int kSide = 200;  // cells of half the size
  // The side is written as one byte, so it can't grow past 255 in this header.
  Bytes cells{8, 0, kSide, 0, kSide, 0xFA, 0x24, 0xFE, 0x70};
  // One byte per cell follows the nine of the header: 200 * 200 = 40,000 cells.
  cells.resize(cells.size() + kSide * kSide, MapPath::TRONG);
  MapPath::gI().Init(cells);
  for (auto _ : state) {
    // Each pass starts from a cleared map, so its time covers one clearing and 500 placements.
    MapPath::gI().clearItems();
    for (int i = 0; i < 500; ++i) MapPath::gI().SetItem(i % 90, i / 6, 2, 2);
  }
  // Thing 0 was set at cell (0, 0), so a different type there means that the placements had no
  // effect.
  if (MapPath::gI().GetType(HouseGrid::toWorld({0, 0})) != MapPath::DO_VAT)
    state.SkipWithError("nothing is there");
  endSingles();
}
BENCHMARK(waysAround500Things)->Unit(benchmark::kMillisecond);

static void stepOf500Things(benchmark::State& state) {
  keepAllIn(std::filesystem::temp_directory_path() / "homes");
  useBuiltContent({10});
  const auto& catalogue = GameData::gI().houseItems->houseItemList;
  std::vector<std::unique_ptr<HouseItem>> things;
  // The ids run from 0 to 81 and start again, and those that the catalogue lacks are skipped. At
  // least one of them must be in it, or the loop would not end.
  for (int16_t id = 0; things.size() < 500; id = int16_t((id + 1) % 82))
    if (catalogue.find(id))
      things.push_back(std::make_unique<HouseItem>(int16_t(things.size()), id, HouseItemInfo::KIND_INSIDE));
  for (auto& each : things)
    while (!each->obj || each->isLoading()) {
      each->update();
      loop().runFrame(false);
    }
  for (auto _ : state)
    for (auto& each : things) each->update();
  // The things go while the singletons still exist; left to the end of the function, they would go
  // after endSingles().
  things.clear();
  endSingles();
}
BENCHMARK(stepOf500Things)->Unit(benchmark::kMillisecond);

// A full yard, without drawing.
static void stepOfAFullHome(benchmark::State& state) {
  keepAllIn(std::filesystem::temp_directory_path() / "homes");
  Options options;
  options.language = "en";
  startGame(options);
  useBuiltContent({10});
  constexpr int16_t kBench = 1001, kCoop = 1101;
  constexpr int kThings = 500, kPlots = 127, kAnimals = 200;
  HouseScr& home = HouseScr::gI();
  // The length of the list gives both the id and the place: with 93 items there, the next gets id
  // 93, column 3 and row 1.
  const auto add = [&](int16_t item) {
    home.addItem(
        std::make_unique<HouseItem>(int16_t(home.listItem.size()), item, HouseItemInfo::KIND_OUTSIDE),
        {int(home.listItem.size() % 90), int(home.listItem.size() / 90)}, 0);
  };
  while (home.listItem.size() < kThings) add(home.listItem.size() % 20 ? kBench : kCoop);
  for (int i = 0; i < kPlots; ++i) {
    auto plot = std::make_unique<CellFarm>(int16_t(i));
    plot->plantTree(int8_t(1 + i % 12), CellFarm::Thirsty);
    home.addTree(std::move(plot), {i % 90, 20 + i / 90}, 0);
  }
  // The coops are the items 0, 20, ... 480, since each twentieth item is one. Animal 27 goes to 27
  // % 25 * 20 = 40, and 200 animals make eight for each of the 25 coops.
  for (int i = 0; i < kAnimals; ++i)
    StableManager::gI().set(i % 25 * 20, i,
                            {.state = PetLife::Eating, .curTimeHarvest = 1e6, .timeExpiration = 1e6});
  const auto step = [&] {
    home.updateHome();
    StableManager::gI().update();
  };
  for (int i = 0; i < 3'000; ++i) {
    step();
    loop().runFrame(false);
  }
  // Samples the last item, the last plot (126 of 0 to 126) and an animal in the first coop.
  const bool isFull = !home.listItem.back()->isLoading() && home.getTree(126)->obj->find("posJ") &&
                      home.getHouseItem(0)->obj->findDeep("StablePet_0");
  if (!isFull) state.SkipWithError("some models have not come");
  for (auto _ : state) step();
  endSingles();
}
BENCHMARK(stepOfAFullHome)->Unit(benchmark::kMillisecond);
