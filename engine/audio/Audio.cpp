#include "engine/audio/Audio.h"

#define AL_ALEXT_PROTOTYPES  // the extensions' functions, too
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <alsa/asoundlib.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "engine/audio/Voice.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

namespace engine {

static constexpr int kFrameSamples = Audio::kRate / 60;
static constexpr std::chrono::milliseconds kTurn(20), kSlowStart(3000);

Audio::Audio() {
  loop().on(Phase::Input, [this] { mixFrame(); });
}

Audio::~Audio() {
  {
    std::lock_guard guard(lock);
    ending_ = true;
  }
  wake_.notify_all();
  if (server_.joinable()) server_.join();
  std::lock_guard guard(lock);
  // The speakers would end in the middle of a wave.
  constexpr std::chrono::milliseconds kUntilFaded(80);
  for (Voice* voice : voices_) voice->detach();
  if (speakers_ && !fading_.empty()) std::this_thread::sleep_for(kUntilFaded);
  close();
}

// Who looks for speakers every few seconds must not say each time that there are none.
static void ignore(const char*, int, const char*, int, const char*, ...) {}
static void silenceLibraries() {
  setenv("ALSOFT_LOGLEVEL", "0", false);
  snd_lib_error_set_handler(ignore);
}

void Audio::useSpeakers() {
  std::lock_guard guard(lock);
  if (server_.joinable()) return;
  silenceLibraries();
  const Mixer found = speakers();
  if (!found.context) log("There is no sound device: sounds play unheard until there is one.");
  if (found.context || !mixer_.context) use(found);
  server_ = std::thread([this] { serve(); });
}

void Audio::hearEffects(bool on) {
  if (effects_ == on) return;  // nobody else changes it
  std::lock_guard guard(lock);
  effects_ = on;
  for (Voice* voice : voices_) voice->showVolume();
}

void Audio::begin(Voice& voice) {
  std::lock_guard guard(lock);
  if (!mixer_.context) use({});
  voices_.push_back(&voice);
  voice.attach();
}

void Audio::end(Voice& voice) {
  std::lock_guard guard(lock);
  std::erase(voices_, &voice);
  voice.detach();
}

// The mixer takes a moment to lower a sound, so that none ends with a click.
void Audio::letFade(unsigned source, std::vector<unsigned> buffers) {
  alSourcef(source, AL_GAIN, 0);
  fading_.push_back({source, std::move(buffers), speakers_ ? 3 : 1});
}

void Audio::endFaded() {
  std::erase_if(fading_, [](Fading& each) {
    if (each.turns-- > 0) return false;
    alDeleteSources(1, &each.source);
    alDeleteBuffers(ALsizei(each.buffers.size()), each.buffers.data());
    return true;
  });
}

// --- The device

Audio::Mixer Audio::speakers() {
  constexpr ALCint kWishes[] = {ALC_FREQUENCY, kRate, ALC_HRTF_SOFT, ALC_FALSE, 0};
  snd_config_update_free_global();  // it says how to reach a sound server, if that runs by now
  Mixer made{alcOpenDevice(nullptr)};
  if (made.device) made.context = alcCreateContext(made.device, kWishes);
  if (made.device && !made.context) alcCloseDevice(made.device);
  return made;
}

Audio::Mixer Audio::unheard() {
  constexpr ALCint kFormat[] = {ALC_FORMAT_CHANNELS_SOFT,
                                ALC_STEREO_SOFT,
                                ALC_FORMAT_TYPE_SOFT,
                                ALC_FLOAT_SOFT,
                                ALC_FREQUENCY,
                                kRate,
                                0};
  Mixer made{alcLoopbackOpenDeviceSOFT(nullptr)};
  if (made.device) made.context = alcCreateContext(made.device, kFormat);
  if (!made.context) throw std::runtime_error("the sound mixer does not start");
  return made;
}

void Audio::use(Mixer mixer) {
  close();
  speakers_ = mixer.context;
  turnsLeft_ = kSlowStart / kTurn;
  mixer_ = speakers_ ? mixer : unheard();
  alcMakeContextCurrent(mixer_.context);
  frame_.clear();
  for (Voice* voice : voices_) voice->attach();
}

void Audio::close() {
  if (!mixer_.context) return;
  for (Voice* voice : voices_) voice->detach();
  fading_.clear();  // they go with the device
  alcMakeContextCurrent(nullptr);
  end(std::exchange(mixer_, {}));
}

void Audio::end(const Mixer& mixer) {
  alcDestroyContext(mixer.context);
  alcCloseDevice(mixer.device);
}

// --- While it plays

void Audio::mixFrame() {
  std::lock_guard guard(lock);
  if (!mixer_.context || speakers_) return;
  endFaded();
  for (Voice* voice : voices_) voice->feed();
  frame_.resize(kFrameSamples * 2);
  alcRenderSamplesSOFT(mixer_.device, frame_.data(), kFrameSamples);
}

void Audio::serve() {
  constexpr std::chrono::milliseconds kLooksEvery(2000);
  std::unique_lock guard(lock);
  auto pause = speakers_ ? kTurn : kLooksEvery;
  while (!wake_.wait_for(guard, pause, [this] { return ending_; })) {
    if (speakers_) {
      guarded("sound", [this] { playOn(); });
      continue;
    }
    guard.unlock();  // no frame waits for a device that takes its time
    const Mixer found = speakers();
    guard.lock();
    const bool isFound = found.context && runs(found, guard);
    pause = isFound ? kTurn : kLooksEvery;
    if (!isFound) {
      if (found.context) end(found);
      continue;
    }
    log("There is a sound device again.");
    guarded("sound", [&] { use(found); });
  }
}

void Audio::playOn() {
  if (isLost()) {
    log("The sound device is gone: sounds play unheard until there is one.");
    return use({});
  }
  endFaded();
  for (Voice* voice : voices_) {
    voice->feed();
    if (!voice->atEnd()) voice->place();  // the more often it looks, the better it knows
  }
}

static int64_t clockOf(ALCdevice* device) {
  ALCint64SOFT now = 0;
  alcGetInteger64vSOFT(device, ALC_DEVICE_CLOCK_SOFT, 1, &now);
  return now;
}

// Some are there and take nothing: every song would stand still. Turns count, and not the time, which also
// passes while the whole program is held.
bool Audio::isLost() {
  constexpr int kSecond = std::chrono::seconds(1) / kTurn;
  ALCint connected = ALC_TRUE;
  alcGetIntegerv(mixer_.device, ALC_CONNECTED, 1, &connected);
  const int64_t now = clockOf(mixer_.device);
  turnsLeft_ = std::exchange(heardUntil_, now) == now ? turnsLeft_ - 1 : std::max(turnsLeft_, kSecond);
  return !connected || turnsLeft_ <= 0;
}

// Each takes a little at first, and some then nothing for a while.
bool Audio::runs(const Mixer& found, std::unique_lock<std::mutex>& guard) {
  constexpr std::chrono::milliseconds kAtFirst(500);
  int64_t before = 0;
  for (auto left = kSlowStart; left.count() > 0; left -= kAtFirst) {
    if (wake_.wait_for(guard, kAtFirst, [this] { return ending_; })) return false;
    const int64_t now = clockOf(found.device);
    if (before != 0 && now != before) return true;
    before = now;
  }
  return false;
}

}  // namespace engine
