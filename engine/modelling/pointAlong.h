#pragma once
#include <algorithm>
#include <vector>

#include "engine/core/math.h"

namespace engine {

// On a smooth line through all points. The last one is at 1.
inline Vec4 pointAlong(const std::vector<Vec4>& points, float part) {
  const float place = std::clamp(part, 0.f, 1.f) * float(points.size() - 1);
  const size_t i = std::min(size_t(place), points.size() - 2);
  const float t = place - float(i);
  const Vec4 a = points[i ? i - 1 : 0], b = points[i], c = points[i + 1],
             d = points[std::min(i + 2, points.size() - 1)];
  return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                 (3.f * b - a - 3.f * c + d) * t * t * t);
}

}  // namespace engine
