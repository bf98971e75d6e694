#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/math.h"

namespace mSystem {

int64_t currentTimeMillis();  // monotonic, never near 0, never wraps
int64_t currentTimeSecond();
int currentHour();  // 0..23, of the local clock

// The format knows hh, mm and ss and texts in single quotes: "hh':'mm':'ss". Larger units are dropped.
std::string convertTimeToString(int64_t milliseconds, std::string_view format);
// 1999 is 1K, 1,999,999 is 1M.
std::string convertKBMCount(int32_t count);

// Where a place on the screen lies among the widgets: their world positions are its pixels.
inline engine::Vec3 positionToUISpace(engine::Vec3 pixel) { return {pixel.x, pixel.y, 0}; }

// Whether a look-up that returns a record by value found nothing.
template <class T>
bool CheckDefaultStruc(const T& value) {
  return value == T{};
}

}  // namespace mSystem
