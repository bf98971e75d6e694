#pragma once
#include <algorithm>

#include "engine/core/Singles.h"

namespace engine {

// How much work goes into a picture: from 0 for slow phones to 4.
//
//   level              0   1   2   3   4
//   samples a pixel    1   2   2   4   4     smooth edges, where the graphics hardware draws
//   shadows            -   -   +   +   fine
//   round shapes       rough       ..   fine
class Quality {
 public:
  static constexpr int kBest = 4;
  int level() const { return level_; }
  void setLevel(int level) { level_ = std::clamp(level, 0, kBest); }

  int samples() const { return level_ == 0 ? 1 : level_ < 3 ? 2 : 4; }
  bool shadows() const { return level_ >= 2; }
  bool fine() const { return level_ == kBest; }

 private:
  int level_ = kBest;
};

inline Quality& quality() { return single<Quality>(); }

}  // namespace engine
