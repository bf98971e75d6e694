/*
 * Turns the price list of a part into the rents for which it can be bought. lowestPrice builds on
 * rentPricesOf, so a cell's price is one of those offered, or 0 if there is none.
 */
#include "client/shop/partPrices.h"

#include <algorithm>

#include "client/data/ItemPart.h"
#include "client/texts/times.h"

static constexpr size_t kBeforeSale = 4;  // from there on

const std::string& titleOf(Rent rent) {
  return rent == Rent::Week ? MyTT::tuan1 : rent == Rent::Month ? MyTT::thang1 : MyTT::vinhvien;
}

std::vector<RentPrice> rentPricesOf(const ItemPart& part) {
  std::vector<RentPrice> all;
  const auto add = [&](Rent rent, size_t index) {
    // The price before a sale lies four places further on: that for a week at 5, its current one
    // at 1.
    if (part.price[index] > 0) all.push_back({rent, part.price[index], part.price[kBeforeSale + index]});
  };
  add(Rent::Week, 1);
  add(Rent::Month, 2);
  add(Rent::ForEver, 3);
  // Index 0 counts only if none of the three rents has a price.
  if (all.empty()) add(Rent::ForEver, 0);
  return all;
}

Price lowestPrice(const ItemPart& part) {
  const auto all = rentPricesOf(part);
  const Money money = part.moneytype == 0 ? Money::Coins : Money::Gems;
  return {money, all.empty() ? 0 : std::ranges::min(all, {}, &RentPrice::price).price};
}
