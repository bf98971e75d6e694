#pragma once
#include <algorithm>

// Sizes of the bubble style are pixels of a phone. On a finer screen all grows along, and on a coarser one
// fingers stay as they are.
inline float bubbleScale(float screenHeight) {
  constexpr float kUsual = 1080;
  return std::max(screenHeight / kUsual, 1.f);
}
