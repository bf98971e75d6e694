#include "client/ui/display/Hud.h"

#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/ui/MyScreen.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/MusicPanel.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/ui/Button.h"
#include "engine/ui/Painter.h"
#include "server/Server.h"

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
  const auto folder = std::filesystem::temp_directory_path() / "benchmark-hud";
  keepAllIn(folder);
  gameClock().useVirtualTime();
  window().resize(1920, 1080);
  server::Server server;
  Options options;
  options.gamePort = server.gamePort();
  options.dataPort = server.dataPort();
  options.language = "en";
  startGame(options);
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
  state.counters["vertices"] = double(painter().figures().vertices);
  endSingles();
  std::filesystem::remove_all(folder);
}
BENCHMARK(frameOfAStillHud)->Unit(benchmark::kMicrosecond);
