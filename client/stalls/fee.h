#pragma once
#include <algorithm>
#include <cstdint>

// What it costs to offer something at a stall. The rate counts in hundred thousandths of the price. Client
// and server reckon in single precision, so that both come to the same.
constexpr int64_t stallFee(int32_t rate, int64_t price) {
  return std::max(int64_t(float(rate) / 100'000 * float(price)), int64_t(1));
}
