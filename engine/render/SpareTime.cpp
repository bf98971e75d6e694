#include "engine/render/SpareTime.h"

#include <algorithm>

namespace engine {

void SpareTime::frameTook(float part) {
  constexpr float kTooMuch = 0.92f, kEnough = 0.88f, kCostsAtLeast = 0.1f, kOften = 0.05f;
  constexpr int kSettled = 40, kProven = 600;  // frames
  usual_ += (std::min(part, 1.5f) - usual_) * 0.1f;
  ++since_;
  if (!isThere_) {
    cost_ = std::max(cost_ * 0.999f, kCostsAtLeast);  // it may have been something else that took the time
    if (since_ < wait_ || usual_ + cost_ > kEnough) return;
    before_ = usual_;
    late_ = 0;
  } else {
    if (since_ == kSettled) cost_ = std::max(usual_ - before_, 0.f);
    if (since_ == kProven) wait_ = kFirstWait;
    // One that is late in any case, as while a place loads, says nothing.
    const bool isLateByIt = part > 1 && part - cost_ < 1;
    late_ += (float(isLateByIt) - late_) * 0.02f;
    if (usual_ < kTooMuch && late_ < kOften) return;
    cost_ = std::max(cost_, usual_ - before_);
    wait_ = std::min(wait_ * 2, kLongestWait);
  }
  isThere_ = !isThere_;
  since_ = 0;
}

}  // namespace engine
