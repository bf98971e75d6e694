#include <benchmark/benchmark.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <numbers>
#include <thread>

#include "content/films/Film.h"
#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"
#include "engine/video/VideoPlayer.h"

using namespace engine;

namespace {

constexpr int kWide = 1280, kHigh = 720;

// Twice a second it becomes light, and is heard for as long.
Bytes makeClip() {
  const auto isOn = [](double time) { return std::fmod(time, 0.5) < 0.12; };
  std::vector<Image> pictures(2, Image(kWide, kHigh));
  for (size_t i = 0; i < pictures[0].rgba.size(); ++i) {
    pictures[0].rgba[i] = uint8_t(i * i >> 12) / 4;
    pictures[1].rgba[i] = uint8_t(255 - pictures[0].rgba[i]);
  }
  const auto picture = [&](double time) { return pictures[isOn(time)]; };
  const auto sound = [&](double time) {
    return isOn(time) ? float(0.5 * std::sin(2 * std::numbers::pi * 880 * time)) : 0.f;
  };
  return content::encodeMp4({kWide, kHigh, 12, picture, sound});
}

// Seconds that this thread has worked: a busy machine makes it wait besides.
double worked() {
  timespec time{};
  ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// When it began, each time.
struct Flashes {
  void note(bool isOnNow, double now) {
    if (isOnNow && !isOn) begins.push_back(now);
    isOn = isOnNow;
  }
  std::vector<double> begins;
  bool isOn = false;
};

// What a playing clip costs the main thread in a frame, with its way to the driver, and how many milliseconds
// its sound and its picture are apart at the most. In real time, since workers decode it.
void frameOfAPlayingClip(benchmark::State& state) {
  using std::chrono::steady_clock;
  gameClock().useVirtualTime();
  window().resize(kWide, kHigh);
  window().useContext();
  auto& player = Object::make("clip").add<VideoPlayer>();
  player.playAtStart = false;
  player.setFile(std::make_shared<Bytes>(makeClip()));
  while (!player.texture()) loop().runFrame(false);
  player.play();
  loop().runFrame(false);  // which opens the mixer and the driver
  bindTexture(0, player.texture().get());

  Flashes seen, heard;
  double longest = 0;
  auto next = steady_clock::now();
  for (auto _ : state) {
    std::this_thread::sleep_until(next += std::chrono::microseconds(16'667));
    const double begin = worked();
    loop().runFrame(false);
    bindTexture(0, player.texture().get());
    const double cost = worked() - begin;
    state.SetIterationTime(cost);
    longest = std::max(longest, cost);
    seen.note(player.texture()->image().rgba[0] > 128, loop().seconds());
    const auto& samples = audio().lastFrame();
    heard.note(std::ranges::any_of(samples, [](float each) { return std::fabs(each) > 0.05f; }),
               loop().seconds());
  }
  double apart = 0;
  for (const double each : heard.begins) {
    double nearest = 1;
    for (const double other : seen.begins) nearest = std::min(nearest, std::fabs(each - other));
    apart = std::max(apart, nearest);
  }
  state.counters["flashes"] = double(heard.begins.size());
  state.counters["apart_ms"] = apart * 1000;
  state.counters["longest_ms"] = longest * 1000;
  endSingles();
}
BENCHMARK(frameOfAPlayingClip)->UseManualTime()->Iterations(580)->Unit(benchmark::kMillisecond);

}  // namespace
