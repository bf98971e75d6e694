#pragma once
#include <cstddef>
#include <cstdint>
#include <string>

// As people read it: 12.000.
inline std::string amountInFull(int64_t amount) {
  std::string text = std::to_string(amount);
  const ptrdiff_t first = amount < 0 ? 1 : 0;
  for (ptrdiff_t at = ptrdiff_t(text.size()) - 3; at > first; at -= 3) text.insert(size_t(at), ".");
  return text;
}
