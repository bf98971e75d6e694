// The songs and sounds as they were built: what a dancer hears of them.
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>

#include "content/SourceFile.h"
#include "content/music/Score.h"
#include "content/music/loudness.h"
#include "engine/audio/Sound.h"
#include "engine/files/files.h"
#include "engine/resources/Folder.h"

using namespace content;

namespace {

const std::filesystem::path kBuild = engine::builtInFolder().parent_path();

// The samples of both sides come by turns, so even places go to the first side and odd ones to the
// second. A file that can't be read throws here and fails the test.
std::array<Samples, 2> read(const std::filesystem::path& file) {
  const Samples all = engine::Sound(engine::readFile(file).value()).samples();
  std::array<Samples, 2> sides;
  for (size_t i = 0; i < all.size(); ++i) sides[i % 2].push_back(all[i]);
  return sides;
}

// What is left of it on the speaker of a phone: 300 Hz to 8 kHz.
Samples onAPhone(const std::array<Samples, 2>& song) {
  // The part of the distance to its input that a simple low-pass covers with each sample. At
  // 48,000 samples a second, 300 Hz would give about 0.04 and 8 kHz about 0.65.
  const auto share = [](float hertz) { return 1 - std::exp(-2 * float(M_PI) * hertz / kSampleRate); };
  Samples out(song[0].size());
  float deep[2] = {}, soft = 0;
  for (size_t i = 0; i < out.size(); ++i) {
    float left = (song[0][i] + song[1][i]) / 2;
    // Each of the two filters follows the deep part and takes it away from what is left, so the
    // second works on the result of the first and the bass falls off twice as steeply.
    for (float& each : deep) each += (left - each) * share(300), left -= each;
    out[i] = soft += (left - soft) * share(8'000);
  }
  return out;
}

// By how much it grows louder there within a moment.
float rise(const Samples& song, float seconds) {
  // A moment is a 50th of a second, and listening begins a 200th early, so that a beat which comes
  // a little before its time still counts.
  constexpr int kMoment = kSampleRate / 50, kEarly = kSampleRate / 200;
  const auto power = [&](int from) {
    float sum = 0;
    // The windows of the very first beat begin before the song does. What lies before it counts as
    // silence, as the sum is still divided by the whole moment.
    for (int i = std::max(from, 0); i < from + kMoment; ++i) sum += song[size_t(i)] * song[size_t(i)];
    return sum / kMoment;
  };
  // For the second 2.0 this compares 1.995 to 2.015 with 1.975 to 1.995.
  const int at = int(seconds * kSampleRate) - kEarly;
  return std::sqrt(power(at)) - std::sqrt(power(at - kMoment));
}

TEST(Music, oneHearsTheBeatOfEverySongOnAPhone) {
  const auto notes =
      std::make_shared<SourceFile>(std::filesystem::path(TEST_FOLDER) / "../../content", kSongs);
  for (auto& [row, score] : readSongs(Row(notes, notes->top()).rows())) {
    const auto song = read(kBuild / "music" / (row.get<std::string>("id") + ".ogg"));
    EXPECT_NEAR(loudnessOf(song), -12, 1) << row.place();
    const Samples heard = onAPhone(song);
    const float beat = score->barSeconds() / Score::kBeats;
    int beats = 0, clear = 0;
    float time = 0;
    for (const Score::Section* section : score->order) {
      const int count = int(section->chords.size()) * Score::kBeats;
      // A beat is clear if the sound rises there by over 1.2 times as much as half a beat later.
      // Sections that aren't danced add no beats.
      for (int i = 0; i < count && section->isDanced; ++i, ++beats)
        clear += rise(heard, time + float(i) * beat) > 1.2f * rise(heard, time + (float(i) + 0.5f) * beat);
      // Time goes on through sections that aren't danced too, or the beats after them would be
      // sought in the wrong place.
      time += float(count) * beat;
    }
    // Whole numbers: of 64 beats, 64 * 9 / 10 is 57, so at least 58 have to be clear. A song
    // without any danced beat fails as well.
    EXPECT_GT(clear, beats * 9 / 10) << row.place() << ": of " << beats << " beats";
  }
}

TEST(Music, noSoundBeginsOrEndsWithAJump) {
  int count = 0;
  for (const auto& folder : {kBuild / "music", engine::builtInFolder() / "Sound"})
    for (auto& file : std::filesystem::directory_iterator(folder)) {
      if (file.path().extension() != ".ogg") continue;
      ++count;
      for (const Samples& side : read(file.path())) {
        EXPECT_NEAR(side.front(), 0, 0.06f) << file.path();
        EXPECT_NEAR(side.back(), 0, 0.01f) << file.path();
      }
    }
  // Keeps the test from passing because the folders were nearly empty.
  EXPECT_GT(count, 20);
}

// A full sine of 997 Hz on one side is the standard's own measure.
TEST(Music, loudnessIsWhatTheStandardSays) {
  std::array<Samples, 2> tone{Samples(kSampleRate * 3), Samples(kSampleRate * 3)};
  for (size_t i = 0; i < tone[0].size(); ++i)
    tone[0][i] = float(std::sin(2 * M_PI * 997 * double(i) / kSampleRate));
  EXPECT_NEAR(loudnessOf(tone), -3.01f, 0.05f);
  // Adds six seconds of silence to three of sound. A plain mean would fall by about 4.8 dB, so
  // staying near -3.3 shows that quiet stretches are left out. The tolerance is wider because of
  // the stretches that hold some of both.
  tone[0].resize(kSampleRate * 9);
  tone[1].resize(kSampleRate * 9);
  EXPECT_NEAR(loudnessOf(tone), -3.3f, 0.4f) << "silence doesn't count";
}

}  // namespace
