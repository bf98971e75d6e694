#include <benchmark/benchmark.h>

#include "client/app/scenes/builtAssets.h"
#include "client/data/GameData.h"
#include "client/data/HouseItemTable.h"
#include "client/home/HouseItem.h"
#include "client/world/MapPath.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"

using namespace engine;

static HouseGrid fullOfThings(int side) {
  HouseGrid grid;
  grid.setData({.DataInfo = std::vector(size_t(side), std::vector<int8_t>(size_t(side), 1))}, true);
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
  Bytes cells{8, 0, kSide, 0, kSide, 0xFA, 0x24, 0xFE, 0x70};
  cells.resize(cells.size() + kSide * kSide, MapPath::TRONG);
  MapPath::gI().Init(cells);
  for (auto _ : state) {
    MapPath::gI().clearItems();
    for (int i = 0; i < 500; ++i) MapPath::gI().SetItem(i % 90, i / 6, 2, 2);
  }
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
  things.clear();
  endSingles();
}
BENCHMARK(stepOf500Things)->Unit(benchmark::kMillisecond);
