#include "engine/device/Microphone.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Loop.h"
#include "engine/files/files.h"

namespace engine {

static SoundPtr fewNotes() {
  constexpr int kRate = 22'050;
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
}

void Microphone::end() {
  note("end");
  length_ = loop().seconds() - begun_;
  ended_ = true;
}

bool Microphone::recording() const { return !ended_ && loop().seconds() - begun_ < seconds_; }

SoundPtr Microphone::recorded() const {
  if (rate_ == 0) return nullptr;
  SoundPtr heard = heard_ ? heard_ : fewNotes();
  std::vector<float> from = heard->samples(), samples(size_t(seconds_) * size_t(rate_));
  double length = std::min<double>(seconds_, ended_ ? length_ : loop().seconds() - begun_);
  auto filled = std::min(samples.size(), size_t(length * rate_));
  for (size_t i = 0; i < filled && !from.empty(); ++i) {
    auto place = int64_t(double(i) * heard->rate() / rate_) % heard->length();
    samples[i] = from[size_t(place * heard->channels())];
  }
  return std::make_shared<Sound>(std::move(samples), rate_);
}

void Microphone::prepare(const std::string& answer) {
  present_ = answer != "none";
  if (!present_) return;
  auto bytes = readFile(answer);
  if (!bytes) throw std::invalid_argument("there is no file " + answer);
  heard_ = std::make_shared<Sound>(std::move(*bytes));
}

}  // namespace engine
