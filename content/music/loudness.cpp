#include "content/music/loudness.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace content {
namespace {

// A filter with two poles and two zeros.
struct Filter {
  double in0, in1, in2, out1, out2;  // what each of the last samples counts
  double x1 = 0, x2 = 0, y1 = 0, y2 = 0;
  double operator()(double x) {
    const double y = in0 * x + in1 * x1 + in2 * x2 - out1 * y1 - out2 * y2;
    x2 = x1, x1 = x, y2 = y1, y1 = y;
    return y;
  }
};

// The ear after ITU-R BS.1770, for 44.1 kHz: a head lifts what is high, and deep sounds count less.
static_assert(kSampleRate == 44'100);
constexpr Filter kHead{1.5308412, -2.6509800, 1.1690790, -1.6636551, 0.7125954},
    kDeep{1, -2, 1, -1.9891696, 0.9891990};

constexpr size_t kStep = kSampleRate / 10, kSteps = 4;  // it is measured over four steps each time

// The power of each step.
std::vector<double> powerOf(const std::array<Samples, 2>& stereo) {
  std::vector<double> power(std::max(stereo[0].size() / kStep + 1, kSteps));
  for (const Samples& side : stereo) {
    Filter head = kHead, deep = kDeep;
    for (size_t i = 0; i < side.size(); ++i) {
      const double heard = deep(head(side[i]));
      power[i / kStep] += heard * heard / kStep;
    }
  }
  return power;
}

double meanAbove(const std::vector<double>& all, double least) {
  double sum = 0;
  size_t count = 0;
  for (double each : all)
    if (each >= least) sum += each, ++count;
  return count ? sum / double(count) : 0;
}

}  // namespace

float loudnessOf(const std::array<Samples, 2>& stereo) {
  const std::vector<double> power = powerOf(stereo);
  std::vector<double> windows;
  for (auto at = power.begin(); at + kSteps <= power.end(); ++at)
    windows.push_back(std::accumulate(at, at + kSteps, 0.) / kSteps);
  const double silence = 1.17e-7, mean = meanAbove(windows, silence);  // -70 LUFS
  return float(-0.691 + 10 * std::log10(std::max(meanAbove(windows, std::max(mean / 10, silence)), 1e-10)));
}

}  // namespace content
