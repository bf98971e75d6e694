/*
 * Measures a frame with 10,000 objects whose behaviour does nothing but turn them, and supplies
 * the main() that runs the registered benchmarks linked with it.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"

using namespace engine;

namespace {
struct Spinner : Behaviour {
  void frame() override { object().turn(kUp, 1); }
};
}  // namespace

static void frameOf10000Behaviours(benchmark::State& state) {
  for (int i = 0; i < 10'000; ++i) Object::make("spinner").add<Spinner>();
  for (auto _ : state) loop().runFrame(false);
  endSingles();
}
BENCHMARK(frameOf10000Behaviours)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
