#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/chat/ChatScreen.h"
#include "engine/ui/Painter.h"

using namespace engine;

// A line comes into a full conversation that is open: all of its bubbles are made anew, and drawn.
static void lineInAnOpenConversation(benchmark::State& state) {
  const Game game;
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
}
BENCHMARK(lineInAnOpenConversation)->Unit(benchmark::kMillisecond);
