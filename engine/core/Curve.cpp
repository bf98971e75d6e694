#include "engine/core/Curve.h"

#include <algorithm>

namespace engine {

float Curve::at(float time) const {
  if (keys.empty()) return 0;
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  const Key &a = next[-1], &b = *next;
  float length = b.time - a.time, t = (time - a.time) / length;
  // A cubic with the given values and slopes at both ends.
  float t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.slopeOut +
         (3 * t2 - 2 * t3) * b.value + (t3 - t2) * length * b.slopeIn;
}

}  // namespace engine
