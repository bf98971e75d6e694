#include "engine/audio/Audio.h"

#define AL_ALEXT_PROTOTYPES  // the extensions' functions, too
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <chrono>
#include <stdexcept>

#include "engine/audio/Voice.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"

namespace engine {

static constexpr int kFrameSamples = Audio::kRate / 60;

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
  close();
}

void Audio::useSpeakers() {
  std::lock_guard guard(lock);
  wantsSpeakers_ = true;
  if (!context_) open();
}

void Audio::begin(Voice& voice) {
  std::lock_guard guard(lock);
  if (!context_) open();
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

void Audio::open() {
  speakers_ = wantsSpeakers_ && openSpeakers();
  if (!speakers_) openUnheard();
  alcMakeContextCurrent(context_);
  frame_.clear();
  if (speakers_ && !server_.joinable()) server_ = std::thread([this] { serve(); });
}

bool Audio::openSpeakers() {
  constexpr ALCint kWishes[] = {ALC_FREQUENCY, kRate, ALC_HRTF_SOFT, ALC_FALSE, 0};
  device_ = alcOpenDevice(nullptr);
  if (device_) context_ = alcCreateContext(device_, kWishes);
  if (context_) return true;
  if (device_) alcCloseDevice(device_);
  log("There is no sound device: sounds play unheard.");
  return false;
}

void Audio::openUnheard() {
  constexpr ALCint kFormat[] = {ALC_FORMAT_CHANNELS_SOFT,
                                ALC_STEREO_SOFT,
                                ALC_FORMAT_TYPE_SOFT,
                                ALC_FLOAT_SOFT,
                                ALC_FREQUENCY,
                                kRate,
                                0};
  device_ = alcLoopbackOpenDeviceSOFT(nullptr);
  if (device_) context_ = alcCreateContext(device_, kFormat);
  if (!context_) throw std::runtime_error("the sound mixer does not start");
}

void Audio::close() {
  if (!context_) return;
  for (Voice* voice : voices_) voice->detach();
  fading_.clear();  // they go with the device
  alcMakeContextCurrent(nullptr);
  alcDestroyContext(context_);
  alcCloseDevice(device_);
  context_ = nullptr;
}

// --- While it plays

void Audio::mixFrame() {
  std::lock_guard guard(lock);
  if (!context_ || speakers_) return;
  endFaded();
  for (Voice* voice : voices_) voice->feed();
  frame_.resize(kFrameSamples * 2);
  alcRenderSamplesSOFT(device_, frame_.data(), kFrameSamples);
}

void Audio::serve() {
  constexpr auto kTurn = std::chrono::milliseconds(20);
  std::unique_lock guard(lock);
  while (!wake_.wait_for(guard, kTurn, [this] { return ending_; })) {
    if (!speakers_) continue;
    guarded("sound", [this] { reopenIfLost(); });
    endFaded();
    for (Voice* voice : voices_) {
      voice->feed();
      if (!voice->atEnd()) voice->place();  // the more often it looks, the better it knows
    }
  }
}

void Audio::reopenIfLost() {
  ALCint connected = ALC_TRUE;
  alcGetIntegerv(device_, ALC_CONNECTED, 1, &connected);
  if (connected) return;
  log("The sound device is gone.");
  close();
  open();
  for (Voice* voice : voices_) voice->attach();
}

}  // namespace engine
