#pragma once
#include <string>
#include <vector>

#include "client/base/Price.h"

struct ItemPart;

// For how long a part can be bought, as requests say it.
enum class Rent : int8_t { Week = 2, Month = 3, ForEver = 4 };

const std::string& titleOf(Rent rent);

struct RentPrice {
  Rent rent;
  int32_t price, before;  // `before` a sale; 0: there was none
};

// Those that the table knows. What has only one price, like a car's colour, is bought for ever.
std::vector<RentPrice> rentPricesOf(const ItemPart& part);
Price lowestPrice(const ItemPart& part);  // what a cell shows
