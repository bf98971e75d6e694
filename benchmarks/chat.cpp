#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/chat/ChatScreen.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/ui/Painter.h"

using namespace engine;

// A line comes into a full conversation that is open: all of its bubbles are made anew, and drawn.
static void lineInAnOpenConversation(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "benchmark-chat";
  keepAllIn(folder);
  gameClock().useVirtualTime();
  window().resize(1920, 1080);
  Options options;
  options.language = "vi";
  startGame(options);
  loop().runFrame(false);
  MsgPopup::gI().endNoWait();
  ChatScreen& chat = ChatScreen::gI();
  chat.start();
  chat.openChatScreenWithPlayer(22, "Rosa");
  int number = 0;
  const auto write = [&] {
    chat.addPlayer(22, "Rosa",
                   "Mai mình đi biển nhé, nhớ mang theo ván lướt sóng! " + std::to_string(++number), false,
                   0);
  };
  for (size_t i = 0; i < ElementPlayer::kMostLines; ++i) write();
  for (auto _ : state) {
    write();
    painter().build();
    state.PauseTiming();
    loop().runFrame(false);  // frees what was there before
    state.ResumeTiming();
  }
  endSingles();
  std::filesystem::remove_all(folder);
}
BENCHMARK(lineInAnOpenConversation)->Unit(benchmark::kMillisecond);
