/*
 * Tests sound from decoding to the speakers without needing any hardware. The file defines several
 * OpenAL functions under the library's own names, which either answer from a few global flags or
 * pass the call on to the real library. A test plugs devices in, pulls them out or lets them
 * stall, runs frames, and compares positions and the last mixed frame with what arithmetic
 * foretells. Flags and noted times belong to the whole program, so what one test leaves in them is
 * what the next one finds.
 */
#include "engine/audio/Audio.h"

#define AL_ALEXT_PROTOTYPES  // the extensions' functions, too
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <sndfile.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <functional>
#include <numbers>
#include <random>

#include "engine/audio/Playhead.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/device/Microphone.h"
#include "engine/files/files.h"
#include "engine/templates/Template.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

// The decoder keeps a little of each damaged file that it refuses.
extern "C" const char* __lsan_default_suppressions() { return "leak:vorbis_info_init"; }

// --- Speakers that are no hardware, and can be pulled out

static std::atomic<bool> isPluggedIn = false, takesSound = true;
// Initialising this static sets the variable before main runs, and so before a test can open a
// device. The null driver mixes without a sound card.
static const int isSilent = setenv("ALSOFT_DRIVERS", "null", 1);

// Finds the next definition of a name after this program's own, which is the library's. A plain
// call from a replacement below would only reach the replacement again and never return.
template <class F>
static F* systems(const char* name) {
  return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name));
}
extern "C" ALCdevice* alcOpenDevice(const char* name) {
  return isPluggedIn ? systems<decltype(alcOpenDevice)>("alcOpenDevice")(name) : nullptr;
}
// A microphone that hears one even tone, and forgets what nobody has fetched when it is pulled out.
static int64_t fetchedAt;  // frames
// The address serves only as a handle that is not null. The capture functions here ignore it and
// work on the globals instead.
static ALCdevice* microphoneItself() { return reinterpret_cast<ALCdevice*>(&fetchedAt); }
extern "C" ALCdevice* alcCaptureOpenDevice(const char*, ALCuint, ALCenum, ALCsizei) {
  fetchedAt = loop().frames();
  return isPluggedIn ? microphoneItself() : nullptr;
}
extern "C" void alcCaptureStart(ALCdevice*) {}
extern "C" void alcCaptureStop(ALCdevice*) {}
extern "C" ALCboolean alcCaptureCloseDevice(ALCdevice*) { return ALC_TRUE; }
// Fetching moves the mark to the present frame whatever the count, so the next question about
// waiting samples counts from here.
extern "C" void alcCaptureSamples(ALCdevice*, void* to, ALCsizei count) {
  std::fill_n(static_cast<float*>(to), count, 0.5f);
  fetchedAt = loop().frames();
}

// Waiting samples are worked out from the frames since the last fetch, at a sixtieth of a second
// each: 60 frames give exactly kRate samples. Multiplying before dividing keeps the fraction until
// the end. Once unplugged the count is 0, so what was not fetched is lost.
extern "C" void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
  constexpr ALCenum kConnected = 0x313;
  if (what == ALC_CAPTURE_SAMPLES)
    return void(*values = isPluggedIn ? ALCint(loop().frames() - fetchedAt) * Audio::kRate / 60 : 0);
  if (what == kConnected && !isPluggedIn) return void(*values = ALC_FALSE);
  systems<decltype(alcGetIntegerv)>("alcGetIntegerv")(device, what, size, values);
}

extern "C" void alcGetInteger64vSOFT(ALCdevice* device, ALCenum what, ALCsizei size, ALCint64SOFT* values) {
  systems<decltype(alcGetInteger64vSOFT)>("alcGetInteger64vSOFT")(device, what, size, values);
  // Overwrites the library's answer, so this must come after the call. A value that ought to grow,
  // such as a clock, then stands still while the device still counts as connected.
  if (!takesSound) *values = 1;
}

