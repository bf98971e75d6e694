/*
 * Spells out a price for display: one word when free, otherwise the total and its currency.
 */
#include "client/base/Price.h"

#include "client/data/ResGame.h"
#include "client/texts/money.h"

std::string Price::text(int64_t times) const {
  if (money == Money::None) return MyTT::free;
  return ResGame::convertMoneyToString(total(times)) + " " +
         (money == Money::Coins ? MyTT::coinsOfPrice : MyTT::gemsOfPrice);
}
