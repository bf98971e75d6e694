/*
 * Measures how voice messages, a saved photo and the camera view hold up the frames. The first
 * three report the longest single stall instead of the total: they time the call that begins the
 * work, then each frame until a result appears, and hand the maximum to the library as manual
 * time. Work that is spread over frames or done elsewhere therefore counts only as far as it
 * blocks the main loop. The camera benchmark times plain frames, with the view open or closed.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "benchmarks/Game.h"
#include "client/characters/Mirel.h"
#include "client/media/RecordPopup.h"
#include "client/media/VoiceRecordManager.h"
#include "client/media/WebcamScr.h"
#include "engine/device/Gallery.h"
#include "engine/files/deflate.h"

using namespace engine;

namespace {

// The client with a character of its own, and nobody to talk to.
struct Alone {
  // As a member it is built before the constructor's body runs, so the character is made in a
  // client that already exists.
  const Game game;
  Alone() {
    Mirel::makeOwn(1, "Lan").body.createBody(false);
    loop().runFrame(false);
  }
};

double secondsOf(const std::function<void()>& work) {
  const auto begin = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

// The longest frame, from when something is begun until it is done.
void longestFrame(benchmark::State& state, const std::function<void()>& begin,
                  const std::function<bool()>& isDone) {
  for (auto _ : state) {
    // The beginning call is the first candidate, so work done at once inside it counts like a slow
    // frame.
    double longest = secondsOf(begin);
    while (!isDone()) longest = std::max(longest, secondsOf([] { loop().runFrame(false); }));
    // The value is in seconds and is used because the benchmarks are registered with
    // UseManualTime().
    state.SetIterationTime(longest);
  }
}

constexpr int kSeconds = 10, kRate = 44'100;

void voiceMessageIsUnpacked(benchmark::State& state) {
  const Alone client;
  VoiceRecordManager& voices = VoiceRecordManager::gI();
  std::vector<float> samples(kSeconds * kRate);
  for (size_t i = 0; i < samples.size(); ++i) samples[i] = 0.3f * std::sin(float(i) / 9);
  // The raw bytes of the floats are packed: 441,000 samples of 4 bytes, 1,764,000 bytes before
  // deflating.
  const Bytes packed =
      deflated({reinterpret_cast<const uint8_t*>(samples.data()), samples.size() * sizeof(float)});
  // Raised before each use, so a pass waits for a record of its own and not for one that an
  // earlier pass left.
  int id = 1;
  longestFrame(
      state, [&] { voices.addChatVoiceData(++id, kRate, packed); },
      [&] { return voices.getVoiceRecord(id) != nullptr; });
}
BENCHMARK(voiceMessageIsUnpacked)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

void voiceMessageIsPacked(benchmark::State& state) {
  const Alone client;
  VoiceRecordManager& voices = VoiceRecordManager::gI();
  voices.clearRecord({});
  // The id under which the next sent message is looked up: -1000 first, then one lower after each
  // that is found.
  int id = -1000;
  // Ten seconds at 60 frames each make 600 frames, which pass before the timing begins.
  const auto record = [&] {
    voices.startRecord();
    for (int frame = 0; frame < kSeconds * 60; ++frame) loop().runFrame(false);
  };
  record();
  longestFrame(
      state,
      [&] {
        voices.stopRecord();
        voices.sendRecordData(RecordPopup::TYPE_AREA, 1, "Lan");
      },
      [&] {
        if (!voices.getVoiceRecord(id)) return false;
        --id;
        return true;
      });
}
BENCHMARK(voiceMessageIsPacked)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

void photoIsSaved(benchmark::State& state) {
  const Alone client;
  Image photo(1920, 1080);
  for (size_t i = 0; i < photo.rgba.size(); ++i) photo.rgba[i] = uint8_t(i * i >> 12);
  bool isSaved = false;
  for (auto _ : state) {
    // Saving takes the picture over, so each pass needs a fresh copy; it is made outside the
    // measured part.
    Image picture = photo;
    isSaved = false;
    double longest = secondsOf(
        [&] { gallery().save("Album", "photo.jpg", std::move(picture), [&](bool) { isSaved = true; }); });
    while (!isSaved) longest = std::max(longest, secondsOf([] { loop().runFrame(false); }));
    state.SetIterationTime(longest);
  }
}
BENCHMARK(photoIsSaved)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

// What the view through the phone's camera adds to a frame.
void frameOfACameraView(benchmark::State& state) {
  const Alone client;
  // The argument 0 leaves the camera closed and gives the base to compare with.
  if (state.range(0)) WebcamScr::gI().loadWebcam();
  for (auto _ : state) loop().runFrame(false);
}
BENCHMARK(frameOfACameraView)
    ->ArgName("open")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(3000)
    ->Unit(benchmark::kMicrosecond);

}  // namespace