// How long all had been silent when the device closed.
using SteadyClock = std::chrono::steady_clock;
static SteadyClock::time_point silentSince;
static SteadyClock::duration silence;
extern "C" void alSourcef(ALuint source, ALenum what, ALfloat value) {
  // Each gain of zero moves the mark, so it holds the moment when the last source was silenced.
  if (what == AL_GAIN && value == 0) silentSince = SteadyClock::now();
  systems<decltype(alSourcef)>("alSourcef")(source, what, value);
}
extern "C" ALCboolean alcCloseDevice(ALCdevice* device) {
  // Measured before the real close, so that the time which closing itself takes is not counted as
  // silence.
  silence = SteadyClock::now() - silentSince;
  return systems<decltype(alcCloseDevice)>("alcCloseDevice")(device);
}

namespace {

// Makes a 440 Hz sine with a peak of 0.5, which the loudness checks rely on. Samples are
// interleaved, and dividing the index by the channels gives all channels of one moment the same
// value. 1.5 seconds at 48,000 in stereo make 144,000 floats.
std::vector<float> tone(double seconds, int rate, int channels = 1) {
  std::vector<float> samples(size_t(seconds * rate) * size_t(channels));
  for (size_t i = 0; i < samples.size(); ++i)
    samples[i] = float(0.5 * std::sin(2 * std::numbers::pi * 440 * double(i / size_t(channels)) / rate));
  return samples;
}

// Encodes through a temporary file: mkstemp reserves a unique name, and libsndfile then opens the
// file by that name.
Bytes soundFile(int format, const std::vector<float>& samples, int rate, int channels) {
  std::string name = (std::filesystem::temp_directory_path() / "sound-XXXXXX").string();
  ::close(mkstemp(name.data()));
  SF_INFO info{0, rate, channels, format, 0, 0};
  SNDFILE* file = sf_open(name.c_str(), SFM_WRITE, &info);
  // In turns: the Ogg writer does not bear much at once.
  for (size_t i = 0; i < samples.size(); i += 10'000)
    sf_write_float(file, samples.data() + i, sf_count_t(std::min<size_t>(10'000, samples.size() - i)));
  // Closing writes out what the encoder still holds, so the file may be read only afterwards.
  sf_close(file);
  Bytes bytes = *readFile(name);
  std::filesystem::remove(name);
  return bytes;
}
const int kOgg = SF_FORMAT_OGG | SF_FORMAT_VORBIS, kWav = SF_FORMAT_WAV | SF_FORMAT_PCM_16;

// The peak over all channels of the last mixed frame, or 0 if that frame is empty.
float loudness() {
  float loudest = 0;
  for (float each : audio().lastFrame()) loudest = std::max(loudest, std::abs(each));
  return loudest;
}

// Gives each test a fresh source and one second of mono sound. At 44,100 samples a second a frame
// is exactly 735 samples, the number behind most positions below.
struct AudioTest : EngineTest {
  SoundSource& source = Object::make("music").add<SoundSource>();
  SoundPtr second = std::make_shared<Sound>(tone(1, 44'100), 44'100);
};

TEST_F(AudioTest, aSongFollowsTheFramesAndEnds) {
  struct Case {
    const char* what;
    SoundPtr sound;
    double seconds, error;  // of the position, against the clock
  } cases[] = {
      {"samples", second, 1, 0},
      {"another rate", std::make_shared<Sound>(tone(2, 8000), 8000), 2, 0.0004},
      {"a short file", std::make_shared<Sound>(soundFile(kWav, tone(1.5, 48'000, 2), 48'000, 2)), 1.5,
       0.0004},
      {"a long file", std::make_shared<Sound>(soundFile(kOgg, tone(30, 44'100, 2), 44'100, 2)), 30, 0},
  };
  for (auto& [what, sound, seconds, error] : cases) {
    EXPECT_NEAR(sound->seconds(), seconds, 1e-9) << what;
    source.setSound(sound);
    source.play();
    EXPECT_EQ(source.samples(), 0) << what;
    // Stops one frame short of the end: a second of sound is checked for frames 1 to 59, and the
    // two frames after the loop carry it past its end.
    for (int frame = 1; frame < seconds * 60; ++frame) {
      frames(1);
      ASSERT_TRUE(source.playing()) << what << frame;
      ASSERT_NEAR(source.seconds(), frame / 60.0, error + 1e-9) << what;
    }
    EXPECT_NEAR(loudness(), 0.5f, 0.01f) << what;
    frames(2);
    EXPECT_FALSE(source.playing()) << what;
    // A sound that has run out stays at its end, and only the next play puts it back to 0.
    EXPECT_EQ(source.samples(), sound->length()) << what;
    source.play();
    EXPECT_EQ(source.samples(), 0) << "begins anew";
  }
}

TEST_F(AudioTest, pausesStopsAndJumps) {
  source.setSound(second);
  // Jumping does not start the source, but play then begins from the place that was set.
  source.setSeconds(0.5);
  EXPECT_FALSE(source.playing());
  source.play();
  EXPECT_EQ(source.samples(), 22'050);
  frames(6);
  EXPECT_EQ(source.samples(), 22'050 + 6 * 735);
  source.pause();
  frames(60);
  EXPECT_FALSE(source.playing());
  EXPECT_EQ(source.samples(), 22'050 + 6 * 735);
  EXPECT_EQ(loudness(), 0);
  source.play();
  frames(1);
  EXPECT_EQ(source.samples(), 22'050 + 7 * 735) << "goes on after a pause";
  // A jump while playing takes effect at once, and the next frame counts on from it: 100 + 735 =
  // 835.
  source.setSamples(100);
  EXPECT_TRUE(source.playing());
  frames(1);
  EXPECT_EQ(source.samples(), 835);
  source.play();
  EXPECT_EQ(source.samples(), 0) << "begins anew while it plays";
  frames(3);
  source.stop();
  EXPECT_EQ(source.samples(), 0);
  // A position past the end is held at the length, here 44,100.
  source.setSamples(1'000'000);
  EXPECT_EQ(source.samples(), second->length());
}

TEST_F(AudioTest, neitherPausesNorJumpsWithAClick) {
  // At 50 Hz and a peak of 0.5, neighbouring samples differ by at most about 0.0036. The tolerance
  // of 0.01 lets the wave itself through but not a sudden cut.
  std::vector<float> deep(44'100 * 2);
  for (size_t i = 0; i < deep.size(); ++i)
    deep[i] = float(0.5 * std::sin(2 * std::numbers::pi * 50 * double(i) / 44'100));
  source.setSound(std::make_shared<Sound>(deep, 44'100));
  source.play();
  const std::pair<const char*, std::function<void()>> steps[] = {
      {"plays", [] {}},
      {"pauses", [this] { source.pause(); }},
      {"goes on", [this] { source.play(); }},
      {"jumps", [this] { source.setSamples(30'000); }},
      {"begins anew", [this] { source.play(); }},
      {"stops", [this] { source.stop(); }}};
  // Kept across frames and steps, so the seams between them are compared as well.
  float last = 0;
  for (auto& [what, step] : steps) {
    step();
    for (int frame = 0; frame < 4; ++frame) {
      frames(1);
      // Steps of two stay within one channel of the interleaved pair.
      for (size_t i = 0; i < audio().lastFrame().size(); i += 2) {
        EXPECT_NEAR(audio().lastFrame()[i], last, 0.01f)
            << what << " at sample " << i << " of frame " << frame;
        last = audio().lastFrame()[i];
      }
    }
  }
}

TEST_F(AudioTest, loopsAndChangesPitchAndVolume) {
  source.setSound(std::make_shared<Sound>(tone(0.05, 44'100), 44'100));  // three frames long
  source.setLoop(true);
  source.play();
  // 200 rounds of three frames and one frame more, which leaves the position at 735.
  frames(601);
  EXPECT_TRUE(source.playing());
  EXPECT_EQ(source.samples(), 735);
  source.setVolume(0.5f);
  frames(10);
  EXPECT_NEAR(loudness(), 0.25f, 0.01f);
  // Without the loop the round under way still plays to its end, and then the source stops.
  source.setLoop(false);
  frames(60);
  EXPECT_FALSE(source.playing());

  source.setSound(second);
  source.setPitch(2);
  source.play();
  frames(15);
  // At double pitch 15 frames use up 22,050 samples, half the sound. The sound ends after 30
  // frames, so 16 more are enough.
  EXPECT_EQ(source.samples(), 15 * 735 * 2);
  frames(16);
  EXPECT_FALSE(source.playing());
}

TEST_F(AudioTest, oneHearsMusicWithoutEffectsAndLessFromAfar) {
  source.setSound(second);
  source.setLoop(true);
  for (const bool isEffect : {true, false}) {
    source.isEffect = isEffect;
    source.play();
    for (const bool on : {false, true}) {
      audio().hearEffects(on);
      frames(10);
      EXPECT_TRUE(source.playing());
      // Only an effect falls silent when effects are off. It goes on playing unheard, so it is in
      // its right place when they return.
      EXPECT_NEAR(loudness(), on || !isEffect ? 0.5f : 0, 0.01f);
    }
  }
  source.setNearness(0.5f);
  source.setVolume(0.5f);
  frames(10);
  // Volume and nearness multiply: 0.5 × 0.5 × 0.5 = 0.125.
  EXPECT_NEAR(loudness(), 0.125f, 0.01f);
}

TEST_F(AudioTest, isSilentWhileInactiveOrWithoutASound) {
  source.play();
  EXPECT_FALSE(source.playing());
  EXPECT_EQ(source.seconds(), 0);
  source.setSound(second);
  source.playAtStart = true;
  source.object().setActive(false);
  source.play();
  EXPECT_FALSE(source.playing());
  // No play is called here: becoming active starts the source, because playAtStart is set.
  source.object().setActive(true);
  EXPECT_TRUE(source.playing());
  frames(2);
  source.object().setActive(false);
  EXPECT_FALSE(source.playing());
  frames(2);  // it fades
  EXPECT_EQ(loudness(), 0);
  source.setSound(std::make_shared<Sound>(std::vector<float>{}, 44'100));
  source.setLoop(true);
  source.object().setActive(true);  // an empty one must not turn for ever
  frames(2);
  EXPECT_FALSE(source.playing());
}

TEST_F(AudioTest, aTemplatePlaysASoundOfItsPack) {
  // A library with two files: the template under "2.xml" names the sound "song", which is then
  // served as "song.ogg". Other names yield nothing.
  struct Pack : Library {
    std::optional<Bytes> file(const std::string& name) const override {
      if (name == "song.ogg") return soundFile(kOgg, tone(12, 8000), 8000, 1);
      if (name != "2.xml") return {};
      auto text =
          bytesOf("<Object><SoundSource sound='song' volume='0.5' loop='true' playAtStart='true'/></Object>");
      return Bytes(text.begin(), text.end());
    }
  } pack;
  Object& song = instantiate(*pack.need<Template>("2"));
  frames(3);
  EXPECT_TRUE(song.need<SoundSource>().playing());
  EXPECT_NEAR(loudness(), 0.25f, 0.05f);
  Object& another = copy(song);
  // A copied object shares the decoded sound and does not load it again.
  EXPECT_EQ(another.need<SoundSource>().sound(), song.need<SoundSource>().sound());
}

TEST_F(AudioTest, refusesWhatIsNoSoundAndPlaysWhatIsDamaged) {
  EXPECT_THROW(Sound(Bytes{}), std::runtime_error);
  EXPECT_THROW(Sound(Bytes(1000, 'a')), std::runtime_error);
  EXPECT_THROW(Sound({0, 0}, 0), std::runtime_error);
  EXPECT_THROW(Sound(soundFile(kWav, tone(1, 8000, 4), 8000, 4)), std::runtime_error);
  // The fixed seed damages the files in the same way on each run, so a failure can be repeated.
  std::mt19937 random(1);
  for (int format : {kOgg, kWav}) {
    Bytes whole = soundFile(format, tone(20, 8000), 8000, 1);
    for (int turn = 0; turn < 40; ++turn) {
      Bytes damaged = whole;
      // Odd turns also cut the file at a random length, possibly to nothing, which is why the next
      // line checks for empty before taking a remainder.
      if (turn % 2) damaged.resize(random() % damaged.size());
      for (int i = 0; i < 20 && !damaged.empty(); ++i) damaged[random() % damaged.size()] = uint8_t(random());
      // Damaged data may either play or be refused with a runtime_error. Any other exception fails
      // the test.
      try {
        source.setSound(std::make_shared<Sound>(damaged));
        source.play();
        frames(5);
        source.setSeconds(15);
        frames(5);
      } catch (const std::runtime_error&) {
      }
    }
  }
}

// A device that takes sound in portions, says late and not quite evenly where it is, and whose second is not
// ours.
TEST(Playhead, runsEvenlyOnADeviceThatDoesNot) {
  // The drift puts the device 12 ms ahead after a minute, and a portion is 882 samples.
  constexpr double kRate = 44'100, kDrift = 1.0002, kPortion = 0.02;
  std::mt19937 random(1);
  std::uniform_real_distribution<double> late(0, 0.001), frame(0.005, 0.028);
  Playhead head(0);
  double before = 0, hiccup = 0;
  for (double now = 0; now < 60; now += frame(random)) {
    if (now > 30) hiccup = 0.1;  // it has stood still once
    double truth = std::max(0.0, now * kDrift - hiccup);
    // Rounds down to whole portions: a truth of 1.005 s told 0.5 ms late is reported as 1.00 s. At
    // the very start this can even be negative.
    double said = std::floor((truth - late(random)) / kPortion) * kPortion;
    double position = head.at(1000 + now, said * kRate, kRate) / kRate;
    ASSERT_GE(position, before);
    // The playhead gets half a second to settle at first and 1.2 seconds after the hiccup.
    // Otherwise it must stay within 5 ms, though the reports move in steps of 20 ms.
    bool settled = (now > 0.5 && now < 30) || now > 31.2;
    ASSERT_TRUE(!settled || std::abs(position - truth) < 0.005) << now << ": " << position - truth;
    before = position;
  }
}

TEST_F(AudioTest, findsSpeakersThatComeLaterOrComeBack) {
  const auto isHeard = [] {
    ALCdevice* const device = alcGetContextsDevice(alcGetCurrentContext());
    ALCint format = 0;  // only that of a mixer whose sound goes nowhere can be asked for
    alcGetIntegerv(device, ALC_FORMAT_TYPE_SOFT, 1, &format);
    return device && format == 0;
  };
  source.setSound(second);
  source.setLoop(true);
  source.play();
  audio().useSpeakers();
  frames(10);
  EXPECT_FALSE(isHeard());
  EXPECT_EQ(source.samples(), 10 * 735) << "plays unheard";
  struct Speakers {
    bool areThere, takeSound;
  };
  // In turn the speakers appear, stall while connected, recover, and are pulled out. Both losses
  // must lead back to the unheard mixer.
  for (const auto [areThere, takeSound] :
       {Speakers{true, true}, {true, false}, {true, true}, {false, true}}) {
    isPluggedIn = areThere, takesSound = takeSound;
    const bool isThere = areThere && takeSound;
    // The limit is in real time, so a device that is never found fails the test instead of hanging
    // it.
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (isHeard() != isThere && std::chrono::steady_clock::now() < end) frames(1);
    EXPECT_EQ(isHeard(), isThere);
    EXPECT_TRUE(source.playing());
  }
}

TEST_F(AudioTest, whatIsSaidUntilTheMicrophoneIsPulledOutIsKept) {
  isPluggedIn = true;
  microphone().really = true;
  microphone().start(3, Audio::kRate);
  frames(60);
  EXPECT_TRUE(microphone().recording());
  isPluggedIn = false;
  frames(2);
  EXPECT_FALSE(microphone().recording());
  const std::vector<float> samples = microphone().recorded()->samples();
  EXPECT_EQ(samples.size(), 3 * Audio::kRate);
  // One second of tone was heard out of three and the rest is filled up with other samples. The
  // tolerance is two frames' worth.
  EXPECT_NEAR(double(std::ranges::count(samples, 0.5f)), Audio::kRate, Audio::kRate / 30);
}

TEST_F(AudioTest, speakersDoNotEndInTheMiddleOfAWave) {
  constexpr std::chrono::milliseconds kOnItsWay(60);  // what a device has been given, but not played
  isPluggedIn = true;
  audio().useSpeakers();
  source.setSound(second);
  source.setLoop(true);
  source.play();
  frames(10);
  // Ends the audio within the test, so that the device is closed and the silence before it can be
  // read.
  endSingles();
  isPluggedIn = false;
  EXPECT_GE(silence, kOnItsWay);
}

}  // namespace
