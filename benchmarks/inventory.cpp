/*
 * Times one search by name and tags over made-up pieces, together with sorting the result into
 * tabs.
 */
#include <benchmark/benchmark.h>

#include "client/inventory/InventoryTabs.h"

namespace {

// Ids that divide by 7 become straw hats: 429 of 3,000 pieces, the rest being shirts.
std::vector<Inventory::Piece> pieces(int count) {
  std::vector<Inventory::Piece> all;
  for (int i = 0; i < count; ++i)
    all.push_back(
        {int16_t(i), int8_t(2 + i % 9), (i % 7 ? "Shirt " : "Straw Hat ") + std::to_string(i), "", {}, {}});
  return all;
}

// The tabs of a search through all that a player owns.
void searchInventory(benchmark::State& state) {
  const auto all = pieces(int(state.range(0)));
  const std::vector<int16_t> tagged{3, 14, 15};
  for (auto _ : state) benchmark::DoNotOptimize(tabsOf(searchPieces(all, "hat", tagged), {}).all.size());
}
BENCHMARK(searchInventory)->Arg(3'000)->Unit(benchmark::kMillisecond);

}  // namespace
