/*
 * Describes a piece of goods at a stall and works out its price, total and fee, each from the one
 * before.
 */
#pragma once
#include <cstdint>
#include <string>

#include "client/base/CastType.h"
#include "client/base/Price.h"
#include "client/net/GlobalService.h"
#include "client/stalls/fee.h"

// Something that can be sold at a stall, or lies there already. `normalPrice` is that of one piece.
struct ItemShopSell : StallItem {
  enum Kind { CLOTH, ITEM, ROCK };
  enum MoneyKind : int8_t { XU, LUONG, LUONG_KHOA };

  int32_t minPrice = 0, maxPrice = 0;
  int8_t typeMoneySell = XU, typeMoneyFee = XU;
  int32_t percentFee = 0;  // see fee.h
  std::string outDate;

  // Both kinds of LUONG count as gems; only XU means coins.
  Price price() const { return {typeMoneySell == XU ? Money::Coins : Money::Gems, int32_t(normalPrice)}; }
  int64_t total() const { return price().total(numberItem); }
  int64_t fee() const { return stallFee(percentFee, total()); }
  // Makes the entry for the goods: whatever is neither CLOTH nor ITEM counts as a rock. The ids
  // are cut to 16 bits, and index keeps the place in the store.
  CastType entry() const {
    CastType entry = CastType::of(typeItem == CLOTH  ? CastType::CLOTH
                                  : typeItem == ITEM ? CastType::ITEMKIT
                                                     : CastType::BUY_ROCK,
                                  int16_t(idItem), int16_t(idItem));
    entry.index = int16_t(indexItemStore);
    return entry;
  }
};
