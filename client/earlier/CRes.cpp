/*
 * Turns an offset into whole degrees: the slope is looked up in the tangent table, and the signs
 * choose the quadrant. For (-10, 10) the slope is 1024, which gives 45, and 180 - 45 = 135.
 */
#include "client/earlier/CRes.h"

#include <algorithm>
#include <cstdlib>

namespace CRes {

int32_t atan(int32_t t) {
  const auto found = std::lower_bound(tann.begin(), tann.end(), t);
  return found == tann.end() ? 90 : int32_t(found - tann.begin());
}

int32_t angle(int32_t dx, int32_t dy) {
  if (dx == 0) return dy > 0 ? 90 : 270;
  // Widened first, since dy * 1024 leaves 32 bits from 2097152 on, and capped before it is
  // narrowed again.
  const int64_t tangent = std::abs(int64_t(dy) * 1024 / dx);
  const int32_t a = atan(int32_t(std::min<int64_t>(tangent, INT32_MAX)));
  if (dy >= 0) return dx > 0 ? a : 180 - a;
  return dx > 0 ? 360 - a : 180 + a;
}

}  // namespace CRes
