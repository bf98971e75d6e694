/*
 * Measures the client's tables: reading and publishing 10,000 parts, getting one part by its ID,
 * and checking the versions of 5,000 assets. All of them start from the bytes that partTable()
 * writes. The last two publish the table once before the clock runs, since they go through
 * GameData.
 */
#include <benchmark/benchmark.h>

#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/files.h"
#include "engine/core/Singles.h"

namespace {

// Has to stay below 32,767: the loop in partTable() counts in int16_t and could never get past a
// higher limit.
constexpr int kParts = 10'000;

Bytes partTable() {
  PartTable::File table;
  for (int16_t id = 1; id <= kParts; ++id) {
    PartTable::File::Part part;
    part.ID = id;
    part.name = "Áo khoác số " + std::to_string(id);
    part.zOrder = int8_t(id % 20);
    part.idData = 9999;
    if (id % 10 == 0) part.partical.resize(2);
    table.parts.push_back(std::move(part));
  }
  return writeTable(table);
}

}  // namespace

// What a login waits for on the main thread. The second time is a restart of the client.
static void readPartTable(benchmark::State& state) {
  const Bytes bytes = partTable();
  const bool isRestart = state.range(0);
  if (isRestart) readTable<PartTable::File>(bytes).publish();
  for (auto _ : state) {
    readTable<PartTable::File>(bytes).publish();
    // In a restart the table from the last read stays, so the next one meets it. Otherwise the
    // singletons end, untimed, and each read is a first one.
    if (isRestart) continue;
    state.PauseTiming();
    engine::endSingles();
    state.ResumeTiming();
  }
  engine::endSingles();
}
BENCHMARK(readPartTable)->Arg(false)->Arg(true)->Unit(benchmark::kMillisecond);

static void getPart(benchmark::State& state) {
  readTable<PartTable::File>(partTable()).publish();
  int16_t id = 0;
  for (auto _ : state) {
    // Goes from 1 to 10,000 and then back to 1, so there is a part for each ID asked for.
    id = int16_t(id % kParts + 1);
    benchmark::DoNotOptimize(GameData::gI().parts->getPart(id));
  }
  engine::endSingles();
}
BENCHMARK(getPart);

static void checkVersionsOf5000Assets(benchmark::State& state) {
  readTable<PartTable::File>(partTable()).publish();
  for (auto _ : state)
    for (int id = 1; id <= 5000; ++id)
      benchmark::DoNotOptimize(GameData::gI().versions->CheckVersion(1, std::to_string(id), false));
  engine::endSingles();
}
BENCHMARK(checkVersionsOf5000Assets)->Unit(benchmark::kMillisecond);
