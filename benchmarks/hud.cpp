/*
 * Measures a loop frame together with the painter's build while the display stands still. Park
 * takes the display's main object as its own screen and enables three menus, so the benchmark can
 * show the display without a real map. The music button is pressed only after 120 frames, and all
 * of that precedes the timed loop.
 */
#include "client/ui/display/Hud.h"

#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/MusicPanel.h"
#include "engine/ui/Button.h"
#include "engine/ui/Painter.h"

using namespace engine;

namespace {
struct Park : MyScreen {
  Park() {
    objScreen = Hud::gI().objMainScr;
    isEnableMenuLeft = isEnableMenuRight = isEnableMenuCar = true;
  }
};
}  // namespace

// The whole frame of a client that shows the display and nothing else, with its music panel open.
static void frameOfAStillHud(benchmark::State& state) {
  const server::Server server;
  const Game game(server);
  loop().runFrame(false);
  BackgroundMusic::gI().isEnableMusic = true;
  single<Park>().show();
  MsgPopup::gI().endNoWait();
  for (int i = 0; i < 120; ++i) loop().runFrame(false);
  scene().find("/Canvas/PanelGeneral/MainScr/MenuMusic/BtnMusic")->need<Button>().press();
  for (auto _ : state) {
    loop().runFrame(false);
    painter().build();
  }
  // Read after the last build, this tells how much geometry the measured time stands for.
  state.counters["vertices"] = double(painter().figures().vertices);
}
BENCHMARK(frameOfAStillHud)->Unit(benchmark::kMicrosecond);
