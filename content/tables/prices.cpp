/*
 * Reads what a row costs, either as a single price or as the eight numbers of a part's rent, and
 * refuses rows that name both coins and gems.
 */
#include "content/tables/prices.h"

#include <algorithm>

namespace content {

Price priceOf(const Row& row) {
  if (row.has("coins") && row.has("gems")) row.fail("coins or gems, not both");
  if (row.has("coins")) return {Money::Coins, row.get<int32_t>("coins")};
  if (row.has("gems")) return {Money::Gems, row.get<int32_t>("gems")};
  return {};
}

static void putPrices(const Row& row, const char* name, int32_t* prices) {
  const auto given = row.list<int32_t>(name);
  if (given.empty()) return;
  if (given.size() != 1 && given.size() != 3) row.fail(std::string(name) + " are one price or three");
  // The prices end at slot 3, and slot 0 repeats the last. So 90 250 900 gives 900 90 250 900, and
  // 900 alone gives 900 0 0 900. Prices from before a sale fill slots 4 to 7 the same way.
  std::copy(given.begin(), given.end(), prices + 4 - given.size());
  prices[0] = given.back();
}

RentPrices rentPricesOf(const Row& row) {
  if (row.has("coins") && row.has("gems")) row.fail("coins or gems, not both");
  RentPrices prices;
  prices.money = row.has("gems");
  putPrices(row, prices.money ? "gems" : "coins", &prices.all[0]);
  putPrices(row, "before", &prices.all[4]);
  return prices;
}

int8_t labelOf(const Row& row) {
  static const Row::Choices<int8_t> kLabels{{"new", 1}, {"hot", 2}, {"sale", 3}};
  return row.choice<int8_t>("label", kLabels, 0);
}

}  // namespace content
