/*
 * Times the stream cipher alone, then messages through a real connection between a Line, which
 * plays the server, and a Bot, which plays the client. Both connection benchmarks must connect and
 * shake hands before the first message. They use real time, since much of a pass is spent waiting
 * for the other side.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "client/net/Cmd_Message.h"
#include "engine/core/Singles.h"
#include "tools/Bot.h"
#include "tools/Line.h"

static void keyStream(benchmark::State& state) {
  KeyStream key(Bytes{1, 2, 3, 4, 5, 6, 7});
  Bytes song(8 << 20);
  for (auto _ : state) key.apply(song);
  state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(song.size()));
}
BENCHMARK(keyStream)->Unit(benchmark::kMillisecond);

// Messages of a size, from the server's socket to the main thread.
static void receiveMessages(benchmark::State& state) {
  const size_t size = size_t(state.range(0));
  // About 1 MiB per pass, but at least one message: 52,428 of 20 bytes, or a single one of 8 MiB.
  const int count = int(std::max<size_t>(1, (1 << 20) / size));
  Line line;
  Bot bot("a");
  bot.connect(line.port());
  line.shakeHands();
  const Bytes payload(size, 7);
  for (auto _ : state) {
    // The writer has its own thread so that the bot can take messages meanwhile; a large payload
    // need not fit into the socket's buffers.
    std::thread server([&] {
      for (int i = 0; i < count; ++i) line.write(Cmd_Message::GET_MUSIC_DATA, payload);
    });
    for (int i = 0; i < count; ++i) bot.wait(Cmd_Message::GET_MUSIC_DATA);
    server.join();
  }
  state.SetBytesProcessed(int64_t(state.iterations()) * count * int64_t(size));
  state.SetItemsProcessed(int64_t(state.iterations()) * count);
}
BENCHMARK(receiveMessages)->Arg(20)->Arg(8 << 20)->Unit(benchmark::kMillisecond)->UseRealTime();

// There and back, as a ping goes.
static void roundTrip(benchmark::State& state) {
  Line line;
  Bot bot("a");
  bot.connect(line.port());
  line.shakeHands();
  for (auto _ : state) {
    bot.global.doChatPublic("hello", "");
    line.write(line.read().command, {});
    while (bot.session.deliver(1) == 0) std::this_thread::yield();
  }
}
BENCHMARK(roundTrip)->Unit(benchmark::kMicrosecond)->UseRealTime();
