// What a ceremony costs.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "benchmarks/Game.h"
#include "client/app/inStep.h"
#include "client/base/maps.h"
#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/login/CreateCharScr.h"
#include "client/wedding/Wedding.h"
#include "client/wedding/WeddingScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/Show.h"
#include "engine/audio/Voice.h"
#include "server/wedding/ceremony.h"

using namespace engine;

namespace {

constexpr int kGuests = 60, kFirst = 1000;
constexpr int16_t kClothes[]{1, 2, 4, 6, 8};

void fillHall() {
  MapLoader::gI().loadMapWedding(maps::kWeddingHall);
  Wedding::gI().isOnWedding = true;
  // Two more than the guests, since the couple is among them: startCeremony names 1000 and 1001,
  // the first two ids.
  for (int id = kFirst; id < kFirst + kGuests + 2; ++id) {
    auto guest = std::make_unique<Mirel>(id, "guest");
    guest->gender = Mirel::BOY;
    // Eight by seven gives 56 places, so the last six of the 62 stand where the first six do.
    guest->position = {float(id % 8) * 10, 0, float(id % 7) * 10};
    guest->clothes.SetListPart(kClothes);
    Load::gI().AddPlayer(std::move(guest));
  }
}

void startCeremony() {
  // The script comes from the server's own code and goes through bytes and the client's reader, as
  // it would over a line.
  const server::Reply script =
      server::ceremonyOf({kFirst, kFirst + 1, server::Text::plain("Lan and Nam")}, 0);
  const Bytes payload = script.payload();
  myReader in(payload);
  // This byte comes before what WeddingScript reads, so it has to be taken off first.
  in.ReadSByte();
  WeddingScr::gI().startWedding(WeddingScript(in));
}

// From the first step to the last, with their beginnings.
void stepOfACeremonyWith60Guests(benchmark::State& state) {
  using std::chrono::steady_clock;
  const server::Server server;
  const Game game(server);
  steady_clock::time_point begin;
  double took = 0, longest = 0;
  keepInStep();
  // A step is timed from the input phase to the step tasks. What a frame does outside of these two
  // isn't counted.
  loop().on(Phase::Input, [&] { begin = steady_clock::now(); });
  loop().on(Phase::StepTasks,
            [&] { took = std::chrono::duration<double>(steady_clock::now() - begin).count(); });
  while (!CreateCharScr::gI().IsCurrent()) loop().runFrame(false);
  fillHall();
  // The first sound of all opens the device.
  Voice(std::make_shared<Sound>(std::vector<float>(100), 48'000), 0, false, 1, 1, true);
  for (int i = 0; i < 1500; ++i) loop().runFrame(false);  // until they are dressed
  startCeremony();
  for (auto _ : state) {
    // A frame may pass without a step. Frames run until the hook has noted a time, so that one
    // round is one step.
    took = 0;
    while (took == 0) loop().runFrame(false);
    longest = std::max(longest, took);
    state.SetIterationTime(took);
  }
  // Steps after the end would be cheaper and spoil the figures.
  if (!Show::now().placesPeople) state.SkipWithError("the ceremony is over");
  const auto all = Load::gI().everybody();
  // Tells whether the 1500 frames before were enough to dress them.
  state.counters["dressed"] =
      double(std::ranges::count_if(all, [](const Mirel* each) { return each->body.finishLoading(); }));
  state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(stepOfACeremonyWith60Guests)->UseManualTime()->Iterations(2000)->Unit(benchmark::kMillisecond);

}  // namespace
