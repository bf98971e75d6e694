/*
 * Records from the default microphone through OpenAL, moving what the device has buffered into one
 * growing vector whenever samples() is called or the device is closed.
 */
#include "engine/device/Capture.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace engine {

std::shared_ptr<Capture> Capture::open(int seconds, int rate) {
  // The device buffers `seconds` of sound: 5 at a rate of 16000 make 80000 samples. samples() has
  // to be called more often than that.
  ALCdevice* const device =
      alcCaptureOpenDevice(nullptr, ALCuint(rate), AL_FORMAT_MONO_FLOAT32, ALCsizei(seconds * rate));
  if (!device) return nullptr;
  alcCaptureStart(device);
  return std::shared_ptr<Capture>(new Capture(device));
}

void Capture::close() {
  if (!device_) return;
  // What is still buffered would go with the device, so it is fetched first.
  fetch();
  alcCaptureStop(device_);
  alcCaptureCloseDevice(device_);
  device_ = nullptr;
}

void Capture::fetch() {
  ALCint waiting = 0;
  alcGetIntegerv(device_, ALC_CAPTURE_SAMPLES, 1, &waiting);
  if (waiting <= 0) return;
  const size_t before = samples_.size();
  samples_.resize(before + size_t(waiting));
  alcCaptureSamples(device_, samples_.data() + before, waiting);
}

const std::vector<float>& Capture::samples() {
  if (!device_) return samples_;
  fetch();
  ALCint isConnected = ALC_TRUE;
  alcGetIntegerv(device_, ALC_CONNECTED, 1, &isConnected);
  if (!isConnected) close();
  return samples_;
}

}  // namespace engine
