/*
 * Keeps at most one entry for a product, with a count above 0, and sums counts and prices over the
 * entries.
 */
#include "client/farm/SellList.h"

#include <algorithm>

void SellList::set(int16_t ID, int32_t count, int32_t price) {
  const auto known = std::ranges::find(all_, ID, &Entry::ID);
  if (known == all_.end()) {
    if (count > 0) all_.push_back({ID, count, price});
  } else if (count > 0) {
    // The price stays the one given when the product was first chosen, and so does its place in
    // the order.
    known->count = count;
  } else {
    all_.erase(known);
  }
}

int32_t SellList::countOf(int16_t ID) const {
  const auto known = std::ranges::find(all_, ID, &Entry::ID);
  return known == all_.end() ? 0 : known->count;
}

int64_t SellList::count() const {
  int64_t sum = 0;
  for (const Entry& each : all_) sum += each.count;
  return sum;
}

int64_t SellList::value() const {
  int64_t sum = 0;
  // Widened before multiplying, so that a large count times its price doesn't overflow 32 bits.
  for (const Entry& each : all_) sum += int64_t(each.count) * each.price;
  return sum;
}
