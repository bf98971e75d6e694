#pragma once
#include <array>

#include "client/base/Price.h"
#include "content/Row.h"

namespace content {

// coins="250" or gems="12"; without either it is free.
Price priceOf(const Row& row);

// What a part costs for a week, a month and for ever: coins="90 250 900", or only the last. before="120 300
// 990" says what it cost before a sale.
struct RentPrices {
  int8_t money = 0;
  std::array<int32_t, 8> all{};  // as the client wants them
};
RentPrices rentPricesOf(const Row& row);

// label="new", "hot" or "sale" in the shops.
int8_t labelOf(const Row& row);

}  // namespace content
