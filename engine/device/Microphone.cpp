/*
 * Makes a recording of fixed length, from a capture device or from a prepared sound repeated for
 * as long as the recording ran. start picks the source and remembers the time; with a capture,
 * listen attends to it frame by frame until the time is up or it closes. recorded builds a fresh
 * buffer on each call, also while the recording still runs. All times are those of the loop's
 * clock.
 */
#include "engine/device/Microphone.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Loop.h"
#include "engine/core/Task.h"
#include "engine/device/Capture.h"
#include "engine/files/files.h"

namespace engine {

static SoundPtr fewNotes() {
  constexpr int kRate = 22'050;
  // A note fades out over 0.35 s, which is 7,718 samples at this rate; the four together last
  // about 1.4 s.
  constexpr double kNotes[] = {262, 330, 392, 330}, kLength = 0.35;
  std::vector<float> samples;
  for (double note : kNotes)
    for (int i = 0; i < kLength * kRate; ++i) {
      double time = double(i) / kRate;
      samples.push_back(float(0.4 * std::sin(2 * std::numbers::pi * note * time) * (1 - time / kLength)));
    }
  return std::make_shared<Sound>(std::move(samples), kRate);
}

std::vector<std::string> Microphone::devices() const {
  return present_ ? std::vector<std::string>{"Microphone"} : std::vector<std::string>();
}

void Microphone::start(int seconds, int rate) {
  note("start " + std::to_string(seconds) + " " + std::to_string(rate));
  if (!present_) return;
  seconds_ = seconds;
  rate_ = rate;
  begun_ = loop().seconds();
  ended_ = false;
  // A prepared file outranks the device. Without a capture, recorded() turns to fillPrepared.
  capture_ = really && !heard_ ? Capture::open(seconds, rate) : nullptr;
  // The coroutine holds its own share of the capture, so a later start may replace capture_ while
  // it runs.
  if (capture_) run(listen(capture_, seconds));
}

Task Microphone::listen(std::shared_ptr<Capture> capture, int length) {
  const double end = loop().seconds() + length;
  while (capture->isOpen() && loop().seconds() < end) {
    capture->samples();
    co_await nextFrame();
  }
  capture->close();
}

void Microphone::end() {
  note("end");
  length_ = loop().seconds() - begun_;
  ended_ = true;
  if (capture_) capture_->close();
}

bool Microphone::recording() const {
  return !ended_ && loop().seconds() - begun_ < seconds_ && (!capture_ || capture_->isOpen());
}

SoundPtr Microphone::recorded() {
  if (rate_ == 0) return nullptr;
  std::vector<float> samples;
  if (capture_) samples = capture_->samples();
  // Pads with silence, or cuts, to exactly seconds times rate.
  samples.resize(size_t(seconds_) * size_t(rate_));
  if (!capture_) fillPrepared(samples);
  return std::make_shared<Sound>(std::move(samples), rate_);
}

void Microphone::fillPrepared(std::vector<float>& samples) const {
  const SoundPtr heard = heard_ ? heard_ : fewNotes();
  const std::vector<float> from = heard->samples();
  if (from.empty()) return;
  // An end that comes late counts no more than the seconds asked for.
  const double length = std::min<double>(seconds_, ended_ ? length_ : loop().seconds() - begun_);
  const auto filled = std::min(samples.size(), size_t(length * rate_));
  // A sound of 44,100 Hz asked for at 22,050 gives a step of 2: every second frame is taken, from
  // its first channel.
  const double step = double(heard->rate()) / rate_, end = double(heard->length());
  double place = 0;
  for (size_t i = 0; i < filled; ++i) {
    samples[i] = from[size_t(place) * size_t(heard->channels())];
    place += step;
    while (place >= end) place -= end;
  }
}

void Microphone::prepare(const std::string& answer) {
  present_ = answer != "none";
  heard_ = nullptr;
  if (answer == "none" || answer == "notes") return;
  auto bytes = readFile(answer);
  if (!bytes) throw std::invalid_argument("there is no file " + answer);
  heard_ = std::make_shared<Sound>(std::move(*bytes));
}

}  // namespace engine
