#include "engine/device/Capture.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace engine {

std::shared_ptr<Capture> Capture::open(int seconds, int rate) {
  ALCdevice* const device =
      alcCaptureOpenDevice(nullptr, ALCuint(rate), AL_FORMAT_MONO_FLOAT32, ALCsizei(seconds * rate));
  if (!device) return nullptr;
  alcCaptureStart(device);
  return std::shared_ptr<Capture>(new Capture(device));
}

void Capture::close() {
  if (!device_) return;
  samples();
  alcCaptureStop(device_);
  alcCaptureCloseDevice(device_);
  device_ = nullptr;
}

const std::vector<float>& Capture::samples() {
  ALCint waiting = 0;
  if (device_) alcGetIntegerv(device_, ALC_CAPTURE_SAMPLES, 1, &waiting);
  const size_t before = samples_.size();
  samples_.resize(before + size_t(waiting));
  if (waiting > 0) alcCaptureSamples(device_, samples_.data() + before, waiting);
  return samples_;
}

}  // namespace engine
