/*
 * Leads a client through nine places and the windows of the Showcase, and reports slow frames and
 * the memory in use. Commands given by tell let the frames run, and the hook that watch sets at
 * the end of a frame draws and times them. The field target is the switch between both: while it
 * is null, a frame is neither drawn nor counted.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <ctime>

#include "benchmarks/Visit.h"
#include "client/base/maps.h"
#include "client/shell/Canvas.h"
#include "client/ui/Dialog.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Popup.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Loop.h"
#include "engine/render/Drawing.h"
#include "engine/render/gl.h"

using namespace engine;

namespace {

// Every frame is drawn, and what it takes on the main thread is noted: other threads and programs don't
// count.
struct Tour : Visit {
  RenderTarget* target = nullptr;
  int slow = 0, slowWhileLoading = 0;
  double longest = 0;

  static double seconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
  }

  void watch() {
    loop().on(Phase::EndOfFrame, [this] {
      if (target) {
        target->use();
        drawing().draw(false);
        glFinish();  // as a window does that shows it
      }
      // The old time is replaced even when nothing is drawn. Otherwise the first drawn frame after
      // a rest would be charged with the whole rest.
      const double now = seconds(), took = now - std::exchange(before_, now);
      if (!target) return;
      constexpr double kSlow = 0.05;
      // With 2.00 before and 2.06 now, 0.06 is over the limit. While MsgPopup is open such a frame
      // goes to a count of its own, and doesn't touch the longest.
      if (took > kSlow) ++(MsgPopup::gI().isOpen ? slowWhileLoading : slow);
      if (!MsgPopup::gI().isOpen) longest = std::max(longest, took);
    });
  }

  double before_ = seconds();

  static void closeWindow() {
    Canvas& canvas = Canvas::gI();
    if (canvas.currentPopup) canvas.currentPopup->close();
    if (canvas.currentDialog) canvas.currentDialog->done();
  }

  void round() {
    for (const int room : {maps::kPark, maps::kStreet, maps::kSquare, maps::kBeach, maps::kCafe, maps::kHall,
                           maps::kPetArena, maps::kWeddingGarden, maps::kTownHouses}) {
      goTo(room);
      tell("frame 30");
    }
    // Kept because a window of the Showcase may bring another screen with it; SetCurrent below
    // returns to this one.
    MyScreen* const here = Canvas::gI().currentScreen();
    for (const Showcase& each : Showcase::all()) {
      each.open();
      tell("frame 3");
      closeWindow();
    }
    here->SetCurrent();
    tell("frame 10");
  }

  static double usedMB() {
    const auto all = mallinfo2();
    // Blocks that malloc maps by themselves aren't in uordblks, so both are added.
    return double(all.uordblks + all.hblkhd) / 1e6;
  }
};

}  // namespace

// Through all places and windows, as often as it says, and then some minutes of rest.
static void tour(benchmark::State& state) {
  Tour tour;
  window().useContext();
  RenderTarget target(window().width(), window().height());
  tour.target = &target;
  tour.watch();
  tour.tell("frame 10");
  state.counters["first_MB"] = Tour::usedMB();
  for (auto _ : state) {
    for (int i = 0; i < int(state.range(0)); ++i) tour.round();
  }
  state.counters["slow"] = tour.slow;
  state.counters["slow_loading"] = tour.slowWhileLoading;
  state.counters["longest_ms"] = tour.longest * 1000;
  state.counters["used_MB"] = Tour::usedMB();
  // The rest goes by undrawn. The counters above are read before it, so the frames after it don't
  // change them.
  tour.target = nullptr;
  tour.tell("step 15000");
  tour.target = &target;
  tour.tell("frame 10");
  state.counters["rested_MB"] = Tour::usedMB();
  // The target is destroyed before the tour is, and the hook mustn't draw into it after that.
  tour.target = nullptr;
}
BENCHMARK(tour)->ArgName("rounds")->Arg(1)->Arg(3)->Iterations(1)->Unit(benchmark::kSecond);
