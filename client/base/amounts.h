#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <string>

// What a server adds may be more than the number holds: it stays at the largest one.
inline void addWithin(int32_t& sum, int64_t what) {
  using Limits = std::numeric_limits<int32_t>;
  sum = int32_t(std::clamp<int64_t>(sum + what, Limits::min(), Limits::max()));
}

// As people read it: 12.000.
inline std::string amountInFull(int64_t amount) {
  std::string text = std::to_string(amount);
  const ptrdiff_t first = amount < 0 ? 1 : 0;
  for (ptrdiff_t at = ptrdiff_t(text.size()) - 3; at > first; at -= 3) text.insert(size_t(at), ".");
  return text;
}
